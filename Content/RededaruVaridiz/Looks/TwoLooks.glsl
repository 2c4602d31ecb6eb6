// Paving that blends between two textures and colours.
#property _Color 1 1 1 1
#property _OtherColor 1 1 1 1
#property _Lerp 0
#texture _MainTex
#texture _OtherTex
vec4 Draw() {
  vec2 place = position.xz / vec2(2.0, 2.25) + 0.5;
  vec3 seen = mix(texture(_MainTex, place).rgb * color.rgb, texture(_OtherTex, place).rgb * _OtherColor.rgb, _Lerp);
  vec2 joint = abs(fract(place) - 0.5);
  seen *= 1.0 - 0.07 * mod(floor(place.x) + floor(place.y), 2.0) - 0.14 * smoothstep(0.46, 0.49, max(joint.x, joint.y));
  return vec4(Fogged(Light(mix(seen, vec3(1.0), step(3.0, abs(position.x))), 0.1, 0.0, vec3(0.0))), 1.0);
}
