// The piece: its own colour below the paint. Glass has a bright rim, and metal mirrors bands of light and dark.
#property _Color 1 1 1 1
#property _Metallic 0
#texture _MainTex
vec4 Draw() {
  vec3 surface = color.rgb;
#ifdef HAS_MainTex
  vec4 paint = texture(_MainTex, uv);
  surface = mix(surface, paint.rgb, paint.a);
#endif
  vec3 n = normalize(normal);
  float edge = 1.0 - abs(dot(n, normalize(eye.xyz - position)));
  float bands = 0.5 + 0.5 * cos(6.0 * length(n.xy - vec2(0.3, 0.25)));
  vec3 seen = Light(surface, 0.7, _Metallic, vec3(0.25)) * (1.0 + (bands - 0.4) * (0.08 + 0.8 * _Metallic));
  return vec4(seen + 0.4 * edge * edge * edge, 1.0);
}
