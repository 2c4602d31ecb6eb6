#pragma once

#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// Builds the lanes, with a row of things on the left side only that begins before the start and goes on after the end.
class DoduridEduLevelController : public GenericStraightRunnerLevelController {
 public:
  using LevelElement = GenericStraightRunnerLevelSerializableData;

  int PresetParts = 0;                                 // side objects behind the start
  int PostsetParts = 0;                                // and beyond the finish line
  engine::Ref<engine::SceneObject> PostPartsTemplate;  // ends the row; may be none

  float GetLevelSize() const { return FinishLineTransform->GetPosition().z; }

 protected:
  void PlaceSideObjects(float finish, float height) override;
  COMPONENT(DoduridEduLevelController, GenericStraightRunnerLevelController)
};

// Fills a box around itself with things, one in each cell of a grid. Set up after the level builder.
class DoduridEduBackgroundObjectGenerator : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _instanceList.clear(); }
  void OnDrawLines() override;

 private:
  void Place(const engine::Vector3& cell);

  bool _scaleZByTrackSize = false;  // the box reaches from the start to the finish line
  float _postEndZOffset = 0;        // and so much further
  engine::Vector3 _cubusScale;      // the box's size
  float _objectSize = 0;            // a cell's
  float _randomizationRadius = 0;   // from a cell's middle
  std::vector<engine::Ref<engine::SceneObject>> _templateList;
  std::vector<engine::Ref<engine::SceneObject>> _instanceList;
  COMPONENT(DoduridEduBackgroundObjectGenerator, GameplayBehaviourBase)
};
