/*
 * Handles what the stack and the balls touch along the run. Colliders are resolved to the
 * component that owns them, and points go to the score manager through one helper. A ball passes
 * through three types: the element times its fall, the ball remembers the player that launched it,
 * and the trigger later asks it to score, which counts only if that player is set.
 */
#include "Games/Rizora/LimberTrackObjects.h"

#include "Games/Rizora/LimberStack.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/AudioComponents.h"
#include "ZidFramework/Meta/PitchedAudio.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

void AddLimberScore(int points, const Transform& where) {
  ScoreManager::Instance->AddToCurrentScore(points, Vector2(Camera::GetMain()->WorldToScreen(where.GetPosition())));
  ScoreManager::Instance->SetDiplayScoreToCurrentScore();
}

// Equal parts up and sideways at half the speed: 10 gives about 3.5 along y and z, and nothing
// along the run.
Vector3 GetLimberDeflection(float launchSpeed) { return Vector3(0, 1, 1).Normalized() * (launchSpeed * 0.5f); }

}  // namespace

DESCRIBE(LimberObstacle, FIELDS(_markAnchor, _heightOffset, _targetHeight, OnPopUp), OPERATIONS(PopUp))

void LimberObstacle::OnCreated() { _markAnchor->SetLocalPosition(Vector3::Up * _heightOffset); }

// Setup() has to come first, since the target height is read here and the move is never started
// again.
void LimberObstacle::PopUp() {
  if (std::exchange(_hasDropped, true)) return;
  MoveLocalTo(_markAnchor, Vector3::Up * _targetHeight, 0.5f);
  OnPopUp.Invoke();
}

// --------------------------------------------------------------------------------------------------------------- balls

DESCRIBE(LimberLevelBallController, FIELDS(_rigidbody, _launchSpeed, _possiblePoints, _pointsText, _audioOnHit))

void LimberLevelBallController::OnCreated() {
  // The number picked is for the label alone; Score() adds one point whatever it shows.
  if (!_possiblePoints.empty()) _points = ListUtilityZid::GetAtRandomIndex(_possiblePoints);
  if (_pointsText) _pointsText->SetNumber(_points);
}

void LimberLevelBallController::OnCollisionBegin(const Collision& collision) {
  _rigidbody->UseGravity = true;
  const auto player = OwnerOf<LimberPlayerController>(collision);
  // This branch leaves _wasHit alone, so a ball that was only deflected can still be launched
  // later. After a launch, touching the ground lands here too, but _player stays set and the ball
  // can still score.
  if (!player || !player->IsBendingForwards) {
    _rigidbody->Constraints = FreezeNone;
    _rigidbody->SetVelocity(GetLimberDeflection(_launchSpeed));
  } else if (!std::exchange(_wasHit, true)) {
    _player = player;
    player->RecordBallHit();
    if (_audioOnHit) _audioOnHit->Play();
    _rigidbody->SetVelocity(Vector3(1, 1, 0).Normalized() * _launchSpeed);
  }
}

void LimberLevelBallController::Score() {
  if (_player) AddLimberScore(1, GetTransform());
}

DESCRIBE(LimberLevelBallElement, FIELDS(_levelBall, _dropSpeed))

void LimberLevelBallElement::Activate(float timeToPosition, float targetHeight) {
  if (std::exchange(_isActivated, true) || !_levelBall || _dropSpeed <= 0) return;
  const Vector3 position = _levelBall->GetTransform().GetPosition();
  // With the ball at 12, the target at 2 and a speed of 10, the fall takes 1 second; if 3 are
  // left, the drop waits 2.
  const float fallTime = (position.y - targetHeight) / _dropSpeed;
  if (fallTime >= 0) {
    StartRoutine(DropAfter(timeToPosition - fallTime));
    return;
  }
  // The ball is below the meeting height, so it is lifted first: for a height of 2, a speed of 10
  // and 3 seconds it starts at 32.
  _levelBall->GetTransform().SetPosition({position.x, targetHeight + _dropSpeed * timeToPosition, position.z});
  _levelBall->Drop(_dropSpeed);
}

Routine LimberLevelBallElement::DropAfter(float waitTime) {
  co_await Seconds(waitTime);
  if (_levelBall) _levelBall->Drop(_dropSpeed);
}

DESCRIBE(LimberBallTrigger)

void LimberBallTrigger::OnTriggerEnter(Collider& other) {
  if (const auto ball = OwnerOf<LimberLevelBallController>(other)) ball->Score();
}

// -------------------------------------------------------------------------------------------------------------- points

DESCRIBE(LimberCoin, FIELDS(_audioEffect))

void LimberCoin::OnTriggerEnter(Collider& other) {
  if (_isTaken || !(OwnerOf<LimberLevelBallController>(other) || OwnerOf<LimberPlayerController>(other))) return;
  _isTaken = true;  // two pieces may enter in one step
  AddLimberScore(1, GetTransform());
  if (_audioEffect) _audioEffect->Play();
  Destroy(&GetObject());
}

DESCRIBE(LimberMinigamePickup,
         FIELDS(PossibleMultipliers, PointsGainedText, DropSpeed, BallTransform, RotationSpeed, _launchSpeed))

void LimberMinigamePickup::OnCreated() {
  _rotationAxis = Random::OnSphere();
  BallTransform->SetUp(_rotationAxis);
  if (!PossibleMultipliers.empty()) _selectedMultiplier = ListUtilityZid::GetAtRandomIndex(PossibleMultipliers);
  PointsGainedText->Text = Join("x", _selectedMultiplier);
}

void LimberMinigamePickup::OnFrame() {
  if (_isPickedUp) return;
  GetTransform().Translate(Vector3::Down * (DropSpeed * Time::Step));
  BallTransform->RotateWorld(_rotationAxis, RotationSpeed * Time::Step);
}

void LimberMinigamePickup::OnCollisionBegin(const Collision& collision) {
  if (_isPickedUp || !OwnerOf<LimberPlayerController>(collision)) return;
  _isPickedUp = true;
  // Only the difference is added: a score of 40 with x3 gains 80 and ends at 120. Points earned
  // afterwards aren't multiplied.
  AddLimberScore(ScoreManager::Instance->CurrentScore * (_selectedMultiplier - 1), GetTransform());
  ThrowOff(&GetTransform())->SetVelocity(GetLimberDeflection(_launchSpeed));
}
