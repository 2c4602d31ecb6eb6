#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Canvas;
class Label;
class Rectangle;
}  // namespace engine

// "3, 2, 1, GO!" when a level starts. The game stands still meanwhile; all times are real seconds, and a pause takes none
// of them.
class StartCountdownView : public engine::Component {
 public:
  inline static Singleton<StartCountdownView> Instance;
  using CountdownEvent = SceneEventInt;

  engine::Ref<engine::Canvas> CountdownCanvas;
  engine::Ref<engine::Canvas> BlockInputCanvas;  // swallows touches until the end; may be none
  float StartNumberTime = 0.75f;                 // the first step's
  float TimePerNumber = 0.5f;                    // each further one's
  float GoTimeBeforeUnscaleTime = 0.5f;          // from "GO!" until the game moves
  float GoTimeAfterUnscaleTime = 0.5f;           // from then until it disappears
  int StartNumber = 3;
  int MinNumber = 1;
  bool UseCustomTextList = false;  // these, instead of numbers
  std::vector<std::string> CustomTextList;
  engine::Ref<engine::Label> Text;
  engine::Ref<engine::Label> Text_RichText;  // where the plain one is missing
  std::string GoText = "GO!";
  bool UseFloatingText = false;  // each step pops up by itself; off: on the label
  engine::Ref<engine::Rectangle> FloatingTextRoot;
  engine::Ref<engine::SceneObject> FloatingTextTemplate;
  engine::SceneEvent OnCountdownStart;
  engine::SceneEvent OnCountdownEnd;
  CountdownEvent OnTimerChanged;  // after each step: how many are left, with numbers down to 1

  void SetText(const std::string& text);

  void OnFirstFrame() override;

 private:
  void OnGameStart(int levelIndex);
  void OnUnsetup(bool isQuittingGameplay) { StopCountdown(); }
  void StopCountdown();
  void Close();
  void HoldGame();
  std::vector<std::string> GetSteps() const;
  void Show(const std::string& step);
  engine::Routine CountdownCRT();

  bool _holdsGame = false;
  COMPONENT(StartCountdownView, engine::Component)
};
