/*
 * Turns a factor, usually from 0 to 1, into a text size, scale or the like, and animates the size
 * of letters. A NormalizedController sends the factor through its curve, maps it onto GetRange and
 * hands the result to Apply. The text classes at the end work by themselves, on a label's font
 * size or on the corners of its characters.
 */
#include "ZidFramework/Meta/NormalizedControllers.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(NormalizedController, FIELDS(Curve, SetValueOnEnable, ValueOnEnable),
         OPERATIONS(UpdateValueByNormalizedFactor))

void NormalizedController::UpdateValueByNormalizedFactor(float t) {
  const Vector2 range = GetRange();
  // Unclamped, so a curve may overshoot: 1.2 on a range from 1 to 3 gives 3.4.
  Apply(LerpUnclamped(range.x, range.y, Curve.Evaluate(t)));
}
void NormalizedController::OnEnabled() {
  if (SetValueOnEnable) UpdateValueByNormalizedFactor(ValueOnEnable);
}

DESCRIBE(RichTextTextSizeNormalizedController, FIELDS(Text, TextSizeRange))

void RichTextTextSizeNormalizedController::OnReset() {
  if (!Text) Text = FindInChildren<Label>();
}

DESCRIBE(ScaleNormalizedController, FIELDS(Transform, ValueRange))

void ScaleNormalizedController::OnReset() {
  if (!Transform) Transform = &GetTransform();
}

DESCRIBE(CanvasGroupNormalizedController, FIELDS(CanvasGroup, ValueRange))

void CanvasGroupNormalizedController::OnReset() { FillOwn(*this, CanvasGroup); }

// ---------------------------------------------------------------------------------------------------------- text sizes

DESCRIBE(ScaleRichTextTextFontSize, FIELDS(Text, FontSizeFactor, InitialFontSize), OPERATIONS(Scale))

void ScaleRichTextTextFontSize::OnEnabled() { InitialFontSize = Text->FontSize; }
// Starts from the size noted in OnEnabled, so repeated calls don't add up: 20 * 1.5 * 2 is 60 each
// time.
void ScaleRichTextTextFontSize::Scale(float s) { Text->FontSize = InitialFontSize * s * FontSizeFactor; }

DESCRIBE(TextAnimationIncrease, FIELDS(TextComponent, BaseSize, Amplitude, Frequency, WaveSize))

void TextAnimationIncrease::OnFrame() {
  // The corners are scaled in place below, so each frame needs a new layout, or the factors would
  // multiply.
  TextComponent->LayOutAfresh();
  double phase = Time::Real() * Frequency;
  for (Label::Character& character : TextComponent->GetCharacters()) {
    const float factor = static_cast<float>(std::cos(phase)) * Amplitude + BaseSize;
    // Moves on before the check, so invisible characters take up their share of the wave too.
    phase += WaveSize;
    if (!character.IsVisible) continue;
    Vector3 middle;
    for (const Vector3& corner : character.Corners) middle += corner / 4;
    for (Vector3& corner : character.Corners) corner = middle + (corner - middle) * factor;
  }
}
