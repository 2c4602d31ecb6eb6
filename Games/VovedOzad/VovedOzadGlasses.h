#pragma once

#include "Games/VovedOzad/VovedOzadCannon.h"
#include "ZidFramework/Core/Levels.h"

// A ring of glasses.
struct GlassSpawnData {
  float Radius = 0;  // metres, both
  float Height = 0;
  int GlassCount = 0;
  float AngleOffset = 0;  // degrees from +x towards +z, of the first

  engine::Vector3 GetOffset(int index) const;  // from the centre of the turntable
  void DrawGizmos(const engine::Vector3& center) const;
  RECORD(GlassSpawnData)
};

struct LevelDataSerializable_VovedOzad : LevelDataBaseSerializable {
  int IdealBallCount = 1;
  std::vector<GlassSpawnData> GlassSpawnDataList;
  RECORD(LevelDataSerializable_VovedOzad, LevelDataBaseSerializable)
};

class LevelDataSO_VovedOzad : public LevelDataBaseSO {
 public:
  LevelDataSerializable_VovedOzad LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_VovedOzad, LevelDataBaseSO)
};

class VovedOzadGlass;

// Watches the ball, and gapes when its glass leaves the table.
class VovedOzadFaceController : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Transform> CurrentTargetTransform;
  engine::Ref<VovedOzadGlass> MyGlass;
  engine::Vector3 LookTargetPositionIfNoCurrentTarget{0, 0, 28};
  bool UseRotationSpeed = true;          // off: it snaps
  float MaxYRotationSpeed = 30;          // times the rest of the turn, per second
  engine::Vector2 DistanceRange{1, 10};  // metres to what it watches
  engine::Vector2 SpeedRange{1, 0.25f};  // share of that speed at either distance
  engine::Ref<engine::Transform> CameraTransform;
  bool UseRotationToCameraInAir = true;
  bool IsInAir = false;
  bool IsChanceRollToWatchInCamera = false;
  engine::Ref<engine::Transform> MouthTransform;
  engine::Vector3 MouthLocalScaleRooted{0.1f, 0, 0.1f};
  engine::Vector3 MouthLocalScaleUnrooted{0.2f, 0, 0.2f};

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  void SetRooted(bool isRooted);
  void Watch(engine::Ref<VovedOzadBall> ball);
  engine::Vector3 GetTarget() const;
  COMPONENT(VovedOzadFaceController, engine::Component)
};

// Rides on the turntable until a ball knocks it off. Its renderer and collider are on its own object.
class VovedOzadGlass : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Vector2 ForceRange{10, 30};      // newton seconds
  engine::Vector2 RotationRange{90, 180};  // degrees per second about each axis, either way
  engine::Vector2 UpRange{0, 1};           // upward part of a push that isn't to the camera
  engine::Ref<VovedOzadFaceController> RotateScript;
  SceneEventVector3 OnCollideWithBall;
  bool UseForceToCamera = true;
  float ForceToCameraHemisphereAngle = 45;  // degrees off the line to the camera, at most
  bool UseForceToCameraTurnsOffGravity = true;
  engine::Vector3 ForceToCameraHemisphereAdditionVector;
  engine::Ref<engine::Transform> MyParent;
  bool HasParent = false;  // it counts as on the table
  SafeEvent<bool> OnHasParentChanged;
  bool UseVelocityYThreshold = true;  // it rides along only while it neither rises nor falls
  bool AllowVolumeSetParent = true;

  void SetParent(bool value);
  void CustomDestroy(bool isFromGameplay);

  void OnCreated() override { _usesGravity = MyRigidbody->UseGravity; }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnInvisible() override;

 private:
  void Ride(bool isRiding);
  engine::Vector3 DrawWayToCamera() const;
  engine::Vector3 DrawWayBack() const;

  bool _usesGravity = true;  // before it is struck
  COMPONENT(VovedOzadGlass, engine::Component)
};

// A cannon fires again and again through rings of glasses on a table, which the player turns by dragging. The level is
// won when no glass is left on it, and never lost.
class VovedOzadGlassManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VovedOzadGlassManager> Instance;
  engine::Ref<engine::SceneObject> GlassTemplate;
  engine::Ref<engine::Transform> RingCenterTransform;
  engine::Vector3 CheckVolumePosition{0, 5, 0};  // glasses in here are on the table
  engine::Vector3 CheckVolumeHalfSize{2.5f, 5, 2.5f};
  bool UseCylinderCheckVolume = true;                     // off: a box
  std::vector<GlassSpawnData> PreviewGlassSpawnDataList;  // only drawn, for designers
  bool UseSlowTime = true;                                // after the win
  engine::Curve TimeScaleSlowCurve;
  float TimeScaleSlowEndTime = 0.1f;    // the time scale that is reached
  float TimeScaleSlowDuration = 0.25f;  // real seconds
  float ChanceToWatchInCamera = 0.1f;   // share of the glasses
  float DelayBetweenChecks = 0.1f;      // seconds
  float CurrentDelayBetweenChecks = 0;
  bool IsCheckingWin = false;
  std::vector<engine::Ref<VovedOzadGlass>> GlassInstances;
  SafeEvent<int> OnGlassCountInsideChanged;  // with how many have left
  int DebugCountInside = 0;

  bool IsPositionInCheckVolume(const engine::Vector3& position) const;
  void OnGlassDestroy(const engine::Ref<VovedOzadGlass>& glass);
  void CheckWin();

  void Setup() override;
  void Pause() override { IsCheckingWin = false; }
  void Resume() override { IsCheckingWin = true; }
  void Stop() override { IsCheckingWin = false; }
  void Unsetup(bool isQuittingGameplay) override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  void SpawnRing(const GlassSpawnData& ring);
  void ChooseWhoWatchesTheCamera();
  engine::Routine SlowCRT();
  COMPONENT(VovedOzadGlassManager, GameplayBehaviourBase)
};
