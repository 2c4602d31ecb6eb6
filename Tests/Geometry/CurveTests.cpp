/*
 * Checks points, directions, sampled paths, lengths and splits of linear, Catmull-Rom and Bezier
 * curves against values worked out by hand on a few short paths. The evaluators for a path of
 * several segments take the points, then t from 0 to 1 within a segment, then the segment's index;
 * a leading vector, where there is one, receives the direction.
 */
#include <stdexcept>

#include "Tests/Math/Near.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"

using engine::Vector3;
using Curves = CurveUtilityZid;

namespace {

const std::vector<Vector3> kCorner{{0, 0, 0}, {0, 0, 10}, {10, 0, 10}};
const std::vector<Vector3> kStraight{{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}};
const std::vector<Vector3> kTwo{{0, 0, 0}, {10, 0, 0}};
const std::vector<Vector3> kNone;

void ExpectPath(const std::vector<Vector3>& found, const std::vector<Vector3>& wanted) {
  ASSERT_EQ(found.size(), wanted.size());
  for (std::size_t i = 0; i < found.size(); ++i) EXPECT_TRUE(Near(found[i], wanted[i])) << "sample " << i;
}

}  // namespace

TEST(Curves, PassThroughTheirPointsAndLookAlongThem) {
  const Vector3 right{1, 0, 0}, diagonal = Vector3(1, 0, 1).Normalized();
  // At the corner the end of segment 0 and the start of segment 1 must agree in place and in their
  // diagonal direction. With handles of 0 the Bezier on kTwo eases in: at t 0.25, 10 * (3 * 0.0625
  // - 2 * 0.015625) is 1.5625. The form for four points runs on past t 1, as 1.5 * 3 is 4.5.
  const struct {
    Vector3 (*evaluate)(Vector3& forward);
    Vector3 position, forward;
  } cases[] = {
      {[](Vector3& f) { return Curves::Linear(f, kCorner, 0.3f, 1); }, {3, 0, 10}, right},
      {[](Vector3& f) { return Curves::CatmullRomCubic(f, kCorner, 0, 1); }, {0, 0, 10}, diagonal},
      {[](Vector3& f) { return Curves::CatmullRomCubic(f, kCorner, 1, 0); }, {0, 0, 10}, diagonal},
      {[](Vector3& f) { return Curves::CatmullRomCubic(f, kCorner, 1, 1); }, {10, 0, 10}, right},
      {[](Vector3& f) { return Curves::CatmullRomCubic(f, kTwo, 0.5f, 0); }, {5, 0, 0}, right},
      {[](Vector3& f) { return Curves::BezierCubic(f, kCorner, 1, 0, 4); }, {0, 0, 10}, diagonal},
      {[](Vector3& f) { return Curves::BezierCubic(f, kCorner, 0, 1, 4); }, {0, 0, 10}, diagonal},
      {[](Vector3& f) { return Curves::BezierCubic(f, kTwo, 0.25f, 0, 0); }, {1.5625f, 0, 0}, right},
      {[](Vector3& f) { return Curves::BezierCubicFrom4Array(f, kStraight, 1.5f); }, {4.5f, 0, 0}, right},
  };
  for (const auto& c : cases) {
    Vector3 forward;
    EXPECT_TRUE(Near(c.evaluate(forward), c.position)) << &c - cases;
    EXPECT_TRUE(Near(forward, c.forward, 0.05f)) << &c - cases;
  }
  EXPECT_TRUE(Near(Curves::BezierQuadratic({}, {0, 0, 4}, {4, 0, 4}, 0.5f), {1, 0, 3}));
  // The height of 7 plays no part; the angle is in radians, from the x axis towards z.
  EXPECT_FLOAT_EQ(Vector3ExtraUtilities::ToYAngle({0, 7, 1}), engine::Pi / 2);
}

TEST(Curves, SampleWholePathsEvenly) {
  std::vector<Vector3> forwards;
  ExpectPath(Curves::LinearPrecalculatePositions(forwards, kTwo, 5), {{}, {2, 0, 0}, {4, 0, 0}, {6, 0, 0}, {8, 0, 0}});
  ExpectPath(forwards, std::vector<Vector3>(5, {1, 0, 0}));
  // These samples include the end, unlike the linear and the Bezier ones, which stop a step short
  // of it. Five over two segments lie 0.5 apart in t and finish on kCorner[2], while five linear
  // ones over a length of 10 finish at 8.
  ExpectPath(Curves::CatmullRomPrecalculatePositions(kCorner, 5), {{},
                                                                   Curves::CatmullRomCubic(kCorner, 0.5f, 0),
                                                                   kCorner[1],
                                                                   Curves::CatmullRomCubic(kCorner, 0.5f, 1),
                                                                   kCorner[2]});
  ExpectPath(Curves::BezierCubicPrecalculatePositions(forwards, kCorner, 4, 3),
             {{}, Curves::BezierCubic(kCorner, 0.5f, 0, 3), kCorner[1], Curves::BezierCubic(kCorner, 0.5f, 1, 3)});
  EXPECT_TRUE(Near(forwards[0], {0, 0, 1}, 0.05f));
  EXPECT_TRUE(Curves::CatmullRomPrecalculatePositions(kCorner, 0).empty());
  for (const int count : {7, 97, 1001})  // no rounding keeps the last sample from the end
    EXPECT_EQ(Curves::CatmullRomPrecalculatePositions(kCorner, count).back(), kCorner.back()) << count;

  EXPECT_FLOAT_EQ(Curves::LinearLengthEstimate(kCorner), 20);
  // The last sample is at t 0.9, where the eased x is 10 * (3 * 0.81 - 2 * 0.729), so the estimate
  // falls short of 10.
  EXPECT_FLOAT_EQ(Curves::BezierCubicLengthEstimate(kTwo, 10, 0), 9.72f);
  EXPECT_FLOAT_EQ(Curves::CatmullRomLengthEstimate(kTwo, 10), 10);
}

TEST(Curves, SplitAndMeasureABezier) {
  ExpectPath(Curves::BezierSubdivide(kStraight, 0.5f),
             {{}, {0.5f, 0, 0}, {1, 0, 0}, {1.5f, 0, 0}, {2, 0, 0}, {2.5f, 0, 0}, {3, 0, 0}});
  const std::vector<Vector3> bent{{0, 0, 0}, {0, 0, 4}, {4, 0, 4}, {9, 1, 4}};
  const std::vector<Vector3> split = Curves::BezierSubdivide(bent, 0.25f);
  // The second curve begins at point 3, which both share, and covers t 0.25 to 1 of the whole; its
  // middle is 0.25 + 0.75 / 2, or 0.625.
  EXPECT_TRUE(Near(Curves::BezierCubicFrom4Array(std::span(split).subspan(3), 0.5f),
                   Curves::BezierCubicFrom4Array(bent, 0.625f)));
  // The result is the step in t, not the new t: 0.3 along a length of 3 is a tenth.
  EXPECT_FLOAT_EQ(Curves::BezierGetTForDistanceOffset(kStraight, 0.7f, 0.3f), 0.1f);
}

TEST(Curves, RefuseBadArguments) {
  // The numbers in the Catmull-Rom messages are the count of points, t and the segment, with Null
  // in place of the count for an empty path.
  const struct {
    void (*call)();
    const char* message;
  } cases[] = {
      {[] { Curves::Linear(kCorner, 0, 2); }, "Invalid input data."},
      {[] { Curves::BezierCubic(kCorner, 0, -1, 1); }, "Invalid input data."},
      {[] { Curves::CatmullRomCubic(kCorner, 0.5f, 3); }, "Invalid input data: 3 0.5 3"},
      {[] { Curves::CatmullRomCubic(kCorner, 1.5f, 0); }, "Invalid input data: 3 1.5 0"},
      {[] { Curves::CatmullRomCubic(kNone, 0, 0); }, "Invalid input data: Null 0 0"},
      {[] { Curves::BezierCubicPrecalculatePositions(kNone, 5, 1); },
       "Invalid argument: positions must not be null, and with at least 2 elements"},
      {[] { Curves::BezierCubicLengthEstimate(kNone, 5, 1); }, "Invalid input data."},
      {[] { Curves::CatmullRomLengthEstimate(kTwo, 0); },
       "Invalid argument: samplesPerSegment, must be greater than 0"},
      {[] { Curves::GizmosDrawLinear(kNone); },
       "Invalid argument: pathNodes, must not be null, and longer than 1 element"},
      {[] { Curves::GizmosDrawBezier(kStraight, engine::Color::Red, 0); },
       "Invalid argument: sample rate, must be greater than 0"},
  };
  for (const auto& c : cases) {
    std::string message = "none";
    try {
      c.call();
    } catch (const std::invalid_argument& error) {
      message = error.what();
    }
    EXPECT_EQ(message, c.message);
  }
  // An out_of_range is not an invalid_argument, so the loop above would not catch it; kCorner has
  // three points where four are needed.
  EXPECT_THROW(Curves::BezierCubicFrom4Array(kCorner, 0), std::out_of_range);
}
