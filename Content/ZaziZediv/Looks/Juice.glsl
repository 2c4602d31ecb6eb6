// A sprite of juice with rising bubbles; with SLICE, a slice of fruit swims in it, and with ROUND it is a disc.
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Cull 0
#property _Color 1 1 1 1
vec4 Draw() {
  vec2 p = position.xy * 4.0;
  p.y -= eye.w * (0.7 + 0.4 * sin(floor(p.x) * 5.0));
  float chance = fract(sin(dot(floor(p), vec2(12.99, 78.23))) * 437.585);
  float white = 0.35 * smoothstep(0.03, 0.0, length(fract(p) - 0.5) - (chance - 0.55) * 0.5);
  vec3 juice = color.rgb;
#ifdef ROUND
  if (length(uv - 0.5) > 0.5) discard;
#endif
#ifdef SLICE
  vec2 q = uv - 0.5;
  float radius = length(q), spoke = abs(sin(4.0 * atan(q.y, q.x) + eye.w)) * radius;
  float inside = smoothstep(0.37, 0.36, radius);
  white = 0.85 * inside * max(smoothstep(0.29, 0.3, radius), smoothstep(0.06, 0.04, spoke));
  juice *= mix(0.82, 1.0, inside);
#endif
  return vec4(mix(juice, vec3(1.0), white), color.a);
}
