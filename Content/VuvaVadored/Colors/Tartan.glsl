// The runway: three lanes, a tick every metre, and arrows down the middle.
#property _Color 1 1 1 1
#property _Glossiness 0.1
float Within(float distance, float reach) { return clamp((reach - distance) / (fwidth(distance) + 0.0001) + 0.5, 0.0, 1.0); }
float FromEvery(float x, float step) { return abs(fract(x / step + 0.5) - 0.5) * step; }
vec4 Draw() {
  float side = abs(position.x);
  float lines = max(Within(abs(side - 0.7), 0.035), Within(abs(side - 1.92), 0.08));
  float ticks = Within(FromEvery(position.z, 1.0), 0.035) * step(1.6, side);
  float arrows = Within(FromEvery(position.z + side, 4.0), 0.16) * Within(side, 0.45);
  vec3 seen = mix(color.rgb, color.rgb * color.rgb, 0.45 * step(0.7, side));
  return vec4(Fogged(Light(mix(seen, vec3(1.0), max(max(lines, ticks), 0.6 * arrows)), _Glossiness, 0.0, vec3(0.0))), 1.0);
}
