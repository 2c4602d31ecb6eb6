/*
 * Carries out single changes to transforms, rigid bodies and cameras when Execute or a setter is
 * called. Some effects can also run by themselves when enabled, if their flag says so. The random
 * ones share Draw, which only returns a rotation; the derived class applies it, in local or world
 * space. No former value is kept, so nothing here can undo a change.
 */
#include "ZidFramework/Components/TransformEffects.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ChangeHierarchy, FIELDS(TransformPairList), OPERATIONS(Execute))

void ChangeHierarchy::Execute() {
  // The pairs are applied in list order, so a child that is listed twice ends under the later
  // parent.
  for (const TransformPair& pair : TransformPairList) pair.Child->SetParent(pair.Parent);
}

DESCRIBE(ChangeHierarchy::TransformPair, FIELDS(Parent, Child))
DESCRIBE(ParentEffect, FIELDS(ParentToBe, ChildToBe), OPERATIONS(Execute))

DESCRIBE(UnparentEffect, FIELDS(TransformToUnparent), OPERATIONS(Execute))

void UnparentEffect::OnReset() { FillOwn(*this, TransformToUnparent); }
void UnparentEffect::Execute() {
  // Done here as well as in OnReset, so that Execute doesn't depend on OnReset having run.
  FillOwn(*this, TransformToUnparent);
  TransformToUnparent->SetParent(nullptr);
}

DESCRIBE(EffectSetTransformPosition, FIELDS(TransformToSet, PositionToSet, IsLocalPosition), OPERATIONS(Execute))

void EffectSetTransformPosition::OnReset() { FillOwn(*this, TransformToSet); }
void EffectSetTransformPosition::Execute() {
  if (TransformToSet) Place(*TransformToSet, IsLocalPosition, PositionToSet);
}

// ----------------------------------------------------------------------------------------------------------- by chance

DESCRIBE(RandomRotation, FIELDS(SetOnEnable, RandomUniform, UseLocalRotation, RotationLimitMin, RotationLimitMax),
         OPERATIONS(Execute))

void RandomRotation::OnEnabled() {
  if (SetOnEnable) Execute();
}
// With RandomUniform the limits are ignored. Otherwise each axis is drawn on its own, so equal
// limits fix that axis: 90 and 90 for y with 0 and 0 for the others gives a plain quarter turn.
Quaternion RandomRotation::Draw() const {
  if (RandomUniform) return Random::Rotation();
  Vector3 euler;
  for (int axis = 0; axis < 3; ++axis) euler[axis] = Random::Range(RotationLimitMin[axis], RotationLimitMax[axis]);
  return Quaternion::Euler(euler);
}

DESCRIBE(SetRandomRotation, FIELDS(Transform))

void SetRandomRotation::OnReset() { FillOwn(*this, Transform); }
void SetRandomRotation::Execute() { Turn(*Transform, UseLocalRotation, Draw()); }

DESCRIBE(SetRandomRotationMultipleTransforms, FIELDS(UseSameRotationForAllTransforms, TransformList))

void SetRandomRotationMultipleTransforms::Execute() {
  // Drawn once before the loop, which is all that a shared rotation needs. Otherwise the first
  // transform uses this one and the loop draws again from the second on.
  Quaternion rotation = Draw();
  for (std::size_t i = 0; i < TransformList.size(); ++i) {
    if (i > 0 && !UseSameRotationForAllTransforms) rotation = Draw();
    Turn(*TransformList[i], UseLocalRotation, rotation);
  }
}

DESCRIBE(SetRandomRotationFromEulerListEffect, FIELDS(Transform, IsLocal, ExecuteOnEnable, RotationList),
         OPERATIONS(Execute))

void SetRandomRotationFromEulerListEffect::OnReset() { FillOwn(*this, Transform); }
void SetRandomRotationFromEulerListEffect::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}
void SetRandomRotationFromEulerListEffect::Execute() {
  // A random index needs at least one entry, so an empty list is logged and the transform stays as
  // it is.
  if (RotationList.empty()) return Log(LogLevel::Error, "The RotationList is empty", this);
  Turn(*Transform, IsLocal, Quaternion::Euler(ListUtilityZid::GetAtRandomIndex(RotationList)));
}

// ---------------------------------------------------------------------------------------------------------- to a value

DESCRIBE(SetTransformScale, FIELDS(Transform, CustomScale), OVERLOADS(SetScale, const Vector3&))

void SetTransformScale::OnReset() { FillOwn(*this, Transform); }

DESCRIBE(SetRigidbodyVelocityEffect, FIELDS(Rigidbody, CustomVelocity),
         OPERATIONS(SetVelocity, SetCustomVelocity, SetVelocityToZero))

void SetRigidbodyVelocityEffect::OnReset() { FillOwn(*this, Rigidbody); }
// Replaces the velocity, and doesn't add to it. The body is here because the header only declares
// Rigidbody.
void SetRigidbodyVelocityEffect::SetVelocity(const Vector3& velocity) { Rigidbody->SetVelocity(velocity); }

DESCRIBE(SetCameraNearPlaneEffect, FIELDS(Camera, NearClipPlaneValue), OPERATIONS(Execute))

void SetCameraNearPlaneEffect::Execute() { (Camera ? Camera : Camera::GetMain())->Near = NearClipPlaneValue; }
