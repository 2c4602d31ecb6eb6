// From green when well to red when ill.
#property _Lerp 1
vec4 Draw() { return vec4(mix(vec3(0.4, 0.95, 0.35), vec3(1.0, 0.45, 0.3), clamp(_Lerp, 0.0, 1.0)), 1.0); }
