/*
 * Counts down the hits a pane can still take, swaps its whole model for falling shards when they
 * run out, and reports it to the main controller. Fracture works out the new count and changes
 * what is shown, then SetCurrentLifeCount tells the listeners and, at zero, has the pane struck
 * off the list of unbroken ones. A pane looks up that main controller when it is enabled. The list
 * is collected from the spawned level, so the level must exist before the glass controller is set
 * up.
 */
#include "Games/ZaduzOdeRevav/ZaduzOdeRevavGlass.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Breaking.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZaduzOdeRevavShard, FIELDS(MyTransform, MyCollider, DropToDestroyDelay, ScaleToZeroOnDrop), OPERATIONS(Drop))
DESCRIBE(ZaduzOdeRevavGlassController,
         FIELDS(MainRigidbody, CenterTransformReference, WholeRootSceneObject, WholeRenderer, FracturedRootSceneObject,
                ShardList, ApplyRandomYRotation, InitialLifeCount, OnCurrentLifeCountChanged, OnBreak),
         OPERATIONS(Fracture, FractureCompletely, CacheShards))
DESCRIBE(ZaduzOdeRevavGlassMainController, FIELDS(MainController))

void ZaduzOdeRevavShard::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
  FillOwn(*this, MyCollider);
}

void ZaduzOdeRevavShard::Drop() {
  MyCollider->SetEnabled(true);
  ThrowOff(MyTransform)->UseGravity = true;
  if (DropToDestroyDelay <= 0) return;
  if (ScaleToZeroOnDrop) StartRoutine(ScaleCRT());
  Destroy(&GetObject(), DropToDestroyDelay);
}

Routine ZaduzOdeRevavShard::ScaleCRT() {
  // Only x is read and one size is written to all three axes, so an unevenly scaled shard loses
  // its proportions at the first step. A size of 2 is down to 1.5 at t = 0.25.
  const float size = MyTransform->GetLocalScale().x;
  co_await Glide(DropToDestroyDelay, [&](float t) { MyTransform->SetLocalScale(Vector3::One * (size * (1 - t))); });
}

void ZaduzOdeRevavShard::CustomDestroy(bool isSilentDestroy) { Destroy(&GetObject()); }

void ZaduzOdeRevavGlassController::OnReset() {
  FillOwn(*this, MainRigidbody);
  if (ShardList.empty()) CacheShards();
}

void ZaduzOdeRevavGlassController::CacheShards() { ShardList = FindAllInChildren<ZaduzOdeRevavShard>(true); }

void ZaduzOdeRevavGlassController::OnEnabled() {
  _glassMainController = FindInScenes<ZaduzOdeRevavGlassMainController>();
  // Raised before it is used, since a count of 0 would break the pane as soon as it was enabled.
  InitialLifeCount = std::max(InitialLifeCount, 1);
  SetCurrentLifeCount(InitialLifeCount);
  WholeRenderer->SetEnabled(true);
  WholeRootSceneObject->SetActive(true);
  FracturedRootSceneObject->SetActive(false);
  if (ApplyRandomYRotation) MainRigidbody->GetTransform().SetEuler({0, Random::Range(0.f, 360.f), 0});
}

void ZaduzOdeRevavGlassController::SetCurrentLifeCount(int value) {
  _currentLifeCount = value;
  const Vector3 center = CenterTransformReference->GetPosition();
  OnCurrentLifeCountChanged.Invoke(center);
  // Only exactly 0 breaks the pane, while the event above fires for each write, even of the same
  // value.
  if (value != 0) return;
  OnBreak.Invoke(center);
  _glassMainController->DestroyGlass(this);
}

void ZaduzOdeRevavGlassController::Fracture(int fractureOffset) {
  // A broken pane ignores later hits, so its break is not announced again from here.
  if (_currentLifeCount <= 0) return;
  // With 3 lives at the start and 2 left, an offset of -1 gives 1, and -5 stops at 0.
  const int lives = std::clamp(_currentLifeCount + fractureOffset, 0, InitialLifeCount);
  WholeRenderer->SetEnabled(false);
  if (lives > 0) {
    // The whole root stays active because it has the collider, which a cracked pane still needs
    // for its next hit.
    FracturedRootSceneObject->SetActive(true);
  } else {
    Shatter();
  }
  SetCurrentLifeCount(lives);
}

void ZaduzOdeRevavGlassController::Shatter() {
  ShowPieces(WholeRootSceneObject, FracturedRootSceneObject);
  MainRigidbody->Detection = CollisionDetection::Continuous;
  MainRigidbody->IsKinematic = true;
  for (const auto& shard : ShardList)
    if (shard) shard->Drop();
}

void ZaduzOdeRevavGlassController::CustomDestroy(bool isSilentDestroy) {
  _glassMainController->DestroyGlass(this);
  Destroy(&GetObject());
}

void ZaduzOdeRevavGlassController::OnDestroyed() {
  for (const auto& shard : std::exchange(ShardList, {}))
    if (shard) Destroy(&shard->GetObject());
}

void ZaduzOdeRevavGlassMainController::Setup() {
  // Cleared first, so that without a level instance no panes of the previous level stay listed.
  GlassInstancesList.clear();
  if (const auto& level = MainController->LevelInstance)
    GlassInstancesList = level->FindAllInChildren<ZaduzOdeRevavGlassController>();
  if (GlassInstancesList.empty()) LogWarning("Level ", ThisLevel::GetIndex() + 1, " has no glass to break");
}

void ZaduzOdeRevavGlassMainController::DestroyGlass(const Ref<ZaduzOdeRevavGlassController>& glass) {
  if (StrikeOff(GlassInstancesList, glass)) GameplayManager::Instance->GameWon();
}
