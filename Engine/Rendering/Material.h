#pragma once

#include <string_view>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Color.h"
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/Shader.h"
#include "Engine/Rendering/Texture.h"

namespace engine {

// How a surface looks: a shader, and values for its properties. In content a file, or written where it is used:
//
//   Materials: { _Color: "#ff8800", _Glossiness: 0.8 }
//   Materials: { shader: Transparent, _Color: [1, 1, 1, 0.5], _MainTex: Leaves, keywords: [_EMISSION], queue: 3000 }
//
// A property that the shader doesn't have is kept and does no harm. One that was never set reads as the shader's own
// value, or 0. Vector "<texture>_ST" holds that texture's scale (x, y) and offset (z, w).
class Material final : public Asset {
 public:
  Material() = default;
  explicit Material(const Ref<engine::Shader>& shader) : _shader(shader) {}

  const Ref<engine::Shader>& GetShader() const { return _shader; }  // none draws as Lit
  void SetShader(const Ref<engine::Shader>& shader);
  Ref<Material> Copy() const;
  void CopyFrom(const Material& other);

  // The main colour and texture: "_Color" and "_MainTex".
  Color GetColor() const { return GetColor(kColor); }
  void SetColor(const Color& color) { SetColor(kColor, color); }
  Ref<Texture> GetTexture() const { return GetTexture(kMainTexture); }
  void SetTexture(const Ref<Texture>& texture) { SetTexture(kMainTexture, texture); }
  Vector2 GetTextureScale() const { return GetTextureScale(kMainTexture); }
  void SetTextureScale(const Vector2& scale) { SetTextureScale(kMainTexture, scale); }
  Vector2 GetTextureOffset() const { return GetTextureOffset(kMainTexture); }
  void SetTextureOffset(const Vector2& offset) { SetTextureOffset(kMainTexture, offset); }

  // By name, or by a Property looked up once. Colours, floats, ints and vectors are one kind of value.
  Vector4 GetVector(Property name) const;
  void SetVector(Property name, const Vector4& value);
  Color GetColor(Property name) const { return Color(GetVector(name)); }
  void SetColor(Property name, const Color& value) { SetVector(name, Vector4(value)); }
  float GetFloat(Property name) const { return GetVector(name).x; }
  void SetFloat(Property name, float value) { SetVector(name, {value, 0, 0, 0}); }
  int GetInt(Property name) const { return static_cast<int>(GetVector(name).x); }
  void SetInt(Property name, int value) { SetFloat(name, static_cast<float>(value)); }
  Matrix4 GetMatrix(Property name) const;
  void SetMatrix(Property name, const Matrix4& value);
  Ref<Texture> GetTexture(Property name) const;
  void SetTexture(Property name, const Ref<Texture>& texture);
  Vector2 GetTextureScale(Property name) const;
  void SetTextureScale(Property name, const Vector2& scale);
  Vector2 GetTextureOffset(Property name) const;
  void SetTextureOffset(Property name, const Vector2& offset);
  bool Has(Property name) const;  // set here, or known to the shader

  bool HasKeyword(Property keyword) const;
  void SetKeyword(Property keyword, bool isOn);
  void EnableKeyword(Property keyword) { SetKeyword(keyword, true); }
  void DisableKeyword(Property keyword) { SetKeyword(keyword, false); }

  // Lower ones are drawn first: 2000 solid, 2450 cut out, 3000 see-through. -1 is the shader's own.
  int GetRenderQueue() const;
  void SetRenderQueue(int queue);

  void Read(const ContentNode& node, ContentReader& reader) override;
  ASSET(Material, Asset)

 private:
  friend class Graphics;
  static const Property kColor, kMainTexture;

  template <class T>
  struct Entry {
    Property name;
    T value;
  };
  Ref<engine::Shader> _shader;
  std::vector<Entry<Vector4>> _values;
  std::vector<Entry<Ref<Texture>>> _textures;
  std::vector<Entry<Matrix4>> _matrices;
  std::vector<Property> _keywords;
  int _queue = -1;
  // Equal for materials that draw alike but for their main colour, so that they can be drawn together; 0 until asked
  // for.
  unsigned long long GetLook() const;
  mutable unsigned long long _look = 0;
};

}  // namespace engine
