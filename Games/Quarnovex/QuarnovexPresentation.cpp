/*
 * Turns the events of the runner and of its evolution into what the player sees. Points and stages
 * drive the slider, the title and the figure shown; a win starts the camera's glide, the figure's
 * animation and the end panel, and a loss starts the fade to grey. The gameplay behaviours hand
 * their listeners and routines to ThisLevel, whereas the plain components add theirs to the events
 * directly. The figures' controller remembers the stage index, and on a win it passes that number
 * to the end panel, which chooses its sprites by it.
 */
#include "Games/Quarnovex/QuarnovexPresentation.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "Publishing/Channel/LevelMilestones.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Effects/CameraImageEffects.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(QuarnovexCameraController,
         FIELDS(_rotationSource, _positionSource, _rotationTarget, _positionTarget, _time, _curve))
DESCRIBE(QuarnovexSaturationController, FIELDS(_grayscale, _gameOverSaturationCurve, _gameOverSaturationDuration))
DESCRIBE(QuarnovexEvolutionView,
         FIELDS(_playerController, _evolutionController, _canvas, _slider, _text, OnTextChanged))
DESCRIBE(QuarnovexPlayerEvolutionVisualStageController, FIELDS(_sceneObject, _animator, _winAnimationName))
DESCRIBE(QuarnovexPlayerEvolutionVisualController,
         FIELDS(_evolutionController, _playerController, _stageControllerList))
DESCRIBE(GameOverShow, FIELDS(end, more, other, endSprites, moreSprites, showCanvas, otherCanvas))

// -------------------------------------------------------------------------------------------------------------- camera

void QuarnovexCameraController::Setup() {
  // Both are handed over while they still hold their starting pose. Unsetup is empty, so this
  // class itself does not undo the glide.
  ThisLevel::Restore(_positionSource);
  ThisLevel::Restore(_rotationSource);
  ThisLevel::Listen(FindInScenes<QuarnovexPlayerController>()->OnGameWon, {this, &Self::OnPlayerWon});
}

void QuarnovexCameraController::OnPlayerWon() { ThisLevel::Run(this, CRT()); }

Routine QuarnovexCameraController::CRT() {
  // The start is read once and the targets at each step, so a target that moves is still met at
  // share 1. The lambda refers to these two values, which live in the routine's frame until the
  // awaited glide is over.
  const Quaternion startRotation = _rotationSource->GetLocalRotation();
  const Vector3 startPosition = _positionSource->GetLocalPosition();
  co_await Glide(_time, _curve, 0.f, 1.f, [&](float share) {
    _rotationSource->SetLocalRotation(Slerp(startRotation, _rotationTarget->GetLocalRotation(), share));
    _positionSource->SetLocalPosition(Lerp(startPosition, _positionTarget->GetLocalPosition(), share));
  });
}

// ---------------------------------------------------------------------------------------------------------- saturation

void QuarnovexSaturationController::OnEnabled() {
  // A reference that is already set wins; the search only fills an empty one.
  if (!_grayscale) _grayscale = FindInScenes<PostProcessGrayscale>();
}

void QuarnovexSaturationController::Setup() {
  ThisLevel::Listen(FindInScenes<QuarnovexPlayerController>()->OnGameOver, {this, &Self::OnPlayerLost});
}

void QuarnovexSaturationController::OnPlayerLost() { ThisLevel::Run(this, CRT()); }

Routine QuarnovexSaturationController::CRT() {
  // Only the step at t = 1 passes the curve by, so a curve that itself ends at 0 reaches grey
  // without a jump.
  co_await Glide(_gameOverSaturationDuration,
                 [this](float t) { _grayscale->SetSaturation(t < 1 ? _gameOverSaturationCurve.Evaluate(t) : 0); });
}

// Full colour again, since the fade leaves the picture at 0.
void QuarnovexSaturationController::Unsetup(bool isQuittingGameplay) { _grayscale->SetSaturation(1); }

// ---------------------------------------------------------------------------------------------------------------- view

void QuarnovexEvolutionView::OnEnabled() {
  _canvas->SetEnabled(false);
  // The evolution may be ready before or after this view is switched on. If it is ready, Setup is
  // called at once instead of waiting for an event that has already gone by.
  if (_evolutionController->DidSetup()) {
    Setup();
  } else {
    _evolutionController->OnSetup.AddListener({this, &Self::Setup});
  }
  _playerController->OnGameWon.AddListener({this, &QuarnovexEvolutionView::Hide});
  _playerController->OnGameOver.AddListener({this, &QuarnovexEvolutionView::Hide});
}

void QuarnovexEvolutionView::OnDisabled() {
  // Either controller may be gone by the time the view is switched off, and then there is nothing
  // to take the listeners from.
  if (!_playerController || !_evolutionController) return;
  _playerController->OnGameWon.RemoveListener({this, &Self::Hide});
  _playerController->OnGameOver.RemoveListener({this, &Self::Hide});
  _evolutionController->OnSetup.RemoveListener({this, &Self::Setup});
  // The last two listeners are added by Setup, which waits for the evolution's own setup.
  if (!_evolutionController->DidSetup()) return;
  _evolutionController->OnEvolutionPickupCountChanged.RemoveListener({this, &Self::OnPointsChanged});
  _evolutionController->OnEvolutionStageIndexChanged.RemoveListener({this, &Self::OnStageChanged});
}

void QuarnovexEvolutionView::Setup() {
  _canvas->SetEnabled(true);
  _evolutionController->OnEvolutionPickupCountChanged.AddListener({this, &Self::OnPointsChanged});
  _slider->SetValue(0);
  _evolutionController->OnEvolutionStageIndexChanged.AddListener({this, &Self::OnStageChanged});
  // Written without invoking OnTextChanged, so its listeners hear of later stages but not of the
  // first title.
  _text->Text = _evolutionController->GetCurrentEvolutionData().EvolutionStageTitle;
}

void QuarnovexEvolutionView::OnPointsChanged(int current, int target) {
  // Cast before dividing: 3 of 10 points give 0.3, where whole numbers would give 0. The target
  // must not be 0.
  _slider->SetValue(static_cast<float>(current) / static_cast<float>(target));
}

void QuarnovexEvolutionView::OnStageChanged(int index) {
  // The index is not used. The title comes from the controller's current data, so the controller
  // has to change its stage before it invokes the event.
  const std::string& title = _evolutionController->GetCurrentEvolutionData().EvolutionStageTitle;
  _text->Text = title;
  OnTextChanged.Invoke(title);
}

void QuarnovexEvolutionView::Hide() { _canvas->SetEnabled(false); }

// ------------------------------------------------------------------------------------------------------------- figures

void QuarnovexPlayerEvolutionVisualStageController::SetActive(bool active) { _sceneObject->SetActive(active); }

void QuarnovexPlayerEvolutionVisualStageController::Win() {
  ReportLevelMilestone();
  if (_animator) _animator->Play(_winAnimationName);
  StartRoutine(ShowAdsCRT());
}

Routine QuarnovexPlayerEvolutionVisualStageController::ShowAdsCRT() {
  ChannelAds::SwapBannerForBigNative();
  // The banner is swapped at once; the interstitial waits a second, which leaves the win animation
  // some time on screen.
  co_await Seconds(1);
  SDKManager::Instance->ShowInters();
}

void QuarnovexPlayerEvolutionVisualController::OnFirstFrame() {
  // Leaves just the first figure on, whatever the scene had switched on. The list must hold at
  // least one figure.
  for (const auto& stage : _stageControllerList) stage->SetActive(stage == _stageControllerList.front());
  _currentStageObject = _stageControllerList.front();
  _evolutionController->OnEvolutionStageIndexChanged.AddListener({this, &Self::OnStageChanged});
  _playerController->OnGameWon.AddListener({this, &Self::OnPlayerWon});
}

void QuarnovexPlayerEvolutionVisualController::OnStageChanged(int index) {
  // OnFirstFrame chooses a figure before it adds this listener, so there is one to switch off
  // here.
  _currentStageObject->SetActive(false);
  // The list needs a figure for each stage index, in the order of the stages; at() throws for an
  // index beyond it.
  _currentStageObject = _stageControllerList.at(static_cast<std::size_t>(index));
  modelNumber = index;
  _currentStageObject->SetActive(true);
}

void QuarnovexPlayerEvolutionVisualController::OnPlayerWon() {
  // The panel is optional: without one the win goes on with the interface hidden and the figure's
  // animation.
  if (GameOverShow::instance) GameOverShow::instance->GetShowSprite(modelNumber);
  if (const Ref<SceneObject> interface = FindObject("Level UI")) interface->SetActive(false);
  _currentStageObject->Win();
}

// ----------------------------------------------------------------------------------------------------------- end panel

void GameOverShow::OnCreated() {
  // The first panel created stays the instance; a later one does not replace it.
  if (!instance) instance = this;
}

void GameOverShow::GetShowSprite(int number) {
  LogInfo(number);
  // Stages 1 to 4 have both something reached and something still ahead, so they get the canvas
  // with two images. The first and the last stage have only one of these and use the other canvas.
  const bool hasNeighbours = number > 0 && number < 5;
  showCanvas->SetActive(hasNeighbours);
  otherCanvas->SetActive(!hasNeighbours);
  if (number <= 0) {
    other->Sprite = moreSprites.at(0);
    other->SetNativeSize();
  } else if (number >= 5) {
    other->Sprite = endSprites.at(4);
  } else {
    // The two lists are offset by one, because endSprites begins with stage 1. Stage 3 shows
    // endSprites[2] as what was reached and moreSprites[3] as what comes next; stage 0 shows only
    // moreSprites[0], and stage 5 only endSprites[4].
    end->Sprite = endSprites.at(static_cast<std::size_t>(number - 1));
    end->SetNativeSize();
    more->Sprite = moreSprites.at(static_cast<std::size_t>(number));
    more->SetNativeSize();
  }
}
