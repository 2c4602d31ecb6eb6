// A mat along z with stars down its middle, and a striped border. It is nine metres wide.
#property _Color 1 1 1 1
float Below(float x, float limit) { return clamp((limit - x) / (fwidth(x) + 0.0001) + 0.5, 0.0, 1.0); }
float Star(vec2 place, float radius) {
  float angle = abs(mod(atan(place.x, place.y) + 0.628, 1.257) - 0.628);
  return Below(length(place) * sin(angle + 0.45), radius * 0.435);
}
vec4 Draw() {
  float aside = abs(position.x), along = mod(position.z, 8.0) - 4.0;
  vec3 seen = color.rgb * (1.0 - 0.08 * Below(abs(fract((position.z + aside) / 4.0) - 0.5), 0.25));
  float stars = max(Star(vec2(position.x, along), 1.3), Star(vec2(aside - 2.5, mod(position.z + 4.0, 8.0) - 4.0), 0.55));
  seen = mix(seen, vec3(1.0), 0.35 * stars);
  vec3 border = mix(vec3(1.0, 0.97, 0.92), vec3(1.0, 0.24, 0.33), Below(abs(fract(position.z / 2.0) - 0.5), 0.25));
  seen = mix(border, mix(vec3(1.0, 0.82, 0.25), seen, Below(aside, 3.8)), Below(aside, 3.95));
  return vec4(Fogged(Light(seen, 0.15, 0.0, vec3(0.0))), 1.0);
}
