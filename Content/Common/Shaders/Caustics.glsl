// The net of light that moving water throws on whatever lies below it. For PostProcessCaustics.
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _LightColor 1 1 0.85 0.6
#property _Size 1.6
#property _Speed 1
#property _Seconds 0
#matrix _ViewProjectInverse
#texture _MainTex
#texture _CameraDepthTexture

// Bright where two ripples that bend each other have their crests.
float Net(vec2 at, float time) {
  at += 0.45 * vec2(sin(at.y * 1.9 + time), cos(at.x * 1.6 - time * 0.8));
  at += 0.25 * vec2(sin(at.y * 3.7 - time * 1.3), cos(at.x * 4.1 + time));
  float crest = 1.0 - min(abs(sin(at.x * 2.0)), abs(sin(at.y * 2.3)));
  return crest * crest * crest * crest;
}

vec4 Draw() {
  vec4 seen = texture(_MainTex, uv);
  float depth = texture(_CameraDepthTexture, uv).r;
  vec4 found = _ViewProjectInverse * vec4(vec3(uv, depth) * 2.0 - 1.0, 1.0);
  vec3 place = found.xyz / found.w;
  // It falls from above: sides get little of it, and the sky none.
  vec3 side = normalize(cross(dFdx(place), dFdy(place)));
  float lit = depth < 0.99999 ? abs(side.y) : 0.0;
  float net = Net(place.xz / _Size + place.y * 0.3, _Seconds * _Speed);
  return vec4(seen.rgb + seen.rgb * _LightColor.rgb * (_LightColor.a * 2.0 * lit * net), seen.a);
}
