/*
 * Catches the ball and lets it go again. A keypoint that the ball touches reports to its platform,
 * which gives the ball a centre and a speed through SetMovementParameters. A half tube then closes
 * its mouths until PlayerLeft, and opens its drop points after a quarter turn; the fever pipe
 * instead leads the ball through entry, stop and restart. Initialize must come before a catch,
 * because it works out the radius and the turning speed that the ball is given.
 */
#include "Games/VoduzaRadu/VoduzaRaduPlatforms.h"

#include "Games/VoduzaRadu/VoduzaRaduGameManager.h"
#include "Games/VoduzaRadu/VoduzaRaduPlayer.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

void SwitchKeypoints(const VoduzaRaduAbstractPlatform::Keypoints& points, bool isOn) {
  for (const auto& point : points) point->GetObject().SetActive(isOn);
}

}  // namespace

DESCRIBE(VoduzaRaduPlatformKeypoint, FIELDS(_isDropPoint))

void VoduzaRaduPlatformKeypoint::OnTriggerEnter(Collider& other) {
  // Another keypoint may have taken the ball in the same step, and switched this one off.
  if (other.GetObject().Tag != "Player" || !GetObject().IsActive()) return;
  if (!_isDropPoint) {
    ParentPlatform->PlayerEnteredKeypoint(*this, *OwnerOf<VoduzaRaduBallMovementController>(other), false);
  } else if (ParentPlatform->CanPlayerDropFromKeypoint(*this)) {
    VoduzaRaduGameManager::Instance->GameOver(false);
  }
}

// -------------------------------------------------------------------------------------------------------- any platform

DESCRIBE(VoduzaRaduAbstractPlatform, FIELDS(IsPlayerPlatform, _keypoints, _dropPoints, _collider))

void VoduzaRaduAbstractPlatform::OnFirstFrame() {
  // A keypoint uses its parent unchecked when the ball touches it, so this link has to be there
  // before the first contact.
  for (const auto& point : _keypoints) point->ParentPlatform = this;
  for (const auto& point : _dropPoints) point->ParentPlatform = this;
  SwitchKeypoints(_keypoints, false);
}

// At 180 degrees per second a quarter turn takes 0.5 seconds. A negative speed gives a negative
// time, which callers have to allow for.
float VoduzaRaduAbstractPlatform::GetQuarterTurnTime() const {
  return PlayerSpeedOnPlatform == 0 ? Infinity : 90 / PlayerSpeedOnPlatform;
}

void VoduzaRaduAbstractPlatform::ChangeTriggerState(bool isOn) {
  SwitchKeypoints(_keypoints, isOn);
  if (_collider) _collider->SetActive(isOn);
}

void VoduzaRaduAbstractPlatform::ChangeDropPointState(bool isOn) { SwitchKeypoints(_dropPoints, isOn); }

// A wait that is still running is replaced, so that an older one can't open the mouths too early.
void VoduzaRaduAbstractPlatform::PlayerLeft(float timeToWait) {
  StopRoutine(_c);
  _c = StartRoutine(WaitPlayerToLeave(timeToWait));
  _playerEntryKeypoint = nullptr;
}

Routine VoduzaRaduAbstractPlatform::WaitPlayerToLeave(float seconds) {
  if (seconds > 0) co_await Seconds(seconds);
  ChangeTriggerState(true);
}

bool VoduzaRaduAbstractPlatform::CanPlayerDropFromKeypoint(const VoduzaRaduPlatformKeypoint& point) const {
  return &point != _playerEntryKeypoint.Get();
}

// Gives the size of the list for a keypoint that isn't in it.
std::size_t VoduzaRaduAbstractPlatform::IndexOf(const VoduzaRaduPlatformKeypoint& keypoint) const {
  return std::ranges::find(_keypoints, &keypoint, [](const auto& each) { return each.Get(); }) - _keypoints.begin();
}

Vector3 VoduzaRaduAbstractPlatform::GetKeypointPosition(std::size_t index) const {
  return _keypoints.at(index)->GetTransform().GetPosition();
}

// ----------------------------------------------------------------------------------------------------------- half tube

DESCRIBE(VoduzaRaduPlatform, FIELDS(IsLast, _renderer, _arrowRenderer))

void VoduzaRaduPlatform::OnFirstFrame() {
  Super::OnFirstFrame();
  ChangeDropPointState(false);
  // The keypoints are off already; this takes away the solid part as well.
  ChangeTriggerState(false);
}

// The mouths lie across from each other, so half their distance is the radius, and speed over
// radius is the turn in radians. With mouths 4 metres apart and 8 metres per second, that is 4
// radians, or about 229 degrees, per second. A radius of 0 leaves the ball standing.
void VoduzaRaduPlatform::Initialize(float speed) {
  Radius = Distance(GetKeypointPosition(0), GetKeypointPosition(1)) / 2;
  PlayerSpeedOnPlatform = Radius > 0 ? speed / Radius * Degrees : 0;
}

void VoduzaRaduPlatform::SetMaterialAndArrow(const Ref<Material>& material, const Ref<Sprite>& arrowSprite) {
  if (material) _renderer->SetSharedMaterial(material);
  _arrowRenderer->Sprite = arrowSprite;
}

void VoduzaRaduPlatform::SendPlayer(VoduzaRaduBallMovementController& player) {
  PlayerEnteredKeypoint(*_keypoints.at(0), player, true);
}

void VoduzaRaduPlatform::PlayerEnteredKeypoint(VoduzaRaduPlatformKeypoint& keypoint,
                                               VoduzaRaduBallMovementController& player, bool ignoreZ) {
  VoduzaRaduGameManager& manager = *VoduzaRaduGameManager::Instance;
  if (IsLast) manager.GameWon();
  // Ends the fever before SetMovementParameters reports the change of side, so that the manager is
  // back in its normal mode by then.
  if (manager.IsFeverMode()) manager.SetFeverMode(false);
  _playerEntryKeypoint = &keypoint;
  player.SetMovementParameters(*this, &GetTransform(), IndexOf(keypoint) == 0,
                               ignoreZ ? Infinity : keypoint.GetTransform().GetPosition().z);
  // Closes both mouths, so that the ball isn't caught again by the tube it is already in.
  ChangeTriggerState(false);
  StartRoutine(WaitForDropPoints());
}

// Until the quarter turn is over the ball is still on its way in, and must not count as having
// overshot. A ball that stands still has an endless wait, so its drop points stay off.
Routine VoduzaRaduPlatform::WaitForDropPoints() {
  if (GetQuarterTurnTime() > 0) co_await Seconds(GetQuarterTurnTime());
  ChangeDropPointState(true);
}

void VoduzaRaduPlatform::PlayerLeft(float timeToWait) {
  ChangeDropPointState(false);
  // The sign is dropped because a negative turning speed gives a negative time, and
  // WaitPlayerToLeave would skip the wait for that.
  Super::PlayerLeft(std::abs(timeToWait));
}

void VoduzaRaduPlatform::ChangeY(float height, float timeToChange) {
  // Two glides at once would pull the tube to different heights.
  StopRoutines("TweenY");
  StartRoutine(TweenY(height, timeToChange));
}

Routine VoduzaRaduPlatform::TweenY(float height, float timeToChange) {
  const float start = _rigidbody->GetPosition().y;
  co_await Glide(timeToChange, [&](float t) {
    // Read afresh at each step, so that the glide changes only y and keeps what a drag or the
    // sliding level has done to x and z.
    const Vector3 place = _rigidbody->GetPosition();
    _rigidbody->SetPosition({place.x, Lerp(start, height, t), place.z});
  });
}

void VoduzaRaduPlatform::Rest() {
  // Comes first, since a waiting WaitForDropPoints would otherwise switch the drop points on again
  // after the next line.
  StopAllRoutines();
  ChangeDropPointState(false);
  const Vector3 place = GetTransform().GetPosition();
  GetTransform().SetPosition(Flat(place));
}

// ---------------------------------------------------------------------------------------------------------- fever pipe

DESCRIBE(VoduzaRaduFeverPlatform, FIELDS(_halfTubes, _halfTubePointers, _pipeTransform, _counterText, _coinTemplate,
                                         _coinSpawnPoint, _distanceBetweenCoins))

// In a quarter turn the ball gains as much as the pipe loses.
void VoduzaRaduFeverPlatform::Initialize(float speed) {
  // With a velocity of -20 and a radius of 2 the ball turns at 900 degrees per second: a quarter
  // turn takes 0.1 seconds, in which the pipe moves 2 metres, one radius.
  Radius = Distance(GetKeypointPosition(0), _halfTubes.at(0)->GetPosition());
  PlayerSpeedOnPlatform = Radius > 0 ? -90 * speed / Radius : 0;
}

void VoduzaRaduFeverPlatform::InitializeFeverLevel(float speed, float width) {
  Initialize(speed);
  // The stretch has to come first: it moves the pointers, from which the bends take their places
  // and the coins their length. The bends are only moved, and so keep their shape.
  _pipeTransform->SetLocalScale({1, 1, width});
  for (std::size_t i = 0; i < _halfTubePointers.size(); ++i)
    _halfTubes.at(i)->SetPosition(_halfTubePointers[i]->GetPosition());
  LayCoins(Distance(_halfTubePointers.at(0)->GetPosition(), _halfTubePointers.at(1)->GetPosition()));
}

void VoduzaRaduFeverPlatform::LayCoins(float length) {
  // A length of 10 with 3 metres between coins gives four, at 0, 3, 6 and 9.
  for (float way = 0; way < length; way += _distanceBetweenCoins) {
    Copy(_coinTemplate, _coinSpawnPoint->GetPosition() + Vector3::Forward * way, Quaternion::Identity, &GetTransform());
    // Without a positive distance the loop would never get any further, so it ends after the first
    // coin.
    if (_distanceBetweenCoins <= 0) return LogWarning("_distanceBetweenCoins must be above 0; the pipe gets one coin");
  }
}

void VoduzaRaduFeverPlatform::PlayerEnteredKeypoint(VoduzaRaduPlatformKeypoint& keypoint,
                                                    VoduzaRaduBallMovementController& player, bool ignoreZ) {
  const std::size_t index = IndexOf(keypoint);
  if (index == _keypoints.size()) return;
  if (index == 0) {
    // Switched on before the ball is handed over, so that the manager already knows of the fever
    // when the side changes. The infinite z below is passed whatever ignoreZ says, so entering the
    // pipe is no test of aim.
    VoduzaRaduGameManager::Instance->SetFeverMode(true);
    player.SetMovementParameters(*this, _halfTubes.at(0), true, Infinity);
    _playerEntryKeypoint = &keypoint;
  } else if (index == 1) {
    // The ball stops turning and stays in place while the pipe slides on, until the third keypoint
    // gives it the exit bend as its new centre.
    player.Stop();
  } else if (index == 2) {
    player.Continue(_halfTubes.at(1));
  }
}

void VoduzaRaduFeverPlatform::TurnOffColliders() {
  ChangeDropPointState(false);
  ChangeTriggerState(false);
}

void VoduzaRaduFeverPlatform::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Formation") VoduzaRaduGameManager::Instance->ReplaceFeverLevel();
}

// Moves the pipe towards -z: from 50 with an amount of 30 it ends at 20. As z is counted from the
// start, any other change of z during the glide is overwritten.
Routine VoduzaRaduFeverPlatform::TweenMoveIn(float amount, float time) {
  const float start = GetTransform().GetPosition().z;
  co_await Glide(time, [&](float t) {
    const Vector3 place = _rigidbody->GetPosition();
    _rigidbody->SetPosition({place.x, place.y, start - amount * t});
  });
}

// ------------------------------------------------------------------------------------------------- what lies in a tube

DESCRIBE(VoduzaRaduObstacle)

void VoduzaRaduObstacle::OnCollisionBegin(const Collision& collision) {
  if (collision.Collider->GetObject().Tag == "Player") VoduzaRaduGameManager::Instance->GameOver(true);
}

DESCRIBE(VoduzaRaduCurrencyController)

void VoduzaRaduCurrencyController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Player") return;
  CurrencyController::Instance->AddCurrency(1);
  // Gone with the first touch, so that a coin pays once.
  Destroy(&GetObject());
}
