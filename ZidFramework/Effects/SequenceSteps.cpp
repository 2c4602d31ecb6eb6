/*
 * Does the work of single steps: waiting, jumping within a composite, raising events, playing or
 * awaiting animations, and setting one value or object. Each does its work in CustomExecute or in
 * a routine started from it, and reaching Complete is what lets the chain go on. A step that
 * returns without Complete holds the chain where it is, and several use this when a lookup or
 * check fails. Targets known by ID are found through the scene's controllers when the step runs.
 */
#include "ZidFramework/Effects/SequenceSteps.h"

#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------------------- flow

DESCRIBE(DelayEffect, FIELDS(_delay))

Routine DelayEffect::DelayCRT() {
  co_await Seconds(_delay);
  Complete();
}

DESCRIBE(GoToSequenceStepIDEffect, FIELDS(_compositeEffect, _sequenceEffectStepID, _callOnExecute,
                                          _useSequenceEffectBase, _sequenceEffectBase, _cacheCompositeEffect))

void GoToSequenceStepIDEffect::SetupData(const Ref<CompositeEffect>& composite, const std::string& stepID) {
  _compositeEffect = composite;
  _sequenceEffectStepID = stepID;
}
void GoToSequenceStepIDEffect::Setup() {
  // Overwrites a composite given through SetupData or in content, so a caller that passes its own
  // must leave this flag off.
  if (_cacheCompositeEffect) _compositeEffect = FindInParents<CompositeEffect>();
}
void GoToSequenceStepIDEffect::CustomExecute() {
  if (_compositeEffect) {
    if (_useSequenceEffectBase) {
      _compositeEffect->PlayEffect(_sequenceEffectBase);
    } else {
      _compositeEffect->PlayEffectWithID(_sequenceEffectStepID);
    }
  }
  // Off, the jump alone carries the chain on, and without a composite it halts here. On, the jump
  // is made first and then this step's own chain continues beside it.
  if (_callOnExecute) Complete();
}

DESCRIBE(EventEffect, FIELDS(ExecuteEvent))

void EventEffect::CustomExecute() {
  // Raised ahead of Complete, so the event comes before the next step begins.
  ExecuteEvent.Invoke();
  Complete();
}

DESCRIBE(SwitchEventEffect, FIELDS(_currentIndex, _eventList), OPERATIONS(SetIndex))

void SwitchEventEffect::CustomExecute() {
  // With three events, 0 to 2 pass. The check must stay ahead of the subscript, which doesn't test
  // its index.
  if (!HasIndex(_eventList, _currentIndex)) return;
  _eventList[_currentIndex].Invoke();
  Complete();
}

DESCRIBE(ExternallyEnabledEffect, FIELDS(_canContinue), OPERATIONS(SetCanContinue, Continue))

void ExternallyEnabledEffect::Continue() {
  // A call while _canContinue is false is dropped, not remembered: setting the flag later releases
  // nothing until Continue is called again.
  if (_canContinue) Complete();
}

// ----------------------------------------------------------------------------------------------------------- animators

namespace {

// Null when there is none, so callers must test the result; the step is passed along to the log.
AnimatorIDMainController* FindAnimators(const Component& step) {
  AnimatorIDMainController* animators = AnimatorIDMainController::Instance.Get();
  if (!animators) Log(LogLevel::Error, "The scene has no AnimatorIDMainController", &step);
  return animators;
}

}  // namespace

DESCRIBE(PlayAnimationEffect, FIELDS(_characterID, _animationID, _animationLayerIndex, _isTrigger))

void PlayAnimationEffect::CustomExecute() {
  AnimatorIDMainController* animators = FindAnimators(*this);
  // Completes only if Play returns true; otherwise the chain stays at this step.
  if (animators && animators->Play(_characterID, _animationID, _isTrigger, _animationLayerIndex)) Complete();
}

DESCRIBE(WaitAnimatorStateEffect,
         FIELDS(_characterID, _layerIndex, _stateName, _waitForOtherStateAndBack, _delayAfterStateBeforeExecute))

Routine WaitAnimatorStateEffect::WaitCRT() {
  const AnimatorIDMainController* animators = FindAnimators(*this);
  const Ref<AnimatorID> character = animators ? animators->GetAnimatorID(_characterID) : nullptr;
  if (!character) co_return;
  // Taken from the name on each run, so a changed _stateName counts from the next run on.
  _stateHash = _stateName;
  co_await NextFrame();

  // Captures the routine's own variables by reference, which is sound because they live on across
  // each co_await.
  const auto isInState = [&] { return character->GetAnimator()->IsPlaying(_stateHash, _layerIndex); };
  // Already in the state, it first waits for the animator to leave, and the loop below then waits
  // for its return. If it starts outside the state, the flag changes nothing.
  if (_waitForOtherStateAndBack && isInState()) {
    while (isInState()) co_await NextFrame();
    co_await NextFrame();
  }
  while (!isInState()) co_await NextFrame();
  if (_delayAfterStateBeforeExecute > 0) co_await Seconds(_delayAfterStateBeforeExecute);
  Complete();
}

// --------------------------------------------------------------------------------------------------- setting one thing

DESCRIBE(SetStoredIntEffect, FIELDS(_storedKey, _storedValue))

void SetStoredIntEffect::CustomExecute() {
  Store(_storedKey, _storedValue);
  Complete();
}

DESCRIBE(SetRichTextTextEffect, FIELDS(_textComponent, _textContent))

void SetRichTextTextEffect::OnReset() {
  // Fills only an empty field, so a label chosen by hand is kept.
  if (!_textComponent) _textComponent = FindInChildren<RichLabel>();
}
void SetRichTextTextEffect::CustomExecute() {
  _textComponent->SetText(_textContent);
  Complete();
}

DESCRIBE(SetTextContentEffect, FIELDS(_textID, _textContent))

void SetTextContentEffect::CustomExecute() {
  if (TextIDMainController::Instance->Setup(_textID, _textContent)) Complete();
}

DESCRIBE(SetUIImageIDContentEffect, FIELDS(_uiImageID, _sprite))

void SetUIImageIDContentEffect::CustomExecute() {
  if (UIImageIDMainController::Instance->Setup(_uiImageID, _sprite)) Complete();
}

DESCRIBE(SetTransformPropertyEffect,
         FIELDS(_transformId, _sourceTransform, _isLocal, _applyPosition, _applyRotation, _applyScale))

void SetTransformPropertyEffect::CustomExecute() {
  const Ref<TransformID> found = TransformIDMainController::Instance->GetTransformID(_transformId);
  // An ID that isn't found halts the chain, with the target untouched.
  if (!found) return;
  Transform& target = *found->GetReference();
  const Transform& source = *_sourceTransform;
  // Read and written in the same space. A source at local x 1, under an unrotated, unscaled parent
  // at x 10, gives the target x 1 within its own parent if _isLocal is on, else world x 11.
  if (_applyPosition) Place(target, _isLocal, PositionOf(source, _isLocal));
  if (_applyRotation) Turn(target, _isLocal, RotationOf(source, _isLocal));
  if (_applyScale) target.SetLocalScale(source.GetLocalScale());
  Complete();
}
