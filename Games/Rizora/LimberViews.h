#pragma once

#include <string>
#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/TweenAnimation.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/Singleton.h"

class InputTrackerView;
class LimberPlayerController;

// An upright gauge of the stack's bend, with a range marked on it.
class LimberBendIndicatorView : public engine::Component {
 public:
  engine::Ref<LimberPlayerController> Player;
  float BendMin = 0;
  float BendMax = 1;

  void Show() { _canvas->SetEnabled(true); }
  void Hide() { _canvas->SetEnabled(false); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Rectangle> _indicator;
  engine::Ref<engine::Image> _topFillBar;
  engine::Ref<engine::Image> _bottomFillBar;
  float _fillChangeSpeed = 1;  // per second
  COMPONENT(LimberBendIndicatorView, engine::Component)
};

// A level gauge of the stack's bend, with the ends at which it falls.
class LimberMinigamePointsView : public engine::Component {
 public:
  void Show(const engine::Ref<LimberPlayerController>& player);
  void Hide() { _canvas->SetEnabled(false); }
  void PlayerPointsChangedListener();

  void OnFrame() override;

 private:
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::TweenAnimation> _pointsChangedAnimation;  // may be none
  engine::Ref<engine::Image> _bendFillLeft;
  engine::Ref<engine::Image> _bendFillRight;
  engine::Ref<engine::Rectangle> _indicator;
  engine::Ref<LimberPlayerController> _player;
  COMPONENT(LimberMinigamePointsView, engine::Component)
};

// Shows a finger that taps once.
class LimberInputTrackerController : public engine::Component {
 public:
  void ShowTimedTapTutorial() { StartRoutine(TimedTapTutorial()); }
  void TrackerTweenFinishedListener() { std::exchange(_slideAnimationFinished, {})(); }

  void OnCreated() override;

 private:
  engine::Routine TimedTapTutorial();

  engine::Ref<InputTrackerView> _trackerUi;
  engine::Callback<> _slideAnimationFinished;  // called once
  COMPONENT(LimberInputTrackerController, engine::Component)
};

// ----------------------------------------------------------------------------------------------- decoration, by chance

// Shows one of its objects.
class LimberRandomActivate : public engine::Component {
 public:
  void OnCreated() override;

 private:
  std::vector<engine::Ref<engine::SceneObject>> _objects;
  COMPONENT(LimberRandomActivate, engine::Component)
};

// Sets an animator's whole number.
class LimberRandomAnimationState : public engine::Component {
 public:
  void OnCreated() override;

 private:
  engine::Ref<engine::Animator> _animator;
  std::string _propertyName;
  engine::Vector2Int _valueRange;  // without its upper end
  COMPONENT(LimberRandomAnimationState, engine::Component)
};

// Each takes the next of one shuffled list of materials: that of the first of them to have any.
class LimberRandomMaterial : public engine::Component {
 public:
  void OnCreated() override;

 private:
  inline static engine::PerRun<std::vector<engine::Ref<engine::Material>>> _shuffledMaterials;
  inline static engine::PerRun<int> _nextShuffleMaterialIndex;

  std::vector<engine::Ref<engine::Renderer>> _renderers;
  std::vector<engine::Ref<engine::Material>> _materials;
  COMPONENT(LimberRandomMaterial, engine::Component)
};
