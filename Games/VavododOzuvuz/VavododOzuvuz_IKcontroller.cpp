/*
 * Runs the carrier down the field and switches it between running and posing in slow motion.
 * EnterAttackZone starts SlowMo, which takes control from the swerve and gives it to the handles;
 * ExitSlowMo starts SlowMoOut, which gives it back. In a frame, dragging moves the goals first,
 * and the late update then places the camera and puts the handles back over their goals. Finish
 * and death both clear _canMove, which bars further attacks.
 */
#include "Games/VavododOzuvuz/VavododOzuvuz_IKcontroller.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_Core.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PlayedTime.h"

using namespace engine;
using enum BodyPartIK;

namespace {
constexpr float kSlowPace = 0.1f;

// Gives 1, -1, or 0 when neither or both keys are held.
float KeyAxis(KeyCode more, KeyCode less) { return Input::IsKeyHeld(more) - Input::IsKeyHeld(less); }

// Works even if low is above high, which std::clamp does not allow and which can happen when
// GetBounds takes an edge from the other limb. With low 4 and high 2, a value of 3 gives 4 and a
// value of 5 gives 2.
float HoldIn(float value, float low, float high) { return value < low ? low : std::min(value, high); }
}  // namespace

DESCRIBE(VavododOzuvuz_IKcontroller,
         FIELDS(Ragdoll, Swerve, SlowMoTime, CameraRotationMount, CameraRotationSpeed, CameraDistance, Body_NormalPos,
                L_Hand_NormalPos, R_Hand_NormalPos, L_Leg_NormalPos, R_Leg_NormalPos, Body_RectImg, L_Hand_RectImg,
                R_Hand_RectImg, L_Leg_RectImg, R_Leg_RectImg, Arms_Bounds, Legs_Bounds, Body_Bounds, UIeffect,
                SpeedEffect, CameraControllSpeed, CameraZoomSpeed),
         OPERATIONS(SelectBodypartToMove, EnterAttackZone, ExitSlowMo, PoseOut, Die))

void VavododOzuvuz_IKcontroller::OnCreated() {
  TakeCamera(VavododOzuvuz_Core::Instance->Camera);
  _camera->SetPosition(CameraMount->GetPosition());
  // These copies lead from now on: OnLateFrame writes them to the mounts, so zoom and keys change
  // the copies and not the transforms.
  _trueRotation = CameraRotationMount->GetEuler();
  _trueZoom = CameraMount->GetLocalPosition();
  // Read before ApplyPace first scales the step, because each pace is worked out from it.
  _normalStep = Time::PhysicsStep;
  StartRoutine(StartSetings());
}

Routine VavododOzuvuz_IKcontroller::StartSetings() {
  co_await Seconds(0.1f);
  PutHandleOnGoal(Body);
}

void VavododOzuvuz_IKcontroller::OnFrame() {
  if (_iK_enabled) Pose();  // first, so that handles and goals are matched from where the camera stands
  if (_canMove) Advance();
  ReadTestKeys();
}

void VavododOzuvuz_IKcontroller::OnTriggerEnter(Collider& other) {
  // _canMove lets the finish count once, and not after a death.
  if (other.GetObject().Tag != "Finish" || !_canMove) return;
  StartRoutine(PhotoshotSim());
  BodyAnimator->SetTrigger("Touchdown");
  // Advance stops with _canMove, so this tween carries the run on for another 5 units.
  MoveTo(&GetTransform(), Axis::Z, GetTransform().GetPosition().z + 5, 2).Ease(Ease::OutSine);
  GameplayManager::Instance->GameWon();
  _canMove = Swerve->IsControlable = false;
}

void VavododOzuvuz_IKcontroller::Die() {
  Ragdoll->Die(Vector3::Forward * PlayerCurrentSpeed);
  // Otherwise a SlowMo still waiting would switch the canvas on again after it is hidden here.
  StopAllRoutines();
  IK_Canvas->SetEnabled(false);
  _canMove = Swerve->IsControlable = false;
  SetEnabled(false);
}

// -------------------------------------------------------------------------------------------------------------- posing

void VavododOzuvuz_IKcontroller::Pose() {
  if (_currentBodyPart == nothing) return;
  if (Input::IsMousePressed(0)) FadeHandle(1);  // the handles are of the interface
  if (Input::IsMouseHeld(0)) {
    const Vector3 point = FindPointBehindHandle(_currentBodyPart);
    const Bounds4 box = GetBounds(_currentBodyPart);
    GetGoal(_currentBodyPart)
        .SetPosition({HoldIn(point.x, box.MinX, box.MaxX), HoldIn(point.y, box.MinY, box.MaxY), point.z});
  }
  if (Input::IsMouseReleased(0)) {
    FadeHandle(0.5f);
    // Cleared after the fade, which looks up its handle by this part.
    _currentBodyPart = nothing;
  }
}

// Paired limbs can meet, but not cross.
Bounds4 VavododOzuvuz_IKcontroller::GetBounds(BodyPartIK part) const {
  Bounds4 box = OfPart(part, Body_Bounds, Arms_Bounds, Arms_Bounds, Legs_Bounds, Legs_Bounds);
  // The other limb's x replaces the edge of the box: with the right hand at 0.3, the left one can
  // go no further than 0.3. The body keeps its whole box.
  if (part == L_Hand || part == L_Leg) box.MaxX = GetGoal(part == L_Hand ? R_Hand : R_Leg).GetPosition().x;
  if (part == R_Hand || part == R_Leg) box.MinX = GetGoal(part == R_Hand ? L_Hand : L_Leg).GetPosition().x;
  return box;
}

void VavododOzuvuz_IKcontroller::FadeHandle(float alpha) {
  const Ref<Graphic> image =
      OfPart(_currentBodyPart, Body_RectImg, L_Hand_RectImg, R_Hand_RectImg, L_Leg_RectImg, R_Leg_RectImg);
  // One tween for each part, so a new fade ends the old one on the same handle and leaves the
  // others alone. It is unscaled because half a second would last five at the slow pace.
  Tween& fade = _handleTweens[static_cast<int>(_currentBodyPart)];
  fade.Kill();
  fade = FadeTo(image, alpha, 0.5f).Unscaled();
}

void VavododOzuvuz_IKcontroller::PoseOut() {
  BodyAnimator->SetFloat("Speed", 1);
  // The root slides under the dragged body while the weights fade in the same 0.1 seconds, so the
  // figure runs on from where it was posed.
  MoveTo(&GetTransform(), Axis::X, Body_IK_transform->GetPosition().x, 0.1f);
  for (const BodyPartIK part : kPosedParts) FadeWeight(part, 0, 0.1f);
}

// --------------------------------------------------------------------------------------------------------- slow motion

void VavododOzuvuz_IKcontroller::EnterAttackZone() {
  // Zones that are entered during an attack are ignored until SlowMoOut has cleared the flag.
  if (_isInAttack || !_canMove) return;
  _isInAttack = true;
  _slowMoCRT = StartRoutine(SlowMo());
}

void VavododOzuvuz_IKcontroller::ExitSlowMo() {
  // The second flag keeps several exits from starting SlowMoOut more than once.
  if (!_isInAttack || _isLeavingAttack || !IsRunning()) return;
  _isLeavingAttack = true;
  StartRoutine(SlowMoOut());
}

void VavododOzuvuz_IKcontroller::ApplyPace() const {
  Time::Scale = _isSlow ? kSlowPace : 1;
  // The step shrinks with the scale, 0.02 to 0.002 for instance, so physics runs as often in real
  // time as before and slow motion stays smooth.
  Time::PhysicsStep = _normalStep * Time::Scale;
}

Routine VavododOzuvuz_IKcontroller::SlowMo() {
  Swerve->IsControlable = false;
  Zoom(-5, 0.25f);
  co_await Seconds(0.25f);
  IK_Canvas->SetEnabled(true);
  BodyAnimator->SetFloat("Speed", 0);
  for (const BodyPartIK part : kPosedParts) {
    // Goals return to their rest places before the weights rise, or the limbs would reach for
    // where the last attack left them.
    GetGoal(part).SetPosition(
        OfPart(part, Body_NormalPos, L_Hand_NormalPos, R_Hand_NormalPos, L_Leg_NormalPos, R_Leg_NormalPos)
            ->GetPosition());
    FadeWeight(part, 1, 0.1f);
  }
  _isSlow = _iK_enabled = true;
  ApplyPace();
}

Routine VavododOzuvuz_IKcontroller::SlowMoOut() {
  co_await SecondsOfPlay(1);
  // A SlowMo that is still waiting would slow time again after the pace is restored.
  StopRoutine(_slowMoCRT);
  _isSlow = false;
  ApplyPace();
  PoseOut();
  Zoom(-10, 1);
  // As long as the fades in PoseOut.
  co_await SecondsOfPlay(0.1f);
  IK_Canvas->SetEnabled(false);
  // Not simply true: the finish may have been reached during the waits.
  Swerve->IsControlable = _canMove;
  _isInAttack = _isLeavingAttack = false;
  UIeffect->SetTrigger("Trig");
  SpeedEffect->Play();
  co_await SecondsOfPlay(1);
  SpeedEffect->Stop();
}

// ---------------------------------------------------------------------------------------------------------- the camera

void VavododOzuvuz_IKcontroller::OnLateFrame() {
  if (_isPhotoshotON) {
    CameraRotationMount->SetEuler(CameraRotationMount->GetEuler() + Vector3::Up * (CameraRotationSpeed * Time::Step));
    CameraMount->SetLocalPosition({0, 0, CameraDistance});
  } else {
    _trueRotation.x = Clamp(_trueRotation.x, 0.f, 80.f);
    const Vector3 place = CameraRotationMount->GetPosition();
    // The mount is held at x = 0, so the view follows the run but not the swerving.
    CameraRotationMount->SetPosition({0, place.y, place.z});
    CameraRotationMount->SetEuler(_trueRotation);
    CameraMount->SetLocalPosition(_trueZoom);
  }
  // Comes before the handles, whose place on the screen depends on the camera.
  _camera->SetPositionAndRotation(CameraMount->GetPosition(), CameraMount->GetRotation());
  if (!_isSlow) return;
  for (const BodyPartIK part : kPosedParts)  // also one that was dragged further than its limb may go
    if (part != _currentBodyPart) PutHandleOnGoal(part);
}

void VavododOzuvuz_IKcontroller::Zoom(float z, float seconds) {
  // Entering and leaving both drive _trueZoom.z; without this, two tweens could pull at it
  // together.
  _zoomTween.Kill();
  _zoomTween = TweenValue(
      this, [this] { return _trueZoom.z; }, [this](float now) { _trueZoom.z = now; }, z, seconds);
}

Routine VavododOzuvuz_IKcontroller::PhotoshotSim() {
  _isPhotoshotON = true;
  ChangeOrbit(10, 3, -4, 3);
  for (;;) {
    // No change lasts longer than 3 seconds and no wait is shorter, so the tweens, which
    // ChangeOrbit does not kill, have run out by the next change.
    co_await Seconds(Random::Range(3.f, 5.f));
    const float speed = Random::Range(3.f, 16.f), speedSeconds = Random::Range(0.5f, 3.f);
    const float distance = Random::Range(-9, -1), distanceSeconds = Random::Range(0.5f, 3.f);
    ChangeOrbit(speed, speedSeconds, distance, distanceSeconds);
  }
}

// The orbit turns round with each change.
void VavododOzuvuz_IKcontroller::ChangeOrbit(float speed, float speedSeconds, float distance, float distanceSeconds) {
  // The setter stores the negated value, so a tween to 8 ends at a speed of -8.
  TweenValue(
      this, [this] { return CameraRotationSpeed; }, [this](float now) { CameraRotationSpeed = -now; }, speed,
      speedSeconds);
  TweenValue(this, &Self::CameraDistance, distance, distanceSeconds);
}

void VavododOzuvuz_IKcontroller::ReadTestKeys() {
  if (Input::IsKeyPressed(KeyCode::Space) && !IsGamePaused()) {
    // Keeps the pace that was running, so the second press returns to 0.1 in slow motion and not
    // to full speed.
    if (Time::Scale != 0) _timescale = Time::Scale;
    Time::Scale = Time::Scale != 0 ? 0 : _timescale;
  }
  _trueRotation.y += KeyAxis(KeyCode::A, KeyCode::D) * CameraControllSpeed * Time::Step;
  // The tilt may leave its range here; OnLateFrame brings it back to between 0 and 80 before use.
  _trueRotation.x += KeyAxis(KeyCode::W, KeyCode::S) * CameraControllSpeed * Time::Step;
  _trueZoom.z += KeyAxis(KeyCode::Q, KeyCode::E) * CameraZoomSpeed * Time::Step;
}

DESCRIBE(Bounds4, FIELDS(MinX, MaxX, MinY, MaxY))
