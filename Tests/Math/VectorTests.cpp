/*
 * Pins down what the vector helpers give in ordinary and in degenerate cases, such as zero
 * vectors, opposite directions and steps longer than the way. Results that must be met exactly are
 * compared with EXPECT_EQ, the others with Near or a margin. No test depends on another.
 */
#include <map>

#include "Engine/Math/Vector.h"
#include "Tests/Math/Near.h"

using namespace engine;

TEST(Vector, NormalisingTheVeryShortGivesZero) {
  EXPECT_EQ(Vector3(0, 3, 4).Normalized(), Vector3(0, 0.6f, 0.8f));
  EXPECT_EQ(Vector3(0.000009f, 0, 0).Normalized(), Vector3::Zero);
  EXPECT_EQ(Vector2(0.00002f, 0).Normalized(), Vector2::Right);
}

TEST(Vector, EqualityIsExactAndNearnessIsNot) {
  // 5e-6 is more than the spacing of floats at 3, so the two really differ, yet IsNear lets it
  // pass; 1e-4 is too much.
  const Vector3 a{1, 2, 3}, b{1, 2, 3.000005f};
  EXPECT_NE(a, b);
  EXPECT_TRUE(IsNear(a, b));
  EXPECT_FALSE(IsNear(a, {1, 2, 3.0001f}));
}

TEST(Vector, AnglesKnowTheirSide) {
  struct {
    Vector3 from, to, axis;
    float wanted;
  } cases[] = {{Vector3::Forward, Vector3::Right, Vector3::Up, 90},  // as a positive turn about y
               {Vector3::Right, Vector3::Forward, Vector3::Up, -90},
               {Vector3::Forward, Vector3::Down, Vector3::Right, 90},  // as a positive turn about x
               {Vector3::Right, Vector3::Left, Vector3::Up, 180},
               {Vector3::Right, Vector3::Zero, Vector3::Up, 0}};
  for (const auto& c : cases) EXPECT_NEAR(SignedAngle(c.from, c.to, c.axis), c.wanted, 1e-4);
  EXPECT_NEAR(SignedAngle(Vector2::Right, Vector2::Up), 90, 1e-4);
  EXPECT_NEAR(SignedAngle(Vector2::Up, {5, 5}), -45, 1e-4);
  // The cosine of so small an angle rounds to 1 in a float, so an arc cosine of it would give 0.
  EXPECT_NEAR(Angle(Vector3{1000, 0, 0}, {1000, 0.1f, 0}), 0.0057296f, 1e-6);
}

TEST(Vector, ProjectsAndReflects) {
  // The second vector need not have unit length: 8 / 4 times (0, 2, 0) is (0, 4, 0).
  EXPECT_EQ(Project(Vector3{3, 4, 5}, {0, 2, 0}), Vector3(0, 4, 0));
  EXPECT_EQ(Project(Vector3{3, 4, 5}, Vector3::Zero), Vector3::Zero);
  EXPECT_EQ(ProjectOnPlane({3, 4, 5}, {0, 2, 0}), Vector3(3, 0, 5));
  EXPECT_EQ(Reflect(Vector3{1, -1, 0}, Vector3::Up), Vector3(1, 1, 0));
}

TEST(Vector, MovesAndClamps) {
  EXPECT_TRUE(Near(MoveTowards(Vector3::Zero, {0, 3, 4}, 2.5f), {0, 1.5f, 2}));
  EXPECT_EQ(MoveTowards(Vector3::Zero, {0, 3, 4}, 6), Vector3(0, 3, 4));
  EXPECT_EQ(MoveTowards(Vector3::One, Vector3::One, -1), Vector3::One);
  EXPECT_TRUE(Near(ClampLength(Vector3{0, 6, 8}, 5), {0, 3, 4}));
  EXPECT_EQ(ClampLength(Vector3{0, 3, 4}, 6), Vector3(0, 3, 4));
  EXPECT_EQ(Clamp(Vector2{-3, 5}, {0, 0}, {4, 4}), Vector2(0, 4));
  EXPECT_EQ(Lerp(Vector3::Zero, {0.7f, 0, 0}, 3), Vector3(0.7f, 0, 0));
}

TEST(Vector, TurnsAlongTheGreatCircle) {
  const float half = std::sqrt(0.5f);
  // Direction and length are blended apart: 45 degrees round, and halfway from 1 to 3 is 2.
  EXPECT_TRUE(Near(Slerp(Vector3{1, 0, 0}, {0, 0, 3}, 0.5f), {2 * half, 0, 2 * half}));
  EXPECT_NEAR(Slerp(Vector3::Right, Vector3::Left, 0.5f).Length(), 1, 1e-5);  // opposite: any side will do
  EXPECT_EQ(Slerp(Vector3::Zero, {0, 0, 4}, 0.5f), Vector3(0, 0, 2));

  EXPECT_TRUE(Near(RotateTowards(Vector3::Right, Vector3::Forward, Pi / 4), {half, 0, half}));
  // Angles are in radians: 2 is more than the quarter turn of about 1.57, so it ends exactly on
  // the goal.
  EXPECT_EQ(RotateTowards(Vector3::Right, Vector3::Forward, 2), Vector3::Forward);
  EXPECT_TRUE(Near(RotateTowards(Vector3::Right, {0, 0, 5}, 2), Vector3::Forward));  // keeps its length
  EXPECT_TRUE(Near(RotateTowards(Vector3::Right, {0, 0, 5}, 2, 3), {0, 0, 4}));
}

TEST(Vector, CellsAreKeys) {
  // The map needs an ordering that tells (1, 2) from (2, 1).
  std::map<Vector2Int, int> cells{{{1, 2}, 3}, {{2, 1}, 4}};
  EXPECT_EQ(cells.at(Vector2Int{2, 2} - Vector2Int{1, 0}), 3);
}
