#include "Tests/Games/Player.h"

#include "Games/DavezedovUzude/DavezedovUzudeCore.h"
#include "Games/DavezedovUzude/DavezedovUzudeTrack.h"

using namespace engine;

namespace {

// Runs from one waiting group to the next, and draws each slingshot far.
struct Herder : Player {
  Herder() {
    LevelToLose = 2;  // the first has no shot that falls short
    PortraitLevel = 3;
    PortraitShare = 0.305f;
  }

  void Win() override {
    const auto& crowd = *FindInScenes<DavezedovUzudeCrowdControll>();
    for (;; Frame()) {
      if (crowd.CanAim()) Sling(-0.14f);
      const Vector3 place = crowd.GetTransform().GetPosition();
      if (place.y > 0 || std::abs(GetPlace().x - 0.5f) > 0.48f) {  // in the air, or at the screen's edge
        Up();
        Frame();
      }
      const auto next = LeastOf(FindAllInScenes<DavezedovUzudePickUpPoint>(), [&](const auto& point) {
        const float ahead = point.GetTransform().GetPosition().z - place.z;
        return ahead > 0 ? ahead : Infinity;
      });
      Steer(((next ? next->GetTransform().GetPosition().x : 0) - place.x) * 0.1f, 10);
    }
  }

  void Lose() override {
    WaitUntil([] { return FindInScenes<DavezedovUzudeCrowdControll>()->CanAim(); });
    Sling(-0.02f);
    for (;;) Frame();
  }

  void Sling(float pull) {
    Up();
    Wait(0.3f);
    Down({0.5f, 0.4f});
    Frame();
    MoveTo({0.5f, 0.4f + pull}, 0.7f);
    Wait(0.6f);
    Up();
    Wait(0.3f);
  }
};

}  // namespace

PLAYER(DavezedovUzude, Herder)
