#property _Color 1 1 1 1
vec4 Draw() {
  vec2 cell = floor(uv * vec2(16.0, 4.0));
  vec3 seen = mod(cell.x + cell.y, 2.0) < 0.5 ? vec3(0.13, 0.14, 0.2) : vec3(1.0);
  return vec4(Fogged(Light(seen * color.rgb, 0.2, 0.0, vec3(0.0))), 1.0);
}
