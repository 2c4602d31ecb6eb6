// A sky that meets the ground in the colour of the fog, so that the world has no edge.
#property _ZWrite 0
#property _Cull 0
#property _ColorTop 0.18 0.55 0.96 1
#property _CloudsColor 1 1 1 0
#property _Stars 0
vec4 Draw() {
  vec3 way = normalize(position - eye.xyz);
  vec3 seen = mix(fogColor.rgb, _ColorTop.rgb, 1.0 - exp(-4.5 * max(way.y, 0.0) - 0.9 * max(-0.1 - way.y, 0.0)));
  vec2 place = way.xz / (abs(way.y) + 0.2) * 3.5 + eye.w * 0.02;
  float cloud = sin(place.x + sin(place.y * 1.7)) * sin(place.y + sin(place.x * 1.3)) + 0.2 * sin(place.x * 4.3 + sin(place.y * 5.1));
  seen = mix(seen, _CloudsColor.rgb, _CloudsColor.a * smoothstep(0.3, 0.8, cloud) * smoothstep(0.02, 0.25, way.y));
  float chance = fract(sin(dot(floor(way * 70.0), vec3(12.99, 78.23, 37.72))) * 4375.85);
  float star = step(0.85, chance) * smoothstep(0.25, 0.05, length(fract(way * 70.0) - 0.5));
  return vec4(seen + _Stars * star * smoothstep(0.0, 0.15, way.y), 1.0);
}
