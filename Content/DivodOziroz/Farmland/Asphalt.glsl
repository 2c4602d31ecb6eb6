// A wet country road, 7.6 m wide: a broken yellow line, white edges, wheel tracks and puddles.
#property _Color 0.44 0.47 0.57 1

float Below(float limit, float x) { return clamp((limit - x) / (fwidth(x) + 0.0001) + 0.5, 0.0, 1.0); }

vec4 Draw() {
  vec2 p = position.xz * vec2(1.1, 0.6);
  float aside = abs(position.x), dips = sin(p.x + 1.3 * sin(p.y * 0.7)) + sin(p.y * 1.1 + 1.5 * sin(p.x * 0.6)) + 0.2 * sin(p.x * 3.1 + p.y * 4.3);
  vec3 seen = color.rgb * (1.0 - 0.07 * smoothstep(0.45, 0.15, abs(abs(aside - 1.75) - 0.7)));
  seen = mix(seen, vec3(1.0, 0.82, 0.25), Below(0.06, abs(aside - 0.12)) * Below(0.3, abs(fract(position.z / 3.5) - 0.5)));
  seen = mix(seen, vec3(0.95), Below(0.07, abs(aside - 3.45)));
  seen = mix(seen, seen * 0.92, Below(-1.5, dips));
  seen = mix(seen, vec3(0.6, 0.74, 0.86), 0.4 * Below(-1.62, dips));
  return vec4(Fogged(Light(seen, 0.4, 0.0, vec3(0.0))), 1.0);
}
