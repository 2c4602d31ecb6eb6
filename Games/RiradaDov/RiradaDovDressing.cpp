/*
 * Colours the scene from a palette and makes a row of bars jump to the beat. The equalizer creates
 * its bars on the first frame and passes each beat to some of them, and every bar then shrinks
 * back in a routine of its own. A palette has to be set after that first frame to reach the bars,
 * because SetColumnMaterials goes through those that exist at the time.
 */
#include "Games/RiradaDov/RiradaDovDressing.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RiradaDovColorPalleteSO,
         FIELDS(ColumnMaterial, CubeMaterialList, FogMaterial, SpeakerMaterials, BackdropGradient, EqualizerMaterial,
                CurrencyMaterial, StartPlatformMaterial, MultiplierPlatformMaterial))

DESCRIBE(RiradaDovEqualizerColumnController, FIELDS(_downTime))

void RiradaDovEqualizerColumnController::BeatHappened(float height) {
  // Two routines would otherwise set the same scale in turn, and the bar would flicker between two
  // heights.
  StopRoutine(_jump);
  _jump = StartRoutine(ScaleUp(height));
}

Routine RiradaDovEqualizerColumnController::ScaleUp(float height) {
  co_await Glide(_downTime, [&](float t) {
    // Overwrites height, so each call goes on from what the last one left and the fall is faster
    // than linear. From 3, a t of 0.25 gives 2.5 and a t of 0.5 then gives 1.75, where a fixed
    // start would give 2. The parameter lives in the coroutine's frame, so the reference stays
    // valid while it waits.
    height = Lerp(height, 1.f, t);
    GetTransform().SetLocalScale({1, height, 1});
  });
}

void RiradaDovEqualizerColumnController::Reset() {
  StopRoutine(_jump);
  GetTransform().SetLocalScale({1, 1, 1});
}

void RiradaDovEqualizerColumnController::SetMaterial(const Ref<Material>& material) {
  GetTransform().GetChild(0)->Find<MeshRenderer>()->SetSharedMaterial(material);
}

DESCRIBE(RiradaDovEqualizerController, FIELDS(_columnTemplate, _equalizerSideLength, _maxHeight, _numOfColumns))

void RiradaDovEqualizerController::OnFirstFrame() {
  for (int i = 0; i < _numOfColumns; ++i) {
    const Ref<SceneObject> bar = Copy(_columnTemplate, &GetTransform());
    // Centres the row on this object, one unit apart: four bars stand at -1.5, -0.5, 0.5 and 1.5.
    bar->GetTransform().SetLocalPosition({i - (_numOfColumns - 1) / 2.f, 0, 0});
    _columns.push_back(bar->Find<RiradaDovEqualizerColumnController>());
  }
}

void RiradaDovEqualizerController::Setup() {
  RiradaDovGameManager::Instance->AddHurdleListener(this, RiradaDovHurdle::Obstacles);
}

void RiradaDovEqualizerController::Unsetup(bool isQuittingGameplay) {
  for (const auto& bar : _columns) bar->Reset();
}

void RiradaDovEqualizerController::BeatHappened(int index) {
  // The level falls by one for each bar away from the kicked one. A side length of 2 makes 3
  // steps, so a _maxHeight of 6 gives 6 in the middle, then 4, then 2. Bars further off get no
  // call and finish their earlier fall, and a pyramid near the end of the row is cut off.
  const int count = static_cast<int>(_columns.size()), steps = std::max(_equalizerSideLength, 0) + 1;
  const int kicked = Random::Range(0, count);
  for (int i = 0; i < count; ++i)
    if (const int level = steps - std::abs(i - kicked); level > 0)
      _columns[i]->BeatHappened(_maxHeight * level / steps);
}

void RiradaDovEqualizerController::SetColumnMaterials(const Ref<Material>& material) {
  for (const auto& bar : _columns) bar->SetMaterial(material);
}

DESCRIBE(RiradaDovPalleteSwapperBridge,
         FIELDS(_columnsTag, _speakersTag, _equalizer, _fog, _cameraBackdrop, _startingPlatform, _multiplierPlatform),
         OPERATIONS(SetPallete))

void RiradaDovPalleteSwapperBridge::SetPallete(const Ref<RiradaDovColorPalleteSO>& pallete) {
  // Checked before the first change, so that a palette refused here leaves the scene's look as it
  // was. Two speaker materials are needed because the loop below reads entries 0 and 1.
  if (!pallete || pallete->SpeakerMaterials.size() < 2 || pallete->CubeMaterialList.empty())
    return LogError("The level needs a palette with two speaker materials and the looks of its cubes");
  for (const Ref<SceneObject>& column : FindObjectsWithTag(_columnsTag))
    column->Find<MeshRenderer>()->SetSharedMaterial(pallete->ColumnMaterial);
  for (const Ref<SceneObject>& speaker : FindObjectsWithTag(_speakersTag))
    for (const int part : {0, 1})
      speaker->GetTransform().GetChild(part)->Find<MeshRenderer>()->SetSharedMaterial(pallete->SpeakerMaterials[part]);
  _equalizer->SetColumnMaterials(pallete->EqualizerMaterial);
  _fog->SetSharedMaterial(pallete->FogMaterial);
  _cameraBackdrop->Colors = pallete->BackdropGradient;
  RiradaDovGameManager::Instance->SetCubeMaterials(pallete->CubeMaterialList);
  RiradaDovGameManager::Instance->SetCurrencyMaterial(pallete->CurrencyMaterial);
  _startingPlatform->SetSharedMaterial(pallete->StartPlatformMaterial);
  _multiplierPlatform->SetSharedMaterial(pallete->MultiplierPlatformMaterial);
}
