// A body in the sky: lit from the upper left, banded, and in no fog.
#property _Color 1 1 1 1
vec4 Draw() {
  vec3 n = normalize(normal);
  float light = 0.6 + 0.4 * smoothstep(-0.3, 0.5, dot(n, vec3(-0.6, 0.6, -0.5)));
  return vec4(color.rgb * light * (0.95 + 0.05 * sign(sin(14.0 * (n.y - 0.35 * n.x)))), 1.0);
}
