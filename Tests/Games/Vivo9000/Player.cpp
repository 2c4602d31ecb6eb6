/*
 * Steers a fighter who runs by himself. Each frame picks a goal, which is a boss in the top form
 * and otherwise a power-up, then compares detours around the straight way to it and turns towards
 * the cheapest. Losing works the other way round: he is steered at enemies he cannot beat. Both
 * loops run on without an exit of their own.
 */
#include "Tests/Games/Player.h"

#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Obstacles.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Runs for power, round whatever would hurt, and in the top form at the bosses.
struct FighterPlayer : Player {
  FighterPlayer() {
    PortraitLevel = 1;
    PortraitShare = 0.495f;
  }

  struct Danger {
    Vector3 place;
    float reach;
  };

  static Vivo9000Player& Fighter() { return *Vivo9000Player::Instance; }
  static Vector3 WayTo(const Component& thing) { return thing.GetTransform().GetPosition() - Fighter().GetPosition(); }

  static std::vector<Danger> FindDangers() {
    std::vector<Danger> dangers;
    for (const auto& collider : Physics::OverlapSphere(Fighter().GetPosition(), 7)) {
      const Bounds bounds = collider->GetBounds();
      const Vector3 place(bounds.Center.x, 0, bounds.Center.z);
      const auto enemy = collider->Find<Vivo9000Enemy>();
      // Enemies of a lower level are left out, as he can run through them; one of equal level is
      // already a danger.
      if (enemy && enemy->IsActive() && enemy->GetLevel() >= Fighter().GetLevel())
        dangers.push_back({place, bounds.Extents.x + 1.5f});
      // In the top form obstacles no longer count, while projectiles still do.
      if (collider->Find<Vivo9000IObstacle>() && Fighter().GetForm() != Vivo9000PlayerForm::Super)
        dangers.push_back({place, bounds.Extents.x + 1});
      if (collider->Find<Vivo9000EnemyProjectile>()) dangers.push_back({place, 1.5f});
    }
    return dangers;
  }

  // What lies ahead is nearer than what he must turn round for.
  static Vector3 FindGoal(bool& isBackingOff) {
    const auto effort = [](const Component& thing) {
      // Turning fully round costs 180 / 40 = 4.5, so something 5 behind him at 9.5 loses to
      // something 9 straight ahead.
      return WayTo(thing).Length() + Angle(Fighter().GetTransform().GetForward(), WayTo(thing)) / 40;
    };
    const auto boss = LeastOf(FindAllInScenes<Vivo9000Enemy>(), [&](const Vivo9000Enemy& enemy) {
      return enemy.IsActive() && enemy.GetEnemyType() == Vivo9000EnemyType::Boss ? effort(enemy) : Infinity;
    });
    if (boss && Fighter().GetForm() == Vivo9000PlayerForm::Super) {
      // The flag lives in Win and carries over between frames. He starts to back off when closer
      // than 4 and goes on until he is 8 away; a single limit would have him waver around it.
      isBackingOff = WayTo(*boss).Length() < (isBackingOff ? 8 : 4);  // for another run at him
      // While backing off, the goal is a point 12 from the middle of the arena, in the direction
      // leading away from the boss. Subtracting his position turns that point into a way to go.
      return isBackingOff ? -WayTo(*boss).Normalized() * 12 - Fighter().GetPosition() : WayTo(*boss);
    }
    const auto power = LeastOf(FindAllInScenes<Vivo9000PowerUp>(),
                               [&](const Vivo9000PowerUp& one) { return one.IsActive() ? effort(one) : Infinity; });
    // With no power-up left he heads for the middle of the arena.
    return power ? WayTo(*power) : -Fighter().GetPosition();
  }

  void TurnBy(float degrees) {
    // Near the edge of the screen the finger has no room left to slide, so it is lifted and this
    // frame turns nothing.
    if (std::abs(GetPlace().x - 0.5f) > 0.42f && IsDown()) return Up();
    // The slide reaches its greatest length, 7 / 180 of the screen, at a wish of 14 degrees.
    Slide({Clamp(degrees * 0.5f, -7, 7) / 180, 0});
  }

  void Win() override {
    for (bool isBackingOff = false;; Frame()) {
      const Vector3 ahead = Fighter().GetTransform().GetForward();
      const float wish = SignedAngle(ahead, FindGoal(isBackingOff), Vector3::Up);
      const std::vector<Danger> dangers = FindDangers();
      float best = wish, leastCost = Infinity;
      for (float detour = -180; detour < 180; detour += 10) {
        const float turn = DeltaAngle(0, wish + detour);
        // A detour of 90 degrees costs 1, as much as one tested point lying a third of a unit
        // inside a danger. The smaller second term prefers, of two equal detours, the one nearer
        // his present heading.
        float cost = std::abs(detour) / 90 + std::abs(turn) / 200;
        for (const float metres : {0.8f, 1.6f, 2.6f}) {
          const Vector3 place = Fighter().GetPosition() + Quaternion::Euler(0, turn, 0) * ahead * metres;
          for (const Danger& danger : dangers) cost += 3 * std::max(0.f, danger.reach - Distance(place, danger.place));
        }
        if (cost < leastCost) best = turn, leastCost = cost;
      }
      TurnBy(best);
    }
  }

  void Lose() override {
    for (;; Frame()) {
      const auto enemy = LeastOf(FindAllInScenes<Vivo9000Enemy>(), [](const Vivo9000Enemy& one) {
        return one.IsActive() && one.GetLevel() >= Fighter().GetLevel() ? WayTo(one).Length() : Infinity;
      });
      // Within 2.5 he is no longer steered and simply runs on into the enemy.
      if (enemy && WayTo(*enemy).Length() > 2.5f)
        TurnBy(SignedAngle(Fighter().GetTransform().GetForward(), WayTo(*enemy), Vector3::Up));
    }
  }
};

}  // namespace

PLAYER(Vivo9000, FighterPlayer)
