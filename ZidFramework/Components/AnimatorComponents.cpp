/*
 * Passes calls from scripts and scene events on to animators. An AnimatorID registers with the
 * main controller while enabled; the controller finds it by character and has it play a state or
 * set a trigger. It then raises an event with that ID, which AnimatorIDStringObjectActivation uses
 * to show and hide objects. Apart from these, one component forwards named calls to a single
 * animator, and another starts a crowd out of step.
 */
#include "ZidFramework/Components/AnimatorComponents.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"

using namespace engine;

DESCRIBE(SimpleAnimationController, FIELDS(Animator),
         OPERATIONS(ChangeState, SetSpeed, SetTrigger, ResetTrigger, Idle, Move, Shoot, Damage, Die, Victory))

void SimpleAnimationController::ChangeState(const std::string& stateName) {
  // Without an animator the call does nothing, as in the three methods below.
  if (Animator) Animator->Play(stateName);
}
void SimpleAnimationController::SetSpeed(float value) {
  if (Animator) Animator->SetFloat("Speed", value);
}
void SimpleAnimationController::SetTrigger(const std::string& triggerName) {
  if (Animator) Animator->SetTrigger(triggerName);
}
void SimpleAnimationController::ResetTrigger(const std::string& triggerName) {
  if (Animator) Animator->ResetTrigger(triggerName);
}

// -------------------------------------------------------------------------------------------------------- by character

DESCRIBE(AnimatorID, FIELDS(_id, _animator, OnPlay, OnTrigger), OPERATIONS(Trigger))

void AnimatorID::Play(const std::string& animationID, int animationLayerIndex) {
  if (_animator) _animator->PlayOn(animationID, animationLayerIndex);
  // Raised even without an animator, so listeners still hear of the ID.
  OnPlay.Invoke(animationID);
}

void AnimatorID::Trigger(const std::string& triggerID) {
  if (_animator) _animator->SetTrigger(triggerID);
  OnTrigger.Invoke(triggerID);
}

void AnimatorID::OnEnabled() {
  if (AnimatorIDMainController::Instance) AnimatorIDMainController::Instance->Register(*this);
}
void AnimatorID::OnDisabled() {
  if (auto controller = AnimatorIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

DESCRIBE(AnimatorIDMainController)

bool AnimatorIDMainController::Play(const std::string& characterID, const std::string& animationID, bool isTrigger,
                                    int animationLayerIndex) {
  // An unknown character has been logged by GetAnimatorID; here it just gives false.
  const Ref<AnimatorID> character = GetAnimatorID(characterID);
  if (!character) return false;
  // The same ID serves as trigger or as state name; the layer counts for a state alone.
  if (isTrigger) {
    character->Trigger(animationID);
  } else {
    character->Play(animationID, animationLayerIndex);
  }
  return true;
}

Ref<AnimatorID> AnimatorIDMainController::GetAnimatorID(const std::string& characterID) const {
  const Ref<AnimatorID> found = _characterIDToAnimatorID.Find(characterID);
  if (!found) LogError("CharacterID \"", characterID, "\" not found!");
  return found;
}

DESCRIBE(AnimatorIDStringObjectActivation, FIELDS(_animatorID, _animationDataList), OPERATIONS(OnPlay))

void AnimatorIDStringObjectActivation::OnPlay(const std::string& id) {
  // The entries are applied in order, so an object named in two of them ends up as the later one
  // says.
  for (const Data& data : _animationDataList) {
    // A match anywhere in the ID will do, with case respected: "Run" fits "FastRun" but not
    // "running". Without a match both lists are switched the other way round.
    const bool isMatch = id.find(data.ContainedString) != std::string::npos;
    for (const auto& object : data.ObjectsToActivateList)
      if (object) object->SetActive(isMatch);
    for (const auto& object : data.ObjectsToDeactivateList)
      if (object) object->SetActive(!isMatch);
  }
}

// It goes on listening while disabled: what it hides may be itself.
void AnimatorIDStringObjectActivation::OnEnabled() {
  for (SceneEventString* event : {&_animatorID->OnPlay, &_animatorID->OnTrigger}) {
    // Since it is not removed on disabling, the listener may still be there from last time.
    // Removing it first keeps one ID from being handled twice.
    event->RemoveListener({this, &Self::OnPlay});
    event->AddListener({this, &Self::OnPlay});
  }
}

void AnimatorIDStringObjectActivation::OnReset() {
  // Fills the field only while it is empty, so a chosen one is kept.
  if (!_animatorID) _animatorID = FindInChildren<AnimatorID>();
}

DESCRIBE(AnimatorIDStringObjectActivation::Data,
         FIELDS(ContainedString, ObjectsToActivateList, ObjectsToDeactivateList))

// -------------------------------------------------------------------------------------------------------------- crowds

DESCRIBE(SetAnimatorsInWave, FIELDS(UseRandomOffsync, NormalizedOffsync, AnimatorList))

void SetAnimatorsInWave::OnEnabled() {
  const int count = static_cast<int>(AnimatorList.size());
  // Spreads one cycle evenly and overwrites the field: 4 animators give 0.25, and so start times
  // of 0.75, 0.5, 0.25 and 0. The first in the list is furthest ahead.
  if (count > 0 && !UseRandomOffsync) NormalizedOffsync = 1.f / count;
  for (int i = 0; i < count; ++i) {
    const float time = UseRandomOffsync ? Random::Value() : NormalizedOffsync * (count - 1 - i);
    // An empty entry is skipped but keeps its place in the wave.
    if (AnimatorList[i]) AnimatorList[i]->PlayAt(0, 0, time);
  }
}

void SetAnimatorsInWave::OnReset() {
  if (AnimatorList.empty()) AnimatorList = FindAllInChildren<Animator>();
}
