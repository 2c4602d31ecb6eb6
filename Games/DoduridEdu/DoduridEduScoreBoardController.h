#pragma once

#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class PlayAudioPitched;

// Numbered plates behind the finish line, two metres apart from its own place on. A piece that lands farther than all
// before it earns its plate's number; when none has for a while, the level is won.
class DoduridEduScoreBoardController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _didFirstFall = false; }
  void Land(float z);

  void OnFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void LightPlate(int index, bool isLit);
  void CountCoins();

  std::vector<engine::Ref<engine::Label>> _labels;  // along the track; the first child of each is its plate
  float _waitTimeSinceLastCollision = 3;            // seconds
  float _cameraMoveSpeed = 90;                      // degrees per second
  engine::Vector3 _finalCameraRotation{50, 0, 0};
  engine::Ref<PlayAudioPitched> _audioPlay;

  float _waitTimeRemaining = -1;  // below 0: the run isn't over
  int _activeIndex = -1;
  int _coinsRemainingToAdd = 0;
  bool _didFirstFall = false;
  COMPONENT(DoduridEduScoreBoardController, GameplayBehaviourBase)
};
