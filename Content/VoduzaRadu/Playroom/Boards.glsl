// Floorboards that go with their mesh, whose uv counts _Size of them.
#property _Color 1 1 1 1
#property _Size 1 1
vec4 Draw() {
  vec2 p = uv * _Size;
  p.y += 0.37 * floor(p.x);
  vec2 joint = smoothstep(0.5 - vec2(0.02, 0.004) - fwidth(uv * _Size), vec2(0.5), abs(fract(p) - 0.5));
  float chance = fract(sin(dot(floor(p), vec2(12.99, 78.23))) * 437.585);
  vec3 seen = mix(color.rgb, color.rgb * color.rgb * 0.8, 0.14 * chance + 0.6 * max(joint.x, joint.y));
  return vec4(Fogged(Light(seen, 0.1, 0.0, vec3(0.0))), 1.0);
}
