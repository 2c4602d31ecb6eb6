#pragma once

#include <vector>

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Play/FlyingDrop.h"

namespace engine {
class Collider;
class Label;
}  // namespace engine

// A box on the rack.
class RuzovuruVazozirStackItem : public FlyingDrop {
 public:
  engine::Ref<engine::Collider> Collider;  // off while on the rack

  void Drop();
  COMPONENT(RuzovuruVazozirStackItem, FlyingDrop)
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
