#pragma once

namespace engine {

// What the player sees, in pixels; (0, 0) is the bottom left. Without a window it is as large as the pack says.
struct Screen {
  static inline int Width = 720;
  static inline int Height = 1280;
};

}  // namespace engine
