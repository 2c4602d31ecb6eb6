// From one colour down to another, with soft rays around the thing that is turned.
#property _TopColor 0 0 0 1
#property _BottomColor 1 1 1 1
vec4 Draw() {
  vec3 seen = mix(_BottomColor.rgb, _TopColor.rgb, uv.y);
  vec2 way = position.xy + vec2(0.0, 0.4);
  float rays = smoothstep(-0.1, 0.1, sin(atan(way.y, way.x) * 12.0 + eye.w * 0.6));
  float halo = smoothstep(3.2, 0.4, length(way));
  return vec4(mix(seen, vec3(1.0), halo * (0.22 + 0.12 * rays)), 1.0);
}
