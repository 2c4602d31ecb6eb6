/*
 * Compares the heap in use after a minute and after an hour of play, with a small swarm copied in
 * every frame and destroyed a tenth of a second later. The copies carry routines, delayed calls,
 * events, physics and tweens, so anything that one of these keeps behind adds up.
 */
#include <malloc.h>

#include "Engine/Animation/Tween.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

class Mayfly : public Component {
 public:
  Ref<Mayfly> Friend;
  SceneEvent OnGone;
  std::vector<int> Days = {1, 2, 3};

  void OnEnabled() override {
    StartRoutine(LiveCRT());
    CallAfter(0.1f, "Leave");
  }
  Routine LiveCRT() {
    while (true) co_await engine::Seconds(0.05);
  }
  // CallAfter finds this by its text, so a new name must be changed there too.
  void Leave() {
    OnGone.Invoke();
    Destroy(&GetObject());
  }
  COMPONENT(Mayfly, Component)
};
DESCRIBE(Mayfly, FIELDS(Friend, OnGone), OPERATIONS(Leave))

struct EnduranceTest : Play {};

// One hour of a game in which something is born and dies every frame.
TEST_F(EnduranceTest, MemoryAfterAnHourIsAsAfterAMinute) {
  Open(R"(
Swarm:
  active: false
  components: { Mayfly: { Friend: Second, OnGone: { target: Second, call: SetActive, with: false } } }
  children: { Second: { components: { Mayfly: { Friend: Swarm }, Rigidbody: {}, SphereCollider: {} } } }
)");
  const Ref<SceneObject> original = GetActiveScene()->GetRoots().front();
  const auto play = [&](int seconds) {
    for (int i = 0; i < seconds * 60; ++i) {
      const Ref<SceneObject> copy = Copy(original, Vector3(static_cast<float>(i % 50), 0, 0), Quaternion::Identity);
      copy->SetActive(true);
      // The tween is meant to last longer than its object, so it must cope with losing it.
      MoveTo(&copy->GetTransform(), Vector3::One, 0.5f);
      World::Get().Frame(1 / 60.0f);
    }
    return mallinfo2().uordblks;
  };
  // Lets pools and buffers grow to their usual size before the first measurement.
  play(60);
  const std::size_t afterAMinute = play(1);
#if defined(__SANITIZE_ADDRESS__)
  constexpr int kSeconds = 120;  // the sanitizer looks for what is lost by itself
#else
  constexpr int kSeconds = 3600;
#endif
  const std::size_t afterAnHour = play(kSeconds);
  // An hour makes 216000 copies, so this allowance is little more than one byte for each.
  EXPECT_LT(afterAnHour, afterAMinute + 256 * 1024);
}

}  // namespace
