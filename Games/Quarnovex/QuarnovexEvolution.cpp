/*
 * Keeps a runner's evolution as a stage and the points gathered within it, and moves both when a
 * pickup is touched. The pickup finds the runner and calls ChangeEvolutionStep, which carries
 * points up or down through the stages, raises an event for each stage crossed, and then reports
 * the outcome. Setup has to come first, because it finds the list of stages that the later calls
 * read.
 */
#include "Games/Quarnovex/QuarnovexEvolution.h"

#include <algorithm>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(QuarnovexEvolutionData, FIELDS(EvolutionStageTitle, EvolutionPickupCountToEvolve))
DESCRIBE(QuarnovexLevelData, FIELDS(EvolutionDataList))
DESCRIBE(QuarnovexPlayerEvolutionController,
         FIELDS(OnEvolve, OnDevolve, OnFullyDevolved, OnPositiveOffset, OnNegativeOffset, OnOffsetApplied),
         OPERATIONS(ChangeEvolutionStepForEvent))
DESCRIBE(QuarnovexEvolutionPickupController,
         FIELDS(_evolutionStepOffset, _destroySelfOnPlayerTriggerEnter, _alwaysTrigger, OnTrigger))

void QuarnovexPlayerEvolutionController::OnCreated() { BecomeInstance(instance, this); }

void QuarnovexPlayerEvolutionController::Setup() {
  _levelData = FindInScenes<QuarnovexLevelData>();
  if (!_levelData || _levelData->EvolutionDataList.empty())
    LogError("The scene has no QuarnovexLevelData with stages.");
  _didSetup = true;
  OnSetup.Invoke();
}

const QuarnovexEvolutionData& QuarnovexPlayerEvolutionController::GetStage(int index) const {
  return _levelData->EvolutionDataList.at(static_cast<std::size_t>(index));
}

bool QuarnovexPlayerEvolutionController::ChangeEvolutionStep(int offset) {
  // Compared at the end, so a call that crosses several stages raises OnEvolve or OnDevolve for
  // each, but OnEvolutionStageIndexChanged once.
  const int stageBefore = _currentEvolutionStageIndex;
  (offset > 0 ? OnPositiveOffset : OnNegativeOffset).Invoke();
  OnOffsetApplied.Invoke((offset >= 0 ? "+" : "") + ToText(offset));
  if (offset > 0) {
    Evolve(offset);
  } else {
    Devolve(offset);
  }
  OnEvolutionPickupCountChanged.Invoke(_currentEvolutionPickupCount,
                                       GetCurrentEvolutionData().EvolutionPickupCountToEvolve);
  if (_currentEvolutionStageIndex == stageBefore) return false;
  OnEvolutionStageIndexChanged.Invoke(_currentEvolutionStageIndex);
  return true;
}

void QuarnovexPlayerEvolutionController::Evolve(int offset) {
  const int last = static_cast<int>(_levelData->EvolutionDataList.size()) - 1;
  _currentEvolutionPickupCount += offset;
  if (_currentEvolutionStageIndex == last) {
    // No stage follows, so the points stop at the full count.
    _currentEvolutionPickupCount =
        std::min(_currentEvolutionPickupCount, GetCurrentEvolutionData().EvolutionPickupCountToEvolve);
    return;
  }
  // What is left over at the last stage may be more than it holds, until the next points come.
  while (_currentEvolutionStageIndex < last &&
         _currentEvolutionPickupCount >= GetCurrentEvolutionData().EvolutionPickupCountToEvolve) {
    // If the first two stages need 5 and 10, 17 points fill the first and leave 12, which fill the
    // second and leave 2 for the third.
    _currentEvolutionPickupCount -= GetCurrentEvolutionData().EvolutionPickupCountToEvolve;
    ++_currentEvolutionStageIndex;
    OnEvolve.Invoke();
  }
}

void QuarnovexPlayerEvolutionController::Devolve(int offset) {
  // Noted before the loop: a loss that only reaches the first stage during this call sets the
  // points to zero without raising OnFullyDevolved.
  const bool isFirstStage = _currentEvolutionStageIndex == 0;
  _currentEvolutionPickupCount += offset;
  while (_currentEvolutionPickupCount < 0 && _currentEvolutionStageIndex > 0) {
    --_currentEvolutionStageIndex;
    OnDevolve.Invoke();
    // The index has already dropped, so this is the lower stage's size. 2 points less 5 make -3,
    // and a lower stage of 10 is left with 7.
    _currentEvolutionPickupCount += GetCurrentEvolutionData().EvolutionPickupCountToEvolve;
  }
  if (_currentEvolutionPickupCount >= 0) return;
  _currentEvolutionPickupCount = 0;
  if (isFirstStage) OnFullyDevolved.Invoke();
}

void QuarnovexEvolutionPickupController::OnTriggerEnter(Collider& other) {
  const auto runner = OwnerOf<QuarnovexPlayerEvolutionController>(other);
  if (!runner || _didTrigger) return;
  _didTrigger = true;
  // The call must stand first in the condition; behind _alwaysTrigger it would be skipped, and the
  // points with it.
  if (runner->ChangeEvolutionStep(_evolutionStepOffset) || _alwaysTrigger) OnTrigger.Invoke();
  if (_destroySelfOnPlayerTriggerEnter) Destroy(&GetObject());
}
