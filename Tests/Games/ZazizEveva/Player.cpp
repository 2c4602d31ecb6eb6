/*
 * Wins by shooting the nearest pane ahead over and over. Win picks a pane, turns the way to it
 * into a finger offset with DragFor, and follows it frame by frame until IsClear finds no obstacle
 * between. Lifting the finger fires, and a pause comes before the next pick.
 */
#include "Tests/Games/Player.h"

#include "Games/ZazizEveva/ZazizEvevaPieces.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Keeps the cannon on the nearest glass, and lets go when nothing is in the way.
struct GunnerPlayer : Player {
  GunnerPlayer() { PortraitShare = 0.535f; }

  static Ref<ZazizEvevaFiringController> Cannon() { return FindInScenes<ZazizEvevaFiringController>(); }
  static Vector3 WayTo(const Component& glass) {
    return glass.GetTransform().GetPosition() - Cannon()->AimingPlatform->GetPosition();
  }
  static bool IsClear(const Vector3& way) {
    return !Physics::SphereCast({Cannon()->AimingPlatform->GetPosition(), way}, 0.5f, way.Length(),
                                LayerMask::Only(Layers::Find("Obstacle")), Triggers::Ignore);
  }
  static Vector2 DragFor(const Vector3& way) {
    const float seconds = way.Length() / Cannon()->FiringStrength;
    // The flight time is the straight distance over the firing strength. A negative gravity
    // modifier makes the drop positive, which raises the aim to make up for the fall.
    const float drop = -0.01f * ZazizEvevaCore::Instance->CustomGravityModifier * seconds * seconds;
    const float yaw = std::atan2(way.x, way.z), pitch = std::atan2(way.y + drop, std::hypot(way.x, way.z));
    return Vector2(yaw, pitch * Cannon()->MainCamera->GetAspect()) * (Degrees / Cannon()->PercentageOfAimingSpeed);
  }

  void Win() override {
    for (Wait(0.4f);; Frame()) {
      const auto glass = LeastOf(
          FindAllInScenes<ZazizEvevaBreakable>(),
          [](ZazizEvevaBreakable& each) {
            // A pane at most 2 units ahead, or one whose collider is off, counts as infinitely far
            // and is not picked.
            return each.Collider->IsEnabled() && WayTo(each).z > 2 ? WayTo(each).z : Infinity;
          },
          17);
      if (!glass) continue;
      Down();
      Frame();
      MoveTo(kThumb + DragFor(WayTo(*glass)), 0.25f);
      do {
        // The aim is worked out again each frame, since the way to the pane can change while an
        // obstacle blocks it.
        Down(kThumb + DragFor(WayTo(*glass)));
        Frame();
      } while (!IsClear(WayTo(*glass)));
      Up();
      Wait(0.55f);
    }
  }
};

}  // namespace

PLAYER(ZazizEveva, GunnerPlayer)
