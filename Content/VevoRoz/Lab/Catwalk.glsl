// Riveted steel plates along z, with warning stripes and lamps along both edges. It is nine metres wide.
#property _Color 1 1 1 1
float Below(float x, float limit) { return clamp((limit - x) / (fwidth(x) + 0.0001) + 0.5, 0.0, 1.0); }
vec4 Draw() {
  vec2 place = position.xz / 1.9;
  vec2 within = abs(fract(place) - 0.5);
  float isNear = clamp(1.2 - 5.0 * fwidth(place.y), 0.0, 1.0);
  vec3 seen = color.rgb * (1.0 - 0.06 * mod(floor(place.x) + floor(place.y), 2.0));
  seen *= 1.0 - 0.28 * isNear * max(1.0 - Below(max(within.x, within.y), 0.485), Below(length(within - 0.39), 0.035));
  float aside = abs(position.x);
  vec3 stripes = mix(vec3(0.17, 0.18, 0.3), vec3(1.0, 0.8, 0.15), Below(abs(fract((position.z + aside) / 1.4) - 0.5), 0.25));
  seen = mix(stripes, seen, Below(aside, 3.98));
  if (normalize(normal).y < 0.5) seen = vec3(0.25, 0.28, 0.48);
  float lamp = Below(abs(aside - 3.89), 0.09) * step(0.5, normalize(normal).y);
  return vec4(Fogged(mix(Light(seen, 0.4, 0.0, vec3(0.0)), vec3(0.3, 0.95, 1.0), lamp)), 1.0);
}
