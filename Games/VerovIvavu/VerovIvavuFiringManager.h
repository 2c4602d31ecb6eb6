#pragma once

#include "Engine/Interface/Label.h"
#include "Games/VerovIvavu/VerovIvavuTargets.h"
#include "ZidFramework/Components/Projectiles.h"
#include "ZidFramework/Core/InputComponents.h"
#include "ZidFramework/Core/Levels.h"

struct LevelDataSerializable_VerovIvavu : LevelDataBaseSerializable {
  int BulletCount = 10;
  engine::Ref<engine::SceneObject> LevelTemplate;
  RECORD(LevelDataSerializable_VerovIvavu, LevelDataBaseSerializable)
};

class LevelDataSO_VerovIvavu : public LevelDataBaseSO {
 public:
  LevelDataSerializable_VerovIvavu LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_VerovIvavu, LevelDataBaseSO)
};

// The player shoots balls at targets that stand among stacked blocks, aiming by a tap, a sling or two sliders. The
// level is won when all targets are broken, and lost when everything rests after the last shot.
class VerovIvavuFiringManager : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> BulletTemplate;
  engine::Ref<VerovIvavuTargetManager> TargetManager;
  engine::Ref<engine::Transform> BulletRootTransform;  // where shots leave; its rotation is the aim
  engine::Ref<engine::Transform> TrajectoryTransform;
  engine::Ref<ProjectileTrajectoryLineRenderer> Trajectory;
  // A level is played with one of these that is active at its start: sliders, else taps, else drags.
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputManager;
  engine::Ref<::InputManagerDoubleAxisAim> InputManagerDoubleAxisAim;
  engine::Ref<::InputManagerPressDown> InputManagerPressDown;
  engine::LayerMask AimLayerMask;
  bool UseBackupFireDistance = true;      // off: no shot where nothing is
  float BackupFireDistance = 20;          // metres
  bool ImmediatelySpawnNewBullet = true;  // off: when everything rests
  engine::Vector3 InitialBulletRotation;  // degrees, both
  engine::Vector3 InitialTrajectoryRotation;
  bool UseDragAdjustAnimationCurve = false;
  engine::Curve DragAdjustAnimationCurve;
  bool UseScreenPercentageForInputOffset = true;
  float MaxScreenPercentageForInputOffset = 0.3f;  // a full drag, as a share of half the screen
  float MaxValueForInputOffset = 100;              // else in pixels
  engine::Vector2 MaxRotation{20, 30};             // degrees of pitch and yaw at a full drag
  float FireTorque = 90;                           // newton metres
  SceneEventSceneObject OnLevelCreated;
  engine::SceneEvent OnBulletFired;
  bool BulletAnimFirstBullet = true;
  engine::Curve BulletAnimCurve = engine::Curve::EaseInOut();
  engine::Vector3 BulletAnimStartOffset;
  float BulletAnimDuration = 0.5f;  // seconds
  bool UseInfiniteBullets = true;
  SafeEvent<int> OnCurrentBulletsCountChanged;
  bool IsWaitingForSleeping = true;
  bool CanFire = false;
  engine::Ref<engine::SceneObject> LevelInstance;
  engine::Ref<engine::Transform> BulletInstanceTransform;
  std::vector<engine::Ref<engine::SceneObject>> BulletInstanceList;
  int CurrentBulletIndex = 0;

  int GetCurrentBulletsCount() const { return _currentBulletsCount; }
  void SetCurrentBulletsCount(int value);
  void OnDragChanged(engine::Vector3 dragVector);
  void OnDragReleased();
  void OnFire(engine::Vector3 screenPosition);
  void OnAllRigidbodiesSleepingChanged(bool allSleep);
  void OnAllTargetsDestroyed();
  void SetTrajectoryGraphicsActive(bool isActive) { TrajectoryTransform->GetObject().SetActive(isActive); }
  void ClearObjects();
  void PrepareBullet();
  void Fire();

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;

 private:
  void ListenToInput();
  bool HasShotsLeft() const { return UseInfiniteBullets || _currentBulletsCount > 0; }
  void ReadyNextShot();
  float ShapeDrag(float amount) const;
  engine::Routine AnimateBulletCRT();

  int _currentBulletsCount = 0;
  engine::Vector3 _axisFirePosition;
  COMPONENT(VerovIvavuFiringManager, GameplayBehaviourBase)
};

// Shows how many shots are left.
class VerovIvavuUI : public engine::Component {
 public:
  engine::Ref<engine::Label> CurrentBulletsText;

  void OnFirstFrame() override;

 private:
  void Show(int count) { CurrentBulletsText->SetNumber(count); }
  COMPONENT(VerovIvavuUI, engine::Component)
};

// Lets shots and broken targets be felt.
class VerovIvavuVibrationBridge : public engine::Component {
 public:
  void OnFirstFrame() override;
  COMPONENT(VerovIvavuVibrationBridge, engine::Component)
};
