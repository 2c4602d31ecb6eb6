/*
 * Lets the player move water by pressing two numbered buttons, and draws the flow between them.
 * The input class remembers the first press, and on the second asks the level controller to shift
 * water between the two pools. If that succeeds, the view lays a line of bars, fills it and drains
 * it, and only then is the state reset; if it fails, the state is reset at once and both buttons
 * flash. Buttons, pools and labels are all matched by the button's place in the list.
 */
#include "Games/VodoruDadev/VodoruDadevConsole.h"

#include "Engine/Animation/TweenTargets.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VodoruDadevConsoleButton, FIELDS(InsetTransform, AnimationDuration, InsetOffset, Renderer, DefaultMaterial,
                                          HighlightMaterial, WrongMaterial, LabelText, FillObject))
DESCRIBE(VodoruDadevConsoleView, FIELDS(Canvas, BarImageTemplate, LineWidth, MiddleImage, _buttons))
DESCRIBE(VodoruDadevConsoleButtonsInput,
         FIELDS(ConsoleTransform, ConsoleStartAngleX, ConsoleIntroAnimationDuration, ConsoleView, LevelController,
                TrackIndexOffset, ConsoleButtons, LinesParent))

// ------------------------------------------------------------------------------------------------------------- buttons

void VodoruDadevConsoleButton::OnEnabled() {
  if (FillObject) FillObject->SetActive(true);
}

void VodoruDadevConsoleButton::OnDisabled() {
  if (FillObject) FillObject->SetActive(false);
}

void VodoruDadevConsoleButton::SetHighlighted(bool value) {
  // Asking twice for the same state must do nothing, because the move below is relative and would
  // sink the button a second time.
  if (std::exchange(_isHighlighted, value) == value) return;
  // The relative move has to start from a finished one. If a press cut a half-done release short,
  // the button would come to rest a little off each time.
  CompleteTweensOf(InsetTransform);
  MoveLocalBy(InsetTransform, value ? InsetOffset : -InsetOffset, AnimationDuration);
  ShowMaterial();
}

void VodoruDadevConsoleButton::PlayWrongAnimation() {
  CompleteTweensOf(WrongMaterial);
  Renderer->SetSharedMaterial(WrongMaterial);
  // The buttons share that material, so each keeps its own time for when it looks normal again.
  NewSequence()
      .Append(ColorTo(WrongMaterial, Color::Red, AnimationDuration))
      .Append(ColorTo(WrongMaterial, Color::White, AnimationDuration));
  // ShowMaterial looks at the highlight when the time is up, so a button pressed during the flash
  // comes out highlighted and not plain.
  After(2 * AnimationDuration, {this, &Self::ShowMaterial});
}

Vector2Int VodoruDadevConsoleButton::GetPoolIndex(int button, int perTrack) {
  // At five to a track, button 7 is {7 / 5, 7 % 5} = {1, 2}: track 1, pool 2, both counted from
  // zero. The max keeps a setting of zero from dividing by zero.
  return {button / std::max(perTrack, 1), button % std::max(perTrack, 1)};
}

void VodoruDadevConsoleButton::StandFor(const VodoruDadevLevelController& level, int button, int perTrack) {
  const Vector2Int pool = GetPoolIndex(button, perTrack);
  const bool hasPool = level.HasPool(pool.x, pool.y);
  GetObject().SetActive(hasPool);
  if (LabelText) SetNumber(button + 1);
  // Asked only when the pool exists, as there is no pillar to number otherwise. Numbers shown
  // start at 1, indices at 0.
  if (hasPool) level.GetPillar(pool.x, pool.y)->SetNumber(Join(button + 1));
}

// ------------------------------------------------------------------------------------------------------------ the line

Vector3 VodoruDadevConsoleView::TransformPoint(const Vector3& point) const {
  // Going through Vector2 drops the depth, so bars lie flat on the canvas however far the buttons
  // stand out from it.
  return Vector3(Vector2(Canvas->GetTransform().ToLocalPoint(point)));
}

void VodoruDadevConsoleView::SetColumns(int columns) {
  if (_buttons.empty()) return;
  const float first = TransformPoint(_buttons[0]->GetPosition()).x;
  // The last button of the row, counted from the start of _buttons, which must therefore list the
  // first row from one side to the other. The clamp keeps the index within the list when there are
  // fewer buttons than columns.
  const float last = TransformPoint(_buttons[std::clamp<int>(columns, 1, std::ssize(_buttons)) - 1]->GetPosition()).x;
  MiddleImage->GetTransform().SetLocalPosition({(first + last) / 2, 0, 0});
  // Half a line's width more at each end, so that the rail covers the corners where the bars turn.
  MiddleImage->SetWidth(last - first + LineWidth);
}

void VodoruDadevConsoleView::AddConnectionLine(const Vector3& startPos, const Vector3& endPos) {
  const Vector3 start = TransformPoint(startPos), end = TransformPoint(endPos);
  // Down or up to the rail at y = 0, along it, then off to the other button. From (-2, 1) to (1,
  // -1) the bars are 1, 3 and 1 long.
  AddBarInternal(start, {start.x, 0, 0});
  AddBarInternal({start.x, 0, 0}, {end.x, 0, 0});
  AddBarInternal({end.x, 0, 0}, end);
}

void VodoruDadevConsoleView::AddBarInternal(const Vector3& localFrom, const Vector3& localTo) {
  const Vector3 way = localTo - localFrom;
  const Ref<Image> bar = Copy(BarImageTemplate, &Canvas->GetTransform());
  bar->GetTransform().SetLocalPosition(localFrom + way / 2);
  bar->GetTransform().SetLocalEuler({0, 0, std::atan2(way.y, way.x) * Degrees});
  // The extra width closes the corners between bars. It is left out of the distances below, which
  // hold the bare way.
  bar->GetRectangle().SetSize({way.Length() + LineWidth, LineWidth});
  bar->FillAmount = 0;
  _barImages.push_back(bar);
  _distances.push_back(way.Length());
  _distanceSum += way.Length();
}

void VodoruDadevConsoleView::SetFill(float fill) {
  _fill = Clamp01(fill);
  float remaining = _fill * _distanceSum;
  for (std::size_t i = 0; i < _barImages.size(); ++i) {
    // With bars of 1, 3 and 1 and a fill of 0.5, 2.5 is to be shared out: the first takes 1 and is
    // full, and the second gets the other 1.5 of its 3 and is half full.
    _barImages[i]->FillAmount = remaining >= _distances[i] ? 1 : InverseLerp(0, _distances[i], remaining);
    remaining -= _distances[i];
  }
}

void VodoruDadevConsoleView::InvertDirection() {
  // Flips the end from which each bar fills and reverses their order, so a full line looks the
  // same but now empties from the button where the water came from. Both lists must be reversed
  // together, as SetFill pairs them by index.
  for (const Ref<Image>& bar : _barImages) bar->FillOrigin = 1 - bar->FillOrigin;
  std::ranges::reverse(_barImages);
  std::ranges::reverse(_distances);
}

void VodoruDadevConsoleView::Clear() {
  for (const Ref<Image>& bar : std::exchange(_barImages, {})) Destroy(&bar->GetObject());
  _distances.clear();
  _fill = _distanceSum = 0;
}

// --------------------------------------------------------------------------------------------------------- the console

void VodoruDadevConsoleButtonsInput::OnCreated() { ConsoleTransform->SetLocalEuler({ConsoleStartAngleX, 0, 0}); }

void VodoruDadevConsoleButtonsInput::Setup() {
  constexpr int kMostColumns = 5;
  int poolCount = 0;
  for (const auto& track : LevelController->Tracks) poolCount += static_cast<int>(track.Segments.size());
  // A single track of three pools gets a rail three buttons long; from five pools on it has its
  // full length.
  ConsoleView->SetColumns(std::min(kMostColumns, poolCount));
  for (int i = 0; i < std::ssize(ConsoleButtons); ++i) {
    ConsoleButtons[i]->StandFor(*LevelController, i, TrackIndexOffset);
    ThisLevel::Listen(ConsoleButtons[i]->OnClick, {this, [this, i] { ConsoleButtonClickListener(i); }});
  }
  Swing(ConsoleStartAngleX, 0);
}

void VodoruDadevConsoleButtonsInput::Unsetup(bool) {
  CleanupState();
  Swing(0, ConsoleStartAngleX);
}

void VodoruDadevConsoleButtonsInput::Swing(float fromDegrees, float toDegrees) {
  // The tween before is finished off first, or it would go on turning the console against the new
  // one.
  CompleteTweensOf(ConsoleTransform);
  ConsoleTransform->SetLocalEuler({fromDegrees, 0, 0});
  RotateLocalTo(ConsoleTransform, Quaternion::Euler(toDegrees, 0, 0), ConsoleIntroAnimationDuration);
}

void VodoruDadevConsoleButtonsInput::ConsoleButtonClickListener(int idx) {
  if (!LevelController->AllowInput) return;
  VodoruDadevConsoleButton& pressed = *ConsoleButtons.at(idx);
  pressed.SetHighlighted(true);
  // The first press only marks the source; the index is kept until the second press names the
  // target.
  if (State == ListenState::FirstPress) {
    State = ListenState::SecondPress;
    FirstButtonPressedIndex = idx;
    return;
  }
  VodoruDadevConsoleButton& first = *ConsoleButtons.at(FirstButtonPressedIndex);
  if (LevelController->TryShiftWaterLevel(
          VodoruDadevConsoleButton::GetPoolIndex(FirstButtonPressedIndex, TrackIndexOffset),
          VodoruDadevConsoleButton::GetPoolIndex(idx, TrackIndexOffset)))
    return ShowFlow(first, pressed);
  // Must come before the flash: taking the highlight off sets the normal material, which would
  // hide the wrong one.
  CleanupState();
  first.PlayWrongAnimation();
  pressed.PlayWrongAnimation();
}

void VodoruDadevConsoleButtonsInput::ShowFlow(const VodoruDadevConsoleButton& first,
                                              const VodoruDadevConsoleButton& second) {
  const auto fillTo = [this](float fill) {
    // Filling and draining take half the time each, so the line is empty again after one
    // WaterLevelChangeTime: with 2 s, one second in and one out.
    return TweenValue(ConsoleView, &VodoruDadevConsoleView::GetFill, &VodoruDadevConsoleView::SetFill, fill,
                      LevelController->WaterTemplate->WaterLevelChangeTime / 2);
  };
  ConsoleView->AddConnectionLine(first.GetTransform().GetPosition(), second.GetTransform().GetPosition());
  // The highlights and the stored first press last until the final call of this sequence, since
  // the successful path does no cleanup of its own.
  ThisLevel::Own(NewSequence()
                     .Append(fillTo(1))
                     .Call({ConsoleView, &VodoruDadevConsoleView::InvertDirection})
                     .Append(fillTo(0))
                     .Call({this, &Self::CleanupState}));
}

void VodoruDadevConsoleButtonsInput::CleanupState() {
  ResetButtonHighlights();
  ConsoleView->Clear();
  State = ListenState::FirstPress;
  // No button; the index is read only in SecondPress, which sets it anew.
  FirstButtonPressedIndex = -1;
}

void VodoruDadevConsoleButtonsInput::ResetButtonHighlights() {
  for (const Ref<VodoruDadevConsoleButton>& button : ConsoleButtons) button->SetHighlighted(false);
}
