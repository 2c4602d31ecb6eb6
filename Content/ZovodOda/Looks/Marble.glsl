// A floor of marble diamonds between two bands of _Ink, with pools of light from the roof. It is eight metres wide.
#property _Color 1 1 1 1
#property _Ink 0 0 0 1
float Below(float x, float limit) { return clamp((limit - x) / (fwidth(x) + 0.0001) + 0.5, 0.0, 1.0); }
vec4 Draw() {
  vec2 p = position.xz, within = abs(fract(p / 2.3) - 0.5);
  float vein = pow(abs(sin(p.x * 1.3 + p.y * 0.9 + 1.6 * sin(p.y * 1.1) + sin(p.x * 2.3))), 24.0);
  vec3 seen = mix(color.rgb, _Ink.rgb, 0.2 * Below(within.x + within.y, 0.5) + 0.05 * vein);
  seen = mix(seen, vec3(0.95, 0.75, 0.3), Below(within.x + within.y, 0.07));
  seen = mix(_Ink.rgb, mix(vec3(1.0, 0.8, 0.3), seen, Below(abs(p.x), 3.45)), Below(abs(p.x), 3.57));
  float pool = smoothstep(5.0, 2.0, length(vec2(p.x, mod(p.y + 6.0, 12.0) - 6.0)));
  return vec4(Fogged(Light(seen, 0.5, 0.0, vec3(0.0)) * (0.86 + pool * vec3(0.24, 0.2, 0.08))), 1.0);
}
