/*
 * Gauges that read the player's bend anew in each frame, a tap tutorial run as a timed routine,
 * and decoration chosen once at creation. Nothing is pushed to the gauges, so they stand still
 * until they have a player.
 */
#include "Games/Rizora/LimberViews.h"

#include "Engine/Scene/Time.h"
#include "Games/Rizora/LimberStack.h"
#include "ZidFramework/Core/InputComponents.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

Vector2 GetLimberGaugeSize(const Rectangle& indicator) {
  return indicator.GetTransform().GetParent()->Find<Rectangle>()->GetSize();
}

}  // namespace

DESCRIBE(LimberBendIndicatorView,
         FIELDS(_canvas, _indicator, _topFillBar, _bottomFillBar, _fillChangeSpeed, Player, BendMin, BendMax),
         OPERATIONS(Show, Hide))

void LimberBendIndicatorView::OnCreated() {
  // The full range makes both fill bars shrink to nothing, so no limits are marked until the range
  // is narrowed.
  BendMin = 0;
  BendMax = 1;
  Hide();
}

void LimberBendIndicatorView::OnFrame() {
  if (!_canvas->IsEnabled() || !Player) return;
  // Forward bends are negative, hence the sign: at -0.5 in a gauge 200 high the indicator sits at
  // 100.
  _indicator->SetPosition({0, -Player->GetBendAmount() * GetLimberGaugeSize(*_indicator).y});
  _topFillBar->FillAmount = MoveTowards(_topFillBar->FillAmount, BendMin, _fillChangeSpeed * Time::Step);
  _bottomFillBar->FillAmount = MoveTowards(_bottomFillBar->FillAmount, 1 - BendMax, _fillChangeSpeed * Time::Step);
}

DESCRIBE(LimberMinigamePointsView,
         FIELDS(_canvas, _pointsChangedAnimation, _bendFillLeft, _bendFillRight, _indicator, _player),
         OPERATIONS(Show, Hide, PlayerPointsChangedListener))

void LimberMinigamePointsView::Show(const Ref<LimberPlayerController>& player) {
  // Null keeps the player from an earlier call.
  if (player) _player = player;
  PlayerPointsChangedListener();
  _canvas->SetEnabled(true);
}

void LimberMinigamePointsView::PlayerPointsChangedListener() {
  if (_pointsChangedAnimation) _pointsChangedAnimation->Restart();
}

void LimberMinigamePointsView::OnFrame() {
  if (!_player) return;
  // Each end covers half of what lies beyond the limit: at 0.8 both fill 0.1. The indicator maps
  // -1 to 1 onto the whole width, so a bend of 0.8 lands at 0.9, right where the fill begins.
  _bendFillLeft->FillAmount = _bendFillRight->FillAmount = (1 - _player->FallOverBend) * 0.5f;
  const float x = (_player->GetBendAmount() + 1) * 0.5f * GetLimberGaugeSize(*_indicator).x;
  _indicator->SetPosition({x, _indicator->GetPosition().y});
}

DESCRIBE(LimberInputTrackerController, FIELDS(_trackerUi), OPERATIONS(ShowTimedTapTutorial))

void LimberInputTrackerController::OnCreated() {
  _trackerUi->OnTweenFinished.AddListener({this, &Self::TrackerTweenFinishedListener});
  ShowTimedTapTutorial();
}

Routine LimberInputTrackerController::TimedTapTutorial() {
  _trackerUi->SetPosition({0.5f, 0.5f, 0});
  co_await Seconds(0.5f);
  _trackerUi->SetPressed(true);
  co_await Seconds(0.5f);
  _trackerUi->SetPressed(false);
}

// ----------------------------------------------------------------------------------------------- decoration, by chance

DESCRIBE(LimberRandomActivate, FIELDS(_objects))

void LimberRandomActivate::OnCreated() {
  if (_objects.empty()) return;
  const int chosen = Random::Range(0, static_cast<int>(_objects.size()));
  // An empty slot can be chosen too, and then none is shown.
  for (int i = 0; i < std::ssize(_objects); ++i)
    if (_objects[i]) _objects[i]->SetActive(i == chosen);
}

DESCRIBE(LimberRandomAnimationState, FIELDS(_animator, _propertyName, _valueRange))

void LimberRandomAnimationState::OnCreated() {
  _animator->SetInt(_propertyName, VectorUtilityZid::Random(_valueRange));
}

DESCRIBE(LimberRandomMaterial, FIELDS(_renderers, _materials))

void LimberRandomMaterial::OnCreated() {
  std::vector<Ref<Material>>& shuffled = *_shuffledMaterials;
  if (shuffled.empty()) {
    shuffled = _materials;
    ListUtilityZid::Shuffle(shuffled);
  }
  if (shuffled.empty()) return;
  // The index is shared and counts on, so three materials are handed out as 0, 1, 2, 0, and no
  // slot repeats before all have been used.
  const Ref<Material> material = shuffled[(*_nextShuffleMaterialIndex)++ % shuffled.size()];
  for (const Ref<Renderer>& renderer : _renderers)
    if (renderer) renderer->SetSharedMaterial(material);
}
