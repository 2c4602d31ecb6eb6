#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Vector.h"

namespace engine {

// What one finger did, written down so that it can be done again. In a file, a line each: `TIME down|move|up X Y`.
struct Touch {
  enum class Kind { Down, Move, Up };
  static constexpr int kFramesPerSecond = 60;  // of every run without a window

  double Time = 0;  // seconds since the start; the first frame that ends after it sees the touch
  Kind What = Kind::Down;
  Vector2 Place;  // fractions of the screen, from the bottom left

  void Send() const;
};

std::vector<Touch> ReadTouches(const std::string& path);  // throws std::invalid_argument, which names the line
bool WriteTouches(const std::string& path, const std::vector<Touch>& touches);

}  // namespace engine
