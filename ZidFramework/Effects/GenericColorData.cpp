/*
 * Keeps the lists that designers fill in step with dictionaries by ID, and applies such a scheme
 * to the scene. Each pairs every list with its dictionary, so caching, collecting, sorting and
 * clearing IDs are each written as one lambda for all kinds of records. SetCurrentColorDataToScene
 * stores a scheme for later lookups, while CacheColorsToColorDataSO passes a scheme's data to the
 * assigners under the active scene's roots.
 */
#include "ZidFramework/Effects/GenericColorData.h"

#include <strings.h>

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Effects/ColorAssigners.h"

using namespace engine;

namespace Kestrane::HypercasualFramework::ColorData {
namespace {

// As in a register: capital letters stand beside the small ones.
struct IDComparer {
  template <class T>
  bool operator()(const std::shared_ptr<T>& a, const std::shared_ptr<T>& b) const {
    // "apple" and "Apple" tie here, and the next line puts "apple" first because 'a' (97) is
    // greater than 'A' (65); both come before "Banana".
    const int order = strcasecmp(a->ID.c_str(), b->ID.c_str());
    return order != 0 ? order < 0 : a->ID > b->ID;
  }
};

template <class T>
void CacheListToDict(const IDList<T>& list, IDDict<T>& dict) {
  // An empty list goes on to clear its dictionary. Three records of which two share an ID give two
  // entries, so every call rebuilds and logs again.
  if (!list.empty() && dict.size() == list.size()) return;
  dict.clear();
  for (std::size_t i = 0; i < list.size(); ++i)
    if (!dict.emplace(list[i]->ID, list[i]).second)
      LogError("Existing ID for CDColorID \"", list[i]->ID, "\" at index ", i);
}

}  // namespace

DESCRIBE_COLOR_DATA(ColorDataGenericSerializable, FIELDS(ColorList, GradientList, SpriteList, MaterialList, TextureList,
                                                         StandardShaderList, ShaderPropList))

template <class Data, class Action>
void ColorDataGenericSerializable::Each(Data& data, const Action& action) {
  // A new kind of record needs its line here, or caching, sorting and clearing pass over it.
  action(data.ColorList, data.ColorDict);
  action(data.GradientList, data.GradientDict);
  action(data.SpriteList, data.SpriteDict);
  action(data.MaterialList, data.MaterialDict);
  action(data.TextureList, data.TextureDict);
  action(data.StandardShaderList, data.StandardShaderDict);
  action(data.ShaderPropList, data.ShaderPropDict);
}

void ColorDataGenericSerializable::CacheDicts() {
  Each(*this, [](auto& list, auto& dict) { CacheListToDict(list, dict); });
}
std::vector<std::string> ColorDataGenericSerializable::GetAllIDs() const {
  std::vector<std::string> ids;
  // Records not cached yet are missing, and an ID used for both a colour and a sprite appears
  // twice.
  Each(*this, [&](const auto&, const auto& dict) {
    for (const auto& [id, record] : dict) ids.push_back(id);
  });
  return ids;
}
void ColorDataGenericSerializable::SortIDs() {
  Each(*this, [](auto& list, const auto&) { std::sort(list.begin(), list.end(), IDComparer()); });
}
void ColorDataGenericSerializable::ClearAllIDs() {
  Each(*this, [](auto& list, const auto&) { list.clear(); });
  CacheDicts();
}

DESCRIBE_COLOR_DATA(SceneColorInfoGenericMono)

void SceneColorInfoGenericMono::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& currentColorData,
                                                           bool isFromDestroy) {
  const auto scheme = Cast<ColorDataGenericSO>(currentColorData);
  if (!scheme) return;
  // A scheme of another kind has returned above, so the last fitting one stays in use.
  _scheme = scheme;
  _scheme->ColorData.CacheDicts();
}
void SceneColorInfoGenericMono::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  const auto scheme = Cast<ColorDataGenericSO>(cd);
  if (!scheme) return;
  scheme->ColorData.CacheDicts();
  for (const auto& root : GetActiveScene()->GetRoots())
    for (const auto& assigner : root->FindAllInChildren<ColorDataAssignBaseMono>(true))
      assigner->Cache(scheme->ColorData);
}

}  // namespace Kestrane::HypercasualFramework::ColorData

DESCRIBE_COLOR_DATA(CDIDBase, FIELDS(ID))
DESCRIBE_COLOR_DATA(CDColorID, FIELDS(Color))
DESCRIBE_COLOR_DATA(CDGradientID, FIELDS(Gradient))
DESCRIBE_COLOR_DATA(CDSpriteID, FIELDS(Sprite))
DESCRIBE_COLOR_DATA(CDMaterialID, FIELDS(Material))
DESCRIBE_COLOR_DATA(CDTextureID, FIELDS(Texture))
DESCRIBE_COLOR_DATA(CDSSAEID, FIELDS(CDSSData))
DESCRIBE_COLOR_DATA(CDShaderProp, FIELDS(Type, Color, Vector, Texture))
DESCRIBE_COLOR_DATA(CDShaderPropID, FIELDS(ShaderProp))
DESCRIBE_COLOR_DATA(ColorDataGenericSO, FIELDS(ColorData))
