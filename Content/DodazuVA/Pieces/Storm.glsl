// Tints the ground outside a circle about the world's origin, with waves that run inwards and a bright rim. It is for a
// plane 40 wide whose scale is the circle's radius.
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Color 0.55 0.1 0.75 0.5

vec4 Draw() {
  float away = length(position.xz);
  float beyond = away - away / max(length(uv - 0.5) * 40.0, 0.001);
  float rim = 1.0 - smoothstep(0.12, 0.2, beyond);
  float wave = 0.07 * smoothstep(-0.2, 0.2, sin(beyond * 3.0));
  vec4 seen = mix(vec4(color.rgb, color.a + wave), vec4(1.0, 0.35, 0.9, 1.0), rim);
  return vec4(seen.rgb, seen.a * smoothstep(-0.04, 0.0, beyond));
}
