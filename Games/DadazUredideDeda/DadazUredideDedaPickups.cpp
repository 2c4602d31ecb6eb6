/*
 * Covers food from its place on a platform to a racer's belly. A spawner copies a pickup to a
 * numbered point and deals it a team; how many points there are and where they lie is left to the
 * derived spawners. A touch by a fitting racer claims the pickup and reports it collected, then it
 * flies to him and adds its fat on arrival.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaPickups.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DadazUredideDedaFatPickup, FIELDS(FatGainAmount, ObjectPerTeam, Team, MoveSpeed))
DESCRIBE(DadazUredideDedaSpawner, FIELDS(PickupTemplate, SpecialPickupTemplate, SpecialPickupChance))
DESCRIBE(DadazUredideDedaGridSpawner, FIELDS(PerWidth, PerHeight, SpawnArea))
DESCRIBE(DadazUredideDedaPointSpawner, FIELDS(SpawnPoints))

void DadazUredideDedaFatPickup::OnFirstFrame() {
  // Waits for the first frame because the spawner sets Team only after the copy is made. A
  // negative team shows none of these objects.
  for (int i = 0; i < std::ssize(ObjectPerTeam); ++i) ObjectPerTeam[i]->SetActive(i == Team);
}

void DadazUredideDedaFatPickup::OnTriggerEnter(Collider& other) {
  if (_pickupTarget) return;
  const Ref<DadazUredideDedaCharacterController> racer = DadazUredideDedaCharacterController::Of(other.GetBody());
  // A negative Team is open to every racer.
  if (!racer || (Team >= 0 && Team != racer->Team)) return;
  // The first to touch it keeps it, as later touches return above. Listeners hear of it now, so a
  // platform's refill time runs from the touch and not from the arrival.
  _pickupTarget = racer;
  OnCollected.Invoke();
}

void DadazUredideDedaFatPickup::OnFrame() {
  if (!_pickupTarget) return;
  const Vector3 belly = _pickupTarget->MyRigidbody->GetPosition();
  GetTransform().SetPosition(MoveTowards(GetTransform().GetPosition(), belly, MoveSpeed * Time::Step));
  if (Distance(GetTransform().GetPosition(), belly) >= 0.1f) return;
  // Fat comes before the sound, which is given the new amount.
  _pickupTarget->ChangeFat(FatGainAmount);
  if (_pickupTarget->Team == 0 && DadazUredideDedaPickupSoundEffect::Instance)
    DadazUredideDedaPickupSoundEffect::Instance->Play(_pickupTarget->GetCurrentFatAmount());
  Destroy(&GetObject());
}

void DadazUredideDedaSpawner::Initialize(int colorCount) {
  // A second call keeps the colours and the place in the round.
  if (!_colorShuffle.empty()) return;
  for (int team = 0; team < colorCount; ++team) _colorShuffle.push_back(team);
  ListUtilityZid::Shuffle(_colorShuffle);
}

Ref<DadazUredideDedaFatPickup> DadazUredideDedaSpawner::FillSpawnPoint(int index) {
  const bool isSpecial = Random::Value() <= SpecialPickupChance && SpecialPickupTemplate;
  const Quaternion turn = Quaternion::Euler(0, Random::Range(0.f, 360.f), 0);
  const Ref<DadazUredideDedaFatPickup> pickup =
      Copy(isSpecial ? SpecialPickupTemplate : PickupTemplate, GetSpawnPoint(index), turn, &GetTransform());
  // Dealt for special pickups too: they use up a turn of the round but keep their template's team.
  const int team = DealTeam();
  if (!isSpecial) pickup->Team = team;
  return pickup;
}

int DadazUredideDedaSpawner::DealTeam() {
  if (_colorShuffle.empty()) return 0;
  // Goes through a shuffled round, so with three colours every round of three deals has each once.
  // The same colour can come twice running only where two rounds meet.
  const int team = _colorShuffle[_nextColorIndex++];
  if (_nextColorIndex == std::ssize(_colorShuffle)) {
    ListUtilityZid::Shuffle(_colorShuffle);
    _nextColorIndex = 0;
  }
  return team;
}

void DadazUredideDedaSpawner::OnDrawLines() {
  Lines::Color = Color::Cyan;
  for (int i = 0; i < GetSpawnPointCount(); ++i) Lines::Sphere(GetSpawnPoint(i), 0.1f);
}

Vector3 DadazUredideDedaGridSpawner::GetSpawnPoint(int index) const {
  // Points keep clear of the edges. With 3 by 2 points on an area 8 wide and 6 high, index 4 is
  // column 1 of row 1 and lies 4 along and 4 up from the corner. Only the position is added, so
  // turning the spawner doesn't turn the grid.
  const float x = SpawnArea.x + SpawnArea.width * (index % PerWidth + 1) / (PerWidth + 1);
  const float z = SpawnArea.y + SpawnArea.height * (index / PerWidth + 1) / (PerHeight + 1);
  return GetTransform().GetPosition() + Vector3(x, 0, z);
}

void DadazUredideDedaGridSpawner::OnDrawLines() {
  Super::OnDrawLines();
  // The area's y is the world's z, as in GetSpawnPoint.
  const Vector2 middle = SpawnArea.Center();
  Lines::Box(GetTransform().GetPosition() + Vector3(middle.x, 0, middle.y), {SpawnArea.width, 0.1f, SpawnArea.height});
}
