#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Scene/SceneObject.h"

// The parameters of the runner's animator.
class VezuvEvedEraAnimatorController : public engine::Component {
 public:
  engine::Ref<engine::Animator> MyAnimator;
  int NumOfPoses = 0;  // the last of them is never drawn

  void SetAnimatorSpeed(float speed) { MyAnimator->SetFloat("Speed", speed); }
  void Walk() { MyAnimator->SetTrigger("WalkSlide"); }  // one trigger leads there and back
  void Slide() { MyAnimator->SetTrigger("WalkSlide"); }
  void FellDown() { MyAnimator->SetTrigger("Fail"); }
  void ChangePose(int pose) { MyAnimator->SetInt("Pose", pose); }
  void EnterSandstorm() { MyAnimator->SetTrigger("Sand"); }  // and out of it
  COMPONENT(VezuvEvedEraAnimatorController, engine::Component)
};

// Keeps what is worn on a bone.
class VezuvEvedEraCopyPosAndRot : public engine::Component {
 public:
  engine::Ref<engine::Transform> CopiedTransform;

  void OnLateFrame() override;
  COMPONENT(VezuvEvedEraCopyPosAndRot, engine::Component)
};
