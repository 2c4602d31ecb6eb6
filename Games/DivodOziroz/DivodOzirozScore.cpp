/*
 * Ends the game at obstacles, counts the level's points and shows them. Triggers report to the
 * currency controller, which keeps the sum and passes it to the interface; that only displays it.
 * Collectibles are worth more with the multiplier, missed objects are not. The multiplier's label
 * runs on a countdown that a routine takes down once a second for as long as the canvas is on.
 */
#include "Games/DivodOziroz/DivodOzirozScore.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Screen.h"
#include "Games/DivodOziroz/DivodOzirozMainController.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DivodOzirozObstacle)
DESCRIBE(DivodOzirozCollectCurrency)
DESCRIBE(DivodOzirozObjectCounter, FIELDS(Trigger))
DESCRIBE(DivodOzirozCurrencyController, FIELDS(CurrencyGetPerMissedObject, CurrencyAmountPerLvl, AmountPerCollectible),
         OPERATIONS(Collect, AddPoints, SetMultiplier))
DESCRIBE(DivodOzirozUIController, FIELDS(MainCanvas, PointsTxt, MultiplierTxt, AddScoreTemplate))

void DivodOzirozObstacle::OnTriggerEnter(Collider& other) {
  const auto runner = DivodOzirozPlayerController::OfTagged(other);
  // The flag is set only once a runner is found, so other colliders do not use it up. A second
  // collider of the same runner no longer ends the game again.
  if (!runner || std::exchange(_collided, true)) return;
  runner->Die(true);
  GameplayManager::Instance->GameOver();
}

void DivodOzirozCollectCurrency::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Water") return;
  DivodOzirozCurrencyController::Instance->Collect();
  // Switched off, so that it cannot be collected twice.
  other.GetObject().SetActive(false);
}

void DivodOzirozObjectCounter::Setup() {
  // The runner must have been spawned by now.
  ObjectToFollow = &DivodOzirozMainController::Instance->PlayerInstance->GetTransform();
  CanFollowObject = true;
  GetTransform().SetPosition(ObjectToFollow->GetPosition());  // where the last level ended, this one has obstacles
  Trigger->SetEnabled(true);
}

void DivodOzirozObjectCounter::OnFrame() {
  if (CanFollowObject) GetTransform().SetPosition(ObjectToFollow->GetPosition());
  // After a loss, obstacles that still come into it earn nothing.
  if (GameplayManager::Instance->IsGameLost()) Trigger->SetEnabled(false);
}

void DivodOzirozObjectCounter::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Death") return;
  DivodOzirozCurrencyController& score = *DivodOzirozCurrencyController::Instance;
  score.AddPoints(score.CurrencyGetPerMissedObject);
}

void DivodOzirozCurrencyController::Setup() {
  Multiplier = 1;
  CurrencyAmount = 0;
}

void DivodOzirozCurrencyController::Collect() {
  // With 5 for each and a multiplier of 3, one adds 15. The true below brings up the multiplier's
  // label, because it has counted here.
  CurrencyAmount += AmountPerCollectible * Multiplier;
  DivodOzirozUIController::Instance->SetPonts(CurrencyAmount, true);
}

void DivodOzirozCurrencyController::AddPoints(int amount) {
  CurrencyAmount += amount;
  ThisLevel::Run(this, DivodOzirozUIController::Instance->ShowExtraPonts(CurrencyGetPerMissedObject));
  DivodOzirozUIController::Instance->SetPonts(CurrencyAmount, false);
}

void DivodOzirozCurrencyController::SetMultiplier(int num) {
  Multiplier = num;
  DivodOzirozUIController::Instance->SetMultiplier(num);
}

void DivodOzirozUIController::Setup() {
  MainCanvas->SetEnabled(true);
  PointsTxt->SetNumber(0);
  SetMultiplier(1);  // the first collectible brings the label back, and it must not be the last level's
  // After SetMultiplier, which has just started the countdown; the label is to stay hidden at
  // first.
  _multiplierTimeOff = 0;
  // The canvas must be on before this starts, or the loop would end at once.
  ThisLevel::Run(this, MultiplierHide());
  MultiplierTxt->GetObject().SetActive(false);
}

void DivodOzirozUIController::Unsetup(bool isQuittingGameplay) { MainCanvas->SetEnabled(false); }

void DivodOzirozUIController::SetPonts(int points, bool turnMultiplier) {
  PointsTxt->SetNumber(points);
  if (turnMultiplier) _multiplierTimeOff = kMultiplierSeconds;
}

void DivodOzirozUIController::SetMultiplier(int multiplier) {
  MultiplierTxt->Text = Join("x", multiplier);
  _multiplierTimeOff = kMultiplierSeconds;
}

Routine DivodOzirozUIController::MultiplierHide() {
  while (MainCanvas->IsEnabled()) {
    co_await Seconds(1);
    // A 3 set between two ticks gives 2, 1 and 0: the label comes on at the next tick and goes two
    // seconds later. Below zero it simply counts on, since the setters assign and do not add.
    MultiplierTxt->GetObject().SetActive(--_multiplierTimeOff > 0);
  }
}

Routine DivodOzirozUIController::ShowExtraPonts(int points) {
  const Vector3 middle{static_cast<float>(Screen::Width) / 2, static_cast<float>(Screen::Height) / 2, 0};
  const Ref<SceneObject> popUp =
      ThisLevel::Spawn(AddScoreTemplate, middle, Quaternion::Identity, Ref<Transform>(&GetTransform()));
  const Ref<Label> label = popUp->FindInChildren<Label>();
  // The tweens are not waited for. The label stays opaque for half a second, then fades, and is
  // destroyed after 1.5 seconds in all.
  MoveTo(&popUp->GetTransform(), Axis::Y, middle.y + 200, 2);
  label->Text = Join("+", points);
  co_await Seconds(0.5f);
  ColorTo(Ref<Graphic>(label), Color(1, 1, 1, 0), 1);
  co_await Seconds(1);
  Destroy(popUp);
}
