/*
 * Plays steps one after another, each telling of its end through OnExecuted. A composite first
 * gathers its steps, then Setup subscribes to them, and only then may it be executed, since a step
 * that ends unheard would stop the chain. When a step reports, OnStepExecuted finds its place and
 * PlayNextEffect starts the one after it, until the composite itself completes. A proxy stands in
 * a chain for a step elsewhere, which it finds by ID through ProxyIDEffectController.
 */
#include "ZidFramework/Effects/SequenceEffects.h"

#include <algorithm>

#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Effects/SequenceSteps.h"

using namespace engine;

namespace {

// Steps that take no time run inside one another, and composites are set up so. A circle of them would never end.
class Nesting {
 public:
  Nesting() {
    // Thrown before the count goes up: the destructor doesn't run for an object whose constructor
    // threw, so the depth stays balanced.
    if (_depth == 1000) throw std::runtime_error("a circle of steps, none of which takes time");
    ++_depth;
  }
  ~Nesting() { --_depth; }

 private:
  inline static int _depth = 0;
};

}  // namespace

// ---------------------------------------------------------------------------------------------------------------- step

DESCRIBE(SequenceEffectBase, FIELDS(_executeInEnable, _id, _register, _shouldSkip, OnPreExecute, OnExecute),
         OPERATIONS(Execute, Setup, SetShouldSkip))

void SequenceEffectBase::Execute() {
  // Held until CustomExecute returns, so a step that finishes in a later frame no longer counts
  // towards the depth.
  const Nesting nesting;
  // Skipped steps raise this too, and as the flag is read afterwards, a listener can still decide
  // on skipping.
  OnPreExecute.Invoke();
  if (_shouldSkip) {
    // Completing at once lets the chain go on past a skipped step.
    Complete();
  } else {
    CustomExecute();
  }
}

void SequenceEffectBase::OnEnabled() {
  // Comes before Setup and Execute, so that a proxy reached from there can already find this step.
  if (_register && ProxyIDEffectController::Instance) ProxyIDEffectController::Instance->Register(*this);
  if (!_executeInEnable) return;
  Setup();
  Execute();
}
void SequenceEffectBase::OnFirstFrame() { OnExecuted.AddListener({this, &Self::RaiseExecute}); }
void SequenceEffectBase::OnDisabled() {
  // Asks for an ID rather than for _register, because GetEffect also registers steps that have
  // that switched off.
  if (!_id.empty() && ProxyIDEffectController::Instance) ProxyIDEffectController::Instance->Unregister(*this);
}

// ----------------------------------------------------------------------------------------------------------- composite

DESCRIBE(CompositeEffect, FIELDS(_sequenceEffectList, _cacheInactive, _showLog, _cacheInEnable, _setupInEnable),
         OPERATIONS(CacheEffectsFromChildren, ResetToFirstStep, PlayNextEffect, PlayEffect, PlayEffectWithID))

void CompositeEffect::OnEnabled() {
  Super::OnEnabled();
  if (_cacheInEnable) CacheEffectsFromChildren();
  if (_setupInEnable) Setup();
}

void CompositeEffect::CacheEffectsFromChildren() {
  // Inner composites gather their steps first, as the loop below reads their lists. Those on this
  // same object are passed over, this one among them, or the call would never end.
  for (const Ref<CompositeEffect>& inner : FindAllInChildren<CompositeEffect>(_cacheInactive))
    if (&inner->GetObject() != &GetObject()) inner->CacheEffectsFromChildren();

  std::vector<Ref<SequenceEffectBase>>& steps = _sequenceEffectList;
  steps = FindAllInChildren<SequenceEffectBase>();
  // Left in the list, the composite would play itself.
  std::erase(steps, this);
  for (std::size_t i = 0; i < steps.size(); ++i) {
    // An inner composite stays as a single step and its own steps leave this list, or they would
    // play twice. A, B, C, D, E, where B is a composite of C and D, becomes A, B, E.
    const Ref<CompositeEffect> inner = Cast<CompositeEffect>(steps[i]);
    if (!inner) continue;
    for (const Ref<SequenceEffectBase>& step : inner->_sequenceEffectList)
      if (const auto found = std::find(steps.begin(), steps.end(), step); found != steps.end()) steps.erase(found);
  }
}

void CompositeEffect::Setup() {
  const Nesting nesting;
  // Walks a copy, so that the loop survives a Setup that leads to this list being rebuilt.
  const std::vector<Ref<SequenceEffectBase>> steps = _sequenceEffectList;
  for (const Ref<SequenceEffectBase>& step : steps) {
    if (!step) continue;
    step->Setup();
    step->OnExecuted.AddListener({this, &Self::OnStepExecuted});
  }
  ResetToFirstStep();
}

int CompositeEffect::IndexOf(const SequenceEffectBase* step) const {
  const auto found = std::find(_sequenceEffectList.begin(), _sequenceEffectList.end(), step);
  return found == _sequenceEffectList.end() ? -1 : static_cast<int>(found - _sequenceEffectList.begin());
}

void CompositeEffect::PlayNextEffect() {
  const int count = static_cast<int>(_sequenceEffectList.size());
  // The index is that of the step played last, so it goes up before use. The count is signed
  // because the index can be -1: for an empty list, -1 < -1 is false and the composite completes
  // right away. Empty entries are passed over.
  while (_currentEffectIndex < count - 1) {
    const Ref<SequenceEffectBase> step = _sequenceEffectList[static_cast<std::size_t>(++_currentEffectIndex)];
    // Returns at once, since a step that takes no time may already have run the rest of the chain
    // inside this call.
    if (step) return Play(*step);
  }
  Complete();
}

void CompositeEffect::PlayEffect(const Ref<SequenceEffectBase>& step) {
  const int index = step ? IndexOf(step.Get()) : -1;
  // Empty references and steps outside this composite are ignored.
  if (index < 0) return;
  _currentEffectIndex = index;
  // A composite that has played before has its index at the end; the reset lets it play from its
  // first step again.
  if (const Ref<CompositeEffect> composite = Cast<CompositeEffect>(step)) composite->ResetToFirstStep();
  Play(*step);
}

void CompositeEffect::PlayEffectWithID(const std::string& id) {
  // Looks through the direct steps only, not inside inner composites, and plays the first match.
  for (const Ref<SequenceEffectBase>& step : _sequenceEffectList)
    if (step && step->GetID() == id) return PlayEffect(Ref(step));
  Log(LogLevel::Info, Join("PlayEffectWithID ", Quoted(id), " not found in sequence ", GetObject().Name), this);
}

void CompositeEffect::Play(SequenceEffectBase& step) {
  if (_showLog)
    Log(LogLevel::Info,
        Join("Executing effect of type ", Quoted(step.GetType().name), " on object ", Quoted(step.GetObject().Name)),
        &step);
  step.Execute();
}

void CompositeEffect::OnStepExecuted(SequenceEffectBase& step) {
  if (_showLog)
    Log(LogLevel::Warning, Join("On Executed listener ", step.GetType().name, " on composite ", GetObject().Name),
        &step);
  // The place comes from the step that reports, not from a counter: in A, B, C, executing B from
  // elsewhere goes on with C.
  _currentEffectIndex = IndexOf(&step);
  PlayNextEffect();
}

// ---------------------------------------------------------------------------------------------------------- controller

DESCRIBE(SequenceEffectController, FIELDS(_effect, _executeOnEnable),
         OPERATIONS(Execute, PlayNextEffect, PlayEffectWithID))

void SequenceEffectController::OnEnabled() {
  if (_executeOnEnable) Execute();
}
void SequenceEffectController::Execute() {
  _effect->CacheEffectsFromChildren();
  _effect->Setup();
  _effect->Execute();
}

// --------------------------------------------------------------------------------------------------------------- proxy

DESCRIBE(ProxyIDEffect, FIELDS(_otherEffectID, _continue, _waitForOtherEffect, _resetIfComposite, _requiresOtherEffect))

void ProxyIDEffect::SetOtherEffectID(const std::string& id, bool isContinue) {
  _continue = isContinue;
  _otherEffectID = id;
  // Looks the new ID up right away, so both fields have to be set before.
  Setup();
}

void ProxyIDEffect::Setup() {
  if (_isInSetup || !ProxyIDEffectController::Instance) return;  // a chain may lead back to itself
  _otherEffect = ProxyIDEffectController::Instance->GetEffect(_otherEffectID);
  if (!_otherEffect) {
    Log(LogLevel::Error,
        Join("Cannot find Effect with ID = ", Quoted(_otherEffectID), " - from game object name ",
             Quoted(GetObject().Name)),
        this);
  } else if (_requiresOtherEffect) {
    _isInSetup = true;
    _otherEffect->Setup();
    _isInSetup = false;
  }
}

void ProxyIDEffect::CustomExecute() {
  if (!ProxyIDEffectController::Instance) {
    Log(LogLevel::Error, Join("ProxyIDEffectController is null - called from ", GetObject().Name), this);
    return;
  }
  // Looked up afresh, as steps may have come or gone since Setup.
  _otherEffect = ProxyIDEffectController::Instance->GetEffect(_otherEffectID);
  if (!_otherEffect) {
    // A missing step that isn't required is passed over; a required one leaves the chain standing
    // here.
    if (!_requiresOtherEffect) return Complete();
    Log(LogLevel::Error,
        Join("Cannot find Effect with ID = ", Quoted(_otherEffectID), " on ProxyIDEffect on ", GetObject().Name), this);
    return;
  }
  if (_continue) {
    // Other kinds of step are left alone, and the settings for waiting and resetting play no part
    // here.
    if (const auto gate = Cast<ExternallyEnabledEffect>(_otherEffect)) gate->Continue();
    return;
  }

  // A local reference, because what runs below may point _otherEffect at another step.
  const Ref<SequenceEffectBase> other = _otherEffect;
  if (_waitForOtherEffect) {
    // Subscribes before executing: a step that takes no time ends inside Execute, and its event
    // would be missed.
    _didSubscribe = true;
    other->OnExecuted.AddListener({this, &ProxyIDEffect::OnOtherExecuted});
  }
  if (_resetIfComposite)
    if (const auto composite = Cast<CompositeEffect>(other)) composite->ResetToFirstStep();
  other->Execute();
  // Without waiting, this chain moves on as soon as Execute returns, even if the other step is
  // still busy.
  if (!_waitForOtherEffect) Complete();
}

// Without a required one it goes on listening: whatever executes the other step later moves this chain on as well.
void ProxyIDEffect::OnOtherExecuted(SequenceEffectBase& other) {
  _didSubscribe = false;
  if (_requiresOtherEffect) other.OnExecuted.RemoveListener({this, &Self::OnOtherExecuted});
  Complete();
}

void ProxyIDEffect::OnDisabled() {
  Super::OnDisabled();
  // The flag is set only while an answer is awaited. Dropping the listener then keeps the other
  // step from moving a disabled chain on.
  if (!_didSubscribe || !_otherEffect) return;
  _didSubscribe = false;
  _otherEffect->OnExecuted.RemoveListener({this, &Self::OnOtherExecuted});
}

// ------------------------------------------------------------------------------------------------------------ registry

DESCRIBE(ProxyIDEffectController)

void ProxyIDEffectController::Register(SequenceEffectBase& step) {
  if (!step.GetID().empty()) _idToEffectDict.Register(*this, step);
}

Ref<SequenceEffectBase> ProxyIDEffectController::GetEffect(const std::string& id) {
  if (Ref<SequenceEffectBase> known = _idToEffectDict.Find(id)) return known;
  // Searches the scenes only when the ID is unknown, and registers every step found that has an
  // ID, so later lookups are quick. An ID that doesn't exist repeats the whole search on each
  // call.
  for (const Ref<SequenceEffectBase>& step : FindAllInScenes<SequenceEffectBase>()) Register(*step);
  Ref<SequenceEffectBase> found = _idToEffectDict.Find(id);
  if (!found) LogError("ProxyIDEffectController - Cannot find effect with ID = ", Quoted(id));
  return found;
}
