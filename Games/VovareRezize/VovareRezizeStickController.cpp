/*
 * Moves the stick by physics: each bounce replaces its speed with a kick, while the finger slides
 * it sideways. The physics step adds extra gravity, may cap the speed and clears the mark that a
 * bounce has happened. Collisions choose the kick by where the stick was touched, and trigger
 * contacts light zones.
 */
#include "Games/VovareRezize/VovareRezizeStickController.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Material.h"
#include "Games/VovareRezize/VovareRezizeGoals.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(VovareRezizeStickController,
         FIELDS(_myRigidbody, _centerTransform, _renderer, _rotateScale, _length, _additionalGravity,
                _additionalGravityScale, _useVelocityLimit, _velocityLimit, _preserveVelocityOnCollisionFactor, _force,
                _normalForce, _forceMode),
         FIELDS(_layerMask, _radius, _overrideAlwaysUseWorldUp, _limitCollisionsToOncePerFrame, _onCollide,
                _limitCenter, _limitBounds, OnSetColor),
         OPERATIONS(Rotate, ScaleForces, UnlockZRotation, SetColor))

void VovareRezizeStickController::Rotate(float delta) {
  // Drops sideways speed at each drag, even one of 0, so that the finger alone decides x while the
  // hop goes on.
  _myRigidbody->SetVelocity(Scale(_myRigidbody->GetVelocity(), Vector3(0, 1, 1)));
  if (delta != 0) _myRigidbody->MovePosition(FindSlideEnd(Vector3::Right * (delta * _rotateScale)));
}

// The axis sweeps ahead and stops short, so that it is never inside a wall: one that a sweep begins in isn't noticed.
Vector3 VovareRezizeStickController::FindSlideEnd(const Vector3& step) const {
  const Vector3 from = _myRigidbody->GetPosition(), direction = step.Normalized();
  const float length = step.Length();
  // The box has no thickness, only the stick's length, and is cast _radius further than the step.
  // With a step of 2 and a radius of 1 it looks 3 ahead: a wall at 2.5 ends the slide at 1.5, and
  // one at 0.4 allows none.
  const Hit hit = Physics::BoxCast({from, direction}, {0, _length / 2, 0}, _centerTransform->GetRotation(),
                                   length + _radius, _layerMask, Triggers::Ignore);
  return from + direction * (hit ? std::max(hit.Distance - _radius, 0.0f) : length);
}

void VovareRezizeStickController::AddForce(const Vector3& force, bool isScaledWithUp, ForceMode forceMode) {
  // The scaling is per component, not a rotation: a force of (0, 30, 0) becomes 15 up when the
  // stick's up has a y of 0.5, and points down when the stick is upside down.
  _myRigidbody->AddForce(isScaledWithUp ? Scale(force, _centerTransform->GetUp()) : force, forceMode);
}

void VovareRezizeStickController::ScaleForces(float scale) {
  _force *= scale;
  _normalForce *= scale;
}

void VovareRezizeStickController::SetColor(const Color& color) {
  _renderer->GetMaterial()->SetColor(color);
  OnSetColor.Invoke(color);
}

void VovareRezizeStickController::SetLimits(const Vector3& center, const Vector3& bounds) {
  _limitCenter = center;
  _limitBounds = bounds;
}

void VovareRezizeStickController::OnPhysicsStep() {
  Rigidbody& body = *_myRigidbody;
  body.AddForce(_additionalGravity * _additionalGravityScale);
  if (_useVelocityLimit) body.SetVelocity(ClampLength(body.GetVelocity(), _velocityLimit));
  // Below about 0.03 metres per second the stick counts as stuck and gets a light push up.
  if (body.GetVelocity().SquaredLength() <= 0.001f) body.AddForce(Vector3::Up);
  _didCollide = false;
}

void VovareRezizeStickController::OnCollisionBegin(const Collision& collision) {
  if (collision.Points.empty() || collision.Own->GetObject().Tag != "Player") return;
  if (_limitCollisionsToOncePerFrame && _didCollide) return;
  _didCollide = true;
  const auto [point, surface] = collision.Points.front();
  // Without z the normal's push stays in the plane of play.
  const Vector3 normal = Vector3(surface.x, surface.y, 0).Normalized();
  _myRigidbody->SetVelocity(_myRigidbody->GetVelocity() * _preserveVelocityOnCollisionFactor);
  // With the defaults, an upright stick that lands on its end on flat ground gets 30 along the
  // axis and 5 along the normal, 35 up in all. Touched near its middle it gets just the 5.
  _myRigidbody->AddForce(GetPushAxis(point, normal) * _force + normal * _normalForce, _forceMode);
  _onCollide.Invoke(point);
  Lines::Keep(point, point + normal * 5, Color::Red, 2);
}

// A kick is lost to another one in the same moment. Then it stands, and what it stands on kicks it again.
void VovareRezizeStickController::OnCollisionStay(const Collision& collision) {
  if (std::abs(_myRigidbody->GetVelocity().y) < 0.05f) OnCollisionBegin(collision);
}

Vector3 VovareRezizeStickController::GetPushAxis(const Vector3& point, const Vector3& normal) const {
  if (Distance(point, _centerTransform->GetPosition()) < _length / 2) return {};
  const Vector3 axis = _overrideAlwaysUseWorldUp ? Vector3::Up : _centerTransform->GetUp();
  // Flips the axis to the side the surface faces, so a stick that lands upside down is still
  // pushed off and not into it.
  return Dot(axis, normal) < 0 ? -axis : axis;
}

void VovareRezizeStickController::OnTriggerEnter(Collider& other) {
  if (const auto zone = OwnerOf<VovareRezizeZoneController>(other)) zone->Activate();
}
