#include "ZidFramework/Meta/NormalizedControllers.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using engine::Vector2;
using engine::Vector3;

void NormalizedController::UpdateValueByNormalizedFactor(float t) {
  const Vector2 range = GetRange();
  Apply(engine::LerpUnclamped(range.x, range.y, Curve.Evaluate(t)));
}
void NormalizedController::OnEnabled() {
  if (SetValueOnEnable) UpdateValueByNormalizedFactor(ValueOnEnable);
}
DESCRIBE(NormalizedController, FIELDS(Curve, SetValueOnEnable, ValueOnEnable),
         OPERATIONS(UpdateValueByNormalizedFactor))

void RichTextTextSizeNormalizedController::OnReset() {
  if (!Text) Text = FindInChildren<engine::Label>();
}
DESCRIBE(RichTextTextSizeNormalizedController, FIELDS(Text, TextSizeRange))

void ScaleNormalizedController::OnReset() {
  if (!Transform) Transform = &GetTransform();
}
DESCRIBE(ScaleNormalizedController, FIELDS(Transform, ValueRange))

void CanvasGroupNormalizedController::OnReset() { FillOwn(*this, CanvasGroup); }
DESCRIBE(CanvasGroupNormalizedController, FIELDS(CanvasGroup, ValueRange))

// ---------------------------------------------------------------------------------------------------------- text sizes

void ScaleRichTextTextFontSize::OnEnabled() { InitialFontSize = Text->FontSize; }
void ScaleRichTextTextFontSize::Scale(float s) { Text->FontSize = InitialFontSize * s * FontSizeFactor; }
DESCRIBE(ScaleRichTextTextFontSize, FIELDS(Text, FontSizeFactor, InitialFontSize), OPERATIONS(Scale))

void TextAnimationIncrease::OnFrame() {
  TextComponent->LayOutAfresh();
  double phase = engine::Time::Real() * Frequency;
  for (engine::Label::Character& character : TextComponent->GetCharacters()) {
    const float factor = static_cast<float>(std::cos(phase)) * Amplitude + BaseSize;
    phase += WaveSize;
    if (!character.IsVisible) continue;
    Vector3 middle;
    for (const Vector3& corner : character.Corners) middle += corner / 4;
    for (Vector3& corner : character.Corners) corner = middle + (corner - middle) * factor;
  }
}
DESCRIBE(TextAnimationIncrease, FIELDS(TextComponent, BaseSize, Amplitude, Frequency, WaveSize))
