/*
 * Plays by sliding the finger in small steps until the piece under control points the right way.
 * Roll follows the piece the rules name as current and waits a moment whenever it changes. Win
 * turns a chute before tipping it, while Lose runs the same loop with the turn left at 0, so the
 * chutes are tipped wherever they point.
 */
#include "Tests/Games/Player.h"

#include "Games/RirIrov/RirIrovMainController.h"

using namespace engine;

namespace {

// Points each chute at the next one, and only then tips it.
struct EggRoller : Player {
  EggRoller() {
    PortraitLevel = 3;
    PortraitShare = 0.52f;
  }

  void Roll(bool aims) {
    const auto rules = FindInScenes<RirIrovMainController>();
    const auto& pieces = rules->AllControllableObjectsList;
    for (Ref<RirIrovControllableObject> held;; Frame()) {
      if (held != rules->CurrentControllableObject) {
        held = rules->CurrentControllableObject;
        Up();
        Wait(0.6f);  // a person has to look first
      }
      if (!held) continue;
      // The list gives the order of the egg's way. After the last piece the aim is the bowl.
      const auto next = std::ranges::find(pieces, held) + 1;
      const Transform& chute = held->GetTransform();
      const Vector3 aim = next != pieces.end() ? (*next)->GetTransform().GetPosition()
                                               : FindObject("Bowl")->GetTransform().GetPosition();
      const Vector3 way = aim - chute.GetPosition();
      // The yaw is measured from z toward x, so a target equally far along both is at 45 degrees.
      // DeltaAngle takes the shorter way round.
      const float turn = aims ? DeltaAngle(chute.GetEuler().y, std::atan2(way.x, way.z) * Degrees) : 0;
      const auto track = Cast<RirIrovTrack>(held);
      // Within three degrees counts as aimed. Without aiming the turn is 0, so this part of the
      // condition holds at once.
      const bool tips = std::abs(turn) < 3 && !track->UseCurve && track->UseUpDown;
      const float tip = tips ? DeltaAngle(chute.GetEuler().x, 13) : 0;
      // Five degrees give a slide of 0.005, and from eight degrees on it stays at 0.008, so the
      // chute slows as it comes close.
      Slide(ClampLength(Vector2(turn, tip) * 0.001f, 0.008f));
    }
  }

  void Win() override { Roll(true); }
  void Lose() override { Roll(false); }
};

}  // namespace

PLAYER(RirIrov, EggRoller)
