// Skin that mud spreads over with _Dirtiness, and fades from with _DirtinessFactor.
#property _Color 1 1 1 1
#property _Dirtiness 0
#property _DirtinessFactor 0
#property _EmissionColor 0 0 0 0
#texture _NoiseTex
vec4 Draw() {
  float mud = (1.0 - smoothstep(_Dirtiness - 0.06, _Dirtiness, texture(_NoiseTex, At(_NoiseTex_ST)).r)) * _DirtinessFactor;
  vec3 surface = mix(color.rgb, vec3(0.45, 0.27, 0.13), mud);
  return vec4(Fogged(Light(surface, 0.35, 0.0, vec3(0.0)) + _EmissionColor.rgb), 1.0);
}
