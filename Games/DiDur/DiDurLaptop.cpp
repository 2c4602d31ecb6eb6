/*
 * Runs a number plate check on keys that stand in the world. Setup stores the plate and fills in
 * the verdict in advance, the digit keys then build up the input, and enter compares the two.
 * There is no separate state variable: the screen group whose Interactable is set tells enter what
 * to do next.
 */
#include "Games/DiDur/DiDurLaptop.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(DiDurWorldButton, FIELDS(_onClickEvent, DownLocalOffset, MoveSpeed))

void DiDurWorldButton::OnPointerDown(const PointerEvent&) {
  OnClick.Invoke();
  _onClickEvent.Invoke();
  _isPressed = true;
}

void DiDurWorldButton::OnFrame() {
  // The pointer events only flip the flag; the key travels here, a bit each frame, so a short tap
  // may turn back before it reaches the full offset.
  const Vector3 goal = _isPressed ? _startingLocalPosition + DownLocalOffset : _startingLocalPosition;
  const Vector3 place = GetTransform().GetLocalPosition();
  if (place != goal) GetTransform().SetLocalPosition(MoveTowards(place, goal, MoveSpeed * Time::Step));
}

DESCRIBE(DiDurLaptopController,
         FIELDS(KbButtons, ButtonColors, EnterButton, SearchScreenGroup, ResultScreenGroup, FailScreenGroup,
                SearchFieldText, LicensePlateText, DriverImage, ResultStatus, ResultLicensePlateText, WantedText,
                OkText),
         OPERATIONS(KeyboardButtonListener, EnterButtonListener))

void DiDurLaptopController::OnCreated() {
  // The index is captured by value, because i is gone by the time a key is pressed.
  for (int i = 0; i < std::ssize(KbButtons); ++i)
    KbButtons[i]->OnClick.AddListener({this, [this, i] { KeyboardButtonListener(i); }});
  EnterButton->OnClick.AddListener({this, &Self::EnterButtonListener});
}

void DiDurLaptopController::Setup(const std::string& requiredString, const Ref<Sprite>& driverImage, bool isSuspect,
                                  Callback<> onDone) {
  _requiredString = requiredString;
  LicensePlateText->Text = ResultLicensePlateText->Text = "#" + requiredString;
  DriverImage->Sprite = driverImage;
  ResultStatus->Text = Translated(isSuspect ? WantedText : OkText);
  ResultStatus->Color = isSuspect ? Color::Red : Color::Green;
  _doneCallback = std::move(onDone);
  BeginSearch();
}

void DiDurLaptopController::BeginSearch() {
  _inputString.clear();
  SearchFieldText->Text.clear();
  ShowOnly(SearchScreenGroup);
}

void DiDurLaptopController::ShowOnly(const Ref<CanvasGroup>& screen) {
  // Exactly one of the three is left interactable, which EnterButtonListener relies on.
  for (const Ref<CanvasGroup>& group : {SearchScreenGroup, ResultScreenGroup, FailScreenGroup})
    SetActive(group, group == screen);
}

void DiDurLaptopController::SetActive(const Ref<CanvasGroup>& searchScreenGroup, bool isActive) {
  // Alpha alone would leave an unseen screen that still catches the pointer.
  searchScreenGroup->BlocksPointer = searchScreenGroup->Interactable = isActive;
  searchScreenGroup->Alpha = isActive ? 1 : 0;
}

void DiDurLaptopController::KeyboardButtonListener(int idx) {
  // Further digits are dropped once the input is as long as the plate; before Setup both are
  // empty, so no digit is taken.
  if (_inputString.size() >= _requiredString.size()) return;
  const Color color = HasIndex(ButtonColors, idx) ? ButtonColors[idx] : Color::White;
  _inputString += ToText(idx + 1);
  // Index 2 types 3. The colour goes into the label only, so the comparison with the plate sees
  // bare digits.
  SearchFieldText->Text += Join("<color=#", color.ToHex(), ">", idx + 1);
}

void DiDurLaptopController::EnterButtonListener() {
  if (SearchScreenGroup->Interactable) {
    ShowOnly(_inputString == _requiredString ? ResultScreenGroup : FailScreenGroup);
  } else if (!ResultScreenGroup->Interactable) {
    BeginSearch();
  } else if (_doneCallback) {
    _doneCallback();
  }
}
