/*
 * Turns shader sources in the engine's own form into GLSL plus lists of defaults, textures and
 * keywords. Parse does this for both origins: Find runs it over the engine's table on its first
 * call, Load over the text of a .glsl file. Property names become numbers through one table shared
 * by the whole program, so the lists are searched by number. Content names a shader in text, which
 * Read resolves through Find.
 */
#include "Engine/Rendering/Shader.h"

#include <deque>
#include <fstream>
#include <sstream>
#include <unordered_map>

#include "Engine/Content/ContentNode.h"
#include "Engine/Content/Pack.h"
#include "Engine/Rendering/Shaders.h"

namespace engine {

DESCRIBE(Shader)

namespace {

// The map's keys are views into the deque's strings. A deque leaves its elements where they are
// when it grows at the end; in a vector, short strings would move and the keys would dangle.
struct PropertyNames {
  std::deque<std::string> names;  // whose places in memory stay
  std::unordered_map<std::string_view, int> numbers;
};
PropertyNames& Names() {
  // Made at first use and never destroyed, so static Property objects in other files can use it in
  // whatever order they start and end.
  static PropertyNames& names = *new PropertyNames;
  return names;
}

}  // namespace

Property::Property(std::string_view name) {
  PropertyNames& known = Names();
  const auto found = known.numbers.find(name);
  if (found != known.numbers.end()) {
    _number = found->second;
    return;
  }
  // The number is the name's place in the deque, so the first name gets 0. It has to be read
  // before emplace_back makes the deque longer.
  _number = static_cast<int>(known.names.size());
  known.numbers.emplace(known.names.emplace_back(name), _number);
}
const std::string& Property::GetName() const { return Names().names[static_cast<std::size_t>(_number)]; }

Ref<Shader> Shader::Parse(std::string_view source) {
  Ref<Shader> shader = Make<Shader>();
  // Solid, hidden by what is nearer, seen from the front only.
  shader->_defaults = {{"_SrcBlend", {1, 0, 0, 0}},
                       {"_DstBlend", {}},
                       {"_ZWrite", {1, 0, 0, 0}},
                       {"_ZTest", {4, 0, 0, 0}},
                       {"_Cull", {2, 0, 0, 0}}};
  const auto setDefault = [&](const std::string& name, const Vector4& value) {
    // Without this a later value would stand behind the earlier one, where GetDefault doesn't
    // reach it: `#property _ZWrite 0` has to replace the 1 above.
    std::erase_if(shader->_defaults, [&](const Default& known) { return known.name == Property(name); });
    shader->_defaults.push_back({name, value});
  };
  std::istringstream lines{std::string(source)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream words(line);
    std::string kind, name;
    words >> kind;
    if (kind == "#queue") {
      if (!(words >> shader->_queue)) throw ContentError("line " + std::to_string(number) + ": expected `#queue 2000`");
      line.clear();
    } else if (kind == "#property") {
      Vector4 value;
      int count = 0;
      words >> name;
      while (count < 4 && words >> value[count]) ++count;
      if (count == 0) throw ContentError("line " + std::to_string(number) + ": expected `#property _Name 1`");
      setDefault(name, value);
      static const char* const kTypes[] = {"float", "vec2", "vec3", "vec4"};
      // The count of numbers picks the type: `_Tint 1 0.5 0 1` becomes a vec4, `_Glossiness 0.35`
      // a float.
      line = std::string("uniform ") + kTypes[count - 1] + " " + name + ";";
    } else if (kind == "#texture") {
      if (!(words >> name)) throw ContentError("line " + std::to_string(number) + ": expected `#texture _Name`");
      shader->_textures.push_back(name);
      setDefault(name + "_ST", {1, 1, 0, 0});
      line = "uniform sampler2D " + name + "; uniform vec4 " + name + "_ST;";
    } else if (kind == "#matrix") {
      if (!(words >> name)) throw ContentError("line " + std::to_string(number) + ": expected `#matrix _Name`");
      line = "uniform mat4 " + name + ";";
    } else if (kind == "#ifdef" || kind == "#ifndef") {
      words >> name;
      shader->_keywords.push_back(name);
    }
    // One line goes out for each that comes in, an empty one for `#queue`, so the GLSL keeps the
    // line count of its source.
    shader->_source += line + "\n";
  }
  return shader;
}

Ref<Asset> Shader::Load(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  text << file.rdbuf();
  try {
    return Parse(text.str());
  } catch (const ContentError& error) {
    throw ContentError(path + ": " + error.what());
  }
}
const bool Shader::_isKnown = ReadsFiles(&Shader::Describe, {".glsl"}, &Shader::Load);

Ref<Shader> Shader::Find(std::string_view name) {
  static std::vector<Ref<Shader>>& own = *new std::vector<Ref<Shader>>;
  // The engine's shaders are searched before the pack, so a pack's file can't take over a name
  // such as "Lit".
  if (own.empty()) {
    for (const EngineShader& known : GetEngineShaders()) {
      own.push_back(Parse(known.source));
      own.back()->Name = known.name;
    }
  }
  for (const Ref<Shader>& shader : own)
    if (shader->Name == name) return shader;
  return FindAsset<Shader>(name);
}

Vector4 Shader::GetDefault(Property name) const {
  for (const Default& known : _defaults)
    if (known.name == name) return known.value;
  return {};
}
// Also true for the five drawing states, which Parse gives to each shader, and for a texture's
// _ST. A `#matrix` name is not recorded, so it gives false.
bool Shader::Has(Property name) const {
  for (const Default& known : _defaults)
    if (known.name == name) return true;
  for (const Property& known : _textures)
    if (known == name) return true;
  return false;
}

void Value<Ref<Shader>>::Read(Ref<Shader>& value, const ContentNode& node, ContentReader&) {
  value = nullptr;
  if (node.IsNone() || node.Text == "none") return;
  value = Shader::Find(node.Text);
  if (value) return;
  std::vector<std::string_view> names = Pack::Get().GetNames();
  for (const EngineShader& known : GetEngineShaders()) names.push_back(known.name);
  node.Fail("no shader \"" + node.Text + "\"" + DidYouMean(node.Text, names));
}

}  // namespace engine
