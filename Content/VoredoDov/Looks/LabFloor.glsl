// Six-sided tiles, with hazard stripes along the edges and pulses of light that run ahead between the three lanes.
#property _Color 1 1 1 1
#property _Seams 0.56 0.68 0.9 1
#property _Pulse 0.1 0.9 1 1
#property _HalfWidth 3.5

float Below(float limit, float x) { return clamp((limit - x) / (fwidth(x) + 0.0001) + 0.5, 0.0, 1.0); }

vec4 Draw() {
  const vec2 pitch = vec2(1.0, 1.732);
  vec2 p = position.xz / 1.15, a = mod(p, pitch) - pitch * 0.5, b = mod(p + pitch * 0.5, pitch) - pitch * 0.5;
  vec2 inTile = dot(a, a) < dot(b, b) ? a : b;
  float rim = max(abs(inTile.x), dot(abs(inTile), pitch * 0.5));
  float chance = fract(sin(dot(round((p - inTile) / pitch * 2.0), vec2(12.99, 78.23))) * 437.585);
  float seam = (1.0 - Below(0.475, rim)) * clamp(1.0 - fwidth(p.y) * 3.0, 0.0, 1.0);
  vec3 seen = mix(color.rgb, _Seams.rgb, max(seam, 0.3 * chance * chance));

  float aside = abs(position.x);
  vec3 hazard = mix(vec3(1.0, 0.8, 0.2), vec3(0.17, 0.18, 0.3), Below(0.25, abs(fract(position.z + aside) - 0.5)));
  seen = Light(mix(hazard, seen, Below(_HalfWidth - 0.3, aside)), 0.5, 0.0, vec3(0.0));
  vec3 pulse = mix(_Pulse.rgb * 0.75, vec3(0.85, 1.0, 1.0), pow(fract(position.z / 9.0 - eye.w * 2.0), 4.0));
  return vec4(Fogged(mix(seen, pulse, Below(0.045, abs(aside - _HalfWidth / 3.0)))), 1.0);
}
