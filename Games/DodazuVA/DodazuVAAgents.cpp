/*
 * Drives the agents of a match: how they move, aim, fire and stop. An emptied vital stat is passed
 * to the agent manager as a kill. The player moves when told to, while an enemy runs on two
 * clocks: a routine renews its destination and controls its fire, and the physics step turns it
 * and switches between standing and walking. The two meet in ShouldMoveNavmesh and the navigation
 * agent's IsStopped, which Stand and WalkOn change together.
 */
#include "Games/DodazuVA/DodazuVAAgents.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/DodazuVA/DodazuVAKillZone.h"
#include "Games/DodazuVA/DodazuVAManagers.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Effects/ParticleEmission.h"

using namespace engine;

DESCRIBE(DodazuVARenderingTracker, FIELDS(Renderer, MovePS, WeaponRenderer, GraphicList))

void DodazuVARenderingTracker::SetRendererMaterial(const Ref<Material>& m) {
  // Each material slot gets the same material, however many the renderer has.
  std::ranges::fill(Renderer->Materials, m);
}

void DodazuVARenderingTracker::SetGraphicColor(const Color& c) {
  for (const Ref<Graphic>& graphic : GraphicList) graphic->Color = c;
}

void DodazuVARenderingTracker::SetMovePSColor(const Color& c) {
  if (MovePS) ParticleSystemUtilityZid::SetStartColor(*MovePS, c);
}

void DodazuVARenderingTracker::SetWeaponRendererActive(bool value) {
  if (WeaponRenderer) WeaponRenderer->SetEnabled(value);
}

// ----------------------------------------------------------------------------------------------------------- any agent

DESCRIBE(DodazuVAAgent,
         FIELDS(MyTransform, MyRigidbody, Stats, Targeting, Weapon, KillZoneTracker, MyCollider, RenderingTracker))

void DodazuVAAgent::OnReset() {
  FillOwn(*this, MyTransform);
  FillOwn(*this, MyRigidbody);
}

// Paired with the removal in OnDisabled, so an agent that is switched off and on again doesn't
// hear one death twice.
void DodazuVAAgent::OnEnabled() { Stats->OnVitalStatEmpty.AddListener({this, &Self::OnVitalStatEmptyListener}); }

void DodazuVAAgent::OnDisabled() {
  if (Stats) Stats->OnVitalStatEmpty.RemoveListener({this, &Self::OnVitalStatEmptyListener});
}

void DodazuVAAgent::OnVitalStatEmptyListener(IDamageSource* source) {
  DodazuVAAgentManager::Instance->Kill(this, source);
}

void DodazuVAAgent::Setup() {
  if (KillZoneTracker) KillZoneTracker->Setup();
}

void DodazuVAAgent::Stop() {
  Weapon->StopFiring();
  if (KillZoneTracker) KillZoneTracker->Stop();
}

bool DodazuVAAgent::IsPlayer() const { return dynamic_cast<const DodazuVAPlayer*>(this) != nullptr; }

// Needs a current target. ControlFire asks only once the target counts as visible.
float DodazuVAAgent::GetDistanceToTarget() const {
  return Distance(MyRigidbody->GetPosition(), Targeting->GetTarget()->GetPosition());
}

// ---------------------------------------------------------------------------------------------------------- the player

DESCRIBE(DodazuVAPlayer, FIELDS(Speed))

void DodazuVAPlayer::Move(const Vector2& offset) {
  const Vector3 direction(-offset.x, 0, offset.y);
  // A zero vector has no direction to look in, and leaving here also keeps the last facing when
  // the stick is let go.
  if (direction == Vector3::Zero) return;
  // The offset isn't normalised, so a half deflection of 0.5 at Speed 3 gives 1.5 metres per
  // second.
  MyRigidbody->MovePosition(MyRigidbody->GetPosition() + direction * Speed * Time::Step);
  MyRigidbody->MoveRotation(Quaternion::LookRotation(direction));
}

void DodazuVAPlayer::RotateToTransform(const Transform& source, const Transform& t) {
  MyRigidbody->MoveRotation(Quaternion::LookRotation(t.GetPosition() - source.GetPosition()));
}

void DodazuVAPlayer::StopMovement() {
  if (MyRigidbody->GetVelocity() != Vector3::Zero) MyRigidbody->SetVelocity({});
}

void DodazuVAPlayer::Stop() {
  Super::Stop();
  StopMovement();
  MyRigidbody->SetRotation(Quaternion::Euler(0, 180, 0));
}

// ------------------------------------------------------------------------------------------------------------ an enemy

DESCRIBE(DodazuVAAI, FIELDS(MyNavMeshAgent, TrackPlayerOnEnable, RetargetPeriod, UseManualStop, ManualMoveStopDistance,
                            ManualMoveStartDistance, RotationLerpSpeed, ManualFireDistance, ManualFireStopDistance,
                            DelayFromKillToDisappear))

void DodazuVAAI::OnReset() {
  Super::OnReset();
  FillOwn(*this, MyNavMeshAgent);
}

void DodazuVAAI::Setup() {
  Super::Setup();
  ShouldMoveNavmesh = CanUpdate = true;
  if (TrackPlayerOnEnable) {
    Targeting->SetTargetToPlayer();
  } else {
    Targeting->FindNextTarget();
  }
  // Started after the first target is chosen, because the routine waits a whole period before its
  // first round.
  _retargeting = StartRoutine(RetargetCRT());
}

void DodazuVAAI::Stop() {
  Super::Stop();
  // The routine has to end before Stand, or a later round could set the enemy walking again.
  // Clearing CanUpdate below shuts off the physics step for the same reason.
  StopRoutine(_retargeting);
  Stand();
  CanUpdate = false;
  MyCollider->SetEnabled(false);
  // A kinematic body ignores gravity, so it doesn't drop through the floor now that its collider
  // is off.
  MyRigidbody->IsKinematic = true;
  if (GameplayManager::Instance->IsInGameplay()) Destroy(&GetObject(), DelayFromKillToDisappear);
}

Routine DodazuVAAI::RetargetCRT() {
  // The period is read once, so a new RetargetPeriod takes effect only when the routine is started
  // again.
  for (const float period = RetargetPeriod;;) {
    co_await Seconds(period);
    Retarget();
    ControlFire();
  }
}

void DodazuVAAI::Retarget() {
  // The kill zone comes before any target. Forgetting the target also makes OnPhysicsStep return
  // early, so nothing there can halt the flight.
  if (KillZoneTracker && KillZoneTracker->IsInKillZone) {
    Targeting->ForgetTarget();
    if (MyNavMeshAgent->IsStopped) WalkOn();  // without a target nothing else would release it
    // Comes after WalkOn, whose ResetPath would throw this destination away.
    MyNavMeshAgent->SetDestination(DodazuVAKillZoneManager::Instance->SafeTransform->GetPosition());
  } else if (Targeting->GetTarget()) {
    Targeting->SearchTargetVisibleRayCast(true);
    // A standing enemy gets no destination; WalkOn opens this again.
    if (ShouldMoveNavmesh) MyNavMeshAgent->SetDestination(Targeting->GetTarget()->GetPosition());
  } else {
    Targeting->FindNextTarget();
  }
}

void DodazuVAAI::ControlFire() {
  if (Targeting->IsCurrentTargetVisible()) {
    Weapon->FireByDistance(GetDistanceToTarget(), ManualFireDistance, ManualFireStopDistance);
  } else {
    Weapon->StopFiring();
  }
}

// Two distances keep the enemy from flickering between standing and walking. By default it stands
// when less than 3 metres of path remain; if the target then moves off to 3.5 it only turns, and
// beyond 4 it walks. Losing sight of the target also sets it walking, at any distance.
void DodazuVAAI::OnPhysicsStep() {
  const Ref<Transform> target = Targeting->GetTarget();
  if (!CanUpdate || !target) return;
  DebugAngleToTarget = DodazuVATargeting::UnsignedAngleToTarget(*MyTransform, *target);
  if (!UseManualStop) return;
  if (MyNavMeshAgent->IsStopped) {
    const Vector3 way = Flat(target->GetPosition() - MyTransform->GetPosition());
    // With a step of 0.02 seconds and a speed of 5, each step covers 0.1 of the turn that is left,
    // so the turning slows as it nears the target.
    MyRigidbody->MoveRotation(
        Slerp(MyRigidbody->GetRotation(), Quaternion::LookRotation(way), Time::Step * RotationLerpSpeed));
    // WalkOn leaves no path until Retarget sets one, which is why the branch below asks for
    // HasPath before it trusts the remaining distance.
    if (way.Length() > ManualMoveStartDistance || !Targeting->IsCurrentTargetVisible()) WalkOn();
  } else if (MyNavMeshAgent->HasPath() && MyNavMeshAgent->GetRemainingDistance() < ManualMoveStopDistance &&
             Targeting->IsCurrentTargetVisible()) {
    Stand();
  }
}

void DodazuVAAI::Stand() {
  MyNavMeshAgent->IsStopped = true;
  MyNavMeshAgent->SetVelocity({});
  ShouldMoveNavmesh = false;
}

void DodazuVAAI::WalkOn() {
  MyNavMeshAgent->IsStopped = false;
  MyNavMeshAgent->ResetPath();
  ShouldMoveNavmesh = true;
}

void DodazuVAAI::OnDrawLines() {
  // Each ring has its own height, so that rings of equal radius stay apart.
  const auto ring = [this](float radius, float height, const Color& color) {
    Lines::Color = color;
    Lines::Circle(GetTransform().GetPosition() + Vector3::Up * height, radius);
  };
  if (MyNavMeshAgent) ring(MyNavMeshAgent->StoppingDistance, 0.1f, Color::Black);
  if (UseManualStop) {
    ring(ManualMoveStopDistance, 0.2f, Color::Red);
    ring(ManualMoveStartDistance, 0.3f, Color::Yellow);
  }
  ring(ManualFireDistance, 0.4f, Color::Blue);
  ring(ManualFireStopDistance, 0.5f, Color::Magenta);
}
