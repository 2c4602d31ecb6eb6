#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Core/Singleton.h"

// Draws the rope through its points.
class VudeZureziRopeRender : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> Rope;
  std::vector<engine::Ref<engine::Transform>> LinePoligon;

  void OnEnabled() override { Draw(); }
  void OnLateFrame() override { Draw(); }

 private:
  void Draw();
  COMPONENT(VudeZureziRopeRender, engine::Component)
};

// Turns the camera to keep the rope in view. Without points it stays as it is.
class VudeZureziCameraController : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> JointsToCalculateView;
  float Lerp = 0;  // 0 looks at their centre, 1 at the first

  void OnFrame() override;
  COMPONENT(VudeZureziCameraController, engine::Component)
};

// The yoyo once its rope has broken, and disabled until then: whirls the loose end about, and skips over the ground.
class VudeZureziYoyo : public engine::Component {
 public:
  float RotationSpeed = 0;  // degrees per second of the loose end
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Transform> RopeRoot;
  engine::Ref<engine::ParticleSystem> Iskre;  // sparks

  void OnFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Routine SparkCRT();

  int _touch = 1;  // the number of the next bounce
  float _rotationS = 0;
  COMPONENT(VudeZureziYoyo, engine::Component)
};

// A ring that shrinks towards the moment to tap, for designers to wire to a trick.
class VudeZureziUIcontroller : public engine::Component {
 public:
  inline static Singleton<VudeZureziUIcontroller> Instance;

  engine::Ref<engine::Canvas> MainCanvas;
  engine::Ref<engine::Rectangle> OuterCircle;

  void StartCrycleShrink(float time);
  void RestartCrycle();
  void ResetAndTurnOff();

  void OnFirstFrame() override;

 private:
  engine::Tween _tween;
  COMPONENT(VudeZureziUIcontroller, engine::Component)
};
