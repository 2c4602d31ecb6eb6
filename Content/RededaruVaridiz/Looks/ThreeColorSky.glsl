// From the top down to the horizon.
#property _ZWrite 0
#property _Cull 0
#property _Color1 0.2 0.5 1 1
#property _Color2 0.6 0.8 1 1
#property _Color3 1 1 1 1
vec4 Draw() {
  float height = normalize(position - eye.xyz).y;
  return vec4(mix(mix(_Color3.rgb, _Color2.rgb, smoothstep(0.0, 0.08, height)), _Color1.rgb, smoothstep(0.06, 0.25, height)), 1.0);
}
