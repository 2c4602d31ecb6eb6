#pragma once

#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/Singleton.h"

// One way to show a belly: 0 is thin, 1 is fat, and more goes on beyond that.
class DadazUredideDedaViewInflationBase : public engine::Component {
 public:
  float ValueInterpolationSpeed = 1;  // per second

  void SetValue(float value) { _targetValue = value; }
  void DoUpdate();
  virtual void RefreshInternalValue(float value) = 0;

 private:
  float _targetValue = 0;
  float _value = 0;
  COMPONENT(DadazUredideDedaViewInflationBase, engine::Component)
};

// By scaling bones and moving one.
class DadazUredideDedaViewInflationBone : public DadazUredideDedaViewInflationBase {
 public:
  struct TransformScaleBone {
    engine::Ref<engine::Transform> ScaleTransform;
    engine::Vector3 ScaleRangeMin{1, 1, 1};
    engine::Vector3 ScaleRangeMax{1, 1, 1};
    bool IsInvertedValue = false;  // undoes that scale, for what hangs on a bone that swells
    RECORD(TransformScaleBone)
  };

  std::vector<TransformScaleBone> Bones;
  engine::Ref<engine::Transform> OffsetTransform;  // may be none
  engine::Vector3 OffsetMax;                       // its local place at 1

  void RefreshInternalValue(float value) override;
  void OnCreated() override;

 private:
  engine::Vector3 _offsetMin;
  COMPONENT(DadazUredideDedaViewInflationBone, DadazUredideDedaViewInflationBase)
};

// By a blend shape and a size.
class DadazUredideDedaViewInflationFat : public DadazUredideDedaViewInflationBase {
 public:
  engine::Ref<engine::SkinnedMeshRenderer> Renderer;
  engine::Vector2 FatRange{0, 1};  // percent of its first blend shape
  engine::Ref<engine::Transform> ScaleTransform;
  engine::Vector2 ScaleRange{1, 2};

  void RefreshInternalValue(float value) override;
  COMPONENT(DadazUredideDedaViewInflationFat, DadazUredideDedaViewInflationBase)
};

// What is seen of a racer. It outlives one who falls over.
class DadazUredideDedaCharacterViewController : public engine::Component {
 public:
  inline static engine::PerRun<int> InflationEffectIndex;  // the look that new racers take

  engine::Ref<engine::Animator> Animator;  // "Speed", the triggers "Win" and "Punch", and a second layer for the punch
  engine::Ref<DadazUredideDedaViewInflationBase> InflationEffect;
  std::vector<engine::Ref<DadazUredideDedaViewInflationBase>> InflationEffects;
  engine::Ref<engine::SceneObject> BounceVfx;
  std::vector<engine::Ref<engine::AudioClip>> BounceClipList;
  engine::Ref<engine::AudioSource> BounceSfx;
  float AtanFactor = 0.32491f;  // how steeply the look follows the fat; with this one, 1 shows as 1
  float MaxFat = 5;             // what the look never quite reaches

  void SetFat(float fat);
  void SetSpeed(float speed);  // 0 to 1
  void Win();
  void Punch();
  void Bounce();

  void OnCreated() override;
  void OnFrame() override;

 private:
  engine::Tween _punchEnd;
  COMPONENT(DadazUredideDedaCharacterViewController, engine::Component)
};

// The higher, the fatter the player is.
class DadazUredideDedaPickupSoundEffect : public engine::Component {
 public:
  inline static Singleton<DadazUredideDedaPickupSoundEffect> Instance;

  engine::Vector2 PitchRange{0, 2};  // at no fat, and at 1
  engine::Ref<engine::AudioSource> Source;

  void Play(float fatValue);
  COMPONENT(DadazUredideDedaPickupSoundEffect, engine::Component)
};

// Shows how the joystick is moved, each time it is enabled.
class DadazUredideDedaTutorialHand : public engine::Component {
 public:
  engine::Ref<engine::Rectangle> TargetTransform;
  float OffsetRadius = 50;  // units of its canvas
  float AnimationTime = 3;  // real seconds of one pass
  int Loops = 2;
  bool DoPauseTime = false;  // the game and its joystick wait for it
  engine::SceneEvent OnDone;

  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void Finish();
  void Freeze(bool isFrozen);

  engine::Vector2 _startPosition;
  engine::Tween _passes;
  bool _isFreezing = false;
  COMPONENT(DadazUredideDedaTutorialHand, engine::Component)
};
