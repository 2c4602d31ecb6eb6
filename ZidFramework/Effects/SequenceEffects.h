#pragma once

#include <string>
#include <vector>

#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

// Presentations that designers chain from small steps: a tween, a pause, a changed text, an event. Steps stand below a
// composite in the scene, and each begins when the one before it reports that it is done:
//
//   Finale:
//     components: { CompositeEffect: {}, SequenceEffectController: { _effect: . } }
//     children:
//       Wait: { components: { DelayEffect: { _delay: 0.5 } } }
//       Cheer: { components: { EventEffect: { ExecuteEvent: { target: Crowd, call: Cheer } } } }

// A step. SequenceSteps.h and TweenSteps.h hold those there are.
class SequenceEffectBase : public engine::Component {
 public:
  engine::SceneEvent OnPreExecute;            // before it begins, also when it is skipped
  engine::SceneEvent OnExecute;               // when it is done, for designers
  SafeEvent<SequenceEffectBase&> OnExecuted;  // and for code: whoever waits for it goes on

  const std::string& GetID() const { return _id; }
  void SetShouldSkip(bool shouldSkip) { _shouldSkip = shouldSkip; }

  virtual void Setup() {}  // before it is executed for the first time, and whenever its composite is set up
  void Execute();

  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnDisabled() override;

 protected:
  virtual void CustomExecute() = 0;  // its work; reports that it is done by Complete(), at once or later
  void Complete() { OnExecuted.Invoke(*this); }

 private:
  void RaiseExecute(SequenceEffectBase&) { OnExecute.Invoke(); }

  bool _executeInEnable = false;
  std::string _id;
  bool _register = false;  // found by its ID from anywhere in the scene
  bool _shouldSkip = false;
  COMPONENT(SequenceEffectBase, engine::Component)
};

// Plays the steps below it one after the other. It is a step itself, so chains nest: the steps of a composite below it
// belong to that one.
class CompositeEffect : public SequenceEffectBase {
 public:
  const std::vector<engine::Ref<SequenceEffectBase>>& GetSequenceEffectList() const { return _sequenceEffectList; }
  void CacheEffectsFromChildren();
  void Setup() override;
  void ResetToFirstStep() { _currentEffectIndex = -1; }  // played to its end, it begins anew only after this
  void PlayNextEffect();
  void PlayEffect(const engine::Ref<SequenceEffectBase>& step);  // and then those after it
  void PlayEffectWithID(const std::string& id);

  void OnEnabled() override;

 protected:
  void CustomExecute() override { PlayNextEffect(); }

 private:
  int IndexOf(const SequenceEffectBase* step) const;  // -1 for one that is none of its own
  void Play(SequenceEffectBase& step);
  void OnStepExecuted(SequenceEffectBase& step);

  std::vector<engine::Ref<SequenceEffectBase>> _sequenceEffectList;
  bool _cacheInactive = false;  // composites below it on inactive objects look for their steps too
  bool _showLog = true;
  bool _cacheInEnable = false;
  bool _setupInEnable = false;
  int _currentEffectIndex = -1;  // the step that was started or was done last
  COMPONENT(CompositeEffect, SequenceEffectBase)
};

// Starts a composite from its beginning, with the steps that it has then.
class SequenceEffectController : public engine::Component {
 public:
  void Execute();
  void PlayNextEffect() { _effect->PlayNextEffect(); }
  void PlayEffectWithID(const std::string& id) { _effect->PlayEffectWithID(id); }

  void OnEnabled() override;

 private:
  engine::Ref<CompositeEffect> _effect;
  bool _executeOnEnable = true;
  COMPONENT(SequenceEffectController, engine::Component)
};

// Runs a step that stands elsewhere in the scene, found by its ID.
class ProxyIDEffect : public SequenceEffectBase {
 public:
  const std::string& GetOtherEffectID() const { return _otherEffectID; }
  void SetOtherEffectID(const std::string& id, bool isContinue);
  void Setup() override;

  void OnDisabled() override;

 protected:
  void CustomExecute() override;

 private:
  void OnOtherExecuted(SequenceEffectBase& other);

  std::string _otherEffectID;
  bool _continue = false;            // releases an ExternallyEnabledEffect, whose chain then goes on in place of this
  bool _waitForOtherEffect = true;   // done when the other one is; else at once
  bool _resetIfComposite = false;    // a composite begins with its first step
  bool _requiresOtherEffect = true;  // off: without the other one it is done at once
  engine::Ref<SequenceEffectBase> _otherEffect;
  bool _didSubscribe = false;
  bool _isInSetup = false;
  COMPONENT(ProxyIDEffect, SequenceEffectBase)
};

// Knows the steps of the scene by their IDs.
class ProxyIDEffectController : public engine::Component {
 public:
  inline static Singleton<ProxyIDEffectController> Instance;

  void Register(SequenceEffectBase& step);
  void Unregister(const SequenceEffectBase& step) { _idToEffectDict.Unregister(step); }
  // One that never registered is found too. A missing one is logged.
  engine::Ref<SequenceEffectBase> GetEffect(const std::string& id);

 private:
  IDRegistry<SequenceEffectBase> _idToEffectDict;
  COMPONENT(ProxyIDEffectController, engine::Component)
};
