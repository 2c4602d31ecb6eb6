/*
 * Runs the closing duel between the monster and the boss. The boss's trigger starts it: GetInFight
 * enables the monster's side, whose first frame works out its strength, and both then call each
 * other's GetDmg, the monster on taps and the boss on a random timer. Survives updates the bar or
 * reports a death, which starts a closing routine once. The loser's side stops the other's blows,
 * so the level ends either won or lost.
 */
#include "Games/ZovidorIvired/ZovidorIviredFight.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Math/Random.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ZovidorIviredFighter, FIELDS(FightHealthBar, HPtext, HealthBarGreen, HealthBarRed))

void ZovidorIviredFighter::ShowBar(float fullHP) {
  FightHealthBar->SetActive(true);
  HPtext->Text = Join(fullHP, " HP");
  // The share of one hit point: 50 HP give 0.02, so 30 left fill 0.6 of the bar. The check avoids
  // a division by zero.
  _percent = fullHP > 0 ? 1 / fullHP : 0;
}

bool ZovidorIviredFighter::Survives(float hp) {
  // Below zero the bar is left alone, because the closing routine of the dead side empties it.
  if (hp >= 0) StartRoutine(HPBarCRT(hp * _percent));
  return hp >= 0;
}

Routine ZovidorIviredFighter::HPBarCRT(float percent) {
  HPtext->Text = Join(GetShownHP(percent), " HP");
  FillTo(HealthBarGreen, percent, 0.3f);
  co_await Seconds(0.8f);
  FillTo(HealthBarRed, percent, 0.3f);
}

// ------------------------------------------------------------------------------------------------------------- monster

DESCRIBE(ZovidorIvired_MonsterFight, FIELDS(PlayerDmg, MaxHitPerSecond, Player, Growth, AC, Boss, RunnHpText, SlapSFX,
                                            MonsterGrowthSFX, MonsterLafSFX))

void ZovidorIvired_MonsterFight::OnFirstFrame() {
  MonsterGrowthSFX->Play();
  _playerHP = static_cast<float>(Growth->BaseHP + Growth->AmountOfHumnasEaten);
  StartRoutine(Battle());
  Player->SetEnabled(false);
  Player->Movement->MyRigidbody->SetVelocity(Vector3::Zero);
  // Needs _playerHP from above: 2 damage and 30 hit points make slaps of 6.
  PlayerDmg = PlayerDmg * _playerHP * 0.1f;
  AC->SetWalk(false);
  ZovidorIvired_Core::Instance->OnFight.Invoke();
  const Ref<Transform> camera = &ZovidorIvired_Core::Instance->Camera->GetTransform();
  ThisLevel::Own(MoveTo(camera, Player->CameraHolderFight->GetPosition(), 1));
  ThisLevel::Own(RotateTo(camera, Player->CameraHolderFight->GetEuler(), 1));
  RunnHpText->SetActive(false);
  ShowBar(_playerHP);
  GetTransform().LookAt(Boss->GetTransform().GetPosition());
}

Routine ZovidorIvired_MonsterFight::Battle() {
  if (MaxHitPerSecond < 1) LogError(GetObject().Name, " needs at least one hit per second");
  // Five hits per second give a span of 0.2 seconds; anything below one counts as one. Unused
  // chances don't add up, since _canAttack is a mere flag.
  const float hitSpan = 1.f / static_cast<float>(std::max(MaxHitPerSecond, 1));
  co_await Seconds(0.7f);
  for (;;) {
    co_await Seconds(hitSpan);
    _canAttack = true;
  }
}

void ZovidorIvired_MonsterFight::OnFrame() {
  if (!_canAttack || !PrimaryPointer::IsPressed()) return;
  _canAttack = false;
  AC->Attack();
  if (!SlapSFX.empty()) ListUtilityZid::GetAtRandomIndex(SlapSFX)->Play();
  // True means that the boss is dead, and disabling this side ends the slaps.
  if (Boss->GetDmg(PlayerDmg)) SetEnabled(false);
}

bool ZovidorIvired_MonsterFight::GetDmg(float dmg) {
  AC->GetHit();
  _playerHP -= dmg;
  if (Survives(_playerHP)) return false;
  // The exchange lets EndGame start only once, even if another blow lands after death.
  if (!std::exchange(_isDead, true)) StartRoutine(EndGame());
  return true;
}

int ZovidorIvired_MonsterFight::GetShownHP(float percent) const {
  if (percent == 0) return 0;
  // A rest of 0.5 is shown as 1, one of 7.9 as 7. The zero above serves the empty bar.
  return _playerHP < 0.8f ? 1 : static_cast<int>(_playerHP);
}

Routine ZovidorIvired_MonsterFight::EndGame() {
  _playerHP = 0;
  AC->SetDead();
  StartRoutine(HPBarCRT(0));
  // No more slaps during the second before the game is over, or the boss could still die.
  SetEnabled(false);
  co_await Seconds(1);
  FightHealthBar->SetActive(false);
  Boss->FightHealthBar->SetActive(false);
  GameplayManager::Instance->GameOver();
}

// ---------------------------------------------------------------------------------------------------------------- boss

DESCRIBE(ZovidorIvired_Boss, FIELDS(BossHP, BossDmg, BossAttackTimeSpan, BossAnime), OPERATIONS(GetInFight))

void ZovidorIvired_Boss::OnFirstFrame() {
  _player = ZovidorIvired_Core::Instance->Player->Find<ZovidorIvired_MonsterFight>();
}

void ZovidorIvired_Boss::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") GetInFight();
}

void ZovidorIvired_Boss::GetInFight() {
  _isFight = true;
  // Must be set before the monster's side is enabled, as its first frame turns it towards Boss.
  _player->Boss = this;
  _player->SetEnabled(true);
  StartRoutine(FightStarter());
  ShowBar(BossHP);
  const Vector3 toMonster = _player->GetTransform().GetPosition() - GetTransform().GetPosition();
  GetTransform().GetParent()->SetRotation(Quaternion::LookRotation(toMonster));
}

Routine ZovidorIvired_Boss::FightStarter() {
  for (;;) {
    co_await Seconds(Random::Range(BossAttackTimeSpan.x, BossAttackTimeSpan.y));
    if (!_isFight || !_player->IsOnActiveObject()) co_return;  // a stray shot may have burst it
    BossAnime->SetTrigger("Attack");
    // The loop isn't cut off here: it waits one more span, sees _isFight cleared and returns.
    if (_player->GetDmg(BossDmg)) _isFight = false;
  }
}

bool ZovidorIvired_Boss::GetDmg(float amount) {
  BossAnime->SetTrigger("Damage");
  BossHP -= amount;
  LogInfo("Player Attack ", amount, "dmg, Boss HP ", BossHP);
  if (Survives(BossHP)) return false;
  if (!std::exchange(_isDead, true)) StartRoutine(GameEnd());
  return true;
}

Routine ZovidorIvired_Boss::GameEnd() {
  _isFight = false;
  // BossHP is below zero by now, and GetShownHP would print it as it is.
  BossHP = 0;
  BossAnime->SetTrigger("Dead");
  StartRoutine(HPBarCRT(0));
  _player->MonsterLafSFX->Play();
  co_await Seconds(1);
  FightHealthBar->SetActive(false);
  _player->FightHealthBar->SetActive(false);
  GameplayManager::Instance->GameWon();
}
