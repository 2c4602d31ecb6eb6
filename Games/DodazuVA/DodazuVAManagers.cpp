/*
 * Runs a match from spawning to the last death, and turns touch input into the player's moves and
 * shots. The agent manager fills AllAgents with the player first, then the enemies; later code
 * relies on that order to find him and to count enemies as the size less one. Deaths come in
 * through Kill, which updates the lists, gives the survivors new targets and ends the game. The
 * player manager works on the Player that spawning hands it, so it has to be set up afterwards.
 */
#include "Games/DodazuVA/DodazuVAManagers.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Material.h"
#include "Games/DodazuVA/DodazuVACharacters.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Effects/MaterialColors.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_DodazuVA, FIELDS(LevelTemplate, NavMeshData))
DESCRIBE(LevelDataSO_DodazuVA, FIELDS(LevelDataSerializable))
DESCRIBE(DodazuVALevelSetup, FIELDS(SpawnPointTransformList))

DESCRIBE(DodazuVAAgentManager,
         FIELDS(UseCharacterGenerationManager, CharacterGenerationManager, EnemyCount, EnemyTemplate, PlayerTemplate,
                LevelSetup, FollowTargetTransformController, OverrideHealth, PlayerHealth, EnemyHealth,
                EnemyMaterialList, PlayerMaterial, UseCustomUIColor, UseSpecificUIColor, UseFullValueUIColor,
                EnemyUIColor, PlayerUIColor))

void DodazuVAAgentManager::Setup() {
  Navigation::Add(ThisLevel::GetData<LevelDataSerializable_DodazuVA>().NavMeshData);
  // Giving up here leaves AllAgents unfilled and the player manager without a new Player, hence
  // the null checks there.
  if (!LevelSetup || LevelSetup->SpawnPointTransformList.empty()) return LogError("The arena has no spawn points");
  SpawnAgents();
  if (UseCharacterGenerationManager) CharacterGenerationManager->RandomizeAllCharacters();
  // Counts who really spawned, less the player. With 10 enemies wanted and 8 spawn points, he
  // takes one, 7 enemies get the rest, and EnemyCount becomes 7.
  EnemyCount = static_cast<int>(AllAgents.size()) - 1;
  // Waits until AllAgents is complete, because targeting searches that list.
  for (const Ref<DodazuVAAgent>& agent : AllAgents) agent->Setup();
  OnAliveEnemyCountChanged.Invoke(EnemyCount);
  OnPlayerKilledCountChanged.Invoke(0);
}

// As many whole rounds of the list as it takes, less some by chance.
std::vector<Ref<Material>> DodazuVAAgentManager::DealEnemyMaterials() const {
  const std::size_t count = std::max(EnemyCount, 0);
  // Null materials still stand for one enemy each; SetAgentVisuals then leaves those enemies their
  // own look.
  if (EnemyMaterialList.empty()) return std::vector<Ref<Material>>(count);
  std::vector<Ref<Material>> dealt;
  while (dealt.size() < count) dealt.insert(dealt.end(), EnemyMaterialList.begin(), EnemyMaterialList.end());
  // For 5 enemies and 3 materials, two rounds make 6 and one is dropped, so no material is used
  // more than twice.
  ListUtilityZid::SubsampleToCount(dealt, EnemyCount);
  return dealt;
}

void DodazuVAAgentManager::SpawnAgents() {
  // A copy, since points are removed as they are used and the level's own list must stay whole.
  // Removal also keeps two agents off one point.
  std::vector<Ref<Transform>> points = LevelSetup->SpawnPointTransformList;
  const std::vector<Ref<Material>> materials = DealEnemyMaterials();
  // Must be the first spawn: the lines below take AllAgents.front() for the player. Setup has made
  // sure that there is a point for him.
  Spawn(PlayerTemplate, ListUtilityZid::RemoveAtRandomIndexAndReturn(points)->GetPosition(), PlayerMaterial,
        PlayerHealth);
  DodazuVAPlayerManager::Instance->Player = Cast<DodazuVAPlayer>(AllAgents.front());
  ThisLevel::Follow(FollowTargetTransformController, AllAgents.front()->MyTransform);
  for (const Ref<Material>& material : materials) {
    if (points.empty()) return LogError("Not enough spawn points for EnemyCount=", EnemyCount);
    Spawn(EnemyTemplate, ListUtilityZid::RemoveAtRandomIndexAndReturn(points)->GetPosition(), material, EnemyHealth);
  }
}

void DodazuVAAgentManager::Spawn(const Ref<SceneObject>& original, const Vector3& place, const Ref<Material>& material,
                                 int health) {
  const auto agent = ThisLevel::Spawn<DodazuVAAgent>(original, place, Quaternion::Identity);
  AllAgents.push_back(agent);
  SetAgentVisuals(*agent, material);
  // Comes after the spawn, as it needs the agent's stats. It raises the stat events with no
  // source.
  if (OverrideHealth) agent->Stats->SetStatCurrentAndMax(DodazuVAStatType::Health, health, nullptr);
}

void DodazuVAAgentManager::SetAgentVisuals(DodazuVAAgent& agent, const Ref<Material>& m) {
  if (!m) return LogWarning("No material for ", agent.GetObject().Name, ": it keeps its own");
  DodazuVARenderingTracker& look = *agent.RenderingTracker;
  look.SetMovePSColor(m->GetColor());
  look.SetRendererMaterial(m);
  if (!UseCustomUIColor) return;
  // The specific colours win if switched on, else the material's colour serves. With the default
  // flags that is the material's colour, raised to full brightness below.
  const Color color = !UseSpecificUIColor ? m->GetColor() : agent.IsPlayer() ? PlayerUIColor : EnemyUIColor;
  look.SetGraphicColor(UseFullValueUIColor ? ColorUtilityZid::SetHSVValue(color, 1) : color);
}

// Takes the agent by value: a reference into AllAgents would be left dangling by the erase below.
void DodazuVAAgentManager::Kill(Ref<DodazuVAAgent> agent, IDamageSource* source) {
  // OnVitalStatEmpty can be raised again for a body already at its minimum, so a second call must
  // count no kill and end no game.
  if (std::exchange(agent->IsDead, true)) return;
  // The source may be null or something other than an agent, such as the kill zone; the cast then
  // gives null and nobody scores.
  if (auto* killer = dynamic_cast<DodazuVAAgent*>(source)) {
    ++killer->KillCount;
    if (killer->IsPlayer()) OnPlayerKilledCountChanged.Invoke(killer->KillCount);
  }
  // The player stays in AllAgents, at the front, so the size less one still counts the enemies.
  if (agent->IsPlayer()) return GameplayManager::Instance->GameOver();

  std::erase(AllAgents, agent);
  DeadAgents.push_back(agent);
  agent->Stop();
  std::vector<Ref<DodazuVATargeting>> aimless;
  for (const Ref<DodazuVAAgent>& other : AllAgents) {
    if (other->Targeting->GetTarget() != agent->MyTransform) continue;
    // Must be forgotten before the new search, as FindNextTarget keeps a current target that is
    // still visible.
    other->Targeting->ForgetTarget();
    aimless.push_back(other->Targeting);
  }
  OnAliveEnemyCountChanged.Invoke(static_cast<int>(AllAgents.size()) - 1);
  if (AllAgents.size() == 1 && AllAgents.front()->IsPlayer()) return GameplayManager::Instance->GameWon();
  // Left until after the check for a win: with the player alone there would be nobody to find.
  for (const Ref<DodazuVATargeting>& targeting : aimless) targeting->FindNextTarget();
}

void DodazuVAAgentManager::Stop() {
  for (const Ref<DodazuVAAgent>& agent : AllAgents) agent->Stop();
  Navigation::RemoveAll();
}

void DodazuVAAgentManager::Unsetup(bool isQuittingGameplay) {
  // Agents have to be stopped while the lists still hold them.
  Stop();
  AllAgents.clear();
  DeadAgents.clear();
  CameraManager::Instance->GetTransform().SetPosition({});
}

// ---------------------------------------------------------------------------------------------------------- the finger

DESCRIBE(DodazuVAPlayerManager, FIELDS(ManualFireDistance, ManualFireStopDistance))

void DodazuVAPlayerManager::Setup() {
  Super::Setup();
  if (Player) Player->Stats->OnStatValueChanged.AddListener({this, &Self::OnStatValueChangedListener});
}

void DodazuVAPlayerManager::Stop() {
  Super::Stop();
  if (Player) Player->Stop();
}

void DodazuVAPlayerManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  if (Player) Player->Stop();
}

void DodazuVAPlayerManager::OnTouchOver() {
  Super::OnTouchOver();
  if (Player) Player->StopMovement();
}

void DodazuVAPlayerManager::OnJoystickMove(const Vector2& moveDelta) {
  Super::OnJoystickMove(moveDelta);
  if (Player) Player->Move(moveDelta);
}

// Finger down means no firing. Finger up means standing still, keeping the current target while it
// is in sight, and else taking the nearest visible one. There is no fallback to hidden targets,
// unlike in FindNextTarget.
void DodazuVAPlayerManager::OnTrackInput(bool hasInput) {
  if (!Player) return;
  if (hasInput) return Player->Weapon->StopFiring();
  Player->StopMovement();
  DodazuVATargeting& targeting = *Player->Targeting;
  if (!targeting.IsCurrentTargetVisible()) targeting.SearchTargetVisibleRayCast(false);
  // The search forgets the old target when it sees nobody, so null is an ordinary result here.
  if (!targeting.GetTarget()) return Player->Weapon->StopFiring();
  Player->RotateToTransform(*Player->MyTransform, *targeting.GetTarget());
  Player->Weapon->FireByDistance(Player->GetDistanceToTarget(), ManualFireDistance, ManualFireStopDistance);
}
