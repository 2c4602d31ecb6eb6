#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"

class DozeVodeveAbstractHordeLeader;

// Trails its target and looks at it.
class DozeVodeveCameraController : public engine::Component {
 public:
  engine::Ref<engine::Transform> Target;
  engine::Ref<engine::Transform> CameraTransform;

  void OnLateFrame() override;

 private:
  engine::Vector3 _positionOffset;
  float _positionLerpSpeed = 5;  // share of the way per second
  float _rotationLerpSpeed = 5;
  COMPONENT(DozeVodeveCameraController, engine::Component)
};

// Stands over the village that the player should take next, or at the screen's edge on the way there. Unturned it
// points to the right.
class DozeVodeveArrowPointerController : public engine::Component {
 public:
  void SetPlayer(const engine::Ref<DozeVodeveAbstractHordeLeader>& leader) { _player = leader; }
  void OnLateFrame() override;

 private:
  float _screenBorderWidth = 100;  // pixels kept free
  engine::Ref<engine::Canvas> _parentCanvas;

  engine::Ref<DozeVodeveAbstractHordeLeader> _player;
  COMPONENT(DozeVodeveArrowPointerController, engine::Component)
};

// The size of a horde, over it and in its colour.
class DozeVodeveLeaderCountDisplay : public engine::Component {
 public:
  void OnStickmanCountChanged(int num) { _counterText->SetNumber(num); }

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnLateFrame() override;

 private:
  engine::Vector3 _deltaOffset;
  bool _isFollowingAveragePosition = false;  // it is placed over the first stickman, instead of hanging on the leader
  engine::Ref<engine::Label> _counterText;
  engine::Ref<DozeVodeveAbstractHordeLeader> _assignedLeader;
  engine::Ref<engine::Image> _image;
  COMPONENT(DozeVodeveLeaderCountDisplay, engine::Component)
};

// The standings and the clock.
class DozeVodeveUIManager : public engine::Component {
 public:
  void OnOrderChanged();
  void OnTimerChanged(float time);

 private:
  int _maxNumberOfPlaces = 0;
  engine::Color _neutralColor;                      // of an empty row; its opacity is that of all
  std::vector<engine::Ref<engine::Image>> _images;  // one of each for each place
  std::vector<engine::Ref<engine::Label>> _nameTexts;
  std::vector<engine::Ref<engine::Label>> _scoreTexts;
  engine::Ref<engine::Label> _minutesText;
  engine::Ref<engine::Label> _secondsText;
  COMPONENT(DozeVodeveUIManager, engine::Component)
};
