/*
 * Turns a t into a place and a direction of travel on straight, Bezier and Catmull-Rom curves, and
 * whole paths into tables and lengths. The overloads that take a path check the segment, pick the
 * points that shape it and hand them to the overload that holds the formula. The tables of
 * positions are filled by Tabulate, which turns a sample's number into a segment and a local t and
 * calls back for the point. Nothing is kept between calls, so transforms are read anew each time.
 */
#include "ZidFramework/Geometry/CurveUtilityZid.h"

#include <stdexcept>

#include "Engine/Platform/Text.h"

using namespace engine;

namespace {

void Require(bool isValid, const char* message) {
  if (!isValid) throw std::invalid_argument(message);
}
// The size is made an int first, so that a negative segment compares as a signed number. An empty
// path or a single point has no segment.
bool HasSegment(CurveUtilityZid::Points positions, int segment) {
  return segment >= 0 && segment + 1 < static_cast<int>(positions.size());
}
template <class T>
void RequireFour(std::span<T> points) {
  if (points.size() < 4) throw std::out_of_range("A Bezier needs four points");
}

// Samples that share the path's segments evenly; one on a border belongs to the segment before.
template <class Evaluate>
std::vector<Vector3> Tabulate(int sampleCount, int stepCount, int segmentCount, const Evaluate& evaluate) {
  std::vector<Vector3> samples(sampleCount);
  for (int i = 0; i < sampleCount; ++i) {
    // Multiplying before dividing puts sample i = stepCount exactly on segmentCount: with 3
    // segments and 6 steps, 18 / 6 = 3. A way rounded up past that would pick a segment that does
    // not exist.
    const double way = static_cast<double>(i) * segmentCount / std::max(stepCount, 1);
    // Way 1 becomes segment 0 with t = 1, and way 1.5 becomes segment 1 with t = 0.5. Way 0 would
    // give -1, hence the lower bound.
    const int segment = std::max(static_cast<int>(std::ceil(way)) - 1, 0);
    samples[i] = evaluate(i, segment, static_cast<float>(way - segment));
  }
  return samples;
}

// The inner control points of a segment lie along the chords between the neighbours of its ends.
Vector3 FirstTangent(CurveUtilityZid::Points p, int segment, float scale) {
  return p[segment] + (p[segment + 1] - p[std::max(segment - 1, 0)]).Normalized() * scale;
}
// At an inner point this steps back along the same chord on which FirstTangent of the next segment
// steps forward, equally far, so the path passes the point without a kink. With points 0, 3 and 10
// on an axis and scale 2, the point at 3 gets control points at 1 and 5.
Vector3 SecondTangent(CurveUtilityZid::Points p, int segment, float scale) {
  const int next = std::min<int>(segment + 2, p.size() - 1);
  return p[segment + 1] + (p[segment] - p[next]).Normalized() * scale;
}

}  // namespace

// Reads every node, so none may be missing; HasNodes can tell beforehand. The result is a snapshot
// that does not follow the nodes.
std::vector<Vector3> CurveUtilityZid::TransformsToPositions(Transforms pathNodes) {
  std::vector<Vector3> positions;
  positions.reserve(pathNodes.size());
  for (const Ref<Transform>& node : pathNodes) positions.push_back(node->GetPosition());
  return positions;
}

bool CurveUtilityZid::HasNodes(Transforms pathNodes, std::size_t minimum) {
  return pathNodes.size() >= minimum && std::find(pathNodes.begin(), pathNodes.end(), nullptr) == pathNodes.end();
}

// ------------------------------------------------------------------------------------------------------- single points

Vector3 CurveUtilityZid::Linear(const Vector3& a, const Vector3& b, float t) { return a * (1 - t) + b * t; }

Vector3 CurveUtilityZid::Linear(Vector3& forward, const Vector3& a, const Vector3& b, float t) {
  forward = (b - a).Normalized();
  return Linear(a, b, t);
}

Vector3 CurveUtilityZid::Linear(Points positions, float t, int segment) {
  Require(HasSegment(positions, segment), "Invalid input data.");
  return Linear(positions[segment], positions[segment + 1], t);
}

Vector3 CurveUtilityZid::Linear(Vector3& forward, Points positions, float t, int segment) {
  Require(HasSegment(positions, segment), "Invalid input data.");
  return Linear(forward, positions[segment], positions[segment + 1], t);
}

Vector3 CurveUtilityZid::BezierQuadratic(const Vector3& start, const Vector3& mid, const Vector3& end, float t) {
  return Lerp(Lerp(start, mid, t), Lerp(mid, end, t), t);
}

Vector3 CurveUtilityZid::BezierCubic(const Vector3& point1, const Vector3& tangent1, const Vector3& tangent2,
                                     const Vector3& point2, float t) {
  // The four weights add up to 1 for every t; at 0.5 they are 1/8, 3/8, 3/8 and 1/8. At t = 0 and
  // t = 1 only one is left, so the curve meets its end points.
  const float rest = 1 - t;
  return point1 * (rest * rest * rest) + tangent1 * (3 * rest * rest * t) + tangent2 * (3 * rest * t * t) +
         point2 * (t * t * t);
}

Vector3 CurveUtilityZid::BezierCubic(Vector3& forward, const Vector3& point1, const Vector3& tangent1,
                                     const Vector3& tangent2, const Vector3& point2, float t) {
  forward = GetForward([&](float at) { return BezierCubic(point1, tangent1, tangent2, point2, at); }, t);
  return BezierCubic(point1, tangent1, tangent2, point2, t);
}

Vector3 CurveUtilityZid::BezierCubic(Points positions, float t, int segment, float tangentScale) {
  Require(HasSegment(positions, segment), "Invalid input data.");
  return BezierCubic(positions[segment], FirstTangent(positions, segment, tangentScale),
                     SecondTangent(positions, segment, tangentScale), positions[segment + 1], t);
}

Vector3 CurveUtilityZid::BezierCubic(Vector3& forward, Points positions, float t, int segment, float tangentScale) {
  Require(HasSegment(positions, segment), "Invalid input data.");
  return BezierCubic(forward, positions[segment], FirstTangent(positions, segment, tangentScale),
                     SecondTangent(positions, segment, tangentScale), positions[segment + 1], t);
}

Vector3 CurveUtilityZid::BezierCubicFrom4Array(Points positions, float t) {
  RequireFour(positions);
  return BezierCubic(positions[0], positions[1], positions[2], positions[3], t);
}

Vector3 CurveUtilityZid::BezierCubicFrom4Array(Vector3& forward, Points positions, float t) {
  const Vector3 position = BezierCubicFrom4Array(positions, t);
  // At its ends the curve runs along the line to the inner control point, so the direction is read
  // off directly. In between, a step of 0.001 ahead is measured, and the limit of 0.999 keeps that
  // step from passing the end.
  forward = t <= 0        ? positions[1] - positions[0]
            : t >= 0.999f ? positions[3] - positions[2]
                          : BezierCubicFrom4Array(positions, t + 0.001f) - position;
  forward = forward.Normalized();
  return position;
}

Vector3 CurveUtilityZid::BezierCubicFrom4Array(Transforms transforms, float t) {
  RequireFour(transforms);
  return BezierCubic(transforms[0]->GetPosition(), transforms[1]->GetPosition(), transforms[2]->GetPosition(),
                     transforms[3]->GetPosition(), t);
}

Vector3 CurveUtilityZid::BezierCubicFrom4Array(Vector3& forward, Vector3& normal, Transforms transforms, float t) {
  RequireFour(transforms);
  // Position and normal go through the same formula with different inputs. The normal is only a
  // blend of the up axes and is not squared against forward, so the two need not meet at a right
  // angle.
  std::array<Vector3, 4> points, ups;
  for (int i = 0; i < 4; ++i) {
    points[i] = transforms[i]->GetPosition();
    ups[i] = transforms[i]->GetUp();
  }
  const Vector3 position = BezierCubicFrom4Array(forward, points, t);
  // An end whose inner point lies on it still looks along the road.
  if (forward == Vector3::Zero && (t <= 0 || t >= 0.999f)) forward = (points[3] - points[0]).Normalized();
  // A curve is linear in its points, so blending the ups gives how far the raised curve lies above this one.
  normal = BezierCubicFrom4Array(ups, t).Normalized();
  return position;
}

Vector3 CurveUtilityZid::CatmullRomCubic(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d,
                                         float t) {
  // The terms reduce to b at t = 0 and to c at t = 1; a and d only shape how the curve leaves and
  // arrives. At b it heads the way from a to c, which is what joins neighbouring segments
  // smoothly.
  return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
}

Vector3 CurveUtilityZid::CatmullRomCubic(Vector3& forward, const Vector3& a, const Vector3& b, const Vector3& c,
                                         const Vector3& d, float t) {
  forward = GetForward([&](float at) { return CatmullRomCubic(a, b, c, d, at); }, t);
  return CatmullRomCubic(a, b, c, d, t);
}

// Of 5 points, segment 0 gets {0, 0, 1, 2}, segment 1 {0, 1, 2, 3} and segment 3 {2, 3, 4, 4}. The
// segment is not checked here; CatmullRomPoints does that first.
std::array<int, 4> CurveUtilityZid::GetCatmullRomPoints(int pointCount, int segment) {
  return {std::max(segment - 1, 0), segment, segment + 1, std::min(segment + 2, pointCount - 1)};
}

namespace {

std::array<Vector3, 4> CatmullRomPoints(CurveUtilityZid::Points positions, float t, int segment) {
  // The range test is negated as a whole so that a t that is not a number fails too.
  if (!HasSegment(positions, segment) || !(t >= 0 && t <= 1)) {
    const std::string count = positions.data() ? ToText(positions.size()) : "Null";
    throw std::invalid_argument(Join("Invalid input data: ", count, " ", t, " ", segment));
  }
  const auto [a, b, c, d] = CurveUtilityZid::GetCatmullRomPoints(positions.size(), segment);
  return {positions[a], positions[b], positions[c], positions[d]};
}

}  // namespace

Vector3 CurveUtilityZid::CatmullRomCubic(Points positions, float t, int segment) {
  const auto [a, b, c, d] = CatmullRomPoints(positions, t, segment);
  return CatmullRomCubic(a, b, c, d, t);
}

Vector3 CurveUtilityZid::CatmullRomCubic(Vector3& forward, Points positions, float t, int segment) {
  const auto [a, b, c, d] = CatmullRomPoints(positions, t, segment);
  return CatmullRomCubic(forward, a, b, c, d, t);
}

// --------------------------------------------------------------------------------------------------------- whole paths

std::vector<Vector3> CurveUtilityZid::LinearPrecalculatePositions(std::vector<Vector3>& forwards, Points positions,
                                                                  int sampleCount) {
  // Sized before the table is filled, because the callback writes each entry by its index.
  // forwards must not be the vector that positions looks into, as its contents are replaced here.
  forwards.assign(sampleCount, {});
  return Tabulate(sampleCount, sampleCount, GetLinearSegmentCount(positions.size()),
                  [&](int i, int segment, float t) { return Linear(forwards[i], positions, t, segment); });
}

std::vector<Vector3> CurveUtilityZid::BezierCubicPrecalculateTangents(Points positions, float tangentScale) {
  Require(positions.size() >= 2, "Invalid argument: positions must not be null, and with at least 2 elements");
  std::vector<Vector3> tangents;
  tangents.reserve(2 * positions.size() - 2);
  // Segment s owns entries 2 * s and 2 * s + 1, an order the Bezier tables rely on; 3 points give
  // 4 entries.
  for (int segment = 0; HasSegment(positions, segment); ++segment) {
    tangents.push_back(FirstTangent(positions, segment, tangentScale));
    tangents.push_back(SecondTangent(positions, segment, tangentScale));
  }
  return tangents;
}

std::vector<Vector3> CurveUtilityZid::BezierCubicPrecalculatePositions(Points positions, int sampleCount,
                                                                       float tangentScale) {
  // Worked out once per segment instead of once per sample. It also raises the exception for fewer
  // than two points, which the unchecked indexing in the callback depends on.
  const std::vector<Vector3> tangents = BezierCubicPrecalculateTangents(positions, tangentScale);
  return Tabulate(sampleCount, sampleCount, GetBezierCubicSegmentCount(positions.size()), [&](int, int s, float t) {
    return BezierCubic(positions[s], tangents[2 * s], tangents[2 * s + 1], positions[s + 1], t);
  });
}

std::vector<Vector3> CurveUtilityZid::BezierCubicPrecalculatePositions(std::vector<Vector3>& forwards, Points positions,
                                                                       int sampleCount, float tangentScale) {
  const std::vector<Vector3> tangents = BezierCubicPrecalculateTangents(positions, tangentScale);
  forwards.assign(sampleCount, {});
  return Tabulate(sampleCount, sampleCount, GetBezierCubicSegmentCount(positions.size()), [&](int i, int s, float t) {
    return BezierCubic(forwards[i], positions[s], tangents[2 * s], tangents[2 * s + 1], positions[s + 1], t);
  });
}

std::vector<Vector3> CurveUtilityZid::CatmullRomPrecalculatePositions(Points positions, int sampleCount) {
  // One step fewer than samples puts the last sample on the end: 5 samples on 2 segments lie at 0,
  // 0.5, 1, 1.5 and 2. Counting 5 steps, as the other tables would, the last would lie at 1.6.
  return Tabulate(sampleCount, sampleCount - 1, GetCatmullRomSegmentCount(positions.size()),
                  [&](int, int segment, float t) { return CatmullRomCubic(positions, t, segment); });
}

std::vector<Vector3> CurveUtilityZid::CatmullRomPrecalculatePositions(std::vector<Vector3>& forwards, Points positions,
                                                                      int sampleCount) {
  forwards.assign(sampleCount, {});
  return Tabulate(sampleCount, sampleCount - 1, GetCatmullRomSegmentCount(positions.size()),
                  [&](int i, int segment, float t) { return CatmullRomCubic(forwards[i], positions, t, segment); });
}

std::vector<Vector3> CurveUtilityZid::CatmullRomPrecalculatePositions(std::vector<Vector3>& forwards,
                                                                      std::vector<Vector3>& rights,
                                                                      Transforms transforms, int sampleCount) {
  const std::vector<Vector3> positions = TransformsToPositions(transforms);
  forwards.assign(sampleCount, {});
  rights.assign(sampleCount, {});
  return Tabulate(
      sampleCount, sampleCount - 1, GetCatmullRomSegmentCount(positions.size()), [&](int i, int segment, float t) {
        // The place follows the curve, while the right vector comes from the rotations of the
        // segment's two transforms alone. A path can therefore bank, and right need not be square
        // to forward.
        const Vector3 position = CatmullRomCubic(forwards[i], positions, t, segment);
        rights[i] =
            Slerp(transforms[segment]->GetRotation(), transforms[segment + 1]->GetRotation(), t) * Vector3::Right;
        return position;
      });
}

float CurveUtilityZid::LinearLengthEstimate(Points positions) {
  // Adds up straight chords, so for samples of a curve the sum falls a little short, less so with
  // more samples. Fewer than two points give 0.
  float length = 0;
  for (std::size_t i = 1; i < positions.size(); ++i) length += Distance(positions[i - 1], positions[i]);
  return length;
}

float CurveUtilityZid::BezierCubicLengthEstimate(Points positions, int samplesPerSegment, float tangentScale) {
  Require(positions.size() >= 2, "Invalid input data.");
  Require(samplesPerSegment > 0, "Invalid argument: samplesPerSegment, must be greater than 0");
  const int sampleCount = samplesPerSegment * GetBezierCubicSegmentCount(positions.size());
  return LinearLengthEstimate(BezierCubicPrecalculatePositions(positions, sampleCount, tangentScale));
}

float CurveUtilityZid::CatmullRomLengthEstimate(Points positions, int samplesPerSegment) {
  Require(positions.size() >= 2, "Invalid input data.");
  Require(samplesPerSegment > 0, "Invalid argument: samplesPerSegment, must be greater than 0");
  const int sampleCount = samplesPerSegment * GetCatmullRomSegmentCount(positions.size());
  return LinearLengthEstimate(CatmullRomPrecalculatePositions(positions, sampleCount));
}

std::vector<Vector3> CurveUtilityZid::BezierSubdivide(Points source, float t) {
  RequireFour(source);
  // With 0, 0, 8 and 8 on an axis and t = 0.5, the first blends give 0, 4 and 8, the next 2 and 6,
  // the last 4; the result is 0, 0, 2, 4, 6, 8, 8. The shared point lies on the line from before
  // to after, so the halves meet without a kink.
  const Vector3 first = Lerp(source[0], source[1], t);
  const Vector3 mid = Lerp(source[1], source[2], t);
  const Vector3 last = Lerp(source[2], source[3], t);
  const Vector3 before = Lerp(first, mid, t);
  const Vector3 after = Lerp(mid, last, t);
  return {source[0], first, before, Lerp(before, after, t), after, last, source[3]};
}

float CurveUtilityZid::BezierGetTForDistanceOffset(Points positions, float t, float length) {
  RequireFour(positions);
  const float rest = 1 - t;
  // The derivative of the cubic: distance moved per unit of t. Points at 0, 10, 20 and 30 give 30,
  // so a length of 3 yields 0.1. The speed is taken as constant over the step, so short lengths
  // fit best.
  const Vector3 speed = (positions[1] - positions[0]) * (3 * rest * rest) +
                        (positions[2] - positions[1]) * (6 * rest * t) + (positions[3] - positions[2]) * (3 * t * t);
  return length / speed.Length();
}
