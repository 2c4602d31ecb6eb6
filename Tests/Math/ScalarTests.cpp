/*
 * Holds the scalar helpers to exact results where floats allow it and to narrow margins elsewhere.
 * The tests share nothing and can run in any order. What SmoothDamp remembers between steps is the
 * velocity that its caller hands in and gets back changed.
 */
#include <gtest/gtest.h>

#include "Engine/Math/Scalar.h"

using namespace engine;

TEST(Scalar, InterpolationClampsItsFactorAndMeetsItsEndsExactly) {
  EXPECT_EQ(Lerp(0.1f, 0.7f, 1), 0.7f);
  EXPECT_EQ(Lerp(2, 4, 1.5f), 4);
  EXPECT_EQ(Lerp(2, 4, -1), 2);
  EXPECT_EQ(LerpUnclamped(2, 4, 1.5f), 5);
  EXPECT_EQ(SmoothStep(10, 20, 0.25f), 11.5625f);
  // (3 - 2) / (6 - 2) gives 0.25, and a falling range works alike: (5 - 6) / (2 - 6). Values
  // outside stop at 0 or 1, and a range of no length gives 0 instead of a division by zero.
  struct {
    float from, to, value, wanted;
  } cases[] = {{2, 6, 3, 0.25f}, {6, 2, 5, 0.25f}, {2, 6, 9, 1}, {2, 6, 1, 0}, {3, 3, 3, 0}, {3, 3, 9, 0}};
  for (const auto& c : cases) EXPECT_EQ(InverseLerp(c.from, c.to, c.value), c.wanted) << c.from << " " << c.value;
}

TEST(Scalar, RoundsHalvesToEvenAndGivesZeroAPositiveSign) {
  const std::pair<float, int> cases[] = {{0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {-0.5f, 0}, {-1.5f, -2}, {2.6f, 3}};
  for (const auto& [value, wanted] : cases) EXPECT_EQ(RoundToInt(value), wanted) << value;
  EXPECT_EQ(FloorToInt(-1.2f), -2);
  EXPECT_EQ(CeilToInt(-1.2f), -1);
  EXPECT_EQ(Sign(0), 1);
  EXPECT_EQ(Sign(-0.1f), -1);
  // Were -1 made unsigned to match the limit, it would be huge and come out as 5.
  EXPECT_EQ(Clamp(-1, 0, std::size_t{5}), 0);  // an index stays signed
}

TEST(Scalar, WrapsAndTakesTheShorterWayRound) {
  EXPECT_EQ(Repeat(7.5f, 3), 1.5f);
  EXPECT_EQ(Repeat(-1, 360), 359);
  EXPECT_EQ(Repeat(-1e-9f, 1), 0);  // never the length itself
  EXPECT_EQ(PingPong(2.5f, 2), 1.5f);
  EXPECT_EQ(PingPong(-0.5f, 2), 0.5f);
  EXPECT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_EQ(DeltaAngle(10, 350), -20);
  EXPECT_EQ(DeltaAngle(0, -180), 180);
  // The way is 20 degrees, and three quarters of it lead to 365: the result is not wrapped back
  // below 360.
  EXPECT_EQ(LerpAngle(350, 10, 0.75f), 365);
  EXPECT_EQ(MoveTowardsAngle(350, 10, 5), 355);
  EXPECT_EQ(MoveTowardsAngle(350, 10, 50), 10);
}

TEST(Scalar, MoveTowardsNeverPassesItsGoal) {
  EXPECT_EQ(MoveTowards(1, 5, 3), 4);
  EXPECT_EQ(MoveTowards(5, 1, 3), 2);
  EXPECT_EQ(MoveTowards(1, 1.1f, 3), 1.1f);
  EXPECT_EQ(MoveTowards(1, 5, -3), -2);
}

TEST(Scalar, ApproximatelyGrowsWithTheNumbers) {
  EXPECT_TRUE(Approximately(0.1f + 0.2f - 0.3f, 0));
  // At 1e7 neighbouring floats lie 1 apart, so a fixed small tolerance would fail here.
  EXPECT_TRUE(Approximately(1e7f, 1e7f + 1));
  EXPECT_FALSE(Approximately(1, 1.00001f));
}

TEST(Scalar, SmoothDampSettlesWithoutSwingingPast) {
  float value = 0, velocity = 0;
  for (int i = 0; i < 100; ++i) {
    const float next = SmoothDamp(value, 10, velocity, 0.2f, 0.02f);
    EXPECT_GE(next, value);
    EXPECT_LE(next, 10);
    value = next;
    if (i == 9) {  // the exact spring after its smooth time
      EXPECT_NEAR(value, 10 * (1 - 3 * std::exp(-2.f)), 1e-3);
    }
  }
  EXPECT_NEAR(value, 10, 1e-3);

  // At this speed a step would shoot far past 10, so the value stops on its goal and the velocity
  // is cleared.
  value = 0, velocity = 1000;
  EXPECT_EQ(SmoothDamp(value, 10, velocity, 0.2f, 0.1f), 10);
  EXPECT_EQ(velocity, 0);

  velocity = 3;
  EXPECT_EQ(SmoothDamp(4, 4, velocity, 0.2f, 0), 4);  // the game is paused
  EXPECT_EQ(velocity, 3);

  velocity = 0;
  EXPECT_LE(SmoothDamp(0, 1000, velocity, 0.2f, 0.02f, 5), 0.1f);
  EXPECT_GT(SmoothDampAngle(350, 10, velocity, 0.2f, 0.02f), 350);
}

TEST(Scalar, NoiseIsSmoothAndFillsItsRange) {
  float lowest = 1, highest = 0;
  for (float x = -20; x < 20; x += 0.1f) {
    for (float y = -20; y < 20; y += 0.1f) {
      const float noise = PerlinNoise(x, y);
      lowest = std::min(lowest, noise);
      highest = std::max(highest, noise);
      // A step of 0.001 may change the noise by 0.003 at most, so a jump between cells would show.
      ASSERT_NEAR(noise, PerlinNoise(x + 0.001f, y), 0.003f) << x << " " << y;
    }
  }
  EXPECT_GE(lowest, 0);
  EXPECT_LT(lowest, 0.15f);
  EXPECT_LE(highest, 1);
  EXPECT_GT(highest, 0.85f);
}
