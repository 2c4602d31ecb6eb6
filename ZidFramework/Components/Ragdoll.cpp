/*
 * Turns an animated character into a limp one at death, and lets a second ragdoll copy the pose of
 * a first as its mirror image. Until Die the bones' bodies can be held kinematic; Die then removes
 * the living body, stops the animation and releases the bones, in that order.
 * GenericRagdollSyncController pairs the bones of two ragdolls by their place in
 * RagdollRigidbodies, so both lists must be in the same order.
 */
#include "ZidFramework/Components/Ragdoll.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Components/AnimatorComponents.h"

using namespace engine;

DESCRIBE(RagdollBase,
         FIELDS(RagdollRootObject, RagdollRigidbodies, SetToKinematicOnEnable, ChangePhysicsLayerOnDie,
                PhysicsLayerName, ChangeLayerOfAllSubobjects, MyRigidbody, MainCollider, RigidbodyMassScale,
                TotalRigidbodyMass, RigidbodyMassDataList, OnDiePosition),
         OPERATIONS(Die, SetRagdollKinematic, CacheRagdollColliders, CacheRigidbodiesMass, ApplyRigidbodyMassScale,
                    SumRigidbodyMass))

void RagdollBase::OnEnabled() {
  // A dead character that is switched off and on again keeps its limp bones.
  if (SetToKinematicOnEnable && !_isDead) SetRagdollKinematic(true);
}

void RagdollBase::Die() {
  // Death happens once; later calls neither repeat the changes nor raise the event again.
  if (_isDead) return;
  _isDead = true;
  if (MyRigidbody) {
    MyRigidbody->Constraints &= ~FreezeRotation;
    MyRigidbody->Interpolation = Interpolation::None;
    MyRigidbody->Detection = CollisionDetection::Discrete;
    // The body goes when the frame ends, so its position can still be read for the event below.
    Destroy(MyRigidbody);
  }
  // The layer changes before the bones are released, so they don't start to move with the layer of
  // the living.
  if (ChangePhysicsLayerOnDie) ChangeLayer();
  StopAnimating();
  // Off before the bones are let go, or they would collide with the large shape they lie in.
  if (MainCollider) MainCollider->SetEnabled(false);
  SetRagdollKinematic(false);
  if (RagdollRootObject) RagdollRootObject->SetActive(true);
  // Raised last, so listeners find the character already limp. Without a body of its own the
  // object's position is sent.
  OnDiePosition.Invoke(MyRigidbody ? MyRigidbody->GetPosition() : GetTransform().GetPosition());
}

void RagdollBase::ChangeLayer() {
  const int layer = Layers::Find(PhysicsLayerName);
  // An unknown name leaves all layers as they are, and dying goes on.
  if (layer < 0) {
    LogError("No layer \"", PhysicsLayerName, "\" for the ragdoll of ", GetObject().Name);
    return;
  }
  if (ChangeLayerOfAllSubobjects) {
    for (const Ref<Transform>& part : FindAllInChildren<Transform>(true)) part->GetObject().Layer = layer;
  } else {
    for (const Ref<Rigidbody>& body : RagdollRigidbodies)
      if (body) body->GetObject().Layer = layer;
  }
}

void RagdollBase::SetRagdollKinematic(bool value) {
  for (const Ref<Rigidbody>& body : RagdollRigidbodies)
    if (body) body->IsKinematic = value;  // a limb may be gone
}

void RagdollBase::CacheRagdollColliders() {
  // Replaces the whole list, and with it the order by which the mirror pairs bones.
  RagdollRigidbodies = RagdollRootObject->FindAllInChildren<Rigidbody>(true);
}

void RagdollBase::CacheRigidbodiesMass() {
  RigidbodyMassDataList.clear();
  // Takes the masses as they are now, so run it before scaling, or scaled masses become the new
  // base.
  for (const Ref<Rigidbody>& body : FindAllInChildren<Rigidbody>(true))
    RigidbodyMassDataList.push_back({body, body->Mass});
}

void RagdollBase::ApplyRigidbodyMassScale() {
  // Starts from the remembered mass, so applying it again doesn't pile up: 4 kilograms at a scale
  // of 1.5 give 6 each time.
  for (const RigidbodyMassData& data : RigidbodyMassDataList) data.RB->Mass = data.Mass * RigidbodyMassScale;
}

void RagdollBase::SumRigidbodyMass() {
  TotalRigidbodyMass = 0;
  // Adds the present masses, not the remembered ones, so after scaling it gives the scaled total.
  for (const RigidbodyMassData& data : RigidbodyMassDataList) TotalRigidbodyMass += data.RB->Mass;
}

DESCRIBE(RagdollBase::RigidbodyMassData, FIELDS(RB, Mass))

DESCRIBE(GenericRagdoll, FIELDS(AC))

void GenericRagdoll::StopAnimating() {
  if (!AC) return;
  AC->SetSpeed(0);
  // An enabled animator could go on writing poses over what physics does to the bones.
  if (AC->Animator) AC->Animator->SetEnabled(false);
}

// ---------------------------------------------------------------------------------------------------------- the mirror

DESCRIBE(GenericRagdollSyncController, FIELDS(MyRagdoll, ScaleTransform, OtherSync, IsSyncing),
         OPERATIONS(SetIsSyncing))

void GenericRagdollSyncController::OnReset() {
  if (!MyRagdoll) MyRagdoll = FindInChildren<GenericRagdoll>();
  if (!ScaleTransform && MyRagdoll && MyRagdoll->RagdollRootObject)
    ScaleTransform = MyRagdoll->RagdollRootObject->GetTransform().GetParent();
}

void GenericRagdollSyncController::SetIsSyncing(bool value) {
  IsSyncing = value;
  MyTransformsList.clear();
  OtherTransformsList.clear();
  const std::vector<Ref<Rigidbody>>& mine = MyRagdoll->RagdollRigidbodies;
  const std::vector<Ref<Rigidbody>>& others = OtherSync->MyRagdoll->RagdollRigidbodies;
  // Stops at the shorter list, so both transform lists end up equally long and OnPhysicsStep can
  // use one index for both.
  for (std::size_t i = 0; i < mine.size() && i < others.size(); ++i) {
    MyTransformsList.push_back(&mine[i]->GetTransform());
    OtherTransformsList.push_back(&others[i]->GetTransform());
  }
  StartRoutine(CRT());
}

Routine GenericRagdollSyncController::CRT() {
  co_await NextFrame();
  for (const Ref<Rigidbody>& body : OtherSync->MyRagdoll->RagdollRigidbodies) {
    if (const auto collider = body->Find<Collider>()) collider->SetEnabled(false);
    // The follower's bones have to be moved by the copying alone; physics would pull them away
    // from the copied pose.
    body->IsKinematic = true;
  }
  Vector3 scale = OtherSync->ScaleTransform->GetLocalScale();
  // Negative whatever it was before, so a second call doesn't turn the mirror back: 1 becomes -1,
  // and -1 stays -1.
  scale.x = -std::abs(scale.x);
  OtherSync->ScaleTransform->SetLocalScale(scale);
}

void GenericRagdollSyncController::OnPhysicsStep() {
  if (!IsSyncing || !OtherSync) return;
  for (std::size_t i = 0; i < MyTransformsList.size(); ++i) {
    // Local values are copied unchanged; the flipped parent does the mirroring. A bone at local x
    // 0.3 below it appears at -0.3 along the parent's axis.
    OtherTransformsList[i]->SetLocalRotation(MyTransformsList[i]->GetLocalRotation());
    OtherTransformsList[i]->SetLocalPosition(MyTransformsList[i]->GetLocalPosition());
  }
}
