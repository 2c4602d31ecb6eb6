#pragma once

// What costs the level, what earns points, and how they are shown.

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class BoxCollider;
class Canvas;
class Label;
}  // namespace engine

// Its trigger knocks the runner down.
class DivodOzirozObstacle : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _collided = false;
  COMPONENT(DivodOzirozObstacle, engine::Component)
};

// On the runner: collects what is tagged "Water".
class DivodOzirozCollectCurrency : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozCollectCurrency, engine::Component)
};

// Drags a trigger behind the runner, and gives points for all that is tagged "Death" and gets into it. It stands after
// the main controller in the list.
class DivodOzirozObjectCounter : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::BoxCollider> Trigger;

  engine::Ref<engine::Transform> ObjectToFollow;
  bool CanFollowObject = false;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { CanFollowObject = false; }
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozObjectCounter, GameplayBehaviourBase)
};

// The points of one level. They have nothing to do with the purse.
class DivodOzirozCurrencyController : public GameplayBehaviourBase {
 public:
  inline static Singleton<DivodOzirozCurrencyController> Instance;

  int CurrencyGetPerMissedObject = 0;
  int CurrencyAmountPerLvl = 0;  // nothing reads it
  int AmountPerCollectible = 0;  // times the multiplier

  int CurrencyAmount = 0;
  int Multiplier = 1;

  void Collect();
  void AddPoints(int amount);
  void SetMultiplier(int num);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(DivodOzirozCurrencyController, GameplayBehaviourBase)
};

// Shows the points, and the multiplier for a while after it has mattered.
class DivodOzirozUIController : public GameplayBehaviourBase {
 public:
  inline static Singleton<DivodOzirozUIController> Instance;

  engine::Ref<engine::Canvas> MainCanvas;
  engine::Ref<engine::Label> PointsTxt;
  engine::Ref<engine::Label> MultiplierTxt;
  engine::Ref<engine::SceneObject> AddScoreTemplate;  // with a label

  void SetPonts(int points, bool turnMultiplier);
  void SetMultiplier(int multiplier);
  engine::Routine ShowExtraPonts(int points);
  engine::Routine MultiplierHide();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  static constexpr int kMultiplierSeconds = 3;

  int _multiplierTimeOff = 0;  // seconds left
  COMPONENT(DivodOzirozUIController, GameplayBehaviourBase)
};
