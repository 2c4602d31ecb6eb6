#pragma once

// What talks to the graphics card, for this room only.

#include <GLES3/gl3.h>

#include <span>
#include <vector>

#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Texture.h"

namespace engine {

struct MeshBuffers {
  GLuint arrays = 0, vertices = 0, indices = 0;
  std::vector<std::pair<int, int>> submeshes;  // first index, count
  unsigned version = 0;

  MeshBuffers();
  ~MeshBuffers();
  MeshBuffers(const MeshBuffers&) = delete;
  void Fill(std::span<const DrawnVertex> vertices, std::span<const unsigned> indices, GLenum usage);
};

struct TextureStore {
  GLuint texture = 0;
  GLuint frame = 0;  // of a render texture
  unsigned version = 0;
  TextureWrap wrap{};
  TextureFilter filter{};
  bool isSetUp = false;

  TextureStore() = default;
  ~TextureStore();
  TextureStore(const TextureStore&) = delete;
};

struct ShaderProgram {
  struct Uniform {
    Property name;
    GLint location;
    GLenum type;
    int unit;  // of a texture
  };
  struct Variant {
    unsigned features;
    GLuint program;
    std::vector<Uniform> uniforms;
  };
  std::vector<Variant> variants;

  ShaderProgram() = default;
  ~ShaderProgram();
  ShaderProgram(const ShaderProgram&) = delete;
};

// One copy of a mesh: where it is and its material's main colour.
struct Instance {
  Vector4 rows[3];
  Color color;
  float firstBone = -1;  // among those given to SetBones, for a mesh that follows bones

  Instance() = default;
  Instance(const Matrix4& placement, const Color& color);
  Instance(const Renderer& renderer, const Color& color, std::vector<Matrix4>& bones);  // adds the renderer's
};

// What all shaders see of the picture that is being drawn: the block Frame in Shaders.cpp.
struct FrameValues {
  Matrix4 toClip;
  Matrix4 toShadow[2];  // to the map's two parts
  Vector4 eye;          // w: seconds since the start
  Vector4 shadows;      // how dark they are; metres across a pixel of each of the map's parts
  Vector4 toSun;
  Vector4 sunColor;  // this and the following squared: light adds up in those
  Vector4 sky, equator, ground;
  Vector4 fogColor;
  Vector4 fog;             // mode, density, start, end
  Vector4 lightPlaces[4];  // w: range
  Vector4 lightColors[4];
  Vector4 lightAims[4];  // w: cosine of half a spot's angle; -2 for lights that shine everywhere
};

enum Feature : unsigned { kFog = 1, kShadows = 2, kSoftShadows = 4, kLights = 8, kFirstKeyword = 16 };

class Graphics {
 public:
  // Makes an OpenGL context of its own unless a window's is current. False, said once in the log, where none can be
  // had.
  static bool MakeReady();

  static MeshBuffers& GetBuffers(const Mesh& mesh);
  static GLuint GetTexture(const Texture& texture);
  static void DrawInto(const RenderTexture& target);  // all that follows, over its whole size

  static void ShowInWindow(const RenderTexture& picture, int left, int bottom);
  static const Ref<Material>& GetCopier();

  static void SetFrame(const FrameValues& values);
  static void SetFlatFrame();  // places 0 to 1 across the target, no light
  static void SetInstances(std::span<const Instance> instances);
  static void SetBones(std::span<const Matrix4> bones);
  static const Mesh& GetSquare();  // one metre each way, about its middle, facing back
  static void DrawFlat(const Material& material, const Texture* mainTexture, const Rect& where);  // 0 to 1
  // Makes ready what the material says. The texture, if any, is its main one.
  static void Use(const Material& material, unsigned features, const Texture* mainTexture, bool isMirrored = false);
  static void Draw(const MeshBuffers& buffers, int firstIndex, int indexCount, int firstInstance, int instanceCount);
  static GLuint Link(const std::string& name, const std::string& vertexStage, const std::string& fragmentStage);

  static unsigned long long GetLook(const Material& material) { return material.GetLook(); }
  static int DrawCalls;          // since the frame began
  static unsigned DepthTexture;  // of the camera whose image effects run
};

}  // namespace engine
