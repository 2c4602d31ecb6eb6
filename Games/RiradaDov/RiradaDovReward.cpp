/*
 * Handles the screen after a win: the button for going on appears after a delay, and a swinging
 * needle multiplies the gold gained. The needle's angle picks the factor, the label shows the
 * resulting sum at every physics step, and Pay credits the amount before it changes the game's
 * state.
 */
#include "Games/RiradaDov/RiradaDovReward.h"

#include "Engine/Interface/Label.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Channel/UmengEvents.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "ZidFramework/Core/StateMachine.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/RecordGoldCount.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(GamePlayManagerCN)

void GamePlayManagerCN::OnEnabled() { Store("RiradaDovGolds", CurrencyController::Instance->GetCurrentCurrency()); }

DESCRIBE(WonShow, FIELDS(nextBtn))

void WonShow::OnEnabled() {
  nextBtn->SetActive(false);
  ChannelAds::ShowEndAds();
  StartRoutine(ShowNextCRT());
  if (RiradaDovUmengManager::instance) RiradaDovUmengManager::instance->GameWonEvent({}, {});
}

Routine WonShow::ShowNextCRT() {
  co_await Seconds(3);
  nextBtn->SetActive(true);
}

DESCRIBE(NeedleRotate, FIELDS(pointA, rewardText, speed, GameState), OPERATIONS(GetReward, GetRewardFromAds, ShowText))

void NeedleRotate::OnEnabled() {
  // The gain is what the player owns now less the count stored earlier.
  addAmount = CurrencyController::Instance->GetCurrentCurrency() - StoredSettings::GetInt(RecordGoldCount::Key);
  ShowText();
}

void NeedleRotate::OnPhysicsStep() {
  const float way = GetRotateAxis() % 2 == 1 ? 1 : -1;
  GetTransform().RotateAround(pointA->GetPosition(), pointA->GetForward() * way, speed * Time::Step);
  ShowText();
}

// Not a plain getter: a call beyond the limit raises the number, whose parity sets the direction,
// so it belongs once in each physics step. The z is a quaternion component; for a turn about z
// alone, 0.35 is about 41 degrees.
int NeedleRotate::GetRotateAxis() {
  if (std::abs(GetTransform().GetRotation().z) >= 0.35f) ++number;
  return number;
}

int NeedleRotate::ShowGetGold() const {
  const float swing = std::abs(GetTransform().GetRotation().z);
  // The nearer to upright, the more: 10 gold give 80 at a swing of 0.05, 40 at 0.2 and 20 at 0.3.
  return addAmount * (swing >= 0.24f ? 2 : swing >= 0.12f ? 4 : 8);
}

void NeedleRotate::ShowText() { rewardText->Text = Join(Translated("得到"), ShowGetGold()); }

void NeedleRotate::Pay(int amount) {
  CurrencyController::Instance->SetCurrentCurrency(CurrencyController::Instance->GetCurrentCurrency() + amount);
  GameState->ChangeToThisState();
  ChannelAds::RestoreBanner();
}

void NeedleRotate::GetRewardFromAds() { ChannelAds::WatchVideo({this, &Self::OnVideoWatched}); }

void NeedleRotate::OnVideoWatched() {
  // The needle is read when the video reports back, not when the button was pressed, and its sum
  // is doubled: 80 pays 160.
  Pay(ShowGetGold() * 2);
  if (RiradaDovUmengManager::instance) RiradaDovUmengManager::instance->ShowRewardCountEvent(3, "event_3");
}
