/*
 * Runs a match from the intro through its rounds to the result. Setup builds the level, resets the
 * scores and plays the intro, and only the end of the intro starts the AI and the joystick. A goal
 * reaches LevelController_OnBallScored, which has the scoring controller count it and then either
 * pauses before the next round or, if that was the last goal, leaves the rest to DoTeamWin.
 * _player, _isBetweenRounds and IsGameOver tell the handlers which of these phases they are in.
 */
#include "Games/Rezararuza/RezararuzaMainController.h"

#include "Engine/Rendering/Camera.h"
#include "Games/Rezararuza/RezararuzaAi.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RezararuzaScoringController, FIELDS(Ui))

void RezararuzaScoringController::Initialize(int numberOfTeams, int rounds) {
  _scores.assign(numberOfTeams, 0);
  _round = 0;
  _maxRounds = rounds;
  SetRoundNumber();
  IsGameOver = false;
  Ui->InitializeUi(numberOfTeams);
}

int RezararuzaScoringController::IncreaseTeamScore(int teamIndex) {
  // An unknown team changes nothing, and the goal doesn't use up a round either.
  if (!HasIndex(_scores, teamIndex)) return -1;
  if (IsGameOver) return _scores[teamIndex];
  const int score = ++_scores[teamIndex];
  Ui->SetTeamScore(teamIndex, score);
  // IsGameOver is set before OnTeamWin goes out, so listeners already see the match as finished.
  // With 3 rounds, the third goal raises _round from 2 to 3 and ends it, whoever scored.
  IsGameOver = ++_round >= _maxRounds;
  if (IsGameOver) OnTeamWin.Invoke(GetCurrentBestTeam());
  return score;
}

int RezararuzaScoringController::GetCurrentBestTeam() const {
  const auto best = std::ranges::max_element(_scores);
  // A shared lead has no winner: scores of 1, 1 and 1 give -1, while 2 and 1 give team 0. The test
  // for 0 matters for a single team, which would otherwise lead without a goal.
  if (best == _scores.end() || *best == 0 || std::ranges::count(_scores, *best) > 1) return -1;
  return static_cast<int>(best - _scores.begin());
}

// _round counts finished rounds, so the first of three shows as "1 / 3".
void RezararuzaScoringController::SetRoundNumber() { Ui->SetSubText(Join(_round + 1, " / ", _maxRounds)); }

void RezararuzaScoringController::Unsetup(bool) {
  Ui->Hide();
  Ui->Cleanup();
}

DESCRIBE(RezararuzaMainController, FIELDS(RespawnZone, ScoringController, JoystickManager, CameraFollow, Indicator,
                                          LevelController, PlayerIndicatorTemplate, AfterScorePauseTime,
                                          IntroWaitTimePreLerp, IntroCameraLerpTime, IntroWaitTimePostLerp))

void RezararuzaMainController::OnCreated() {
  // Added once and not for each level, which is why the handler has to check _player itself.
  RespawnZone->OnRigidbodyEnter.AddListener({this, &Self::RespawnZone_OnRigidbodyEnter});
}

void RezararuzaMainController::Setup() {
  Super::Setup();
  // If building fails, _player stays empty, and the handlers that test it do nothing.
  if (!LevelController->SpawnLevel() || !LevelController->SpawnTeams()) return;
  _player = LevelController->GetPlayerInstance();
  _isBetweenRounds = false;
  ScoringController->Initialize(LevelController->GetTeamCount(), LevelController->GetBestOfCount());
  ThisLevel::Listen(ScoringController->OnTeamWin, {this, &Self::DoTeamWin});
  ThisLevel::Listen(LevelController->OnBallScored, {this, &Self::LevelController_OnBallScored});
  PlayIntro();
}

void RezararuzaMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _player = nullptr;
  Indicator->TrackedTransform = nullptr;
  LevelController->Cleanup();
}

void RezararuzaMainController::PlayIntro() {
  const Ref<Transform> camera = &Camera::GetMain()->GetTransform();
  // The usual view is noted before the camera jumps to the start point, because the tweens below
  // lead back to it.
  const Vector3 place = camera->GetLocalPosition(), turn = camera->GetLocalEuler();
  ThisLevel::RestoreCamera();
  ThisLevel::Restore(&CameraFollow->GetTransform());
  CameraFollow->GetTransform().SetPosition(_player->GetTransform().GetPosition());
  if (const Ref<Transform> start = LevelController->GetCameraStart())
    camera->SetPositionAndRotation(start->GetPosition(), start->GetRotation());
  // With the default times, the indicator appears after 1 second, the camera moves and turns
  // together for 2, and play starts after another 0.5, at 3.5 seconds.
  ThisLevel::Own(NewSequence()
                     .Wait(IntroWaitTimePreLerp)
                     .Call({this, &Self::ShowPlayerIndicator})
                     .Append(MoveLocalTo(camera, place, IntroCameraLerpTime))
                     .Join(RotateLocalTo(camera, turn, IntroCameraLerpTime))
                     .Wait(IntroWaitTimePostLerp)
                     .OnComplete({this, &Self::StartGameplay}));
}

void RezararuzaMainController::ShowPlayerIndicator() {
  if (PlayerIndicatorTemplate)
    _playerIndicator =
        ThisLevel::Spawn(PlayerIndicatorTemplate, _player->GetTransform().GetPosition(), Quaternion::Identity);
}

void RezararuzaMainController::StartGameplay() {
  if (_playerIndicator) Destroy(_playerIndicator);
  ScoringController->SetRoundNumber();
  ThisLevel::Follow(CameraFollow, &_player->GetTransform());
  for (const Ref<RezararuzaCharacter>& character : LevelController->GetCharacters())
    if (const auto ai = character->Find<RezararuzaCharacterAi>()) ai->PickState(true);
  // Listening starts only here, so the player can't run off during the intro.
  ThisLevel::Listen(JoystickManager->OnJoystickDeltaChanged, {this, &Self::JoystickDeltaChangedListener});
  ThisLevel::Listen(JoystickManager->OnJoystickReleased, {this, &Self::JoystickReleasedListener});
}

void RezararuzaMainController::CustomUpdate() {
  Indicator->TrackedTransform =
      _player && _player->IsCarrying() ? &LevelController->GetHoop()->GetTransform() : nullptr;
}

void RezararuzaMainController::JoystickDeltaChangedListener(const Vector2& delta) {
  // The stick's x is mirrored and its y becomes depth: (1, 0) gives (-1, 0, 0), and (0, 1) gives
  // (0, 0, 1). Letting go sends zero, which clears the direction.
  if (_player) _player->Movement->SetTargetDirection({-delta.x, 0, delta.y});
}

void RezararuzaMainController::LevelController_OnBallScored(int team) {
  ScoringController->IncreaseTeamScore(team);
  // After the last goal, IncreaseTeamScore has already run DoTeamWin through OnTeamWin by the time
  // it returns.
  if (ScoringController->IsGameOver) return;
  for (const Ref<RezararuzaCharacter>& character : LevelController->GetCharacters()) {
    character->Movement->Rigidbody->SetVelocity(Vector3::Zero);
    character->Interaction->DestroyBall();
    if (const auto ai = character->Find<RezararuzaCharacterAi>()) ai->Stop();
  }
  _isBetweenRounds = true;
  // A ball still lying free can be scored with during the pause; the earlier timer is dropped so
  // that the next round starts once.
  _pause.Kill();
  _pause = ThisLevel::After(AfterScorePauseTime, {this, &RezararuzaMainController::StartNextRound});
}

void RezararuzaMainController::StartNextRound() {
  _isBetweenRounds = false;
  // A goal during the pause can be the last one. LevelController_OnBallScored then returns before
  // it stops the timer, so this call still comes.
  if (ScoringController->IsGameOver) return;
  ScoringController->SetRoundNumber();
  LevelController->RespawnBalls();  // first, or nobody would see a ball to run for
  LevelController->RespawnAllCharacters();
}

void RezararuzaMainController::DoTeamWin(int teamIndex) {
  Indicator->TrackedTransform = nullptr;
  // Nobody bounces on in front of the winners.
  LevelController->GetHoop()->Trampoline->Find<Collider>()->SetEnabled(false);
  // At -1 nobody cheers, and the game counts as lost, as it does when another team wins.
  if (teamIndex >= 0)
    for (const auto& member : LevelController->GetTeam(teamIndex).Members) member->AnimatorController->Cheer();
  GameplayManager::Instance->EndGame(teamIndex == 0);
}

// A carrier who falls loses the ball in RespawnCharacter, so either branch may remove the last
// one. That is why the check for balls comes after both. Between rounds an empty court is normal,
// and StartNextRound brings the new balls.
void RezararuzaMainController::RespawnZone_OnRigidbodyEnter(const Ref<Rigidbody>& rb) {
  if (!_player) return;
  if (const auto ball = rb->Find<RezararuzaBallController>())
    LevelController->RemoveBall(ball);
  else if (const auto character = rb->Find<RezararuzaCharacter>())
    LevelController->RespawnCharacter(character);
  // A round without a ball could never end.
  if (!_isBetweenRounds && !ScoringController->IsGameOver && !LevelController->IsAnyBallInPlay())
    LevelController->RespawnBalls();
}
