/*
 * Holds the engine's GLSL as string constants: the two stages that stand before a shader's own
 * source, and a table of sources in the form that Shader::Parse reads. The vertex stage places a
 * vertex by its instance or its bone and hands on position, normal, uv and colour. The fragment
 * stage brings helpers for light, shadow and fog, then calls the Draw that the source defines.
 * Both stages read camera, sun, lamps and fog from one Frame block. Shadows, lamps and fog are
 * compiled in only where SHADOWS, LIGHTS and FOG are defined; without them the helpers keep their
 * signatures and do less.
 */
#include "Engine/Rendering/Shaders.h"

namespace engine {

namespace {

// A macro, so that it joins the literals of both stages; GLSL wants a block that two stages share
// declared alike in both, precision included. std140 fixes offsets by order and type: toClip
// starts at byte 0, toShadow at 64, eye at 192, and the whole takes 528. A member moved or
// inserted therefore shifts what follows for the code that fills the buffer. Some w components
// carry values of their own: lightPlaces a lamp's range, lightAims the cosine at which its cone
// ends, fogColor the metres taken off the distance before fog begins to count. fog.x picks the
// fog's kind.
#define FRAME_BLOCK                                                                                               \
  "precision highp float;\n"                                                                                      \
  "layout(std140) uniform Frame {\n"                                                                              \
  "  mat4 toClip; mat4 toShadow[2]; vec4 eye; vec4 shadows; vec4 toSun; vec4 sunColor; vec4 sky; vec4 equator;\n" \
  "  vec4 ground; vec4 fogColor; vec4 fog; vec4 lightPlaces[4]; vec4 lightColors[4]; vec4 lightAims[4];\n"        \
  "};\n"

}  // namespace

// An instance's matrix comes as three rows, unless firstBone is 0 or more: then it is read from
// bonePlaces, four texels a bone and 256 bones a row. With firstBone 300 and binding 2, bone 302
// starts at texel (184, 1). The 0.5 rounds, since a byte scaled back by 255 may fall just short of
// its whole number. Normals go through cross products of the rows, which keeps them upright on
// unevenly scaled surfaces; the sign turns them back for mirrored ones. Their length is not 1
// afterwards. There is no #version line here, so whoever links a stage must put one first.
const char* const kVertexStage = FRAME_BLOCK R"(
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in vec4 instanceRow0;
layout(location = 5) in vec4 instanceRow1;
layout(location = 6) in vec4 instanceRow2;
layout(location = 7) in vec4 instanceColor;
layout(location = 8) in float firstBone;
layout(location = 9) in vec2 vertexBinding;  // in 255ths: its bone, and whether it keeps its colour
uniform highp sampler2D bonePlaces;
out vec3 position;
out vec3 normal;
out vec2 uv;
out vec4 color;
void main() {
  vec4 row0 = instanceRow0, row1 = instanceRow1, row2 = instanceRow2;
  if (firstBone >= 0.0) {
    int bone = int(firstBone + vertexBinding.x * 255.0 + 0.5);
    ivec2 at = ivec2(bone % 256 * 4, bone / 256);
    mat4 rows = transpose(mat4(texelFetch(bonePlaces, at, 0), texelFetch(bonePlaces, at + ivec2(1, 0), 0),
                               texelFetch(bonePlaces, at + ivec2(2, 0), 0), texelFetch(bonePlaces, at + ivec2(3, 0), 0)));
    row0 = rows[0];
    row1 = rows[1];
    row2 = rows[2];
  }
  vec4 place = vec4(vertexPosition, 1.0);
  position = vec3(dot(row0, place), dot(row1, place), dot(row2, place));
  vec3 x = cross(row1.xyz, row2.xyz);
  normal = vec3(dot(x, vertexNormal), dot(cross(row2.xyz, row0.xyz), vertexNormal),
                dot(cross(row0.xyz, row1.xyz), vertexNormal)) * sign(dot(row0.xyz, x));
  uv = vertexUv;
  color = vertexColor * (vertexBinding.y > 0.0 ? vec4(1.0, 1.0, 1.0, instanceColor.a) : instanceColor);
  gl_Position = toClip * vec4(position, 1.0);
}
)";

// Draw is only declared here, so a shader's source must follow and define it. Sunlight tries the
// near half of the shadow map and, close to its border, takes the far one: an x of 0.6 is read at
// 0.3 in the near half, at 0.8 in the far. The lift is one texel for a surface that faces the sun
// and two for one edge-on, where self-shading is worst. In Light, glossiness 0 to 1 raises the
// exponent from 4 to 1024, and power * 0.06 brightens a glint as it narrows. At half its range a
// lamp gives a quarter of its light.
const char* const kFragmentStage = FRAME_BLOCK R"(
precision mediump sampler2DShadow;
in vec3 position;  // in the world
in vec3 normal;    // of any length
in vec2 uv;
in vec4 color;     // the vertex's, with the material's _Color
out vec4 result;

// Where a texture is read: At(_MainTex_ST).
vec2 At(vec4 scaleAndOffset) { return uv * scaleAndOffset.xy + scaleAndOffset.zw; }

#ifdef SHADOWS
uniform sampler2DShadow shadowMap;
float Sunlight(float facing) {
  // From a little outside, so that a surface doesn't shade itself.
  vec3 lift = normalize(normal) * (2.0 - facing);
  vec3 place = (toShadow[0] * vec4(position + lift * shadows.y, 1.0)).xyz;
  float part = 0.0;
  if (any(greaterThan(abs(place - 0.5), vec3(0.495)))) {
    place = (toShadow[1] * vec4(position + lift * shadows.z, 1.0)).xyz;
    part = 0.5;
  }
  // Nothing is in shadow beyond the map's edge.
  vec3 inside = step(abs(place - 0.5), vec3(0.5));
  place.x = place.x * 0.5 + part;
#ifdef SOFT_SHADOWS
  vec2 texel = 0.75 / vec2(textureSize(shadowMap, 0));
  float lit = 0.25 * (texture(shadowMap, vec3(place.xy + vec2(-texel.x, -texel.y), place.z)) +
                      texture(shadowMap, vec3(place.xy + vec2(texel.x, -texel.y), place.z)) +
                      texture(shadowMap, vec3(place.xy + vec2(-texel.x, texel.y), place.z)) +
                      texture(shadowMap, vec3(place.xy + vec2(texel.x, texel.y), place.z)));
#else
  float lit = texture(shadowMap, place);
#endif
  return 1.0 - shadows.x * (1.0 - lit) * inside.x * inside.y * inside.z;
}
#else
float Sunlight(float facing) { return 1.0; }
#endif

vec3 Ambient(vec3 way) {
  return mix(equator.rgb, way.y > 0.0 ? sky.rgb : ground.rgb, abs(way.y));
}

// A surface's colour in the scene's light. Glossiness and metallic are 0 to 1. Light adds up in squared colours, which
// is near enough to how it adds up for the eye.
vec3 Light(vec3 surface, float glossiness, float metallic, vec3 shine) {
  vec3 n = normalize(normal);
  vec3 toEye = normalize(eye.xyz - position);
  vec3 albedo = surface * surface;
  float facing = dot(n, toSun.xyz);
  vec3 sun = sunColor.rgb * Sunlight(max(facing, 0.0));
  float power = exp2(2.0 + 8.0 * glossiness);
  vec3 mirror = mix(vec3(0.04) + shine * shine, albedo, metallic);
  vec3 light = Ambient(n) + sun * max(facing, 0.0);
  vec3 glint = sun * pow(max(dot(n, normalize(toEye + toSun.xyz)), 0.0), power) * step(0.0, facing);
#ifdef LIGHTS
  for (int i = 0; i < 4; ++i) {
    vec3 way = lightPlaces[i].xyz - position;
    float distance = length(way);
    way /= max(distance, 0.0001);
    float near = max(1.0 - distance / lightPlaces[i].w, 0.0);
    float aimed = clamp((dot(-way, lightAims[i].xyz) - lightAims[i].w) * 12.0, 0.0, 1.0);
    vec3 lamp = lightColors[i].rgb * (near * near * aimed);
    light += lamp * max(dot(n, way), 0.0);
    glint += lamp * pow(max(dot(n, normalize(toEye + way)), 0.0), power);
  }
#endif
  float edge = 1.0 - max(dot(n, toEye), 0.0);
  edge *= edge * edge;
  vec3 around = Ambient(reflect(-toEye, n)) * (0.25 + glossiness);
  vec3 total = albedo * (1.0 - 0.8 * metallic) * light + mirror * glint * (power * 0.06) +
               around * (mirror + (0.2 + 0.3 * glossiness) * edge);
  return sqrt(total);
}

// Fades into the scene's fog with the distance.
vec3 Fogged(vec3 seen) {
#ifdef FOG
  float distance = length(eye.xyz - position) - fogColor.w;
  float thick = fog.y * distance;
  float clear = fog.x < 1.5 ? (fog.w - distance) / max(fog.w - fog.z, 0.0001)
                            : exp(-(fog.x < 2.5 ? thick : thick * thick));
  return mix(fogColor.rgb, seen, clamp(clear, 0.0, 1.0));
#else
  return seen;
#endif
}

vec4 Draw();
void main() { result = Draw(); }
)";

namespace {

constexpr EngineShader kShaders[] = {
    {"Lit", R"(
#property _Color 1 1 1 1
#property _DiffuseColor 1 1 1 1
#property _Glossiness 0.35
#property _Metallic 0
#property _SpecularColor 0 0 0 0
#property _EmissionColor 0 0 0 0
#property _EmissiveColor 0 0 0 0
#property _rimFactor 0
#property _rimColor 0 0 0 0
#property _Cutoff 0.5
#texture _MainTex
#texture _EmissiveTex
vec4 Draw() {
  vec4 surface = color * _DiffuseColor;
#ifdef HAS_MainTex
  surface *= texture(_MainTex, At(_MainTex_ST));
#endif
#ifdef _ALPHATEST_ON
  if (surface.a < _Cutoff) discard;
  surface.a = 1.0;
#endif
  vec3 seen = Light(surface.rgb, _Glossiness, _Metallic, _SpecularColor.rgb);
#ifdef HAS_EmissiveTex
  seen += _EmissiveColor.rgb * texture(_EmissiveTex, At(_EmissiveTex_ST)).rgb;
#else
  seen += _EmissiveColor.rgb;
#endif
#ifdef _EMISSION
  seen += _EmissionColor.rgb;
#endif
  float edge = 1.0 - max(dot(normalize(normal), normalize(eye.xyz - position)), 0.0);
  seen += _rimColor.rgb * (_rimFactor * edge * edge * edge);
#ifdef _ALPHAPREMULTIPLY_ON
  return vec4(Fogged(seen) * surface.a, surface.a);
#else
  return vec4(Fogged(seen), surface.a);
#endif
}
)"},
    {"Transparent", R"(
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Color 1 1 1 1
#property _Glossiness 0.35
#texture _MainTex
vec4 Draw() {
  vec4 surface = color;
#ifdef HAS_MainTex
  surface *= texture(_MainTex, At(_MainTex_ST));
#endif
  return vec4(Fogged(Light(surface.rgb, _Glossiness, 0.0, vec3(0.0))), surface.a);
}
)"},
    {"Unlit", R"(
#property _Color 1 1 1 1
#texture _MainTex
vec4 Draw() {
#ifdef HAS_MainTex
  vec4 seen = color * texture(_MainTex, At(_MainTex_ST));
  return vec4(Fogged(seen.rgb), seen.a);
#else
  return vec4(Fogged(color.rgb), color.a);
#endif
}
)"},
    {"Unlit Transparent", R"(
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Color 1 1 1 1
#texture _MainTex
vec4 Draw() {
  vec4 seen = color;
#ifdef HAS_MainTex
  seen *= texture(_MainTex, At(_MainTex_ST));
#endif
  return vec4(Fogged(seen.rgb), seen.a);
}
)"},
    {"Sprite", R"(
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Cull 0
#property _Color 1 1 1 1
#texture _MainTex
vec4 Draw() { return color * texture(_MainTex, At(_MainTex_ST)); }
)"},
    {"Particles", R"(
#queue 3000
#property _SrcBlend 5
#property _DstBlend 10
#property _ZWrite 0
#property _Cull 0
#property _Color 1 1 1 1
#property _TintColor 0.5 0.5 0.5 0.5
#texture _MainTex
vec4 Draw() {
  vec4 seen = 2.0 * _TintColor * color;
#ifdef HAS_MainTex
  seen *= texture(_MainTex, At(_MainTex_ST));
#endif
  return vec4(Fogged(seen.rgb), min(seen.a, 1.0));
}
)"},
    {"Particles Additive", R"(
#queue 3000
#property _SrcBlend 5
#property _DstBlend 1
#property _ZWrite 0
#property _Cull 0
#property _Color 1 1 1 1
#property _TintColor 0.5 0.5 0.5 0.5
#texture _MainTex
vec4 Draw() {
  vec4 seen = 2.0 * _TintColor * color;
#ifdef HAS_MainTex
  seen *= texture(_MainTex, At(_MainTex_ST));
#endif
  return seen;
}
)"},
    {"Sky", R"(
#property _ZWrite 0
#property _Cull 0
#property _Color 1 1 1 1
#property _ColorTop 0.36 0.56 0.84 1
#property _ColorMiddle 0.78 0.87 0.94 1
#property _ColorBottom 0.7 0.78 0.84 1
#property _SunColor 1 0.97 0.88 1
#property _CloudsColor 1 1 1 0
vec4 Draw() {
  vec3 way = normalize(position - eye.xyz);
  vec3 seen = mix(_ColorMiddle.rgb, way.y > 0.0 ? _ColorTop.rgb : _ColorBottom.rgb, 1.0 - exp(-3.5 * abs(way.y)));
  float sun = max(dot(way, toSun.xyz), 0.0);
  float glow = sun * sun;
  glow *= glow;
  glow *= glow;
  seen = mix(seen, _SunColor.rgb, _SunColor.a * (0.35 * glow * glow + smoothstep(0.9985, 0.9992, sun)));
  // Clouds, where they have a colour: bands that drift and thin out towards the horizon.
  vec2 place = way.xz / (abs(way.y) + 0.25) * 3.0 + eye.w * 0.02;
  float cloud = sin(place.x + sin(place.y * 1.7)) * sin(place.y + sin(place.x * 1.3)) * 0.5 + 0.5;
  seen = mix(seen, _CloudsColor.rgb, _CloudsColor.a * smoothstep(0.55, 0.95, cloud) * smoothstep(0.0, 0.3, way.y));
  return vec4(seen * color.rgb, 1.0);
}
)"},
    // Stamps a brush over what is painted already. _PaintUV holds the place and whether the stamp goes on at the
    // opposite edge, for each axis; _RepeatX and _RepeatY repeat it all along an axis.
    {"Paint", R"(
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _BrushScaleX 0
#property _BrushScaleY 0
#property _BrushScale 0
#property _PaintUV 0 0 0 0
#property _RepeatX 0
#property _RepeatY 0
#property _PaintColor 1 1 1 1
#texture _MainTex
#texture _Brush
vec4 Draw() {
  vec4 painted = texture(_MainTex, uv);
  // One size for both axes, from painters that know no other, is in tenths.
  vec2 size = _BrushScaleX > 0.0 ? vec2(_BrushScaleX, _BrushScaleY) : vec2(0.1 * _BrushScale);
  vec2 way = uv - _PaintUV.xy;
  way -= floor(way + 0.5) * _PaintUV.zw;
  way *= vec2(1.0 - _RepeatX, 1.0 - _RepeatY);
  vec2 place = way / max(size, vec2(0.0001)) + 0.5;
  vec2 inside = step(abs(place - 0.5), vec2(0.5));
  vec4 brush = texture(_Brush, place);
  float cover = brush.a * _PaintColor.a * inside.x * inside.y;
  return vec4(mix(painted.rgb, brush.rgb * _PaintColor.rgb, cover), max(painted.a, cover));
}
)"},
    {"Hidden/Mask", R"(
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _Cutoff 0.2
#texture _MainTex
vec4 Draw() {
  if (texture(_MainTex, uv).a < _Cutoff) discard;
  return color;
}
)"},
    {"Hidden/Copy", R"(
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#texture _MainTex
vec4 Draw() { return texture(_MainTex, At(_MainTex_ST)); }
)"},
    {"Hidden/PostProcessGrayscale", R"(
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _Saturation 1
#texture _MainTex
vec4 Draw() {
  vec4 seen = texture(_MainTex, uv);
  return vec4(mix(vec3(dot(seen.rgb, vec3(0.299, 0.587, 0.114))), seen.rgb, _Saturation), seen.a);
}
)"},
    // Mixes in a fog whose colour runs from the start's to the end's with the distance, and a texture that lies in the
    // world as seen from above.
    {"Hidden/PostProcessTextureFog", R"(
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _FogStartColor 1 1 1 1
#property _FogEndColor 1 1 1 1
#property _FogStartDistance 100
#property _FogEndDistance 300
#property _FogLerpFactor 1
#property _FogSampleDistance 300
#property _FogSampleDistanceFactor 1
#matrix _ViewProjectInverse
#texture _MainTex
#texture _FogTex
#texture _CameraDepthTexture
vec4 Draw() {
  vec4 seen = texture(_MainTex, uv);
  float depth = texture(_CameraDepthTexture, uv).r;
  vec4 start = _ViewProjectInverse * vec4(uv * 2.0 - 1.0, -1.0, 1.0);
  vec4 end = _ViewProjectInverse * vec4(vec3(uv, depth) * 2.0 - 1.0, 1.0);
  vec3 place = end.xyz / end.w;
  float distance = length(place - start.xyz / start.w);
  float thick = clamp((distance - _FogStartDistance) / max(_FogEndDistance - _FogStartDistance, 0.0001), 0.0, 1.0);
  vec4 mist = mix(_FogStartColor, _FogEndColor, thick);
  mist *= texture(_FogTex, place.xz / max(_FogSampleDistance * _FogSampleDistanceFactor, 0.0001));
  return vec4(mix(seen.rgb, mist.rgb, thick * mist.a * _FogLerpFactor), seen.a);
}
)"},
    // As through a visor: darker towards the edges, with a faint scan over it.
    {"Hidden/PostProcessVisor", R"(
#property _ZWrite 0
#property _ZTest 8
#property _Cull 0
#property _Color 0.75 1 0.85 1
#matrix _ViewProjectInverse
#texture _MainTex
vec4 Draw() {
  vec4 seen = texture(_MainTex, uv);
  vec2 way = uv * 2.0 - 1.0;
  float edge = smoothstep(1.4, 0.6, length(way));
  float lines = 0.96 + 0.04 * sin(uv.y * 900.0);
  return vec4(seen.rgb * color.rgb * (edge * lines), seen.a);
}
)"},
};

}  // namespace

// The span takes its length from the array, so a new entry in the table is enough for Shader::Find
// to parse it and for Read to suggest its name. Table and strings are static, so views of the
// names stay valid for as long as the program runs.
std::span<const EngineShader> GetEngineShaders() { return kShaders; }

}  // namespace engine
