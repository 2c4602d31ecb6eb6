// The lane of a proving ground: a measuring grid, a ruler along each side, and red and white kerbs.
#property _Color 1 1 1 1
float Within(float distance, float reach) { return clamp((reach - distance) / (fwidth(distance) + 0.0001) + 0.5, 0.0, 1.0); }
float FromEvery(float x, float step) { return abs(fract(x / step + 0.5) - 0.5) * step; }
vec4 Draw() {
  float side = abs(position.x);
  float grid = max(Within(FromEvery(position.x, 0.8), 0.012), Within(FromEvery(position.z, 0.8), 0.012));
  float ruler = max(Within(FromEvery(position.z, 0.4), 0.025) * step(2.15, side), Within(FromEvery(position.z, 4.0), 0.05) * step(1.5, side));
  float middle = Within(side, 0.05) * Within(FromEvery(position.z, 1.6), 0.4);
  vec3 seen = mix(color.rgb, vec3(1.0), max(0.22 * grid, 0.85 * max(ruler, middle)));
  vec3 kerb = mix(vec3(1.0), vec3(0.94, 0.27, 0.25), Within(FromEvery(position.z, 1.6), 0.4));
  return vec4(Fogged(Light(mix(kerb, seen, Within(side, 2.4)), 0.1, 0.0, vec3(0.0))), 1.0);
}
