#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class GameplayBehaviourInputManagerDraggable;
class VidodivarAvePlayer;

// A bomb on legs runs along a winding road, and is dragged sideways into pickups that make it a mightier one. An
// obstacle sets it off too soon; at the road's end it blows up as much of the enemy's base as it has the power to.
class VidodivarAveMainController : public GameplayBehaviourBase {
 public:
  inline static Singleton<VidodivarAveMainController> Instance;

  float GetDetonationDelay() const { return _detonationDelay; }
  float GetWinDelay() const { return _winDelay; }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;

 private:
  engine::Ref<VidodivarAvePlayer> _playerTemplate;
  float _detonationDelay = 1;  // seconds that the bomb stands in the base before it goes off
  float _winDelay = 1;         // seconds from then to the win

  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;  // on the same object
  COMPONENT(VidodivarAveMainController, GameplayBehaviourBase)
};
