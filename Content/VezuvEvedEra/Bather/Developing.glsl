// An instant photo: pale film at first, and the picture once _Color has become white.
#texture _MainTex
#property _Color 1 1 1 1
vec4 Draw() { return vec4(mix(vec3(0.86, 0.82, 0.7), texture(_MainTex, uv).rgb, color.rgb), 1.0); }
