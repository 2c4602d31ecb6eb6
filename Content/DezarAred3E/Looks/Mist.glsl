// Lays one soft puff of paint over what was sprayed before. Alpha is how well the paint covers.
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _BrushScaleX 0.2
#property _BrushScaleY 0.2
#property _PaintUV 0 0 0 0
#property _RepeatY 0
#property _PaintColor 1 1 1 1
#texture _MainTex
vec4 Draw() {
  vec4 before = texture(_MainTex, uv);
  vec2 way = uv - _PaintUV.xy;
  way.x -= floor(way.x + 0.5) * _PaintUV.z;
  way.y *= 1.0 - _RepeatY;
  float cover = _PaintColor.a * (1.0 - smoothstep(0.1, 0.5, length(way / vec2(_BrushScaleX, _BrushScaleY))));
  float alpha = mix(before.a, 1.0, cover);
  return vec4(mix(before.rgb, _PaintColor.rgb, cover / max(alpha, 0.001)), alpha);
}
