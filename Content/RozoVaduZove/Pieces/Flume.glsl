// The bed of a slide: three tiled lanes, over which water runs downhill in bright lines.
#property _Color 1 1 1 1
#property _LaneColor 1 1 1 1
float Within(float distance, float reach) { return clamp((reach - distance) / (fwidth(distance) + 0.0001) + 0.5, 0.0, 1.0); }
vec4 Draw() {
  float side = abs(position.x), near = smoothstep(70.0, 15.0, distance(position, eye.xyz));
  vec3 seen = mix(color.rgb, _LaneColor.rgb, Within(side, 0.95));
  seen *= 1.0 - 0.07 * near * mod(floor(position.x / 0.95) + floor(position.z / 1.5), 2.0);
  vec2 p = vec2(position.x * 1.6, position.z * 0.55 - eye.w * 2.5);
  float wave = sin(p.x + 1.4 * sin(p.y * 1.3)) + sin(p.y * 1.1 + sin(p.x * 1.7 + eye.w));
  float foam = Within(3.0 + 0.1 * wave - side, 0.0);
  float white = max(max(0.3 * near * Within(abs(wave), 0.1), 0.7 * foam), 0.8 * Within(abs(side - 0.95), 0.04));
  return vec4(Fogged(Light(mix(seen, vec3(1.0), white), 0.3, 0.0, vec3(0.0))), 1.0);
}
