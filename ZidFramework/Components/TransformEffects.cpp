#include "ZidFramework/Components/TransformEffects.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using engine::Quaternion;

void ChangeHierarchy::Execute() {
  for (const TransformPair& pair : TransformPairList) pair.Child->SetParent(pair.Parent);
}

DESCRIBE(ChangeHierarchy::TransformPair, FIELDS(Parent, Child))
DESCRIBE(ChangeHierarchy, FIELDS(TransformPairList), OPERATIONS(Execute))

DESCRIBE(ParentEffect, FIELDS(ParentToBe, ChildToBe), OPERATIONS(Execute))

void UnparentEffect::OnReset() { FillOwn(*this, TransformToUnparent); }
void UnparentEffect::Execute() {
  FillOwn(*this, TransformToUnparent);
  TransformToUnparent->SetParent(nullptr);
}

DESCRIBE(UnparentEffect, FIELDS(TransformToUnparent), OPERATIONS(Execute))

void EffectSetTransformPosition::OnReset() { FillOwn(*this, TransformToSet); }
void EffectSetTransformPosition::Execute() {
  if (TransformToSet) Place(*TransformToSet, IsLocalPosition, PositionToSet);
}

DESCRIBE(EffectSetTransformPosition, FIELDS(TransformToSet, PositionToSet, IsLocalPosition), OPERATIONS(Execute))

// ---------------------------------------------------------------------------------------------------------- by chance

void RandomRotation::OnEnabled() {
  if (SetOnEnable) Execute();
}
Quaternion RandomRotation::Draw() const {
  if (RandomUniform) return engine::Random::Rotation();
  engine::Vector3 euler;
  for (int axis = 0; axis < 3; ++axis)
    euler[axis] = engine::Random::Range(RotationLimitMin[axis], RotationLimitMax[axis]);
  return Quaternion::Euler(euler);
}

DESCRIBE(RandomRotation, FIELDS(SetOnEnable, RandomUniform, UseLocalRotation, RotationLimitMin, RotationLimitMax),
         OPERATIONS(Execute))

void SetRandomRotation::OnReset() { FillOwn(*this, Transform); }
void SetRandomRotation::Execute() { Turn(*Transform, UseLocalRotation, Draw()); }

DESCRIBE(SetRandomRotation, FIELDS(Transform))

void SetRandomRotationMultipleTransforms::Execute() {
  Quaternion rotation = Draw();
  for (std::size_t i = 0; i < TransformList.size(); ++i) {
    if (i > 0 && !UseSameRotationForAllTransforms) rotation = Draw();
    Turn(*TransformList[i], UseLocalRotation, rotation);
  }
}

DESCRIBE(SetRandomRotationMultipleTransforms, FIELDS(UseSameRotationForAllTransforms, TransformList))

void SetRandomRotationFromEulerListEffect::OnReset() { FillOwn(*this, Transform); }
void SetRandomRotationFromEulerListEffect::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}
void SetRandomRotationFromEulerListEffect::Execute() {
  if (RotationList.empty()) return Log(engine::LogLevel::Error, "The RotationList is empty", this);
  Turn(*Transform, IsLocal, Quaternion::Euler(ListUtilityZid::GetAtRandomIndex(RotationList)));
}

DESCRIBE(SetRandomRotationFromEulerListEffect, FIELDS(Transform, IsLocal, ExecuteOnEnable, RotationList),
         OPERATIONS(Execute))

// -------------------------------------------------------------------------------------------------------- to a value

void SetTransformScale::OnReset() { FillOwn(*this, Transform); }

DESCRIBE(SetTransformScale, FIELDS(Transform, CustomScale), OVERLOADS(SetScale, const engine::Vector3&))

void SetRigidbodyVelocityEffect::OnReset() { FillOwn(*this, Rigidbody); }
void SetRigidbodyVelocityEffect::SetVelocity(const engine::Vector3& velocity) { Rigidbody->SetVelocity(velocity); }

DESCRIBE(SetRigidbodyVelocityEffect, FIELDS(Rigidbody, CustomVelocity),
         OPERATIONS(SetVelocity, SetCustomVelocity, SetVelocityToZero))

void SetCameraNearPlaneEffect::Execute() { (Camera ? Camera : engine::Camera::GetMain())->Near = NearClipPlaneValue; }

DESCRIBE(SetCameraNearPlaneEffect, FIELDS(Camera, NearClipPlaneValue), OPERATIONS(Execute))
