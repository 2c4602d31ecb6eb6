/*
 * Lets hordes take a village. Leaders are listed while they stand in its trigger, and SwitchLeader
 * gives the flag to the largest of them. A newcomer first lowers the old flag and then raises his
 * own, each in half of the capture time, while the houses are exchanged one by one for those of
 * his style. When the flag is up he owns the village, and it sends him new stickmen. One flag
 * routine runs at a time, and the flag's height carries over from one to the next.
 */
#include "Games/DozeVodeve/DozeVodeveVillage.h"

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

// Being wiped out counts by itself, since the player's object isn't destroyed when his horde ends.
bool IsGone(const Ref<DozeVodeveAbstractHordeLeader>& leader) { return !leader || leader->IsWipedOut(); }

// Springs past its goal and settles: 0 gives 0, 0.15 gives about 1.35, and 1 gives almost exactly
// 1.
float Overshoot(float x) { return std::exp2(-10 * x) * std::sin((10 * x - 0.75f) * 120 * Radians) + 1; }

}  // namespace

DESCRIBE(DozeVodeveVillageController,
         FIELDS(_villageList, _stickmenProducedOnTakeover, _baseTakeoverTime, _conquerSound, _flagAudioSource,
                _minPitch, _maxPitch, _neutralStickmanTemplate, _waitTimeBetweenSpawns, _stickmanSpawnPoint,
                _flagRisePrecision, _flagTransform, _flagRenderer, _minFlagPos, _maxFlagPos))

Ref<DozeVodeveAbstractHordeLeader> DozeVodeveVillageController::GetLeader() const {
  // The one whose flag hangs here owns the village only while it is within the precision of the
  // top. While it is lower, nobody does.
  return 1 - _flagProgress <= _flagRisePrecision ? _currentHordeLeaderProgress : nullptr;
}

int DozeVodeveVillageController::GetStickmenInside() const {
  return _currentHordeLeaderInside ? _currentHordeLeaderInside->GetStickmenCount() : 0;
}

void DozeVodeveVillageController::SetFlagProgress(float value) {
  _flagProgress = Clamp01(value);
  _flagTransform->SetLocalPosition(Lerp(_minFlagPos, _maxFlagPos, _flagProgress));
  // The sound climbs and falls with the flag.
  if (_flagAudioSource) _flagAudioSource->Pitch = Lerp(_minPitch, _maxPitch, _flagProgress);
}

float DozeVodeveVillageController::GetMyWaitTime(const Leader& leader) const {
  // The time for a whole capture, down and up. At least one stickman is reckoned with, even for a
  // horde that has none.
  return _baseTakeoverTime / CountManipulationFunction(std::max(leader.GetStickmenCount(), 1));
}

// Half a cosine wave, slow at both ends: 0.25 gives about 0.15, 0.5 gives 0.5. Beyond 0 and 1 it
// stays at the ends.
float DozeVodeveVillageController::CubicEaseIn(float x) { return (1 - std::cos(180 * Radians * Clamp01(x))) / 2; }

void DozeVodeveVillageController::Stop() {
  // This also cuts off stickmen who are still to be produced.
  StopAllRoutines();
  PlayFlagSound(false);
  _currentHordeLeadersInside.clear();  // or the next takes over from one who has just fallen
  Find<Collider>()->SetEnabled(false);
}

void DozeVodeveVillageController::SetMaterialToRenderer(Renderer& renderer, const Ref<Material>& material) {
  // Only the last material takes the horde's colour; the others stay as they are.
  if (!renderer.Materials.empty()) renderer.Materials.back() = material;
}

void DozeVodeveVillageController::OnFirstFrame() {
  if (_villageList.empty()) return;
  for (const Ref<SceneObject>& house : _villageList.front().Objects) {
    house->SetActive(true);
    // The size before the push is the house's number in its style. It stays with the entry, so
    // that a house is later replaced by its counterpart.
    _housesQueue.push_back({house, _housesQueue.size()});
  }
}

// ----------------------------------------------------------------------------------------------------- who captures it

void DozeVodeveVillageController::OnTriggerEnter(Collider& other) {
  const Ref<Leader> leader = other.Find<Leader>();
  if (IsGone(leader)) return;
  // A leader who enters again while he is listed must not be listed twice.
  if (std::ranges::count(_currentHordeLeadersInside, leader) == 0) _currentHordeLeadersInside.push_back(leader);
  SwitchLeader();
}

void DozeVodeveVillageController::OnTriggerExit(Collider& other) {
  const Ref<Leader> leader = other.Find<Leader>();
  if (!leader) return;
  if (leader == _currentHordeLeaderInside) leader->ChangeCheer(false);
  // Must come before SwitchLeader, which would otherwise choose him again.
  std::erase(_currentHordeLeadersInside, leader);
  if (leader->IsPlayer) PlayFlagSound(false);
  SwitchLeader();
}

// A horde that is wiped out never leaves the trigger.
void DozeVodeveVillageController::OnFrame() {
  if (std::ranges::any_of(_currentHordeLeadersInside, IsGone)) SwitchLeader();
}

void DozeVodeveVillageController::SwitchLeader() {
  std::erase_if(_currentHordeLeadersInside, IsGone);
  Ref<Leader> best;
  // Among equals the one who came first keeps the flag, as a later one has to be strictly larger.
  for (const Ref<Leader>& leader : _currentHordeLeadersInside)
    if (!best || leader->GetStickmenCount() > best->GetStickmenCount()) best = leader;
  const bool isOwner = best && best == GetLeader();
  // Nothing to do if the same leader already owns the village or is still lowering another's flag.
  // If he is raising his own, the rise starts anew from its present height, at the pace of his
  // present size.
  if (best && best == _currentHordeLeaderInside && (isOwner || best != _currentHordeLeaderProgress)) return;

  StopFlagRise();
  if (_currentHordeLeaderInside) _currentHordeLeaderInside->ChangeCheer(false);
  _currentHordeLeaderInside = best;
  PlayFlagSound(best && !isOwner && best->IsPlayer);
  if (!best || isOwner) return;
  best->ChangeCheer(true);
  const float half = GetMyWaitTime(*best) / 2;
  // If the flag is already his, only the rise is left; otherwise the other's has to come down
  // first.
  _flagRoutine = StartRoutine(best == _currentHordeLeaderProgress ? ResumeCRT(half) : CaptureCRT(half));
}

void DozeVodeveVillageController::PlayFlagSound(bool isOn) {
  if (_flagAudioSource) {
    if (isOn) {
      _flagAudioSource->Play();
    } else {
      _flagAudioSource->Stop();
    }
  }
}

// ------------------------------------------------------------------------------------------------------------ the flag

Routine DozeVodeveVillageController::CaptureCRT(float half) {
  _currentHouseIndex = 0;
  // Starts from the flag's height: with a half of 4 seconds and the flag at 0.25, t begins at 3
  // and one second is left. A flag at the bottom skips the loop.
  for (float t = half * (1 - _flagProgress); t < half;) {
    co_await NextFrame();
    t += Time::Step;
    SetFlagProgress(1 - CubicEaseIn(t / half));
  }
  // Only at the bottom does the flag change hands, so a rival who gives up earlier leaves it to
  // the old owner.
  _currentHordeLeaderProgress = _currentHordeLeaderInside;
  _flagRenderer->SetSharedMaterial(_currentHordeLeaderProgress->HordeMaterial);
  // Stays set if the rise is broken off, so whoever completes it still gets his stickmen.
  _canSpawn = true;
  co_await RaiseCRT(0, half);
  _currentHouseIndex = 0;
  if (_currentHordeLeaderProgress->IsPlayer) _conquerSound.Play();
  FinishRaising();
}

Routine DozeVodeveVillageController::ResumeCRT(float half) {
  _newVillage = _currentHordeLeaderInside->VillageIndex;
  // Goes on from the height reached: at 0.5 half of the time is left.
  co_await RaiseCRT(_flagProgress * half, half);
  FinishRaising();
}

Routine DozeVodeveVillageController::RaiseCRT(float t, float half) {
  while (t < half) {
    co_await NextFrame();
    t += Time::Step;
    // The last step runs past the half and is clamped, so the rise ends at exactly 1.
    SetFlagProgress(CubicEaseIn(t / half));
    SwapHouse();
  }
}

void DozeVodeveVillageController::SwapHouse() {
  const auto housesOf = [this](std::size_t style) {
    return style < _villageList.size() ? _villageList[style].Objects.size() : 0;
  };
  // Swaps are spread over the rise, at most one a frame: for ten houses the first is due at 0.1,
  // the second at 0.2 and the last at 1.
  if (_housesQueue.empty() || _flagProgress * housesOf(_newVillage) - 1 < _currentHouseIndex) return;
  ++_currentHouseIndex;
  const auto [old, index] = _housesQueue.front();
  const int style = _currentHordeLeaderInside->VillageIndex;
  if (index >= housesOf(style)) return LogWarning(GetObject().Name, " has no house ", index + 1, " in style ", style);
  const Ref<SceneObject> house = _villageList[style].Objects[index];
  _housesQueue.pop_front();
  // The new house goes to the back under the same number, so the front is always the one that has
  // stood longest.
  _housesQueue.push_back({house, index});
  old->SetActive(false);
  house->SetActive(true);
  if (const auto renderer = house->Find<Renderer>())
    SetMaterialToRenderer(*renderer, _currentHordeLeaderProgress->HordeMaterial);
}

void DozeVodeveVillageController::FinishRaising() {
  SetFlagProgress(1);
  PlayFlagSound(false);
  // Only the first full rise after a capture pays out. An owner who merely restores a flag that a
  // rival had lowered in part gets nothing.
  if (!std::exchange(_canSpawn, false)) return;
  if (const auto effect = Find<ParticleSystemEmitInvoker>()) {
    effect->Emit(GetPosition());
    if (const auto emitter = ParticleSystemEmit::FindByID(effect->ID)) emitter->PS->Play();
  }
  StartRoutine(ProduceCRT(_currentHordeLeaderProgress));
}

// Holds its own reference to the leader, so the stickmen go to him even if the village is being
// taken by another.
Routine DozeVodeveVillageController::ProduceCRT(Ref<Leader> leader) {
  for (int i = 0; i < _stickmenProducedOnTakeover; ++i) {
    co_await Seconds(_waitTimeBetweenSpawns);
    // The horde may have ended during the wait.
    if (IsGone(leader)) co_return;
    const Vector3 place = _stickmanSpawnPoint->GetPosition() + Vector3::Up * 3;
    leader->AddStickman(ThisLevel::Spawn(_neutralStickmanTemplate, place, Quaternion::Identity), true);
  }
}

DESCRIBE(DozeVodeveVillageController::GOList, FIELDS(Objects))

DESCRIBE(DozeVodeveHouseController, FIELDS(_animationLength, _popSound))

void DozeVodeveHouseController::OnEnabled() {
  // Runs when SwapHouse or the first frame switches the house on, so each new house pops up from
  // nothing and swells to about 1.35 of its size before it settles.
  _popSound.Play();
  const auto grow = [this](float t) { GetTransform().SetLocalScale(_scale * Overshoot(t)); };
  StartRoutine(Glide(_animationLength, grow, GlideStart::NextFrame));
}
