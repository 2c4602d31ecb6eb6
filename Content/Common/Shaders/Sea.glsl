// A calm sea with lines of light on it.
#property _Color 0.18 0.62 0.86 1
#property _EmissionColor 0.62 0.9 0.98 1
vec4 Draw() {
  vec2 place = position.xz * 0.16;
  float time = eye.w * 0.5;
  float wave = sin(place.x + sin(place.y * 1.3 + time)) + sin(place.y * 1.1 + sin(place.x * 1.7 - time));
  float far = clamp(length(position - eye.xyz) / 160.0, 0.0, 1.0);
  float line = smoothstep(0.09, 0.0, abs(wave)) * (1.0 - far);
  return vec4(Fogged(mix(color.rgb, _EmissionColor.rgb, 0.55 * line)), 1.0);
}
