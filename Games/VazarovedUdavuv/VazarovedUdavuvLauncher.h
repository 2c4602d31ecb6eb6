#pragma once

#include <array>
#include <span>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Games/VazarovedUdavuv/VazarovedUdavuvUnits.h"

// A part of the game that the main controller starts and stops.
class VazarovedUdavuvBehaviour : public engine::Component {
 public:
  virtual void Setup() {}
  virtual void Unsetup() {}
  virtual void GameStart() { _isPlaying = true; }
  virtual void GameEnd() { _isPlaying = false; }

 protected:
  bool _isPlaying = false;
  COMPONENT(VazarovedUdavuvBehaviour, engine::Component)
};

// The slingshot: it turns a drag into a launch.
class VazarovedUdavuvLauncherController : public VazarovedUdavuvBehaviour {
 public:
  SafeEvent<> OnLauncherPositionUpdated;
  SafeEvent<> OnStartAim;
  SafeEvent<engine::Vector3> OnPreLaunch;  // while it is still drawn
  SafeEvent<engine::Vector3> OnLaunch;
  engine::Ref<engine::Transform> CharacterRoot;
  engine::Ref<engine::Transform> SlingshotGrabPoint;
  float GrabRange = 1;               // metres
  engine::Bounds AllowedDragBounds;  // around the launcher
  float AimRangeScale = 10;          // metres per second for each metre of draw
  engine::Ref<engine::SceneObject> TurnOnObject;
  engine::Vector2 YRotationByRange{0, 20};  // degrees of tilt at no and at full draw; upwards is below 0
  float AimRangeMax = 50;                   // metres per second
  bool IsDraggable = false;

  const engine::Vector3& GetAimDirection() const { return _aimDirection; }
  float GetAimRange() const { return _aimRange; }
  float GetAngle() const;
  engine::Vector3 GetCurrentImpulseVector() const;
  void Launch();

  void Setup() override;
  void Unsetup() override;
  void GameStart() override;
  void GameEnd() override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  void UpdateAim(const engine::Vector3& pointer);
  void DropAim();
  void ReturnToRest();

  engine::Vector3 _aimDirection;
  float _aimRange = 0;
  bool _isGrabbing = false;
  int _grabHold = 0;  // the hold that began at the band
  engine::Vector3 _grabOffset;
  engine::Ref<engine::Camera> _camera;
  COMPONENT(VazarovedUdavuvLauncherController, VazarovedUdavuvBehaviour)
};

// Carries a launched character until it comes to rest.
class VazarovedUdavuvFlyingCharacterController : public engine::Component {
 public:
  SafeEvent<bool> OnStop;  // false: it fell off the level
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<VazarovedUdavuvCharacterView> CharacterView;

  void FlyWithRange(const engine::Vector3& impulse) { MyRigidbody->SetVelocity(impulse); }
  // Down to height 0; to its top if it never gets up there.
  static void GetSimulatedFlightPositions(std::span<engine::Vector3> points, const engine::Vector3& start,
                                          const engine::Vector3& impulse);

  void OnFrame() override;

 private:
  bool _isStopped = false;
  COMPONENT(VazarovedUdavuvFlyingCharacterController, engine::Component)
};

// A tube of four sides along some points.
class VazarovedUdavuvCustomLineRenderer : public engine::Component {
 public:
  float Width = 0;  // metres, upwards
  float Depth = 0;  // metres, across
  engine::Ref<engine::MeshFilter> MyFilter;
  std::vector<engine::Vector3> Positions;

  int GetPositionCount() const { return static_cast<int>(Positions.size()); }
  void SetPositionCount(int count);
  void SetPositions(std::vector<engine::Vector3> positions);
  void RecalculateMesh();

  void OnCreated() override { RecalculateMesh(); }

 private:
  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(VazarovedUdavuvCustomLineRenderer, engine::Component)
};

// Shows the slingshot's band, and where the shot would go.
class VazarovedUdavuvLauncherViewController : public engine::Component {
 public:
  float SeatRadius = 0.5f;  // metres, of the band around a character
  engine::Ref<VazarovedUdavuvLauncherController> Launcher;
  engine::Ref<VazarovedUdavuvCustomLineRenderer> SlingshotRenderer;
  engine::Ref<engine::LineRenderer> RangeRenderer;
  engine::Ref<engine::SceneObject> TargetRender;
  engine::Ref<engine::Transform> LeftAnchor;
  engine::Ref<engine::Transform> RightAnchor;
  engine::Curve ReturnCurve = engine::Curve::Linear();
  float ReturnTime = 0.25f;         // seconds
  float ReturnRecoilScale = 0.25f;  // metres of overshoot for each metre per second

  void UpdateRubberPosition(const engine::Vector3& position);
  void UpdateRangeRenderPoints();
  engine::Vector3 GetLeftTangentPosition(const engine::Vector3& seat) const {
    return GetTangent(*LeftAnchor, seat, -1);
  }
  engine::Vector3 GetRightTangentPosition(const engine::Vector3& seat) const {
    return GetTangent(*RightAnchor, seat, 1);
  }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void LauncherChangeListener();
  void LaunchListener(engine::Vector3 impulse);
  void ShowPreview(bool isShown);
  engine::Vector3 GetTangent(const engine::Transform& anchor, const engine::Vector3& seat, float side) const;

  bool _isReturning = false;
  engine::Vector3 _returnPositionFrom;
  double _returnStartTime = 0;
  std::array<engine::Vector3, 32> _points;
  COMPONENT(VazarovedUdavuvLauncherViewController, engine::Component)
};
