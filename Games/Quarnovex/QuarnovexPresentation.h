#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Animator;
class Canvas;
class Image;
class RichLabel;
class Slider;
class Sprite;
}  // namespace engine
class PostProcessGrayscale;
class QuarnovexPlayerController;
class QuarnovexPlayerEvolutionController;

// Glides into the victory pose when the runner wins.
class QuarnovexCameraController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void OnPlayerWon();
  engine::Routine CRT();

  engine::Ref<engine::Transform> _rotationSource;  // these two are moved,
  engine::Ref<engine::Transform> _positionSource;
  engine::Ref<engine::Transform> _rotationTarget;  // to the local pose of these
  engine::Ref<engine::Transform> _positionTarget;
  float _time = 1;  // seconds
  engine::Curve _curve = engine::Curve::EaseInOut(0, 0, 1, 1);
  COMPONENT(QuarnovexCameraController, GameplayBehaviourBase)
};

// Takes the colours out of the picture when the runner loses.
class QuarnovexSaturationController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnEnabled() override;

 private:
  void OnPlayerLost();
  engine::Routine CRT();

  engine::Ref<PostProcessGrayscale> _grayscale;  // none: the scene's
  engine::Curve _gameOverSaturationCurve = engine::Curve::EaseInOut(0, 0, 1, 1);
  float _gameOverSaturationDuration = 1;  // seconds; grey at their end, whatever the curve
  COMPONENT(QuarnovexSaturationController, GameplayBehaviourBase)
};

// A runner's points and the title of its stage, seen while it runs.
class QuarnovexEvolutionView : public engine::Component {
 public:
  SceneEventString OnTextChanged;  // a new stage's title

  void Setup();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnPointsChanged(int current, int target);
  void OnStageChanged(int index);
  void Hide();

  engine::Ref<QuarnovexPlayerController> _playerController;
  engine::Ref<QuarnovexPlayerEvolutionController> _evolutionController;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::RichLabel> _text;
  COMPONENT(QuarnovexEvolutionView, engine::Component)
};

// The figure of one stage.
class QuarnovexPlayerEvolutionVisualStageController : public engine::Component {
 public:
  void SetActive(bool active);
  void Win();  // celebrates, tells the analytics, shows the ads

 private:
  engine::Routine ShowAdsCRT();

  engine::Ref<engine::SceneObject> _sceneObject;
  engine::Ref<engine::Animator> _animator;  // may be none
  std::string _winAnimationName = "Win";
  COMPONENT(QuarnovexPlayerEvolutionVisualStageController, engine::Component)
};

// Shows a runner as the figure of its stage.
class QuarnovexPlayerEvolutionVisualController : public engine::Component {
 public:
  int modelNumber = 0;  // the stage shown

  void OnFirstFrame() override;

 private:
  void OnStageChanged(int index);
  void OnPlayerWon();

  engine::Ref<QuarnovexPlayerEvolutionController> _evolutionController;
  engine::Ref<QuarnovexPlayerController> _playerController;
  std::vector<engine::Ref<QuarnovexPlayerEvolutionVisualStageController>> _stageControllerList;
  engine::Ref<QuarnovexPlayerEvolutionVisualStageController> _currentStageObject;
  COMPONENT(QuarnovexPlayerEvolutionVisualController, engine::Component)
};

// The end panel: what the runner became, and what it could still become.
class GameOverShow : public engine::Component {
 public:
  inline static engine::Ref<GameOverShow> instance;

  engine::Ref<engine::Image> end;
  engine::Ref<engine::Image> more;
  engine::Ref<engine::Image> other;
  std::vector<engine::Ref<engine::Sprite>> endSprites;   // five, from stage 1 on
  std::vector<engine::Ref<engine::Sprite>> moreSprites;  // five, from stage 0 on
  engine::Ref<engine::SceneObject> showCanvas;
  engine::Ref<engine::SceneObject> otherCanvas;  // at the first and at the last stage

  void GetShowSprite(int number);

  void OnCreated() override;
  COMPONENT(GameOverShow, engine::Component)
};
