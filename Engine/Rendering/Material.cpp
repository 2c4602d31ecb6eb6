/*
 * Stores a material's own values in short lists searched by property, and falls back to the shader
 * or a fixed default for what was never set. Colours, numbers and vectors share one list; textures
 * and matrices have their own. Setters that change more than the main colour reset a cached hash,
 * which GetLook works out again when asked. Read fills the same lists from content, choosing the
 * kind of each value by its form.
 */
#include "Engine/Rendering/Material.h"

#include <algorithm>
#include <charconv>

#include "Engine/Content/ContentNode.h"
#include "Engine/Content/Pack.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(Material)

const Property Material::kColor("_Color");
const Property Material::kMainTexture("_MainTex");

namespace {

template <class Entries>
auto* FindEntry(Entries& entries, Property name) {
  for (auto& entry : entries)
    if (entry.name == name) return &entry.value;
  // The cast gives both returns one type, const or not as the list is. A found pointer goes into
  // the list itself, so it holds only until an entry is added.
  return static_cast<decltype(&entries.front().value)>(nullptr);
}
template <class Entries, class T>
void SetEntry(Entries& entries, Property name, const T& value) {
  if (auto* known = FindEntry(entries, name)) {
    *known = value;
  } else {
    entries.push_back({name, value});
  }
}

// Each texture's scale and offset stand in the vector that bears its name and "_ST".
Property ScaleOf(Property texture) {
  // Building the name needs a new string, so each result is kept: known maps a texture property's
  // number to a place in properties, with -1 for one not asked for yet. "_MainTex" gives
  // "_MainTex_ST" once, and later calls only index.
  static std::vector<int>& known = *new std::vector<int>;
  const std::size_t number = static_cast<std::size_t>(texture.GetNumber());
  if (number >= known.size()) known.resize(number + 1, -1);
  static std::vector<Property>& properties = *new std::vector<Property>;
  if (known[number] < 0) {
    known[number] = static_cast<int>(properties.size());
    properties.push_back(texture.GetName() + "_ST");
  }
  return properties[static_cast<std::size_t>(known[number])];
}
constexpr Vector4 kWhole{1, 1, 0, 0};

}  // namespace

Ref<Material> Material::Copy() const {
  Ref<Material> copy = Make<Material>();
  copy->CopyFrom(*this);
  return copy;
}
void Material::CopyFrom(const Material& other) {
  Name = other.Name;
  _shader = other._shader;
  _values = other._values;
  _textures = other._textures;
  _matrices = other._matrices;
  _keywords = other._keywords;
  _queue = other._queue;
  _look = 0;
}

void Material::SetShader(const Ref<engine::Shader>& shader) {
  _shader = shader;
  _look = 0;
}
void Material::SetRenderQueue(int queue) {
  _queue = queue;
  _look = 0;
}
unsigned long long Material::GetLook() const {
  // 0 stands for not worked out. The rest is an FNV-1a hash over the bytes of all that affects
  // drawing; shaders and textures enter by their number, not their content. Entries count in the
  // order in which they were first set, so equal values set in another order give another look.
  if (_look != 0) return _look;
  _look = 14695981039346656037u;
  const auto add = [this](const auto& value) {
    const unsigned char* bytes = reinterpret_cast<const unsigned char*>(&value);
    for (std::size_t i = 0; i < sizeof(value); ++i) _look = (_look ^ bytes[i]) * 1099511628211u;
  };
  add(_shader ? _shader->Number : 0);
  add(_queue);
  for (const auto& [name, value] : _values) {
    // Must match SetVector, which keeps the cached look when only this property changes.
    if (name == kColor) continue;
    add(name);
    add(value);
  }
  for (const auto& [name, texture] : _textures) {
    add(name);
    add(texture ? texture->Number : 0);
  }
  for (const auto& [name, matrix] : _matrices) {
    add(name);
    add(matrix);
  }
  for (const Property& keyword : _keywords) add(keyword);
  return _look;
}

Vector4 Material::GetVector(Property name) const {
  if (const Vector4* value = FindEntry(_values, name)) return *value;
  static const Ref<engine::Shader>& lit = *new Ref<engine::Shader>(engine::Shader::Find("Lit"));
  // A material without a shader takes its defaults from Lit.
  return (_shader ? _shader : lit)->GetDefault(name);
}
void Material::SetVector(Property name, const Vector4& value) {
  SetEntry(_values, name, value);
  if (name != kColor) _look = 0;
}

Matrix4 Material::GetMatrix(Property name) const {
  const Matrix4* value = FindEntry(_matrices, name);
  return value ? *value : Matrix4::Identity;
}
void Material::SetMatrix(Property name, const Matrix4& value) {
  SetEntry(_matrices, name, value);
  _look = 0;
}

Ref<Texture> Material::GetTexture(Property name) const {
  const Ref<Texture>* texture = FindEntry(_textures, name);
  return texture ? *texture : nullptr;
}
void Material::SetTexture(Property name, const Ref<Texture>& texture) {
  SetEntry(_textures, name, texture);
  _look = 0;
}

Vector2 Material::GetTextureScale(Property name) const {
  // Looks only at what was set here, so the shader's default for the vector plays no part.
  const Vector4* value = FindEntry(_values, ScaleOf(name));
  return value ? Vector2(value->x, value->y) : Vector2::One;
}
Vector2 Material::GetTextureOffset(Property name) const {
  const Vector4* value = FindEntry(_values, ScaleOf(name));
  return value ? Vector2(value->z, value->w) : Vector2::Zero;
}
void Material::SetTextureScale(Property name, const Vector2& scale) {
  // Scale and offset share one vector, so the other half is read and written back: a scale of (2,
  // 2) over an offset of (0.5, 0) stores (2, 2, 0.5, 0).
  const Vector2 offset = GetTextureOffset(name);
  SetVector(ScaleOf(name), {scale.x, scale.y, offset.x, offset.y});
}
void Material::SetTextureOffset(Property name, const Vector2& offset) {
  const Vector2 scale = GetTextureScale(name);
  SetVector(ScaleOf(name), {scale.x, scale.y, offset.x, offset.y});
}

bool Material::Has(Property name) const {
  return FindEntry(_values, name) || FindEntry(_textures, name) || FindEntry(_matrices, name) ||
         (_shader && _shader->Has(name));
}

bool Material::HasKeyword(Property keyword) const {
  return std::find(_keywords.begin(), _keywords.end(), keyword) != _keywords.end();
}
void Material::SetKeyword(Property keyword, bool isOn) {
  // Keeps the list free of duplicates, and the look valid when nothing changes.
  if (isOn == HasKeyword(keyword)) return;
  if (isOn) {
    _keywords.push_back(keyword);
  } else {
    std::erase(_keywords, keyword);
  }
  _look = 0;
}

int Material::GetRenderQueue() const { return _queue >= 0 ? _queue : _shader ? _shader->GetQueue() : 2000; }

void Material::Read(const ContentNode& node, ContentReader& reader) {
  if (!node.IsMap() && !node.IsNone()) node.Fail("expected a material's `shader` and properties like `_Color`");
  // Done before the loop, wherever `copy` stands in the node, so that the other items override
  // what was copied. The material keeps its own name.
  if (const ContentNode* named = node.Find("copy")) {
    Ref<Material> original;
    Value<Ref<Material>>::Read(original, *named, reader);
    if (!original) named->Fail("expected a material to `copy`");
    const std::string name = Name;
    CopyFrom(*original);
    Name = name;
  }
  for (const ContentNode& item : node.Items) {
    if (item.Key == "copy") continue;
    float number = 0;
    const char* end = item.Text.data() + item.Text.size();
    // Text is a number only if all of it was used: "0.8" is one, "0.8x" is not. This is tested
    // before textures, so a texture whose name is a plain number can't be given by that name.
    const auto [rest, error] = std::from_chars(item.Text.data(), end, number);
    if (item.Key == "shader") {
      Value<Ref<engine::Shader>>::Read(_shader, item, reader);
    } else if (item.Key == "queue") {
      _queue = item.ToInt();
    } else if (item.Key == "keywords") {
      for (std::size_t i = 0; i < CountItems(item); ++i) EnableKeyword(ItemAt(item, i).Text);
    } else if (!item.Key.starts_with("_")) {
      item.Fail("no setting `" + item.Key + "` of a material" +
                DidYouMean(item.Key, {"shader", "queue", "keywords", "_Color", "_MainTex"}));
    } else if (item.IsText() && error == std::errc() && rest == end) {
      SetFloat(item.Key, number);
    } else if (item.IsList() && item.Items.size() == 2) {
      SetVector(item.Key, {item.Items[0].ToFloat(), item.Items[1].ToFloat(), 0, 0});
    } else if (item.IsMap() || (item.IsText() && Pack::Get().FindAsset(item.Text, Texture::Describe()))) {
      Ref<Texture> texture;
      Value<Ref<Texture>>::Read(texture, item, reader);
      SetTexture(item.Key, texture);
    } else {
      // What is left is read as a colour, such as "#ff8800" or a list that hasn't exactly two
      // items.
      Color color;
      Value<Color>::Read(color, item, reader);
      SetColor(item.Key, color);
    }
  }
}

}  // namespace engine
