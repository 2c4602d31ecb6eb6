/*
 * Sets up a level's egg, pieces and goal, hands drags to the nearest piece below the egg, and
 * moves the camera behind it. Setup spawns the level first, since the egg, pieces and goal are
 * looked up inside it, and lays the egg before it asks which piece is nearest. From then on
 * CustomUpdate picks the piece again, and the drag callbacks steer whichever is current. The
 * camera follows by itself in the late frame, once it has both a goal and a target.
 */
#include "Games/RirIrov/RirIrovMainController.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;

DESCRIBE(RirIrovCameraController,
         FIELDS(HeightOffset, BehindOffset, MyTransform, LerpFactor, CurrentMoveLerpType, Goal, Target))
DESCRIBE(RirIrovMainController,
         FIELDS(DefaultEggTemplate, InputManagerDraggable, CameraController, UseAccumulatedDeltaAsMovementFactor,
                AccumulatedDeltaReductionSpeed, ForceChangeTargetsAndGoals, EggMaterialList, GoalList))

namespace {

// At once, so that nothing meets it in the rest of the frame.
void TakeOutOfCourse(SceneObject& object) {
  object.SetActive(false);
  Destroy(&object);
}

}  // namespace

void RirIrovCameraController::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
}

void RirIrovCameraController::UpdateCamera(bool isInstant) {
  if (!Target || !Goal) return;
  // Flattened, so that the height between egg and goal changes neither the camera's distance nor
  // its turn. With the goal at the origin, the egg at (10, 2, 0) and both offsets 5, back is (1,
  // 0, 0) and the camera belongs at (15, 7, 0).
  const Vector3 way = Target->GetPosition() - Goal->GetPosition(), back = Flat(way).Normalized();
  const Vector3 position = Target->GetPosition() + Vector3::Up * HeightOffset + back * BehindOffset;
  // Turns the local x axis along back, which leaves -x facing the goal. For a back of (0, 0, 1)
  // the yaw is -90 degrees.
  const Quaternion rotation = Quaternion::Euler(0, -std::atan2(back.z, back.x) * Degrees, 0);
  if (isInstant || LerpFactor <= 0) return MyTransform->SetPositionAndRotation(position, rotation);
  // At a LerpFactor of 10 and a frame of 0.02 seconds the step is 0.2: a fifth of the remaining
  // way for Lerp, but 0.2 metres for MoveTowards. The rotation takes it as a share in both cases.
  const float step = Time::Step * LerpFactor;
  const Vector3 now = MyTransform->GetPosition();
  MyTransform->SetPositionAndRotation(
      CurrentMoveLerpType == MoveLerpType::Lerp ? Lerp(now, position, step) : MoveTowards(now, position, step),
      Slerp(MyTransform->GetRotation(), rotation, step));
}

void RirIrovMainController::OnCreated() {
  // Subscribed once here and not in Setup, which would add the handlers again for a further level.
  // Between levels the handlers find no current piece and steer nothing.
  InputManagerDraggable->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragChangedDeltaFromLastMove});
  InputManagerDraggable->OnDragOver.AddListener({this, &Self::OnDragReleased});
}

void RirIrovMainController::Setup() {
  Super::Setup();
  LevelInstance = ThisLevel::SpawnTemplate(Vector3::Zero, Quaternion::Identity);
  if (!LevelInstance) return;
  EggController = LayEgg();
  if (!EggController) return LogError("The level ", LevelInstance->Name, " has no egg, nor a place for one");
  AllControllableObjectsList = LevelInstance->FindAllInChildren<RirIrovControllableObject>();
  // QueryControllableObjects touches a piece's look just when the choice changes, so all of them
  // have to start out inactive.
  for (const auto& piece : AllControllableObjectsList) piece->SetControlActive(false);
  QueryControllableObjects();
  CameraController->Goal = PlaceGoal();
  CameraController->Target = &EggController->GetTransform();
  // Jumps into place, as gliding would start from wherever the camera stood before. Without a goal
  // the call returns early and the camera stays put.
  CameraController->UpdateCamera(true);
}

Ref<RirIrovEggController> RirIrovMainController::LayEgg() {
  const auto own = LevelInstance->FindInChildren<RirIrovEggController>();
  const auto marker = LevelInstance->FindInChildren<RirIrovReferencePosition>();
  // Without a marker there is no place for a new egg, so the level's own one is used even when a
  // change is forced. The result is null if it has neither.
  if (!marker || (own && !ForceChangeTargetsAndGoals)) return own;
  if (own) TakeOutOfCourse(own->GetObject());
  const Ref<Transform> place = &marker->GetTransform(), parent = ForceChangeTargetsAndGoals ? place : nullptr;
  const auto egg =
      ThisLevel::Spawn<RirIrovEggController>(DefaultEggTemplate, place->GetPosition(), Quaternion::Identity, parent);
  const Ref<Material> shell = EntryForThisLevel(EggMaterialList);
  // The list's material is for forced eggs; one that merely fills a gap keeps the template's look.
  if (egg && shell && ForceChangeTargetsAndGoals) egg->FindInChildren<MeshRenderer>()->SetSharedMaterial(shell);
  return egg;
}

Ref<Transform> RirIrovMainController::PlaceGoal() {
  const auto own = LevelInstance->FindInChildren<RirIrovGoal>();
  if (ForceChangeTargetsAndGoals && !GoalList.empty()) {
    // The level's own goal has to go, or its trigger could still win the level at the old spot.
    // With an empty GoalList it stays, even when a change is forced.
    if (own) TakeOutOfCourse(own->GetObject());
    return &Copy(EntryForThisLevel(GoalList), Vector3::Zero, Quaternion::Identity, &LevelInstance->GetTransform())
                ->GetTransform();
  }
  if (own) return &own->GetTransform();
  LogError("The level ", LevelInstance->Name, " has no goal");
  return nullptr;
}

void RirIrovMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  AllControllableObjectsList.clear();
  CurrentControllableObject = nullptr;
  EggController = nullptr;
  HadOffsetThisFrame = false;
  _accumulatedDeltaAmount = 0;
}

void RirIrovMainController::CustomUpdate() {
  QueryControllableObjects();
  // HadOffsetThisFrame holds until a zero delta or a release, so the amount doesn't fall before
  // then. At a reduction speed of 0.5, a frame of 0.02 seconds takes off 0.01; at 0 the amount
  // never falls here.
  if (!HadOffsetThisFrame)
    SetAccumulatedDeltaAmount(std::max(0.f, _accumulatedDeltaAmount - Time::Step * AccumulatedDeltaReductionSpeed));
}

void RirIrovMainController::QueryControllableObjects() {
  if (!EggController) return;
  const Vector3 egg = EggController->MyRigidbody->GetPosition();
  const Ref<RirIrovControllableObject> nearest =
      LeastOf(AllControllableObjectsList, [&](RirIrovControllableObject& piece) {
        const Vector3 place = piece.YReferenceTransform->GetPosition();
        // A piece level with the egg or above it gets Infinity and loses to every piece below.
        // Squared lengths keep the same order as lengths.
        return place.y < egg.y ? (place - egg).SquaredLength() : Infinity;
      });
  if (nearest == CurrentControllableObject) return;
  if (CurrentControllableObject) CurrentControllableObject->SetControlActive(false);
  CurrentControllableObject = nearest;
  if (nearest) nearest->SetControlActive(true);
}

void RirIrovMainController::SetAccumulatedDeltaAmount(float amount) {
  if (std::exchange(_accumulatedDeltaAmount, amount) == amount) return;
  // The busier the finger, the smaller the factor: an amount of 0.3 gives 0.7.
  if (UseAccumulatedDeltaAsMovementFactor && EggController) EggController->SetMovementFactor(1 - amount);
}

void RirIrovMainController::OnDragChangedDeltaFromLastMove(Vector3 delta) {
  HadOffsetThisFrame = delta != Vector3::Zero;
  if (!HadOffsetThisFrame) return;
  // Both axes are divided by the width, which keeps the drag's angle. On a screen 1080 wide, a
  // delta of 108 gives 0.1.
  const Vector3 way = Vector3(delta.x, delta.y, 0) / static_cast<float>(Screen::Width);
  SetAccumulatedDeltaAmount(std::min(1.f, _accumulatedDeltaAmount + way.Length()));
  if (CurrentControllableObject) CurrentControllableObject->UpdateByInput(way);
}

void RirIrovMainController::OnDragReleased() {
  HadOffsetThisFrame = false;
  if (CurrentControllableObject) CurrentControllableObject->ReleaseInput();
}
