/*
 * Copies text templates, animates the copies and reports when they are done. A copy gets its words
 * and perhaps a goal while it is still switched off; enabling it starts AnimateCRT, which moves,
 * scales and colours it until Complete raises the closing events. FloatingTextUI makes such
 * copies, and FloatingTextProxy hands requests to it or, where it is missing, to
 * FloatingTextController. The two spawners at the end choose the words from lists and pass them to
 * FloatingTextUI.
 */
#include "ZidFramework/Meta/FloatingTexts.h"

#include "Engine/Platform/Log.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/MetaHelpers.h"
#include "ZidFramework/Meta/PooledFloatingTexts.h"

using namespace engine;

DESCRIBE(FloatingText,
         FIELDS(Duration, UseUnscaledTime, RectTransform, PositionOffset, PositionCurve, ScaleAmplitude, ScaleCurve,
                Gradient, ColorCurve, GraphicsToColor, BaseMeshEffectToColorAlpha, UseNormalJitter,
                NormalJitterCurvesList, JitterAmplitudeRange, UseJitterAmplitudeAsScreenPercentage, Text, RichTextText,
                MyCanvas, ShouldTweenPosition, ShouldOverrideEndPosition, OverrideEndPosition, OnStart, OnCompleted,
                Amount),
         OPERATIONS(SetText, SetColor, SetStartingColors, SetPosition))

void FloatingText::SetText(const std::string& text) { WriteText(Text, RichTextText, text); }

void FloatingText::SetColor(const Color& color) {
  for (const Ref<Graphic>& graphic : GraphicsToColor) graphic->Color = color;
  // Effects take over the alpha alone, so they fade with the text but keep a colour of their own.
  for (const Ref<GraphicEffect>& effect : BaseMeshEffectToColorAlpha) effect->Color.a = color.a;
}

void FloatingText::SetStartingColors(const Color& color) {
  // The running animation sets the colour from the gradient at each step, so SetColor alone would
  // soon be overwritten. The keys have to change too.
  for (GradientColorKey& key : Gradient.ColorKeys) key.Color = color;
  SetColor(color);
}

// Position and scale are applied to this transform throughout: the one of RectTransform if there
// is one, otherwise the component's own.
Transform& FloatingText::GetMoved() const { return RectTransform ? RectTransform->GetTransform() : GetTransform(); }
Vector2 FloatingText::GetPosition() const { return Vector2(GetMoved().GetLocalPosition()); }
void FloatingText::SetPosition(const Vector2& position) {
  // What lies on no canvas but its own stands free in the world, where depth matters.
  const bool isOnCanvas = RectTransform && GetMoved().GetParent();
  // On a canvas the depth is flattened to 0; a free text keeps the z that it was placed at.
  GetMoved().SetLocalPosition(Vector3(position, isOnCanvas ? 0 : GetMoved().GetLocalPosition().z));
}
// Takes a world position when FlyTo has set a goal and a local one otherwise. AnimateCRT picks its
// start and end by the same flag, and the two must agree, or the text would land elsewhere under a
// parent that is moved or scaled.
void FloatingText::Place(const Vector3& position) {
  if (ShouldOverrideEndPosition) {
    GetMoved().SetPosition(position);
  } else {
    SetPosition(Vector2(position));
  }
}

void FloatingText::OnEnabled() {
  FillOwn(*this, RectTransform);
  // The first colour is applied before the routine starts, so the text doesn't appear in what its
  // graphics had before.
  SetColor(Gradient.Evaluate(0));
  if (MyCanvas) MyCanvas->SetEnabled(true);
  // A text that is enabled again while an older run is left would otherwise be moved by two
  // routines at once.
  StopRoutines("AnimateCRT");
  // This must be set before the routine starts, because Complete does nothing without it.
  _isOnItsWay = true;
  StartRoutine(AnimateCRT());
}

void FloatingText::OnPause(bool isPaused) {
  // Listeners get their call now instead of after the pause, so a coin on its way to the currency
  // counter is paid here.
  if (isPaused) Complete();  // a phone may end what is hidden without a word
}

// Both the end of the animation and a pause lead here. The flag is cleared first, so the events
// come once for each time the text is enabled, even if a listener calls this again.
void FloatingText::Complete() {
  if (!std::exchange(_isOnItsWay, false)) return;
  StopRoutines("AnimateCRT");
  // A pause can cut the animation off anywhere, so colour, scale and place are brought to their
  // final values here.
  SetColor(Gradient.Evaluate(1));
  GetMoved().SetLocalScale(Vector3::One * (ScaleAmplitude * ScaleCurve.Evaluate(1)));
  Place(_goal);
  // The text passes itself along, so that a listener can read what it carries, as the currency
  // counter does with Amount.
  OnCompletedSafe.Invoke(this);
  OnCompleted.Invoke();
}

Routine FloatingText::AnimateCRT() {
  OnStart.Invoke();
  // Without a goal from FlyTo the way is local and relative: from (100, 50) with an offset of (0,
  // 80) it ends at (100, 130), and a curve value of 0.5 means (100, 90). With a goal, both ends
  // are world positions.
  const Vector3 start = ShouldOverrideEndPosition ? GetMoved().GetPosition() : Vector3(GetPosition());
  const Vector3 end = ShouldOverrideEndPosition ? OverrideEndPosition : start + PositionOffset;
  const auto placeAt = [&](float t) { return Lerp(start, end, PositionCurve.Evaluate(t)); };
  // Taken through the curve rather than from end, so a PositionCurve that finishes at 0.9 leaves
  // the text there after Complete too. It is set before the first wait, since a pause may need it
  // at any time after that.
  _goal = placeAt(1);

  Curve jitterCurve;
  Vector3 jitter;
  // One curve and one amplitude are drawn for the whole run, so the text follows a single shape
  // instead of jumping at random in each frame.
  if (UseNormalJitter && !NormalJitterCurvesList.empty()) {
    jitterCurve = ListUtilityZid::GetAtRandomIndex(NormalJitterCurvesList);
    const float amplitude = VectorUtilityZid::Random(JitterAmplitudeRange);
    // As a share of the screen, an amplitude of 0.1 on a width of 1080 becomes 108; otherwise it
    // is taken as it stands.
    const float unit = UseJitterAmplitudeAsScreenPercentage ? static_cast<float>(Screen::Width) : 1;
    jitter = Vector3(end.y - start.y, end.x - start.x, 0).Normalized() * (amplitude * unit);
  }

  co_await OverTime(
      Duration,
      [&](float t) {
        // ColorCurve bends the time before the gradient is read: if it gives 0.2 at half time, the
        // colour is still the one at 0.2.
        SetColor(Gradient.Evaluate(ColorCurve.Evaluate(t)));
        GetMoved().SetLocalScale(Vector3::One * (ScaleAmplitude * ScaleCurve.Evaluate(t)));
        // The jitter is laid over the path here and isn't part of _goal, so Complete sets the text
        // down without it.
        if (ShouldTweenPosition) Place(placeAt(t) + jitter * jitterCurve.Evaluate(t));
      },
      !UseUnscaledTime);
  Complete();
}

// --------------------------------------------------------------------------------------------------------- making them

Ref<FloatingText> FloatingText::CopyTo(const Vector3& position, const Ref<Transform>& parent,
                                       const Ref<SceneObject>& textTemplate) {
  // The template must be given and carry a FloatingText. The copy of a switched-off template stays
  // off, which leaves the caller time to set it up.
  const Ref<FloatingText> text = Copy(textTemplate->Find<FloatingText>(), position, Quaternion(), parent);
  text->GetTransform().SetPosition(position);  // whatever its anchor made of it
  return text;
}

// Must be called before the text is enabled, since AnimateCRT reads both values once at its start.
// It also switches the whole flight from local to world positions.
void FloatingText::FlyTo(const Vector3& position) {
  ShouldOverrideEndPosition = true;
  OverrideEndPosition = position;
}

namespace {

// Templates are switched off, so that they begin with their text.
Ref<SceneObject> Begin(FloatingText& floatingText, const std::string& text) {
  floatingText.SetText(text);
  floatingText.SetEnabled(true);
  return &floatingText.GetObject();
}

// Returns a reference to one of its arguments, so both must outlive the result. The callers pass
// their own parameters and members, which do.
template <class T>
const Ref<T>& Or(const Ref<T>& given, const Ref<T>& usual) {
  return given ? given : usual;
}

}  // namespace

DESCRIBE(FloatingTextUI, FIELDS(FloatingTextWordTemplate, FloatingTextScreenMiddleRoot))

Ref<SceneObject> FloatingTextUI::SpawnWorldSpaceFloatingText(const std::string& text, const Vector3& startPosition,
                                                             const Ref<SceneObject>& textTemplate) {
  // Without a parent the text counts as free in the world, so SetPosition keeps its depth.
  return Begin(*FloatingText::CopyTo(startPosition, nullptr, Or(textTemplate, FloatingTextWordTemplate)), text);
}

Ref<SceneObject> FloatingTextUI::SpawnScreenSpaceFloatingText(const std::string& text,
                                                              const Ref<Rectangle>& rootTransform,
                                                              const Ref<SceneObject>& textTemplate) {
  const Ref<Rectangle>& root = Or(rootTransform, FloatingTextScreenMiddleRoot);
  // The chosen root serves twice, as the parent and as the place where the text starts.
  return SpawnScreenSpaceFloatingText(text, root->GetTransform().GetPosition(), root, textTemplate);
}

Ref<SceneObject> FloatingTextUI::SpawnScreenSpaceFloatingText(const std::string& text,
                                                              const Ref<Rectangle>& rootTransform,
                                                              const Ref<SceneObject>& textTemplate,
                                                              const Vector3& startPos, const Vector3& startOffset,
                                                              const Vector3& endOffset,
                                                              const Ref<Rectangle>& endPositionTransform) {
  const Ref<Rectangle>& root = Or(rootTransform, FloatingTextScreenMiddleRoot);
  const Ref<FloatingText> copy =
      FloatingText::CopyTo(startPos + startOffset, &root->GetTransform(), Or(textTemplate, FloatingTextWordTemplate));
  // The goal is set before Begin enables the copy. Each offset is added to its own end: a start of
  // (100, 200) with (0, 50) begins at (100, 250).
  copy->FlyTo(endPositionTransform->GetTransform().GetPosition() + endOffset);
  return Begin(*copy, text);
}

Ref<SceneObject> FloatingTextUI::SpawnScreenSpaceFloatingText(const std::string& text, const Vector3& startPosition,
                                                              const Ref<Rectangle>& rootTransform,
                                                              const Ref<SceneObject>& textTemplate) {
  const Ref<Rectangle>& root = Or(rootTransform, FloatingTextScreenMiddleRoot);
  const Ref<SceneObject>& original = Or(textTemplate, FloatingTextWordTemplate);
  return Begin(*FloatingText::CopyTo(startPosition, &root->GetTransform(), original), text);
}

DESCRIBE(FloatingTextProxy)

Ref<FloatingTextProxy> FloatingTextProxy::FindInstance() {
  Ref<FloatingTextProxy> proxy = FindInScenes<FloatingTextProxy>();
  if (!proxy) proxy = NewObject("FloatingTextProxy")->Add<FloatingTextProxy>();
  // Both are looked up again at each call, so a proxy that was found rather than made doesn't hold
  // on to outdated ones.
  proxy->_floatingTextUI = FloatingTextUI::Instance;
  proxy->_floatingTextController = FloatingTextController::Instance;
  return proxy;
}

Ref<SceneObject> FloatingTextProxy::SpawnWorldSpaceFloatingText(const std::string& text, const Vector3& startPosition,
                                                                const Ref<SceneObject>& textTemplate) {
  // FloatingTextUI goes first if both exist; if it is missing, the controller has to be there.
  if (_floatingTextUI) return _floatingTextUI->SpawnWorldSpaceFloatingText(text, startPosition, textTemplate);
  return &_floatingTextController->SpawnWorldSpaceFloatingText(text, startPosition, textTemplate)->GetObject();
}

Ref<SceneObject> FloatingTextProxy::SpawnScreenSpaceFloatingText(const std::string& text,
                                                                 const Ref<Rectangle>& rootTransform,
                                                                 const Ref<SceneObject>& textTemplate) {
  if (_floatingTextUI) return _floatingTextUI->SpawnScreenSpaceFloatingText(text, rootTransform, textTemplate);
  // The controller wants a position instead of a root, so on this path rootTransform must be
  // given.
  const Vector3 start = rootTransform->GetTransform().GetPosition();
  return &_floatingTextController->SpawnScreenSpaceFloatingText(text, start, textTemplate)->GetObject();
}

Ref<SceneObject> FloatingTextProxy::SpawnScreenSpaceFloatingText(const std::string& text,
                                                                 const Ref<Rectangle>& rootTransform,
                                                                 const Ref<SceneObject>& textTemplate,
                                                                 const Vector3& startPos, const Vector3& startOffset,
                                                                 const Vector3& endOffset,
                                                                 const Ref<Rectangle>& endPositionTransform) {
  if (_floatingTextUI)
    return _floatingTextUI->SpawnScreenSpaceFloatingText(text, rootTransform, textTemplate, startPos, startOffset,
                                                         endOffset, endPositionTransform);
  return &_floatingTextController
              ->SpawnScreenSpaceFloatingTextFull(text, textTemplate, {startPos, startOffset},
                                                 {endPositionTransform, endOffset}, rootTransform)
              ->GetObject();
}

// -------------------------------------------------------------------------------------------------------------- praise

DESCRIBE(SpawnFloatingTextEffect, FIELDS(RootTransform, Template, UseRandomSampling, WorldToScreenTransform, TextList),
         OVERLOADS(Spawn, const std::string&), OPERATIONS(SpawnOnReferenceWorldToScreenPosition))

void SpawnFloatingTextEffect::Spawn() {
  // Leaving here also keeps the modulo below from dividing by 0.
  if (TextList.empty()) return Log(LogLevel::Error, "SpawnFloatingTextEffect has no texts", this);
  // In turn, the counter runs on and the modulo wraps it: with three texts, 3 leads back to the
  // first one.
  const std::string& text =
      UseRandomSampling ? ListUtilityZid::GetAtRandomIndex(TextList) : TextList[++_currentIndex % TextList.size()];
  if (WorldToScreenTransform) {
    SpawnOnReferenceWorldToScreenPosition(text);
  } else {
    Spawn(text);
  }
}
void SpawnFloatingTextEffect::Spawn(const std::string& text) {
  FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(text, RootTransform, Template);
}
void SpawnFloatingTextEffect::SpawnOnReferenceWorldToScreenPosition(const std::string& text) {
  // The place is converted once, at the start; the text doesn't follow the transform or the camera
  // afterwards.
  const Vector3 place = CameraManager::Instance->Camera->WorldToScreen(WorldToScreenTransform->GetPosition());
  FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(text, place, RootTransform, Template);
}

DESCRIBE(SpawnCustomFloatingTextsController, FIELDS(TextList), OPERATIONS(Spawn))

void SpawnCustomFloatingTextsController::Spawn() {
  if (TextList.empty()) return Log(LogLevel::Error, "SpawnCustomFloatingTextsController has no texts", this);
  // Texts are drawn from a copy of the list that is refilled when it runs out, so three texts all
  // appear within the first three calls before one returns. A change to TextList shows after the
  // next refill.
  if (_textsLeft.empty()) {
    _textsLeft = TextList;
    ListUtilityZid::Shuffle(_textsLeft);
  }
  FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(ListUtilityZid::RemoveAtRandomIndexAndReturn(_textsLeft));
}
