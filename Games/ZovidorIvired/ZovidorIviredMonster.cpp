/*
 * Keeps one count of what the monster has eaten and derives its size, camera distance, bar and
 * form from it. Triggers lead to GetBigger or GetSmaller, which first change the count through
 * AddToCount and then let Evolve or DeEvolve compare it with the phases, one form at a time. Two
 * reaches follow the monster and pass stickmen on, to be swallowed or set running. The camera
 * shake used by the shooters is here too.
 */
#include "Games/ZovidorIvired/ZovidorIviredMonster.h"

#include "Engine/Math/Random.h"
#include "Games/ZovidorIvired/ZovidorIviredStreet.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// 'H' for a stickman, 'T' for a tank: "ZovidorIvired_Tank".
char KindOfEnemy(const Collider& enemy) { return CharacterAt(enemy.GetObject().Name, 14); }

}  // namespace

DESCRIBE(ZovidorIvired_MovementControll)
DESCRIBE(ZovidorIvired_SetMouthOnEnable)
DESCRIBE(ZovidorIvired_AnimationController)
DESCRIBE(ZovidorIvired_Core, FIELDS(OnFight))

void ZovidorIvired_Core::CameraShake(float duration, float magnitude) {
  ThisLevel::Rerun(_cameraShakeCRT, this, CameraShakeCRT(duration, magnitude));
}

// No jolt is taken back: the monster places the camera anew in each frame.
Routine ZovidorIvired_Core::CameraShakeCRT(float duration, float magnitude) {
  constexpr float kJoltTime = 0.02f;
  // Only the 0.02 seconds are counted, not the extra frame in each round, so a duration of 0.1
  // makes about five jolts and lasts somewhat longer.
  for (float elapsed = 0; elapsed < duration; elapsed += kJoltTime) {
    co_await NextFrame();
    const Vector3 jolt{Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), 0};
    Transform& camera = Camera->GetTransform();
    camera.SetLocalPosition(camera.GetLocalPosition() + jolt * magnitude);
    co_await Seconds(kJoltTime);
  }
}

// Before the stickmen and the boss, who ask for the monster in their first frame.
DESCRIBE(ZovidorIvired_Player, ORDER(-1))

// Before the player, who needs the animators.
DESCRIBE(ZovidorIvired_MonsterGrowth,
         FIELDS(MonsterToPlay, Evolution, Eat, ExplosionSFX, EatClips, AmountOfHumnasEaten, BaseHP, HpText,
                EvolutionsObjMonster1, EvolutionsObjMonster2, EvolutionsObjMonster3, EvolutionsObjMonster4, MyAnimator,
                PlayerCtrl),
         OPERATIONS(GetBigger, GetSmaller, Evolve, DeEvolve), ORDER(-2))

CreatureGrowth::Forms ZovidorIvired_MonsterGrowth::GetForms() const {
  switch (MonsterToPlay) {
    case MonsterSelect::Monster1:
      return EvolutionsObjMonster1;
    case MonsterSelect::Monster2:
      return EvolutionsObjMonster2;
    case MonsterSelect::Monster3:
      return EvolutionsObjMonster3;
    case MonsterSelect::Monster4:
      return EvolutionsObjMonster4;
  }
  return {};
}

void ZovidorIvired_MonsterGrowth::OnFirstFrame() {
  CheckPhases(kLastForm + 1);
  // From here on EvolutionNr stays within 0 and kLastForm, as it serves as an index into the forms
  // and phases.
  EvolutionNr = std::clamp(EvolutionNr, 0, kLastForm);
  const Forms forms = GetForms();
  if (EvolutionNr < std::ssize(forms)) forms[EvolutionNr]->SetActive(true);
  MyAnimator->SetAnimators(forms);
  // AddToCount measures from this distance, so it has to be taken before the count changes.
  _startCamDist = CameraHolder->GetLocalPosition().z;
}

void ZovidorIvired_MonsterGrowth::OnTriggerEnter(Collider& other) {
  const std::string& tag = other.GetObject().Tag;
  if (tag == "Enemy" && KindOfEnemy(other) == 'T') {
    GetBigger(kTank);
    other.GetTransform().GetParent()->GetObject().SetActive(false);
    ExplosionSFX->Play();
  } else if (tag == "Enemy") {
    GetBigger(kStickman);
  } else if (tag == "Wall") {
    GetSmaller();
    // The point handed over lies one metre behind the monster.
    ZovidorIvired_Building::Smash(other, GetTransform().GetPosition() - GetTransform().GetForward());
  }
}

Routine ZovidorIvired_MonsterGrowth::EatStickman(Ref<Transform> stickman) {
  // Counted at the first bite, not when the swallowing ends. The runner is switched off before
  // that, so that it doesn't run on meanwhile.
  GetBigger(kStickman);
  if (const auto runner = stickman->Find<ZovidorIvired_Stickman>()) runner->SetEnabled(false);
  co_await SwallowCRT(stickman);
}

void ZovidorIvired_MonsterGrowth::GetBigger(int enemyNr) {
  // Picks among the first four clips at most; with two clips, among those two.
  if (!EatClips.empty()) Eat->Clip = EatClips[Random::Range(0, std::min(4, static_cast<int>(EatClips.size())))];
  Eat->Play();
  const bool isTank = enemyNr == kTank;
  if (isTank) ZovidorIvired_Core::Instance->CameraShake(0.1f, 0.5f);
  if (const Ref<ParticleSystem> effect = GetEatEffect(isTank ? kTank : kStickman)) {
    if (!isTank) {
      effect->GetTransform().SetParent(MouthPos);
      effect->GetTransform().SetPosition(MouthPos->GetPosition());
    }
    effect->Play();
  }
  // The count must change first, since Evolve compares the new one.
  AddToCount(1);
  Evolve();
}

void ZovidorIvired_MonsterGrowth::GetSmaller() {
  AddToCount(-1);
  DeEvolve();
}

void ZovidorIvired_MonsterGrowth::AddToCount(int amount) {
  constexpr float kCameraStep = 0.4f;  // metres further back for each one
  AmountOfHumnasEaten += amount;
  const auto count = static_cast<float>(AmountOfHumnasEaten);
  GetTransform().SetLocalScale(Vector3::One * (1 + GrowthFactor * count));
  // Worked out from the count, not from the last distance, so a bite and a hit cancel out: a start
  // of -8 and a count of 5 give -10.
  PlayerCtrl->SetCameraDistance({0, 0, _startCamDist - kCameraStep * count});
  if (EvolutionNr < kLastForm) FillBar(AmountOfHumnasEaten);
}

void ZovidorIvired_MonsterGrowth::Evolve() {
  // The phase of a form is the count at which it is left: with phases of 10 and 25, the tenth bite
  // brings form 1 and the 25th form 2.
  if (AmountOfHumnasEaten < GetPhase(EvolutionNr)) return;
  if (EvolutionNr < kLastForm) {
    LvlingSlider->FillAmount = 0;
    EvolutionVFX->Play();
    StepForm(1);
  }
  if (EvolutionNr == kLastForm) ShowBar(false, *HpText);
}

void ZovidorIvired_MonsterGrowth::DeEvolve() {
  if (EvolutionNr == 0) {
    // The smallest form has nothing to fall back to, so the monster bursts once the count is down
    // to zero.
    if (AmountOfHumnasEaten < 1) Burst(kStickman);
    return;
  }
  if (AmountOfHumnasEaten <= GetPhase(1)) ShowBar(true, *HpText);
  // On the way down the phase itself already belongs to the smaller form: with a first phase of
  // 10, form 1 is lost when a hit takes the count from 11 to 10. The bar then starts full.
  if (AmountOfHumnasEaten > GetPhase(EvolutionNr - 1)) return;
  LvlingSlider->FillAmount = 1;
  DeEvolutionVFX->Play();
  StepForm(-1);
}

void ZovidorIvired_MonsterGrowth::StepForm(int step) {
  // SwitchForm needs both the old and the new number, so EvolutionNr changes after it. The callers
  // see to it that the step stays in range.
  SwitchForm(GetForms(), EvolutionNr, EvolutionNr + step);
  EvolutionNr += step;
  Evolution->Play();
}

DESCRIBE(ZovidorIviredReach, FIELDS(Player))

void ZovidorIviredReach::OnTriggerEnter(Collider& other) {
  // It stays behind where the monster has burst.
  if (Player->GetObject().IsActive() && other.GetObject().Tag == "Enemy" && KindOfEnemy(other) == 'H') Meet(other);
}

DESCRIBE(ZovidorIvired_Eater, FIELDS(Growth))

void ZovidorIvired_Eater::Meet(Collider& stickman) {
  // Done first, so that the same stickman isn't met and counted again while it is being swallowed.
  stickman.SetEnabled(false);
  StartRoutine(Growth->EatStickman(&stickman.GetTransform()));
  Growth->MyAnimator->Eat();
}

DESCRIBE(ZovidorIvired_PanicStarter)

void ZovidorIvired_PanicStarter::Meet(Collider& stickman) {
  // A stickman without a runner is passed over.
  if (const auto runner = stickman.Find<ZovidorIvired_Stickman>()) runner->StartPanic(Player);
}
