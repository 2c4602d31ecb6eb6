#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Play/FlyingDrop.h"

class SimpleAnimationController;
class VavaRerivEntityController;
class VavaRerivLevelController;

// A loose human, with a trigger and a kinematic body. The runner who touches it has one more in his trail.
class VavaRerivPickupHuman : public engine::Component {
 public:
  int StackCount = 1;
  engine::Ref<engine::Transform> MyTransform;
  engine::LayerMask FloorLayerMask = engine::LayerMask::All();  // what it lands on after a drop
  SceneEventVector3 OnPickup;

  engine::Ref<VavaRerivLevelController> LevelController;

  void EnablePickup(int floorNum) { StartRoutine(EnablePickupCRT(floorNum)); }  // once it has come down

  void OnCreated() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine EnablePickupCRT(int floorNum);

  bool _didGetPickedUp = false;
  COMPONENT(VavaRerivPickupHuman, engine::Component)
};

// A human in a trail or a ladder. Another runner who runs into its trigger is out.
class VavaRerivStackableHuman : public FlyingDrop {
 public:
  enum class StateType { Idle, Moving, Dead, Won };

  engine::Ref<SimpleAnimationController> AnimationController;  // none once it has left the trail
  engine::LayerMask OtherPlayerLayerMask = engine::LayerMask::All();

  engine::Ref<VavaRerivEntityController> PlayerController;
  StateType CurrentStateType = StateType::Idle;

  void Drop(const engine::Ref<engine::SceneObject>& pickupTemplate, int floorNum);  // it flies off as a pickup
  void StopFollowingPlayer();

  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VavaRerivStackableHuman, FlyingDrop)
};

// The humans behind a runner. Each has a slot: a place so many steps back on the way that the runner came.
class VavaRerivPlayerTrailController : public engine::Component {
 public:
  static constexpr int MAX_TRAIL_POS = 300;

  int MaxStackItemCount = 5;
  int InitialStackItemCount = 0;
  bool CanPickup = true;
  float HumanBackSpacing = 0.9f;    // metres from one to the next
  float HumanHeightSpacing = 1.8f;  // at least, on a ladder
  engine::Ref<engine::SceneObject> StackItemTemplate;
  engine::Ref<engine::SceneObject> PickupItemTemplate;  // what a dropped one becomes
  SceneEventVector3 OnStackGained;                      // these three with the runner's position
  SceneEventVector3 OnStackLost;
  SceneEventVector3 OnMaxStacksReached;
  SceneEventInt OnCountChanged;  // how many there are now

  SafeEvent<int, int> OnCurrentStackItemCountChanged;               // from, to
  std::vector<engine::Ref<VavaRerivStackableHuman>> StackItemList;  // front first
  std::vector<engine::Ref<engine::Transform>> StackItemTransformList;

  int GetCurrentStackItemCount() const { return _currentStackItemCount; }
  // Gives the last one that came or went.
  engine::Ref<VavaRerivStackableHuman> ChangeStackItemCount(int offset, bool dropItems);
  void DropAll() { ChangeStackItemCount(-_currentStackItemCount, true); }
  void UpdateTrailPositions(const engine::Vector3& prevPlayerPosition);  // in each step in which the runner moves
  engine::Vector3 GetSlotPosition(int slot) const;                       // the runner's, until he has come that far

  void OnCreated() override;
  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnDestroyed() override;

 private:
  void SetCurrentStackItemCount(int count);
  engine::Ref<VavaRerivStackableHuman> AddHuman();
  engine::Ref<VavaRerivStackableHuman> RemoveHuman(bool isDropped);
  bool IsClimbing() const;
  void CorrectSpacing(const engine::Vector3& runner);
  void AssignNextSlot();

  engine::Ref<VavaRerivEntityController> _playerController;
  engine::Ref<engine::Rigidbody> _mainRigidBody;
  int _currentStackItemCount = 0;
  std::array<std::optional<engine::Vector3>, MAX_TRAIL_POS> _trailPositions;  // the newest first
  std::vector<int> _trailPosIndices;                                          // of the slots assigned so far
  COMPONENT(VavaRerivPlayerTrailController, engine::Component)
};
