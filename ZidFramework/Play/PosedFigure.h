#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/InverseKinematics.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/Ragdoll.h"

enum class BodyPartIK { Body, L_Hand, R_Hand, L_Leg, R_Leg, nothing };

inline constexpr BodyPartIK kPosedParts[] = {BodyPartIK::Body, BodyPartIK::L_Hand, BodyPartIK::R_Hand,
                                             BodyPartIK::L_Leg, BodyPartIK::R_Leg};

// Of five things, the one that belongs to a part.
template <class T>
const T& OfPart(BodyPartIK part, const T& body, const T& leftHand, const T& rightHand, const T& leftLeg,
                const T& rightLeg) {
  const T* all[] = {&body, &leftHand, &rightHand, &leftLeg, &rightLeg};
  return *all[static_cast<int>(part)];
}

// A figure that goes along z while the finger poses it. Body, hands and feet each have a goal in the world, which a
// solver reaches for, and a handle on an overlay canvas, by which the goal is dragged.
class PosedFigure : public engine::Component {
 public:
  float PlayerMaxSpeed = 0;  // metres per second
  float PlayerCurrentSpeed = 0;
  float IK_posePrecisionOffset = 0, IK_distanceFactor = 0;  // not read
  engine::Ref<engine::Canvas> IK_Canvas;                    // holds the handles
  engine::Ref<engine::Transform> CameraMount;
  engine::Ref<engine::FullBodySolver> IK_component;
  engine::Ref<engine::Animator> BodyAnimator;
  engine::Ref<engine::Rectangle> Body_IK, L_Hand_IK, R_Hand_IK, L_Leg_IK, R_Leg_IK;
  engine::Ref<engine::Transform> Body_IK_transform, L_Hand_IK_transform, R_Hand_IK_transform, L_Leg_IK_transform,
      R_Leg_IK_transform;

  // For the handles' drag events: each goes to the pointer.
  void Move_Body_IK() { DragHandle(BodyPartIK::Body); }
  void Move_L_Hand_IK() { DragHandle(BodyPartIK::L_Hand); }
  void Move_R_Hand_IK() { DragHandle(BodyPartIK::R_Hand); }
  void Move_L_Leg_IK() { DragHandle(BodyPartIK::L_Leg); }
  void Move_R_Leg_IK() { DragHandle(BodyPartIK::R_Leg); }

  engine::Transform& GetHandle(BodyPartIK part) const;  // its position is in pixels
  engine::Transform& GetGoal(BodyPartIK part) const;

 protected:
  virtual void DragHandle(BodyPartIK part);

  void TakeCamera(const engine::Ref<engine::Camera>& camera);  // and turns it as the mount is turned
  void Advance();                                              // by this frame's way
  void ShowHandle(BodyPartIK part, bool isShown);
  void PutHandleOnGoal(BodyPartIK part);
  void PutHandlesOnGoals();
  // What lies behind the handle, on the upright plane through the goal that faces the camera.
  engine::Vector3 FindPointBehindHandle(BodyPartIK part) const;
  void FadeWeight(BodyPartIK part, float weight, float seconds);  // in place of the part's last fade

  engine::Ref<engine::Transform> _camera;
  engine::Ref<engine::Camera> _screen;
  BodyPartIK _currentBodyPart = BodyPartIK::nothing;

 private:
  engine::Tween _weightTweens[std::size(kPosedParts)];
  COMPONENT(PosedFigure, engine::Component)
};

// Its ragdoll: an animator and a solver move it while it lives.
class PosedRagdoll : public RagdollBase {
 public:
  engine::Ref<engine::Animator> MyAnimator;
  engine::Ref<engine::FullBodySolver> IKcomponent;

 private:
  void StopAnimating() override;
  COMPONENT(PosedRagdoll, RagdollBase)
};
