// Waves of light that rise through a gate.
#queue 3000
#property _Color 1 1 1 1
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
vec4 Draw() {
  float wave = pow(0.5 + 0.5 * sin(position.y * 7.0 + sin(position.x * 2.5 + eye.w * 3.0) - eye.w * 6.0), 6.0);
  return vec4(Fogged(mix(color.rgb, vec3(1.0), 0.5 * wave)), 0.6 - 0.1 * position.y + 0.2 * wave);
}
