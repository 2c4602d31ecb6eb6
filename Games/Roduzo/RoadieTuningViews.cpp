/*
 * Shows the state of the guitar's strings on screen. The tuner follows whichever string the head
 * announces, listens to that string alone, and redraws its sliders and arrows on each change of
 * tuning. The string buttons send clicks back to the head and recolour themselves from their
 * string's flags.
 */
#include "Games/Roduzo/RoadieTuningViews.h"

using namespace engine;

DESCRIBE(RoadieTuningGuitarMainStringView,
         FIELDS(_controller, _stringNameText, _sliderCurrentValue, _sliderTargetValue, _canvasTransform, _leftArrowRoot,
                _rightArrowRoot, _goalTransform, _currentTransform, _leftBarTransform, _rightBarTransform,
                _thresholdToTurnOffArrow, _arrowBarOffset))

void RoadieTuningGuitarMainStringView::OnFirstFrame() {
  _controller->OnCurrentStringChanged.AddListener({this, &Self::OnCurrentStringChangedListener});
}

void RoadieTuningGuitarMainStringView::OnCurrentStringChangedListener(const Ref<String>& gs) {
  constexpr auto listener = &Self::OnCurrentTuningChanged;
  // Dropping the old subscription first also covers a string that is announced twice running, as
  // can happen at a new setup: it would otherwise be listened to twice.
  if (_currentString) _currentString->OnCurrentTuningChanged.RemoveListener({this, listener});
  _currentString = gs;
  gs->OnCurrentTuningChanged.AddListener({this, listener});
  for (const Ref<Slider>& slider : {_sliderCurrentValue, _sliderTargetValue}) {
    slider->MinValue = gs->GetTuningLimits().x;
    slider->MaxValue = gs->GetTuningLimits().y;
  }
  _sliderTargetValue->SetValue(gs->GetGoalTuning());
  _stringNameText->Text = gs->GetDisplayText();
  OnCurrentTuningChanged(gs);
}

void RoadieTuningGuitarMainStringView::OnCurrentTuningChanged(const Ref<String>& gs) {
  _sliderCurrentValue->SetValue(_currentString->GetCurrentTuning());
  // The arrows are measured from the markers' positions, so the slider must have its new value
  // before this.
  UpdateArrows();
}

void RoadieTuningGuitarMainStringView::UpdateArrows() {
  const auto distanceTo = [&](const Rectangle& other) {
    return std::abs(other.GetTransform().GetPosition().x - _currentTransform->GetTransform().GetPosition().x);
  };
  const bool isLow = _currentString->GetCurrentTuning() < _currentString->GetGoalTuning();
  const bool isFar = distanceTo(*_goalTransform) > _thresholdToTurnOffArrow;
  _leftArrowRoot->SetActive(isFar && isLow);
  _rightArrowRoot->SetActive(isFar && !isLow);
  Rectangle& bar = isLow ? *_leftBarTransform : *_rightBarTransform;
  // Positions include the canvas's scale but the width doesn't, hence the division: a distance of
  // 120 at scale 2 gives 60, less 10 is 50. Below 0 the bar gets no width.
  bar.SetWidth(std::max(0.f, distanceTo(bar) / _canvasTransform->GetTransform().GetLocalScale().x - _arrowBarOffset));
}

DESCRIBE(RoadieTuningGuitarStringView,
         FIELDS(_guitarMainStringController, _guitarStringController, _button, _graphicToColorOnSelectList,
                _selectedColorTuned, _selectedColorUntuned, _deselectedColorTuned, _deselectedColorUntuned),
         OPERATIONS(Select))

void RoadieTuningGuitarStringView::OnReset() {
  if (!_button) _button = FindInChildren<Button>(true);
}

void RoadieTuningGuitarStringView::OnFirstFrame() {
  _button->OnClick.AddListener({this, &Self::Select});
  // The colour depends on both flags and each event carries one, so Refresh reads both from the
  // string, which stores them before it raises its events.
  _guitarStringController->OnSelectedChanged.AddListener({this, [this](bool) { Refresh(); }});
  _guitarStringController->OnIsTunedCorrectlyChanged.AddListener({this, [this](bool) { Refresh(); }});
}

void RoadieTuningGuitarStringView::UpdateColors(bool isSelected, bool isTunedCorrectly) {
  // By default a selected string has the same colour tuned or not; the difference shows once it is
  // deselected.
  const Color tuned = isSelected ? _selectedColorTuned : _deselectedColorTuned;
  const Color untuned = isSelected ? _selectedColorUntuned : _deselectedColorUntuned;
  for (const Ref<Graphic>& graphic : _graphicToColorOnSelectList) graphic->Color = isTunedCorrectly ? tuned : untuned;
}
