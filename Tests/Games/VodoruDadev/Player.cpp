/*
 * Plays the canal levels by search. Before a move it copies the water out of the running level,
 * tries shifts on the copy until some boat could go on, and then makes the first shift of that
 * chain on screen. Win waits for the boats to come to rest, Plan returns a pair of pools, and Pump
 * turns the pair into taps or a drag. Nothing is remembered between moves, so the search starts
 * anew from what the scene holds.
 */
#include "Tests/Games/Player.h"

#include <deque>
#include <set>

#include "Games/VodoruDadev/VodoruDadevInputs.h"
#include "Games/VodoruDadev/VodoruDadevMainController.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// Looks for the fewest shifts that let any boat go on. Pools are numbered as on the console, five to a track.
struct LockKeeper : Player {
  using Water = std::vector<int>;
  using Shift = std::pair<int, int>;

  LockKeeper() {
    LevelToLose = 0;
    PortraitLevel = 5;
    PortraitShare = 0.4f;
  }

  static VodoruDadevMainController& Game() { return *FindInScenes<VodoruDadevMainController>(); }
  static VodoruDadevLevelController& Canal() { return *Game().LevelController; }
  static const auto& Record(int pool) {
    return ThisLevel::GetData<LevelDataSerializable_VodoruDadev>().Tracks[pool / 5].Segments[pool % 5];
  }

  // A boat goes on when its surface, terrain included, is level with the next pool's: water 2 on
  // terrain 1 matches water 3 on terrain 0. In the last pool there is no next one to read, and the
  // surface has to be 1 instead.
  static bool LetsABoatGo(const Water& water) {
    const auto surface = [&](int pool) { return water[pool] + Record(pool).TerrainHeight; };
    return std::ranges::any_of(Game().PlayerInstances, [&](const auto& boat) {
      const int pool = boat.Boat.TrackIndex * 5 + boat.CurrentPillarIndex;
      const bool isLast = !Canal().HasPool(boat.Boat.TrackIndex, boat.CurrentPillarIndex + boat.IndexDelta);
      const bool isBlocked = std::ranges::any_of(Game().PlayerInstances, [&](const auto& other) {
        return other.IsActive && other.Boat.TrackIndex == boat.Boat.TrackIndex &&
               other.Boat.LaneIndex == boat.Boat.LaneIndex &&
               other.CurrentPillarIndex == boat.CurrentPillarIndex + boat.IndexDelta;
      });
      return boat.IsActive && !isBlocked && surface(pool) == (isLast ? 1 : surface(pool + boat.IndexDelta));
    });
  }

  // The hose moves one end at a time, so each of its shifts shares a pool with the one before.
  static Shift Plan() {
    const auto hose = FindInScenes<VodoruDadevPipeConnectionInput>();
    const bool hasHose = hose->IsUpdatingInGameplay(), isNearOnly = Canal().IsWaterShiftRestrictedByNeighbourhood;
    struct Step {
      Water water;
      Shift last, first{-1, -1};
    } now{{}, {hose->InputConnectedIndex, hose->OutputConnectedIndex}};
    for (const auto& track : Canal().Tracks)
      for (const auto& pool : track.Segments) now.water.push_back(pool->GetWaterLevel());
    // Water and hose ends are remembered together, since the same water with the hose elsewhere
    // allows other shifts. Without a hose the ends stay as they began, and the water alone tells
    // steps apart.
    std::set<std::pair<Water, Shift>> seen;
    // Breadth first, so the first chain found is a shortest one. The starting water is not tested,
    // so an answer has at least one shift.
    for (std::deque<Step> open{now}; !open.empty(); open.pop_front())
      for (int from = 0; from < std::ssize(now.water); ++from)
        for (int to = 0; to < std::ssize(now.water); ++to) {
          auto [water, last, first] = open.front();
          if ((isNearOnly && std::abs(from - to) != 1) || (hasHose && from != last.first && to != last.second))
            continue;
          if (first.first < 0) first = {from, to};
          // A pool keeps at least 1, and the target must have room. With the hose, a pair that
          // moves no water is still a step, because it puts an end elsewhere.
          if (from != to && water[from] > 1 && water[to] < Record(to).MaxWaterLevel) {
            --water[from], ++water[to];
            if (LetsABoatGo(water)) return first;
          }
          if (hasHose) last = {from, to};
          if (seen.emplace(water, last).second) open.push_back({water, last, first});
        }
    throw std::runtime_error("the level has no solution");
  }

  static Vector2 PoolOnScreen(int pool) {
    return OnScreen(Canal().GetPillarTop(pool / 5, 0, pool % 5) + Vector3(0, 0, 0.5f));
  }
  void Touch(const Vector3& point) {
    Tap(OnScreen(point));
    Wait(0.3f);
  }

  void Pump(int from, int to) {
    const auto console = FindInScenes<VodoruDadevConsoleButtonsInput>();
    const auto hose = FindInScenes<VodoruDadevPipeConnectionInput>();
    if (hose->IsUpdatingInGameplay()) {
      const auto plug = [&](const Ref<Transform>& end, int valve) {
        Touch(end->GetChild(0)->GetPosition());
        Touch(hose->RopeAnchors[valve]->GetTransform().GetPosition());
      };
      // Moves one end per call, which is enough because Plan keeps the other in place: from a hose
      // 0 to 2, the pair 0 to 3 moves the output and 1 to 2 the input.
      if (hose->InputConnectedIndex == from) {
        plug(hose->OutputRopeEnd, to);
      } else {
        plug(hose->InputRopeEnd, from);
      }
    } else if (console->ConsoleTransform->GetObject().IsActive()) {
      for (const int button : {from, to}) Touch(console->ConsoleButtons[button]->GetTransform().GetPosition());
    } else {
      Drag(PoolOnScreen(from), PoolOnScreen(to), 0.5f);
    }
  }

  void Win() override {
    for (Wait(1.1f);; Wait(0.6f)) {
      // Plan reads the boats' pools, and those are settled once no active boat has a tween.
      WaitUntil([] {
        return std::ranges::none_of(Game().PlayerInstances,
                                    [](const auto& boat) { return boat.IsActive && boat.CurrentTween; });
      });
      const auto [from, to] = Plan();
      Pump(from, to);
    }
  }
};

}  // namespace

PLAYER(VodoruDadev, LockKeeper)
