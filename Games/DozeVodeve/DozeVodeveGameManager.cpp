/*
 * Runs a match from the spawning of its level to the final places, and puts the player's horde
 * into it. The game manager's Setup publishes the spawn point and villages, and the player
 * manager's Setup needs that spawn point, so their order matters. Leaders enter and leave through
 * AddLeader and RemoveLeader, and each change in a horde's size sorts the list again, so that an
 * index is also a place. CustomUpdate counts the time down and then hands out those places.
 */
#include "Games/DozeVodeve/DozeVodeveGameManager.h"

#include "Engine/Scene/Time.h"
#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "Games/DozeVodeve/DozeVodeveViews.h"
#include "Games/DozeVodeve/DozeVodeveVillage.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DozeVodeveLevelDataSerializable, FIELDS(LevelTemplate, BeginningStickmanCount, Seconds))
DESCRIBE(DozeVodeveLevelDataSO, FIELDS(Data))
DESCRIBE(DozeVodeveLevelInfoHolder, FIELDS(SpawnPoint, Villages, NavMeshSurface))

DESCRIBE(DozeVodeveGameManager, FIELDS(OnStandingsChanged, OnTimeChanged, OnTimeUp))

void DozeVodeveGameManager::OnCreated() { BecomeInstance(Instance, this); }

void DozeVodeveGameManager::Setup() {
  Super::Setup();
  const auto& data = ThisLevel::GetData<DozeVodeveLevelDataSerializable>();
  _gameDuration = data.Seconds;
  if (!data.LevelTemplate) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no template");
  const auto level =
      ThisLevel::Spawn<DozeVodeveLevelInfoHolder>(data.LevelTemplate, Vector3::Zero, Quaternion::Identity);
  SpawnPoint = level->SpawnPoint;
  // The level has to stand in the scene before its navigation surface is built, and this happens
  // before the player manager spawns a horde on it.
  level->NavMeshSurface->Build();
  Villages = level->Villages;
}

// Nobody plays on before the eyes of the winner.
void DozeVodeveGameManager::Stop() {
  Super::Stop();
  for (const Ref<Leader>& leader : _leaders) leader->Stop();
  for (const Ref<DozeVodeveVillageController>& village : Villages) village->Stop();
}

void DozeVodeveGameManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _leaders.clear();
  Villages.clear();
}

void DozeVodeveGameManager::CustomUpdate() {
  // The places are told one update after OnTimeUp, so its listeners run first, and again on each
  // update that follows. A level with no time gets here at once, without OnTimeUp.
  if (_gameDuration <= 0) return NotifyLeaders();
  _gameDuration = std::max(_gameDuration - Time::Step, 0.f);
  OnTimeChanged.Invoke(_gameDuration);
  if (_gameDuration <= 0) OnTimeUp.Invoke();
}

// A place outside the list throws std::out_of_range.
DozeVodeveGameManager::Leader& DozeVodeveGameManager::operator[](int place) const { return *_leaders.at(place); }

void DozeVodeveGameManager::AddLeader(const Ref<Leader>& leader) {
  _leaders.push_back(leader);
  // A horde's growth or loss reorders the list by itself, so no caller has to ask for it.
  leader->OnStickmanCountChanged.AddListener({this, [this](int) { RecalculateStandings(); }});
  RecalculateStandings();
}

void DozeVodeveGameManager::RemoveLeader(const Ref<Leader>& leader) {
  std::erase(_leaders, leader);
  RecalculateStandings();
  // The last leader wins only if it is the player; the same check does nothing when a computer's
  // horde is left.
  if (_leaders.size() == 1 && _leaders.front()->IsPlayer) GameplayManager::Instance->GameWon();
}

// Who draws level doesn't overtake.
void DozeVodeveGameManager::RecalculateStandings() {
  // Equal counts keep their order because the sort is stable: if the second horde grows from 8 to
  // 10 behind a first one of 10, it stays second until it has 11.
  std::ranges::stable_sort(_leaders, std::greater(), [](const Ref<Leader>& one) { return one->GetStickmenCount(); });
  OnStandingsChanged.Invoke();
}

void DozeVodeveGameManager::NotifyLeaders() {
  for (int place = 0; place < GetNumberOfLeaders(); ++place) _leaders[place]->FinalPlace(place);
}

Ref<DozeVodeveVillageController> DozeVodeveGameManager::FindNewVillage(const Leader& leader) const {
  Ref<DozeVodeveVillageController> best;
  float bestDistance = Infinity;
  for (const Ref<DozeVodeveVillageController>& village : Villages) {
    // Passes over villages that no longer exist and those the leader already holds.
    if (!village || village->GetLeader().Get() == &leader) continue;
    // Squared distances are enough for comparing and save a root.
    const float distance = (village->GetPosition() - leader.GetAveragePosition()).SquaredLength();
    const bool isBetter = distance < bestDistance && village->GetStickmenInside() < leader.GetStickmenCount();
    // The village the leader is standing in is taken even if it is farther away than the best so
    // far or too strongly held. One later in the list can still replace it by being both nearer
    // and weaker.
    if (isBetter || village->GetLeaderInside().Get() == &leader) {
      best = village;
      bestDistance = distance;
    }
  }
  return best;
}

DESCRIBE(DozeVodevePlayerManager, FIELDS(_inputManager, _playerTemplate, _cameraController, _arrow))

void DozeVodevePlayerManager::OnFirstFrame() {
  _inputManager->OnDragChangedDelta.AddListener({this, &Self::Move});
  _inputManager->OnDragOver.AddListener({this, &Self::Halt});
}

void DozeVodevePlayerManager::Setup() {
  const Ref<Transform> start = DozeVodeveGameManager::Instance->SpawnPoint;
  if (!start) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no spawn point");
  _playerController =
      ThisLevel::Spawn<DozeVodevePlayerController>(_playerTemplate, start->GetPosition(), Quaternion::Identity);
  _playerController->Initialize(ThisLevel::GetData<DozeVodeveLevelDataSerializable>().BeginningStickmanCount);
  ThisLevel::Restore(_cameraController->CameraTransform);
  // This has to precede the new Target, while the camera still holds the value to be restored.
  ThisLevel::Restore(_cameraController, &DozeVodeveCameraController::Target);
  _cameraController->Target = &_playerController->GetTransform();
  _arrow->SetPlayer(_playerController);
}

void DozeVodevePlayerManager::Move(Vector3 offset) {
  // Drags that come before a horde exists, or after a Setup that found no spawn point, are
  // dropped. Halt takes this path too, with a zero offset.
  if (_playerController) _playerController->Move(offset);
}
