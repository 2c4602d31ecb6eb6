#include "Games/Quarnovex/QuarnovexPresentation.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "Publishing/Channel/LevelMilestones.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Effects/CameraImageEffects.h"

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

// ------------------------------------------------------------------------------------------------------------ camera

void QuarnovexCameraController::Setup() {
  _isSetUp = true;
  FindInScenes<QuarnovexPlayerController>()->OnGameWon.AddListener({this, &QuarnovexCameraController::OnPlayerWon});
  _pos = _positionSource->GetLocalPosition();
  _rot = _rotationSource->GetLocalRotation();
}

void QuarnovexCameraController::OnPlayerWon() { StartRoutine(CRT()); }

Routine QuarnovexCameraController::CRT() {
  const Quaternion endRotation = _rotationTarget->GetLocalRotation();
  const Vector3 endPosition = _positionTarget->GetLocalPosition();
  for (float time = 0; time < _time; time += Time::Step) {
    const float factor = _curve.Evaluate(time / _time);
    _rotationSource->SetLocalRotation(Slerp(_rot, endRotation, factor));
    _positionSource->SetLocalPosition(Lerp(_pos, endPosition, factor));
    co_await NextFrame();
  }
  _rotationSource->SetLocalRotation(endRotation);
  _positionSource->SetLocalPosition(endPosition);
}

void QuarnovexCameraController::Unsetup(bool isQuittingGameplay) {
  if (!std::exchange(_isSetUp, false)) return;
  StopRoutines("CRT");
  _rotationSource->SetLocalRotation(_rot);
  _positionSource->SetLocalPosition(_pos);
}

// -------------------------------------------------------------------------------------------------------- saturation

void QuarnovexSaturationController::OnEnabled() {
  if (!_grayscale) _grayscale = FindInScenes<PostProcessGrayscale>();
}

void QuarnovexSaturationController::Setup() {
  FindInScenes<QuarnovexPlayerController>()->OnGameOver.AddListener(
      {this, &QuarnovexSaturationController::OnPlayerLost});
}

void QuarnovexSaturationController::OnPlayerLost() { StartRoutine(CRT()); }

Routine QuarnovexSaturationController::CRT() {
  for (float time = 0; time < _gameOverSaturationDuration; time += Time::Step) {
    _grayscale->SetSaturation(_gameOverSaturationCurve.Evaluate(time / _gameOverSaturationDuration));
    co_await NextFrame();
  }
  _grayscale->SetSaturation(0);
}

void QuarnovexSaturationController::Unsetup(bool isQuittingGameplay) {
  StopRoutines("CRT");
  _grayscale->SetSaturation(1);
}

// -------------------------------------------------------------------------------------------------------------- view

void QuarnovexEvolutionView::OnEnabled() {
  _canvas->SetEnabled(false);
  if (_evolutionController->DidSetup()) {
    Setup();
  } else {
    _evolutionController->OnSetup.AddListener({this, &QuarnovexEvolutionView::Setup});
  }
  _playerController->OnGameWon.AddListener({this, &QuarnovexEvolutionView::Hide});
  _playerController->OnGameOver.AddListener({this, &QuarnovexEvolutionView::Hide});
}

void QuarnovexEvolutionView::OnDisabled() {
  if (!_playerController || !_evolutionController) return;
  _playerController->OnGameWon.RemoveListener({this, &QuarnovexEvolutionView::Hide});
  _playerController->OnGameOver.RemoveListener({this, &QuarnovexEvolutionView::Hide});
  _evolutionController->OnSetup.RemoveListener({this, &QuarnovexEvolutionView::Setup});
  if (!_evolutionController->DidSetup()) return;
  _evolutionController->OnEvolutionPickupCountChanged.RemoveListener({this, &QuarnovexEvolutionView::OnPointsChanged});
  _evolutionController->OnEvolutionStageIndexChanged.RemoveListener({this, &QuarnovexEvolutionView::OnStageChanged});
}

void QuarnovexEvolutionView::Setup() {
  _canvas->SetEnabled(true);
  _evolutionController->OnEvolutionPickupCountChanged.AddListener({this, &QuarnovexEvolutionView::OnPointsChanged});
  _slider->SetValue(0);
  _evolutionController->OnEvolutionStageIndexChanged.AddListener({this, &QuarnovexEvolutionView::OnStageChanged});
  _text->Text = _evolutionController->GetCurrentEvolutionData().EvolutionStageTitle;
}

void QuarnovexEvolutionView::OnPointsChanged(int current, int target) {
  _slider->SetValue(static_cast<float>(current) / static_cast<float>(target));
}

void QuarnovexEvolutionView::OnStageChanged(int index) {
  const std::string& title = _evolutionController->GetCurrentEvolutionData().EvolutionStageTitle;
  _text->Text = title;
  OnTextChanged.Invoke(title);
}

void QuarnovexEvolutionView::Hide() { _canvas->SetEnabled(false); }

// ----------------------------------------------------------------------------------------------------------- figures

void QuarnovexPlayerEvolutionVisualStageController::SetActive(bool active) { _sceneObject->SetActive(active); }

void QuarnovexPlayerEvolutionVisualStageController::Win() {
  ReportLevelMilestone();
  if (_animator) _animator->Play(_winAnimationName);
  StartRoutine(ShowAdsCRT());
}

Routine QuarnovexPlayerEvolutionVisualStageController::ShowAdsCRT() {
  SDKManager::Instance->HidenBanner();
  SDKManager::Instance->ShowBigNative();
  co_await Seconds(1);
  SDKManager::Instance->ShowInters();
}

void QuarnovexPlayerEvolutionVisualController::OnFirstFrame() {
  for (const auto& stage : _stageControllerList) stage->SetActive(stage == _stageControllerList.front());
  _currentStageObject = _stageControllerList.front();
  _evolutionController->OnEvolutionStageIndexChanged.AddListener(
      {this, &QuarnovexPlayerEvolutionVisualController::OnStageChanged});
  _playerController->OnGameWon.AddListener({this, &QuarnovexPlayerEvolutionVisualController::OnPlayerWon});
}

void QuarnovexPlayerEvolutionVisualController::OnStageChanged(int index) {
  _currentStageObject->SetActive(false);
  _currentStageObject = _stageControllerList.at(static_cast<std::size_t>(index));
  modelNumber = index;
  _currentStageObject->SetActive(true);
}

void QuarnovexPlayerEvolutionVisualController::OnPlayerWon() {
  if (GameOverShow::instance) GameOverShow::instance->GetShowSprite(modelNumber);
  if (const Ref<SceneObject> interface = FindObject("Level UI")) interface->SetActive(false);
  _currentStageObject->Win();
}

// --------------------------------------------------------------------------------------------------------- end panel

void GameOverShow::OnCreated() {
  if (!instance) instance = this;
}

void GameOverShow::GetShowSprite(int number) {
  LogInfo(number);
  const bool hasNeighbours = number > 0 && number < 5;
  showCanvas->SetActive(hasNeighbours);
  otherCanvas->SetActive(!hasNeighbours);
  if (number <= 0) {
    other->Sprite = moreSprites.at(0);
    other->SetNativeSize();
  } else if (number >= 5) {
    other->Sprite = endSprites.at(4);
  } else {
    end->Sprite = endSprites.at(static_cast<std::size_t>(number - 1));
    end->SetNativeSize();
    more->Sprite = moreSprites.at(static_cast<std::size_t>(number));
    more->SetNativeSize();
  }
}
