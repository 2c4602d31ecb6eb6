/*
 * Describes the road as a row of platforms with trap zones, and ends the walk at a goal. Places on
 * a platform are given as a share of its length from 0 to 1, which the camera and the zones turn
 * into points or distances. The goal stops dummies that reach it and reports the first one, and
 * the level controller passes that report on.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviLevel.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Lists.h"

using namespace engine;

DESCRIBE(RuzirOvadaviTrapZone, FIELDS(Position, Width), OPERATIONS(Trigger, SnapToPlatform))

bool RuzirOvadaviTrapZone::CanBeTriggered() const {
  return std::ranges::any_of(_traps, [](const auto& trap) { return trap && trap->CanBeTriggered; });
}

void RuzirOvadaviTrapZone::Trigger() {
  for (const Ref<RuzirOvadaviTrap>& trap : _traps)
    if (trap) trap->Trigger();
  // Raised after the traps have been triggered, and even when none is left.
  OnTriggered.Invoke();
}

void RuzirOvadaviTrapZone::SnapToPlatform() {
  // Position is a distance: 5 on a platform 20 long is a share of 0.25.
  if (const auto platform = FindInParents<RuzirOvadaviLevelPlatform>())
    GetTransform().SetPosition(platform->SamplePoint(InverseLerp(0, platform->GetLength(), Position)));
}

void RuzirOvadaviTrapZone::OnDrawLines() {
  const Vector3 extent = GetTransform().GetRight() * Width;
  Lines::Ray(GetTransform().GetPosition() - extent / 2, extent);
}

DESCRIBE(RuzirOvadaviLevelPlatform, FIELDS(Start, End, PlatformWidth))

Vector3 RuzirOvadaviLevelPlatform::GetAcross(const Transform& edge, float share) const {
  // The edge's forward axis must point across the road. A share of 0.5 is the middle; on a width
  // of 4, 0.75 lies one unit to the side.
  return edge.GetPosition() + edge.GetForward() * (PlatformWidth * (share - 0.5f));
}

Ref<RuzirOvadaviTrapZone> RuzirOvadaviLevelPlatform::GetZoneForPosition(float factor) const {
  for (const Ref<RuzirOvadaviTrapZone>& zone : _zones)
    if (zone && zone->ContainsDistance(GetLength() * factor)) return zone;
  return nullptr;
}

Ref<RuzirOvadaviTrapZone> RuzirOvadaviLevelPlatform::GetZone(int zoneIndex) const { return EntryAt(_zones, zoneIndex); }

void RuzirOvadaviLevelPlatform::OnDrawLines() {
  Lines::Line(GetPlatformStartMin(), GetPlatformStartMax());
  Lines::Line(GetPlatformEndMin(), GetPlatformEndMax());
}

DESCRIBE(RuzirOvadaviLevelGoal, FIELDS(DummyMask))

void RuzirOvadaviLevelGoal::OnFrame() {
  const Transform& box = GetTransform();
  // The query takes half sizes, while the scale holds full ones.
  const auto colliders = Physics::OverlapBox(box.GetPosition(), box.GetLocalScale() / 2, box.GetRotation(), DummyMask);
  for (const auto& dummy : OwnersOf<RuzirOvadaviDummyController>(colliders)) {
    if (dummy->IsDead()) continue;
    // Comes round on each frame that a dummy stands here, but Stop does nothing the second time.
    dummy->Stop();
    if (!std::exchange(_wasGoalReached, true)) OnGoalReached.Invoke(dummy);
  }
}

DESCRIBE(RuzirOvadaviLevelController, FIELDS(Goal, Platforms, NavMeshData))

void RuzirOvadaviLevelController::OnFirstFrame() {
  Goal->OnGoalReached.AddListener(
      {this, [this](const Ref<RuzirOvadaviDummyController>& dummy) { OnGoalReached.Invoke(dummy); }});
}

RuzirOvadaviLevelController::RoadPoint RuzirOvadaviLevelController::GetClosestPlatformPoint(
    const Vector3& position) const {
  // Searched from the end, so where two platforms overlap at a bend the later one wins.
  for (int index = static_cast<int>(Platforms.size()) - 1; index >= 0; --index) {
    const Vector3 start = Platforms[index]->Start->GetPosition(), way = Platforms[index]->End->GetPosition() - start;
    const float along = Dot(way, position - start);
    // Dot products save a square root: on a platform 10 long, a point 4 along gives 40 of 100, a
    // share of 0.4, however far it is to the side. A platform without length never passes, so
    // nothing is divided by zero.
    if (along > 0 && along < way.SquaredLength()) return {index, along / way.SquaredLength()};
  }
  return {};
}

std::deque<Vector3> RuzirOvadaviLevelController::DrawPath() const {
  std::deque<Vector3> path;
  // The first platform's start is left out, as the walk begins there. Three platforms give three
  // points: two starts and the last end, each at a random place across the road.
  for (std::size_t i = 1; i < Platforms.size(); ++i)
    path.push_back(Platforms[i]->GetAcross(*Platforms[i]->Start, Random::Value()));
  if (!Platforms.empty()) path.push_back(Platforms.back()->GetAcross(*Platforms.back()->End, Random::Value()));
  return path;
}
