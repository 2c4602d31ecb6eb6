#pragma once

#include "Engine/Navigation/Navigation.h"
#include "Games/VuvavodOro/VuvavodOroPlayerController.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Levels.h"

struct LevelDataSerializable_VuvavodOro : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;   // all but the creature, which starts at the origin
  engine::Ref<engine::NavigationData> NavMeshData;  // not read: guards walk straight
  RECORD(LevelDataSerializable_VuvavodOro, LevelDataBaseSerializable)
};

class LevelDataSO_VuvavodOro : public LevelDataBaseSO {
 public:
  LevelDataSerializable_VuvavodOro LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_VuvavodOro, LevelDataBaseSO)
};

// Tells of short touches that didn't move the joystick. Where the joystick stands before it in the scene, that has let
// go already, and any short touch counts: kinder to a shaky thumb.
class VuvavodOroTapInputManager : public GameplayBehaviourInputManagerBase {
 public:
  SafeEvent<engine::Vector3> OnTap;  // pixels on the screen
  float TapTimeWindow = 0.2f;        // seconds

  void OnTouchBegan(const engine::Vector3& screenSpacePosition) override;
  void OnTouchEnded(const engine::Vector3& screenSpacePosition) override;
  void OnTouchOver() override { _joystickMoved = false; }
  void OnJoystickDeltaChanged(engine::Vector2 delta) { _joystickMoved |= delta != engine::Vector2::Zero; }
  void OnJoystickReleased() { _joystickMoved = false; }

 private:
  double _touchBeginTime = 0;
  bool _joystickMoved = false;
  COMPONENT(VuvavodOroTapInputManager, GameplayBehaviourInputManagerBase)
};

// A tentacled creature sneaks to the exit past patrolling guards, seen from above. It melts into a blob to hide, creeps
// into crates and explosive barrels, and absorbs the guards that it reaches from behind.
class VuvavodOroMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;  // tagged Player, for the guards to find
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GameplayBehaviourInputManagerJoystick> Joystick;
  engine::Ref<VuvavodOroTapInputManager> TapInputController;
  engine::Ref<VuvavodOroPlayerController> PlayerInstance;
  engine::Ref<engine::SceneObject> LevelInstance;
  engine::Ref<engine::Transform> CameraTransform;  // not read

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnJoystickDeltaChanged(engine::Vector2 delta);
  void OnTap(engine::Vector3 screenPos);

  void OnCreated() override;

 private:
  bool IsPlayed() const;
  COMPONENT(VuvavodOroMainController, GameplayBehaviourBase)
};
