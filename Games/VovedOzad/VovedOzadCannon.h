/*
 * Declares the shooting side of the game: balls, the cannon that fires and tracks them, the gate
 * on the input, and the table turned by that input. The cannon owns the list of balls and the
 * count of shots, and balls report back to it through its Instance. Input reaches the table only
 * as a changing value, which the gate lets through or holds.
 */
#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/InputComponents.h"

// Flies straight on, whatever it hits, for a few seconds.
class VovedOzadBall : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float TimeToDespawn = 3;              // seconds
  // The ball's own copy, which each physics step slows and writes to the body. To redirect a ball
  // change this, as a speed set on the body is overwritten.
  engine::Vector3 Velocity{0, 0, -50};  // metres per second
  // Slowing means rising towards 0, so this has to be above Velocity.z; otherwise the ball keeps
  // its speed.
  float MinVelocity = -1;               // along z: what it slows to
  float VelocityZDeceleration = 5;      // metres per second squared
  // Raised when a ball's time runs out, not when the level is cleared.
  engine::SceneEvent OnGameplayDestroyEvent;

  void DestroyTimed();
  // Doesn't touch BallInstances: the caller has to take the ball off the list first.
  void CustomDestroy(bool isGameplay);

  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Routine LiveCRT();

  bool _didCollideFirstGlass = false;
  COMPONENT(VovedOzadBall, engine::Component)
};

// Fires at the turntable in a steady beat.
class VovedOzadCannonManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VovedOzadCannonManager> Instance;
  // Setup reads it once, so a change during a level neither starts nor stops the beat.
  bool Autofire = true;
  engine::Ref<engine::SceneObject> BallTemplate;
  float InitialDelay = 0;  // seconds, both
  float DelayBetweenFiring = 2;
  engine::Ref<engine::Transform> SpawnPositionTransform;
  std::vector<engine::Ref<VovedOzadBall>> BallInstances;
  // Fire raises it with the new ball, just before OnBallFired. Unsetup empties CurrentBall without
  // raising it.
  SafeEvent<engine::Ref<VovedOzadBall>> OnCurrentBallChanged;
  SafeEvent<> OnBallCollidedFirstGlassEvent;
  engine::SceneEvent OnBallFired;
  engine::Ref<VovedOzadBall> CurrentBall;
  // Goes up with each shot and is reset only by Setup, so it can still be read at the win, when
  // the bonus is worked out.
  int UsedBallCountThisLevel = 0;

  void Fire();
  void FireInGameplay();
  void OnBallDestroy(const engine::Ref<VovedOzadBall>& ball);
  void OnBallCollidedFirstGlass(const engine::Ref<VovedOzadBall>& ball) { OnBallCollidedFirstGlassEvent.Invoke(); }
  void ClearBalls();

  void Setup() override;
  // Ends the firing; balls already in flight go on until their own time is up.
  void Stop() override { StopAllRoutines(); }
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Routine SpawnCRT();
  COMPONENT(VovedOzadCannonManager, GameplayBehaviourBase)
};

// Lets drags count only in play.
class VovedOzadInputManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VovedOzadInputManager> Instance;
  float DelayOnSetupBeforeCanUseInput = 0.25f;  // seconds
  // The leading colons are needed, because the member has the same name as its type and hides it
  // inside the class.
  engine::Ref<::HorizontalPositionInput> HorizontalPositionInput;

  bool CanUseInput() const { return HorizontalPositionInput->CanUseInput; }
  void SetCanUseInput(bool value) { HorizontalPositionInput->CanUseInput = value; }
  void DelaySetUseInput() { SetCanUseInput(true); }

  void Setup() override { StartRoutine(DelayCRT()); }
  void Pause() override { Switch(false); }
  // Opens the input at once, without the delay that Setup uses.
  void Resume() override { Switch(true); }
  void Stop() override { Switch(false); }
  void Unsetup(bool isQuittingGameplay) override { Switch(false); }

 private:
  engine::Routine DelayCRT();
  void Switch(bool isOn);
  COMPONENT(VovedOzadInputManager, GameplayBehaviourBase)
};

// Turns the table by as many degrees as the input has changed.
class VovedOzadRingController : public engine::Component {
 public:
  engine::Ref<HorizontalPositionInput> Input;
  // Starts at 0, so a first input value of 10 turns the table by 10 degrees in the first frame.
  float LastValue = 0;
  engine::Ref<engine::Transform> TransformToRotate;

  void OnLateFrame() override;
  COMPONENT(VovedOzadRingController, engine::Component)
};
