#pragma once

#include <array>

#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Games/RudezEve/RudezEveCore.h"
#include "ZidFramework/Play/PosedFigure.h"

namespace RudezEve {

using ::BodyPartIK;

// The model's rig: it walks, stops for each pose, scores what the player made of it, and wins after the last.
class RudezEveIKController : public PosedFigure {
 public:
  bool LVL_DESIGN_MODE = false;  // the first pose is held with all handles, and each release logs its offset
  engine::Ref<RudezEveLvlData> LvlData;
  engine::Ref<engine::Canvas> Pose_Canvas;  // holds the pictures and the countdown
  engine::Ref<engine::Label> FolowersTxt;
  std::vector<engine::Ref<engine::SceneObject>> PoseUI;  // the pictures, by PoseNr
  engine::Ref<engine::ParticleSystem> Hearts;
  engine::Ref<engine::Image> TimerFill;
  engine::Ref<engine::Label> TimerTxt;
  engine::Ref<engine::Rectangle> Body_Target, L_Hand_Target, R_Hand_Target, L_Leg_Target, R_Leg_Target;
  // The bones that the goals rest on between poses.
  engine::Ref<engine::Transform> Body_transform, L_Hand_transform, R_Hand_transform, L_Leg_transform, R_Leg_transform;
  engine::Vector2 PositionOffset;  // not read
  int NumOfAnimations = 0;         // not read

  void StartPose();  // the current one; after the last, the level is won
  void IK_OnOff(bool isON);
  void CheckPosesResults();

  // For the handles' events. Only the parts that were checked are scored.
  void SelectBodypartToMove(int part);
  void CheckBodyPose() { Check(BodyPartIK::Body, "Body"); }
  void Check_L_Hand_Pose() { Check(BodyPartIK::L_Hand, "Left hand"); }
  void Check_R_Hand_Pose() { Check(BodyPartIK::R_Hand, "Right hand"); }
  void Check_L_Leg_Pose() { Check(BodyPartIK::L_Leg, "Left leg"); }
  void Check_R_Leg_Pose() { Check(BodyPartIK::R_Leg, "Right leg"); }

  engine::Transform& GetMarker(BodyPartIK part) const;
  float GetPrecision() const;  // of the run so far, 0 to 100

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  engine::Routine GameControll(float time);
  engine::Routine EnterIK(float time);
  engine::Routine Timer(float time);
  engine::Routine SetText(int num);
  engine::Routine SetPoseParams();

  const PoseData* FindCurrentPose() const;
  void ChangeSpeed(float speed);
  void LayOutPose();
  void LayOutForDesign();
  void ClearPose();
  void ScorePose();
  void RestGoalsOnBones();
  void SwitchPosing(bool isOn);
  void FollowHandles();
  void Check(BodyPartIK part, const char* name);
  float MeasureMiss(BodyPartIK part) const;  // pixels from its handle to its marker

  std::array<bool, 5> _ikPoseListStatus{};
  std::array<float, 5> _ikPoseListStart{};
  std::vector<float> _ikPrecisionSet;
  bool _uiPositionSwitch = false;  // the handles are to go back onto their goals
  bool _ikEnabled = false;
  bool _continueWalking = false;
  int _currentPose = 0;  // from 1, once the level runs
  int _currentFollowers = 0;
  int _maxFollowersPerPose = 0;
  COMPONENT(RudezEveIKController, PosedFigure)
};

}  // namespace RudezEve
