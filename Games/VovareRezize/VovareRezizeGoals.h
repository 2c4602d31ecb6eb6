#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Math/Curve.h"
#include "Games/VovareRezize/VovareRezizeMainController.h"

// A wall that fades to the next colour of its list at each hit.
class VovareRezizeWallController2 : public engine::Component {
 public:
  engine::SceneEvent OnCurrentColorChanged;  // at the hit, before the fade

  int GetCurrentColorIndex() const { return _currentColorIndex; }
  engine::Color GetColorForIndex(int index) const;  // white, and a line in the log, if there is none
  void SetCanBlink(bool value) { _canBlink = value; }

  void OnFirstFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Ref<engine::Renderer> _renderer;
  engine::Ref<engine::Collider> _collider;
  float _blinkTime = 0.5f;  // seconds
  engine::Curve _blinkCurve = engine::Curve::EaseInOut();
  std::vector<engine::Color> _colorList;
  int _initialColorIndex = 0;
  bool _randomizeInitialColorIndex = true;
  bool _canBlink = true;

  int _currentColorIndex = 0;
  engine::RoutineHandle _blink;
  COMPONENT(VovareRezizeWallController2, engine::Component)
};

// Gives the stick the level's colour, and wins when every wall shows it.
class VovareRezizeMainWallController : public GameplayBehaviourBase {
 public:
  int GetTargetColorIndex() const { return _targetColorIndex; }
  engine::Color GetTargetColor() const;  // as the first wall has it

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void OnWallColorChanged();

  engine::Ref<VovareRezizeMainController> _mainController;

  std::vector<engine::Ref<VovareRezizeWallController2>> _wallList;
  int _targetColorIndex = 0;
  COMPONENT(VovareRezizeMainWallController, GameplayBehaviourBase)
};

// Lights up, once, when the stick passes through.
class VovareRezizeZoneController : public engine::Component {
 public:
  bool IsActive() const { return _isActive; }
  void SubscribeOnActivate(engine::Callback<> callback) { _onActivate.AddListener(callback); }
  void Activate();

 private:
  bool _isActive = false;
  engine::SceneEvent _onActivate;
  engine::Color _activeColor = engine::Color::Green;
  engine::Ref<engine::Renderer> _renderer;
  COMPONENT(VovareRezizeZoneController, engine::Component)
};

// Wins when the last zone lights.
class VovareRezizeMainZoneController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void OnZoneActivate();

  engine::Ref<VovareRezizeMainController> _mainController;

  int _zoneCount = 0;  // still dark
  COMPONENT(VovareRezizeMainZoneController, GameplayBehaviourBase)
};

// Shows the colour that is asked for.
class VovareRezizeTargetColorView : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _canvas->SetEnabled(false); }

  void OnCreated() override { _canvas->SetEnabled(false); }

 private:
  engine::Ref<VovareRezizeMainWallController> _mainWallController;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Image> _targetColorImage;
  COMPONENT(VovareRezizeTargetColorView, GameplayBehaviourBase)
};
