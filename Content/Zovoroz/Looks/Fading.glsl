// The camera's picture with less colour: 1 is all of it, 0 is grey.
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _SaturationRange 1
#texture _MainTex
vec4 Draw() {
  vec4 seen = texture(_MainTex, uv);
  return vec4(mix(vec3(dot(seen.rgb, vec3(0.299, 0.587, 0.114))), seen.rgb, _SaturationRange), seen.a);
}
