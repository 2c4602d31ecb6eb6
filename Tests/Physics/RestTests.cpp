#include "Engine/Physics/Physics.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

struct RestTest : Play {
  static constexpr const char* kFloor =
      "Floor: { at: [0, -0.5, 0], components: { BoxCollider: { Size: [40, 1, 40] } } }\n";
};

TEST_F(RestTest, AStackOfBoxesRestsFlatAndSleeps) {
  std::string content = kFloor;
  for (int i = 0; i < 10; ++i)
    content += Join("Box", i, ": { at: [0, ", 0.5 + i, ", 0], components: { Rigidbody: {}, BoxCollider: {} } }\n");
  Open(content);
  Seconds(5);
  for (int i = 0; i < 10; ++i) {
    const Ref<SceneObject> box = FindObject(Join("Box", i));
    EXPECT_TRUE(box->Find<Rigidbody>()->IsSleeping()) << i;
    EXPECT_NEAR(box->GetTransform().GetPosition().y, 0.5 + i, 0.02) << i;
    EXPECT_GT(box->GetTransform().GetUp().y, 0.9999) << i;
  }
}

}  // namespace
