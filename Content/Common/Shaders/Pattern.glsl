// A colour with a pattern that lies in the world, so it keeps its size on a shape of any scale and goes on from piece
// to piece. A keyword chooses it. _Size is in metres; Where the pattern is, the colour gets richer by _Depth,
// and _Ink is laid over it.
#property _Color 1 1 1 1
#property _Depth 0.3
#property _Ink 0 0 0 0
#property _Size 2
#property _Lanes 2
#property _Glossiness 0.1

// 1 and -1 by turns, each for one unit; it fades to 0 where it would flicker.
float Turns(float x) {
  float pixel = fwidth(x) + 0.0001;
  return clamp((abs(fract(x * 0.5 - 0.25) - 0.5) - 0.25) * 4.0 / pixel, -1.0, 1.0) * clamp(1.5 - pixel, 0.0, 1.0);
}
// A line at every whole number.
float Lines(float x, float width) {
  float pixel = fwidth(x) + 0.0001;
  return clamp((width * 0.5 - abs(fract(x + 0.5) - 0.5)) / pixel + 0.5, 0.0, 1.0) * min(width / pixel, 1.0);
}
float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.99, 78.23))) * 437.585); }
float Hills(vec2 p) { return sin(p.x + 1.3 * sin(p.y * 0.7)) + sin(p.y * 1.1 + 1.5 * sin(p.x * 0.6)); }

vec4 Draw() {
  vec3 n = abs(normalize(normal));
  vec2 p = (n.y > 0.5 ? position.xz : n.x > n.z + 0.01 ? position.zy : position.xy) / _Size;
  float ink = 0.0, white = 0.0;
#ifdef CHECKS
  ink = 0.5 + 0.5 * Turns(p.x) * Turns(p.y);
#endif
#ifdef STRIPES
  ink = 0.5 + 0.5 * Turns(position.z / _Size);
#endif
#ifdef SLANTS
  ink = 0.5 + 0.5 * Turns((position.x + position.y + position.z) / _Size);
#endif
#ifdef TILES
  ink = max(Lines(p.x, 0.04), Lines(p.y, 0.04));
#endif
#ifdef BRICKS
  float brick = p.x * 0.5 + 0.5 * floor(p.y);
  ink = max(Lines(brick, 0.05), Lines(p.y, 0.1)) + 0.3 * Chance(floor(vec2(brick, p.y)));
#endif
#ifdef PLANKS
  float plank = p.y / 6.0 + 0.37 * floor(p.x);
  ink = max(Lines(p.x, 0.05), Lines(plank, 0.008)) + 0.4 * Chance(floor(vec2(p.x, plank)));
#endif
#ifdef PATCHES
  float hills = Hills(p) + 0.35 * Hills(p * 2.7);
  ink = 0.5 * (smoothstep(-0.55, -0.45, hills) + smoothstep(0.65, 0.75, hills));
#endif
#ifdef EDGES
  float isTop = step(0.5, n.y);
  white = Lines(uv.x, 0.06) * isTop;
#ifdef LANES
  white = max(white, Lines(uv.x * _Lanes, 0.02 * _Lanes) * (0.5 + 0.5 * Turns(p.y)) * isTop);
#endif
#endif
  vec3 rich = 0.9 * color.rgb * color.rgb / max(max(color.r, color.g), max(color.b, 0.01));
  vec3 seen = mix(color.rgb, rich, _Depth * ink);
  seen = mix(mix(seen, _Ink.rgb, _Ink.a * ink), vec3(1.0), white);
  return vec4(Fogged(Light(seen, _Glossiness, 0.0, vec3(0.0))), 1.0);
}
