#pragma once

#include "Engine/Math/Color.h"

// A palette holds two shades of each, in this order.
enum class ColorTypeEnum { Blue, Green, Yellow, Orange, Red, Purple };

// What a pickup hands to a brush.
struct RarazIrePaint {
  engine::Color Color = engine::Color::White;
  ColorTypeEnum Type = ColorTypeEnum::Blue;
};
