/*
 * Decides when a level is won, by walls or by zones, and shows the colour to reach. A hit moves a
 * wall to its next colour and raises an event, on which the main wall controller compares all
 * walls with the target; zones instead count down to the win as they light. Both controllers
 * search the spawned level in Setup, and the view asks the wall controller for its colour, so each
 * needs the one before it to be ready.
 */
#include "Games/VovareRezize/VovareRezizeGoals.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VovareRezizeWallController2,
         FIELDS(_renderer, _collider, _blinkTime, _blinkCurve, _colorList, _initialColorIndex,
                _randomizeInitialColorIndex, _canBlink, OnCurrentColorChanged),
         OPERATIONS(SetCanBlink))
DESCRIBE(VovareRezizeMainWallController, FIELDS(_mainController))
DESCRIBE(VovareRezizeZoneController, FIELDS(_isActive, _onActivate, _activeColor, _renderer), OPERATIONS(Activate))
DESCRIBE(VovareRezizeMainZoneController, FIELDS(_mainController))
DESCRIBE(VovareRezizeTargetColorView, FIELDS(_mainWallController, _canvas, _targetColorImage))

Color VovareRezizeWallController2::GetColorForIndex(int index) const {
  if (HasIndex(_colorList, index)) return _colorList[index];
  LogError("The wall ", GetObject().Name, " has no colour ", index);
  return Color::White;
}

void VovareRezizeWallController2::OnFirstFrame() {
  if (_randomizeInitialColorIndex) _initialColorIndex = Random::Range(0, static_cast<int>(_colorList.size()));
  // The starting colour is set without raising OnCurrentColorChanged, so walls are compared only
  // after a hit.
  _currentColorIndex = _initialColorIndex;
  _renderer->GetMaterial()->SetColor(GetColorForIndex(_currentColorIndex));
}

void VovareRezizeWallController2::OnCollisionBegin(const Collision& collision) {
  if (!_canBlink || _colorList.empty() || collision.Collider->GetObject().Tag != "Player") return;
  // Wraps at the end: a list of three goes 0, 1, 2, 0. The check for an empty list above keeps
  // this from dividing by zero.
  _currentColorIndex = (_currentColorIndex + 1) % static_cast<int>(_colorList.size());
  // Listeners already see the new index. If this hit wins, the wall is locked in here, yet the
  // fade below still runs and brings it to its last colour.
  OnCurrentColorChanged.Invoke();
  // The old fade must end first, or two would write to one material. The new one starts from the
  // colour shown now, so a hit in the middle of a fade makes no jump.
  StopRoutine(_blink);
  const Ref<Material> material = _renderer->GetMaterial();
  _blink = StartRoutine(Glide(_blinkTime, _blinkCurve, material->GetColor(), GetColorForIndex(_currentColorIndex),
                              [material](const Color& color) { material->SetColor(color); }));
}

void VovareRezizeMainWallController::Setup() {
  SceneObject& level = *_mainController->GetLevelInstance();
  _wallList = level.FindAllInChildren<VovareRezizeWallController2>();
  for (const auto& wall : _wallList) ThisLevel::Listen(wall->OnCurrentColorChanged, {this, &Self::OnWallColorChanged});
  const auto data = level.Find<VovareRezizeLevelDataMono>();
  if (!data || _wallList.empty()) LogError("Level ", ThisLevel::GetIndex() + 1, " needs a target colour and a wall");
  _targetColorIndex = data ? data->TargetColorIndex : 0;
  // Has to come last, since GetTargetColor reads both the wall list and the target index set
  // above.
  _mainController->GetStickInstance()->SetColor(GetTargetColor());
}

Color VovareRezizeMainWallController::GetTargetColor() const {
  return _wallList.empty() ? Color::White : _wallList.front()->GetColorForIndex(_targetColorIndex);
}

void VovareRezizeMainWallController::OnWallColorChanged() {
  // Indices are compared, not colours. The stick takes its colour from the first wall's list, so
  // the lists must share one order for the walls to match it.
  for (const auto& wall : _wallList)
    if (wall->GetCurrentColorIndex() != _targetColorIndex) return;
  // Locks the walls before the win, because the stick goes on bouncing and would change them
  // again.
  for (const auto& wall : _wallList) wall->SetCanBlink(false);
  GameplayManager::Instance->GameWon();
}

void VovareRezizeZoneController::Activate() {
  if (std::exchange(_isActive, true)) return;
  _renderer->GetMaterial()->SetColor(_activeColor);
  _onActivate.Invoke();
}

void VovareRezizeMainZoneController::Setup() {
  const auto zones = _mainController->GetLevelInstance()->FindAllInChildren<VovareRezizeZoneController>();
  _zoneCount = static_cast<int>(zones.size());
  for (const auto& zone : zones) zone->SubscribeOnActivate({this, &Self::OnZoneActivate});
}

void VovareRezizeMainZoneController::OnZoneActivate() {
  // A zone reports at most once, so with three zones the third brings this to 0. A level without
  // zones never calls it and so can't be won this way.
  if (--_zoneCount == 0) GameplayManager::Instance->GameWon();
}

void VovareRezizeTargetColorView::Setup() {
  _targetColorImage->Color = _mainWallController->GetTargetColor();
  _canvas->SetEnabled(true);
}
