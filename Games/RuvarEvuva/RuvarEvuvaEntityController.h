#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

class RuvarEvuvaStackItem;

// One racer: a figure on a column of cubes, driven forward by its body. The player's climbs the stairs at the end.
class RuvarEvuvaEntityController : public engine::Component {
 public:
  enum class StateType { Driving, FinishStairs, Finished };
  static constexpr const char* kColorLerp = "_ColorLerp";

  bool IsPlayer = true;
  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Transform> RootTransform;
  engine::Ref<engine::Transform> HumanoidTransform;             // the figure on top
  engine::Ref<engine::SceneObject> FirstVisualSceneObjectRoot;  // shown while it leads
  engine::Ref<engine::Transform> InitialFollowTransform;        // what the camera follows
  engine::Ref<engine::Transform> PostFinishLineFollowTransform;
  engine::Ref<engine::Renderer> BodyRenderer;
  engine::Ref<engine::Material> StackItemMaterial;
  engine::Ref<engine::Material> StackItemGradientMaterial;  // of the bottom cube: it shows when that will be lost

  bool UseTrail = true;
  engine::Ref<engine::SceneObject> TrailTemplate;
  engine::Ref<engine::Transform> FloorTransformBehind;  // what the trail follows
  float TrailYOffsetPerIndex = -0.01f;                  // so that trails don't flicker in each other

  float CurrentX = 0;  // where it wants to be
  engine::Vector2 LimitX{-5, 5};
  float XDeltaPositionFactor = 2;  // metres for a drag across the screen
  float HorizontalSpeed = 10;      // metres per second

  bool CanBump = true;
  int MinBumpStackItemCount = 1;                         // a bump leaves so many
  float StackItemPercentageLossOnBump = 0.3f;            // 0 to 1
  float BumpTimeout = 0.5f;                              // seconds
  float BumpForceTime = 1;                               // seconds
  float BumpForceX = 5;                                  // metres per second
  engine::Curve BumpCurve = engine::Curve::EaseInOut();  // over the share of the time that is left

  float InitialForwardSpeed = 5;  // metres per second, on one cube
  float CurrentForwardSpeed = 5;
  float CurrentForwardSpeedFactor = 1;
  bool IsSpeedGainPercentage = true;  // the gain is a share of the initial speed; off: metres per second
  float SpeedGainPerStackItem = 0.05f;

  engine::Ref<engine::Transform> StackItemRootTransform;    // the column's base
  engine::Ref<engine::Transform> StackItemBottomTransform;  // kept at the bottom cube
  engine::Ref<RuvarEvuvaStackItem> StackItemTemplate;
  int InitialStackItemCount = 1;
  int StackItemMinCount = 1;
  int StackItemMaxCount = std::numeric_limits<int>::max();
  float HeightPerStackItem = 1;

  float StairOffsetFromEndZ = 10;  // from the finish line to the first stair
  float StairLength = 2;
  float MinStairStackItemCount = 1;  // the climb ends with so many
  float EndGameMultiplier = 1;

  bool LoseStackItemsOverTime = false;
  bool LoseStackItemsOnlyIfFirst = true;
  int LoseStackItemsOverTimeMinCurrentStackItemCount = 2;  // fewer neither wear off nor melt
  float StackItemLossTime = 1;                             // seconds for each

  float RepositionDistance = 1;        // metres after a wall until the column comes down
  float CubeSpacingTimeOnLose = 0.5f;  // seconds for which its cubes come apart then
  engine::Curve CubeSpacingCurveOnLose = engine::Curve::EaseInOut();
  float CubeSpacingScale = 1;  // metres
  bool UseStackBottomFalling = true;
  engine::Ref<engine::Transform> YTransform;  // what falls: above the base and the figure
  float StackBottomFallTime = 0.2f;           // seconds

  // With its position.
  SceneEventVector3 OnSetup, OnDie, OnBump, OnCubePickup, OnStairEnter, OnCubesLost;
  SafeEvent<int> OnCurrentStackItemCountChanged;
  SafeEvent<float> OnCurrentStackItemLossTimeChanged;

  StateType CurrentState = StateType::Driving;
  float StartZPosition = 0;
  float EndZPosition = 0;
  std::vector<engine::Ref<RuvarEvuvaStackItem>> StackItemList;  // from the bottom
  engine::Ref<engine::SceneObject> TrailInstance;
  engine::Ref<engine::Renderer> TrailRenderer;
  float CurrentBumpForceTime = 0;
  int CurrentStairHeightCount = 0;
  float CurrentStairDistance = 0;
  bool IsFirst = false;
  bool IsMelting = false;
  float CurrentCubeSpacing = 0;
  float StackBottomFallCurrentY = 0;

  void Setup(float endPosition, int index);
  void MoveDeltaXLocal(float delta);
  void ApplyBump(const engine::Vector3& otherPosition);
  void StopGameOver(bool shouldDie);
  void UpdateProgress();
  bool IsDriving() const { return CurrentState == StateType::Driving; }
  void SetIsFirst(bool value);
  void SetIsMelting(bool value) { IsMelting = value; }
  void SetMaterial(const engine::Ref<engine::Material>& material) { BodyRenderer->SetSharedMaterial(material); }

  int GetCurrentStackItemCount() const { return _currentStackItemCount; }
  void SetCurrentStackItemCount(int value);
  float GetCurrentStackItemLossTime() const { return _currentStackItemLossTime; }
  void SetCurrentStackItemLossTime(float value);

  // As a stack: what is left stays up until the rider is past what took the cubes.
  void ChangeStackItemCount(int offset, bool dropAsStack, bool isCubePickup, bool canDrop);
  void ChangeStackItemCount(int offset, const engine::Vector3& customDropPosition, bool dropAsStack, bool isCubePickup);
  void CubePickupChangeStackItemCount(int offset) { ChangeStackItemCount(offset, false, true, true); }
  engine::Vector3 GetBottomPositionForItemAtIndex(int index) const;
  void RefreshPositions();
  void UpdateStackItemBottom();
  void StartCubeSpacing();
  void StopCubeSpacing();
  void StartCubeOffset();
  void StopCubeOffset();
  void Ghost();  // passes through things until the column comes down

  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnDisabled() override;

 private:
  using DropPlace = std::optional<engine::Vector3>;  // none: where the cube stands

  float GetSpeed() const { return CurrentForwardSpeed * CurrentForwardSpeedFactor; }
  void StartTrail(int index);
  void Drive();
  float TakeTargetX();
  void WearOff();
  void Halt(StateType state);
  void CrossFinishLine(float nextZ);
  void Climb();
  void TakeStair(float y, float z);
  void EndClimb();

  void ChangeColumn(int offset, const DropPlace& place, bool dropAsStack, bool isCubePickup, bool canDrop);
  void AddCubes(int count);
  void RemoveCubes(int count, const DropPlace& place, bool canDrop);
  bool FallsDown() const { return UseStackBottomFalling && CurrentState != StateType::FinishStairs; }
  void FallBy(int cubes);
  void OnCountChanged(int count);
  void OnLossTimeChanged(float seconds);
  engine::Routine CubeOffsetCRT();
  engine::Routine CubeSpacingCRT();
  engine::Routine RepositionCRT();
  engine::Routine BumpTimeoutCRT();

  int _currentStackItemCount = 0;
  float _currentStackItemLossTime = 0;
  int _stackBottomFallOffset = 0;                         // cubes that are missing below a column that hangs
  std::vector<engine::Ref<engine::Collider>> _colliders;  // those that Ghost switched off
  COMPONENT(RuvarEvuvaEntityController, engine::Component)
};
