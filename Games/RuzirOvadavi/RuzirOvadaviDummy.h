#pragma once

#include <deque>

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

// Shows a flash in place of a body, a few times.
class RuzirOvadaviElectrifyEffect : public engine::Component {
 public:
  engine::Ref<engine::SpriteRenderer> Sprite;
  std::vector<engine::Ref<engine::Renderer>> CharacterRenderers;
  int Flashes = 3;
  float FlashDuration = 0.2f;  // seconds

  void Play(engine::Callback<> callback);  // called at the end

 private:
  engine::Routine EffectRoutine();
  void ShowFlash(bool isShown);

  engine::Callback<> _callback;
  COMPONENT(RuzirOvadaviElectrifyEffect, engine::Component)
};

// A dummy's figure, and its four ways to die.
class RuzirOvadaviCharacterViewController : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;
  engine::Ref<GenericRagdoll> Ragdoll;
  engine::Ref<engine::Renderer> MainMeshRenderer;
  engine::Ref<RuzirOvadaviElectrifyEffect> ElectrifyEffect;
  engine::Ref<engine::Material> BurntMaterial;  // optional
  engine::Ref<engine::ParticleSystem> ElectrifySmokeEffect;
  engine::Ref<engine::ParticleSystem> FireSmokeEffect;
  float RotationImpulse = 0;  // these two act on each piece of a burst body
  float ForceAmount = 0;
  std::vector<engine::Ref<engine::SceneObject>> BurstObjects;

  void SetSpeed(float value) { Animator->SetFloat("Speed", value); }
  void Stop();
  void FlyOff();
  void BurnUp();
  void Electrify();
  void Burst();

  void OnCreated() override;

 private:
  void Blacken();
  void Collapse();
  COMPONENT(RuzirOvadaviCharacterViewController, engine::Component)
};

// Walks down the road at the pace of its animation, after an agent.
class RuzirOvadaviDummyController : public engine::Component {
 public:
  inline static engine::PerRun<std::vector<engine::Ref<RuzirOvadaviDummyController>>> Dummies;  // the living ones
  inline static engine::PerRun<SafeEvent<>> OnDummyDied;

  engine::Ref<engine::NavigationAgent> Movement;  // on a child
  engine::Ref<RuzirOvadaviCharacterViewController> View;
  float Speed = 0;  // of the agent, units per second

  std::deque<engine::Vector3> PathfindingQueue;

  bool IsDead() const { return _isDead; }  // it can still be found until the frame ends
  void Stop();                             // for good; the others walk round it
  engine::Ref<engine::SceneObject> Die();  // the body stays unless the caller destroys it

  void OnEnabled() override { Dummies->push_back(this); }
  void OnDisabled() override { std::erase(*Dummies, engine::Ref(this)); }
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDestroyed() override { DismissAgent(); }

 private:
  void TakeNextPoint();
  void CentreView();
  void DismissAgent();

  engine::Vector3 _currentPathfindingTarget;
  bool _isDead = false;
  COMPONENT(RuzirOvadaviDummyController, engine::Component)
};
