/*
 * Moves a figure forward and links handles on the screen with the goals that its solver reaches
 * for. PutHandleOnGoal goes from world to screen; DragHandle and FindPointBehindHandle go the
 * other way, though moving the goal to the point found is left to the caller. TakeCamera must come
 * before FindPointBehindHandle, which uses both camera references.
 */
#include "ZidFramework/Play/PosedFigure.h"

#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(PosedFigure,
         FIELDS(PlayerMaxSpeed, PlayerCurrentSpeed, IK_posePrecisionOffset, IK_distanceFactor, IK_Canvas, CameraMount,
                IK_component, BodyAnimator, Body_IK, L_Hand_IK, R_Hand_IK, L_Leg_IK, R_Leg_IK, Body_IK_transform,
                L_Hand_IK_transform, R_Hand_IK_transform, L_Leg_IK_transform, R_Leg_IK_transform),
         OPERATIONS(Move_Body_IK, Move_L_Hand_IK, Move_R_Hand_IK, Move_L_Leg_IK, Move_R_Leg_IK))

Transform& PosedFigure::GetHandle(BodyPartIK part) const {
  // The part must be one of the five in kPosedParts, because `nothing` would index past the end in
  // OfPart.
  return OfPart(part, Body_IK, L_Hand_IK, R_Hand_IK, L_Leg_IK, R_Leg_IK)->GetTransform();
}

Transform& PosedFigure::GetGoal(BodyPartIK part) const {
  return *OfPart(part, Body_IK_transform, L_Hand_IK_transform, R_Hand_IK_transform, L_Leg_IK_transform,
                 R_Leg_IK_transform);
}

void PosedFigure::DragHandle(BodyPartIK part) { GetHandle(part).SetPosition(Vector3(PrimaryPointer::GetPosition())); }

void PosedFigure::TakeCamera(const Ref<Camera>& camera) {
  _screen = camera;
  _camera = &camera->GetTransform();
  _camera->SetRotation(CameraMount->GetRotation());
}

void PosedFigure::Advance() { GetTransform().Translate(Vector3::Forward * (PlayerCurrentSpeed * Time::Step)); }

void PosedFigure::ShowHandle(BodyPartIK part, bool isShown) { GetHandle(part).GetObject().SetActive(isShown); }

void PosedFigure::PutHandleOnGoal(BodyPartIK part) { PlaceOver(GetHandle(part), GetGoal(part).GetPosition(), _screen); }

void PosedFigure::PutHandlesOnGoals() {
  for (const BodyPartIK part : kPosedParts) PutHandleOnGoal(part);
}

Vector3 PosedFigure::FindPointBehindHandle(BodyPartIK part) const {
  const Vector3 goal = GetGoal(part).GetPosition();
  const Ray ray = _screen->ScreenToRay(Vector2(GetHandle(part).GetPosition()));
  // The plane is spanned by the world's up and the camera's right, so it stays upright even if the
  // camera looks down. When the ray misses it, the goal's own position is the answer.
  const std::optional<float> distance = Plane(goal, goal + Vector3::Up, goal + _camera->GetRight()).Raycast(ray);
  return distance ? ray.At(*distance) : goal;
}

void PosedFigure::FadeWeight(BodyPartIK part, float weight, float seconds) {
  FullBodySolver& solver = *IK_component;
  // OfPart returns a reference to one of these temporary pointers, so the pointer is copied out
  // before they vanish at the end of the statement.
  LimbGoal* goal = OfPart(part, &solver.Body, &solver.LeftHand, &solver.RightHand, &solver.LeftFoot, &solver.RightFoot);
  Tween& fade = _weightTweens[static_cast<int>(part)];
  // Two fades at once would both write this weight.
  fade.Kill();
  // The lambdas hold a bare pointer into the solver, which must outlive the fade.
  fade = TweenValue(
      IK_component, [goal] { return goal->PositionWeight; }, [goal](float now) { goal->PositionWeight = now; }, weight,
      seconds);
}

// --------------------------------------------------------------------------------------------------------- the ragdoll

DESCRIBE(PosedRagdoll, FIELDS(MyAnimator, IKcomponent))

void PosedRagdoll::StopAnimating() {
  // Either may be absent. Both are switched off, since each would otherwise go on posing the
  // figure.
  if (MyAnimator) MyAnimator->SetEnabled(false);
  if (IKcomponent) IKcomponent->SetEnabled(false);
  SetEnabled(false);
}
