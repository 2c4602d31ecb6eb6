#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Vector.h"

namespace engine {

// The name of a material's property, turned into a number so that looking it up costs nothing. Kept in a static one
// where it is used each frame: `static const Property kFill("_FillStart");`
class Property {
 public:
  Property(std::string_view name);
  Property(const char* name) : Property(std::string_view(name)) {}
  Property(const std::string& name) : Property(std::string_view(name)) {}

  int GetNumber() const { return _number; }
  const std::string& GetName() const;
  bool operator==(const Property&) const = default;

 private:
  int _number;
};

struct ShaderProgram;  // what the graphics card runs

// How materials are drawn. Some come with the engine (Shaders.cpp), and a pack may add .glsl files in the same form:
//
//   #queue 3000                     when it is drawn, see Material::GetRenderQueue
//   #property _Tint 1 0.5 0 1       a uniform with its value in materials that don't set it: 1, 2, 3 or 4 numbers
//   #texture _MainTex               a sampler; _MainTex_ST comes with it
//   #matrix _Turn                   a mat4
//   vec4 Draw() { return texture(_MainTex, uv) * color * _Tint; }
//
// Draw is called for each pixel; what it can use stands at the top of Shaders.cpp. "_SrcBlend", "_DstBlend", "_ZWrite",
// "_ZTest" and "_Cull" are properties too.
class Shader final : public Asset {
 public:
  // "Lit", "Unlit", "Transparent", "Hidden/PostProcessGrayscale" ...; then the pack's files. None if there is none.
  static Ref<Shader> Find(std::string_view name);

  int GetQueue() const { return _queue; }
  Vector4 GetDefault(Property name) const;  // a property's value in materials that don't set it
  bool Has(Property name) const;

  ASSET(Shader, Asset)

 private:
  friend class Graphics;
  static Ref<Shader> Parse(std::string_view source);  // throws ContentError
  static Ref<Asset> Load(const std::string& path);
  static const bool _isKnown;
  struct Default {
    Property name;
    Vector4 value;
  };
  std::string _source;  // with the lines above turned into GLSL
  std::vector<Default> _defaults;
  std::vector<Property> _textures;
  std::vector<Property> _keywords;  // those that the source asks for with #ifdef
  int _queue = 2000;
  std::shared_ptr<ShaderProgram> _program;
};

// In content a shader is called by its name, whether it comes with the engine or with the pack.
template <>
struct Value<Ref<Shader>> {
  static void Read(Ref<Shader>& value, const ContentNode& node, ContentReader& reader);
  static void Copy(Ref<Shader>& to, const Ref<Shader>& from) { to = from; }
};

}  // namespace engine
