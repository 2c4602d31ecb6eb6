/*
 * Plays a grid puzzle where one swipe slides all mops until something stops them. `PlayFor` waits
 * until mops and ball are at rest, asks `FirstStepTo` for a swipe, makes it and plans anew from
 * the real cells. `FirstStepTo` runs a breadth-first `Search`, which foresees each slide with
 * `Imagine`. `Win` and `Lose` differ only in the outcome they look for.
 */
#include "Tests/Games/Player.h"

#include <deque>
#include <set>

#include "Games/Rur3E/Rur3ELogicController.h"

using namespace engine;
using namespace Rur3E;

namespace {

// Thinks ahead to the nearest slide that cleans something, never runs into paint, and leaves for good only when
// nothing is left to do where he is.
struct Cleaner : Player {
  using Cells = std::vector<Vector2Int>;
  // Powers of two, since one slide can do several things: one that cleans and then meets the ball
  // gives 1 | 2 = 3.
  enum Outcome { Nothing = 0, Cleans = 1, Kicks = 2, Spills = 4 };

  Cleaner() {
    LevelToLose = 3;
    PortraitLevel = 3;
  }

  static Rur3ELogicController& Rules() { return *Rur3ELogicController::Instance; }

  static int Imagine(Cells& mops, const Vector2Int& step) {
    const Cells before = mops;
    const auto ball = FindInScenes<Rur3EGridElementRubberBall>();
    int outcome = Nothing;
    for (Vector2Int& mop : mops)
      for (; std::ranges::count(before, mop + step) == 0; mop += step) {
        if (ball && ball->ElementCordinate == mop + step) {
          outcome |= Kicks;
          break;
        }
        const auto next = Rules().LevelController->GetElement(mop + step);
        const auto floor = Cast<Rur3EGridElementFloor>(next);
        const auto obstacle = Cast<Rur3EGridElementObstacle>(next);
        if (floor && !floor->IsClean()) outcome |= Cleans;
        if (obstacle && obstacle->FailAfterInteract) outcome |= Spills;
        // Whatever is neither floor nor a player position stops the mop on the cell before it.
        // This comes last so that an obstacle in the way still counts as a spill.
        if (!floor && !Cast<Rur3EGridElementPlayerPosition>(next)) break;
      }
    return outcome;
  }

  // The first step of the shortest way to a slide that ends as wanted.
  static std::optional<Vector2Int> Search(const Cells& start, bool maySpill,
                                          const std::function<bool(const Cells&, int outcome)>& isWanted) {
    // Positions that were met already are not searched again; without this the search could go
    // round in circles.
    std::set<Cells> seen{start};
    for (std::deque<std::pair<Cells, Vector2Int>> open{{start, {}}}; !open.empty(); open.pop_front())
      for (const Vector2Int step : {Vector2Int(-1, 0), {0, 1}, {1, 0}, {0, -1}}) {
        // Copied, because `Imagine` moves the mops in place and the same entry serves all four
        // steps.
        auto [mops, first] = open.front();
        if (first == Vector2Int()) first = step;
        const int outcome = Imagine(mops, step);
        if ((outcome & Spills) && !maySpill) continue;
        if (isWanted(mops, outcome)) return first;
        if (seen.insert(mops).second) open.emplace_back(mops, first);
      }
    return {};
  }

  static std::optional<Vector2Int> FirstStepTo(Outcome goal) {
    Cells start;
    for (const auto& mop : FindAllInScenes<Rur3EGridElementPlayer>()) start.push_back(mop->ElementCordinate);
    const auto isStart = [&](const Cells& mops, int) { return mops == start; };
    // Prefers a slide after which the mops can get back to where they are now; failing that, any
    // slide that reaches the goal will do.
    const auto withWayBack = Search(start, goal == Spills, [&](const Cells& mops, int outcome) {
      return (outcome & goal) && Search(mops, false, isStart);
    });
    if (withWayBack) return withWayBack;
    return Search(start, goal == Spills, [&](const Cells&, int outcome) { return (outcome & goal) != 0; });
  }

  void PlayFor(Outcome goal) {
    const auto isReady = [](const auto& mop) {
      return mop->CanMove() && mop->GetCurrentPlayerState() == PlayerStateEnum::Idle;
    };
    for (;;) {
      WaitUntil([&] { return std::ranges::all_of(Rules().PlayerInstances, isReady); });
      Wait(0.3f);
      const auto ball = FindInScenes<Rur3EGridElementRubberBall>();
      WaitUntil([&] { return !ball || ball->GetTransform().GetPosition().y < 0.01f; });
      auto step = FirstStepTo(goal);
      if (!step) step = FirstStepTo(Kicks);
      // `x` runs along the screen's height and `y` along its width: step {-1, 0} drags from 0.3 to
      // 0.44 in height.
      if (step) Drag({0.5f, 0.3f}, {0.5f + 0.25f * step->y, 0.3f - 0.14f * step->x}, 0.15f);
    }
  }

  void Win() override { PlayFor(Cleans); }
  void Lose() override { PlayFor(Spills); }
};

}  // namespace

PLAYER(Rur3E, Cleaner)
