// From above, squares of _Size with sunken middles: a waffle, or chocolate. From the side, layers with _Filling between.
#property _Color 1 1 1 1
#property _Filling 1 1 1 1
#property _Size 1.5
vec4 Draw() {
  vec2 within = fract(position.xz / _Size) - 0.5;
  float edge = max(abs(within.x), abs(within.y));
  float hollow = smoothstep(0.4, 0.37 - fwidth(edge), edge), slope = hollow * smoothstep(0.27, 0.3, edge);
  vec3 seen = color.rgb * (1.0 - hollow * vec3(0.03, 0.07, 0.14)) * (1.0 - 0.07 * slope * sign(within.x + within.y));
  if (normalize(normal).y < 0.5) {
    float layer = fract(-position.y + 0.07 * sin(3.0 * (position.x + position.z)));
    seen = mix(color.rgb * vec3(0.97, 0.88, 0.72), _Filling.rgb, step(0.55, layer) * step(position.y, -0.2));
  }
  return vec4(Fogged(Light(seen, 0.25, 0.0, vec3(0.0))), 1.0);
}
