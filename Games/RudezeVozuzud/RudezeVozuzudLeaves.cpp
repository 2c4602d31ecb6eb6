/*
 * Swaps piles of leaves between live particles and a baked mesh, and runs the chore in which they
 * are blown off the path. Each physics step bakes or wakes the piles by whether they meet a box
 * around the body, then walks and aims. A coroutine looks at the current pile once a second and
 * raises currentLeafStack when it is cleared. That index steers the walk: it sets where the
 * janitor stops, and once it is past the last pile he walks on and the chore ends.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudLeaves.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "ZidFramework/Core/Lists.h"

using namespace engine;

// -------------------------------------------------------------------------------------------------------------- a pile

DESCRIBE(RudezeVozuzudParticlesBake, FIELDS(System, Filter, Renderer, BakeOnStart, SimulateOnStartTime),
         OPERATIONS(BakeToMesh, Unpause))

void RudezeVozuzudParticlesBake::OnCreated() {
  _particleRenderer = System->GetObject().FindOrAdd<ParticleRenderer>();
  _bakedMesh = Make<Mesh>();
  Filter->Mesh = _bakedMesh;
  Renderer->SetEnabled(false);
}

void RudezeVozuzudParticlesBake::OnFirstFrame() {
  if (!BakeOnStart) return;
  System->Advance(SimulateOnStartTime);
  BakeToMesh();
}

void RudezeVozuzudParticlesBake::BakeToMesh() {
  _particleRenderer->BakeMesh(*_bakedMesh);
  VERTEX_CACHE = _bakedMesh->GetVertices();
  // The baked vertices are taken as world positions and brought into the filter's space, since its
  // transform is applied again on drawing. Normals and tangents are worked out after this, from
  // the moved vertices.
  for (Vector3& vertex : VERTEX_CACHE) vertex = Filter->GetTransform().ToLocalPoint(vertex);
  _bakedMesh->SetVertices(VERTEX_CACHE);
  _bakedMesh->RecalculateNormals();
  _bakedMesh->RecalculateTangents();
  _particleRenderer->SetEnabled(false);
  System->Pause();
  Renderer->SetEnabled(true);
}

void RudezeVozuzudParticlesBake::Unpause() {
  _particleRenderer->SetEnabled(true);
  Renderer->SetEnabled(false);
  System->Play();
}

// ---------------------------------------------------------------------------------------------------------- the blower

DESCRIBE(RudezeVozuzudBlowLeaf,
         FIELDS(MyRigidbody, MovingSpeed, RotatorX, MovingDirection, AngleBoundsMin, AngleBoundsMax, AimingSpeed,
                Joystick, Leaves, BlowSpot, PosLeft, PosRight, ParticlesEnabledBounds, Figure))

void RudezeVozuzudBlowLeaf::OnEnabled() {
  // All start as baked, so the first call that asks for live leaves counts as a change.
  _bakeFlags.assign(Leaves.size(), true);
  _posLeft = PosLeft->GetPosition().x;
  _posRight = PosRight->GetPosition().x;
  StartRoutine(LeafCounter());
  _realRotation = {170, 180, 0};
  _dooOnce = true;
  PlaceBlowSpot(10);
}

void RudezeVozuzudBlowLeaf::OnFirstFrame() {
  UpdateCameraRotation(true);
  StartRoutine(WakeFirstPileCRT());
}

Routine RudezeVozuzudBlowLeaf::WakeFirstPileCRT() {
  // Gives the piles' own first frame time to bake them, or that bake could come after the waking.
  co_await NextFrame();
  SetParticlesBaked(currentLeafStack, false);
}

void RudezeVozuzudBlowLeaf::OnPhysicsStep() {
  const Bounds zone{ParticlesEnabledBounds.Center + MyRigidbody->GetPosition(), ParticlesEnabledBounds.Extents};
  for (int i = 0; i < std::ssize(Leaves); ++i) SetParticlesBaked(i, !zone.Intersects(Leaves[i]->Renderer->GetBounds()));
  Walk();
  Aim();
}

// With the current pile at z 30 he stops at 26, and when all are cleared he goes on to the last
// pile's own z. An empty list leaves the goal at minus infinity, so the chore ends on the first
// step.
void RudezeVozuzudBlowLeaf::Walk() {
  const bool isCleared = currentLeafStack >= std::ssize(Leaves);
  float goal = -Infinity;
  if (!isCleared) goal = Leaves[currentLeafStack]->GetTransform().GetPosition().z - 4;
  if (isCleared && !Leaves.empty()) goal = Leaves.back()->GetTransform().GetPosition().z;
  const bool walks = GetTransform().GetPosition().z < goal;
  if (Figure) Figure->SetBool("Walking", walks);
  if (walks) return MyRigidbody->SetVelocity(MovingDirection * (MovingSpeed * Time::PhysicsStep));
  if (!isCleared || !std::exchange(_dooOnce, false)) return;
  RudezeVozuzudCore& core = *RudezeVozuzudCore::Instance;
  core.Joystick->SetActive(false);
  core.CameraFollow->SetEnabled(false);
  core.NextInteraction();
}

void RudezeVozuzudBlowLeaf::Aim() {
  const Vector2 stick = Joystick->DeltaOffset;
  if (std::abs(stick.x) <= 0.01f && std::abs(stick.y) <= 0.01f) return;
  PlaceBlowSpot(20);
  const float pitch = _realRotation.x + stick.y * AimingSpeed, yaw = _realRotation.y - stick.x * AimingSpeed;
  // Pitch and yaw are accepted one by one, so at the limit of one the other still turns. A step
  // that would pass a limit is dropped, not clamped.
  if (AngleBoundsMin.x <= pitch && pitch <= AngleBoundsMax.x) _realRotation.x = pitch;
  if (AngleBoundsMin.y <= yaw && yaw <= AngleBoundsMax.y) _realRotation.y = yaw;
  RotatorX->SetEuler(_realRotation);
  UpdateCameraRotation(false);
}

void RudezeVozuzudBlowLeaf::PlaceBlowSpot(float reach) {
  const Hit hit = Physics::Raycast({RotatorX->GetPosition(), RotatorX->GetForward()}, reach);
  // When the ray finds no ground within reach, the spot stays where it was.
  if (HasTag(hit, "Ground")) BlowSpot->SetPosition(hit.Point);
}

Routine RudezeVozuzudBlowLeaf::LeafCounter() {
  while (currentLeafStack < std::ssize(Leaves)) {
    co_await Seconds(1);
    if (!CheckLeafCount(*Leaves[currentLeafStack])) continue;
    ++currentLeafStack;
    OnStepDone.Invoke();
  }
}

bool RudezeVozuzudBlowLeaf::CheckLeafCount(const RudezeVozuzudParticlesBake& particlesBake) {
  const ParticleSystem& system = *particlesBake.System;
  const float pileZ = particlesBake.GetTransform().GetPosition().z;
  const auto isOnPath = [&](const Particle& leaf) {
    const bool isLocal = system.Space == ParticleSpace::Local;
    const Vector3 at = isLocal ? system.GetTransform().ToWorldPoint(leaf.Position) : leaf.Position;
    return _posLeft <= at.x && at.x <= _posRight && std::abs(at.z - pileZ) <= 2;
  };
  // The buffer serves every pile in turn, so only its first count entries belong to this one.
  const int count = system.GetParticles(_particles);
  return std::count_if(_particles.begin(), _particles.begin() + count, isOnPath) < 10;
}

// Acts only on a change, as it is asked for every pile on every physics step. An index outside the
// list, such as 0 with no piles, is ignored.
void RudezeVozuzudBlowLeaf::SetParticlesBaked(int particlesIndex, bool areBaked) {
  if (!HasIndex(_bakeFlags, particlesIndex) || _bakeFlags[particlesIndex] == areBaked) return;
  _bakeFlags[particlesIndex] = areBaked;
  if (areBaked) {
    Leaves[particlesIndex]->BakeToMesh();
  } else {
    Leaves[particlesIndex]->Unpause();
  }
}

void RudezeVozuzudBlowLeaf::OnDrawLines() {
  Lines::Box(GetTransform().GetPosition() + ParticlesEnabledBounds.Center, ParticlesEnabledBounds.Size());
}
