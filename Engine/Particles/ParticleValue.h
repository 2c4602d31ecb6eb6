#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Types/Values.h"

namespace engine {

enum class ParticleValueMode { Constant, TwoConstants, Curve, TwoCurves };

// A number that may differ from particle to particle and change over time. In content:
//
//   2                              always
//   [1, 3]                         between the two, by chance
//   [[0, 0], [0.2, 1], [1, 0]]     a curve over 0 to 1; `{ ease: [0, 1, 1, 0] }` is one too
//   { from: ..., to: ... }         between two curves
class ParticleValue {
 public:
  ParticleValueMode Mode = ParticleValueMode::Constant;
  float ConstantMin = 0;
  float Constant = 0;  // the greater one of two constants
  Curve CurveMin;
  Curve CurveMax;        // the one of a single curve
  float Multiplier = 1;  // of curves

  ParticleValue(float constant = 0) : Constant(constant) {}
  ParticleValue(float min, float max) : Mode(ParticleValueMode::TwoConstants), ConstantMin(min), Constant(max) {}

  // Chance 0 is the lower one of two values, 1 the other.
  float Evaluate(float time = 0, float chance = 1) const {
    return Mode == ParticleValueMode::Constant ? Constant : EvaluateFurther(time, chance);
  }
  float GetHighest() const;  // of all that it can be, as far as curves keep below their highest key
  // Its constant, or what its curves are multiplied by.
  float GetMultiplier() const { return IsCurve() ? Multiplier : Constant; }
  void SetMultiplier(float multiplier);  // two constants keep their proportion
  ParticleValue Times(float factor) const;
  bool IsCurve() const { return Mode >= ParticleValueMode::Curve; }
  bool IsAlways(float value) const { return Mode == ParticleValueMode::Constant && Constant == value; }

 private:
  float EvaluateFurther(float time, float chance) const;
};
ENGINE_PLAIN_VALUE(ParticleValue)

enum class ParticleColorMode { Color, TwoColors, Gradient };

// A colour by the same rules: `"#ff8800"`, two of them in a list, or `{ gradient: ... }` over 0 to 1.
class ParticleColor {
 public:
  ParticleColorMode Mode = ParticleColorMode::Color;
  engine::Color ColorMin = engine::Color::White;
  engine::Color Color = engine::Color::White;  // the other one of two colours
  engine::Gradient Gradient;

  ParticleColor() = default;
  ParticleColor(const engine::Color& color) : Color(color) {}

  engine::Color Evaluate(float time, float chance) const;
};
ENGINE_PLAIN_VALUE(ParticleColor)

}  // namespace engine
