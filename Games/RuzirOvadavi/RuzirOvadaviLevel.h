#pragma once

#include "Games/RuzirOvadavi/RuzirOvadaviTraps.h"
#include "ZidFramework/Components/NavMeshEntities.h"

// A stretch of a platform, with the traps that a tap fires once the leading dummy has got there.
class RuzirOvadaviTrapZone : public engine::Component {
 public:
  SafeEvent<> OnTriggered;
  float Position = 0;  // of its middle, in units from the platform's start
  float Width = 0;     // along the platform

  const std::vector<engine::Ref<RuzirOvadaviTrap>>& GetTraps() const { return _traps; }  // some go when they are spent
  bool CanBeTriggered() const;
  bool ContainsDistance(float distance) const { return std::abs(distance - Position) < Width / 2; }
  void Trigger();
  void SnapToPlatform();  // for authoring

  void OnCreated() override { _traps = FindAllInChildren<RuzirOvadaviTrap>(); }
  void OnDrawLines() override;

 private:
  std::vector<engine::Ref<RuzirOvadaviTrap>> _traps;
  COMPONENT(RuzirOvadaviTrapZone, engine::Component)
};

// One straight piece of the road.
class RuzirOvadaviLevelPlatform : public engine::Component {
 public:
  engine::Ref<engine::Transform> Start;  // the middles of its two edges; both look across it
  engine::Ref<engine::Transform> End;
  float PlatformWidth = 0;

  float GetLength() const { return engine::Distance(Start->GetPosition(), End->GetPosition()); }
  engine::Vector3 GetDirection() const { return (End->GetPosition() - Start->GetPosition()).Normalized(); }
  engine::Vector3 SamplePoint(float t) const { return engine::Lerp(Start->GetPosition(), End->GetPosition(), t); }
  engine::Vector3 GetPlatformStartMin() const { return GetAcross(*Start, 0); }
  engine::Vector3 GetPlatformStartMax() const { return GetAcross(*Start, 1); }
  engine::Vector3 GetPlatformEndMin() const { return GetAcross(*End, 0); }
  engine::Vector3 GetPlatformEndMax() const { return GetAcross(*End, 1); }
  engine::Vector3 GetAcross(const engine::Transform& edge, float share) const;
  engine::Ref<RuzirOvadaviTrapZone> GetZoneForPosition(float factor) const;
  engine::Ref<RuzirOvadaviTrapZone> GetZone(int zoneIndex) const;

  void OnCreated() override { _zones = FindAllInChildren<RuzirOvadaviTrapZone>(); }
  void OnDrawLines() override;

 private:
  std::vector<engine::Ref<RuzirOvadaviTrapZone>> _zones;
  COMPONENT(RuzirOvadaviLevelPlatform, engine::Component)
};

// A box as large as its scale. It stops every dummy that gets there, and tells of the first.
class RuzirOvadaviLevelGoal : public engine::Component {
 public:
  SafeEvent<engine::Ref<RuzirOvadaviDummyController>> OnGoalReached;
  engine::LayerMask DummyMask;

  void OnFrame() override;

 private:
  bool _wasGoalReached = false;
  COMPONENT(RuzirOvadaviLevelGoal, engine::Component)
};

// The root of a level's template.
class RuzirOvadaviLevelController : public engine::Component {
 public:
  struct RoadPoint {
    int PlatformIndex = -1;  // on none
    float Factor = 0;        // how far along it, 0 to 1
    auto operator<=>(const RoadPoint&) const = default;
  };

  SafeEvent<engine::Ref<RuzirOvadaviDummyController>> OnGoalReached;
  engine::Ref<RuzirOvadaviLevelGoal> Goal;
  std::vector<engine::Ref<RuzirOvadaviLevelPlatform>> Platforms;  // in the order of the road
  engine::Ref<NavMeshDataModel> NavMeshData;

  RoadPoint GetClosestPlatformPoint(const engine::Vector3& position) const;  // of two, the later platform
  std::deque<engine::Vector3> DrawPath() const;                              // by chance across each edge but the first

  void OnFirstFrame() override;
  COMPONENT(RuzirOvadaviLevelController, engine::Component)
};
