/*
 * Checks the shared random generator: that it repeats itself, keeps to its limits and spreads
 * evenly. The tests seed it first, so the statistical checks see the same numbers on a rerun.
 */
#include <gtest/gtest.h>

#include <set>

#include "Engine/Math/Random.h"

using namespace engine;

TEST(Random, DrawsTheSameAgainFromAStateOrSeed) {
  Random::Seed(5);
  const RandomState start = Random::GetState();
  const float first = Random::Value();
  const int second = Random::Range(0, 1000000);
  Random::Seed(6);
  EXPECT_NE(Random::Value(), first);
  // The state was taken before the first draw, so both draws have to come back in the same order,
  // the integer included.
  Random::SetState(start);
  EXPECT_EQ(Random::Value(), first);
  EXPECT_EQ(Random::Range(0, 1000000), second);
  Random::Seed(5);
  EXPECT_EQ(Random::GetState(), start);
}

TEST(Random, KeepsToItsRanges) {
  Random::Seed(1);
  std::set<int> drawn;
  float sum = 0;
  for (int i = 0; i < 10000; ++i) {
    drawn.insert(Random::Range(-2, 3));
    // Limits in the wrong order are fine for floats. Integers exclude the upper limit, and an
    // empty or reversed range gives the first one, as 4 and 2 show.
    const float value = Random::Range(7.f, 5.f);
    EXPECT_TRUE(value >= 5 && value <= 7);
    sum += value;
    EXPECT_EQ(Random::Range(0.3f, 0.3f), 0.3f);
    EXPECT_EQ(Random::Range(4, 4), 4);
    EXPECT_EQ(Random::Range(4, 2), 4);
  }
  EXPECT_EQ(drawn, (std::set{-2, -1, 0, 1, 2}));
  EXPECT_NEAR(sum / 10000, 6, 0.02);
  // The width of this range doesn't fit an int. Wrapped around it would be -1, look like a
  // reversed range and return the minimum.
  const int whole = Random::Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
  EXPECT_NE(whole, std::numeric_limits<int>::min());
}

TEST(Random, SpreadsPointsAndRotationsEvenly) {
  Random::Seed(2);
  constexpr int kCount = 40000;
  Vector3 sphere, ball, turned;
  Vector2 circle;
  int innerBall = 0, innerCircle = 0, highTurned = 0;
  for (int i = 0; i < kCount; ++i) {
    const Vector3 on = Random::OnSphere(), in = Random::InSphere();
    const Vector3 direction = Random::Rotation() * Vector3::Forward;
    const Vector2 flat = Random::InCircle();
    ASSERT_NEAR(on.Length(), 1, 1e-5);
    ASSERT_NEAR(direction.Length(), 1, 1e-5);
    ASSERT_LE(in.Length(), 1.00001f);
    ASSERT_LE(flat.Length(), 1.00001f);
    sphere += on, ball += in, turned += direction, circle += flat;
    innerBall += in.Length() < 0.5f;
    innerCircle += flat.Length() < 0.5f;
    highTurned += direction.y > 0.5f;  // a quarter of a sphere's surface
  }
  // Evenly spread directions cancel out, so the mean has to lie near the centre.
  for (const float mean : {sphere.Length(), ball.Length(), turned.Length(), circle.Length()}) {
    EXPECT_LT(mean / kCount, 0.02f);
  }
  // Half the radius holds an eighth of a ball and a quarter of a circle. Drawing the radius evenly
  // would put half of the points there. The braces compile because kCount is a constant that a
  // float holds exactly.
  EXPECT_NEAR(innerBall / float{kCount}, 1 / 8.f, 0.01);
  EXPECT_NEAR(innerCircle / float{kCount}, 1 / 4.f, 0.01);
  EXPECT_NEAR(highTurned / float{kCount}, 1 / 4.f, 0.01);
}
