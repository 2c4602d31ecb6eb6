/*
 * Moves the goals of a posed figure with the pointer and lets them return. OnFrame works on
 * _currentBodyPart: a press picks a limb by screen region, holding draws its goal towards the
 * point behind its handle, and release clears the part and starts the tweens and fades that undo
 * the pose. The body is chosen another way, by DragHandle or SelectBodypartToMove. OnFrame waits
 * until StartSetings has stored the position to which the body returns.
 */
#include "Games/ViravidEridudur/ViravidEridudur_IKcontroller.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Screen.h"
#include "Games/ViravidEridudur/ViravidEridudur_Core.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;
using enum BodyPartIK;

namespace {
constexpr float kLowestHips = 0.6f, kHighestHips = 1.2f;
constexpr float kSideRange = 0.4f;  // metres that the shopper can go to either side

bool IsFoot(BodyPartIK part) { return part == L_Leg || part == R_Leg; }
}  // namespace

DESCRIBE(ViravidEridudur_IKcontroller,
         FIELDS(PointerOffset, L_Hand_NormalPos, R_Hand_NormalPos, Body_RectImg, Body_transform, L_Hand_transform,
                R_Hand_transform, L_Leg_transform, R_Leg_transform),
         OPERATIONS(SelectBodypartToMove))

void ViravidEridudur_IKcontroller::OnCreated() {
  TakeCamera(ViravidEridudur_Core::Instance->Camera);
  PlayerCurrentSpeed = PlayerMaxSpeed;
  _lHandTween = MoveLocalTo(L_Hand_IK_transform, L_Hand_NormalPos->GetPosition(), 1);
  _rHandTween = MoveLocalTo(R_Hand_IK_transform, R_Hand_NormalPos->GetPosition(), 1);
  StartRoutine(StartSetings());
  // As _ui_positionSwitch starts out true, the first frame without a finger releases this leg,
  // which hides its handle and fades its weight to 0.
  _currentBodyPart = R_Leg;
}

Routine ViravidEridudur_IKcontroller::StartSetings() {
  co_await Seconds(0.1f);
  PutHandleOnGoal(Body);
  _body_IK_transStartPos = Body_IK_transform->GetLocalPosition();
  _ik_enabled = true;
}

void ViravidEridudur_IKcontroller::OnFrame() {
  if (!_ik_enabled || IsGamePaused()) return;
  // Makes up 5% of the missing speed in a frame: from 1 towards 2, the next value is 1.05.
  PlayerCurrentSpeed = Lerp(PlayerCurrentSpeed, PlayerMaxSpeed, 0.05f);
  if (Input::IsMousePressed(0)) Press();
  if (Input::IsMouseHeld(0) && _currentBodyPart != nothing) {
    if (_currentBodyPart == Body) {
      HoldBody();
    } else {
      HoldLimb();
    }
    _ui_positionSwitch = true;
  } else if (std::exchange(_ui_positionSwitch, false)) {  // the finger may also have left in a pause
    PutHandlesOnGoals();
    Release();
  }
  if (_canFollowBody) PutHandleOnGoal(Body);
  Advance();  // last, so that handles and goals are matched from where the camera stands
}

void ViravidEridudur_IKcontroller::OnLateFrame() {
  const Vector3 mount = CameraMount->GetPosition();
  // x stays 0, so the shopper's moves to the side show on the screen instead of shifting the view.
  _camera->SetPosition({0, mount.y, mount.z});
}

BodyPartIK ViravidEridudur_IKcontroller::FindBodyToMove() const {
  const Vector2 pointer = PrimaryPointer::GetPosition();
  // Bounds are fifths of the screen, and a pointer right on one is outside. At 1000 by 2000
  // pixels, x below 400 is left and above 600 right; y from 800 to 1200 means a hand, from 400 to
  // 800 a leg.
  const auto isBetween = [](float pixel, int size, int lowFifth, int highFifth) {
    return pixel * 5 > size * lowFifth && pixel * 5 < size * highFifth;
  };
  const bool isLeft = isBetween(pointer.x, Screen::Width, 0, 2);
  if (!isLeft && !isBetween(pointer.x, Screen::Width, 3, 5)) return nothing;
  if (isBetween(pointer.y, Screen::Height, 2, 3)) return isLeft ? L_Hand : R_Hand;
  if (isBetween(pointer.y, Screen::Height, 1, 2)) return isLeft ? L_Leg : R_Leg;
  return nothing;
}

void ViravidEridudur_IKcontroller::DragHandle(BodyPartIK part) {
  GetHandle(part).SetPosition(Vector3(PrimaryPointer::GetPosition()) + PointerOffset);
  // True once in a grab: later drags find Body already set, so the fades do not start anew.
  if (part == Body && std::exchange(_currentBodyPart, Body) != Body) GrabBody();
}

void ViravidEridudur_IKcontroller::Press() {
  if (_currentBodyPart == Body) return GrabBody();
  _currentBodyPart = IsTouchOfInterface() ? nothing : FindBodyToMove();
  if (_currentBodyPart == nothing) return;
  ShowHandle(_currentBodyPart, true);
  // A foot takes hold as its weight rises. A hand's return tween has to stop, or it would pull
  // against the finger.
  if (IsFoot(_currentBodyPart)) return FadeWeight(_currentBodyPart, 1, 0.5f);
  (_currentBodyPart == L_Hand ? _lHandTween : _rHandTween).Kill();
}

void ViravidEridudur_IKcontroller::GrabBody() {
  FadeWeight(Body, 0.5f, 0.8f);
  FadeBodyHandle(1);
  _bodyTweenTrans.Kill();
  _canFollowBody = false;
}

void ViravidEridudur_IKcontroller::HoldBody() {
  ShowHandle(L_Hand, false);
  ShowHandle(R_Hand, false);
  Vector3 goal = FindPointBehindHandle(Body);
  goal.y = Clamp(goal.y, kLowestHips, kHighestHips);
  Body_IK_transform->SetPosition(goal);
  Vector3 place = GetTransform().GetPosition();
  // From 0.3 with the goal at 2, a tenth of the way gives 0.47, which is cut to 0.4.
  place.x = Clamp(Lerp(place.x, goal.x, 0.1f), -kSideRange, kSideRange);
  GetTransform().SetPosition(place);
}

void ViravidEridudur_IKcontroller::HoldLimb() {
  DragHandle(_currentBodyPart);
  Transform& goal = GetGoal(_currentBodyPart);
  // Closes 5% of the gap in a frame, so the limb trails the finger: 10 frames cover about 40% of a
  // fixed gap.
  Vector3 place = Lerp(goal.GetPosition(), FindPointBehindHandle(_currentBodyPart), 0.05f);
  if (IsFoot(_currentBodyPart)) place.y = std::max(place.y, 0.f);
  goal.SetPosition(place);
}

void ViravidEridudur_IKcontroller::Release() {
  const BodyPartIK part = std::exchange(_currentBodyPart, nothing);
  if (part == Body) {
    FadeWeight(Body, 0, 0.5f);
    _bodyTweenTrans = MoveLocalTo(Body_IK_transform, _body_IK_transStartPos, 0.7f);
    _canFollowBody = true;
    FadeBodyHandle(0.5f);
  } else if (part != nothing) {
    ShowHandle(part, false);
    if (IsFoot(part)) FadeWeight(part, 0, 0.5f);
    // The tween is kept so that the next press on this hand can kill it.
    if (part == L_Hand) _lHandTween = MoveLocalTo(L_Hand_IK_transform, L_Hand_NormalPos->GetLocalPosition(), 0.5f);
    if (part == R_Hand) _rHandTween = MoveLocalTo(R_Hand_IK_transform, R_Hand_NormalPos->GetLocalPosition(), 0.5f);
  }
}

void ViravidEridudur_IKcontroller::FadeBodyHandle(float alpha) {
  _bodyTweenImage.Kill();
  _bodyTweenImage = FadeTo(Ref<Graphic>(Body_RectImg), alpha, 0.5f);
}
