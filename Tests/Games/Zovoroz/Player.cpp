/*
 * Flies a helicopter by touch: Win takes off, visits the arrows of the route in order, stops over
 * the goal and descends, while Lose keeps drifting to the left. Face and FlyTo measure the way to
 * a point again on each pass and so correct themselves. Stick and yaw buttons share one finger,
 * which is why LetGo comes between them.
 */
#include "Tests/Games/Player.h"

#include "Games/Zovoroz/ChopperHelicopter.h"

using namespace engine;

namespace {

// Follows the arrows: with the pad in the second level, else with the cockpit's stick.
struct Pilot : Player {
  Pilot() {
    PortraitLevel = 1;
    PortraitShare = 0.55f;
  }

  static ChopperHelicopterMover& Helicopter() { return *FindInScenes<ChopperHelicopterMover>(); }
  static Vector3 Velocity() { return Helicopter().Find<Rigidbody>()->GetVelocity(); }
  static Vector3 WayTo(const Vector3& point) {
    return ChopperHelicopterMover::MaskVector(point - Helicopter().GetTransform().GetPosition());
  }
  // The angle from the nose to the way, positive to the right: with the nose at 0, a way along x
  // gives 90.
  static float BearingOf(const Vector3& way) {
    return DeltaAngle(Helicopter().GetTransform().GetEuler().y, std::atan2(way.x, way.z) * Degrees);
  }
  static Vector2 PlaceOf(const std::string& name) { return OnScreen(*FindObject(name)); }

  void Deflect(const Vector2& stick) {
    const Vector2 rest = PlaceOf(FindObject("Pad") ? "Pad" : "Stick");
    // The first call only sets the finger down at rest; the deflection begins with the next, so
    // the stick is taken hold of at its middle.
    Down(IsDown() ? rest + stick * 0.1f : rest);
    Frame();
  }
  void LetGo() {
    Up();
    Wait(0.1f);
  }

  void TakeOff() {
    Wait(0.3f);
    // The button that switches controls is tapped only if it can be touched, otherwise the wanted
    // control is already in use.
    if (const char* other = Level() == 2 ? "Use Pad" : "Use Stick"; FindTouchable(other)) TapButton(other);
    while (Helicopter().GetCurrentZoneTrigger()) Deflect({0, 1});
  }

  void Face(const Vector3& point) {
    LetGo();
    const float side = Sign(BearingOf(WayTo(point)));
    Down(PlaceOf(side > 0 ? "Yaw Right" : "Yaw Left"));
    // The side is fixed before the turn, so overshooting ends the wait too: turning right, a
    // bearing of -5 is also below 3.
    WaitUntil([&] { return BearingOf(WayTo(point)) * side < 3; });
    LetGo();
  }

  void FlyTo(const Vector3& point, float within) {
    if (std::abs(BearingOf(WayTo(point))) > 60) Face(point);
    while (WayTo(point).Length() > within) {
      // Pushes towards the velocity that is still missing, which also cancels drift. Facing and
      // wanting (0, 14) while moving at (4, 10), it lacks (-4, 4) and pushes 45 degrees to the
      // left.
      const float bearing = BearingOf(WayTo(point).Normalized() * 14 - Velocity()) * Radians;
      Deflect({std::sin(bearing), std::cos(bearing)});
    }
  }

  void Win() override {
    TakeOff();
    for (const auto& arrow : FindObject("Route")->GetTransform().GetChildren()) FlyTo(arrow->GetPosition(), 1.5f);
    FlyTo(FindObject("Goal")->GetTransform().GetPosition(), 2.6f);
    LetGo();
    Wait(0.7f);
    for (;;) Deflect({0, -1});
  }

  void Lose() override {
    TakeOff();
    for (;;) Deflect({-1, 0});
  }
};

}  // namespace

PLAYER(Zovoroz, Pilot)
