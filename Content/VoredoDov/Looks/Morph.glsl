// A form comes in as light, and takes on its colours as _LerpFactor goes to 1.
#property _Color 1 1 1 1
#property _LerpFactor 1
vec4 Draw() {
  return vec4(Fogged(mix(vec3(0.6, 1.0, 1.0), Light(color.rgb, 0.45, 0.0, vec3(0.0)), _LerpFactor)), 1.0);
}
