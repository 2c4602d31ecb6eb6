#include "Engine/Interface/Label.h"
#include "Tests/Meta/MetaGame.h"

namespace {

// Each family has a scene in which it works by itself, without a complaint.
TEST_F(MetaGame, EveryFamilyAtWork) {
  const int count = engine::CountScenes();
  EXPECT_GT(count, 5);
  for (int scene = 0; scene < count; ++scene) {
    engine::LoadScene(scene);
    Seconds(3);
    EXPECT_EQ(TakeFaults(), "") << engine::GetActiveScene()->Name;
  }
}

}  // namespace
