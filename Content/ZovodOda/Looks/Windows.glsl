// Walls with rows of windows, of which some are lit.
#property _Color 1 1 1 1
vec4 Draw() {
  vec3 n = abs(normalize(normal));
  vec2 place = (n.x > 0.5 ? position.zy : position.xy) / 1.5;
  vec2 inside = step(abs(fract(place) - 0.5), vec2(0.28));
  float isLit = step(0.55, fract(sin(dot(floor(place), vec2(12.99, 78.23))) * 437.585));
  vec3 wall = Light(color.rgb, 0.1, 0.0, vec3(0.0));
  vec3 window = mix(wall * 0.7, vec3(1.0, 0.86, 0.5), isLit);
  return vec4(Fogged(mix(wall, window, inside.x * inside.y * step(n.y, 0.5))), 1.0);
}
