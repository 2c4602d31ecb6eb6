// A block of water: glints on top, and a line for each unit of height on its sides.
#property _Color 1 1 1 1
#property _Unit 0.3
vec4 Draw() {
  vec2 p = position.xz * 5.0;
  float wave = sin(p.x + sin(p.y * 1.3 + eye.w)) + sin(p.y * 1.1 + sin(p.x * 1.7 - eye.w));
  float glint = 0.3 * smoothstep(0.25, 0.1, abs(wave));
  float mark = 0.8 * smoothstep(0.1, 0.06, abs(fract(position.y / _Unit + 0.5) - 0.5));
  vec3 seen = normalize(normal).y > 0.5 ? mix(color.rgb, vec3(1.0), glint) : mix(color.rgb * 0.72, vec3(1.0), mark);
  return vec4(Fogged(seen * (0.88 + 0.12 * Sunlight(1.0))), 1.0);
}
