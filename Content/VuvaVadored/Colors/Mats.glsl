// Crash mats in a pile, each a metre thick and two long, coloured and white by turns.
#property _Color 1 1 1 1
#property _Glossiness 0.2
vec4 Draw() {
  float layer = floor(position.y - 0.001);
  float along = abs(normal.x) > 0.5 ? position.z : position.x;
  vec2 fromMiddle = abs(fract(vec2(along * 0.5 + layer * 0.5, position.y)) - 0.5) * vec2(2.0, 1.0);
  float seam = length(max(fromMiddle - vec2(0.75, 0.25), 0.0)) / 0.25;
  float handle = step(fromMiddle.x, 0.22) * step(fromMiddle.y, 0.05);
  vec3 seen = mix(color.rgb, vec3(1.0), 0.75 * mod(layer, 2.0));
  seen = mix(seen, color.rgb * color.rgb * 0.5, max(0.7 * smoothstep(0.4, 1.15, seam), handle));
  return vec4(Fogged(Light(seen, _Glossiness, 0.0, vec3(0.0))), 1.0);
}
