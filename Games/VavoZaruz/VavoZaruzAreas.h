#pragma once

#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Effects/ColorSchemes.h"

class VavoZaruzRoadSegment;

// A row of things beside the road, or on it. Ranges are drawn from for each thing.
struct VavoZaruzLaneTrackData {
  int LaneIndex = 1;                               // which templates
  float LaneOffset = 5;                            // from the road's edge; negative: on the left
  engine::Vector2 LaneOffsetRangeInSign;           // further away from the road
  engine::Vector2 LaneOffsetRangeSignIndependent;  // further to the right
  engine::Vector2 SpaceBetweenObjectsRange;
  bool UseRandomTrackQuantized = false;  // in the middle of any driving lane instead
  RECORD(VavoZaruzLaneTrackData)
};

// Templates, of which none comes twice in a row.
class VavoZaruz_LaneDataGroupSO : public engine::DataAsset {
 public:
  std::vector<engine::Ref<engine::Transform>> TemplateList;
  int LastSampledIndex = 0;
  engine::Ref<engine::Transform> GetTemplate();
  ASSET(VavoZaruz_LaneDataGroupSO, engine::DataAsset)
};

// Groups, of which none comes twice in a row.
struct VavoZaruz_LaneData {
  std::vector<engine::Ref<VavoZaruz_LaneDataGroupSO>> LaneDataGroupList;
  int LastSampledIndex = 0;
  engine::Ref<engine::Transform> GetTemplate();
  RECORD(VavoZaruz_LaneData)
};

// An area's templates, by the index that a row names.
class VavoZaruz_LaneDataManagerSO : public engine::DataAsset {
 public:
  std::vector<VavoZaruz_LaneData> LaneDataList;
  engine::Ref<engine::Transform> GetTemplateForLaneIndex(int laneIndex);  // the last entry serves all beyond it
  ASSET(VavoZaruz_LaneDataManagerSO, engine::DataAsset)
};

// On each template: the room that it takes, and how its copies vary.
class VavoZaruzSideObjectMono : public engine::Component {
 public:
  bool UseRadius = true;  // is drawn for designers as a circle; else as a rectangle of the next two
  float WidthX = 1, LengthZ = 1;
  float Radius = 1;  // 0.1 and less count as 1
  engine::Ref<engine::Transform> MyTransform;
  bool AllowRandomYRotation = true;
  float RotationYOffset = 0;  // degrees from the road's heading
  bool AllowRandom90Rotation = false;
  bool UseRandomScale = false;
  engine::Vector2 ScaleRange{1, 1};

  engine::Vector3 GetRandomScale() const;
  engine::Quaternion DrawRotation(const engine::Vector3& roadDirection) const;

  void OnReset() override;
  void OnDrawLines() override;
  COMPONENT(VavoZaruzSideObjectMono, engine::Component)
};

// Lines a segment with the area's rows, or with its own.
class VavoZaruzSegmentLaneSideObjectMono : public engine::Component {
 public:
  engine::Ref<VavoZaruzRoadSegment> MySegment;
  bool AllowedOnFirstSegment = true;
  bool AllowedOnLastSegments = true;  // those behind the finish line
  float FirstTAllowed = 0.2f, LastTAllowed = 0.8f;
  float SpacingArcFactor = 0;                           // evens out the gaps in a curve
  float ExtraSideOffsetForFirstOfTheLastSegments = 15;  // room around the finish
  float ExtraOffsetFirstXUnits = 200;                   // and how long it is
  bool UseCustomLaneTrackData = false;
  std::vector<VavoZaruzLaneTrackData> CustomLaneTrackDataList;
  engine::Ref<VavoZaruz_LaneDataGroupSO> CustomLaneDataGroupSO;
  std::vector<float> TSpawnDataList;  // of what it has placed
  std::vector<engine::Ref<engine::Transform>> TrSpawnDataList;

  void GenerateFill(int segmentIndex, bool isFirstOfTheLastSegments);
  void CustomUpdateSpawn() {}
  void CustomUpdateDespawn() {}

 private:
  void FillLane(const VavoZaruzLaneTrackData& lane, bool isFinish);
  engine::Ref<engine::Transform> DrawTemplate(int laneIndex) const;
  float DrawOffset(const VavoZaruzLaneTrackData& lane, float clearance) const;
  float GetArcCorrection(const VavoZaruzLaneTrackData& lane) const;
  COMPONENT(VavoZaruzSegmentLaneSideObjectMono, engine::Component)
};

// All that makes an area look its own.
class ColorDataSO_VavoZaruz : public ColorDataBaseSO {
 public:
  engine::Ref<engine::Sprite> EnvironmentSprite;
  engine::Ref<engine::Material> SkyMaterial, GroundMaterial;
  std::vector<engine::Ref<engine::Material>> RoadMaterialList;  // one for each group of levels
  engine::Ref<VavoZaruz_LaneDataManagerSO> LaneDataManagerSO;
  std::vector<VavoZaruzLaneTrackData> LaneDataList;

  engine::Ref<engine::Material> GetCurrentRoadMaterial(int levelIndex, int colorDataCount, int perLevelCount) const;
  static engine::Ref<ColorDataSO_VavoZaruz> GetCurrent();  // these two: none before an area was chosen
  static engine::Ref<engine::Material> GetLevelRoadMaterial();
  ASSET(ColorDataSO_VavoZaruz, ColorDataBaseSO)
};

// Writes an area into the scene.
class SceneColorInfoMono_VavoZaruz : public SceneColorInfoBaseMono {
 public:
  engine::Ref<engine::Renderer> GroundMeshRenderer;

  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& data, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& data) override;
  COMPONENT(SceneColorInfoMono_VavoZaruz, SceneColorInfoBaseMono)
};
