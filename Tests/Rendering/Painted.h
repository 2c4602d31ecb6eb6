#pragma once

// What tests of pictures play with: the frame as a player would see it, and colours at points of it.

#include <algorithm>

#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Rendering/Texture.h"
#include "Tests/Play.h"

class Painted : public Play {
 protected:
  Painted() {
    engine::Screen::Width = 180;
    engine::Screen::Height = 320;
  }
  ~Painted() override {
    engine::Screen::Width = 720;
    engine::Screen::Height = 1280;
  }

  // The picture stays in the temporary folder, to be looked at.
  engine::Ref<engine::Texture> TakePicture() {
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string name = std::string(test.test_suite_name()) + "." + test.name() + ".png";
    std::replace(name.begin(), name.end(), '/', '-');
    const std::string path = testing::TempDir() + name;
    EXPECT_TRUE(engine::WritePicture(path));
    engine::Ref<engine::Texture> picture = engine::Texture::Load(path);
    picture->Wrap = engine::TextureWrap::Clamp;
    return picture;
  }
};

inline bool IsNear(const engine::Color& a, const engine::Color& b, float distance = 0.02f) {
  return std::abs(a.r - b.r) <= distance && std::abs(a.g - b.g) <= distance && std::abs(a.b - b.b) <= distance;
}
