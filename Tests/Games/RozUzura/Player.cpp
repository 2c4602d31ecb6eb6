/*
 * Plays a level with one finger on a console of a wheel, two levers and a toggle. Win takes the
 * level's trips from a table and for each one drives to the car, works the levers stage by stage
 * and drives to the goal. DriveTo and Pull end with the finger still down; Reach lifts it before
 * it looks for the next control.
 */
#include "Tests/Games/Player.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Games/RozUzura/RozUzuraMainController.h"

using namespace engine;

namespace {

using Route = std::vector<Vector2>;  // x and z of the corners to pass
struct Trip {
  Route there, back;
};
// One entry per level, then round again: level 4 gives (4 - 1) % 3 = 0, the first. An empty route
// heads straight for the goal.
const std::vector<Trip> kTrips[] = {
    {{{}, {{-4, 21}}}},
    {{{{8, 10}}, {{7, 28}, {0, 30}, {-7, 27}, {-8, 13}}}, {{{-8, 10}}, {{-7, 29}, {0, 30}, {8, 26}, {8, 13}}}},
    {{{{10, 9}}, {{5, 22}, {-9, 21}, {-10, 10}}},
     {{{-10, 9}}, {{-9, 41}, {0, 46}, {8, 42}, {8, 25}, {11, 10}}},
     {{{8, 3}, {10, 13}, {9, 27}}, {{6, 45}, {-6, 45}, {-9, 38}, {-11, 10}}}}};

// Drives round the obstacles to the next bay, swings the crane out and back, and drives home.
struct TowDriver : Player {
  TowDriver() { Lasting = {"Console", "Instructions"}, PortraitLevel = 2, PortraitShare = 0.245f; }

  static RozUzuraConsoleController& Console() { return *FindInScenes<RozUzuraConsoleController>(); }
  static RozUzuraTruckController& Truck() { return *FindInScenes<RozUzuraTruckController>(); }

  // Waits for the console to be active and upright, then gives the control's place as a share of
  // the screen.
  Vector2 Reach(const Component& control) {
    Up();
    WaitUntil([&] { return control.GetObject().IsActive() && Console().ConsoleTransform->GetUp().y > 0.9999f; });
    Wait(0.1f);
    const Vector3 pixel = control.FindInParents<Camera>()->WorldToScreen(control.GetTransform().GetPosition());
    return {pixel.x / Screen::Width, pixel.y / Screen::Height};
  }

  void DriveTo(const Ref<Component>& goal, const Route& route) {
    const Vector2 hub = Reach(*Console().SteeringWheel);
    auto next = route.begin();
    for (float angle = 0; goal && goal->GetObject().IsActive(); Frame()) {
      // Width / Height keeps the circle round in pixels: on 1080 x 1920 the radius is 0.15 * 1080
      // = 162 across and about 0.084 * 1920 = 162 up.
      Down(hub +
           Vector2(std::sin(angle * Radians), std::cos(angle * Radians) * Screen::Width / Screen::Height) * 0.15f);
      const Vector3 way = Truck().GetTransform().ToLocalPoint(next == route.end() ? goal->GetTransform().GetPosition()
                                                                                  : Vector3(next->x, 0, next->y));
      if (next != route.end() && way.Length() < 3) ++next;
      // Turns the wheel by three times the bearing, at most 90 degrees, and by 8 a frame: a goal
      // 10 degrees to the right asks for 30, reached in four frames.
      angle = MoveTowards(angle, Clamp(3 * std::atan2(way.x, way.z) * Degrees, -90.f, 90.f), 8);
    }
  }

  void Pull(const RozUzura3DUiJoystick& lever, float sign, const std::function<bool()>& isDone) {
    if (isDone()) return;
    const Vector2 knob = Reach(lever);
    Down(knob);
    Frame();
    MoveTo(knob + Vector2(lever.Map.x * 0.17f, lever.Map.y * 0.1f) * sign, 0.15f);
    WaitUntil(isDone);
  }

  void Win() override {
    RozUzuraArmController& arm = *Truck().ArmController;
    // Folds the angle into -180 to 180, so that 350 counts as -10.
    const auto swing = [&] { return DeltaAngle(0, arm.LowerJoint->GetLocalEuler().y); };
    for (const Trip& trip : kTrips[(Level() - 1) % std::size(kTrips)]) {
      const auto car = FindInScenes<RozUzuraParkedCar>();
      DriveTo(car->Indicator, trip.there);
      Wait(0.6f);
      const float side = Sign(Truck().GetTransform().ToLocalPoint(car->GetTransform().GetPosition()).x);
      Pull(*Console().HorizontalJoystick, side, [&] { return std::abs(swing()) > 88; });
      Pull(*Console().VerticalJoystick, 1, [&] { return !arm.DoGrabWithArm; });
      // Losing the car ends this pull too, and the next one then returns at once.
      Pull(*Console().HorizontalJoystick, -side, [&] { return !arm.GetGrabbedObject() || std::abs(swing()) < 3; });
      Pull(*Console().VerticalJoystick, -1, [&] { return !arm.GetGrabbedObject(); });
      DriveTo(FindInScenes<RozUzuraGoal>(), trip.back);
      Wait(0.1f);
    }
  }

  // To and fro between the two ends of the lot, at full speed.
  void Lose() override {
    for (;; Tap(Reach(*Console().ReverseToggle))) Hold(Reach(*Console().SteeringWheel) + Vector2(0, 0.08f), 6);
  }
};

}  // namespace

PLAYER(RozUzura, TowDriver)
