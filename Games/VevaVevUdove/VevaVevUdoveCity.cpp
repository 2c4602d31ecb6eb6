/*
 * Stages the fight at the city. StartFight stores the counts and starts two routines: one puts out
 * all stickmen in one go, the other lets out the spiders one by one, sets _spawnStarted and, after
 * a wait, announces the result. From that flag on, each physics step moves both lists, pairing
 * units of the same index. The result comes from the two counts alone, not from the running.
 */
#include "Games/VevaVevUdove/VevaVevUdoveCity.h"

#include "Engine/Math/Random.h"
#include "Games/VevaVevUdove/VevaVevUdoveCreature.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VevaVevUdove_CityFight, FIELDS(Swarm, StickmenAmount, DefendersNr))
DESCRIBE(VevaVevUdove_Swarm, FIELDS(StickmenSpawnUnit, SpiderSwarmUnit, SpawnPointsHuman, PoffVFX, StickmenSpeed,
                                    SpiderSpeed, StickmanSwarmNr, Explosions))

void VevaVevUdove_Swarm::StartFight(int defenders, int attackers, const Vector3& atckSpawnPos, const Ref<Label>&) {
  // Too few points do not stop the fight, because GetHumanPoint falls back to this object's own
  // position.
  if (SpawnPointsHuman.size() < 3) LogError(GetObject().Name, " needs three points for the stickmen");
  _defAmount = defenders;
  _attAmount = attackers;
  _attackSpawn = atckSpawnPos;
  // The routines read the counts and the spawn point, so those are stored first.
  StartRoutine(BattleSpawner());
  StartRoutine(StickmenSpawn());
}

Vector3 VevaVevUdove_Swarm::GetHumanPoint(int index) const {
  return index < std::ssize(SpawnPointsHuman) ? SpawnPointsHuman[index]->GetPosition() : GetTransform().GetPosition();
}

Ref<Transform> VevaVevUdove_Swarm::Spawn(const Ref<SceneObject>& unit, const Vector3& position) {
  return &Copy(unit, position, Quaternion::Identity, &GetTransform())->GetTransform();
}

Routine VevaVevUdove_Swarm::StickmenSpawn() {
  const Vector3 a = GetHumanPoint(0), b = GetHumanPoint(1);
  for (int i = 0; i < _defAmount; ++i)
    _stickmen.push_back(Spawn(StickmenSpawnUnit, {Random::Range(a.x, b.x), 0, Random::Range(a.z, b.z)}));
  co_return;
}

Routine VevaVevUdove_Swarm::BattleSpawner() {
  const auto creature = VevaVevUdove_Core::Instance->Player->Find<VevaVevUdove_PlayerGrow>();
  const Ref<ParticleSystem> plusOne = creature->Add1vfx;
  plusOne->GetTransform().SetParent(plusOne->GetTransform().GetParent()->GetParent());
  const auto drawOffset = [] { return static_cast<float>(Random::Range(-2, 2)); };
  // One spider every 0.05 seconds: 20 attackers take about a second. With no attackers there is
  // still one wait.
  do {
    if (std::ssize(_spiders) < _attAmount) {
      _spiders.push_back(Spawn(SpiderSwarmUnit, _attackSpawn + Vector3{drawOffset(), 0, drawOffset()}));
      plusOne->Play();
    }
    co_await Seconds(0.05f);
  } while (std::ssize(_spiders) < _attAmount);

  // Units stand still until now, so that pairing begins with all spiders out.
  _spawnStarted = true;
  creature->MyAnimator->Spawning(true);
  ThisLevel::Own(MoveTo(&Camera::GetMain()->GetTransform(), Vector3(3, 10, GetTransform().GetPosition().z - 5), 1));
  co_await Seconds(2.7f);

  // A tie is lost: 10 against 10 ends the game, 11 against 10 wins it.
  if (_attAmount <= _defAmount) {
    GameplayManager::Instance->GameOver();
    co_return;
  }
  GameplayManager::Instance->GameWon();
  for (const Ref<ParticleSystem>& explosion : Explosions) {
    explosion->Play();
    co_await Seconds(Random::Range(0.01f, 0.1f));
  }
}

void VevaVevUdove_Swarm::OnPhysicsStep() {
  if (!_spawnStarted) return;
  MoveSide(_stickmen, _spiders, _attackSpawn, SpiderSpeed);
  MoveSide(_spiders, _stickmen, GetHumanPoint(2), StickmenSpeed);
}

void VevaVevUdove_Swarm::MoveSide(const Units& side, const Units& others, const Vector3& goalOfSurplus, float speed) {
  // Units that are done are made inactive but stay in the list, which keeps the indices of the
  // pairs in step. With 5 stickmen and 8 spiders, spiders 5 to 7 have no partner and run to the
  // goal.
  for (std::size_t i = 0; i < side.size(); ++i) {
    if (!side[i]->GetObject().IsActiveSelf()) continue;
    if (i < others.size())
      MoveUnit(*side[i], *others[i], speed);
    else
      MoveUnit(*side[i], goalOfSurplus, speed);
  }
}

void VevaVevUdove_Swarm::MoveUnit(Transform& unit, Transform& target, float speed) {
  MoveUnit(unit, target.GetPosition(), speed);
  // The overload for a point has switched the unit off if it arrived. Its partner then goes too,
  // and the first idle puff plays where they met; if all are busy, none does.
  if (unit.GetObject().IsActiveSelf()) return;
  target.GetObject().SetActive(false);
  const auto puff = std::ranges::find_if(PoffVFX, [](const Ref<ParticleSystem>& one) { return !one->IsPlaying(); });
  if (puff == PoffVFX.end()) return;
  (*puff)->GetTransform().SetPosition(unit.GetPosition());
  (*puff)->Play();
}

void VevaVevUdove_Swarm::MoveUnit(Transform& unit, const Vector3& target, float speed) {
  if (Distance(unit.GetPosition(), target) < 0.5f) return unit.GetObject().SetActive(false);
  unit.LookAt(target);
  unit.Translate(unit.GetForward() * speed);
}
