// The leader's bottom cube: it glows hotter from the ground up, and is lost when that has reached its top.
#property _Color 1 1 1 1
#property _ColorLerp 0
vec4 Draw() {
  float heat = smoothstep(0.0, 0.15, _ColorLerp - position.y);
  return vec4(Fogged(Light(mix(color.rgb, vec3(1.0, 0.55, 0.2), heat), 0.7, 0.0, vec3(0.0))), 1.0);
}
