// A path between two verges. uv.x runs along it in metres, uv.y from one edge to the other.
#property _Color 1 1 1 1
#property _Width 8.4
#property _PathColor 1 0.87 0.66 1
#property _BandColor 1 0.82 0.58 1
#property _LineColor 1 1 1 1
#property _GrassColor 0.5 0.8 0.3 1
#property _EdgeColor 0.33 0.6 0.22 1
vec4 Draw() {
  float across = abs(uv.y - 0.5) * _Width;
  float soft = fwidth(across) + 0.01;
  float band = smoothstep(-0.02, 0.02, sin(uv.x * 0.7));
  vec3 seen = mix(_PathColor.rgb, _BandColor.rgb, band);
  seen = mix(seen, _LineColor.rgb, smoothstep(-soft, soft, across - 3.05));
  seen = mix(seen, _GrassColor.rgb * (1.0 - 0.07 * step(0.0, sin(uv.x * 2.1))), smoothstep(-soft, soft, across - 3.25));
  seen = mix(seen, _EdgeColor.rgb, smoothstep(-soft, soft, across - 4.0));
  return vec4(Fogged(Light(seen * color.rgb, 0.1, 0.0, vec3(0.0))), 1.0);
}
