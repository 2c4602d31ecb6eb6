// Water or lava from near by: lines of light that wander over it. _Size is in metres.
#property _Color 0.18 0.66 0.92 1
#property _Ink 1 1 1 0.35
#property _Size 1
vec4 Draw() {
  vec2 p = position.xz / _Size;
  float time = eye.w * 0.7;
  float swell = sin(p.x * 0.31 + sin(p.y * 0.23)) + sin(p.y * 0.37 + time * 0.3);
  float wave = sin(p.x + sin(p.y * 1.3 + time) + swell) + sin(p.y * 1.1 + sin(p.x * 1.7 - time));
  float pixel = fwidth(wave);
  float line = smoothstep(0.1 + pixel, 0.04, abs(wave)) * clamp(1.0 - pixel * 1.5, 0.0, 1.0);
  vec3 seen = mix(color.rgb * (1.0 + 0.025 * wave + 0.02 * swell), _Ink.rgb, _Ink.a * line);
  return vec4(Fogged(seen * (0.8 + 0.2 * Sunlight(1.0))), color.a);
}
