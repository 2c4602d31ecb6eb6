// Farmland from above: plots of grass and of two crops in furrows, with paths between them. _Size is in metres.
#property _Color 0.6 0.85 0.35 1
#property _Crop 0.95 0.85 0.4 1
#property _OtherCrop 0.4 0.75 0.35 1
#property _Path 0.95 0.85 0.65 1
#property _Size 7

float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(12.99, 78.23))) * 437.585); }

vec4 Draw() {
  vec2 ground = position.xz;
  vec2 p = mat2(0.94, 0.34, -0.34, 0.94) * (ground + 0.5 * sin(ground.yx * 0.22)) / _Size;
  p.x += 0.43 * floor(p.y);
  vec2 within = abs(fract(p) - 0.5);
  float edge = (0.5 - length(max(within - 0.36, 0.0)) - 0.36) * _Size;  // metres into the plot, round its corners
  float kind = Chance(floor(p));
  float across = Chance(floor(p) + 7.0) < 0.5 ? p.x : p.y;
  float furrow = smoothstep(-0.3, 0.3, sin(across * _Size * 8.0));
  vec3 crop = (kind < 0.24 ? _Crop.rgb : _OtherCrop.rgb) * (0.92 + 0.08 * furrow);
  vec3 grass = color.rgb * (0.97 + 0.06 * kind * kind);
  vec3 seen = mix(grass, crop, step(kind, 0.48) * smoothstep(0.62, 0.68, edge));
  seen = mix(_Path.rgb, seen, smoothstep(0.22, 0.28, edge));
  return vec4(Fogged(Light(seen, 0.0, 0.0, vec3(0.0))), 1.0);
}
