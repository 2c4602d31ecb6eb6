// Clay; pressed flat onto the mat, it is a pale drawing that ends with it.
#property _Color 1 1 1 1
vec4 Draw() {
  if (position.y < 0.016) {
    if (abs(position.x) > 2.625 || abs(position.z) > 2.225) discard;
    return vec4(mix(color.rgb, vec3(0.42, 0.62, 0.66), 0.6) * (0.8 + 0.2 * Sunlight(1.0)), 1.0);
  }
  return vec4(Light(color.rgb, 0.3, 0.0, vec3(0.0)), 1.0);
}
