#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Geometry/BezierRoad.h"
#include "ZidFramework/Geometry/LevelPiece.h"

struct DedivudodAri2ColorData {
  std::string ID;
  engine::Color Color = engine::Color::White;
  engine::Ref<engine::Material> Material;
  RECORD(DedivudodAri2ColorData)
};

// Implemented by a level piece that takes the colour its cell names.
class IDedivudodAri2ColorDataSetupable {
 public:
  virtual void Setup(const DedivudodAri2ColorData& colorData) = 0;

 protected:
  ~IDedivudodAri2ColorDataSetupable() = default;
};

// Builds a level from its text: the road, and along it, lane by lane, the pieces that the cells name. Stands before the
// game's main controller among the gameplay behaviours, for that one needs the finished road.
class DedivudodAri2LevelController : public GameplayBehaviourBase {
 public:
  engine::Ref<BezierSegment3DMeshGenerator>
      MeshGenerator;  // the road; a level may bring its own for as long as it lasts
  std::vector<DedivudodAri2ColorData> ColorDataList;
  bool UseColors = true;           // cells are a piece and a colour, "C_2"
  bool AlwaysGenerateMesh = true;  // off: only for a road that has none yet
  float SpawnWidth = 4;            // from the first lane to the last
  std::vector<GenericStraightRunnerLevelSerializableData> LevelPieceList;

  engine::Ref<engine::SceneObject> LevelInstance;  // of a level that brought its own road
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

  // t is 0 at the road's start and 1 at its end.
  engine::Vector3 GetPositionForwardNormalForT(float t, engine::Vector3& normal, engine::Vector3& forward) const {
    return MeshGenerator->GetPositionForwardNormalForT(t, normal, forward);
  }
  const DedivudodAri2ColorData* GetColorDataByID(const std::string& id) const;  // none if there is no such colour

 private:
  void BuildRoad(const engine::Ref<engine::SceneObject>& roadTemplate);
  void Place(const std::string& cell, float t, float offset);

  engine::Ref<BezierSegment3DMeshGenerator> _sceneRoad;  // hidden, while MeshGenerator is the level's own
  COMPONENT(DedivudodAri2LevelController, GameplayBehaviourBase)
};
