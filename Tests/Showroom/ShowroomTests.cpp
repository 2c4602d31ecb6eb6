// Plays every scene of the showroom and compares what is seen with the picture beside it. After a change that is meant
// to be seen: SHOWROOM_PICTURES=new build/ShowroomTests, and look at what git says has changed.

#include <cstdlib>
#include <filesystem>

#include "Engine/Content/Pack.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Slicing.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Rendering/Painted.h"

using namespace engine;

namespace {

const std::string kPack = "Tests/Packs/Showroom";

class ShowroomTest : public Painted, public testing::WithParamInterface<const char*> {
 protected:
  // The ASSERT leaves just this method, as gtest's do; the test that called it runs on.
  void Enter(const std::string& scene) {
    Pack::Get().Open(kPack);
    LoadScene(scene);
    Frames(1);
    ASSERT_EQ(GetActiveScene()->Name, scene);
  }
  ~ShowroomTest() override {
    // Emptied first, while the pack that the scene came from is still open.
    World::Get().Reset();
    Pack::Get().Close();
  }
  void ExpectPicture(const std::string& name) {
    const std::string known = kPack + "/Pictures/" + name + ".png";
    // With the variable set, the picture is written as the new standard and nothing is compared.
    if (std::getenv("SHOWROOM_PICTURES")) {
      std::filesystem::create_directories(kPack + "/Pictures");
      ASSERT_TRUE(WritePicture(known));
      return;
    }
    const Ref<Texture> seen = TakePicture();
    const Ref<Texture> expected = Texture::Load(known);
    // Must hold before the loops, which index both pictures with the same numbers.
    ASSERT_EQ(seen->GetPixels().size(), expected->GetPixels().size());
    // Graphics cards differ at edges: fields of 20 by 20 pixels must agree in the mean.
    for (int y = 0; y < 320; y += 20) {
      for (int x = 0; x < 180; x += 20) {
        Color difference{0, 0, 0, 0};
        // Walks the 400 pixels of a field and sums signed differences, each weighted 1/400, so an
        // edge that shifts slightly mostly cancels out. The 180 by 320 picture has 9 by 16 such
        // fields.
        for (int i = 0; i < 400; ++i) {
          // For the field at x 20, y 40, i = 45 is row 42, column 25: pixel 42 * 180 + 25 = 7585.
          const std::size_t pixel = static_cast<std::size_t>((y + i / 20) * 180 + x + i % 20);
          difference =
              difference + (Color(seen->GetPixels()[pixel]) - Color(expected->GetPixels()[pixel])) * (1 / 400.0f);
        }
        EXPECT_TRUE(IsNear(difference, Color(0, 0, 0), 0.06f))
            << "around " << x << ", " << y << " from the bottom left";
      }
    }
  }
};

// The parameter names both the scene and its picture. The run must also stay free of errors and
// warnings.
TEST_P(ShowroomTest, LooksAsItDid) {
  Enter(GetParam());
  Seconds(2.5);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 0);
  EXPECT_EQ(Logged.Count(LogLevel::Warning), 0);
  ExpectPicture(GetParam());
}
// Melon is not listed, because its picture is taken after a cut, in a test of its own.
INSTANTIATE_TEST_SUITE_P(Scenes, ShowroomTest,
                         testing::Values("Stacks", "Ragdolls", "Crowd", "Shapes", "Lines", "Pictures", "Faces", "Paint",
                                         "Lights", "Sparks", "Figures", "Humans", "Texts", "Widgets", "Plane"));

TEST_F(ShowroomTest, TheMelonFallsApart) {
  Enter("Melon");
  const Ref<SceneObject> melon = FindObject("Melon");
  SliceResult result;
  // Cuts through the melon's position with a tilted plane. The result comes by callback and is
  // read on the next line, so it must have arrived by the time Slice returns.
  melon->Find<Sliceable>()->Slice(Plane(Vector3(1, 0.15f, 0.3f).Normalized(), melon->GetTransform().GetPosition()),
                                  [&](const SliceResult& done) { result = done; });
  ASSERT_TRUE(result.IsSliced);
  // Lets physics move the halves; a second later they must be more than 0.1 apart.
  for (const Ref<SceneObject>& piece : {result.Positive, result.Negative})
    piece->Find<Rigidbody>()->IsKinematic = false;
  Seconds(1);
  EXPECT_GT(Distance(result.Positive->GetTransform().GetPosition(), result.Negative->GetTransform().GetPosition()),
            0.1f);
  ExpectPicture("Melon");
}

}  // namespace
