// Lies over a new thing for a moment: one colour where it faces the camera, another along its outline.
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Color 1 1 1 1
#property _outlineColor 1 0.8 0.2 1
vec4 Draw() { return mix(_outlineColor, vec4(1.0, 1.0, 1.0, color.a), smoothstep(0.3, 0.6, abs(normalize(normal).z))); }
