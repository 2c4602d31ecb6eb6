/*
 * Puts copies of templates into the scene: as a crowd, on a timer, along a stream that keeps ahead
 * of a target, or on request. The timed spawner and the stream remember their copies in
 * InstanceList, which their Unsetup destroys, while the crowd relies on the children of its
 * transform. The search beyond the screen's edge copies nothing itself; it only announces a free
 * place through OnSpawnPositionReady. The last two classes create nothing either, but choose which
 * of the listed objects are active.
 */
#include "ZidFramework/Components/Spawners.h"

#include <algorithm>

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/PositionControllers.h"
#include "ZidFramework/Core/Pool.h"

using namespace engine;

// -------------------------------------------------------------------------------------------------------------- crowds

DESCRIBE(PositionSpawnController, FIELDS(_transform, _template, _positionController, _spawnCount, _spawnOnEnable),
         OPERATIONS(Spawn, Despawn))

void PositionSpawnController::OnEnabled() {
  if (_spawnOnEnable) Spawn();
}
void PositionSpawnController::Spawn() {
  if (!_template) return;
  for (int i = 0; i < _spawnCount; ++i)
    Copy(_template, _positionController->GetPositionForIndex(i), Quaternion::Identity, _transform);
}
void PositionSpawnController::Despawn() {
  // Clears all children of the transform, also those that were not spawned here. It goes backwards
  // so that the indices still to come hold even if a destroyed child leaves at once.
  for (int i = _transform->GetChildCount() - 1; i >= 0; --i) Destroy(&_transform->GetChild(i)->GetObject());
}

// ------------------------------------------------------------------------------------------------- one after the other

DESCRIBE(SpawnerGameplayBehaviour,
         FIELDS(Template, UseTemplateList, UseRandomTemplateListSampling, TemplateList, SpawnTransform,
                SpawnInitialDelay, SpawnPeriod, SpawnTransformParent, OnSpawn, AutoClean, AutoCleanEach),
         OPERATIONS(Despawn))

void SpawnerGameplayBehaviour::Setup() {
  _indices.Clear();
  // Stopping first lets a repeated Setup replace the running schedule instead of adding a second
  // one.
  StopRoutines("SpawnCRT");
  StartRoutine(SpawnCRT());
}
void SpawnerGameplayBehaviour::Stop() { StopRoutines("SpawnCRT"); }
void SpawnerGameplayBehaviour::Unsetup(bool isQuittingGameplay) {
  // The schedule ends before the copies go, or a later round would fill the list again.
  StopRoutines("SpawnCRT");
  ListUtilityZid::DestroyObjects(InstanceList);
}

// The first delay is drawn once, the period anew after each copy: a delay of 1 and a period of 2
// spawn at 1, 3 and 5 seconds. It runs until it is stopped.
Routine SpawnerGameplayBehaviour::SpawnCRT() {
  const float delay = VectorUtilityZid::Random(SpawnInitialDelay);
  if (delay > 0) co_await Seconds(delay);
  while (true) {
    Spawn();
    co_await Seconds(VectorUtilityZid::Random(SpawnPeriod));
  }
}

// Null, from an empty list or an empty entry, only makes Spawn skip this turn; the schedule goes
// on.
Ref<SceneObject> SpawnerGameplayBehaviour::ChooseTemplate() {
  if (!UseTemplateList) return Template;
  if (TemplateList.empty()) return nullptr;
  return UseRandomTemplateListSampling ? ListUtilityZid::GetAtRandomIndex(TemplateList)
                                       : TemplateList[_indices.Draw(static_cast<int>(TemplateList.size()))];
}

void SpawnerGameplayBehaviour::Spawn() {
  const Ref<SceneObject> chosen = ChooseTemplate();
  if (!chosen) return;
  const Ref<SceneObject> instance =
      Copy(chosen, SpawnTransform->GetPosition(), SpawnTransform->GetRotation(), SpawnTransformParent);
  // A copy that can despawn is given the way back to Despawn, which takes it off the list and
  // destroys it.
  if (const auto despawnable = instance->Find<IDespawnable>()) despawnable->Setup({this, &Self::Despawn});
  InstanceList.push_back(instance);
  OnSpawn.Invoke(instance);
  // Copies destroyed elsewhere leave null entries behind. With AutoCleanEach at 10 they are swept
  // out at every tenth copy; at 1 or less, at each one.
  if (AutoClean && ++_autoCleanCurrentCount >= AutoCleanEach) {
    _autoCleanCurrentCount = 0;
    std::erase(InstanceList, nullptr);
  }
}

void SpawnerGameplayBehaviour::Despawn(Ref<SceneObject> instance) {
  std::erase(InstanceList, instance);
  Destroy(instance);
}

// ------------------------------------------------------------------------------------------------------------- streams

DESCRIBE(PositionBasedSpawnerBehaviour,
         FIELDS(TargetPositionAxisMultiplier, HorizontalVector, VerticalVector, Offset, InitialSpawnDistance,
                ForwardSpawnDistance, AxisOffsetRange, HorizontalRange, VerticalRange, ScaleRangeMin, ScaleRangeMax,
                RotationRangeMin, RotationRangeMax, TemplateList, TargetTransform))

void PositionBasedSpawnerBehaviour::Setup() {
  Super::Setup();
  LastAxisPosition = 0;
  // Both mistakes are only logged. A zero multiplier makes SpawnUpTo return at once, and a missing
  // template leaves gaps.
  if (TargetPositionAxisMultiplier == Vector3::Zero) {
    Log(LogLevel::Error, "A stream can't advance: TargetPositionAxisMultiplier is zero", this);
  } else if (std::ranges::any_of(TemplateList, [](const Ref<SceneObject>& entry) { return !entry; })) {
    Log(LogLevel::Error, "A template is missing in the TemplateList of a stream", this);
  }
  SpawnUpTo(InitialSpawnDistance);
}
void PositionBasedSpawnerBehaviour::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  ListUtilityZid::DestroyObjects(InstanceList);
}
void PositionBasedSpawnerBehaviour::CustomUpdate() {
  // With multiplier (0, 0, 1), a target at z 30 and a ForwardSpawnDistance of 50, the stream is
  // filled up to 80.
  if (TargetTransform)
    SpawnUpTo(Scale(TargetTransform->GetPosition(), TargetPositionAxisMultiplier).Length() + ForwardSpawnDistance);
}

// Ends when the distance is reached, when a copy brought no advance, or after 10,000 copies;
// LastAxisPosition is kept, so the next call goes on from there. Starting reached at -1 lets the
// first round through, as LastAxisPosition is a length and so at least 0.
void PositionBasedSpawnerBehaviour::SpawnUpTo(float distance) {
  if (TemplateList.empty() || TargetPositionAxisMultiplier == Vector3::Zero) return;
  int left = 10'000;  // at once, however far it is
  for (float reached = -1; LastAxisPosition < distance && LastAxisPosition > reached && left > 0; --left) {
    // A stream may stand still.
    reached = LastAxisPosition;
    Spawn();
  }
}

// Takes one random step on from LastAxisPosition and moves sideways from there. With multiplier
// (0, 0, 1), a last position of 10 and a step of 5, the copy stands at z 15 plus Offset, and 15 is
// remembered.
void PositionBasedSpawnerBehaviour::Spawn() {
  // Each axis is drawn by itself, so a scale between (1, 1, 1) and (2, 2, 2) can come out uneven.
  const auto between = [](const Vector3& min, const Vector3& max) {
    Vector3 drawn;
    for (int axis = 0; axis < 3; ++axis) drawn[axis] = Random::Range(min[axis], max[axis]);
    return drawn;
  };
  // The setting itself is changed: (0, 8) becomes (1, 8) and stays so.
  for (int end = 0; end < 2; ++end)
    if (AxisOffsetRange[end] <= 0) AxisOffsetRange[end] = 1;  // or the stream would never get there
  Vector3 position = Offset + TargetPositionAxisMultiplier * LastAxisPosition;
  position += TargetPositionAxisMultiplier * VectorUtilityZid::Random(AxisOffsetRange);
  position += HorizontalVector * VectorUtilityZid::Random(HorizontalRange);
  position += VerticalVector * VectorUtilityZid::Random(VerticalRange);
  const Quaternion rotation = Quaternion::Euler(between(RotationRangeMin, RotationRangeMax));
  // Offset is taken off again and the scaling drops what lies across the axis, so sideways scatter
  // along other axes doesn't count as advance. This precedes the choice of a template, so that an
  // empty entry can't halt the stream.
  LastAxisPosition = Scale(position - Offset, TargetPositionAxisMultiplier).Length();
  const Ref<SceneObject> chosen = ListUtilityZid::GetAtRandomIndex(TemplateList);
  if (!chosen) return;  // its place stays empty
  const Ref<SceneObject> instance = Copy(chosen, position, rotation, &GetTransform());
  instance->GetTransform().SetLocalScale(between(ScaleRangeMin, ScaleRangeMax));
  InstanceList.push_back(instance);
}

// -------------------------------------------------------------------------------------------------------- out of sight

DESCRIBE(SpawnOutOfScreenController,
         FIELDS(Camera, AlwaysDrawGizmos, GizmoColor, SpawnAttemptPositionCount, SpawnDelayTime, CanSpawn,
                SpawnCheckLayerMask, SpawnCheckRadius, SpawnCheckUpOffset, SpawnCheckGroundedOffset,
                SpawnCheckEdgeDistance),
         OPERATIONS(StartSpawning, StopSpawning))

// Each start searches on its own schedule, beside the earlier ones: whoever asks often is served faster.
void SpawnOutOfScreenController::StartSpawning() { StartRoutine(SpawnCRT()); }
void SpawnOutOfScreenController::StopSpawning() { StopRoutines("SpawnCRT"); }

Routine SpawnOutOfScreenController::SpawnCRT() {
  // Read once, so a changed SpawnDelayTime counts only for schedules started later; CanSpawn is
  // asked every round.
  const float delay = SpawnDelayTime;
  while (true) {
    co_await Seconds(delay);
    if (CanSpawn) Search();
  }
}

// The corners go round the screen, so neighbours in the list share a side. Search and OnDrawLines
// depend on this order.
std::vector<Ray> SpawnOutOfScreenController::GetScreenEdgeRays() {
  if (!Camera) Camera = Camera::GetMain();
  const float width = Camera->GetPixelWidth(), height = Camera->GetPixelHeight();
  return {Camera->ScreenToRay({0, 0}), Camera->ScreenToRay({0, height}), Camera->ScreenToRay({width, height}),
          Camera->ScreenToRay({width, 0})};
}

std::array<Vector3, 4> SpawnOutOfScreenController::GetSeenGround() {
  const std::vector<Ray> rays = GetScreenEdgeRays();
  return {MeetAxisPlane(rays[0], 1), MeetAxisPlane(rays[1], 1), MeetAxisPlane(rays[2], 1), MeetAxisPlane(rays[3], 1)};
}

// Tries random places just outside random sides of the seen ground and announces the first that
// fits. If no attempt fits, nothing is announced until the next round.
void SpawnOutOfScreenController::Search() {
  using engine::Physics;
  using engine::Triggers;
  const std::array<Vector3, 4> ground = GetSeenGround();
  for (int attempt = 0; attempt < SpawnAttemptPositionCount; ++attempt) {
    const int corner = Random::Range(0, 4);
    const Vector3 start = ground[corner];
    const Vector3 edge = ground[(corner + 1) % 4] - start;
    // The side turned a quarter within the ground: seen from above with z up, the left side (0, 0,
    // 10) gives (-1, 0, 0), away from the view. Corners in the opposite order would make it point
    // inward.
    const Vector3 outward = Vector3(-edge.z, 0, edge.x).Normalized();
    // Raised by the radius as well, so that the sphere clears level ground, which is in the same
    // mask. With an up offset of 0.5 and a radius of 1 the centre is 1.5 up, so
    // SpawnCheckGroundedOffset must reach at least that far.
    const Vector3 place = start + edge * Random::Value() + outward * SpawnCheckEdgeDistance +
                          Vector3::Up * (SpawnCheckUpOffset + SpawnCheckRadius);
    // One slot will do, since it only matters whether anything is there.
    Ref<Collider> inTheWay[1];
    if (Physics::OverlapSphereInto(inTheWay, place, SpawnCheckRadius, SpawnCheckLayerMask, Triggers::Ignore) > 0 ||
        !Physics::Raycast({place, Vector3::Down}, SpawnCheckGroundedOffset, SpawnCheckLayerMask, Triggers::Ignore))
      continue;
    OnSpawnPositionReady.Invoke(place);
    return;
  }
}

void SpawnOutOfScreenController::OnDrawLines() {
  Lines::Color = GizmoColor;
  const std::vector<Ray> rays = GetScreenEdgeRays();
  const std::array<Vector3, 4> ground = GetSeenGround();
  for (int corner = 0; corner < 4; ++corner) {
    Lines::Line(rays[corner].Origin, ground[corner]);
    Lines::Line(ground[corner], ground[(corner + 1) % 4]);
  }
}

// ------------------------------------------------------------------------------------------------------------- at once

DESCRIBE(SpawnObjectBehaviour, FIELDS(TemplateToInstantiate, RootTransform, PositionOffset, IsPositionOffsetLocal),
         OPERATIONS(Execute))

void SpawnObjectBehaviour::Execute() {
  if (!TemplateToInstantiate) {
    Log(LogLevel::Error, "Template to instantiate is null", this);
  } else if (!RootTransform) {
    Copy(TemplateToInstantiate);
  } else {
    // For an unturned, unscaled root at (10, 0, 0), the offset (0, 2, 0) gives (10, 2, 0) when
    // local; otherwise (0, 2, 0) is itself the place.
    const Vector3 position = IsPositionOffsetLocal ? RootTransform->ToWorldPoint(PositionOffset) : PositionOffset;
    Copy(TemplateToInstantiate, position, Quaternion::Identity, RootTransform);
  }
}

DESCRIBE(EnableRandomObject, FIELDS(ExecuteOnEnable, SceneObjectList), OPERATIONS(Execute))

void EnableRandomObject::OnEnabled() {
  if (ExecuteOnEnable) Execute();
}
void EnableRandomObject::Execute() {
  if (SceneObjectList.empty()) return;
  EnabledObject = ListUtilityZid::GetAtRandomIndex(SceneObjectList);
  // Compared by object, not by index, so one that is listed twice isn't switched off again by its
  // second entry.
  for (const Ref<SceneObject>& object : SceneObjectList) object->SetActive(object == EnabledObject);
}

DESCRIBE(EnableRandomObjectCount, FIELDS(CountToEnable, ObjectList))

void EnableRandomObjectCount::OnEnabled() {
  // All go off first, so that those chosen at an earlier enabling don't stay on beside the new
  // ones.
  for (const Ref<SceneObject>& object : ObjectList) object->SetActive(false);
  for (const Ref<SceneObject>& object :
       ListUtilityZid::SubsampleToCountToNewList(ObjectList, VectorUtilityZid::Random(CountToEnable, true)))
    object->SetActive(true);
}
