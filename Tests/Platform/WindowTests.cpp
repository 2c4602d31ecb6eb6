/*
 * Checks that a 720 x 1280 screen is centred in windows of other shapes.
 */
#include <gtest/gtest.h>

#include "Engine/Platform/Window.h"

using namespace engine;

TEST(WindowTest, TheScreenKeepsItsShapeInTheMiddle) {
  // For 1920 x 1080, 720 * 1080 / 1280 is 607.5, rounded to 608, which leaves 656 at either side.
  const std::pair<Vector2, Rect> cases[] = {{{360, 640}, {0, 0, 360, 640}},
                                            {{1920, 1080}, {656, 0, 608, 1080}},
                                            {{270, 900}, {0, 210, 270, 480}},
                                            {{1, 1}, {0, 0, 1, 1}}};
  for (const auto& [window, expected] : cases) {
    const Rect screen = Window::FitScreen({720, 1280}, window);
    EXPECT_TRUE(screen.Min() == expected.Min() && screen.Size() == expected.Size()) << window.x << " x " << window.y;
  }
}
