#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/SceneObject.h"

// Tools that lay out groups of things. Designers run them while authoring, or from events.

// A row about a centre, of those that are switched on. All lie in one parent.
class LocalSpacePositionGroupController : public engine::Component {
 public:
  void Refresh();

 private:
  engine::Ref<engine::Transform> _centerPositionTransform;
  engine::Vector3 _localSpaceOffset{0.3f, 0, 0};  // from one to the next
  std::vector<engine::Ref<engine::Transform>> _transformList;
  COMPONENT(LocalSpacePositionGroupController, engine::Component)
};

// Spaces the children evenly, from the first one on.
class PositionChildrenHelper : public engine::Component {
 public:
  engine::Ref<engine::Transform> ReferenceTransform;  // their parent
  engine::Vector3 Offset{0, 0, 45};                   // in the world, from one to the next

  void Align();

  void OnReset() override;
  COMPONENT(PositionChildrenHelper, engine::Component)
};

// Puts things on a grid of the world.
class PositionRoundingSnapHelper : public engine::Component {
 public:
  float RoundingAmount = 1;
  bool RoundXPosition = true;
  bool RoundYPosition = true;
  bool RoundZPosition = true;
  std::vector<engine::Ref<engine::Transform>> TransformList;

  void ApplyRounding();
  COMPONENT(PositionRoundingSnapHelper, engine::Component)
};

// Spreads the children apart, away from the lower corner of the box around them, or puts them on a grid.
class ChangeObjectSpacing : public engine::Component {
 public:
  engine::Ref<engine::Transform> Parent;
  float SpacingFactor = 2.5f;
  float SnapPositionFactor = 0.1f;
  float SnapRotationFactor = 15;  // degrees

  void ExecuteSpacing();
  void ExecuteSnapPosition();
  void ExecuteSnapRotation();
  COMPONENT(ChangeObjectSpacing, engine::Component)
};

// A beam that reaches forward to the first thing in its way.
class ScaleObjectRaycastWorld : public engine::Component {
 public:
  bool UseEditMode = false;  // these three are for authoring tools
  float MaxDrawDistance = 100;
  bool InvertPointOrder = false;
  engine::Ref<engine::Transform> CastTransform;
  engine::Ref<engine::Transform> ScaleTransform;  // its z scale is the length
  engine::LayerMask Mask = engine::LayerMask::All();
  float MaxCastDistance = 100;  // also its length where nothing is in its way
  engine::Triggers TriggerQueryMode = engine::Triggers::Ignore;
  float CastDistanceLengthScale = 1;
  float CastDistanceLengthOffset = 0;

  void CustomUpdate();

  void OnReset() override;
  void OnPhysicsStep() override { CustomUpdate(); }
  COMPONENT(ScaleObjectRaycastWorld, engine::Component)
};

// As large on the screen as the designer saw it, however much the orthographic camera shows.
class ScaleTransformByCameraOrthoSize : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToScale;
  float ReferenceOrthoSizeForDefaultScale = 20;

  void OnFirstFrame() override;
  COMPONENT(ScaleTransformByCameraOrthoSize, engine::Component)
};
