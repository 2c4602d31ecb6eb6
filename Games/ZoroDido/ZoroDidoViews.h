#pragma once

// What dresses a ride. The gameplay behaviours among them are set up after the main controller.

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Widgets.h"
#include "Games/ZoroDido/ZoroDidoMainController.h"
#include "ZidFramework/Core/Utilities.h"

// Lowers the view while the bike is in the air, and bumps it on landing.
class ZoroDidoCameraController : public GameplayBehaviourBase {
 public:
  engine::Ref<ZoroDidoMainController> MainController;
  engine::Ref<engine::Transform> CameraPositionTransform;  // rests at its parent's origin
  engine::Vector2 BumpScalingHeightRange{0, 50};           // metres fallen,
  engine::Vector2 BumpRange{0, 3};                         // and metres bumped for that
  engine::Curve BumpCurve = engine::Curve::EaseInOut();
  float BumpDuration = 0.25f;      // seconds
  float FallingDistance = -10;     // its height in the air
  float DistanceChangeSpeed = 50;  // metres per second
  float CurrentTiltOffset = 0;

  void OnGroundedWithFallHeight(float height);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFrame() override;

 private:
  engine::Routine BumpRoutine();
  void Approach(const engine::Vector3& place);

  float _normalDistanceCache = 0;
  engine::RoutineHandle _tiltRoutine;
  bool _isBumping = false;
  COMPONENT(ZoroDidoCameraController, GameplayBehaviourBase)
};

// The level's number, and how far down the bike is.
class ZoroDidoProgressView : public GameplayBehaviourBaseUpdateable {
 public:
  enum class SliderValueType { YDistance, TotalDistance };

  engine::Ref<ZoroDidoMainController> MainController;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Slider> Slider;
  engine::Ref<engine::Label> LevelNumberText;
  SliderValueType CurrentSliderValueType = SliderValueType::YDistance;
  engine::Ref<ZoroDidoPlayerController> PlayerController;
  engine::Vector3 LastPos, StartPos, EndPos;

  void OnCreated() override { Canvas->SetEnabled(false); }
  void Setup() override;
  void CustomUpdate() override;
  COMPONENT(ZoroDidoProgressView, GameplayBehaviourBaseUpdateable)
};

// Praises a landing, or pities it.
class ZoroDidoPlayerFloatingTextController : public GameplayBehaviourBase {
 public:
  engine::Ref<ZoroDidoMainController> MainController;
  engine::Ref<engine::Rectangle> FloatingTextRootTransform;
  engine::Ref<engine::SceneObject> FloatingTextTemplate;
  float MinHeightForText = 1;  // metres fallen
  std::vector<std::string> LandTextList{"PERFECT!", "AWESOME!", "NICE!", "WOW!"};
  bool SpawnCrashTexts = false;
  std::vector<std::string> CrashTextList{"OUCH!"};
  ShuffleBag LandTextIndices;
  engine::Ref<engine::AudioClip> clip;
  engine::Ref<engine::AudioSource> source;

  void OnGroundedWithFallHeight(float height);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void Show(const std::string& text) const;
  COMPONENT(ZoroDidoPlayerFloatingTextController, GameplayBehaviourBase)
};

// Dirt from the tyre: the sharper the turn, the more.
class ZoroDidoTurningVFXController : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  engine::Ref<engine::Transform> PSTransform;
  float RateOverDistanceMultiplier = 1;
  bool UseRateAngleRange = false;
  engine::Vector2 RateAngleRange{0, 3.6f};  // degrees a step, over which the curve runs
  engine::Curve RateAngleCurve = engine::Curve::EaseInOut();

  void ApplyTurningFactor(float t);  // degrees turned in this step
  COMPONENT(ZoroDidoTurningVFXController, engine::Component)
};
