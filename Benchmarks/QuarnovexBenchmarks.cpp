// A minute of Quarnovex without drawing: its later levels, one after the other, past all obstacles.

#include <benchmark/benchmark.h>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Scene/World.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

// Times 3600 frames of a sixtieth of a second and keeps the game going by itself. Before each
// frame PlayOn looks at the current state: from a pause it takes the runner's trigger event away
// and enters play, and from a won level it moves on to the state after it.
void PlayOn() {
  const Ref<State> state = GameLogic::Instance->CurrentState;
  if (IsState<GameStatePaused>(state)) {
    const Ref<QuarnovexPlayerController> runner = FindInScenes<QuarnovexPlayerController>();
    Destroy(runner->Find<OnTriggerEnterSceneEvent>());
    GameLogic::Instance->ChangeState<GameStateGameplay>();
    runner->MoveDeltaXLocal(0);
  } else if (IsState<GameStateLevelWon>(state)) {
    GameLogic::Instance->ChangeState<GameStatePostOver>();
  }
}

void QuarnovexMinute(benchmark::State& state) {
  const LogRecord quiet;
  World::Get().Reset();
  Pack::Get().Open("Content/Quarnovex");
  // Set before the scene opens, so that the scene can start from this level.
  StoredSettings::SetInt("PPKey_CurrentLevel", 9);
  World::Get().Open(Pack::Get().GetSceneName(1), Pack::Get().GetScene(1), 1);
  // A second of play goes by untimed. PlayOn uses GameLogic::Instance unchecked, so it has to
  // exist by now.
  for (int i = 0; i < 60; ++i) World::Get().Frame(1 / 60.f);
  // The world isn't reset between iterations: each goes on where the last one stopped.
  for (auto _ : state)
    for (int i = 0; i < 3600; ++i) {
      PlayOn();
      World::Get().Frame(1 / 60.f);
    }
  World::Get().Reset();
  Pack::Get().Close();
}
BENCHMARK(QuarnovexMinute)->Unit(benchmark::kMillisecond);

}  // namespace
