// A lane on the water: a faint wash between two dashed edges.
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Color 1 1 1 1
vec4 Draw() {
  float side = abs(uv.x - 0.5) * 2.0;
  float dash = smoothstep(0.4, 0.45, abs(fract((position.x + position.z) / 3.0) - 0.5) * 2.0);
  float edge = smoothstep(0.9, 0.91, side);
  return vec4(Fogged(mix(color.rgb, vec3(1.0), edge * (1.0 - dash))), max(edge, 0.1 + 0.4 * side * side * side));
}
