// The cloth at the cabinet's back: rays that turn slowly about its middle, a glow there, and twinkling stars.
#property _Color 1 1 1 1
vec4 Draw() {
  vec2 p = position.xy - vec2(0.0, 6.5);
  float ray = smoothstep(-0.04, 0.04, sin(12.0 * atan(p.y, p.x) + 0.5 * eye.w));
  vec3 cloth = color.rgb * mix(0.8, 1.0, ray) * mix(1.45, 0.7, smoothstep(0.0, 8.0, length(p)));

  vec2 cell = floor(p / 1.3);
  float chance = fract(sin(dot(cell, vec2(12.99, 78.23))) * 437.585);
  vec2 q = abs(fract(p / 1.3) - 0.25 - 0.5 * fract(chance * vec2(7.0, 13.0)));
  float size = step(0.6, chance) * (0.3 + 0.07 * sin(2.0 * eye.w + 40.0 * chance));
  float star = smoothstep(0.0, 0.03, size - sqrt(q.x) - sqrt(q.y));
  return vec4(Light(mix(cloth, vec3(1.0, 0.92, 0.65), 0.8 * star), 0.0, 0.0, vec3(0.0)), 1.0);
}
