// A block of water, in a layer of its own colour for each unit above the sea's ground: pools that look alike stand
// level. _Color lies over the layers, as strong as its alpha.
#property _Color 1 1 1 0
#property _Unit 0.3
const vec3 kLayers[7] = vec3[](vec3(0.2, 0.72, 0.76), vec3(0.45, 0.9, 0.98), vec3(0.25, 0.62, 0.98), vec3(0.2, 0.36, 0.86),
                               vec3(0.46, 0.26, 0.82), vec3(0.76, 0.3, 0.78), vec3(0.97, 0.45, 0.66));
vec4 Draw() {
  vec2 p = position.xz * 5.0;
  float wave = sin(p.x + sin(p.y * 1.3 + eye.w)) + sin(p.y * 1.1 + sin(p.x * 1.7 - eye.w));
  float glint = 0.3 * smoothstep(0.25, 0.1, abs(wave));
  float mark = 0.8 * smoothstep(0.1, 0.06, abs(fract(position.y / _Unit + 0.5) - 0.5));
  vec3 water = mix(kLayers[clamp(int(position.y / _Unit - 0.05), 0, 6)], color.rgb, color.a);
  vec3 seen = normalize(normal).y > 0.5 ? mix(water, vec3(1.0), glint) : mix(water * 0.8, vec3(1.0), mark);
  return vec4(Fogged(seen * (0.88 + 0.12 * Sunlight(1.0))), 1.0);
}
