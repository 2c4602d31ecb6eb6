/*
 * Checks how a story is told and how its questions are answered. Tests add single steps to new
 * objects and execute them, or open the shared choice view with a callback of their own, then
 * click its buttons. IsAsking tells whether an answer can be touched yet, which is later than the
 * moment the buttons appear.
 */
#include "Games/Simulation/SimulationViews.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct SimulationRules : Match {
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
  }
  static bool IsAsking() { return !!Player::FindTouchable("Answer"); }
};

TEST_F(SimulationRules, ALineLastsByItsLettersNotItsBytes) {
  Begin();
  const auto step = NewObject("Line")->Add<SimulationSequenceSpeakEffect>();
  EXPECT_FLOAT_EQ(step->GetDuration(std::string(40, 'a')), 7);
  // Three letters, but ten bytes in UTF-8 (3 + 3 + 4).
  EXPECT_FLOAT_EQ(step->GetDuration("你好😀"), 2.5f);
}

TEST_F(SimulationRules, WhoHasReadALineTapsOn) {
  Begin();
  for (int second = 0; second < 7 && !IsAsking(); ++second) {  // of thirteen
    // Seven rounds wait 6.65 s in all, so the question comes in time only if the taps cut lines
    // short.
    Someone->Wait(0.95f);
    Someone->Tap({0.5f, 0.6f});
  }
  EXPECT_TRUE(IsAsking());
}

TEST_F(SimulationRules, StepsThatLeadNowhereAreLogged) {
  Someone->MeantErrors = {"leads nowhere"};
  Begin();
  EXPECT_NO_THROW(NewObject("Jump")->Add<SimulationSequenceNextEffect>()->Execute());
  NewObject("Question")->Add<SimulationSequenceChoiceEffect>()->Execute();
  EXPECT_NO_THROW(FindInScenes<SimulationChoiceButton>()->OnClick());
  EXPECT_EQ(std::ranges::count_if(Logged.Lines, [](const auto& line) { return line.text.ends_with("leads nowhere"); }),
            2);
  EXPECT_TRUE(IsInPlay());
}

TEST_F(SimulationRules, AnAnswerMayLeadStraightToTheNextQuestionAndCountsOnce) {
  Begin();
  const auto question = NewObject("Question")->Add<SimulationSequenceChoiceEffect>();
  int answers = 0;
  // The callback executes the next question while the click on this one is still being handled.
  SimulationChoiceButtonsView::Instance->Open(
      {{"Go on"}}, {question.Get(), [&](int, const SimulationChoiceData&) { question->Execute(); }});
  Someone->Wait(0.6f);
  FindInScenes<SimulationChoiceButton>()->OnClick();
  // The answers must become touchable between 0.8 and 1.1 s after the click.
  Someone->Wait(0.8f);
  EXPECT_FALSE(IsAsking()) << "before anybody has read the answers";
  Someone->Wait(0.3f);
  EXPECT_TRUE(IsAsking());

  SimulationChoiceButtonsView::Instance->Open({{"A"}, {"B"}},
                                              {question.Get(), [&](int, const SimulationChoiceData&) { ++answers; }});
  Someone->Wait(0.1f);
  // Both buttons are clicked with no frame between them, so the second click must be turned away
  // at once.
  for (const auto& button : FindAllInScenes<SimulationChoiceButton>()) button->OnClick();
  EXPECT_EQ(answers, 1);
}

// Whichever place in the column somebody keeps tapping.
TEST_F(SimulationRules, EveryStoryComesToAnEnd) {
  for (int level = 1; level <= 3; ++level)
    for (std::size_t place = 0; place < 3; ++place) {
      Begin(level);
      for (int second = 0; second < 90 && IsInPlay(); ++second) {
        Someone->Wait(1);
        const auto buttons = FindAllInScenes<SimulationChoiceButton>();
        // With fewer buttons than places the choice wraps round: place 2 of two buttons is the
        // first. The check for IsAsking keeps the modulo from an empty list.
        if (IsAsking()) buttons[place % buttons.size()]->OnClick();
      }
      EXPECT_FALSE(IsInPlay()) << "level " << level << ", place " << place;
    }
}

}  // namespace
