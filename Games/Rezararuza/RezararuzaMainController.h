#pragma once

#include "Games/Rezararuza/RezararuzaCharacter.h"
#include "Games/Rezararuza/RezararuzaViews.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"

// Counts goals, and names the winner after the last one.
class RezararuzaScoringController : public GameplayBehaviourBase {
 public:
  SafeEvent<int> OnTeamWin;  // -1 if no team is ahead of all others
  engine::Ref<RezararuzaScoringView> Ui;

  bool IsGameOver = false;

  void Initialize(int numberOfTeams, int rounds);
  int IncreaseTeamScore(int teamIndex);  // gives that team's score, -1 of no team
  int GetCurrentBestTeam() const;
  void SetRoundNumber();

  void OnCreated() override { Ui->Hide(); }
  void Setup() override { Ui->Show(); }
  void Unsetup(bool isQuittingGameplay) override;

 private:
  std::vector<int> _scores;
  int _round = 0;
  int _maxRounds = 0;
  COMPONENT(RezararuzaScoringController, GameplayBehaviourBase)
};

// A team ball game by joystick: grab a ball or bump it out of an opponent's hands, and jump from a trampoline into the
// hoop. Each goal ends a round, and after the last the player's team has to be ahead of all others.
class RezararuzaMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<RezararuzaRespawnDetectionZone> RespawnZone;
  engine::Ref<RezararuzaScoringController> ScoringController;
  engine::Ref<GameplayBehaviourInputManagerJoystick> JoystickManager;
  engine::Ref<FollowTargetTransformController> CameraFollow;
  engine::Ref<RezararuzaIndicatorUi> Indicator;
  engine::Ref<RezararuzaLevelController> LevelController;
  engine::Ref<engine::SceneObject> PlayerIndicatorTemplate;
  float AfterScorePauseTime = 3;  // all four in seconds
  float IntroWaitTimePreLerp = 1;
  float IntroCameraLerpTime = 2;
  float IntroWaitTimePostLerp = 0.5f;

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  void PlayIntro();
  void ShowPlayerIndicator();
  void StartGameplay();
  void StartNextRound();
  void JoystickDeltaChangedListener(const engine::Vector2& delta);
  void JoystickReleasedListener() { JoystickDeltaChangedListener({}); }
  void LevelController_OnBallScored(int team);
  void DoTeamWin(int teamIndex);
  void RespawnZone_OnRigidbodyEnter(const engine::Ref<engine::Rigidbody>& rb);

  engine::Ref<RezararuzaCharacter> _player;  // none unless a level stands
  engine::Ref<engine::SceneObject> _playerIndicator;
  engine::Tween _pause;
  bool _isBetweenRounds = false;
  COMPONENT(RezararuzaMainController, GameplayBehaviourBaseUpdateable)
};
