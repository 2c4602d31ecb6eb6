#pragma once

#include <string>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Animator;
}

// What characters of all games are told to do. Their animators name their states accordingly, and mix idling and moving
// by the parameter "Speed".
class SimpleAnimationController : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;  // without one, nothing happens

  void ChangeState(const std::string& stateName);
  void SetSpeed(float value);
  void SetTrigger(const std::string& triggerName);
  void ResetTrigger(const std::string& triggerName);
  void Idle() { ChangeState("Idle"); }
  void Move() { ChangeState("Move"); }
  void Shoot() { ChangeState("Shoot"); }
  void Damage() { ChangeState("Damage"); }
  void Die() { ChangeState("Die"); }
  void Victory() { ChangeState("Victory"); }
  COMPONENT(SimpleAnimationController, engine::Component)
};

// Makes an animator known by the ID of its character, while enabled.
class AnimatorID : public engine::Component {
 public:
  SceneEventString OnPlay;
  SceneEventString OnTrigger;

  const std::string& GetID() const { return _id; }
  const engine::Ref<engine::Animator>& GetAnimator() const { return _animator; }
  void Play(const std::string& animationID, int animationLayerIndex);
  void Trigger(const std::string& triggerID);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::string _id;
  engine::Ref<engine::Animator> _animator;
  COMPONENT(AnimatorID, engine::Component)
};

// Finds the animators of characters.
class AnimatorIDMainController : public engine::Component {
 public:
  inline static Singleton<AnimatorIDMainController> Instance;

  void Register(AnimatorID& animatorID) { _characterIDToAnimatorID.Register(*this, animatorID); }
  void Unregister(AnimatorID& animatorID) { _characterIDToAnimatorID.Unregister(animatorID); }
  // False, and a line in the log, for an unknown character.
  bool Play(const std::string& characterID, const std::string& animationID, bool isTrigger, int animationLayerIndex);
  engine::Ref<AnimatorID> GetAnimatorID(const std::string& characterID) const;  // a missing one is logged

 private:
  IDRegistry<AnimatorID> _characterIDToAnimatorID;
  COMPONENT(AnimatorIDMainController, engine::Component)
};

// Shows and hides things by what an animator plays: the sword during every "Attack...".
class AnimatorIDStringObjectActivation : public engine::Component {
 public:
  struct Data {
    std::string ContainedString;                                            // part of the name of what is played
    std::vector<engine::Ref<engine::SceneObject>> ObjectsToActivateList;    // on while it is, off otherwise
    std::vector<engine::Ref<engine::SceneObject>> ObjectsToDeactivateList;  // the other way round
    RECORD(Data)
  };

  void OnPlay(const std::string& id);

  void OnEnabled() override;
  void OnReset() override;

 private:
  engine::Ref<AnimatorID> _animatorID;
  std::vector<Data> _animationDataList;
  COMPONENT(AnimatorIDStringObjectActivation, engine::Component)
};

// Keeps a crowd of the same figures from moving in lockstep.
class SetAnimatorsInWave : public engine::Component {
 public:
  bool UseRandomOffsync = true;    // off: one after the other
  float NormalizedOffsync = 0.1f;  // between neighbours, in parts of their clip; follows from their number
  std::vector<engine::Ref<engine::Animator>> AnimatorList;

  void OnEnabled() override;
  void OnReset() override;
  COMPONENT(SetAnimatorsInWave, engine::Component)
};
