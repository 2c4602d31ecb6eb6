// Strips of wheat, stubble and greens in furrows, with a verge along the road. Gusts run over them.
vec4 Draw() {
  vec2 plot = floor(vec2((abs(position.x) - 12.0) / 22.0 * sign(position.x), position.z / 30.0));
  float chance = fract(sin(dot(plot, vec2(12.99, 78.23))) * 437.585);
  vec3 crop = abs(position.x) < 12.0 || chance < 0.5 ? vec3(0.93, 0.72, 0.24) : chance < 0.75 ? vec3(0.5, 0.68, 0.28) : vec3(0.78, 0.54, 0.28);
  crop *= 1.0 + 0.06 * sin(position.x * 6.0) * clamp(1.0 - fwidth(position.x) * 3.0, 0.0, 1.0);
  crop *= 1.0 + 0.05 * sin(position.z * 0.4 + position.x * 0.3 + eye.w * 3.0);
  return vec4(Fogged(Light(abs(position.x) < 4.9 ? vec3(0.42, 0.66, 0.28) : crop, 0.0, 0.0, vec3(0.0))), 1.0);
}
