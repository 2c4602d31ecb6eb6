#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Games/Dezavez/PiratesHealthBarCanvas.h"
#include "Games/Dezavez/PiratesMainController.h"
#include "Publishing/Channel/RewardedFlows.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/StateMachine.h"

// The duel. In each turn the stick aims, letting go fires, the camera follows the ball, and the enemy answers.
class PiratesCannonMinigameController : public PiratesMinigameControllerBase {
 public:
  engine::Ref<PiratesHealthBarCanvas> HealthBarCanvas;
  engine::Ref<engine::Camera> AimCamera;
  float CameraReturnTime = 1;                   // seconds
  float CannonBallFollowDistanceLerp = 5;       // metres behind the ball
  float CameraReturnDelay = 2;                  // seconds after the ball has landed
  float CameraFollowToDistance = 0;             // metres before its target, the ball goes on alone
  engine::Ref<engine::Transform> OverlookVCam;  // from where the enemy's answer is seen
  float OutroLength = 3;                        // seconds for which the sinking is watched
  float ReticleDistance = 0;                    // metres
  float ReticleSpeed = 1;                       // degrees per second, with the stick all the way
  engine::Ref<engine::Canvas> AimReticleCanvas;
  engine::Vector2 ReticleAxisLimitsX, ReticleAxisLimitsY;  // degrees of yaw and pitch, least and most
  engine::Ref<PiratesCannonBall> CannonBallTemplate;
  float BallSpeed = 10;        // metres per second
  engine::LayerMask CastMask;  // whatever is aimed at in these layers counts as the enemy
  int PlayerDamage = 70;       // of a hit
  int EnemyDamage = 30;        // of a volley
  float ImpactDelay = 0.25f;   // seconds until the hull breaks
  int PlayerMaxHealth = 300;
  int PlayerHealth = 0;
  float AngularSpeed = 5;  // degrees per second, at which the ships circle
  engine::Ref<engine::Transform> LinstockTransform;
  engine::Ref<engine::ParticleSystem> LinstockSparks;
  float EndAngle = -159.956f;   // degrees about its z
  float AnimationDuration = 1;  // seconds, out and back
  engine::Ref<State> pausedState;
  engine::Ref<RebirthManager> rebirthManger;
  engine::Ref<engine::AudioClip> isHitAudioClip, attackClip;
  engine::Ref<engine::AudioSource> isHitSource;
  engine::Ref<State> pastOverState;

  void Enter() override;
  void Exit() override;
  void JoystickUpdateListener(engine::Vector2 delta);
  void JoystickReleasedListener();
  void AssignActiveSequence(const engine::Tween& seq);
  void AnimateLinstock();
  void Rebirth();
  void Die();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> GetEye() const { return &AimCamera->GetTransform(); }
  engine::Sequence SettleCamera(float seconds) const;  // onto its parent
  void SetAiming(bool isAiming);
  void ShowPlayerHealth();
  void ShowEnemyHealth();
  void MoveBall();
  void Strike();
  void Miss();
  void WatchSinking();
  void AwaitAnswer();
  void TakeVolley();
  void EndTurn();
  void BeginNextTurn();
  void OfferRevival();
  void Revive();
  engine::Routine GameOver();

  engine::Ref<engine::Transform> _cannonAnchor;  // its local rotation is the aim
  engine::Ref<GameplayBehaviourInputManagerJoystick> _joystickInput;
  engine::Ref<engine::Transform> _circleCenterTransform;  // carries both ships
  engine::Ref<PiratesEnemyShip> _enemyShip;
  engine::Ref<engine::SceneObject> _playerShip;
  engine::Ref<PiratesCannonBall> _cannonBallInstance;
  engine::Vector3 _cannonBallTarget;
  bool _isHit = false;
  engine::Vector2 _aimPoint;  // yaw, pitch
  engine::Ref<engine::Collider> _cannonBallTargetCollider;
  engine::Tween _activeTweenSequence;
  engine::Tween _swing;
  engine::Quaternion _linstockRest;
  COMPONENT(PiratesCannonMinigameController, PiratesMinigameControllerBase)
};
