#pragma once

#include <vector>

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Collider;
class Label;
}  // namespace engine

// A box on the rack. Each range is drawn from when it falls off.
class RuzovuruVazozirStackItem : public engine::Component {
 public:
  engine::Ref<engine::Collider> Collider;  // off while on the rack
  engine::ForceMode DropForceMode = engine::ForceMode::Impulse;
  engine::Vector2 DropBackForceRange{2, 5};
  engine::Vector2 DropHorizontalForceRange{2, 5};  // to either side
  engine::Vector2 DropUpForceRange{10, 15};
  float DropGravityScale = 5;                       // times gravity, on top of it
  engine::Vector2 DropRotationForceRange{50, 100};  // the strongest torques about x and about y

  void Drop();
  static float RandomValue(const engine::Vector2& v);
  COMPONENT(RuzovuruVazozirStackItem, engine::Component)
};

// The packages on the scooter: layers of a fixed grid, filled row by row.
class RuzovuruVazozirPlayerStackController : public engine::Component {
 public:
  int StackFragmentToStackItemCount = 10;  // a box takes so many, once there are more
  float BoxSizeX = 0.2f;                   // metres
  float BoxSizeZ = 0.2f;
  float BoxSpacing = 0.05f;
  engine::Vector2Int BoxCountPerLayer{4, 4};  // across and along
  float BoxHeightOffset = 0.3f;               // of a layer
  bool IsBoxFillFromFront = true;
  engine::Ref<engine::Transform> StackItemRootTransform;  // the rack
  engine::Ref<RuzovuruVazozirStackItem> StackItemTemplate;

  SafeEvent<int> OnCurrentStackItemCountChanged;
  int CurrentStackFragmentCount = 0;
  std::vector<engine::Ref<RuzovuruVazozirStackItem>> StackItemList;  // as they were put on
  std::vector<engine::Ref<RuzovuruVazozirStackItem>> DroppedStackItemList;

  int GetCurrentStackItemCount() const { return _currentStackItemCount; }
  void SetCurrentStackItemCount(int value);  // the number alone
  void ChangeStackItemCount(int amount);
  void ChangeStackFragmentCount(int amount);
  void DropAll() { ChangeStackItemCount(-_currentStackItemCount); }
  engine::Vector3 GetBottomPositionForBoxAtIndex(int index) const;

  void OnDestroyed() override;

 private:
  void AddBox();
  void DropBox();

  int _currentStackItemCount = 0;
  COMPONENT(RuzovuruVazozirPlayerStackController, engine::Component)
};

// Shows how many boxes there are.
class RuzovuruVazozirPlayerStackView : public engine::Component {
 public:
  engine::Ref<RuzovuruVazozirPlayerStackController> Controller;
  engine::Ref<engine::Label> ItemStackCountText;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Show(int count);
  COMPONENT(RuzovuruVazozirPlayerStackView, engine::Component)
};

// A trigger on the track that gives or takes fragments and boxes, once.
class RuzovuruVazozirStackPieceModifier : public engine::Component {
 public:
  int StackFragmentCountChange = 0;
  int StackItemCountChange = 0;
  engine::SceneEvent OnTriggerWithPlayer;
  bool DidTrigger = false;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RuzovuruVazozirStackPieceModifier, engine::Component)
};

// Marks a package.
class RuzovuruVazozirPackage : public engine::Component {
  COMPONENT(RuzovuruVazozirPackage, engine::Component)
};
