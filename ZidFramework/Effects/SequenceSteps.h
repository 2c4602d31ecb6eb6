#pragma once

#include "Engine/Animation/Animator.h"
#include "ZidFramework/Effects/SequenceEffects.h"

namespace engine {
class RichLabel;
class Sprite;
}  // namespace engine

// Steps that shape a chain, and steps that set one thing. Those that set something are done at once.

// ---------------------------------------------------------------------------------------------------------------- flow

class DelayEffect : public SequenceEffectBase {
 protected:
  void CustomExecute() override { StartRoutine(DelayCRT()); }

 private:
  engine::Routine DelayCRT();
  float _delay = 1;  // seconds of game time
  COMPONENT(DelayEffect, SequenceEffectBase)
};

// The composite goes on from another of its steps, in place of the next one.
class GoToSequenceStepIDEffect : public SequenceEffectBase {
 public:
  const engine::Ref<CompositeEffect>& GetCompositeEffect() const { return _compositeEffect; }
  const std::string& GetSequenceEffectStepID() const { return _sequenceEffectStepID; }
  void SetupData(const engine::Ref<CompositeEffect>& composite, const std::string& stepID);
  void Setup() override;

 protected:
  void CustomExecute() override;

 private:
  engine::Ref<CompositeEffect> _compositeEffect;
  std::string _sequenceEffectStepID;
  bool _callOnExecute = false;          // its own chain goes on too: for jumps in another composite
  bool _useSequenceEffectBase = false;  // to _sequenceEffectBase, whatever the ID
  engine::Ref<SequenceEffectBase> _sequenceEffectBase;
  bool _cacheCompositeEffect = false;  // finds the composite that it stands in
  COMPONENT(GoToSequenceStepIDEffect, SequenceEffectBase)
};

class EventEffect : public SequenceEffectBase {
 public:
  engine::SceneEvent ExecuteEvent;

 protected:
  void CustomExecute() override;
  COMPONENT(EventEffect, SequenceEffectBase)
};

// Raises one of several events.
class SwitchEventEffect : public SequenceEffectBase {
 public:
  void SetIndex(int index) { _currentIndex = index; }

 protected:
  void CustomExecute() override;

 private:
  int _currentIndex = 0;  // one that isn't in the list halts the chain
  std::vector<engine::SceneEvent> _eventList;
  COMPONENT(SwitchEventEffect, SequenceEffectBase)
};

// Holds the chain until somebody says that it may go on.
class ExternallyEnabledEffect : public SequenceEffectBase {
 public:
  void SetCanContinue(bool canContinue) { _canContinue = canContinue; }
  void Continue();  // from this step on, whether or not it is waiting

 protected:
  void CustomExecute() override {}

 private:
  bool _canContinue = true;
  COMPONENT(ExternallyEnabledEffect, SequenceEffectBase)
};

// ----------------------------------------------------------------------------------------------------------- animators

// Lets a character play something, without waiting for its end.
class PlayAnimationEffect : public SequenceEffectBase {
 public:
  const std::string& GetCharacterID() const { return _characterID; }

 protected:
  void CustomExecute() override;

 private:
  std::string _characterID;
  std::string _animationID;  // a state, or a trigger
  int _animationLayerIndex = 0;
  bool _isTrigger = false;
  COMPONENT(PlayAnimationEffect, SequenceEffectBase)
};

// Waits until a character's animator is in a state.
class WaitAnimatorStateEffect : public SequenceEffectBase {
 public:
  const std::string& GetCharacterID() const { return _characterID; }

 protected:
  void CustomExecute() override { StartRoutine(WaitCRT()); }

 private:
  engine::Routine WaitCRT();

  std::string _characterID;
  int _layerIndex = 0;
  std::string _stateName;
  bool _waitForOtherStateAndBack = false;   // already in it, it must leave and enter it again
  float _delayAfterStateBeforeExecute = 0;  // seconds of game time
  engine::AnimatorId _stateHash;
  COMPONENT(WaitAnimatorStateEffect, SequenceEffectBase)
};

// --------------------------------------------------------------------------------------------------- setting one thing

// Remembered from one run of the game to the next.
class SetStoredIntEffect : public SequenceEffectBase {
 protected:
  void CustomExecute() override;

 private:
  std::string _storedKey = "PPKey";
  int _storedValue = 0;
  COMPONENT(SetStoredIntEffect, SequenceEffectBase)
};

class SetRichTextTextEffect : public SequenceEffectBase {
 public:
  void OnReset() override;

 protected:
  void CustomExecute() override;

 private:
  engine::Ref<engine::RichLabel> _textComponent;
  std::string _textContent;
  COMPONENT(SetRichTextTextEffect, SequenceEffectBase)
};

// The next three find what they set by its ID.

class SetTextContentEffect : public SequenceEffectBase {
 public:
  const std::string& GetTextID() const { return _textID; }

 protected:
  void CustomExecute() override;

 private:
  std::string _textID;
  std::string _textContent;
  COMPONENT(SetTextContentEffect, SequenceEffectBase)
};

class SetUIImageIDContentEffect : public SequenceEffectBase {
 public:
  const std::string& GetUIImageID() const { return _uiImageID; }

 protected:
  void CustomExecute() override;

 private:
  std::string _uiImageID;
  engine::Ref<engine::Sprite> _sprite;
  COMPONENT(SetUIImageIDContentEffect, SequenceEffectBase)
};

// Puts a transform where another one is.
class SetTransformPropertyEffect : public SequenceEffectBase {
 protected:
  void CustomExecute() override;

 private:
  std::string _transformId;
  engine::Ref<engine::Transform> _sourceTransform;
  bool _isLocal = false;  // each within its parent; the scale always is
  bool _applyPosition = true;
  bool _applyRotation = false;
  bool _applyScale = false;
  COMPONENT(SetTransformPropertyEffect, SequenceEffectBase)
};
