#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/ThisLevel.h"

namespace engine {
class Image;
class Label;
class Rectangle;
}  // namespace engine
class FloatingText;

// The score on the screen: in the menu, during play and at the end. Each has a plain label or a rich one.
class ScoreView : public engine::Component {
 public:
  engine::Ref<engine::Label> HighScoreMenuText;
  engine::Ref<engine::Label> HighScoreMenuText_RichText;
  engine::Ref<engine::Label> HighScoreGameOver;
  engine::Ref<engine::Label> HighScoreGameOver_RichText;
  engine::Ref<engine::Label> CurrentScoreGameplay;
  engine::Ref<engine::Label> CurrentScoreGameplay_RichText;

  bool UseGameplayScoreScalingOnChange = false;  // the score pops when it changes
  engine::Ref<engine::Transform> CurrentScoreGameplayTransform;
  engine::Curve ScoreScalingCurve = engine::Curve::Constant(1);
  float ScoreScalingTime = 0.25f;   // seconds of game time
  float ScoreScalingAmplitude = 1;  // times the curve

  engine::Ref<engine::SceneObject> NewRecordGameOver;  // seen while the score is the best ever

  engine::Ref<engine::SceneObject> FloatingTextScoreTemplate;  // "+5", where somebody scored
  engine::Ref<engine::Rectangle> ScoreFloatingTextTargetTransform;
  engine::Vector3 FloatingTextStartOffset;  // both in pixels
  engine::Vector3 FloatingTextEndOffset;

  void ApplyPerfectWin();  // "Perfect!"

  void OnFirstFrame() override;

 private:
  void OnDisplayScoreChanged(int score);
  void OnMaxScoreChanged(int score);
  void OnNewRecordReached(bool isRecord);
  void OnScoreAdded(int amount, engine::Vector2 screenPosition);
  void OnGameWon(int levelIndex);
  engine::Routine ScaleCRT();
  COMPONENT(ScoreView, engine::Component)
};

// ------------------------------------------------------------------------------------------------------- score pickups

class PickupScoreComponent : public engine::Component {
 public:
  int ScoreAmount = 10;
  COMPONENT(PickupScoreComponent, engine::Component)
};

// On whoever picks them up: texts fly to the score, which goes up as they arrive. The pickups stay as they are.
class PickupScoreController : public engine::Component {
 public:
  engine::Ref<engine::Rectangle> PickupTweenTargetTransform;  // what the texts are placed on
  engine::Ref<engine::SceneObject> PickupTemplate;
  float SpawnTime = 0.5f;                // seconds of game time, from the first text to the last
  bool UseSingleScorePickup = true;      // a text for each point; off: one with the whole amount
  bool UseCollisionScreenPoint = false;  // texts start at what was touched; off: at this
  engine::Ref<engine::Transform> SpawnReferenceTransform;
  bool IsSpawnReferenceTransformScreenPoint = false;  // it is part of the interface
  bool UseOnTriggerEnter = false;                     // off: somebody calls ProcessCollider
  engine::Vector3 FloatingTextStartOffset;            // both in pixels
  engine::Vector3 FloatingTextEndOffset;

  void ProcessCollider(engine::Collider& collider);
  void OnCompletedAddSingleScore(engine::Ref<FloatingText> text);

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Vector3 FindScreenPosition(const engine::Collider& collider) const;
  engine::Routine PickupCRT(engine::Vector3 position, int amount);
  void Spawn(const engine::Vector3& position, const std::string& text, int score);
  COMPONENT(PickupScoreController, engine::Component)
};

// ----------------------------------------------------------------------------------------------------- fever and stars

// A while in which everything counts for more, or whatever the game makes of it.
class FeverManager : public engine::Component, public Fleeting {
 public:
  inline static Singleton<FeverManager> Instance;

  float FeverDuration = 5;  // seconds of game time
  bool IsInFever = false;
  SafeEvent<bool, bool> OnIsInFeverChanged;  // whether it is on; began, or ended because the time was up

  void StartFever();  // one that is on ends no later for it
  void StopFever(bool internalTimeout);

  void EndWithLevel() override;
  void OnFirstFrame() override;

 private:
  void OnGameEnd(int levelIndex) { StopFever(false); }
  engine::Routine FeverCRT();
  COMPONENT(FeverManager, engine::Component)
};

// How well a level went.
class CompletionStarsController : public engine::Component {
 public:
  std::vector<float> PercentageThresholdPerStarList{1.5f, 2};  // for whoever rates
  int CurrentStarCount = 0;
  SafeEvent<int> OnStarCountChanged;

  void SetStarCount(int count);
  COMPONENT(CompletionStarsController, engine::Component)
};

class CompletionStarsView : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Image>> StarImageList;

  void OnCreated() override;

 private:
  void OnStarCountChanged(int count);
  COMPONENT(CompletionStarsView, engine::Component)
};
