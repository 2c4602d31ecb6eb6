#pragma once

// The end of a level: from tornado to tornado, until the runner misses one and wins.

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Singleton.h"

class DivodOzirozTornado;

// A platform with a tornado on it.
class DivodOzirozMinigame : public engine::Component {
 public:
  engine::Ref<engine::Transform> SpawnNextPositionholder;
  engine::Ref<DivodOzirozTornado> Tornado;

  void OnFirstFrame() override;
  COMPONENT(DivodOzirozMinigame, engine::Component)
};

// Adds platforms, each with a faster tornado than any before, also in earlier levels.
class DivodOzirozMinigameController : public engine::Component {
 public:
  inline static Singleton<DivodOzirozMinigameController> Instance;

  engine::Ref<engine::SceneObject> MinigameTemplate;
  float LastTornadoSpeed = 0;  // both in metres per second
  float SpeedAdd = 0;

  engine::Ref<DivodOzirozMinigame> LastMinigame;

  void SpawnNextTornado();
  void CleanPlatforms();

 private:
  std::vector<engine::Ref<engine::SceneObject>> _platforms;
  COMPONENT(DivodOzirozMinigameController, engine::Component)
};

// Hurls the runner on to the next platform: the nearer to the tornado's middle, the higher and further.
class DivodOzirozTornadoJump : public engine::Component {
 public:
  engine::Ref<engine::Transform> Tornado;
  float JumpStrenght = 0;  // all in metres per second
  float ForwardStrenght = 0;
  float MinimumForceToTriggerAnimation = 0;  // above it, the animator's "Fall" becomes 1
  engine::Curve JumpStrenghtModifier;        // by the metres from the middle

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozTornadoJump, engine::Component)
};

// Over the floors named "1", "2" and "3", which set the multiplier to one more than that. It counts once.
class DivodOzirozLandignAfterTornado : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozLandignAfterTornado, engine::Component)
};

// The runner wins here.
class DivodOzirozGameWon : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozGameWon, engine::Component)
};
