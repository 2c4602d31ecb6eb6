/*
 * Plays the bomb desk with one finger. Win and Lose share CutWires, which first opens what faces
 * the player and then cuts either the listed wires or the others. Each job goes through Use, which
 * mounts the tool, brings its tip to the part and pushes the stick. Lifting the finger hands the
 * stick to the next joint, so the order of LetGo and Choose decides what moves.
 */
#include "Tests/Games/Player.h"

#include "Games/DodeZozozaRaved/DodeZozozaRavedDesk.h"

using namespace engine;

namespace {

// Deals with whatever faces it on the bomb: screws first, then knobs, then wires.
struct SapperPlayer : Player {
  // The values are compared with the robot's joint index, so their order must stay the same as the
  // robot's.
  enum Joint { Arm, Wrist, Tool };

  SapperPlayer() { PortraitLevel = 2, PortraitShare = 0.93f; }

  static DodeZozozaRavedRobotController& Robot() { return *FindInScenes<DodeZozozaRavedRobotController>(); }
  static Vector3 PlaceOf(const std::string& name) { return FindObject(name)->GetTransform().GetPosition(); }
  // A cosine above 0.99 allows a turn of about 8 degrees, so parts on a bomb that is still turning
  // are passed over.
  static bool IsInFront(const Component& part) { return part.GetTransform().GetForward().z > 0.99f; }
  void WaitForArm() {
    WaitUntil([] { return Robot().GetCurrentState() == DodeZozozaRavedRobotController::StateType::Arm; });
  }
  void LetGo() {
    Up();
    Wait(0.15f);
  }
  void Choose(Joint joint) {
    while (Robot().GetCurrentlyControlledJointIndex() != joint) Tap(), Wait(0.1f);
  }
  void Mount(const std::string& tool) {
    if (FindObject(tool)) return;
    Tap(OnScreen(PlaceOf(tool + " Button")));
    WaitForArm();
  }

  // For a joint that turns as far as the stick moves; `length` is from there to the tip.
  void Swing(const Vector3& goal, float length, float degrees) {
    Vector2 stick;
    for (int frame = 0; frame < 25; ++frame, Frame()) {
      Push(stick);
      // The gap divided by the length is an angle, which is turned into a share of the joint's
      // range. The stick takes 15% of it each frame and keeps the sum, so the gap shrinks
      // smoothly.
      stick += Vector2(goal - PlaceOf("Tip")) * (0.15f * Degrees / length / degrees);
    }
  }
  void Stretch(const Vector3& goal) {
    for (int frame = 0; frame < 110; ++frame, Frame()) {
      const Vector2 way(goal - PlaceOf("Tip"));
      // The first three frames always push, even if the tip is already there.
      if (frame > 2 && way.Length() < 0.03f) break;
      Push(way * 4);
    }
  }
  // The arm goes as far as it can, and the wrist does the rest.
  void Reach(const Vector3& goal) {
    do {
      Choose(Arm);
      if (FindObject("Boom")) {
        Swing(goal, 2.2f, 30);
      } else {
        Stretch(goal);
      }
      // Lifting passes control from the arm to the wrist, which is why the next Swing needs no
      // Choose.
      LetGo();
      Swing(goal, 0.9f, 35);
      LetGo();
    } while (Vector2(goal - PlaceOf("Tip")).Length() > 0.08f);
  }
  void Use(const std::string& tool, const Component& part, float seconds) {
    Mount(tool);
    Reach(part.GetTransform().GetPosition());
    for (float t = 0; t < seconds; t += Time::Step, Frame()) Push({0, t * 4});
    LetGo();
  }

  bool OpenSomething() {
    for (const auto& screw : FindAllInScenes<DodeZozozaRavedBombScrewController>())
      if (!screw->IsUnscrewed() && IsInFront(*screw)) return Use("Driver", *screw, 1.3f), true;
    // Knobs are looked at only when no screw in front is left.
    for (const auto& pole : FindAllInScenes<DodeZozozaRavedBombPoleController>())
      if (pole->HasTurnsLeft() && IsInFront(*pole)) return Use("Gripper", *pole, 1.2f), Wait(1), true;
    return false;
  }
  void CutWires(bool listed) {
    WaitForArm();
    const auto bomb = FindInScenes<DodeZozozaRavedBombController>();
    for (;; Frame()) {
      // After each opened part the search starts afresh, as other parts may face the player by
      // then.
      if (OpenSomething()) continue;
      for (const auto& wire : FindAllInScenes<DodeZozozaRavedWireController>())
        if (wire->IsActive() && !wire->IsCut() && (std::ranges::count(bomb->GetWiresToCut(), wire) > 0) == listed)
          Use("Cutter", *wire, 0.5f);
    }
  }

  void Win() override { CutWires(true); }
  void Lose() override { CutWires(false); }
};

}  // namespace

PLAYER(DodeZozozaRaved, SapperPlayer)
