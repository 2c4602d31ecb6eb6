// For meshes that bring their own colours. Where those have no opacity they glow: lamps, lit windows.
#property _Color 1 1 1 1
vec4 Draw() { return vec4(Fogged(mix(color.rgb, Light(color.rgb, 0.2, 0.0, vec3(0.0)), color.a)), 1.0); }
