/*
 * Turns the creature's contacts into eating, death or the final fight. OnTriggerEnter sorts them
 * by tag: a bug goes to Meet, which compares counts, and the city goes to Reach, which stops the
 * creature and hands over its count as the size of the swarm. Evolve and DeEvolve compare that
 * same count with the phases to change the form. Glowing and swallowing run as routines while play
 * goes on.
 */
#include "Games/VevaVevUdove/VevaVevUdoveCreature.h"

#include "Engine/Scene/Time.h"
#include "Games/VevaVevUdove/VevaVevUdoveCity.h"
#include "Games/VevaVevUdove/VevaVevUdoveWildlife.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VevaVevUdove_Core)
DESCRIBE(VevaVevUdove_MovementControll)
DESCRIBE(VevaVevUdove_SetMouth)
DESCRIBE(VevaVevUdove_AnimationController, OPERATIONS(Spawning))
DESCRIBE(VevaVevUdove_PlayerSoundController)

// Before the bugs, who ask for the creature.
DESCRIBE(VevaVevUdove_Player, FIELDS(CanCameraFollow), ORDER(-1))

void VevaVevUdove_Player::MoveCamera(Transform& camera, const Vector3& goal) {
  // The step below is a tenth of the way at each call, whatever the time: from 0 towards 10 it
  // reaches 1, then 1.9. So the camera has to be held here while time stands still.
  if (!CanCameraFollow || Time::Step == 0) return;
  const Vector3 nearer = Lerp(camera.GetPosition(), goal, 0.1f);
  camera.SetPosition({goal.x, nearer.y, nearer.z});
}

DESCRIBE(VevaVevUdove_PlayerGrow,
         FIELDS(AmountOfBugsEaten, CameraRotator, FightText, SwarmNrText, MaxText, EvolutionsObjMonster, SlimeVFX,
                Add1vfx, MyAnimator, PlayerCtrl, SpiderMaterials),
         OPERATIONS(Die, DeEvolve))

void VevaVevUdove_PlayerGrow::OnTriggerEnter(Collider& other) {
  if (!IsEnabled()) return;  // it is caught, and contacts still come
  const SceneObject& object = other.GetObject();
  // The prefix has 13 characters, so index 13 is the first letter after it. A bug's object must
  // keep a B there to be noticed.
  if (object.Tag == "Enemy" && CharacterAt(object.Name, 13) == 'B') {  // "VevaVevUdove_Bug"
    // Done before Meet, so that this collider causes no second meeting, whatever the outcome.
    other.SetEnabled(false);
    Meet(*other.Find<VevaVevUdove_BugController>());
  } else if (object.Tag == "Finish") {
    Reach(*other.Find<VevaVevUdove_CityFight>());
  }
}

void VevaVevUdove_PlayerGrow::Meet(VevaVevUdove_BugController& bug) {
  // An equal count is enough: 5 eats a bug of 5, while 4 is swallowed or bursts.
  if (AmountOfBugsEaten < bug.BugHP) {
    if (bug.CanEat) return BeCaughtBy(bug);
    return Die();
  }
  StartRoutine(Evolve(bug.BugHPgain));
  bug.BugKill();
  StartRoutine(EatBug(&bug.GetTransform()));
  MyAnimator->Eat();
}

void VevaVevUdove_PlayerGrow::Halt() {
  PlayerCtrl->PlayerSpeed = PlayerCtrl->PlayerSideSpeed = 0;
  MyAnimator->SetWalk(false);
}

void VevaVevUdove_PlayerGrow::BeCaughtBy(VevaVevUdove_BugController& bug) {
  Halt();
  PlayerCtrl->Movement->SetEnabled(false);
  Destroy(PlayerCtrl->Movement->MyRigidbody);
  PlayerCtrl->SetEnabled(false);
  SetEnabled(false);
  bug.Eat(&GetTransform());
}

void VevaVevUdove_PlayerGrow::Reach(VevaVevUdove_CityFight& city) {
  Halt();
  // Otherwise MoveCamera would pull against the turn started below and the flight that the swarm
  // starts later.
  PlayerCtrl->CanCameraFollow = false;
  city.StartFight(AmountOfBugsEaten, GetTransform().GetPosition(), SwarmNrText);
  const Ref<Transform> camera = &Camera::GetMain()->GetTransform();
  const Quaternion toCity = Quaternion::LookRotation(city.Swarm->GetHumanPoint(0) - camera->GetPosition());
  ThisLevel::Own(RotateTo(camera, toCity.GetEuler(), 1));
  SlimeVFX->Play();
  SwarmNrText->SetNumber(AmountOfBugsEaten);
  ShowBar(false, *FightText);
  MaxText->SetEnabled(false);
  SwarmNrText->SetEnabled(true);
  MyAnimator->Spawning(false);
}

// The reference is taken by value, because the routine needs it after its waits, when the caller's
// temporary is gone.
Routine VevaVevUdove_PlayerGrow::EatBug(Ref<Transform> bug) {
  co_await Seconds(0.02f);
  if (!bug) co_return;
  bug->Find<VevaVevUdove_BugController>()->SetEnabled(false);
  co_await SwallowCRT(bug);
}

Routine VevaVevUdove_PlayerGrow::Evolve(int amount) {
  AmountOfBugsEaten += amount;
  if (EvolutionNr < kLastForm) FillBar(AmountOfBugsEaten);
  // While an evolution runs, bugs still add to the count, but the form can rise again only at a
  // later call. One call rises by one form at most, however large the amount.
  if (AmountOfBugsEaten < GetPhase(EvolutionNr) || _isEvolving) co_return;
  if (EvolutionNr < kLastForm) {
    _isEvolving = true;
    const int old = EvolutionNr++;
    co_await GlowCRT(old, 0, 1);
    LvlingSlider->FillAmount = 0;
    EvolutionVFX->Play();
    SwitchForm(EvolutionsObjMonster, old, EvolutionNr);
    co_await GlowCRT(EvolutionNr, 1, 0);
    _isEvolving = false;
  }
  // At the city FightText is already showing, so an evolution that ends there leaves MaxText out.
  if (EvolutionNr == kLastForm && !FightText->IsEnabled()) ShowBar(false, *MaxText);
}

Routine VevaVevUdove_PlayerGrow::GlowCRT(int form, float from, float to) {
  constexpr int kSteps = 30;
  for (int i = 0; i < kSteps; ++i) {
    SetGlow(form, Lerp(from, to, static_cast<float>(i) / kSteps));
    co_await Seconds(0.01f);
  }
  // The loop gets to 29/30 of the way, and then the form goes dark whichever way it was fading.
  SetGlow(form, 0);
}

void VevaVevUdove_PlayerGrow::SetGlow(int form, float brightness) {
  if (HasIndex(SpiderMaterials, form) && SpiderMaterials[form])
    SpiderMaterials[form]->SetColor("_EmissionColor", Lerp(Color::Black, Color::White, brightness));
}

// The materials outlive the level, which may end in the middle of a glow.
void VevaVevUdove_PlayerGrow::OnDisabled() {
  for (int form = 0; form <= kLastForm; ++form) SetGlow(form, 0);
}

void VevaVevUdove_PlayerGrow::DeEvolve() {
  if (EvolutionNr == 0) {
    if (AmountOfBugsEaten < 1) Die();
    return;
  }
  if (AmountOfBugsEaten <= GetPhase(1)) ShowBar(true, *MaxText);
  // If phase 1 is 20, form 2 is lost at 20 and kept at 21. The count is only read here, so it has
  // to be lowered before the call.
  if (AmountOfBugsEaten > GetPhase(EvolutionNr - 1)) return;
  LvlingSlider->FillAmount = 1;
  DeEvolutionVFX->Play();
  SwitchForm(EvolutionsObjMonster, EvolutionNr, EvolutionNr - 1);
  if (--EvolutionNr < 2) FillBar(AmountOfBugsEaten);
}
