/*
 * Carries things from one end to another over a set time, and uses that to show floating texts
 * taken from a pool. The spawn calls fill in default offsets and templates and come together in
 * Spawn, which sets up the mover, writes the text, listens to the mover's events and enables it
 * last, since enabling starts the run. A routine then moves it frame by frame, reading followed
 * ends anew, until Complete puts it at its end. The completion event leads back to the controller,
 * which returns the instance to the pool.
 */
#include "ZidFramework/Meta/PooledFloatingTexts.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Pool.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- the mover

DESCRIBE(GenericPositioningController,
         FIELDS(IsScreenSpace, UseScaledTime, Duration, PositionLerpCurve, OnCurrentNormalizedDurationFactorChanged,
                OnStarted, OnCompleted, MyTransform, MyRectTransform, UseStartTransform, StartRectTransform,
                StartTransform, StartPosition, StartPositionOffset, UseEndTransform, EndRectTransform, EndTransform,
                EndPosition, EndPositionOffset, UseOffsetFromStart, DeltaPositionOffset),
         OPERATIONS(Complete, UpdatePosition))

void GenericPositioningController::OnReset() {
  FillOwn(*this, MyTransform);
  if (!MyRectTransform) MyRectTransform = FindInChildren<Rectangle>();
}

void GenericPositioningController::OnEnabled() {
  StopRoutines("MoveCRT");
  // The fixed positions stand in until a followed end has been read, so an end that is missing
  // from the start still gives a place to move from or to.
  _lastStart = StartPosition;
  _lastEnd = EndPosition;
  if ((UseStartTransform && !FindFollowed(StartRectTransform, StartTransform)) ||
      (UseEndTransform && !FindFollowed(EndRectTransform, EndTransform)))
    Log(LogLevel::Error, "A GenericPositioningController has nothing to follow, and takes the fixed position", this);
  // Sets the time back to 0 for an instance that has run before, and tells the factor's listeners
  // before OnStarted goes out.
  Advance(0);
  OnStarted.Invoke();
  OnStartedWithSelfReference.Invoke(this);
  StartRoutine(MoveCRT());
}

Routine GenericPositioningController::MoveCRT() {
  // The position is set for the time reached so far, and the frame's step is added after it. With
  // a Duration of 1 and steps of 0.4, the object is placed at 0, 0.4 and 0.8; the factor then
  // reaches 1.2, the loop ends and Complete places it at 1. A Duration of 0 goes straight to
  // Complete.
  while (_currentDuration < Duration) {
    UpdatePosition(GetCurrentNormalizedDurationFactor());
    Advance(_currentDuration + (UseScaledTime ? Time::Step : Time::UnscaledStep));
    co_await NextFrame();
  }
  Complete();
}

void GenericPositioningController::Advance(float toSeconds) {
  _currentDuration = toSeconds;
  OnCurrentNormalizedDurationFactorChanged.Invoke(GetCurrentNormalizedDurationFactor());
}

void GenericPositioningController::Complete() {
  // Complete may come from outside in mid-run; without the stop, MoveCRT would go on moving the
  // object and complete it a second time.
  StopRoutines("MoveCRT");
  UpdatePosition(1);
  Advance(Duration);
  OnCompleted.Invoke();
  // Comes last because FloatingTextController answers it by disabling the mover and giving it back
  // to the pool.
  OnCompletedWithSelfReference.Invoke(this);
}

// A label's own rectangle comes only with the canvas; until then a template has none to name.
Transform& GenericPositioningController::GetMoved() const {
  return IsScreenSpace && MyRectTransform ? MyRectTransform->GetTransform() : *MyTransform;
}

const Transform* GenericPositioningController::FindFollowed(const Ref<Rectangle>& rectangle,
                                                            const Ref<Transform>& transform) const {
  // In screen space a missing rectangle means nothing to follow, even if a transform is set.
  if (!IsScreenSpace) return transform.Get();
  return rectangle ? &rectangle->GetTransform() : nullptr;
}

void GenericPositioningController::UpdatePosition(float t) {
  // An end that is destroyed on the way stays where it was last.
  if (const Transform* start = FindFollowed(StartRectTransform, StartTransform))
    _lastStart = start->GetPosition() + StartPositionOffset;
  if (const Transform* end = FindFollowed(EndRectTransform, EndTransform))
    _lastEnd = end->GetPosition() + EndPositionOffset;
  // Offsets are added above to followed ends alone; a fixed position is taken as it is, so whoever
  // sets it has to include its offset. A followed end goes before DeltaPositionOffset, and that
  // before EndPosition. Start (2, 0, 0) with a delta of (0, 1, 0) ends at (2, 1, 0), and that end
  // moves along if the start is followed.
  const Vector3 start = UseStartTransform ? _lastStart : StartPosition;
  const Vector3 end = UseEndTransform ? _lastEnd : UseOffsetFromStart ? start + DeltaPositionOffset : EndPosition;
  GetMoved().SetPosition(Lerp(start, end, PositionLerpCurve.Evaluate(t)));
}

DESCRIBE(TextDisplayProvider, OPERATIONS(SetText))

DESCRIBE(TextDisplayProviderSceneUI, FIELDS(TextComponent))

void TextDisplayProviderSceneUI::OnReset() {
  if (!TextComponent) TextComponent = FindInChildren<Label>();
}

DESCRIBE(TextDisplayProviderRichText)

void TextDisplayProviderRichText::OnReset() {
  // Finds a RichLabel but keeps it in the inherited field, so the base's SetText writes to it
  // unchanged.
  if (!TextComponent) TextComponent = FindInChildren<RichLabel>();
}

// -------------------------------------------------------------------------------------------------------- making texts

namespace {

FloatingTextEnd Shifted(FloatingTextEnd end, const Vector3& offset) {
  end.Offset += offset;
  return end;
}

// Between two places the text goes the way that lies between them, wherever its offset lets it begin.
std::optional<Vector3> FindWay(const FloatingTextEnd& start, const FloatingTextEnd& end) {
  // A followed end can move, so no way is fixed for it. Otherwise the offsets stay out of the way:
  // from (0, 0, 0) to (0, 100, 0), with a start offset of (0, 10, 0), the text runs from 10 to 110
  // in y.
  if (start.Transform || end.Transform) return std::nullopt;
  return end.Position - start.Position;
}

}  // namespace

DESCRIBE(FloatingTextController,
         FIELDS(ScreenSpaceCanvasRectTransform, DefaultScreenSpaceFloatingTextTemplate,
                DefaultScreenSpaceParentRectTransform, DefaultScreenSpaceStartRectTransform,
                DefaultScreenSpaceDeltaPositionOffsetNormalized, DefaultScreenSpaceStartPositionOffsetNormalized,
                DefaultScreenSpaceEndPositionOffsetNormalized, DefaultWorldSpaceFloatingTextTemplate,
                DefaultWorldSpaceParentTransform, DefaultWorldSpaceStartTransform, DefaultWorldSpaceDeltaPositionOffset,
                DefaultWorldSpaceStartPositionOffset, DefaultWorldSpaceEndPositionOffset),
         OPERATIONS(ClearAllTexts))

FloatingTextController::Mover FloatingTextController::SpawnScreenSpaceFloatingText(const std::string& text,
                                                                                   const Template& textTemplate) {
  // The rectangle's position is read once, so the text does not follow it afterwards.
  return SpawnScreenSpaceFloatingText(text, SampleRectTransformPosition(DefaultScreenSpaceStartRectTransform),
                                      textTemplate);
}
FloatingTextController::Mover FloatingTextController::SpawnScreenSpaceFloatingText(const std::string& text,
                                                                                   const Vector3& startPosition,
                                                                                   const Template& textTemplate) {
  const Vector3 way =
      ConvertFromNormalizedToCurrentScreenSpacePosition(DefaultScreenSpaceDeltaPositionOffsetNormalized);
  return SpawnScreenSpaceFloatingText(text, startPosition, startPosition + way, textTemplate);
}
FloatingTextController::Mover FloatingTextController::SpawnScreenSpaceFloatingText(const std::string& text,
                                                                                   const FloatingTextEnd& start,
                                                                                   const FloatingTextEnd& end,
                                                                                   const Template& textTemplate) {
  const auto toPixels = [this](const Vector3& v) { return ConvertFromNormalizedToCurrentScreenSpacePosition(v); };
  return SpawnScreenSpaceFloatingTextFull(text, textTemplate,
                                          Shifted(start, toPixels(DefaultScreenSpaceStartPositionOffsetNormalized)),
                                          Shifted(end, toPixels(DefaultScreenSpaceEndPositionOffsetNormalized)),
                                          DefaultScreenSpaceParentRectTransform, FindWay(start, end));
}

FloatingTextController::Mover FloatingTextController::SpawnWorldSpaceFloatingText(const std::string& text,
                                                                                  const Template& textTemplate) {
  return SpawnWorldSpaceFloatingText(text, DefaultWorldSpaceStartTransform->GetPosition(), textTemplate);
}
FloatingTextController::Mover FloatingTextController::SpawnWorldSpaceFloatingText(const std::string& text,
                                                                                  const Vector3& startPosition,
                                                                                  const Template& textTemplate) {
  return SpawnWorldSpaceFloatingText(text, startPosition, startPosition + DefaultWorldSpaceDeltaPositionOffset,
                                     textTemplate);
}
FloatingTextController::Mover FloatingTextController::SpawnWorldSpaceFloatingText(const std::string& text,
                                                                                  const FloatingTextEnd& start,
                                                                                  const FloatingTextEnd& end,
                                                                                  const Template& textTemplate) {
  return SpawnWorldSpaceFloatingTextFull(text, textTemplate, Shifted(start, DefaultWorldSpaceStartPositionOffset),
                                         Shifted(end, DefaultWorldSpaceEndPositionOffset),
                                         DefaultWorldSpaceParentTransform, FindWay(start, end));
}

FloatingTextController::Mover FloatingTextController::SpawnScreenSpaceFloatingTextFull(
    const std::string& text, const Template& textTemplate, const FloatingTextEnd& start, const FloatingTextEnd& end,
    const Ref<Rectangle>& rootTransform, const std::optional<Vector3>& offsetFromStart) {
  // A null template stands for the default one, and a null rectangle is passed on as a null root.
  return Spawn(text, textTemplate ? textTemplate : DefaultScreenSpaceFloatingTextTemplate, true, start, end,
               rootTransform ? &rootTransform->GetTransform() : nullptr, offsetFromStart);
}
FloatingTextController::Mover FloatingTextController::SpawnWorldSpaceFloatingTextFull(
    const std::string& text, const Template& textTemplate, const FloatingTextEnd& start, const FloatingTextEnd& end,
    const Ref<Transform>& rootTransform, const std::optional<Vector3>& offsetFromStart) {
  return Spawn(text, textTemplate ? textTemplate : DefaultWorldSpaceFloatingTextTemplate, false, start, end,
               rootTransform, offsetFromStart);
}

FloatingTextController::Mover FloatingTextController::Spawn(const std::string& text, const Template& textTemplate,
                                                            bool isScreenSpace, const FloatingTextEnd& start,
                                                            const FloatingTextEnd& end, const Ref<Transform>& root,
                                                            const std::optional<Vector3>& offsetFromStart) {
  const Ref<Transform> instance =
      Pool::Instance->Spawn(&textTemplate->GetTransform(), start.Find(), Quaternion(), root);
  const Mover mover = instance->Find<GenericPositioningController>();

  const auto rectangleOf = [=](const FloatingTextEnd& end) {
    // A followed object without a Rectangle gives null here; the mover then logs it and keeps to
    // the fixed position.
    return isScreenSpace && end.Transform ? end.Transform->Find<Rectangle>() : nullptr;
  };
  // A pooled instance may still hold the values of an earlier text, so the lines below write the
  // settings of both ends, nulls included. IsScreenSpace goes first, because GetMoved chooses by
  // it what to scale.
  mover->IsScreenSpace = isScreenSpace;
  mover->GetMoved().SetLocalScale(Vector3::One);
  mover->UseStartTransform = static_cast<bool>(start.Transform);
  mover->StartRectTransform = rectangleOf(start);
  mover->StartTransform = isScreenSpace ? nullptr : start.Transform;
  // Find already includes the offset. For a followed start this is the fallback that OnEnabled
  // copies, so it has to be a full position too.
  mover->StartPosition = start.Find();
  mover->StartPositionOffset = start.Offset;
  mover->UseEndTransform = static_cast<bool>(end.Transform);
  mover->EndRectTransform = rectangleOf(end);
  mover->EndTransform = isScreenSpace ? nullptr : end.Transform;
  mover->EndPosition = offsetFromStart ? start.Find() + *offsetFromStart : end.Find();
  mover->EndPositionOffset = end.Offset;
  mover->UseOffsetFromStart = offsetFromStart.has_value();
  mover->DeltaPositionOffset = offsetFromStart.value_or(Vector3());

  instance->Find<TextDisplayProvider>()->SetText(text);
  // Added before the mover is enabled, as OnEnabled sends the started event at once.
  mover->OnStartedWithSelfReference.AddListener({this, &Self::OnStarted});
  mover->OnCompletedWithSelfReference.AddListener({this, &Self::OnCompleted});
  mover->SetEnabled(true);
  return mover;
}

void FloatingTextController::OnCompleted(const Mover& mover) {
  // Spawn adds both listeners for each text, so they come off before the instance is used for
  // another.
  mover->OnStartedWithSelfReference.RemoveListener({this, &Self::OnStarted});
  mover->OnCompletedWithSelfReference.RemoveListener({this, &Self::OnCompleted});
  OnFloatingTextCompleted.Invoke(mover);
  // Switched off so that the next Spawn can enable it and thereby start a new run.
  mover->SetEnabled(false);
  Pool::Instance->Despawn(mover->MyTransform);
}

Vector3 FloatingTextController::ConvertFromNormalizedToCurrentScreenSpacePosition(const Vector3& v) const {
  const Vector2 size = ScreenSpaceCanvasRectTransform->GetSize();
  const Vector3& scale = ScreenSpaceCanvasRectTransform->GetTransform().GetLocalScale();
  // A y of 0.25 on a canvas 1080 high at scale 0.5 gives 0.25 * 1080 * 0.5 = 135. Depth is
  // dropped.
  return {v.x * size.x * scale.x, v.y * size.y * scale.y, 0};
}
Vector3 FloatingTextController::ConvertFromHDToCurrentScreenSpacePosition(const Vector3& v) const {
  // The x scale is used for all three axes, so this relies on a canvas scaled evenly: at 0.5,
  // (100, 40, 0) becomes (50, 20, 0).
  return v * ScreenSpaceCanvasRectTransform->GetTransform().GetLocalScale().x;
}
Vector3 FloatingTextController::SampleRectTransformPosition(const Ref<Rectangle>& rectTransform) const {
  return rectTransform->GetTransform().GetPosition();
}

void FloatingTextController::ClearAllTexts() {
  for (const Mover& mover : FindAllInScenes<GenericPositioningController>()) mover->Complete();
}

void FloatingTextController::EndWithLevel() {
  // The listener that Spawn adds marks a mover as this controller's own. OnCompleted removes it,
  // so instances it has given back to the pool are passed over.
  for (const Mover& mover : FindAllInScenes<GenericPositioningController>())
    if (mover->OnCompletedWithSelfReference.HasListener({this, &Self::OnCompleted})) mover->Complete();
}

DESCRIBE(FloatingTextControllerDebug,
         FIELDS(Controller, DebugText, ScreenStartPositionNormalized, ScreenEndPositionNormalized, WorldStartPosition,
                WorldEndPosition, StartTransform, EndTransform))

void FloatingTextControllerDebug::OnReset() {
  if (!Controller) Controller = FloatingTextController::Instance;
}
