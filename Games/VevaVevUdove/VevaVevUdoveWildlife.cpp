/*
 * Drives the bugs, their sensors, the plants and the obstacles. A bug runs along _rotation at each
 * physics step, while the Steering routine keeps picking points around its home and a tween bends
 * the angle towards them. Its run ends when it is eaten, when it catches the creature and ends the
 * game, or when it is left behind and destroyed. Plants and obstacles change when their public
 * methods are called.
 */
#include "Games/VevaVevUdove/VevaVevUdoveWildlife.h"

#include "Engine/Math/Random.h"
#include "Games/VevaVevUdove/VevaVevUdoveCreature.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Turning.h"

using namespace engine;
using Turning::SetYaw;

namespace {

void TurnByChance(Transform& transform) { SetYaw(transform, static_cast<float>(Random::Range(0, 360))); }

}  // namespace

DESCRIBE(VevaVevUdove_BugController,
         FIELDS(Splatter, BugAnimator, AnimationSpeed, Speed, BugHP, BugHPgain, RoamingBounds, CanEat, BloodVFX,
                MouthPos, Bug, MinMaxAngle, MinMaxSteringTime, SteeringRandomBias, LayerMask),
         OPERATIONS(StartPanic, BugKill, Eat, TweenNull))

void VevaVevUdove_BugController::OnFirstFrame() {
  StartPanic();
  _rotation = static_cast<float>(Random::Range(-30, 30));
  SetYaw(GetTransform(), _rotation);
  BugAnimator->SetFloat("Speed", AnimationSpeed);
  _home = GetTransform().GetPosition();
}

void VevaVevUdove_BugController::StartPanic() {
  _isRunnin = true;
  BugAnimator->SetInt("State", 1);
  // _isSteering is never lowered, so a second call sets the running state again but starts no
  // second routine.
  if (!std::exchange(_isSteering, true)) _steringCRT = StartRoutine(Steering());
}

void VevaVevUdove_BugController::OnPhysicsStep() {
  if (_isRunnin) Turning::RunAlong(GetTransform(), _rotation, Speed);
}

Routine VevaVevUdove_BugController::Steering() {
  // OnFirstFrame calls StartPanic before it stores _home. Waiting a frame makes sure that the
  // first point is drawn around the right place.
  co_await NextFrame();
  const Ref<Transform> creature = VevaVevUdove_Core::Instance->Player;
  for (Vector3 point = HeadForNewPoint(); _isRunnin;) {
    co_await Seconds(0.1f);
    const Vector3 here = GetTransform().GetPosition();
    if (Distance(here, point) < 1) point = HeadForNewPoint();
    // Only z counts: with the creature at 20, a bug at 12 is 8 behind, so it stops and is
    // destroyed two seconds later.
    if (creature && creature->GetPosition().z - here.z > 7) _isRunnin = false;
  }
  co_await Seconds(2);
  Destroy(&GetObject());
}

Vector3 VevaVevUdove_BugController::HeadForNewPoint() {
  // Drawn around the home and not the present place, so the bug does not drift away: a home at x =
  // 10 with a bound of 3 gives 7 to 13.
  const Vector3 point{_home.x + Random::Range(RoamingBounds.x, -RoamingBounds.x), 0,
                      _home.z + Random::Range(RoamingBounds.y, -RoamingBounds.y)};
  const float yaw = Turning::YawOf(point - GetTransform().GetPosition());
  _tween = TweenValue(this, &Self::_rotation, yaw, 0.4f).OnComplete({this, &Self::TweenNull});
  return point;
}

void VevaVevUdove_BugController::BugKill() {
  Splatter->SetActive(true);
  Splatter->GetTransform().SetParent(GetTransform().GetParent());
  TurnByChance(Splatter->GetTransform());
  SetEnabled(false);
}

Routine VevaVevUdove_BugController::Eating(Ref<Transform> target) {
  _tween.Kill();
  // Steering would take the lowered _isRunnin as its end and go on to destroy the bug.
  StopRoutine(_steringCRT);
  _isRunnin = false;
  const Quaternion facing = Quaternion::LookRotation(target->GetPosition() - GetTransform().GetPosition());
  _tween = RotateTo(&GetTransform(), facing.GetEuler(), 0.4f);
  co_await Seconds(0.2f);
  BugAnimator->SetTrigger("Attack");
  co_await Seconds(0.2f);
  BugAnimator->SetInt("State", 0);
  BloodVFX->Play();
  ScaleTo(target, 0.2f, 0.3f);
  // The waits so far add up to 0.4 seconds, the length of the turn, so MouthPos is read about when
  // the bug faces its prey.
  MoveTo(target, MouthPos->GetPosition(), 0.3f);
  co_await Seconds(0.3f);
  target->GetObject().SetActive(false);
  GameplayManager::Instance->GameOver();
}

DESCRIBE(VevaVevUdove_BugSensor, FIELDS(OnPlayerEnterSensor))

void VevaVevUdove_BugSensor::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") OnPlayerEnterSensor.Invoke();
}

DESCRIBE(VevaVevUdove_EnemyPlant, FIELDS(BarCanvas, HpText, HPAmount, PlantAnime, PlantDed), OPERATIONS(GetFight))

void VevaVevUdove_EnemyPlant::OnFirstFrame() {
  ShowHP(HPAmount);
  BarCanvas->Camera = VevaVevUdove_Core::Instance->Camera;
}

void VevaVevUdove_EnemyPlant::GetFight(int HP) {
  _newHP = HP;
  StartRoutine(Attack());
  // Attack reads _live only after its wait, so it sees the value set here.
  if (_newHP > 0) _live = true;
}

Routine VevaVevUdove_EnemyPlant::Attack() {
  PlantAnime->SetTrigger("Attack");
  co_await Seconds(0.4f);
  if (!_live) PlantDed->Play();
  PlantAnime->SetTrigger(_live ? "Damage" : "Dead");
  ShowHP(_live ? _newHP : 0);
}

DESCRIBE(VevaVevUdove_Obstacle, FIELDS(Obstacles, MinMaxSize, DestroyVFX), OPERATIONS(KillObstacle))

void VevaVevUdove_Obstacle::OnFirstFrame() {
  for (const Ref<SceneObject>& shape : Obstacles) shape->SetActive(false);
  if (Obstacles.empty())
    LogError(GetObject().Name, " has no shapes");
  else
    ListUtilityZid::GetAtRandomIndex(Obstacles)->SetActive(true);
  Transform& own = GetTransform();
  TurnByChance(own);
  // Changes the height only: a scale of (1, 1, 1) and a draw of 0.5 give (1, 1.5, 1).
  own.SetLocalScale(own.GetLocalScale() + Vector3::Up * Random::Range(MinMaxSize.x, MinMaxSize.y));
}

void VevaVevUdove_Obstacle::KillObstacle() {
  // Taken out first, since a child of an inactive object would not be seen playing.
  DestroyVFX->GetTransform().SetParent(GetTransform().GetParent());
  DestroyVFX->Play();
  GetObject().SetActive(false);
}
