/*
 * Holds the course: walls, bridges, platforms, the goal and the level that joins them. A platform
 * on creation deals out its pickups and gives each bridge its team, and the bridge then copies its
 * row of walls. A wall compares the fat of whoever strikes it, and either breaks after a short
 * wait or throws him back. The goal passes an arriving racer on to the level's OnGameOver. Rivals
 * read the same state through GetPickup and GetFirstObstacle.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaCourse.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Rendering/Environment.h"
#include "ZidFramework/Components/NavMeshEntities.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DadazUredideDedaWall, FIELDS(RequiredFat, ExplosionEffect, TeamMaterials, PitchRange, PitchRangeCount,
                                      SfxSource, ClipBreak, ClipFail, OnPlayerBounced))
DESCRIBE(DadazUredideDedaBridge, FIELDS(Start, End, WallTemplate, WallCount, TeamObjects))
DESCRIBE(DadazUredideDedaPlatform, FIELDS(Bridges, Spawner))
DESCRIBE(DadazUredideDedaGoalPlatform)
DESCRIBE(DadazUredideDedaLevel, FIELDS(Goal, PlayerSpawnPoints, Platforms, SkyboxMaterial))

void DadazUredideDedaWall::Setup(int wallInRow, int team) {
  WallInRow = wallInRow;
  Team = team;
  // Team and place in the row are set by now, so a wall without a material still works and only
  // keeps its old look.
  if (team >= std::ssize(TeamMaterials))
    return LogError("The wall ", GetObject().Name, " has no material for team ", team);
  for (const Ref<SceneObject>& piece : ExplosionEffect->BodySceneObjects)
    piece->Find<Renderer>()->SetSharedMaterial(TeamMaterials[team]);
}

void DadazUredideDedaWall::OnCollisionBegin(const Collision& collision) {
  const Ref<DadazUredideDedaCharacterController> racer = DadazUredideDedaCharacterController::Of(collision.Body);
  if (_isDone || !racer || collision.Points.empty()) return;
  const Vector3 push = collision.Points[0].Normal * 5;
  constexpr float kRounding = 1e-4f;  // sums of pickups fall a hair short of what they are meant to be
  // With RequiredFat 0.3, a racer at 0.29995 breaks through and one at 0.2998 is thrown back.
  if (racer->GetCurrentFatAmount() + kRounding >= RequiredFat) {
    racer->ViewController->Punch();
    // Set at once, or further contacts before the wall is gone would charge him again.
    _isDone = true;
    StartRoutine(GiveWayCRT(racer, push));
  } else {
    racer->Knockback(-push, 0.5f);
    PlayForPlayer(ClipFail, 1);
    if (Team == 0) OnPlayerBounced.Invoke();
  }
  // Charged last, so that the comparison above sees the fat he came with.
  racer->ChangeFat(-RequiredFat);
}

Routine DadazUredideDedaWall::GiveWayCRT(Ref<DadazUredideDedaCharacterController> racer, Vector3 push) {
  const Vector3 punchedFrom = racer->MyRigidbody->GetPosition();  // he may be knocked over meanwhile
  co_await Seconds(0.4);
  Break(racer ? racer->MyRigidbody->GetPosition() : punchedFrom);
  if (racer) racer->Knockback(push, 0);
  // With a count of 5 and a range from 1 to 2, wall 0 sounds at 1, wall 2 at 1.5 and wall 4 at 2.
  PlayForPlayer(ClipBreak, Lerp(PitchRange.x, PitchRange.y, InverseLerp(0, PitchRangeCount - 1, WallInRow)));
}

void DadazUredideDedaWall::Break(const Vector3& position) {
  // A kinematic body ignores forces, so the pieces are let loose before the explosion hits them.
  for (const Ref<SceneObject>& piece : ExplosionEffect->BodySceneObjects)
    piece->FindOrAdd<Rigidbody>()->IsKinematic = false;
  // Only the component goes, not its object. The bridge's entry for it then reads as none, and
  // GetFirstObstacle moves on to the next wall.
  Destroy(this);
  ExplosionEffect->Hit(position);
}

void DadazUredideDedaWall::PlayForPlayer(const Ref<AudioClip>& clip, float pitch) {
  if (Team != 0 || !SfxSource) return;
  SfxSource->Stop();
  SfxSource->Pitch = pitch;
  SfxSource->Clip = clip;
  SfxSource->Play();
}

void DadazUredideDedaBridge::SetTeam(int teamIndex) {
  _restrictedToTeam = teamIndex;
  for (int i = 0; i < std::ssize(TeamObjects); ++i) TeamObjects[i]->SetActive(i == teamIndex);
  for (int i = 0; i < WallCount; ++i) {
    // Walls stand between the ends, never on them: three of them come at 1/4, 1/2 and 3/4 of the
    // way. They are added from the start on, the order GetFirstObstacle relies on.
    const Vector3 place = Lerp(Start->GetPosition(), End->GetPosition(), (i + 1.f) / (WallCount + 1));
    Walls.push_back(Copy(WallTemplate, place, GetTransform().GetRotation(), &GetTransform()));
    Walls.back()->Setup(i, teamIndex);
  }
}

Ref<DadazUredideDedaWall> DadazUredideDedaBridge::GetFirstObstacle() const {
  for (const Ref<DadazUredideDedaWall>& wall : Walls)
    if (wall) return wall;
  return nullptr;
}

void DadazUredideDedaPlatform::OnCreated() {
  if (const Ref<MeshRenderer> floor = FindInChildren<MeshRenderer>()) _bounds = floor->GetBounds();
  // Has to come before the first Fill: a spawner without colours deals team 0 to every plain
  // pickup.
  Spawner->Initialize(static_cast<int>(Bridges.size()));
  _pickupInstances.resize(Spawner->GetSpawnPointCount());
  for (int i = 0; i < std::ssize(_pickupInstances); ++i) Fill(i);
  for (int team = 0; team < std::ssize(Bridges); ++team) {
    if (Bridges[team]) {
      Bridges[team]->SetTeam(team);
    } else {
      LogError("The platform ", GetObject().Name, " has no bridge for team ", team);
    }
  }
}

void DadazUredideDedaPlatform::Fill(int index) {
  _pickupInstances[index] = Spawner->FillSpawnPoint(index);
  // The index stands for the place, not the pickup, so each refill hooks up its own successor in
  // the same slot.
  _pickupInstances[index]->OnCollected.AddListener({this, [this, index] { StartRoutine(RefillCRT(index)); }});
}

Routine DadazUredideDedaPlatform::RefillCRT(int index) {
  co_await Seconds(RespawnTime);
  Fill(index);
}

Ref<DadazUredideDedaFatPickup> DadazUredideDedaPlatform::GetPickup(
    const DadazUredideDedaCharacterController& racer) const {
  const int count = static_cast<int>(_pickupInstances.size());
  // A random start spreads rivals over the platform. With 5 slots and a start of 3 the order is 3,
  // 4, 0, 1, 2. Empty slots are passed over, as are pickups with a negative team, though anybody
  // may eat those.
  const int first = Random::Range(0, count);
  for (int i = 0; i < count; ++i)
    if (const Ref<DadazUredideDedaFatPickup>& pickup = _pickupInstances[(first + i) % count];
        pickup && pickup->Team == racer.Team)
      return pickup;
  return nullptr;
}

void DadazUredideDedaGoalPlatform::OnTriggerEnter(Collider& other) {
  if (const Ref<DadazUredideDedaCharacterController> racer = DadazUredideDedaCharacterController::Of(other.GetBody()))
    OnGoalEntered.Invoke(*racer);
}

void DadazUredideDedaLevel::OnCreated() {
  Goal->OnGoalEntered.AddListener(
      {this, [this](DadazUredideDedaCharacterController& racer) { OnGameOver.Invoke(racer); }});
  if (SkyboxMaterial) {
    // The old sky is kept in the closure, to be put back when the level ends.
    const Ref<Material> before = std::exchange(Environment::Current().Sky, SkyboxMaterial);
    ThisLevel::AtEnd([before] { Environment::Current().Sky = before; });
  }
  // Ground left from before goes first, so that paths are sought on this level's alone.
  Navigation::RemoveAll();
  if (const Ref<NavMeshDataModel> ground = Find<NavMeshDataModel>()) Navigation::Add(ground->NavMeshData);
  // The ground is made at the first question: that is asked now, or the race would begin with a jolt.
  Navigation::FindNearest(GetTransform().GetPosition(), 1);
  ThisLevel::AtEnd(&Navigation::RemoveAll);
}
