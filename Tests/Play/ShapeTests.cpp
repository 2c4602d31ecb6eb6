/*
 * Checks the small helpers that levels are built from: picking under the pointer, finding owners
 * of colliders, handing over a single instance, gliding a value, placing interface elements over
 * world points, reading text grids and rewarding videos. Tests of the scene open a few lines of
 * content and then run frames by hand, because input, routines and destruction take effect as
 * frames pass.
 */
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Play/Motions.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

namespace {

// Seen from the eye at z = -10, Near stands in front of Far. Near has its colliders on two
// children and the body on their parent, so a hit must be traced upwards to its owner.
constexpr const char* kTwoFigures = R"(
Eye: { at: [0, 0, -10], components: { Camera: {} } }
Near:
  components: { Rigidbody: { IsKinematic: true } }
  children:
    Head: { components: { BoxCollider: {} } }
    Foot: { at: [0, -1, 0], components: { BoxCollider: {} } }
Far: { at: [0, 0, 3], components: { Rigidbody: { IsKinematic: true }, BoxCollider: {} } }
)";

TEST_F(Play, ThePointerFindsWhoAndWhatIsUnderIt) {
  Open(kTwoFigures);
  // The middle of a 720 x 1280 screen, where the line of sight runs along the z axis through Head.
  Input::Down(0, 360, 640);
  Frames(1);
  EXPECT_EQ(PrimaryPointer::Pick<Rigidbody>()->GetObject().Name, "Near");
  EXPECT_NEAR(PrimaryPointer::GetPointOn({Vector3::Back, {0, 0, 4}})->z, 4, 1e-4f);
  // This plane lies behind the eye, so the line of sight has no point on it.
  EXPECT_FALSE(PrimaryPointer::GetPointOn({Vector3::Back, {0, 0, -20}}));
  Input::Move(0, 0, 0);
  Frames(1);
  EXPECT_FALSE(PrimaryPointer::Pick<Rigidbody>());
}

TEST_F(Play, OverlapsGiveEachOwnerOnceAndTheNearestLives) {
  Open(kTwoFigures);
  // The sphere touches three colliders, but Head and Foot share one body, which leaves two owners.
  const auto figures = OwnersOf<Rigidbody>(Physics::OverlapSphere(Vector3::Zero, 5));
  EXPECT_EQ(figures.size(), 2u);
  EXPECT_EQ(NearestOf(figures, {0, 0, 1})->GetObject().Name, "Near");
  // The list still holds the dead reference, which NearestOf has to pass over. Far is 2 away from
  // the point, inside a reach of 2.1 and outside 1.9.
  DestroyNow(FindObject("Near"));
  EXPECT_EQ(NearestOf(figures, {0, 0, 1}, 2.1f)->GetObject().Name, "Far");
  EXPECT_FALSE(NearestOf(figures, {0, 0, 1}, 1.9f));
}

TEST_F(Play, TheFirstInstanceStaysUnlessItIsOnItsWayOut) {
  Singleton<Camera> instance;
  const auto make = [] { return NewObject("Eye")->Add<Camera>(); };
  const Ref<Camera> first = make(), second = make(), third = make();
  EXPECT_TRUE(BecomeInstance(instance, first.Get()));
  EXPECT_FALSE(BecomeInstance(instance, second.Get()));
  // Being inactive is enough to lose the place, so the third takes over although the first still
  // exists.
  first->GetObject().SetActive(false);
  EXPECT_TRUE(BecomeInstance(instance, third.Get()));
  Frames(1);
  EXPECT_FALSE(second);
  EXPECT_EQ(instance.Get(), third.Get());
}

TEST_F(Play, AGlideEndsExactly) {
  // The curve reaches only 0.5, so quarter steps from 10 to 18 give 11, 12 and 13. The last step
  // sets the target 18 itself, not the 14 that the curve would give.
  const struct {
    float seconds;
    GlideStart start;
    std::vector<float> values;
  } cases[] = {{1, GlideStart::Now, {10, 11, 12, 13, 18}},
               {1, GlideStart::NextFrame, {11, 12, 13, 18}},
               {0, GlideStart::Now, {18}}};
  Open("Host: {}");
  for (const auto& [seconds, start, expected] : cases) {
    std::vector<float> values;
    const auto set = [&](float value) { values.push_back(value); };
    FindObject("Host")->GetTransform().StartRoutine(Glide(seconds, Curve::Linear(0, 0, 1, 0.5f), 10, 18.f, set, start));
    Frames(6, 0.25f);
    EXPECT_EQ(values, expected);
  }
}

TEST_F(Play, AnElementLiesOverItsPointOnAnyCanvas) {
  Open(R"(
Eye: { at: [0, 0, -10], components: { Camera: {} } }
Flat: { components: { Canvas: {} }, children: { A: { components: { Rectangle: {} } } } }
Deep: { components: { Canvas: { Mode: Camera, PlaneDistance: 3 } }, children: { B: { components: { Rectangle: {} } } } }
)");
  Frames(1);
  Transform &flat = FindObject("A")->GetTransform(), &deep = FindObject("B")->GetTransform();
  const Vector3 point(1, 2, 0);
  const Vector2 seen(Camera::GetMain()->WorldToScreen(point));
  EXPECT_TRUE(PlaceOver(flat, point) && PlaceOver(deep, point));
  // A refused point must leave the element where it was, as its position is compared below.
  EXPECT_FALSE(PlaceOver(flat, {0, 0, -20}));
  Frames(1);
  EXPECT_LT(Distance(Vector2(flat.GetPosition()), seen), 0.1f);
  // An element on the camera's canvas has a world position, so it is projected before the
  // comparison; the flat one is in pixels already.
  EXPECT_LT(Distance(Vector2(Camera::GetMain()->WorldToScreen(deep.GetPosition())), seen), 0.1f);
}

TEST(TextGrid, CellsKeepTheirPlacesWhateverTheLineEnds) {
  // The second text adds a byte order mark, spaces, carriage returns and a last line end. The
  // empty middle line still counts as a row, while the last line end adds none.
  for (const char* text : {"_;;E;_\n\n0C1", "\xEF\xBB\xBF_;; E ;_\r\n\r\n0C1\r\n"}) {
    const TextGrid grid(text);
    EXPECT_EQ(grid.GetRowCount(), 3);
    EXPECT_EQ(grid.At(0, 0), "_");
    EXPECT_EQ(grid.At(2, 0), "0C1");
    EXPECT_EQ(grid.At(2, 1), "");
    EXPECT_EQ(grid.At(0, 2), "E");
    // Three rows share a width of 6, so the middle of row 0 is at -2; column 2 of 4 starts at 2 *
    // 40 / 4 = 20.
    EXPECT_TRUE(IsNear(TrackPosition(0, 2, grid.GetRowCount(), grid.GetColumnCount(), 6, 40), {-2, 0, 20}));
  }
  EXPECT_EQ(TextGrid("", "").GetRowCount(), 0);
}

TEST(TextGrid, SlipsReadAsNothing) {
  for (const char* slip : {"", "7x", "+-1", "99999999999"}) EXPECT_FALSE(ParseInt(slip)) << slip;
  EXPECT_EQ(ParseInt(" +7\r"), 7);
  EXPECT_FALSE(ParseFloat("nan"));
  EXPECT_EQ(ParseIntPair("0C12", 'C'), Vector2Int(0, 12));
  EXPECT_FALSE(ParseIntPair("3C", 'C'));
  EXPECT_EQ(FindPaired(std::vector{'a', 'b'}, std::vector{5}, 'a'), 5);
  // The key is found at index 1, but the shorter list of values ends before it.
  EXPECT_FALSE(FindPaired(std::vector{'a', 'b'}, std::vector{5}, 'b'));
  EXPECT_EQ(CharacterAt("Bug", 0), 'B');
  EXPECT_EQ(CharacterAt("Bug", 13), 0);
}

TEST_F(Play, OnlyAWatchedVideoRewards) {
  Open("Nothing: {}");
  int rewards = 0;
  for (const char* code : {"0", "1"}) {
    ChannelSdk::Instance->Answers->RewardCode = code;
    ChannelAds::WatchVideo([&] { ++rewards; });
    Seconds(3);
    EXPECT_EQ(rewards, code[0] - '0');
  }
}

}  // namespace
