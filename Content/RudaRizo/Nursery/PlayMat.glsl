// Foam tiles in four soft colours, which lock into each other. Each has a ring or a dot.
#property _Color 1 1 1 1
vec4 Draw() {
  vec2 place = position.xz / 1.25;
  vec2 locked = place + 0.035 * clamp(4.0 * sin(place.yx * 18.85), -1.0, 1.0) * step(abs(place.x), 1.9);
  vec2 tile = floor(vec2(clamp(locked.x, -1.5, 1.5), locked.y));
  float kind = mod(tile.x + 2.0 * tile.y, 4.0);
  vec3 seen = kind < 1.0 ? vec3(0.62, 0.83, 1.0) : kind < 2.0 ? vec3(1.0, 0.93, 0.66) : kind < 3.0 ? vec3(0.8, 0.74, 1.0) : vec3(0.68, 0.93, 0.86);
  float fromMiddle = length(fract(place) - 0.5), mark = mod(kind, 2.0) < 1.0 ? abs(fromMiddle - 0.2) + 0.1 : fromMiddle;
  seen = mix(seen, vec3(1.0), 0.5 * clamp((0.15 - mark) / (fwidth(mark) + 0.0001), 0.0, 1.0));
  return vec4(Fogged(Light(seen * color.rgb, 0.1, 0.0, vec3(0.0))), 1.0);
}
