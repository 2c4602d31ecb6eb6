// Water outside a circle about the world's origin: wet sand, a line of foam, and waves that run inwards over ever deeper
// water. It is for a plane 40 wide whose scale is the circle's radius.
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Color 0.1 0.8 0.85 1
#property _Deep 0.05 0.5 0.85 1

vec4 Draw() {
  float away = length(position.xz), time = eye.w;
  vec2 p = position.xz;
  float wobble = sin(p.x * 1.3 + time * 1.5) * sin(p.y * 1.1 - time * 1.2);
  float beyond = away - away / max(length(uv - 0.5) * 40.0, 0.001) + 0.1 * wobble;
  float foam = 1.0 - smoothstep(0.3, 0.38, beyond + 0.12 * sin(p.x * 3.1 + p.y * 2.7));
  float crest = smoothstep(0.93, 0.97, sin((beyond + 0.25 * wobble) * 2.4 + time * 1.8)) * exp(-0.22 * beyond);
  float glint = smoothstep(0.12, 0.04, abs(sin(p.x * 0.9 + sin(p.y * 1.2 + time * 0.7)) + sin(p.y + sin(p.x * 1.5 - time * 0.7))));
  float depth = smoothstep(0.0, 11.0, beyond);
  vec4 water = vec4(mix(color.rgb, _Deep.rgb, depth) * (0.8 + 0.2 * Sunlight(1.0)), mix(0.6, 0.93, depth));
  water = mix(water, vec4(1.0), max(max(foam, 0.8 * crest), 0.2 * glint));
  vec4 wet = vec4(0.45, 0.28, 0.1, 0.22 * smoothstep(-0.8, -0.6, beyond));
  return mix(wet, water, smoothstep(-0.04, 0.0, beyond));
}
