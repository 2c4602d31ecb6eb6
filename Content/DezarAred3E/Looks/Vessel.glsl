// The piece: its own colour below the paint, and a bright rim like that of frosted glass.
#property _Color 1 1 1 1
#property _Metallic 0
#texture _MainTex
vec4 Draw() {
  vec3 surface = color.rgb;
#ifdef HAS_MainTex
  vec4 paint = texture(_MainTex, uv);
  surface = mix(surface, paint.rgb, paint.a);
#endif
  float edge = 1.0 - abs(dot(normalize(normal), normalize(eye.xyz - position)));
  return vec4(Light(surface, 0.7, _Metallic, vec3(0.25)) + 0.3 * edge * edge * edge, 1.0);
}
