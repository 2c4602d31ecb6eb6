#pragma once

#include "Engine/Interface/Graphic.h"
#include "ZidFramework/Play/PosedFigure.h"

// Walks the shopper and poses it: a limb is picked by the region of the screen that is pressed, the body by its handle.
// What is let go returns.
class ViravidEridudur_IKcontroller : public PosedFigure {
 public:
  engine::Vector3 PointerOffset;                                      // pixels, so that a limb shows beside the finger
  engine::Ref<engine::Transform> L_Hand_NormalPos, R_Hand_NormalPos;  // where the hands rest
  engine::Ref<engine::Image> Body_RectImg;
  // Not read.
  engine::Ref<engine::Transform> Body_transform, L_Hand_transform, R_Hand_transform, L_Leg_transform, R_Leg_transform;

  void SelectBodypartToMove(BodyPartIK part) { _currentBodyPart = part; }
  BodyPartIK FindBodyToMove() const;  // the limb whose region holds the pointer

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  engine::Routine StartSetings();
  void DragHandle(BodyPartIK part) override;
  void Press();
  void GrabBody();
  void HoldBody();
  void HoldLimb();
  void Release();
  void FadeBodyHandle(float alpha);

  engine::Tween _lHandTween, _rHandTween, _bodyTweenTrans, _bodyTweenImage;
  engine::Vector3 _body_IK_transStartPos;
  bool _ui_positionSwitch = true;  // the handles are to go back onto their goals
  bool _ik_enabled = false;
  bool _canFollowBody = false;
  COMPONENT(ViravidEridudur_IKcontroller, PosedFigure)
};
