// A ribbed hose; water shows in it from _FillStart to _FillEnd of its length.
#property _Cull 0
#property _Color 1 1 1 1
#property _FillStart 0
#property _FillEnd 0
vec4 Draw() {
  vec3 skin = uv.x > _FillStart && uv.x < _FillEnd ? vec3(0.25, 0.8, 1.0) : color.rgb;
  return vec4(skin * (0.6 + 0.4 * sin(uv.y * 3.14)) * (0.93 + 0.07 * sin(uv.x * 150.0)), 1.0);
}
