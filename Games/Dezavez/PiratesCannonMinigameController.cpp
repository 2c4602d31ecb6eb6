/*
 * Plays the duel as a chain of callbacks: the linstock's swing opens the aim, the stick keeps the
 * target up to date, letting go spawns the ball, and OnFrame flies it until it lands. Landing
 * leads either to the sinking or to the enemy's volley, after which the next turn starts or a
 * revival is offered. The camera's sequences share _activeTweenSequence, while _swing holds the
 * linstock's. Enter must come before a turn, since it fetches the ships and hangs them on the
 * circle's centre, and Exit takes them off again.
 */
#include "Games/Dezavez/PiratesCannonMinigameController.h"

#include "Engine/Scene/Time.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

using Duel = PiratesCannonMinigameController;

// Metres from the target at which the flight ends. It is also the least distance at which the
// camera lets go, so the camera is free before the ball is destroyed.
constexpr float kLandingDistance = 0.5f;

// The casts keep the fraction: 270 of 300 gives 0.9, where whole numbers would give 0.
float ShareOfHealth(int health, int full) {
  return InverseLerp(0.f, static_cast<float>(full), static_cast<float>(health));
}

}  // namespace

DESCRIBE(PiratesCannonMinigameController,
         FIELDS(HealthBarCanvas, _cannonAnchor, _joystickInput, AimCamera, CameraReturnTime,
                CannonBallFollowDistanceLerp, CameraReturnDelay, CameraFollowToDistance, OverlookVCam, OutroLength,
                ReticleDistance, ReticleSpeed, AimReticleCanvas, ReticleAxisLimitsX, ReticleAxisLimitsY,
                CannonBallTemplate, BallSpeed, CastMask),
         FIELDS(PlayerDamage, EnemyDamage, ImpactDelay, PlayerMaxHealth, AngularSpeed, _circleCenterTransform,
                LinstockTransform, LinstockSparks, EndAngle, AnimationDuration, pausedState, rebirthManger,
                isHitAudioClip, attackClip, isHitSource, pastOverState))

void PiratesCannonMinigameController::OnCreated() {
  HealthBarCanvas->SetVisible(false);
  // Stored before any swing, so that Exit can restore it even when a swing is cut off halfway.
  _linstockRest = LinstockTransform->GetLocalRotation();
  // Unlike the revival events, these two are not removed in OnDisabled; the handlers check
  // _isActive themselves.
  _joystickInput->OnJoystickDeltaChanged.AddListener({this, &Duel::JoystickUpdateListener});
  _joystickInput->OnJoystickReleased.AddListener({this, &Duel::JoystickReleasedListener});
}

void PiratesCannonMinigameController::OnEnabled() {
  rebirthManger->myRebirth.AddListener({this, &Duel::Rebirth});
  rebirthManger->dieEvent.AddListener({this, &Duel::Die});
}

void PiratesCannonMinigameController::OnDisabled() {
  if (!rebirthManger) return;
  rebirthManger->myRebirth.RemoveListener({this, &Duel::Rebirth});
  rebirthManger->dieEvent.RemoveListener({this, &Duel::Die});
}

void PiratesCannonMinigameController::Enter() {
  Super::Enter();
  const Ref<PiratesMainController> battle = FindInScenes<PiratesMainController>();
  _enemyShip = battle->GetEnemyShipInstance();
  _playerShip = battle->PlayerShipInstance;
  PlayerHealth = PlayerMaxHealth;
  HealthBarCanvas->SetVisible(false);
  HealthBarCanvas->EnemyTransform = &_enemyShip->GetTransform();
  ShowPlayerHealth();
  ShowEnemyHealth();

  Transform &own = _playerShip->GetTransform(), &enemy = _enemyShip->GetTransform();
  // The centre goes midway between the ships before they become its children, as moving it
  // afterwards would drag them along. Ships at x = -10 and x = 30 get a centre at x = 10 and
  // circle it at 20 metres.
  _circleCenterTransform->SetPositionAndRotation((own.GetPosition() + enemy.GetPosition()) * 0.5f,
                                                 Quaternion::Identity);
  own.SetParent(_circleCenterTransform);
  enemy.SetParent(_circleCenterTransform);

  // The aim starts in the middle of its limits: a yaw range from -30 to 10 starts at -10.
  _aimPoint = Vector2(ReticleAxisLimitsX.x + ReticleAxisLimitsX.y, ReticleAxisLimitsY.x + ReticleAxisLimitsY.y) * 0.5f;
  // In the first turn the stick works at once; in later turns it waits for the middle of the
  // swing.
  _joystickInput->IsSelfUpdating = true;
  AnimateLinstock();
  GetEye()->SetParent(CameraPoint);
}

void PiratesCannonMinigameController::Exit() {
  Super::Exit();
  // Killed, not completed as in AssignActiveSequence, which would run the calls still waiting in
  // the sequence.
  _activeTweenSequence.Kill();
  _swing.Kill();
  LinstockTransform->SetLocalRotation(_linstockRest);
  // The camera may still hang from the ball, so it is freed before the ball is destroyed below.
  GetEye()->SetParent(nullptr);
  GetEye()->SetPositionAndRotation(OverlookVCam->GetPosition(), OverlookVCam->GetRotation());
  if (_playerShip) {
    _playerShip->GetTransform().SetParent(nullptr);
    _playerShip->GetTransform().SetPositionAndRotation({}, Quaternion::Identity);
  }
  if (_enemyShip) _enemyShip->GetTransform().SetParent(nullptr);
  SetAiming(false);
  HealthBarCanvas->SetVisible(false);
  if (_cannonBallInstance) Destroy(&_cannonBallInstance->GetObject());
  _cannonBallInstance = nullptr;
  _cannonAnchor->SetLocalRotation(Quaternion::Identity);
}

void PiratesCannonMinigameController::AssignActiveSequence(const Tween& seq) {
  // Completing with true also runs the old sequence's waiting calls, so their effects are not lost
  // when it is replaced. The new sequence has already been built by then, because arguments are
  // evaluated before the call.
  _activeTweenSequence.Complete(true);
  _activeTweenSequence = seq;
}

Sequence PiratesCannonMinigameController::SettleCamera(float seconds) const {
  // The goal is the parent's own pose, so the caller must set the camera's parent first. Both
  // tweens run side by side.
  return NewSequence()
      .Append(MoveLocalTo(GetEye(), Vector3(), seconds))
      .Join(RotateLocalTo(GetEye(), Quaternion::Identity, seconds));
}

void PiratesCannonMinigameController::ShowPlayerHealth() {
  HealthBarCanvas->SetPlayerHealthFill(ShareOfHealth(PlayerHealth, PlayerMaxHealth));
  HealthBarCanvas->SetPlayerHealthValue(PlayerHealth);
}

void PiratesCannonMinigameController::ShowEnemyHealth() {
  HealthBarCanvas->SetEnemyHealthFill(ShareOfHealth(_enemyShip->Health, _enemyShip->MaxHealth));
  HealthBarCanvas->SetEnemyHealthValue(_enemyShip->Health);
}

// --------------------------------------------------------------------------------------------------- the player's shot

void PiratesCannonMinigameController::SetAiming(bool isAiming) {
  AimReticleCanvas->SetEnabled(isAiming);
  // JoystickUpdateListener tests this flag too, so clearing it freezes the aim and the stored
  // target.
  _joystickInput->IsSelfUpdating = isAiming;
}

void PiratesCannonMinigameController::AnimateLinstock() {
  const auto light = [this] {
    LinstockSparks->Play();
    SetAiming(true);
  };
  // With the default of one second, the linstock swings out for half a second, lights and opens
  // the aim, then swings back by the opposite angle to where it began.
  _swing = NewSequence()
               .Append(RotateBy(LinstockTransform, {0, 0, EndAngle}, AnimationDuration * 0.5f))
               .Call({this, light})
               .Append(RotateBy(LinstockTransform, {0, 0, -EndAngle}, AnimationDuration * 0.5f));
}

void PiratesCannonMinigameController::JoystickUpdateListener(Vector2 delta) {
  if (!_isActive || !_joystickInput->IsSelfUpdating) return;
  // Scaled by the frame time, so the speed doesn't depend on the frame rate. A delta of (1, 0)
  // held for half a second at a ReticleSpeed of 20 lowers the yaw by 10 degrees.
  _aimPoint -= delta * (ReticleSpeed * Time::Step);
  _aimPoint = {Clamp(_aimPoint.x, ReticleAxisLimitsX.x, ReticleAxisLimitsX.y),
               Clamp(_aimPoint.y, ReticleAxisLimitsY.x, ReticleAxisLimitsY.y)};

  // The middle of the view decides what a shot will reach. Without a hit, the target is the point
  // ReticleDistance along the ray, so the ball still has somewhere to fly, and _isHit tells
  // MoveBall which of the two it was.
  const Ray sight = AimCamera->ViewportToRay({0.5f, 0.5f});
  const Hit hit = Physics::Raycast(sight, ReticleDistance, CastMask, Triggers::Ignore);
  _isHit = !!hit;
  _cannonBallTarget = hit ? hit.Point : sight.At(ReticleDistance);
  _cannonBallTargetCollider = hit.Collider;

  // Pitch turns about x and yaw about y, so the parts swap places: a yaw of -5 and a pitch of 12
  // become (12, -5, 0).
  _cannonAnchor->SetLocalEuler({_aimPoint.y, _aimPoint.x, 0});
  AimReticleCanvas->SetEnabled(true);
}

void PiratesCannonMinigameController::JoystickReleasedListener() {
  if (!_isActive || !GameplayManager::Instance->IsInGameplay()) return;
  _swing.Complete();  // without its call: a shot before the swing's middle must not earn a second one
  SetAiming(false);
  _cannonBallInstance =
      ThisLevel::Spawn(CannonBallTemplate, _cannonAnchor->GetPosition(), _cannonAnchor->GetRotation());
  GetEye()->SetParent(_cannonBallInstance->CameraPoint);
  isHitSource->PlayOnce(attackClip);
  // The camera first settles on the ball's camera point, then draws back along its local z, half a
  // second in all.
  AssignActiveSequence(
      SettleCamera(0.25f).Append(MoveLocalTo(GetEye(), Axis::Z, -CannonBallFollowDistanceLerp, 0.25f)));
  HealthBarCanvas->SetVisible(false);
}

void PiratesCannonMinigameController::OnFrame() {
  if (!_isActive) return;
  // Turning the centre carries both ships, also during the enemy's answer; at the default 5
  // degrees per second a full circle takes 72 seconds.
  _circleCenterTransform->Rotate({0, AngularSpeed * Time::Step, 0});
  if (_cannonBallInstance) MoveBall();
}

void PiratesCannonMinigameController::MoveBall() {
  // MoveTowards doesn't overshoot, so a long frame ends at the target instead of beyond it.
  _cannonBallInstance->SetPosition(
      MoveTowards(_cannonBallInstance->GetPosition(), _cannonBallTarget, BallSpeed * Time::Step));
  const float distance = Distance(_cannonBallInstance->GetPosition(), _cannonBallTarget);
  // With CameraFollowToDistance at 0 the camera is let go at half a metre; with 3 it stays behind
  // three metres before the target. The larger value wins, so the release can't come later than
  // the landing.
  if (distance <= std::max(CameraFollowToDistance, kLandingDistance)) {  // the camera must not go with the ball
    _activeTweenSequence.Kill();
    GetEye()->SetParent(nullptr);
  }
  if (distance >= kLandingDistance) return;
  if (_isHit) {
    Strike();
  } else {
    Miss();
  }
  // Stops OnFrame from moving the ball, whichever way it ended.
  _cannonBallInstance = nullptr;
  // Damage may take the health below zero: an enemy with 100 left is at -40 after two hits of 70.
  if (_enemyShip->Health < 1) {
    WatchSinking();
  } else {
    AwaitAnswer();
  }
}

void PiratesCannonMinigameController::Strike() {
  _enemyShip->ReportHit(_cannonBallTarget, _cannonBallInstance->GetTransform().GetForward(), _cannonBallTargetCollider,
                        ImpactDelay);
  isHitSource->PlayOnce(isHitAudioClip);
  _cannonBallInstance->PreDestroy();
  Destroy(&_cannonBallInstance->GetObject());
  // The damage counts at once, but the bar shows it later, from AwaitAnswer, when the camera is
  // back at its overlook.
  _enemyShip->Health -= PlayerDamage;
}

void PiratesCannonMinigameController::Miss() {
  SceneObject& ball = _cannonBallInstance->GetObject();
  // Physics takes over at the speed and along the forward axis the ball already had, so a miss
  // flies on past its target until it is removed after three seconds.
  ball.FindOrAdd<Rigidbody>()->SetVelocity(ball.GetTransform().GetForward() * BallSpeed);
  Destroy(&ball, 3);
}

void PiratesCannonMinigameController::WatchSinking() {
  // Stops the circling before the flight below is built, because PiratesFlight reads the camera
  // location once and wouldn't follow a ship that moves on.
  _isActive = false;
  _enemyShip->Sink();
  AssignActiveSequence(PiratesFlight(GetEye(), *_enemyShip->OutroCameraLocation, CameraReturnTime)
                           .Wait(OutroLength)
                           .OnComplete({this, [this] { DoComplete(); }}));
}

// -------------------------------------------------------------------------------------------------- the enemy's answer

void PiratesCannonMinigameController::AwaitAnswer() {
  const auto showDamage = [this] {
    HealthBarCanvas->SetVisible(true);
    ShowEnemyHealth();
  };
  const auto fire = [this] {
    _enemyShip->ShootCannons();
    isHitSource->PlayOnce(attackClip);
  };
  // A camera tween left from the chase would pull against the flight to the overlook.
  KillTweensOf(GetEye());
  // With the default times, the enemy's loss shows 3 seconds after the landing, the cannons fire
  // at 4, the volley hits at 7 and the turn ends at 8.
  AssignActiveSequence(NewSequence()
                           .Wait(CameraReturnDelay)
                           .Append(PiratesFlight(GetEye(), *OverlookVCam, CameraReturnTime))
                           .Call({this, showDamage})
                           .Wait(1)
                           .Call({this, fire})
                           .Wait(3)
                           .Call({this, &Duel::TakeVolley})
                           .Wait(1)
                           .OnComplete({this, &Duel::EndTurn}));
}

void PiratesCannonMinigameController::TakeVolley() {
  isHitSource->PlayOnce(isHitAudioClip);
  // Stops at zero, so 20 health and a volley of 30 leave 0 and not -10 on the bar.
  PlayerHealth = std::max(PlayerHealth - EnemyDamage, 0);
  ShowPlayerHealth();
}

void PiratesCannonMinigameController::EndTurn() {
  // This runs as the sequence's own completion. Without clearing it, AssignActiveSequence in
  // BeginNextTurn would complete the sequence that is just ending.
  _activeTweenSequence = {};
  HealthBarCanvas->SetVisible(false);
  // Must precede BeginNextTurn, whose SettleCamera moves the camera onto its parent.
  GetEye()->SetParent(CameraPoint);
  if (PlayerHealth > 0) {
    BeginNextTurn();
  } else {
    OfferRevival();
  }
}

void PiratesCannonMinigameController::BeginNextTurn() {
  const auto begin = [this] {
    HealthBarCanvas->SetVisible(false);
    AnimateLinstock();
  };
  // The swing waits for the camera to arrive, so the aim opens with the view already in place.
  AssignActiveSequence(SettleCamera(CameraReturnTime).OnComplete({this, begin}));
}

// -------------------------------------------------------------------------------------------------------------- defeat

void PiratesCannonMinigameController::OfferRevival() {
  ChannelAds::ShowEndAds();
  const Ref<SceneObject> paused = FindObject("GS Paused");
  // Chooses the page before the paused state is entered: of these three canvases the revival one
  // is turned on and the others off. A canvas that isn't found is passed over.
  for (const std::string name : {"Rebirth Canvas", "Tutorial Canvas", "Canvas"})
    if (const Ref<Transform> canvas = paused ? paused->GetTransform().FindChild("Paused Object/" + name) : nullptr)
      canvas->GetObject().SetActive(name == "Rebirth Canvas");
  pausedState->ChangeToThisState();
}

// Health is not restored here but in Revive, the callback handed to the video.
void PiratesCannonMinigameController::Rebirth() { ChannelAds::WatchVideo({this, &Duel::Revive}); }

void PiratesCannonMinigameController::Revive() {
  // The health check also keeps a second answer from starting another turn after a revival.
  if (!_isActive || PlayerHealth > 0) return;  // the video's answer came after the player gave up
  ChannelAds::RestoreBanner();
  PlayerHealth = PlayerMaxHealth;
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  BeginNextTurn();
  ShowPlayerHealth();
}

void PiratesCannonMinigameController::Die() {
  GameLogic::Instance->ChangeState<GameStateGameplay>();  // a level is only lost in play
  GameplayManager::Instance->GameOver();
  StartRoutine(GameOver());
}

Routine PiratesCannonMinigameController::GameOver() {
  // Lets the frame that called GameOver end before pastOverState takes over; the second wait gives
  // that state a frame before the banner returns.
  co_await NextFrame();
  pastOverState->ChangeToThisState();
  co_await NextFrame();
  ChannelAds::RestoreBanner();
}
