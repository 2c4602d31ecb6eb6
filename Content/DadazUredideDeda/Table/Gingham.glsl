// A checked tablecloth.
#property _Color 1 1 1 1
vec4 Draw() {
  vec2 place = position.xz / 3.2;
  vec2 bands = clamp((abs(fract(place) - 0.5) - 0.25) / (fwidth(place) + 0.0001) + 0.5, 0.0, 1.0);
  return vec4(Fogged(Light(mix(vec3(1.0), color.rgb, 0.5 * (bands.x + bands.y)), 0.0, 0.0, vec3(0.0))), 1.0);
}
