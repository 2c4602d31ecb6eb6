// Paving that blends between two textures and colours.
#property _Color 1 1 1 1
#property _OtherColor 1 1 1 1
#property _Lerp 0
#texture _MainTex
#texture _OtherTex
vec4 Draw() {
  vec2 place = position.xz / vec2(2.0, 1.5) + 0.5;
  vec3 seen = mix(texture(_MainTex, place).rgb * color.rgb, texture(_OtherTex, place).rgb * _OtherColor.rgb, _Lerp);
  vec2 joint = abs(fract(place) - 0.5);
  seen *= 1.0 - 0.07 * mod(floor(place.x) + floor(place.y), 2.0) - 0.22 * smoothstep(0.46, 0.49, max(joint.x, joint.y));
  // Fallen petals, thicker towards the edges.
  vec2 cell = floor(position.xz * 2.0);
  float chance = fract(sin(dot(cell, vec2(12.99, 78.23))) * 437.585);
  vec2 petal = fract(position.xz * 2.0) - 0.2 - 0.6 * fract(chance * vec2(31.0, 57.0));
  petal.x += petal.y * (fract(chance * 91.0) - 0.5) * 2.0;
  seen = mix(seen, vec3(1.0, 0.6, 0.75), step(chance, 0.05 + 0.05 * cell.x * cell.x / 4.0) * smoothstep(0.16, 0.12, length(petal * vec2(1.4, 1.0))));
  return vec4(Fogged(Light(mix(seen, vec3(0.5, 0.52, 0.58), step(2.9, abs(position.x))), 0.1, 0.0, vec3(0.0))), 1.0);
}
