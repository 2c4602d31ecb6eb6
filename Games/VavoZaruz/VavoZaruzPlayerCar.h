#pragma once

#include <array>
#include <map>

#include "Games/VavoZaruz/VavoZaruzCarBase.h"
#include "ZidFramework/Core/CameraManager.h"

// The player's car: it gains speed by itself, and a drag moves it sideways.
class VavoZaruzCarInputManager : public VavoZaruzCarBase {
 public:
  inline static Singleton<VavoZaruzCarInputManager> Instance;

  engine::Ref<engine::SceneObject> VisualsRootSceneObject;
  float MaximumDistanceFromWorldCenter = 100;  // beyond it, the world is moved back
  float XOffsetLimitHalf = 6;
  float XOffsetDirectInputSmoothFactor = 3;  // share of the way a second; 0: at once
  float XOffsetDirectInputAmplitude = 3;     // units for half the screen's width
  bool UsePushCollisions = true;             // a rival that is hit sideways flies off
  engine::LayerMask OtherCarsCastLayerMask{0};
  float CastFactor = 1, CastOffsetLength = 0;  // lengthen the sweep ahead
  float CollisionTimeout = 0.1f;               // seconds
  float MinTimeBetweenSameCarCollisions = 1;   // from the first contact with it
  bool StartOnMaxSpeed = false;                // the rivals too

  engine::Vector2 ScreenSpaceTouchDownPosition;
  float XPositionNew = 0;  // for the next physics step
  float CurrentCollisionTimeout = 0;
  SafeEvent<VavoZaruzCollisionType> OnPlayerCollision;

  bool IsPlayer() override { return true; }
  std::string GetName() override { return PlayerNameManager::Instance->PlayerName; }
  float MaxTSpeedFinal() const override { return MaxTSpeedInUnits + GetSpeedBonus(); }
  bool CanCollide(const engine::Collider& collider);
  void SetCanUpdate(bool value) { CanUpdate = value; }

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void Steer();
  void Advance();
  bool RunIntoRivals(const engine::Vector3& way);
  void Crash(VavoZaruzCollisionType type, VavoZaruzCarBase& other);
  void PushAway(VavoZaruzCollisionType type, VavoZaruzCarBase& other) const;
  void GoToOrigin();
  engine::Routine RecenterWorldCRT();

  bool _isSteered = false;
  std::map<unsigned long long, double> _collisionDict;  // by the colliders' numbers: when they were first met
  std::array<engine::Hit, 4> hits;
  COMPONENT(VavoZaruzCarInputManager, VavoZaruzCarBase)
};

// Moves the camera's rig along the centre line, level with the player. A rig with an interpolated kinematic body glides
// between the physics steps, as the cars do.
class VavoZaruzCameraManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VavoZaruzCameraManager> Instance;

  engine::Ref<engine::Transform> CameraTransformToRotateY;
  float FollowPositionSpeed = 5, RotationSpeed = 1;  // share of the way a second; 0: at once
  bool CanUpdate = false;

  void UpdateCameraInstant();
  void Setup() override { Rewind(true); }
  void Unsetup(bool isQuittingGameplay) override { Rewind(false); }
  void OnPhysicsStep() override;

 private:
  void Rewind(bool canUpdate);
  COMPONENT(VavoZaruzCameraManager, GameplayBehaviourBase)
};

// Lets the view widen with a car's speed.
class VavoZaruzCarBaseFovSpeedBridge : public FovSpeedEntityMono {
 public:
  engine::Ref<VavoZaruzCarBase> CarBase;

  float GetFovMinSpeed() override { return CarBase->GetFovMinSpeed(); }
  float GetFovMaxSpeed() override { return CarBase->GetFovMaxSpeed(); }
  float GetFovCurrentSpeed() override { return CarBase->GetFovCurrentSpeed(); }
  COMPONENT(VavoZaruzCarBaseFovSpeedBridge, FovSpeedEntityMono)
};
