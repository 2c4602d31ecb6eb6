#pragma once

#include "Games/DezarAred3E/DezarAred3ECarving.h"
#include "Games/DezarAred3E/DezarAred3EPainting.h"

// A slot with its handle, whose forward axis points into the piece.
class DezarAred3EPlacingObject : public engine::Component {
 public:
  engine::Ref<engine::Transform> SlotTransform;
  engine::Ref<engine::Transform> PivotTransform;
  engine::Ref<engine::Collider> Collider;
  engine::Ref<engine::MeshRenderer> Renderer;
  engine::SceneEvent OnPickedUp;  // these three are for sound and sparks
  engine::SceneEvent OnAttached;
  engine::SceneEvent OnReturned;

  void SetColliderEnabled(bool value) { Collider->SetEnabled(value); }
  void SetMaterial(const engine::Ref<engine::Material>& m) { Renderer->SetSharedMaterial(m); }

  void OnReset() override;
  COMPONENT(DezarAred3EPlacingObject, engine::Component)
};

// Lets the player drag handles onto the piece, which stands on the upright axis through the origin.
class DezarAred3EPlacingManager : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<DezarAred3ECarveController> CarveController;
  engine::Ref<DezarAred3EPaintingStateController> PaintingController;
  engine::Ref<engine::SceneObject> PlacingObjectsRootObject;
  std::vector<engine::Ref<DezarAred3EPlacingObject>> PlacingObjectsList;
  engine::LayerMask PlacingObjectsLayerMask;
  engine::Vector3 DefaultPlacingObjectsRotation{0, 90, 0};  // in the slot
  float PlacingRadius = 1;                                  // these two have no effect
  float YAngleLimit = 50;
  engine::Vector2 AcceptableYRangePosition{2, 6};  // heights at which a dropped handle stays
  float PlacingZ = -1;                             // of the plane that handles are dragged on
  engine::LayerMask PlacingTargetMask;
  bool CanPlace = false;
  engine::Ref<DezarAred3EPlacingObject> CurrentPlacingObject;

  void SetupObjectColors();
  void ResetPlacingObjects();

  void Setup() override;
  void CustomUpdate() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override { PlacingObjectsRootObject->SetActive(false); }

 private:
  void Drag(engine::Transform& pivot) const;
  void Drop();
  bool Attach(DezarAred3EPlacingObject& handle) const;
  void PutBack(DezarAred3EPlacingObject& handle) const;
  COMPONENT(DezarAred3EPlacingManager, GameplayBehaviourBaseUpdateable)
};

// The last step; its evaluator ends the level.
class DezarAred3EPlacingStateController : public DezarAred3EStep {
  COMPONENT(DezarAred3EPlacingStateController, DezarAred3EStep)
};

// Only the button that ends the level.
class DezarAred3EPlacingStateView : public StepView {
  COMPONENT(DezarAred3EPlacingStateView, StepView)
};
