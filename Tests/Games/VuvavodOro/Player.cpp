/*
 * Walks a fixed route for each level and interrupts it for guards. Every step is tested against
 * their view, here and a little ahead: if either point is seen, the finger lifts, otherwise it
 * pushes on. At a stop with a deed, taps hide the creature or set off a blast. Losing skips all
 * this care and runs straight at a guard.
 */
#include "Tests/Games/Player.h"

#include "Games/VuvavodOro/VuvavodOroLevelPieces.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Knows the way through each hall. Melts when it would be seen, and pounces on guards that turn their back.
struct SneakPlayer : Player {
  // Pass walks on without a tap. Duck taps, waits 1 second and taps again to come out. Blast taps
  // once and waits 1.9 seconds for the explosion.
  enum Deed { Pass, Duck, Blast };
  struct Stop {
    float x, z;
    Deed deed = Pass;
  };

  SneakPlayer() {
    Buttons.push_back("RetryBtn");
    PortraitLevel = 1;  // later ones have the banner
    PortraitShare = 0.345f;
  }

  static std::vector<Stop> Route() {
    switch (Level()) {
      case 1:
        return {{0, 8}, {2.5f, 13}, {2.5f, 16}, {0, 24}, {-2.5f, 27}, {-2.5f, 30}, {-2.2f, 33, Duck}, {0, 41}, {0, 48}};
      case 2:
        return {{-2, 6, Duck}, {-2.5f, 13}, {-2.5f, 16}, {-1, 21.9f, Blast}, {0, 28}, {0, 31}, {0, 41}, {0, 48}};
      case 3:
        return {{0, 10}, {2.6f, 13}, {2.6f, 15.8f, Blast}, {-2.5f, 15}, {-2.5f, 20}, {0, 30, Duck}, {0, 41}, {0, 48}};
      // Levels beyond 3 share this route.
      default:
        return {{2.8f, 3}, {2.8f, 13}, {2.8f, 16}, {0, 26}, {0, 29}, {1, 35.9f, Blast}, {0, 42}, {0, 48}};
    }
  }

  static Ref<VuvavodOroPlayerController> Creature() { return FindInScenes<VuvavodOroPlayerController>(); }
  static Vector3 Here() { return Creature()->GetTransform().GetPosition(); }
  static float Bearing(const VuvavodOroEnemy& guard, const Vector3& point) {
    return Angle(guard.GetTransform().GetForward(), point - guard.GetTransform().GetPosition());
  }
  // A wary guard counts from any side within 4.3. Others see 50 degrees to either side of their
  // front, or 100 when closer than 1.8: a point at 90 degrees is seen from 1.5 away, but not from
  // 3.
  static bool IsWatched(const Vector3& point) {
    return std::ranges::any_of(FindAllInScenes<VuvavodOroEnemy>(), [&](const auto& guard) {
      const float distance = Distance(guard->GetTransform().GetPosition(), point);
      const bool isWary = guard->IsChasing() || guard->GetCurrentState() == VuvavodOroEnemy::StateType::LookingAround;
      return distance < 4.3f && (isWary || Bearing(*guard, point) < (distance < 1.8f ? 100 : 50));
    });
  }

  void Head(const Vector3& point) {
    const Vector3 way = (point - Here()).Normalized();
    Push({way.x, way.z});
  }

  void Sneak(const Vector3& goal) {
    for (; Distance(Here(), goal) > 0.2f; Frame()) {
      const auto prey = NearestOf(FindAllInScenes<VuvavodOroEnemy>(), Here(), 3);
      // A guard within 3 whose front is turned more than 125 degrees away becomes the target; as
      // soon as he turns or is gone, the goal takes over again.
      const Vector3 next = prey && Bearing(*prey, Here()) > 125 ? prey->GetTransform().GetPosition() : goal;
      // Looking 0.6 ahead stops the creature before it enters a guard's view, not after.
      if (IsWatched(Here()) || IsWatched(MoveTowards(Here(), next, 0.6f))) {
        Up();
        Wait(0.3f);
      } else {
        Head(next);
        Wait(0.03f);
      }
    }
  }

  void Win() override {
    for (const Stop& stop : Route()) {
      Sneak({stop.x, 0, stop.z});
      if (stop.deed == Pass) continue;
      Tap();
      Wait(stop.deed == Duck ? 1 : 1.9f);
      if (stop.deed == Duck) Tap();
      Wait(0.3f);
    }
  }

  // Walks around the first guard, and into his arms.
  void Lose() override {
    for (const Vector3 point : {Vector3(1.7f, 0, 4), Vector3(1.7f, 0, 8), Vector3(0, 0, 9)})
      for (; Distance(Here(), point) > 0.2f; Frame()) Head(point);
    // The nearest guard is looked up anew in each frame, so the chase follows him as he moves.
    for (;; Frame()) Head(NearestOf(FindAllInScenes<VuvavodOroEnemy>(), Here())->GetTransform().GetPosition());
  }
};

}  // namespace

PLAYER(VuvavodOro, SneakPlayer)
