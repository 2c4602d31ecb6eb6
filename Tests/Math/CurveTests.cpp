/*
 * Samples curves at chosen times, and checks the tangents that keys get when none are given. The
 * table covers ready-made shapes, times outside the keys and keys that share a time.
 */
#include <gtest/gtest.h>

#include "Engine/Math/Curve.h"

using namespace engine;

TEST(Curve, EvaluatesItsShapes) {
  const Curve empty;
  const Curve linear = Curve::Linear(1, 10, 3, 20), ease = Curve::EaseInOut(), falling = Curve::EaseInOut(0, 1, 1, 0);
  // The later key comes first here, and the curve must still rise from 0 to 1.
  const Curve backwards = Curve::EaseInOut(1, 1, 0, 0), constant = Curve::Constant(3);
  const Curve instant = Curve::Linear(1, 1, 1, 1);
  // An infinite tangent holds the value until the next key, so 0.99 still gives 1.
  const Curve step({{0, 1, 0, Infinity}, {1, 2, 0, 0}});
  // Of two keys at the same time the later one counts from that time on: 1 just before, 5 at it.
  const Curve jump({{0, 0}, {1, 1}, {1, 5}, {2, 6}});
  const struct {
    const Curve& curve;
    float time, wanted;
  } cases[] = {{empty, 1, 0},     {linear, 0, 10},         {linear, 1.5f, 12.5f}, {linear, 3, 20},
               {linear, 9, 20},   {ease, 0.25f, 0.15625f}, {ease, 0.5f, 0.5f},    {falling, 0.25f, 0.84375f},
               {backwards, 0, 0}, {backwards, 0.5f, 0.5f}, {constant, -7, 3},     {instant, 0, 1},
               {instant, 1, 1},   {step, 0.99f, 1},        {step, 1, 2},          {jump, 0.5f, 0.5f},
               {jump, 1, 5},      {jump, 1.5f, 5.5f}};
  for (const auto& c : cases) EXPECT_NEAR(c.curve.Evaluate(c.time), c.wanted, 1e-5) << &c - cases;
}

TEST(Curve, SortsPlainKeysAndRunsSmoothlyThroughThem) {
  const Curve curve({{1, 0}, {0, 0}, {0.5f, 1}});
  ASSERT_EQ(curve.GetKeys().size(), 3u);
  EXPECT_EQ(curve.GetKeys()[1].Value, 1);
  // An end key takes the slope to its neighbour, 1 / 0.5 = 2. The middle one is a peak and lies
  // flat.
  EXPECT_EQ(curve.GetKeys()[0].OutTangent, 2);
  EXPECT_EQ(curve.GetKeys()[1].InTangent, 0);
  EXPECT_EQ(curve.GetKeys()[2].InTangent, -2);
  EXPECT_EQ(curve.Evaluate(0.5f), 1);
  EXPECT_LT(curve.Evaluate(0.45f), 1);
  EXPECT_GT(curve.Evaluate(0.25f), 0.5f);
  // Averaged slopes of 0.5 and -0.5 at the two middle keys would make the curve swell to 1.125
  // here.
  EXPECT_FLOAT_EQ(Curve({{0, 0}, {1, 1}, {2, 1}, {3, 0}}).Evaluate(1.5f), 1) << "it holds between equal keys";
}
