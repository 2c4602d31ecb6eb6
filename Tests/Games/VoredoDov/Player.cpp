/*
 * Steers the form by giving each of a row of x positions a danger and heading for the lowest.
 * Danger adds up the pull of gates, the reward for obstacles the present form can break and the
 * threat of the others. Win works this out anew each frame, because obstacles drift and a gate can
 * replace the form.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Games/VoredoDov/VoredoDovForms.h"
#include "Games/VoredoDov/VoredoDovObstacles.h"
#include "Tests/Games/Choosing.h"

using namespace engine;
using namespace VoredoDov;

namespace {

// Goes for gates and for what its form can break, and keeps clear of the rest.
struct FormPlayer : Player {
  FormPlayer() {
    StartsByChance = true;  // the first form is drawn, and each has a speed of its own
    PortraitLevel = 3;
    PortraitShare = 0.256f;
  }

  static bool IsHarmless(const std::string& form, const std::string& tag) {
    if (tag == "Wall") return form != "Spy" && form != "Chair";
    if (tag == "Enemy") return form != "Car" && form != "Rabbit";
    return form == "Elephant";
  }

  static float Danger(const VoredoDovPlayerForm& form, float x) {
    const Vector3 here = form.GetTransform().GetPosition();
    // At least 5, so that the drift below is not divided by zero while the form stands still.
    const float speed = std::max(form.Find<Rigidbody>()->GetVelocity().z, 5.f);
    float danger = 0.05f * std::abs(x - here.x) + 0.02f * std::abs(x), nextGate = Infinity;
    for (const auto& gate : FindAllInScenes<VoredoDovGateTriggerController>()) {
      const Vector3 place = gate->GetTransform().GetPosition();
      if (place.z < here.z || place.z > here.z + 10) continue;
      nextGate = std::min(nextGate, place.z);
      danger += 0.3f * std::abs(x - place.x);
    }
    for (const auto& obstacle : FindAllInScenes<VoredoDovObstacle>()) {
      const Vector3 place = obstacle->GetTransform().GetPosition();
      const float ahead = place.z - here.z;
      if (ahead < -1.8f || ahead > 11 || !obstacle->Find<Collider>()->IsEnabled()) continue;
      // A gate may change the form, so its strength counts just for obstacles before the next one.
      // That is why the gates are gone through first; with none ahead, nextGate stays infinite.
      if (place.z < nextGate && IsHarmless(form.GetObject().Name, obstacle->GetObject().Tag)) {
        danger -= std::abs(x - place.x) < 0.6f ? 0.5f : 0;
        continue;
      }
      const Ref<Rigidbody> body = obstacle->Find<Rigidbody>();
      const float drift = body ? body->GetVelocity().x * std::max(ahead, 0.f) / speed : 0;
      const float gap = std::abs(x - Clamp(place.x + drift, -2.6f, 2.6f));
      const bool isInTheWay = ahead < 3.5f && (place.x - here.x) * (place.x - x) < 0;
      // A gap of 0.3 at 3 m adds 2 * 40 / 4 = 20. If the obstacle also lies between the form and
      // x, 3 is added to the 2, which makes 50.
      danger += (std::max(2.3f - gap, 0.f) + isInTheWay * 3) * 40 / (std::max(ahead, 0.f) + 1);
    }
    return danger;
  }

  void Win() override {
    for (;; Frame()) {
      const Ref<VoredoDovPlayerForm> form = FindInScenes<VoredoDovPlayerForm>();
      // Frame still runs on continue, so the game goes on until there is a form.
      if (!form) continue;
      const float best = CheapestOf(Steps(-2.7f, 2.8f, 0.3f), [&](float x) { return Danger(*form, x); });
      // Within 0.02 of either side of the screen there is hardly room left to drag, so the finger
      // lifts to start afresh.
      if (std::abs(GetPlace().x - 0.5f) > 0.48f && IsDown()) {
        Up();
      } else {
        Steer((best - form->GetTransform().GetPosition().x) * 0.15f, 9);
      }
    }
  }
};

}  // namespace

PLAYER(VoredoDov, FormPlayer)
