#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Math/Gradient.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Effects/MaterialColors.h"
#include "ZidFramework/Effects/SharedRecord.h"

// Colour schemes for games without classes of their own: values by free IDs, which the components of
// ColorAssigners.h take for their renderers.
namespace Kestrane::HypercasualFramework::ColorData {

struct CDIDBase {
  std::string ID;
  RECORD(CDIDBase)
};
struct CDColorID : CDIDBase {
  engine::Color Color;
  RECORD(CDColorID, CDIDBase)
};
struct CDGradientID : CDIDBase {
  engine::Gradient Gradient;
  RECORD(CDGradientID, CDIDBase)
};
struct CDSpriteID : CDIDBase {
  engine::Ref<engine::Sprite> Sprite;
  RECORD(CDSpriteID, CDIDBase)
};
struct CDMaterialID : CDIDBase {
  engine::Ref<engine::Material> Material;
  RECORD(CDMaterialID, CDIDBase)
};
struct CDTextureID : CDIDBase {
  engine::Ref<engine::Texture> Texture;
  RECORD(CDTextureID, CDIDBase)
};
struct CDSSAEID : CDIDBase {
  ColorDataStandardShaderAlbedoEmissive CDSSData;
  RECORD(CDSSAEID, CDIDBase)
};
enum class CDShaderPropType { Color, Texture, Float, Vector4 };
struct CDShaderProp : CDIDBase {
  CDShaderPropType Type{};
  engine::Color Color;
  engine::Vector4 Vector;
  engine::Ref<engine::Texture> Texture;
  RECORD(CDShaderProp, CDIDBase)
};
struct CDShaderPropID : CDIDBase {
  CDShaderProp ShaderProp;
  RECORD(CDShaderPropID, CDIDBase)
};

// Designers fill lists; the game looks records up by their IDs. Both hold the same records.
template <class T>
using IDList = std::vector<std::shared_ptr<T>>;
template <class T>
using IDDict = std::map<std::string, std::shared_ptr<T>>;

struct ColorDataGenericSerializable {
  IDList<CDColorID> ColorList;
  IDList<CDGradientID> GradientList;
  IDList<CDSpriteID> SpriteList;
  IDList<CDMaterialID> MaterialList;
  IDList<CDTextureID> TextureList;
  IDList<CDSSAEID> StandardShaderList;
  IDList<CDShaderProp> ShaderPropList;

  IDDict<CDColorID> ColorDict;
  IDDict<CDGradientID> GradientDict;
  IDDict<CDSpriteID> SpriteDict;
  IDDict<CDMaterialID> MaterialDict;
  IDDict<CDTextureID> TextureDict;
  IDDict<CDSSAEID> StandardShaderDict;
  IDDict<CDShaderProp> ShaderPropDict;

  // Brings the dictionaries up to date where their sizes differ from those of the lists. Of several records with one ID
  // the first counts, and the others are logged.
  void CacheDicts();
  std::vector<std::string> GetAllIDs() const;  // of the dictionaries
  void SortIDs();
  void ClearAllIDs();
  RECORD(ColorDataGenericSerializable)

 private:
  template <class Data, class Action>
  static void Each(Data& data, const Action& action);  // list with its dictionary
};

class ColorDataGenericSO : public ColorDataBaseSO {
 public:
  ColorDataGenericSerializable ColorData;

  void CheckIDsInScene() {}
  ASSET(ColorDataGenericSO, ColorDataBaseSO)
};

// Makes the scheme's values known to the assigners, which redraw themselves right after.
class SceneColorInfoGenericMono : public SceneColorInfoBaseMono {
 public:
  bool IsReady() const { return static_cast<bool>(_scheme); }  // from the first scheme on
  const ColorDataGenericSerializable& GetColorDataGenericSerializable() const { return _scheme->ColorData; }

  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& currentColorData, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) override;

 private:
  engine::Ref<ColorDataGenericSO> _scheme;  // that was applied last
  COMPONENT(SceneColorInfoGenericMono, SceneColorInfoBaseMono)
};

}  // namespace Kestrane::HypercasualFramework::ColorData

#define DESCRIBE_COLOR_DATA(Class, ...) DESCRIBE(Kestrane::HypercasualFramework::ColorData::Class, __VA_ARGS__)
