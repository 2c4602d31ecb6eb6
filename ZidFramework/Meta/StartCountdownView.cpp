/*
 * Counts down at the start of a game while holding time still, then shows a last text and lets the
 * game run. The game's start event begins the coroutine, and its stop event ends it early. While
 * _holdsGame is set, HoldGame puts Time::Scale back to 0 after each change of the game's state
 * outside a pause. The waits go by played time, which must move on while the scale is 0.
 */
#include "ZidFramework/Meta/StartCountdownView.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

DESCRIBE(StartCountdownView,
         FIELDS(CountdownCanvas, BlockInputCanvas, StartNumberTime, TimePerNumber, GoTimeBeforeUnscaleTime,
                GoTimeAfterUnscaleTime, StartNumber, MinNumber, UseCustomTextList, CustomTextList, Text, Text_RichText,
                GoText, UseFloatingText, FloatingTextRoot, FloatingTextTemplate, OnCountdownStart, OnCountdownEnd,
                OnTimerChanged),
         OPERATIONS(SetText))

void StartCountdownView::OnFirstFrame() {
  GameplayManager& game = *GameplayManager::Instance;
  game.OnGameStart.AddListener({this, &Self::OnGameStart});
  game.OnGameStop.AddListener({this, &Self::StopCountdown});
  game.OnUnsetup.AddListener({this, &Self::OnUnsetup});
  game.OnGameStateChangedStateless.AddListener({this, &Self::HoldGame});
}

// The end of a pause sets it going.
void StartCountdownView::HoldGame() {
  if (_holdsGame && !IsGamePaused()) Time::Scale = 0;
}

void StartCountdownView::OnGameStart(int levelIndex) {
  if (BlockInputCanvas) BlockInputCanvas->SetEnabled(true);
  StartRoutine(CountdownCRT());
}

void StartCountdownView::StopCountdown() {
  _holdsGame = false;
  StopRoutines("CountdownCRT");
  Close();
}

void StartCountdownView::Close() {
  // With floating texts, Show doesn't turn this canvas on, so it is left alone.
  if (!UseFloatingText && CountdownCanvas) CountdownCanvas->SetEnabled(false);
  if (BlockInputCanvas) BlockInputCanvas->SetEnabled(false);
}

void StartCountdownView::SetText(const std::string& text) { WriteText(Text, Text_RichText, text); }

void StartCountdownView::Show(const std::string& step) {
  if (UseFloatingText) {
    FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(step, FloatingTextRoot, FloatingTextTemplate);
  } else {
    SetText(step);
    CountdownCanvas->SetEnabled(true);
  }
}

std::vector<std::string> StartCountdownView::GetSteps() const {
  if (UseCustomTextList) return CustomTextList;
  // StartNumber is shown even if it is below MinNumber. From 3 down to 1 the steps are "3", "2",
  // "1"; from 1 with a minimum of 2 there is just "1".
  std::vector<std::string> steps{ToText(StartNumber)};
  for (int number = StartNumber - 1; number >= MinNumber; --number) steps.push_back(ToText(number));
  return steps;
}

Routine StartCountdownView::CountdownCRT() {
  OnCountdownStart.Invoke();
  _holdsGame = true;
  HoldGame();
  int left = StartNumber;
  float passed = 0;  // what a step took too long is taken from the next one
  const std::vector<std::string> steps = GetSteps();
  for (std::size_t i = 0; i < steps.size(); ++i) {
    Show(steps[i]);
    if (i == 0) {
      co_await SecondsOfPlay(StartNumberTime);
    } else {
      // If TimePerNumber is 1 and the frames add up to 1.05, the next number starts with 0.05 and
      // waits 0.95 more. This keeps slow frames from stretching the whole countdown.
      for (; passed < TimePerNumber; passed += GetPlayedStep()) co_await NextFrame();
      passed -= TimePerNumber;
    }
    // Told when a step is over, so a start at 3 reports 2, 1 and 0.
    OnTimerChanged.Invoke(--left);
  }
  Show(GoText);
  co_await SecondsOfPlay(GoTimeBeforeUnscaleTime);
  // Cleared before time runs again, or a change of state during the last text would stop the game
  // once more.
  _holdsGame = false;
  Time::Scale = 1;
  // The game already runs here, with the last text and the input blocker still up. OnCountdownEnd
  // therefore comes later than the moment time starts.
  co_await SecondsOfPlay(GoTimeAfterUnscaleTime);
  Close();
  OnCountdownEnd.Invoke();
}
