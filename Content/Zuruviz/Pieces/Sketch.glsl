// Clay; pressed flat onto the table, it is a pale drawing.
#property _Color 1 1 1 1
vec4 Draw() { return vec4(Light(mix(color.rgb, vec3(0.85), position.y < 0.016 ? 0.6 : 0.0), 0.2, 0.0, vec3(0.0)), 1.0); }
