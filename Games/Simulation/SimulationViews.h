/*
 * Declares the canvases of a story level: a base view that fades, a controller that hides views
 * and shows them, a speech bubble, and a list of answer buttons. The bubble and the list build on
 * the base view and add an Open of their own, which prepares the content and then uses the base
 * fade. Buttons report through a callback that carries their place in the list and their choice.
 */
#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Games/Simulation/SimulationEffects.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// A canvas that fades in and out, and takes touches once it is there.
class SimulationView : public engine::Component {
 public:
  const engine::Ref<engine::Canvas>& GetCanvas() const { return _canvas; }
  // Needs the canvas, which Initialize finds if no one has set it.
  engine::Ref<engine::Rectangle> GetCanvasRectTransform() const { return _canvas->Find<engine::Rectangle>(); }

  // Can be called again, and leaves the view closed each time.
  virtual void Initialize();
  virtual void Open(float fadeIn = 0.5f);  // seconds
  virtual void Close(float fadeOut = 0.25f);

 private:
  void Fade(float from, float to, float duration);
  // At the end the view takes touches if the alpha reached is at least requiredForActive: 1 is
  // enough for 0.8, 0 isn't.
  engine::Routine FadeCRT(float from, float to, float duration, float requiredForActive = 0.8f);

  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::CanvasGroup> _canvasGroup;
  COMPONENT(SimulationView, engine::Component)
};

// Keeps the views below it out of sight while the level isn't played.
class SimulationViewController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Pause() override { Show(false); }
  void Resume() override { Show(true); }
  // A second setup closes each view, so none stays open from one level to the next.
  void Unsetup(bool isQuittingGameplay) override { Setup(); }
  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  void Show(bool isShown);

  // Gathered once, in OnCreated; a view added later isn't among them.
  std::vector<engine::Ref<SimulationView>> _initializables;
  COMPONENT(SimulationViewController, GameplayBehaviourBase)
};

// A line, below the name of who says it.
class SimulationSpeechBubbleView : public SimulationView {
 public:
  enum class ArrowDirection { None, Left, Right };
  inline static Singleton<SimulationSpeechBubbleView> Instance;

  void Initialize() override;
  using SimulationView::Open;
  void Open(const std::string& speechText, const engine::Ref<SimulationCharacter>& character,
            ArrowDirection arrowDirection = ArrowDirection::None);
  void ShowArrow(ArrowDirection direction);

 private:
  engine::Ref<engine::RichLabel> _text;
  engine::Ref<engine::SceneObject> _arrowLeft;  // may be none
  engine::Ref<engine::SceneObject> _arrowRight;
  COMPONENT(SimulationSpeechBubbleView, SimulationView)
};

// One answer. Its colours tell whether that was a good one.
class SimulationChoiceButton : public engine::Component {
 public:
  // The order matters, because Initialize compares with >= to find the modes that react to the
  // press.
  enum class ColorSchemeChangeMode { None, OnClick, OnButtonDown, OnButtonDownForceCorrectColorScheme };
  struct ColorScheme {
    engine::Color ReleasedShadow, ReleasedMain, PressedShadow, PressedMain;
    RECORD(ColorScheme)
  };
  using Receiver = engine::Callback<int, const SimulationChoiceData&>;

  SafeEvent<int, const SimulationChoiceData&> OnClickCallback;

  const SimulationChoiceData& GetData() const { return _data; }
  void Initialize(int index, const SimulationChoiceData& data, Receiver onClickCallback);  // only the first call counts
  void OnClick();
  void SetColorScheme(SimulationChoiceData::ResponseType response);
  void OnButtonDownAddListener(engine::Callback<const engine::PointerEvent&> listener);
  void OnButtonUpAddListener(engine::Callback<const engine::PointerEvent&> listener);

 private:
  // Turns 0 to 255 into 0 to 1, opaque: 176 becomes about 0.69.
  static engine::Color Bytes(float r, float g, float b) { return {r / 255, g / 255, b / 255, 1}; }
  void ShowVerdict();

  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Label> _text;
  engine::Ref<engine::Image> _releasedShadowImage, _releasedMainImage, _pressedShadowImage, _pressedMainImage;
  ColorScheme _correctColorScheme{Bytes(0, 176, 134), Bytes(71, 255, 132), Bytes(0, 176, 134), Bytes(63, 212, 112)};
  ColorScheme _incorrectColorScheme{Bytes(183, 37, 118), Bytes(255, 71, 101), Bytes(183, 37, 118), Bytes(238, 53, 83)};
  ColorSchemeChangeMode _colorSchemeChangeMode = ColorSchemeChangeMode::OnClick;
  // Read from the images in Initialize, and restored for a response that is neither correct nor
  // incorrect.
  ColorScheme _defaultColorScheme;
  // Below 0 until Initialize has run.
  int _index = -1;
  SimulationChoiceData _data;
  COMPONENT(SimulationChoiceButton, engine::Component)
};

// The column of answers, of which one is taken.
class SimulationChoiceButtonsView : public SimulationView {
 public:
  inline static Singleton<SimulationChoiceButtonsView> Instance;

  void Initialize() override;
  using SimulationView::Open;
  void Open(const std::vector<SimulationChoiceData>& choices,
            SimulationChoiceButton::Receiver onChoiceSelectedCallback);
  // Overridden so that a virtual close, also the one in the base Initialize, ends the taking of
  // answers.
  void Close(float fadeOut = 0.25f) override;
  void Clear();

 private:
  void OnChoiceClicked(int index, const SimulationChoiceData& choice);

  engine::Ref<SimulationChoiceButton> _choiceButtonTemplate;  // its copies stand beside it
  float _fadeOutDurationOnClick = 0.75f;                      // seconds
  std::vector<engine::Ref<SimulationChoiceButton>> _choiceButtons;
  SimulationChoiceButton::Receiver _onChoiceSelectedCallback;
  // True from Open until the first answer, a close or a Clear.
  bool _isAcceptingAnswer = false;
  COMPONENT(SimulationChoiceButtonsView, SimulationView)
};
