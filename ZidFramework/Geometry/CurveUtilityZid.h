#pragma once

#include <array>
#include <span>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Transform.h"

// Curves through points: straight, Bezier and uniform Catmull-Rom.
//
// A path of n points has n - 1 segments. Where an operation takes a segment, t runs from 0 at that segment's start to 1
// at its end. `forward` and `normal` are written by the operation; both have length 1, and forward is the direction of
// travel. Bad arguments raise std::invalid_argument, too few of the four points of a Bezier std::out_of_range.
class CurveUtilityZid {
 public:
  using Vector3 = engine::Vector3;
  using Points = std::span<const Vector3>;
  using Transforms = std::span<const engine::Ref<engine::Transform>>;

  static constexpr float DeltaSample = 0.01f;  // step of t by which the forward of a path is measured

  static std::vector<Vector3> TransformsToPositions(Transforms pathNodes);
  static bool HasNodes(Transforms pathNodes, std::size_t minimum);  // at least so many, and none missing
  static int GetLinearSegmentCount(int sourcePointCount) { return sourcePointCount - 1; }
  static int GetBezierCubicSegmentCount(int sourcePointCount) { return sourcePointCount - 1; }
  static int GetCatmullRomSegmentCount(int sourcePointCount) { return sourcePointCount - 1; }
  static int MinimumPointsForCatmullRomCubic() { return 2; }

  // ----------------------------------------------------------------------------------------------------- single points

  static Vector3 Linear(const Vector3& a, const Vector3& b, float t);
  static Vector3 Linear(Vector3& forward, const Vector3& a, const Vector3& b, float t);
  static Vector3 Linear(Points positions, float t, int segment);
  static Vector3 Linear(Vector3& forward, Points positions, float t, int segment);

  // t is clamped here, and nowhere else among the Bezier forms.
  static Vector3 BezierQuadratic(const Vector3& start, const Vector3& mid, const Vector3& end, float t);

  // The tangents are places: the inner control points.
  static Vector3 BezierCubic(const Vector3& point1, const Vector3& tangent1, const Vector3& tangent2,
                             const Vector3& point2, float t);
  static Vector3 BezierCubic(Vector3& forward, const Vector3& point1, const Vector3& tangent1, const Vector3& tangent2,
                             const Vector3& point2, float t);
  // Smooth through all points; tangentScale is how far the inner control points lie from their ends.
  static Vector3 BezierCubic(Points positions, float t, int segment, float tangentScale);
  static Vector3 BezierCubic(Vector3& forward, Points positions, float t, int segment, float tangentScale);

  // One Bezier from its start, two inner control points and end. The normal blends the transforms' up axes.
  static Vector3 BezierCubicFrom4Array(Points positions, float t);
  static Vector3 BezierCubicFrom4Array(Vector3& forward, Points positions, float t);
  static Vector3 BezierCubicFrom4Array(Transforms transforms, float t);
  static Vector3 BezierCubicFrom4Array(Vector3& forward, Vector3& normal, Transforms transforms, float t);

  // Between b and c.
  static Vector3 CatmullRomCubic(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t);
  static Vector3 CatmullRomCubic(Vector3& forward, const Vector3& a, const Vector3& b, const Vector3& c,
                                 const Vector3& d, float t);
  // t must lie in 0 to 1.
  static Vector3 CatmullRomCubic(Points positions, float t, int segment);
  static Vector3 CatmullRomCubic(Vector3& forward, Points positions, float t, int segment);
  // Which four of a path's points shape a segment: its neighbours, with the path's ends counted twice.
  static std::array<int, 4> GetCatmullRomPoints(int pointCount, int segment);

  // The direction of travel on any curve, measured over a small step: ahead near the start, else behind.
  template <class Curve>
  static Vector3 GetForward(const Curve& curve, float t, float step = DeltaSample) {
    return (t <= step ? curve(t + step) - curve(t) : curve(t) - curve(t - step)).Normalized();
  }

  // ------------------------------------------------------------------------------------------------------- whole paths
  // Tables of sampleCount points, evenly stepped along t; at least one sample a segment. Linear and Bezier tables stop
  // one step short of the end, Catmull-Rom tables reach it.

  static std::vector<Vector3> LinearPrecalculatePositions(std::vector<Vector3>& forwards, Points positions,
                                                          int sampleCount);
  // The two inner control points of each segment of the smooth path.
  static std::vector<Vector3> BezierCubicPrecalculateTangents(Points positions, float tangentScale);
  static std::vector<Vector3> BezierCubicPrecalculatePositions(Points positions, int sampleCount, float tangentScale);
  static std::vector<Vector3> BezierCubicPrecalculatePositions(std::vector<Vector3>& forwards, Points positions,
                                                               int sampleCount, float tangentScale);
  static std::vector<Vector3> CatmullRomPrecalculatePositions(Points positions, int sampleCount);
  static std::vector<Vector3> CatmullRomPrecalculatePositions(std::vector<Vector3>& forwards, Points positions,
                                                              int sampleCount);
  // The right vectors turn evenly from each transform's to the next one's.
  static std::vector<Vector3> CatmullRomPrecalculatePositions(std::vector<Vector3>& forwards,
                                                              std::vector<Vector3>& rights, Transforms transforms,
                                                              int sampleCount);

  static float LinearLengthEstimate(Points positions);
  static float BezierCubicLengthEstimate(Points positions, int samplesPerSegment, float tangentScale);
  static float CatmullRomLengthEstimate(Points positions, int samplesPerSegment);

  // Seven points: 0 to 3 are the four-point Bezier up to t, 3 to 6 the rest of it.
  static std::vector<Vector3> BezierSubdivide(Points source, float t);
  // How much further t must go to move the four-point Bezier's point by about that length.
  static float BezierGetTForDistanceOffset(Points positions, float t, float length);

  // ----------------------------------------------------------------------------------------------- lines for designers
  // Drawn in the world. sampleRate is the step of t.

  static void GizmosDrawLinear(Points pathNodes);
  static void GizmosDrawBezierCubic(Points pathNodes, float sampleRate, float tangentScale);
  static void GizmosDrawCatmullRomCubic(Points pathNodes, float sampleRate);
  static void GizmosDrawCatmullRomCubic(Points pathNodes, const engine::Color& color, float sampleRate);
  static void GizmosDrawCatmullRomCubicSingleSegment(Points pathNodes, const engine::Color& color, float sampleRate);
  static void GizmosDrawCatmullRomCubicIncomplete(Points pathNodes, const engine::Color& color, float completion,
                                                  float sampleRate);
  static void GizmosDrawBezier(Points pathNodes, const engine::Color& color, float sampleRate);
  static void GizmosDrawBezierForward(Points pathNodes, const engine::Color& color, float sampleRate,
                                      float forwardLength);
  static void GizmosDrawBezierForward(Points pathNodes, const engine::Color& colorCurve,
                                      const engine::Color& colorForward, float sampleRate, float forwardLength);
  static void GizmosDrawBezierForwardUp(Transforms pathNodes, const engine::Color& colorCurve,
                                        const engine::Color& colorForward, const engine::Color& colorUp,
                                        float sampleRate, float upAndForwardLength);
};

class Vector3ExtraUtilities {
 public:
  // Of v on the ground, from +x towards +z, in radians.
  static float ToYAngle(const engine::Vector3& v) { return std::atan2(v.z, v.x); }
};
