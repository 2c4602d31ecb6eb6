/*
 * Runs a level as a chain of routines around one rig. GameControll alternates walking and posing:
 * StartPose starts EnterIK and Timer side by side, and EnterIK lays the pose out, holds it, clears
 * it and then sets _continueWalking, for which GameControll waits. While _ikEnabled is set,
 * OnFrame lets the selected handle drag its goal. ClearPose scores the pose and raises
 * _currentPose, so the next StartPose finds the next entry; past the last one it finds none and
 * wins the level.
 */
#include "Games/RudezEve/RudezEveIKController.h"

#include <numeric>

#include "Engine/Math/Random.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace RudezEve {

namespace {
constexpr int kNoPose = -1, kLastBow = 10;  // the animator's "Pose"
constexpr float kLeadIn = 0.28f;            // seconds for the animator to take a pose
constexpr float kWeightStep = 0.04f, kWeightWait = 0.02f;
constexpr int kWeightSteps = 13;
constexpr float kDesignTime = 2000;
}  // namespace

// Outside design mode IK_OnOff(false) runs ClearPose, which rests the goals on the bones and
// raises _currentPose from 0 to 1 without a score, so it must come before GameControll starts.
// Followers per pose are rounded down: 1000 over 3 poses gives 333 each.
void RudezEveIKController::OnFirstFrame() {
  const int poses = static_cast<int>(LvlData->LvlPoses.size());
  if (poses == 0) LogError("The level has no poses");
  _maxFollowersPerPose = LvlData->MaxNumberOfFollowers / std::max(poses, 1);
  TakeCamera(RudezEveCore::Instance->CameraTransform->Find<Camera>());
  _currentBodyPart = BodyPartIK::Body;
  _uiPositionSwitch = true;
  IK_OnOff(false);
  PlayerCurrentSpeed = PlayerMaxSpeed;
  StartRoutine(GameControll(LvlData->TimeBetweenPoses));
  FolowersTxt->Text = "+1";
}

void RudezEveIKController::OnFrame() {
  Advance();
  if (_ikEnabled) FollowHandles();
  if (Input::IsKeyPressed(KeyCode::Space)) StartPose();
}

void RudezEveIKController::OnLateFrame() { _camera->SetPosition(CameraMount->GetPosition()); }

// -------------------------------------------------------------------------------------------------------- the sequence

Routine RudezEveIKController::GameControll(float time) {
  co_await Seconds(time);
  for (std::size_t i = 0; i < LvlData->LvlPoses.size(); ++i) {
    ChangeSpeed(0);
    StartPose();
    co_await Until([this] { return _continueWalking; });
    ChangeSpeed(PlayerMaxSpeed);
    // Reset before the next pose, or the next wait would end at once.
    _continueWalking = false;
    co_await Seconds(time);
  }
  ChangeSpeed(0);
  StartPose();
  BodyAnimator->SetInt("Pose", kLastBow);
}

void RudezEveIKController::ChangeSpeed(float speed) { TweenValue(this, &PosedFigure::PlayerCurrentSpeed, speed, 0.5f); }

const PoseData* RudezEveIKController::FindCurrentPose() const {
  // _currentPose counts from 1, so pose 1 is entry 0. In design mode it stays 0, and the clamp
  // makes that entry 0 too.
  const std::size_t index = std::max(_currentPose - 1, 0);
  return index < LvlData->LvlPoses.size() ? &LvlData->LvlPoses[index] : nullptr;
}

void RudezEveIKController::StartPose() {
  if (const PoseData* pose = FindCurrentPose()) {
    StartRoutine(EnterIK(pose->PoseTime));
    StartRoutine(Timer(pose->PoseTime));
    BodyAnimator->SetInt("Pose", pose->PoseNr);
  } else {
    CheckPosesResults();
    GameplayManager::Instance->GameWon();
  }
}

Routine RudezEveIKController::EnterIK(float time) {
  // The goals still hang on the bones during this wait, so they move along with the limbs before
  // LayOutPose reads their places.
  co_await Seconds(kLeadIn);
  IK_OnOff(true);
  _ikEnabled = true;
  // The weight climbs to 13 * 0.04 = 0.52 in small steps, so that the limbs are pulled out
  // gradually.
  for (int step = 1; step <= kWeightSteps; ++step) {
    IK_component->Weight = step * kWeightStep;
    co_await Seconds(kWeightWait);
  }
  co_await Seconds(LVL_DESIGN_MODE ? kDesignTime : time);
  _ikEnabled = false;
  for (int step = 1; step <= kWeightSteps; ++step) {
    IK_component->Weight = 1 - step * kWeightStep;
    co_await Seconds(kWeightWait);
  }
  IK_OnOff(false);
  // GameControll walks on when it sees this, so the pose must be scored and cleared by then.
  _continueWalking = true;
  BodyAnimator->SetInt("Pose", kNoPose);
}

// The fill runs down from 1 and the number is rounded up: of 5 seconds, 4.2 elapsed leave 0.8 and
// show 1. A time of zero or less skips the loop, and with it the division.
Routine RudezEveIKController::Timer(float time) {
  TimerFill->GetObject().SetActive(true);
  TimerTxt->Text = "0";
  for (float elapsed = 0; time > 0 && elapsed <= time; elapsed += Time::Step) {
    TimerFill->FillAmount = 1 - elapsed / time;
    TimerTxt->SetNumber(static_cast<int>(std::ceil(time - elapsed)));
    co_await NextFrame();
  }
  TimerFill->GetObject().SetActive(false);
}

// The total is raised at once and the label catches up, so a later call starts where this one is
// heading. With a maximum of 1000 the steps lie between 10 and 50; below 100 low is 0, and the
// floor of 1 keeps the loop from standing still.
Routine RudezEveIKController::SetText(int num) {
  int shown = _currentFollowers;
  const int last = _currentFollowers += num;
  const int low = LvlData->MaxNumberOfFollowers / 100, high = LvlData->MaxNumberOfFollowers / 20;
  while (shown < last) {
    co_await Seconds(Random::Range(0.02f, 0.2f));
    Hearts->Play();
    shown = std::min(last, shown + std::max(high > low ? Random::Range(low, high) : low, 1));
    FolowersTxt->Text = Join("+", shown);
  }
}

float RudezEveIKController::GetPrecision() const {
  if (_ikPrecisionSet.empty()) return 0;
  return std::accumulate(_ikPrecisionSet.begin(), _ikPrecisionSet.end(), 0.f) / _ikPrecisionSet.size();
}

void RudezEveIKController::CheckPosesResults() { LogWarning("Precision: ", GetPrecision(), "%"); }

// -------------------------------------------------------------------------------------------------------------- a pose

void RudezEveIKController::IK_OnOff(bool isON) {
  // On and off do the same in design mode, and ClearPose is not reached: nothing is scored and
  // _currentPose does not advance.
  if (LVL_DESIGN_MODE) return LayOutForDesign();
  if (isON) {
    LayOutPose();
  } else {
    ClearPose();
  }
}

void RudezEveIKController::LayOutPose() {
  const PoseData* pose = FindCurrentPose();
  if (!pose) return;
  StartRoutine(SetPoseParams());
  for (const BodyPartIK part : kPosedParts) {
    Transform& goal = GetGoal(part);
    // The marker takes the goal's place before the goal is moved, and so shows where the limb
    // belongs.
    PlaceOver(GetMarker(part), goal.GetPosition(), _screen);
    goal.SetParent(&GetTransform());
    const auto index = static_cast<std::size_t>(part);
    // The size is checked first, since the list may be shorter than the number of parts. A part
    // without an offset gets no handle.
    if (index >= pose->PoseOffsetPerBodyPart.size() || pose->PoseOffsetPerBodyPart[index].Length() < 0.00001f) continue;
    goal.SetLocalPosition(pose->PoseOffsetPerBodyPart[index]);
    ShowHandle(part, true);
  }
  if (pose->PoseNr >= 1 && pose->PoseNr <= std::ssize(PoseUI)) {
    PoseUI[pose->PoseNr - 1]->SetActive(true);
  } else {
    LogError("There is no picture of pose ", pose->PoseNr);
  }
  // EnterIK raises this from zero; a leftover weight would make the limbs jump when the component
  // is enabled.
  IK_component->Weight = 0;
  SwitchPosing(true);
  PutHandlesOnGoals();  // at once: a finger that is down already would drag a goal to where its handle was left
  _uiPositionSwitch = true;
}

void RudezEveIKController::LayOutForDesign() {
  // The handles are placed while the goals rest on the bones, so each starts at its limb.
  RestGoalsOnBones();
  PutHandlesOnGoals();
  for (const BodyPartIK part : kPosedParts) {
    GetGoal(part).SetParent(&GetTransform());
    ShowHandle(part, true);
  }
  SwitchPosing(true);
  _uiPositionSwitch = true;
}

// LayOutPose starts this before it moves anything, and the wait puts the measuring after the
// layout. The distances stored are what ScorePose counts as 0 percent.
Routine RudezEveIKController::SetPoseParams() {
  co_await Seconds(0.1f);
  for (const BodyPartIK part : kPosedParts) _ikPoseListStart[static_cast<int>(part)] = MeasureMiss(part);
}

void RudezEveIKController::ClearPose() {
  for (const Ref<SceneObject>& picture : PoseUI) picture->SetActive(false);
  for (const BodyPartIK part : kPosedParts) ShowHandle(part, false);
  // This must come before the checks are wiped and the count is raised: the first call, from
  // OnFirstFrame, finds 0 here and scores nothing.
  if (_currentPose > 0) ScorePose();
  _ikPoseListStatus = {};
  SwitchPosing(false);
  RestGoalsOnBones();
  ++_currentPose;
}

// A part scores by the share of its starting distance that is gone: from 200 pixels down to 50
// gives 100 - 25 = 75, and ending no nearer than at the start gives 0. Unchecked parts are left
// out of the average. Parts at 75 and 50 average 62.5, cut to 62, and with 333 followers per pose
// that brings 333 * 62 / 100 = 206.
void RudezEveIKController::ScorePose() {
  float sum = 0;
  int count = 0;
  for (const BodyPartIK part : kPosedParts) {
    if (!_ikPoseListStatus[static_cast<int>(part)]) continue;
    const float start = _ikPoseListStart[static_cast<int>(part)];
    _ikPrecisionSet.push_back(start > 0 ? 100 - std::min(MeasureMiss(part) / start * 100, 100.f) : 0);
    sum += _ikPrecisionSet.back();
    ++count;
  }
  const float precision = count > 0 ? sum / count : 0;
  LogInfo(precision);
  StartRoutine(SetText(_maxFollowersPerPose * static_cast<int>(precision) / 100));
}

// As children of the bones at zero offset, the goals follow the animation until the next layout.
void RudezEveIKController::RestGoalsOnBones() {
  for (const BodyPartIK part : kPosedParts) {
    GetGoal(part).SetParent(
        OfPart(part, Body_transform, L_Hand_transform, R_Hand_transform, L_Leg_transform, R_Leg_transform));
    GetGoal(part).SetLocalPosition(Vector3::Zero);
  }
}

void RudezEveIKController::SwitchPosing(bool isOn) {
  IK_component->SetEnabled(isOn);
  IK_Canvas->SetEnabled(isOn);
  Pose_Canvas->SetEnabled(isOn);
}

// --------------------------------------------------------------------------------------------------------- the handles

void RudezEveIKController::SelectBodypartToMove(int part) {
  _currentBodyPart = HasIndex(kPosedParts, part) ? static_cast<BodyPartIK>(part) : BodyPartIK::nothing;
}

void RudezEveIKController::FollowHandles() {
  // The handles are of the interface, and tell when they are pressed.
  if (Input::IsMouseHeld(0) && _currentBodyPart != BodyPartIK::nothing) {
    GetGoal(_currentBodyPart).SetPosition(FindPointBehindHandle(_currentBodyPart));
    // Leaves work for the release, when the handles go back onto their goals once and the
    // selection is dropped.
    _uiPositionSwitch = true;
  } else if (std::exchange(_uiPositionSwitch, false)) {
    PutHandlesOnGoals();
    _currentBodyPart = BodyPartIK::nothing;
  }
}

void RudezEveIKController::Check(BodyPartIK part, const char* name) {
  _ikPoseListStatus[static_cast<int>(part)] = true;
  // Goals are children of the rig while a pose is laid out, so this offset has the form that
  // PoseOffsetPerBodyPart takes.
  const Vector3 offset = GetGoal(part).GetLocalPosition();
  if (LVL_DESIGN_MODE) LogInfo(name, " ", offset.x, " ", offset.y, " ", offset.z);
}

Transform& RudezEveIKController::GetMarker(BodyPartIK part) const {
  return OfPart(part, Body_Target, L_Hand_Target, R_Hand_Target, L_Leg_Target, R_Leg_Target)->GetTransform();
}

float RudezEveIKController::MeasureMiss(BodyPartIK part) const {
  return Vector2(GetHandle(part).GetPosition() - GetMarker(part).GetPosition()).Length();
}

}  // namespace RudezEve

DESCRIBE(RudezEve::RudezEveIKController,
         FIELDS(LVL_DESIGN_MODE, LvlData, Pose_Canvas, FolowersTxt, PoseUI, Hearts, TimerFill, TimerTxt, Body_Target,
                L_Hand_Target, R_Hand_Target, L_Leg_Target, R_Leg_Target, Body_transform, L_Hand_transform,
                R_Hand_transform, L_Leg_transform, R_Leg_transform, PositionOffset, NumOfAnimations),
         OPERATIONS(StartPose, IK_OnOff, CheckPosesResults, SelectBodypartToMove, CheckBodyPose, Check_L_Hand_Pose,
                    Check_R_Hand_Pose, Check_L_Leg_Pose, Check_R_Leg_Pose))
