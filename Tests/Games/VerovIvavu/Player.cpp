/*
 * Plays a shooting stall whose levels are aimed in one of three ways. Win waits until a shot is
 * ready, takes the highest target and looks which input manager is running: sliders are stopped by
 * two taps, a press goes straight to the target, and otherwise the shot is slung. Lose keeps
 * tapping one spot near the left edge.
 */
#include "Tests/Games/Player.h"

#include "Engine/Platform/Screen.h"
#include "Games/VerovIvavu/VerovIvavuFiringManager.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Shoots at one target after the other, from the top, in whichever way the level is aimed.
struct FairgoerPlayer : Player {
  FairgoerPlayer() {
    MeantErrors = {"On fire"};
    LevelToLose = 2;
    PortraitLevel = 3;
    PortraitShare = 0.5f;
  }

  static Ref<VerovIvavuFiringManager> Stall() { return FindInScenes<VerovIvavuFiringManager>(); }

  void Sling(const Vector3& target) {
    const VerovIvavuFiringManager& stall = *Stall();
    const float speed = stall.BulletTemplate->Find<Projectile>()->Speed;
    const Quaternion shot =
        Projectile::GetRotationToFireAtPosition(stall.BulletRootTransform->GetPosition(), target, speed, 1, true);
    // Takes the initial rotation out again, because the pull is counted from there and not from
    // straight ahead.
    const Vector3 way = Quaternion::Euler(-stall.InitialTrajectoryRotation) * shot * Vector3::Forward;
    // Sideways and upward angles as shares of the greatest rotation, still in radians until
    // Degrees converts them below. With a limit of 30, an angle of 15 degrees comes to 0.5.
    const Vector2 pull(std::atan2(way.x, way.z) / stall.MaxRotation.y, std::asin(way.y) / stall.MaxRotation.x);
    Down();
    Frame();
    // The pull goes against the shot. Half the rotation with an offset limit of 0.4 moves the
    // thumb by 0.5 * 0.4 / 2 = 0.1.
    MoveTo(kThumb - pull * (Degrees * stall.MaxScreenPercentageForInputOffset / 2), 0.8f);
    Wait(0.4f);
    Up();
  }

  void StopSliders(const Vector3& target) {
    const Transform& crosshair = *Stall()->InputManagerDoubleAxisAim->TargetTransform;
    // The crosshair is in pixels and OnScreen gives shares of the screen. It moves in leaps from
    // frame to frame, hence the margin of 8.
    WaitUntil([&] { return std::abs(crosshair.GetPosition().x - OnScreen(target).x * Screen::Width) < 8; });
    Tap();
    WaitUntil([&] { return std::abs(crosshair.GetPosition().y - OnScreen(target).y * Screen::Height) < 8; });
    Tap();
  }

  void Win() override {
    for (Wait(1);; Wait(2)) {
      WaitUntil([] { return Stall()->CanFire; });
      // The height is negated, so the least is the highest.
      const auto highest = LeastOf(Stall()->TargetManager->TargetList,
                                   [](VerovIvavuTarget& each) { return -each.GetTransform().GetPosition().y; });
      const Vector3 target = highest->Find<Collider>()->GetBounds().Center;
      if (Stall()->InputManagerDoubleAxisAim->IsRunning()) {
        StopSliders(target);
      } else if (Stall()->InputManagerPressDown->IsRunning()) {
        Tap(OnScreen(target));
      } else {
        Sling(target);
      }
    }
  }

  void Lose() override {
    for (;; Wait(0.4f)) Tap({0.05f, 0.8f});
  }
};

}  // namespace

PLAYER(VerovIvavu, FairgoerPlayer)
