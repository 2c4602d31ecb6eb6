/*
 * Turns a particle setting into one number or colour, given a time and a chance that the caller
 * supplies. Evaluating goes by the mode, which picks the stored values that count. The readers at
 * the end choose that mode from the form of the content node: text, a list of two, or named
 * children.
 */
#include "Engine/Particles/ParticleValue.h"

#include <algorithm>

#include "Engine/Content/ContentNode.h"

namespace engine {

float ParticleValue::EvaluateFurther(float time, float chance) const {
  switch (Mode) {
    case ParticleValueMode::TwoConstants:
      return Lerp(ConstantMin, Constant, chance);
    case ParticleValueMode::Curve:
      return CurveMax.Evaluate(time) * Multiplier;
    case ParticleValueMode::TwoCurves:
      return Lerp(CurveMin.Evaluate(time), CurveMax.Evaluate(time), chance) * Multiplier;
    default:
      return Constant;
  }
}

// For curves the search starts at 0, so keys that all lie below 0 give 0.
float ParticleValue::GetHighest() const {
  if (!IsCurve()) return Mode == ParticleValueMode::Constant ? Constant : std::max(ConstantMin, Constant);
  float highest = 0;
  for (const CurveKey& key : CurveMin.GetKeys()) highest = std::max(highest, key.Value);
  for (const CurveKey& key : CurveMax.GetKeys()) highest = std::max(highest, key.Value);
  return highest * Multiplier;
}

void ParticleValue::SetMultiplier(float multiplier) {
  if (IsCurve()) {
    Multiplier = multiplier;
  } else {
    // 1 and 3 set to 6 become 2 and 6. This needs the old Constant, so it comes first; a Constant
    // of 0 has no proportion to keep, and the lower value stays.
    if (Constant != 0) ConstantMin *= multiplier / Constant;
    Constant = multiplier;
  }
}

ParticleValue ParticleValue::Times(float factor) const {
  ParticleValue scaled = *this;
  scaled.ConstantMin *= factor;
  scaled.Constant *= factor;
  scaled.Multiplier *= factor;
  return scaled;
}

Color ParticleColor::Evaluate(float time, float chance) const {
  switch (Mode) {
    case ParticleColorMode::TwoColors:
      return Lerp(ColorMin, Color, chance);
    case ParticleColorMode::Gradient:
      return Gradient.Evaluate(time);
    default:
      return Color;
  }
}

// Both `[1, 3]` and `[[0, 0], [1, 1]]` have two items. Only the first begins with text and gives
// two constants; the other goes on to the curve reader.
template <>
void PlainValue<ParticleValue>::Read(ParticleValue& value, const ContentNode& node, ContentReader& reader) {
  value = {};
  const ContentNode* from = node.Find("from");
  const ContentNode* to = node.Find("to");
  if (node.IsText()) {
    value = node.ToFloat();
  } else if (node.IsList() && node.Items.size() == 2 && node.Items[0].IsText()) {
    value = {node.Items[0].ToFloat(), node.Items[1].ToFloat()};
  } else if (from && to) {
    value.Mode = ParticleValueMode::TwoCurves;
    Value<Curve>::Read(value.CurveMin, *from, reader);
    Value<Curve>::Read(value.CurveMax, *to, reader);
  } else {
    value.Mode = ParticleValueMode::Curve;
    Value<Curve>::Read(value.CurveMax, node, reader);
  }
}

// Here a list of two is two colours, whatever its items are.
template <>
void PlainValue<ParticleColor>::Read(ParticleColor& value, const ContentNode& node, ContentReader& reader) {
  value = {};
  if (const ContentNode* gradient = node.Find("gradient")) {
    value.Mode = ParticleColorMode::Gradient;
    Value<Gradient>::Read(value.Gradient, *gradient, reader);
  } else if (node.IsList() && node.Items.size() == 2) {
    value.Mode = ParticleColorMode::TwoColors;
    Value<Color>::Read(value.ColorMin, node.Items[0], reader);
    Value<Color>::Read(value.Color, node.Items[1], reader);
  } else {
    Value<Color>::Read(value.Color, node, reader);
  }
}

}  // namespace engine
