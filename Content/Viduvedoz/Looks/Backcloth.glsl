// A sky from one colour down to another, with rays around the thing that is turned, twinkling stars and far hills.
#property _TopColor 0 0 0 1
#property _BottomColor 1 1 1 1
float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.99, 78.23))) * 437.585); }
float Twinkle(vec2 p) {
  float chance = Chance(floor(p));
  vec2 way = abs(fract(p) - 0.25 - 0.5 * vec2(chance, fract(chance * 17.0)));
  float size = 0.24 + 0.1 * sin(eye.w * 2.0 + chance * 40.0);
  return smoothstep(size + 0.03, size, sqrt(way.x) + sqrt(way.y)) * step(0.35, chance);
}
vec4 Draw() {
  vec2 way = position.xy + vec2(0.0, 0.4);
  float rays = smoothstep(-0.1, 0.1, sin(atan(way.y, way.x) * 12.0 + eye.w * 0.6));
  float halo = smoothstep(3.2, 0.4, length(way));
  vec3 seen = mix(mix(_BottomColor.rgb, _TopColor.rgb, uv.y), vec3(1.0), halo * (0.2 + 0.12 * rays));
  seen = mix(seen, vec3(1.0), Twinkle(way * 1.5) * smoothstep(-1.0, 1.0, way.y));
  for (float row = 0.0; row < 3.0; ++row) {
    float ridge = -1.45 - 0.42 * row + 0.2 * sin(way.x * (1.9 - 0.4 * row) + row * 2.3 + 1.0) + 0.07 * sin(way.x * 4.3 + row);
    vec3 hill = mix(_BottomColor.rgb, _TopColor.rgb * 0.8, 0.35 + 0.3 * row) * (1.0 + 0.12 * (way.y - ridge));
    seen = mix(seen, hill, smoothstep(0.006, -0.006, way.y - ridge));
  }
  return vec4(seen, 1.0);
}
