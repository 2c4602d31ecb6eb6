/*
 * Plays a level by steering one racer with the on-screen stick. In each frame Win looks up the
 * racers, asks ChooseGoal for the next place to head for, bends that way off from fatter rivals
 * and turns it into a finger position. The loop has no exit of its own, so it runs until a call
 * inside it ends the play.
 */
#include "Tests/Games/Player.h"

#include "Games/DadazUredideDeda/DadazUredideDedaMainController.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

using Racer = DadazUredideDedaCharacterController;

Vector3 PlaceOf(const Component& thing) { return ProjectOnPlane(thing.GetTransform().GetPosition(), Vector3::Up); }

// What its standing walls ask for, together.
float PriceOf(const DadazUredideDedaBridge& bridge) {
  float price = 0;
  // Broken walls leave empty references behind, which cost nothing.
  for (const Ref<DadazUredideDedaWall>& wall : bridge.Walls)
    if (wall && !wall->IsDone()) price += wall->RequiredFat;
  return price;
}

// The courses run along z.
Vector3 ChooseGoal(const Racer& me, const DadazUredideDedaLevel& level) {
  const Vector3 here = PlaceOf(me);
  for (const Ref<DadazUredideDedaPlatform>& platform : level.Platforms) {
    const DadazUredideDedaBridge& bridge = *platform->Bridges[0];
    const Vector3 start = PlaceOf(*bridge.Start);
    if (here.z > PlaceOf(*bridge.End).z + 0.5f) continue;
    const auto food =
        LeastOf(platform->FindAllInChildren<DadazUredideDedaFatPickup>(), [&](const DadazUredideDedaFatPickup& pickup) {
          return pickup.Team <= 0 ? Distance(PlaceOf(pickup), here) : Infinity;
        });
    if (me.GetCurrentFatAmount() < PriceOf(bridge) && food)
      return here.z > start.z + 0.3f ? start - Vector3::Forward : PlaceOf(*food);
    // Off the lane, it first heads for a point one unit before the bridge, so as to enter it from
    // the front. In the lane or already on the bridge, it aims 2 ahead on the bridge's middle
    // line.
    const bool isInLane = std::abs(here.x - start.x) < 0.6f || here.z > start.z + 0.3f;
    return isInLane ? Vector3(start.x, 0, here.z + 2) : start - Vector3::Forward;
  }
  return PlaceOf(*level.Goal);
}

// Eats enough for a whole bridge, then crosses it, and shuns those who are fatter.
struct BellyPlayer : Player {
  BellyPlayer() { PortraitShare = 0.5f; }

  void Win() override {
    const DadazUredideDedaLevel& level = *FindInScenes<DadazUredideDedaLevel>();
    const Transform& view = *FindInScenes<DadazUredideDedaCameraController>()->CameraFollowRoot;
    for (;; Frame()) {
      // Looked up anew in each frame, as a racer who falls comes back as a new object.
      const std::vector<Ref<Racer>> racers = FindAllInScenes<Racer>();
      const Ref<Racer> me = LeastOf(
          racers, [](const Racer& racer) { return racer.Team; }, 1);
      if (!me) continue;
      Vector3 way = (ChooseGoal(*me, level) - PlaceOf(*me)).Normalized();
      for (const Ref<Racer>& other : racers) {
        // The push grows from 0 at a distance of 3 to 2 at 1.2. Halfway, at 2.1, it is 1 and
        // weighs as much as the goal.
        const Vector3 away = PlaceOf(*me) - PlaceOf(*other);
        if (other->GetCurrentFatAmount() > me->GetCurrentFatAmount())
          way += away.Normalized() * 2 * InverseLerp(3, 1.2f, away.Length());
      }
      constexpr Vector2 kBase{0.5f, 0.13f};  // low, so that the stick hides nobody
      const Vector2 stick = Vector2(Dot(way, view.GetRight()), Dot(way, view.GetForward())).Normalized();
      Down(IsDown() ? kBase + Vector2(stick.x / 720, stick.y / 1280) * 130 : kBase);
    }
  }
};

}  // namespace

PLAYER(DadazUredideDeda, BellyPlayer)
