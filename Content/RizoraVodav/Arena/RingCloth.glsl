// The ring's cloth: three lanes between blue aprons, a star every twelve metres, and spotlights that wander over it.
#property _Color 1 1 1 1
#property _Apron 0.16 0.36 0.85 1
#property _Star 0.85 0.95 1 1

float Below(float limit, float x) { return clamp((limit - x) / (fwidth(x) + 0.0001) + 0.5, 0.0, 1.0); }

vec4 Draw() {
  vec2 p = vec2(abs(position.x), mod(position.z + 8.0, 12.0) - 6.0);
  float turn = abs(mod(atan(p.x, p.y) + 0.628, 1.257) - 0.628), radius = length(p);
  float emblem = max(Below(0.45, radius * cos(turn - 1.257)), Below(0.07, abs(radius - 1.7)));
  float dashes = Below(0.035, abs(p.x - 1.0)) * Below(3.4, abs(abs(p.y) - 6.0)) * Below(0.3, abs(fract(p.y) - 0.5));
  vec3 seen = mix(color.rgb, _Star.rgb, 0.55 * emblem);
  seen = mix(seen, vec3(1.0), max(dashes, Below(0.06, abs(p.x - 2.85))));
  seen = mix(_Apron.rgb, seen, Below(3.0, p.x));
  float row = floor(position.z / 8.0);
  vec2 fromSpot = vec2(position.x - 1.8 * sin(eye.w * 1.3 + row * 2.4), position.z - row * 8.0 - 4.0);
  seen += 0.1 * smoothstep(2.3, 1.9, length(fromSpot));
  return vec4(Fogged(Light(seen, 0.1, 0.0, vec3(0.0))), 1.0);
}
