/*
 * Puts everything drawn through OpenGL ES 3: it gets a context, turns meshes, textures and
 * materials into objects on the card when first needed, and issues instanced draws. Those objects
 * hang on the mesh, texture or shader they belong to, and version numbers tell when a mesh or
 * texture must be uploaded again. MakeReady has to succeed before anything else here is called. A
 * draw then needs a target, a frame block, instances (and bones, if followed), then Use for the
 * material, then Draw. Texture units are shared by agreement: 0 for shadows, 1 and up for a
 * material's textures, 15 for bones.
 */
#include "Engine/Rendering/Graphics.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <algorithm>
#include <cstddef>
#include <cstring>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Shaders.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// Draw adds one for each call that isn't empty, however many instances the call covers.
int Graphics::DrawCalls = 0;
// A texture name only borrowed here: Use binds it to a sampler called _CameraDepthTexture, and
// nothing here deletes it.
unsigned Graphics::DepthTexture = 0;

namespace {

bool isReady = false;
// Two buffers for the same shader block. SetFrame refills this one; flatBlock is filled once in
// MakeReady and then only bound.
GLuint frameBlock = 0;
GLuint flatBlock = 0;
// One buffer serves all meshes. Each SetInstances replaces its contents, so the draws that need
// them must come before the next one.
GLuint instanceBuffer = 0;

// Bones reach the vertex stage as a texture, four pixels each.
constexpr int kBoneUnit = 15;
// A row is 256 bones of 4 pixels, 1024 pixels wide, which is below the 2048 that ES 3 guarantees.
// Bone 300 lies in row 1, column 44, so at pixels 176 to 179.
constexpr int kBonesInRow = 256;
// Must match the sampler's name in the shader text: Link looks it up to set its unit, and
// MakeVariant to leave it alone.
constexpr const char* kBoneSampler = "bonePlaces";

// A display without a screen where there is one, else the machine's own with a surface of one pixel.
bool MakeContext() {
  const auto getDisplay =
      reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
  // Asked without a display, this lists what EGL itself offers. The answer is null where EGL can't
  // say, hence the test below.
  const char* extensions = eglQueryString(EGL_NO_DISPLAY, EGL_EXTENSIONS);
  EGLDisplay display = EGL_NO_DISPLAY;
  if (getDisplay && extensions && std::strstr(extensions, "EGL_MESA_platform_surfaceless"))
    display = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  // Also reached when the surfaceless display exists but won't start, so the default display gets
  // its turn in both cases.
  if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) {
    display = eglGetDisplay(EGL_DEFAULT_DISPLAY);
    if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) return false;
  }
  // EGL looks for window surfaces unless told otherwise, so the pixel buffer needed for the
  // fallback below is asked for by name.
  const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
  EGLConfig config = nullptr;
  EGLint count = 0;
  // eglChooseConfig also succeeds when nothing fits, so the count has to be looked at as well.
  if (!eglBindAPI(EGL_OPENGL_ES_API) || !eglChooseConfig(display, wanted, &config, 1, &count) || count == 0)
    return false;
  const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
  const EGLContext context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
  if (context == EGL_NO_CONTEXT) return false;
  // Works only where contexts may go without a surface. Elsewhere one pixel is enough, as DrawInto
  // gives each render texture a framebuffer of its own.
  if (eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) return true;
  const EGLint size[] = {EGL_WIDTH, 1, EGL_HEIGHT, 1, EGL_NONE};
  const EGLSurface surface = eglCreatePbufferSurface(display, config, size);
  return surface != EGL_NO_SURFACE && eglMakeCurrent(display, surface, surface, context);
}

// Allocates the whole block at once, so a shader that reads it before the first SetFrame finds
// zeros or the given values rather than no storage.
GLuint MakeBlock(const FrameValues& values) {
  GLuint block = 0;
  glGenBuffers(1, &block);
  glBindBuffer(GL_UNIFORM_BUFFER, block);
  glBufferData(GL_UNIFORM_BUFFER, sizeof(values), &values, GL_DYNAMIC_DRAW);
  return block;
}

}  // namespace

// Can be called as often as one likes: success and failure are both remembered, so a machine
// without a context is tried, and complained about, once.
bool Graphics::MakeReady() {
  static bool hasFailed = false;
  if (isReady || hasFailed) return isReady;
  // The version is null while no context is current. This is how a window's context is noticed and
  // used instead of a new one.
  if (!glGetString(GL_VERSION) && !MakeContext()) {
    hasFailed = true;
    LogError("Graphics: no OpenGL ES 3 here, so nothing is drawn");
    return false;
  }
  isReady = true;
  frameBlock = MakeBlock({});
  FrameValues flat{};
  // Takes 0 to 1 into the card's -1 to 1: 0.25 becomes 0.25 * 2 - 1 = -0.5. The scaling is applied
  // first, then the shift.
  flat.toClip = Matrix4::Translation({-1, -1, 0}) * Matrix4::Scaling({2, 2, 1});
  flatBlock = MakeBlock(flat);
  glGenBuffers(1, &instanceBuffer);
  GLuint boneTexture = 0;
  glGenTextures(1, &boneTexture);
  // This texture stays bound to its unit from here on; SetBones relies on that and only replaces
  // the contents.
  glActiveTexture(GL_TEXTURE0 + kBoneUnit);
  glBindTexture(GL_TEXTURE_2D, boneTexture);
  // Float textures of 32 bits can't be filtered in ES 3, and the default filter wants mipmaps.
  // With either, reading bones would give nothing useful.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
  // Unit 1 is left active between calls, so that a texture bound for an upload doesn't push out
  // the shadow map on 0 or the bones on 15.
  glActiveTexture(GL_TEXTURE1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // Triangles that run clockwise on the screen are front faces. The culling in Use counts on this.
  glFrontFace(GL_CW);
  return true;
}

// -------------------------------------------------------------------------------------------------------------- meshes

MeshBuffers::MeshBuffers() {
  // The vertex array remembers the index buffer and where each attribute is read from, so Draw
  // needs only to bind it and point the instance attributes. The places 0 to 9 must agree with
  // those in the vertex stage.
  glGenVertexArrays(1, &arrays);
  glGenBuffers(1, &vertices);
  glGenBuffers(1, &indices);
  glBindVertexArray(arrays);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  const auto attribute = [](GLuint place, int count, GLenum type, std::size_t offset) {
    glEnableVertexAttribArray(place);
    // Bytes are normalized, so 255 arrives as 1.0. This holds for the binding too: a byte of 3
    // reaches the shader as 3/255.
    glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(DrawnVertex),
                          reinterpret_cast<const void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, offsetof(DrawnVertex, position));
  attribute(1, 3, GL_FLOAT, offsetof(DrawnVertex, normal));
  attribute(2, 2, GL_FLOAT, offsetof(DrawnVertex, uv));
  attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(DrawnVertex, color));
  attribute(9, 2, GL_UNSIGNED_BYTE, offsetof(DrawnVertex, binding));
  // Places 4 to 8 come from the instance and step once per copy, not per vertex. Their pointers
  // are left to Draw, since they depend on the first instance.
  for (GLuint place = 4; place < 9; ++place) {
    glEnableVertexAttribArray(place);
    glVertexAttribDivisor(place, 1);
  }
}
// The context has to be current when the last owner lets go, as for the other destructors here
// that delete GL objects.
MeshBuffers::~MeshBuffers() {
  glDeleteVertexArrays(1, &arrays);
  glDeleteBuffers(1, &vertices);
  glDeleteBuffers(1, &indices);
}

void MeshBuffers::Fill(std::span<const DrawnVertex> newVertices, std::span<const unsigned> newIndices, GLenum usage) {
  // Must come first: the index buffer's binding belongs to the vertex array, so without this the
  // indices would land in the mesh bound before.
  glBindVertexArray(arrays);
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(newVertices.size_bytes()), newVertices.data(), usage);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(newIndices.size_bytes()), newIndices.data(), usage);
}

// Uploads only when the mesh has changed since the last call; otherwise it returns what is there.
// The buffers belong to the mesh's data and live as long as something shares them.
MeshBuffers& Graphics::GetBuffers(const Mesh& mesh) {
  Mesh::Data& data = *mesh._data;
  if (!data.buffers) data.buffers = std::make_shared<MeshBuffers>();
  MeshBuffers& buffers = *data.buffers;
  // The stored number is one ahead of the mesh's, so that 0 can mean never filled: a mesh at
  // version 0 is stored as 1.
  if (buffers.version == data.version + 1) return buffers;
  const bool isNew = buffers.version == 0;
  buffers.version = data.version + 1;

  // Kept for their memory: some meshes change in every frame.
  static std::vector<DrawnVertex> vertices;
  static std::vector<unsigned> indices;
  // Resets every vertex to its defaults, so a mesh without normals or colours doesn't inherit
  // those of the mesh filled before it.
  vertices.assign(data.vertices.size(), {});
  for (std::size_t i = 0; i < data.vertices.size(); ++i) vertices[i].position = data.vertices[i];
  // Lists may be shorter or longer than the positions. With 4 positions and 3 normals the last
  // vertex keeps its default; what goes beyond the positions is ignored.
  const auto fill = [](const auto& from, const auto& set) {
    for (std::size_t i = 0; i < std::min(from.size(), vertices.size()); ++i) set(vertices[i], from[i]);
  };
  fill(data.normals, [](DrawnVertex& vertex, const Vector3& normal) { vertex.normal = normal; });
  fill(data.uvs, [](DrawnVertex& vertex, const Vector2& uv) { vertex.uv = uv; });
  fill(data.colors, [](DrawnVertex& vertex, const Color& color) { vertex.color = Pixel(color); });
  fill(data.bindings, [](DrawnVertex& vertex, const VertexBinding& binding) { vertex.binding = binding; });
  indices.clear();
  buffers.submeshes.clear();
  // All submeshes share one index buffer. Lists of 36 and 12 indices are noted as (0, 36) and (36,
  // 12); the indices themselves aren't shifted, because the vertices are shared too.
  for (const std::vector<int>& triangles : data.triangles) {
    buffers.submeshes.emplace_back(static_cast<int>(indices.size()), static_cast<int>(triangles.size()));
    indices.insert(indices.end(), triangles.begin(), triangles.end());
  }
  // A first upload is taken to be the last; a mesh that comes back has shown that it changes, and
  // the driver is told so.
  buffers.Fill(vertices, indices, isNew ? GL_STATIC_DRAW : GL_DYNAMIC_DRAW);
  return buffers;
}

// ------------------------------------------------------------------------------------------------------------ textures

TextureStore::~TextureStore() {
  if (texture) glDeleteTextures(1, &texture);
  if (frame) glDeleteFramebuffers(1, &frame);
}

// Leaves the texture bound to the active unit, which callers use as the way to bind it. So the
// unit must be chosen before the call.
GLuint Graphics::GetTexture(const Texture& texture) {
  if (!texture._store) texture._store = std::make_shared<TextureStore>();
  TextureStore& store = *texture._store;
  const bool isTarget = &texture.GetType() == &RenderTexture::Describe();
  if (!store.texture) glGenTextures(1, &store.texture);
  glBindTexture(GL_TEXTURE_2D, store.texture);
  // A render texture gets none: drawing changes only its full size, and the smaller ones would
  // keep old pictures.
  const bool hasMipmaps = texture.HasMipmaps && !isTarget && texture.Filter == TextureFilter::Linear;
  if (store.version != texture._version) {
    store.version = texture._version;
    std::vector<Pixel> blank;  // of a render texture that nothing was drawn into yet
    // Zeros are uploaded because storage made without data has undefined contents.
    if (texture._pixels.empty()) blank.resize(static_cast<std::size_t>(texture._width) * texture._height, {0, 0, 0, 0});
    const void* pixels = texture._pixels.empty() ? blank.data() : texture._pixels.data();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture._width, texture._height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    if (hasMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
  }
  // Kept apart from the pixels, so changing the wrap or filter costs no upload. The first time
  // must always pass, as GL's own default filter expects mipmaps.
  if (!store.isSetUp || store.wrap != texture.Wrap || store.filter != texture.Filter) {
    store.isSetUp = true;
    store.wrap = texture.Wrap;
    store.filter = texture.Filter;
    const GLint wrap = texture.Wrap == TextureWrap::Repeat  ? GL_REPEAT
                       : texture.Wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE
                                                            : GL_MIRRORED_REPEAT;
    const GLint near = texture.Filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasMipmaps ? GL_LINEAR_MIPMAP_NEAREST : near);
  }
  return store.texture;
}

// Directs all drawing to the texture until another framebuffer is bound. Only a colour attachment
// is made here, none for depth.
void Graphics::DrawInto(const RenderTexture& target) {
  glActiveTexture(GL_TEXTURE1);  // the first one is the shadows'
  // Comes before the framebuffer, since it also gives the texture its storage in the present size.
  // The name never changes, so attaching it once is enough.
  const GLuint texture = GetTexture(target);
  TextureStore& store = *target._store;
  const bool isNew = !store.frame;
  if (isNew) glGenFramebuffers(1, &store.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, store.frame);
  if (isNew) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  glViewport(0, 0, target._width, target._height);
  glDisable(GL_SCISSOR_TEST);
  // The pixels held in memory are out of date from now on; the next ReadBack fetches them again.
  target._isReadBack = false;
}

// Drawn, not copied: a window may have several samples for each pixel, which only takes what is drawn.
void Graphics::ShowInWindow(const RenderTexture& picture, int left, int bottom) {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(left, bottom, picture._width, picture._height);
  // A leftover scissor would limit the clear as well. The viewport doesn't, so the whole window
  // goes black around the picture.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  DrawFlat(*GetCopier(), &picture, {0, 0, 1, 1});
}

// Passes a texture on as it is.
const Ref<Material>& Graphics::GetCopier() {
  // The reference is never freed, so no destructor calls GL at exit, when the context may already
  // be gone. The other static references here are held the same way.
  static const Ref<Material>& copier = *new Ref<Material>(Make<Material>(Shader::Find("Hidden/Copy")));
  return copier;
}

// What the card holds is what counts; the copy here is made when somebody looks.
void Texture::ReadBack() const {
  if (_isReadBack || &GetType() != &RenderTexture::Describe()) return;
  _isReadBack = true;
  _pixels.resize(static_cast<std::size_t>(_width) * _height);
  // Without a framebuffer nothing was ever drawn into it, so the answer is known without asking
  // the card.
  if (!_store || !_store->frame) {
    std::fill(_pixels.begin(), _pixels.end(), Pixel(Color::Clear));
    return;
  }
  // Stays bound afterwards: whoever goes on drawing has to choose the target again.
  glBindFramebuffer(GL_FRAMEBUFFER, _store->frame);
  // Waits until the card has finished drawing. The rows come from the bottom up.
  glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, _pixels.data());
}

// ------------------------------------------------------------------------------------------------------------- shaders

ShaderProgram::~ShaderProgram() {
  // A variant that failed to link holds 0, which glDeleteProgram ignores.
  for (const Variant& variant : variants) glDeleteProgram(variant.program);
}

// Returns 0 on failure, after logging one message: the first stage that didn't compile, or else
// the linker's. On success the program is left in use.
GLuint Graphics::Link(const std::string& name, const std::string& vertexStage, const std::string& fragmentStage) {
  const GLuint program = glCreateProgram();
  char message[2000] = {};
  for (const auto& [kind, source] : {std::pair(GL_VERTEX_SHADER, &vertexStage), {GL_FRAGMENT_SHADER, &fragmentStage}}) {
    const GLuint stage = glCreateShader(static_cast<GLenum>(kind));
    const char* text = source->c_str();
    glShaderSource(stage, 1, &text, nullptr);
    glCompileShader(stage);
    GLint isDone = 0;
    glGetShaderiv(stage, GL_COMPILE_STATUS, &isDone);
    if (!isDone && !message[0]) glGetShaderInfoLog(stage, sizeof(message), nullptr, message);
    glAttachShader(program, stage);
    // An attached stage is only marked here; it goes away together with the program.
    glDeleteShader(stage);
  }
  glLinkProgram(program);
  GLint isDone = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &isDone);
  if (isDone) {
    glUseProgram(program);
    // Uniforms can be set only on the program in use. A shader without bones has no such place,
    // and GL ignores the resulting -1.
    glUniform1i(glGetUniformLocation(program, kBoneSampler), kBoneUnit);
    return program;
  }
  if (!message[0]) glGetProgramInfoLog(program, sizeof(message), nullptr, message);
  LogError("Shader \"", name, "\": ", message);
  glDeleteProgram(program);
  return 0;
}

namespace {

// Compiles the shader for one set of features, each bit becoming a #define, and lists the uniforms
// that Use has to fill for each material.
ShaderProgram::Variant MakeVariant(const std::string& name, const std::string& source,
                                   const std::vector<Property>& keywords, unsigned features) {
  std::string defines;
  const auto define = [&](unsigned feature, const std::string& word) {
    if (features & feature) defines += "#define " + word + "\n";
  };
  define(kFog, "FOG");
  define(kShadows, "SHADOWS");
  define(kSoftShadows, "SOFT_SHADOWS");
  define(kLights, "LIGHTS");
  // Keywords take the bits from 16 up in the order of the shader's list: the third one is 16 << 2
  // = 64. Use sets the bits by the same rule.
  for (std::size_t i = 0; i < keywords.size(); ++i) define(kFirstKeyword << i, keywords[i].GetName());
  // The version has to be the very first line, so the defines can only follow it.
  const std::string start = "#version 300 es\n" + defines;

  // The line directive makes error messages count from the top of the shader's own source, not
  // from the text put before it.
  ShaderProgram::Variant variant{
      features, Graphics::Link(name, start + kVertexStage, start + kFragmentStage + "#line 1\n" + source), {}};
  // A failed variant is returned and kept like any other, so a broken shader isn't compiled and
  // logged again at each draw.
  if (!variant.program) return variant;
  glUseProgram(variant.program);
  // Binding point 0 is where SetFrame and SetFlatFrame put their buffers.
  glUniformBlockBinding(variant.program, glGetUniformBlockIndex(variant.program, "Frame"), 0);
  GLint count = 0;
  glGetProgramiv(variant.program, GL_ACTIVE_UNIFORMS, &count);
  // Samplers are numbered once per variant: with two textures and a float between them the units
  // are 1 and 2, and the float gets an unused 0. Units 1 to 14 lie between the shadows and the
  // bones.
  int unit = 1;
  for (GLint i = 0; i < count; ++i) {
    char uniform[128];
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(variant.program, static_cast<GLuint>(i), sizeof(uniform), nullptr, &size, &type, uniform);
    const GLint location = glGetUniformLocation(variant.program, uniform);
    if (location < 0) continue;  // of the block
    // Link has already given it its unit; counting it here would move it off the bones' texture.
    if (std::strcmp(uniform, kBoneSampler) == 0) continue;
    if (type == GL_SAMPLER_2D_SHADOW) {
      glUniform1i(location, 0);
      continue;
    }
    if (type == GL_SAMPLER_2D) glUniform1i(location, unit);
    variant.uniforms.push_back({uniform, location, type, type == GL_SAMPLER_2D ? unit++ : 0});
  }
  return variant;
}

// Turns a material's blend number into GL's by its place in the list: 5 is GL_SRC_ALPHA, 10 is
// GL_ONE_MINUS_SRC_ALPHA. Numbers outside 0 to 10 take the nearest end.
GLenum ToBlend(int code) {
  static constexpr GLenum kCodes[] = {GL_ZERO,
                                      GL_ONE,
                                      GL_DST_COLOR,
                                      GL_SRC_COLOR,
                                      GL_ONE_MINUS_DST_COLOR,
                                      GL_SRC_ALPHA,
                                      GL_ONE_MINUS_SRC_COLOR,
                                      GL_DST_ALPHA,
                                      GL_ONE_MINUS_DST_ALPHA,
                                      GL_SRC_ALPHA_SATURATE,
                                      GL_ONE_MINUS_SRC_ALPHA};
  return kCodes[Clamp(code, 0, 10)];
}

// Bound where a material has no texture for a sampler, so that the shader doesn't read one left
// over from an earlier material.
const Texture& WhiteTexture() {
  static const Ref<Texture>& white = *new Ref<Texture>(Make<Texture>(1, 1));
  return *white;
}

}  // namespace

// Sets program, textures, uniforms, blending, depth and culling anew each time, so nothing of the
// previous material shows through. It uploads or compiles whatever is still missing, so a first
// use can be slow. A material without a shader is drawn with Lit.
void Graphics::Use(const Material& material, unsigned features, const Texture* mainTexture, bool isMirrored) {
  static const Ref<Shader>& lit = *new Ref<Shader>(Shader::Find("Lit"));
  static const Property kMainTexture("_MainTex"), kDepthTexture("_CameraDepthTexture"), kSource("_SrcBlend"),
      kTarget("_DstBlend"), kWrite("_ZWrite"), kTest("_ZTest"), kCull("_Cull"), kHasMainTexture("HAS_MainTex");
  Shader& shader = material._shader ? *material._shader : *lit;
  if (!shader._program) shader._program = std::make_shared<ShaderProgram>();
  const Ref<Texture>* ownTexture = nullptr;
  for (const auto& [name, texture] : material._textures)
    if (name == kMainTexture && texture) ownTexture = &texture;
  // The main texture's keyword is on if a texture comes from either the caller or the material;
  // the others are the material's own choice. This must be settled before the search, as the bits
  // pick the variant.
  for (std::size_t i = 0; i < shader._keywords.size(); ++i) {
    const Property& keyword = shader._keywords[i];
    if (keyword == kHasMainTexture ? mainTexture || ownTexture : material.HasKeyword(keyword))
      features |= kFirstKeyword << i;
  }
  std::vector<ShaderProgram::Variant>& variants = shader._program->variants;
  auto variant = std::find_if(variants.begin(), variants.end(), [&](const auto& v) { return v.features == features; });
  // Each combination of features is compiled when it is first drawn, then found again by its bits.
  if (variant == variants.end())
    variant = variants.insert(variants.end(), MakeVariant(shader.Name, shader._source, shader._keywords, features));

  glUseProgram(variant->program);
  for (const ShaderProgram::Uniform& uniform : variant->uniforms) {
    if (uniform.type == GL_SAMPLER_2D) {
      glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(uniform.unit));
      if (uniform.name == kDepthTexture) {
        glBindTexture(GL_TEXTURE_2D, DepthTexture);
        continue;
      }
      // The caller's main texture goes before the material's own, and the white one comes last.
      const Texture* texture = uniform.name == kMainTexture ? mainTexture : nullptr;
      if (!texture)
        for (const auto& [name, own] : material._textures)
          if (name == uniform.name) texture = own.Get();
      GetTexture(texture ? *texture : WhiteTexture());
      continue;
    }
    if (uniform.type == GL_FLOAT_MAT4) {
      glUniformMatrix4fv(uniform.location, 1, GL_FALSE, material.GetMatrix(uniform.name).Data());
      continue;
    }
    // Numbers of all sizes are asked for as four floats, and the uniform's type decides how many
    // are passed on. An int loses its fraction: 2.9 becomes 2.
    const Vector4 value = material.GetVector(uniform.name);
    switch (uniform.type) {
      case GL_INT:
        glUniform1i(uniform.location, static_cast<int>(value.x));
        break;
      case GL_FLOAT:
        glUniform1f(uniform.location, value.x);
        break;
      case GL_FLOAT_VEC2:
        glUniform2f(uniform.location, value.x, value.y);
        break;
      case GL_FLOAT_VEC3:
        glUniform3f(uniform.location, value.x, value.y, value.z);
        break;
      default:
        glUniform4f(uniform.location, value.x, value.y, value.z, value.w);
    }
  }

  const int source = material.GetInt(kSource), target = material.GetInt(kTarget);
  // One times the new colour plus zero times the old is plain replacement, so blending can be off.
  if (source == 1 && target == 0) {
    glDisable(GL_BLEND);
  } else {
    glEnable(GL_BLEND);
    // Alpha has its own rule whatever the colours do, so the target gathers coverage: 0.5 drawn
    // over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
    glBlendFuncSeparate(ToBlend(source), ToBlend(target), GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  }
  // Also holds for clearing: after a material that doesn't write depth, a depth clear has no
  // effect until the mask is on again.
  glDepthMask(material.GetInt(kWrite) != 0);
  static constexpr GLenum kTests[] = {GL_ALWAYS,  GL_NEVER,    GL_LESS,   GL_EQUAL, GL_LEQUAL,
                                      GL_GREATER, GL_NOTEQUAL, GL_GEQUAL, GL_ALWAYS};
  // Stays on even for materials that always pass, because GL writes no depth while the test is
  // off.
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(kTests[Clamp(material.GetInt(kTest), 0, 8)]);
  const int cull = material.GetInt(kCull);
  if (cull == 0) {
    glDisable(GL_CULL_FACE);
  } else {
    glEnable(GL_CULL_FACE);
    // A mirrored placement reverses the winding, so the sides swap. Cull 2 normally drops back
    // faces; mirrored, (2 == 1) != true holds and GL_FRONT is dropped, which keeps the same side
    // visible.
    glCullFace((cull == 1) != isMirrored ? GL_FRONT : GL_BACK);
  }
}

// ------------------------------------------------------------------------------------------------------------- drawing

Instance::Instance(const Matrix4& placement, const Color& color) : color(color) {
  // The fourth row of a placement is 0, 0, 0, 1 and needn't be sent. The shift ends up in each
  // row's w.
  for (int row = 0; row < 3; ++row)
    rows[row] = {placement(row, 0), placement(row, 1), placement(row, 2), placement(row, 3)};
}

Instance::Instance(const Renderer& renderer, const Color& color, std::vector<Matrix4>& bones)
    : Instance(renderer.GetTransform().ToWorld(), color) {
  // The bones are appended, and their start is remembered: with 20 already there, this renderer's
  // begin at 20. If it adds none, firstBone stays -1. The same list, in the same order, must then
  // go to SetBones.
  const std::size_t first = bones.size();
  renderer.AddBones(bones);
  if (bones.size() > first) firstBone = static_cast<float>(first);
}

void Graphics::SetBones(std::span<const Matrix4> bones) {
  if (bones.empty()) return;
  static std::vector<Matrix4> rows;  // whole ones
  // Rounds up, since a texture has only whole rows: 300 bones take 2 rows, 512 places. Those past
  // the end are padding that no instance points to.
  const std::size_t rowCount = (bones.size() + kBonesInRow - 1) / kBonesInRow;
  rows.resize(rowCount * kBonesInRow);
  std::copy(bones.begin(), bones.end(), rows.begin());
  glActiveTexture(GL_TEXTURE0 + kBoneUnit);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, 4 * kBonesInRow, static_cast<GLsizei>(rowCount), 0, GL_RGBA, GL_FLOAT,
               rows.data());
  // Back to the usual unit, or the next texture bound would replace the bones.
  glActiveTexture(GL_TEXTURE1);
}

void Graphics::SetFrame(const FrameValues& values) {
  // Binds the buffer to the general target too, which is what the next line fills. Draws already
  // issued keep the values they were given.
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, frameBlock);
  glBufferData(GL_UNIFORM_BUFFER, sizeof(values), &values, GL_DYNAMIC_DRAW);
}
// Stays in force until SetFrame is called again.
void Graphics::SetFlatFrame() { glBindBufferBase(GL_UNIFORM_BUFFER, 0, flatBlock); }

void Graphics::SetInstances(std::span<const Instance> instances) {
  glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(instances.size_bytes()), instances.data(), GL_STREAM_DRAW);
}

// Draws a range of indices for a range of the instances last given to SetInstances, with the
// material last given to Use.
void Graphics::Draw(const MeshBuffers& buffers, int firstIndex, int indexCount, int firstInstance, int instanceCount) {
  if (indexCount == 0 || instanceCount == 0) return;
  glBindVertexArray(buffers.arrays);
  glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
  const std::size_t start = sizeof(Instance) * static_cast<std::size_t>(firstInstance);
  // ES 3 can't start at a later instance, so the pointers are moved instead. An instance is 68
  // bytes: three rows, the colour, then one float for the bone. Instance 10 is therefore read from
  // byte 680.
  for (GLuint i = 0; i < 5; ++i)
    glVertexAttribPointer(4 + i, i < 4 ? 4 : 1, GL_FLOAT, GL_FALSE, sizeof(Instance),
                          reinterpret_cast<const void*>(start + i * sizeof(Vector4)));
  // The start is given in bytes: first index 36 is offset 144.
  glDrawElementsInstanced(GL_TRIANGLES, indexCount, GL_UNSIGNED_INT,
                          reinterpret_cast<const void*>(sizeof(unsigned) * static_cast<std::size_t>(firstIndex)),
                          instanceCount);
  ++DrawCalls;
}

const Mesh& Graphics::GetSquare() {
  static const Ref<Mesh>& square = *new Ref<Mesh>(Mesh::Quad());
  return *square;
}

// Draws a rectangle over the target without fog, shadows or lights. It replaces the frame block
// and the instances, so both must be set again before other drawing goes on.
void Graphics::DrawFlat(const Material& material, const Texture* mainTexture, const Rect& where) {
  SetFlatFrame();
  const Vector2 center = where.Center();
  // The square reaches half a metre each way from its middle. For left 0.5 and width 0.5 the
  // centre is 0.75, and the edges fall at 0.5 and 1.
  const Instance place(Matrix4::Placement(Vector3(center), {}, {where.width, where.height, 1}), material.GetColor());
  SetInstances({&place, 1});
  Use(material, 0, mainTexture);
  Draw(GetBuffers(GetSquare()), 0, 6, 0, 1);
}

}  // namespace engine
