/*
 * Turns a piece of the course by drags and shows by its material whether it is under control.
 * Input merely adds to a stored turn and works out a target rotation from it; the next physics
 * step moves the body there. Both ways of reading a drag measure from the rotation at the first
 * enabling, so input before that is ignored.
 */
#include "Games/RirIrov/RirIrovTrack.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(RirIrovControllableObject, FIELDS(YReferenceTransform, RendererList, ActiveMaterial, InactiveMaterial),
         OPERATIONS(SetControlActive))
DESCRIBE(RirIrovTrack, FIELDS(RotationSpeedScale, Rigidbody, UseLeftRight, LeftRightLocalLimit, UseUpDown,
                              UpDownLocalLimit, LerpFactor, UseCurve, ScreenWidthPercentageToFullCurve, LerpCurve))

void RirIrovControllableObject::OnReset() {
  if (RendererList.empty()) RendererList = FindAllInChildren<Renderer>();
}

void RirIrovControllableObject::SetControlActive(bool value) {
  for (const Ref<Renderer>& renderer : RendererList)
    renderer->SetSharedMaterial(value ? ActiveMaterial : InactiveMaterial);
}

void RirIrovTrack::OnEnabled() {
  _newRotation = Rigidbody->GetTransform().GetRotation();
  // Kept from the first time on, since taking it again after a drag would shift the centre of the
  // limits.
  if (!_originalRotation) _originalRotation = Rigidbody->GetTransform().GetEuler();
}

void RirIrovTrack::UpdateByInput(const Vector3& delta) {
  if (!_originalRotation) return;
  if (UseCurve) {
    const auto along = [this](float& total, float way, const Vector2& limit) {
      // A drag of 0.125 screen widths, with 0.25 for the full curve, brings the total from 0 to
      // 0.5, and the curve is read at 0.75. The lower bound avoids a division by zero.
      total = Clamp(total + way / std::max(ScreenWidthPercentageToFullCurve, 0.001f), -1.f, 1.f);
      return Lerp(limit.x, limit.y, LerpCurve.Evaluate(total * 0.5f + 0.5f));
    };
    _turn = {along(_totalDelta.x, delta.x, LeftRightLocalLimit), along(_totalDelta.y, delta.y, UpDownLocalLimit)};
  } else {
    if (UseLeftRight)
      _turn.x = Clamp(_turn.x + RotationSpeedScale * delta.x, LeftRightLocalLimit.x, LeftRightLocalLimit.y);
    if (UseUpDown) _turn.y = Clamp(_turn.y + RotationSpeedScale * delta.y, UpDownLocalLimit.x, UpDownLocalLimit.y);
  }
  // Sideways drags turn about y and upward ones about x, while z stays as it was.
  _newRotation =
      Quaternion::Euler(_originalRotation->x + _turn.y, _originalRotation->y + _turn.x, _originalRotation->z);
  _hasNewRotation = true;
}

void RirIrovTrack::OnPhysicsStep() {
  // Moves once for new input, however many drags came since the last step, as the latest target
  // holds them all. At a LerpFactor of 10 and a step of 0.02 seconds it covers a fifth of the way,
  // and stops there until more input comes.
  if (!std::exchange(_hasNewRotation, false)) return;
  Rigidbody->MoveRotation(LerpFactor <= 0 ? _newRotation
                                          : Slerp(Rigidbody->GetRotation(), _newRotation, Time::Step * LerpFactor));
}
