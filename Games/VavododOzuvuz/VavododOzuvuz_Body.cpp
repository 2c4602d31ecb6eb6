/*
 * Throws a dying figure and its ball, and steers a living one sideways. Die hands one velocity to
 * the ball and to each ragdoll body, while the swerve turns the pixels dragged in a frame into a
 * bounded shift and a lean.
 */
#include "Games/VavododOzuvuz/VavododOzuvuz_Body.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(VavododOzuvuz_Ragdoll, FIELDS(Ball), OPERATIONS(Die, LeaveBall))

void VavododOzuvuz_Ragdoll::Die(const Vector3& direction) {
  // A second hit must not throw the figure or drop the ball again.
  if (IsDead()) return;
  if (Ball) DropBall(direction);
  Super::Die();
  for (const Ref<Rigidbody>& body : RagdollRigidbodies) {
    if (!body) continue;
    body->SetVelocity(direction);
    // DropBall leaves Ball set, so this still tells carriers from figures without a ball; only a
    // carrier's colliders turn solid.
    if (const auto collider = body->Find<Collider>(); collider && Ball) collider->IsTrigger = false;
  }
}

void VavododOzuvuz_Ragdoll::DropBall(const Vector3& velocity) {
  Ball->SetParent(GetTransform().GetParent());
  Ball->GetObject().FindOrAdd<Rigidbody>()->SetVelocity(velocity);
  const Ref<MeshCollider> collider = Ball->GetObject().FindOrAdd<MeshCollider>();
  collider->Convex = true;
  collider->SetEnabled(true);
}

void VavododOzuvuz_Ragdoll::LeaveBall() {
  if (!Ball) return;
  const Ref<Transform> parent = GetTransform().GetParent();
  // Two levels up, out of the figure's own parent; without a parent it goes to the root of the
  // scene.
  Ball->SetParent(parent ? parent->GetParent() : nullptr);
  const Vector3 place = Ball->GetPosition();
  Ball->SetPosition({place.x, 0.1f, place.z});
}

DESCRIBE(VavododOzuvuz_SwerveMove, FIELDS(MyBody, RotateBody, SideBoundsMinMax, PlayerSideSpeed, IsControlable),
         OPERATIONS(MoveOnSides))

void VavododOzuvuz_SwerveMove::OnFrame() {
  const float pixels = _drag.TakePixels().x;  // also while posing, or that way would count afterwards
  if (IsControlable && !IsGamePaused()) MoveOnSides(pixels * PlayerSideSpeed);
}

void VavododOzuvuz_SwerveMove::MoveOnSides(float amount) {
  Vector3 place = MyBody->GetPosition();
  // Pixels already belong to one frame, so the step serves as a fixed factor: an amount of 40 at a
  // step of 0.02 moves 0.8.
  place.x = Clamp(place.x + amount * Time::PhysicsStep, SideBoundsMinMax.x, SideBoundsMinMax.y);
  MyBody->SetPosition(place);
  // Each call goes a tenth of the way to the target: an amount of 3 aims at 30 and gives 3, then
  // 5.7. Without a drag the lean dies away likewise.
  _trueRot.y = Clamp(Lerp(_trueRot.y, amount * 10, 0.1f), -40.f, 40.f);
  _trueRot.z = Clamp(Lerp(_trueRot.z, amount * -5, 0.1f), -30.f, 30.f);
  RotateBody->SetEuler(_trueRot);
}
