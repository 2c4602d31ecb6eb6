/*
 * Fades the story's canvases in and out, writes the speech bubble, and turns a list of choices
 * into buttons of which one is heard. The view controller sets its views up and switches their
 * canvases with the state of the game, while each view handles its own alpha. A choice goes from
 * the button to the buttons view, which shuts itself before it passes the answer to whoever opened
 * it. Initialize must come first, since it finds the canvas parts and sets the shared instances.
 */
#include "Games/Simulation/SimulationViews.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(SimulationView, FIELDS(_canvas, _canvasGroup), OPERATIONS(Initialize))

void SimulationView::Initialize() {
  // Runs again with every Setup of the controller; a canvas that is already known isn't enabled
  // again, so that a hidden one stays hidden.
  if (!_canvas) {
    _canvas = Find<Canvas>();
    _canvas->SetEnabled(true);
  }
  if (!_canvasGroup) _canvasGroup = Find<CanvasGroup>();
  Close(0);
}

void SimulationView::Open(float fadeIn) { Fade(0, 1, fadeIn); }
void SimulationView::Close(float fadeOut) { Fade(1, 0, fadeOut); }

void SimulationView::Fade(float from, float to, float duration) {
  StopAllRoutines();  // also one the other way that hasn't got anywhere yet
  // An inactive view, or one already at its goal, has nothing to animate and gets its end state at
  // once.
  if (GetObject().IsActive() && !Approximately(_canvasGroup->Alpha, to)) {
    StartRoutine(FadeCRT(from, to, duration));
  } else {
    _canvasGroup->Alpha = to;
    _canvasGroup->BlocksPointer = to > from;
  }
}

Routine SimulationView::FadeCRT(float from, float to, float duration, float requiredForActive) {
  // It starts one step in, so the first frame already shows a change: with 0.5 seconds and steps
  // of 0.1 the share of the way runs 0.2, 0.4, 0.6, 0.8. A duration of 0 skips the loop.
  for (float elapsed = Time::Step; elapsed < duration; elapsed += Time::Step) {
    _canvasGroup->Alpha = Lerp(from, to, elapsed / duration);
    co_await NextFrame();
  }
  _canvasGroup->Alpha = to;
  // Touches change hands only after the loop: a view fading in lets them through until it is
  // there, and one fading out holds them until it is gone.
  _canvasGroup->BlocksPointer = to >= requiredForActive;
}

DESCRIBE(SimulationViewController)

void SimulationViewController::OnCreated() {
  _initializables = FindAllInChildren<SimulationView>(true);
  // By way of Setup this initializes the views, so they start closed.
  Unsetup(false);
}

void SimulationViewController::OnFirstFrame() {
  GameplayManager::Instance->OnGameStart.AddListener({this, [this](int) { Show(true); }});
  GameplayManager::Instance->OnGameStop.AddListener({this, [this] { Show(false); }});
}

void SimulationViewController::Setup() {
  for (const auto& view : _initializables) view->Initialize();
}

void SimulationViewController::Show(bool isShown) {
  // Only the canvas is switched; the alpha stays, so a bubble that was open at a pause is there
  // again afterwards.
  for (const auto& view : _initializables) view->GetCanvas()->SetEnabled(isShown);
}

DESCRIBE(SimulationSpeechBubbleView, FIELDS(_text, _arrowLeft, _arrowRight), OPERATIONS(ShowArrow))

void SimulationSpeechBubbleView::Initialize() {
  Super::Initialize();
  Instance = this;
  ShowArrow(ArrowDirection::None);
}

void SimulationSpeechBubbleView::Open(const std::string& speechText, const Ref<SimulationCharacter>& character,
                                      ArrowDirection arrowDirection) {
  const std::string name = character ? Translated(character->GetDisplayName()) : "";
  const Color color = character ? character->GetSpeechColor() : Color::Black;
  _text->Text = Join("<size=-10><color=#808080>", name, "</color></size>\n<color=#", color.ToHex(true), ">", speechText,
                     "</color>");
  ShowArrow(arrowDirection);
  Open();
}

void SimulationSpeechBubbleView::ShowArrow(ArrowDirection direction) {
  if (_arrowLeft) _arrowLeft->SetActive(direction == ArrowDirection::Left);
  if (_arrowRight) _arrowRight->SetActive(direction == ArrowDirection::Right);
}

DESCRIBE(SimulationChoiceButton::ColorScheme, FIELDS(ReleasedShadow, ReleasedMain, PressedShadow, PressedMain))
DESCRIBE(SimulationChoiceButton,
         FIELDS(_button, _text, _releasedShadowImage, _releasedMainImage, _pressedShadowImage, _pressedMainImage,
                _correctColorScheme, _incorrectColorScheme, _colorSchemeChangeMode),
         OPERATIONS(OnClick, SetColorScheme))

void SimulationChoiceButton::Initialize(int index, const SimulationChoiceData& data, Receiver onClickCallback) {
  // An index of -1 marks a fresh button. A second pass would add the listeners twice and might
  // save verdict colours as the default.
  if (_index >= 0) return;
  _defaultColorScheme = {_releasedShadowImage->Color, _releasedMainImage->Color, _pressedShadowImage->Color,
                         _pressedMainImage->Color};
  _index = index;
  _data = data;
  _text->Text = Translated(data.Text);
  if (_colorSchemeChangeMode >= ColorSchemeChangeMode::OnButtonDown) {
    OnButtonDownAddListener({this, [this](const PointerEvent&) { ShowVerdict(); }});
    OnButtonUpAddListener(
        {this, [this](const PointerEvent&) { SetColorScheme(SimulationChoiceData::ResponseType::NotSpecified); }});
  }
  OnClickCallback.AddListener(std::move(onClickCallback));
  _button->OnClick.AddListener({this, &SimulationChoiceButton::OnClick});
}

void SimulationChoiceButton::OnClick() {
  if (_colorSchemeChangeMode != ColorSchemeChangeMode::None) ShowVerdict();
  OnClickCallback.Invoke(_index, _data);
}

void SimulationChoiceButton::ShowVerdict() {
  // The forced mode changes the colours alone; the receivers still get the answer's real response.
  const bool isForced = _colorSchemeChangeMode == ColorSchemeChangeMode::OnButtonDownForceCorrectColorScheme;
  SetColorScheme(isForced ? SimulationChoiceData::ResponseType::Correct : _data.Response);
}

void SimulationChoiceButton::SetColorScheme(SimulationChoiceData::ResponseType response) {
  using enum SimulationChoiceData::ResponseType;
  const ColorScheme& scheme = response == Correct     ? _correctColorScheme
                              : response == Incorrect ? _incorrectColorScheme
                                                      : _defaultColorScheme;
  _releasedShadowImage->Color = scheme.ReleasedShadow;
  _releasedMainImage->Color = scheme.ReleasedMain;
  _pressedShadowImage->Color = scheme.PressedShadow;
  _pressedMainImage->Color = scheme.PressedMain;
}

void SimulationChoiceButton::OnButtonDownAddListener(Callback<const PointerEvent&> listener) {
  _button->GetObject().FindOrAdd<EventTrigger>()->Add(PointerEventKind::Down, std::move(listener));
}

void SimulationChoiceButton::OnButtonUpAddListener(Callback<const PointerEvent&> listener) {
  _button->GetObject().FindOrAdd<EventTrigger>()->Add(PointerEventKind::Up, std::move(listener));
}

DESCRIBE(SimulationChoiceButtonsView, FIELDS(_choiceButtonTemplate, _fadeOutDurationOnClick), OPERATIONS(Clear))

void SimulationChoiceButtonsView::Initialize() {
  Super::Initialize();
  Instance = this;
  _choiceButtonTemplate->GetObject().SetActive(false);
  Clear();
}

void SimulationChoiceButtonsView::Open(const std::vector<SimulationChoiceData>& choices,
                                       SimulationChoiceButton::Receiver onChoiceSelectedCallback) {
  Clear();
  for (int i = 0; i < std::ssize(choices); ++i) {
    const auto button = Copy(_choiceButtonTemplate, _choiceButtonTemplate->GetTransform().GetParent());
    button->Initialize(i, choices[i], {this, &Self::OnChoiceClicked});
    // Shown only now, as copies of the hidden template start hidden too.
    button->GetObject().SetActive(true);
    _choiceButtons.push_back(button);
  }
  _onChoiceSelectedCallback = std::move(onChoiceSelectedCallback);
  _isAcceptingAnswer = true;
  // Both go to Super, as this class's own Close would clear the flag set just above.
  Super::Close(0);  // else the last question's view, which is still fading out, would take touches at once
  Super::Open(1);   // nobody picks an answer that he hasn't read
}

void SimulationChoiceButtonsView::OnChoiceClicked(int index, const SimulationChoiceData& choice) {
  // The buttons are still there during the fade, so a second tap has to be dropped here.
  if (!_isAcceptingAnswer) return;
  Close(_fadeOutDurationOnClick);  // first, for the answer may lead straight to the next question
  // A copy, because the receiver may open the next question and so replace the member while it is
  // being called.
  const auto receiver = _onChoiceSelectedCallback;
  receiver(index, choice);
}

void SimulationChoiceButtonsView::Close(float fadeOut) {
  _isAcceptingAnswer = false;
  Super::Close(fadeOut);
}

void SimulationChoiceButtonsView::Clear() {
  _isAcceptingAnswer = false;
  // A button may be gone already, so only a living one is destroyed before its entry is removed.
  for (; !_choiceButtons.empty(); _choiceButtons.pop_back())
    if (_choiceButtons.back()) Destroy(&_choiceButtons.back()->GetObject());
}
