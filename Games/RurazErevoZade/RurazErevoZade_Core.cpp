/*
 * Runs a level of traps: it follows the walking dummy, turns taps into a death to come, and counts
 * the dummies still to wreck. A tap does not kill by itself, except on an explosive with the dummy
 * in it; it sets TrapType and CanDieOnEnter, which the dummy reads when it touches an obstacle.
 * The dummy reports back through LoseDummy, which wins the level or sends the next one.
 */
#include "Games/RurazErevoZade/RurazErevoZade_Core.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

std::optional<RurazErevoZade_Dummy::Death> GetDeathBy(char kindOfTrap) {
  switch (kindOfTrap) {
    case 'M':
      return RurazErevoZade_Dummy::Sinks;
    case 'H':
      return RurazErevoZade_Dummy::IsThrown;
    case 'C':
      return RurazErevoZade_Dummy::IsCrushed;
    case 'F':
      return RurazErevoZade_Dummy::IsElectrocuted;
    case 'X':
      return RurazErevoZade_Dummy::IsSawn;
    default:
      // Other kinds arm nothing. Tap deals with 'E' before it asks here.
      return {};
  }
}

}  // namespace

DESCRIBE(RurazErevoZade_LvlData, FIELDS(DummiesRespawnNumber, TrapList))

void RurazErevoZade_LvlData::OnCreated() {
  if (TrapList.empty()) return LogError("The level has no traps");
  TrapList.front()->Highlight(true);
}

DESCRIBE(RurazErevoZade_Core, FIELDS(Camera, PlayerTemplate, DummyNr, Light, BarellExplosionForce),
         OPERATIONS(LoseDummy))

void RurazErevoZade_Core::Setup() {
  ThisLevel::Restore(&Camera->GetTransform());
  const auto level = ThisLevel::SpawnTemplate<RurazErevoZade_LvlData>(&GetTransform());
  if (!level) return;
  if (level->DummiesRespawnNumber < 1) LogError("The level asks for no dummy; one is taken");
  // LoseDummy counts down first and then compares with 0, so a start at 0 would go to -1 and never
  // win.
  RespawnNum = std::max(level->DummiesRespawnNumber, 1);
  _trapList = level->TrapList;
  _trapNr = 0;
  ThisLevel::Run(this, StartLvl());
  DummyNr->SetEnabled(true);
  ShowCount();
  HighlightNextTrap();
}

void RurazErevoZade_Core::Unsetup(bool isQuittingGameplay) {
  _isIngame = false;
  Player = nullptr;
  DummyNr->SetEnabled(false);
  Light->SetActive(true);  // the level may be left in the middle of a flicker
}

Routine RurazErevoZade_Core::StartLvl() {
  co_await Seconds(0.5f);
  _isIngame = true;
}

void RurazErevoZade_Core::OnFrame() {
  if (!_isIngame || !Player) return;
  TrackTraps();
  if (!PrimaryPointer::IsPressed()) return;
  if (const Hit hit = Physics::Raycast(PrimaryPointer::GetRay(Camera))) Tap(*hit.Collider);
}

bool RurazErevoZade_Core::IsPast(const RurazErevoZade_TrapAbstract& trap) const {
  return Player->GetTransform().GetPosition().z > trap.GetTransform().GetPosition().z;
}

void RurazErevoZade_Core::TrackTraps() {
  if (_trapNr >= _trapList.size() || !IsPast(*_trapList[_trapNr])) return;
  // A trap tapped further ahead stays armed while nearer ones are passed. If the second is tapped
  // before the first, passing the first changes nothing, and passing the second disarms the dummy.
  if (!_armedTrap || IsPast(*_armedTrap)) Player->CanDieOnEnter = false;
  ++_trapNr;
  HighlightNextTrap();
}

void RurazErevoZade_Core::HighlightNextTrap() {
  // Once the last trap is passed, _trapNr equals the size and none is lit.
  for (std::size_t i = 0; i < _trapList.size(); ++i) _trapList[i]->Highlight(i == _trapNr);
}

void RurazErevoZade_Core::Tap(Collider& collider) {
  LogInfo(collider.GetObject().Tag);
  const auto trap = collider.Find<RurazErevoZade_TrapAbstract>();
  if (collider.GetObject().Tag != "Obstacle" || !trap) return;
  const char kind = RurazErevoZade_TrapAbstract::GetKind(collider);
  if (kind == 'E') {
    trap->Activate();
    // A dead dummy is disabled, so it cannot be blown up and counted twice.
    if (Player->IsInTrap && Player->IsEnabled())
      Player->BlowUp(collider.GetTransform().GetPosition() - Vector3::Up, BarellExplosionForce);
    // Without its collider the explosive is out of reach of later rays, so it goes off once,
    // whether or not it hit a dummy.
    collider.SetEnabled(false);
  } else if (const auto death = GetDeathBy(kind)) {
    trap->Activate();
    _armedTrap = trap;
    Player->TrapType = *death;
    Player->CanDieOnEnter = true;
  }
}

void RurazErevoZade_Core::LoseDummy() {
  if (--RespawnNum == 0) return GameplayManager::Instance->GameWon();
  ShowCount();
  ThisLevel::Run(this, SpawnNewGuy());
}

Routine RurazErevoZade_Core::SpawnNewGuy() {
  co_await Seconds(1);
  // Kept because Player is about to be replaced, while the old dummy still holds what was tapped
  // during the wait.
  const Ref<RurazErevoZade_Dummy> last = Player;
  Player = Copy(PlayerTemplate, DeathSpot + Vector3::Forward, Quaternion::Identity, last->GetTransform().GetParent());
  // A trap that was tapped since then is meant for this one, but not the one that it arrives in.
  Player->TrapType = last->TrapType;
  co_await Seconds(0.1f);
  // The flag was cleared at the death, so if it is set, a trap was tapped since, and _armedTrap
  // was set with it. The 0.1 s let the new dummy's first contacts pass before it can die.
  if (last->CanDieOnEnter && !IsPast(*_armedTrap)) Player->CanDieOnEnter = true;
}

void RurazErevoZade_Core::ShowCount() { DummyNr->Text = Join("Dummy: ", RespawnNum); }
