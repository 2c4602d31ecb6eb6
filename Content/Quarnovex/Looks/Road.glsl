// A path between two verges. uv.x runs along it in metres, uv.y from one edge to the other. Colour schemes know two
// colours of a material: here they are the path's and the verge's.
#property _Color 1 0.87 0.66 1
#property _EmissionColor 0.5 0.8 0.3 1
#property _Width 8.4
vec4 Draw() {
  float across = abs(uv.y - 0.5) * _Width;
  float soft = fwidth(across) + 0.01;
  float band = smoothstep(-0.02, 0.02, sin(uv.x * 0.7));
  vec3 seen = mix(color.rgb, color.rgb * vec3(1.0, 0.95, 0.89), band);
  seen = mix(seen, vec3(1.0), smoothstep(-soft, soft, across - 3.05));
  seen = mix(seen, _EmissionColor.rgb * (1.0 - 0.07 * step(0.0, sin(uv.x * 2.1))), smoothstep(-soft, soft, across - 3.25));
  seen = mix(seen, _EmissionColor.rgb * 0.7, smoothstep(-soft, soft, across - 4.0));
  return vec4(Fogged(Light(seen, 0.1, 0.0, vec3(0.0))), 1.0);
}
