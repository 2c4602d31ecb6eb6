// The lines that show curves to designers.

#include <stdexcept>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"

using namespace engine;

namespace {

constexpr const char* kTooShort = "Invalid argument: pathNodes, must not be null, and longer than 1 element";

// Puts the line colour back when the enclosing scope ends, by an exception too. It must be a named
// local: a temporary would restore the colour before anything is drawn.
struct RestoredColor {
  Color before = Lines::Color;
  ~RestoredColor() { Lines::Color = before; }
};

void DrawLine(const Color& color, const Vector3& from, const Vector3& to) {
  Lines::Color = color;
  Lines::Line(from, to);
}

void RequireStep(float sampleRate) {
  // Written as a negation so that NaN is refused as well. With a step of zero the loops on t would
  // never end.
  if (!(sampleRate > 0)) throw std::invalid_argument("Invalid argument: sample rate, must be greater than 0");
}

// No path at all is nothing to draw; one without length is worth a warning.
template <class T>
bool CanDraw(std::span<T> pathNodes, float sampleRate) {
  // The order of the tests decides the outcome: a null span is skipped silently, a path of one
  // node warns, and only a path long enough has its step checked, where a bad one throws.
  if (!pathNodes.data()) return false;
  if (pathNodes.size() < 2) {
    LogWarning(kTooShort);
    return false;
  }
  RequireStep(sampleRate);
  return true;
}

template <class Curve>
void DrawCurve(const Color& color, const Curve& curve, float sampleRate, float end = 1) {
  Vector3 last = curve(0);
  float t = 0;
  // The first pass joins the start to itself, so even an end of 0 gives one line, of no length.
  // The end itself is not sampled: a step of 0.25 up to 1 takes t = 0, 0.25, 0.5 and 0.75.
  do {
    const Vector3 next = curve(t);
    DrawLine(color, last, next);
    last = next;
    t += sampleRate;
  } while (t < end);
}

void DrawCatmullRomSegment(CurveUtilityZid::Points pathNodes, int segment, const Color& color, float sampleRate,
                           float end = 1) {
  DrawCurve(
      color, [&](float t) { return CurveUtilityZid::CatmullRomCubic(pathNodes, t, segment); }, sampleRate, end);
}

}  // namespace

void CurveUtilityZid::GizmosDrawLinear(Points pathNodes) {
  // Throws for a short path, where the drawers that go through CanDraw warn and return.
  if (pathNodes.size() < 2) throw std::invalid_argument(kTooShort);
  const RestoredColor restored;
  for (std::size_t i = 1; i < pathNodes.size(); ++i) DrawLine(Color::Blue, pathNodes[i - 1], pathNodes[i]);
}

void CurveUtilityZid::GizmosDrawBezierCubic(Points pathNodes, float sampleRate, float tangentScale) {
  if (pathNodes.size() < 2) throw std::invalid_argument(kTooShort);
  RequireStep(sampleRate);
  const RestoredColor restored;
  for (int segment = 0; segment < GetBezierCubicSegmentCount(pathNodes.size()); ++segment) {
    // Taken afresh for each segment, so no line is drawn from the end of one segment to the start
    // of the next.
    Vector3 last = BezierCubic(pathNodes, 0, segment, tangentScale);
    for (float t = 0; t <= 1;) {
      t += sampleRate;
      const Vector3 next = BezierCubic(pathNodes, t, segment, tangentScale);
      DrawLine(Color::Green, last, next);
      last = next;
    }
  }
}

void CurveUtilityZid::GizmosDrawCatmullRomCubic(Points pathNodes, float sampleRate) {
  GizmosDrawCatmullRomCubic(pathNodes, Color::Red, sampleRate);
}

void CurveUtilityZid::GizmosDrawCatmullRomCubic(Points pathNodes, const Color& color, float sampleRate) {
  if (!CanDraw(pathNodes, sampleRate)) return;
  const RestoredColor restored;
  for (int segment = 0; segment < GetCatmullRomSegmentCount(pathNodes.size()); ++segment)
    DrawCatmullRomSegment(pathNodes, segment, color, sampleRate);
}

void CurveUtilityZid::GizmosDrawCatmullRomCubicSingleSegment(Points pathNodes, const Color& color, float sampleRate) {
  if (!CanDraw(pathNodes, sampleRate)) return;
  const RestoredColor restored;
  // Segments count from 0, so this is the second one.
  DrawCatmullRomSegment(pathNodes, 1, color, sampleRate);
}

void CurveUtilityZid::GizmosDrawCatmullRomCubicIncomplete(Points pathNodes, const Color& color, float completion,
                                                          float sampleRate) {
  if (completion < 0) {
    LogWarning("Completion is less than 0");
    return;
  }
  // Handled apart so that the segment index below stays in range: with completion under 1, way is
  // less than the segment count.
  if (completion >= 1) {
    GizmosDrawCatmullRomCubic(pathNodes, color, sampleRate);
    return;
  }
  if (!CanDraw(pathNodes, sampleRate)) return;
  const RestoredColor restored;
  // Completion counts segments, not length. At 0.6 of 4 segments way is 2.4: segments 0 and 1 are
  // drawn like those of a full curve, and segment 2 with an end of 0.4.
  const float way = completion * GetCatmullRomSegmentCount(pathNodes.size());
  const int last = FloorToInt(way);
  for (int segment = 0; segment < last; ++segment) DrawCatmullRomSegment(pathNodes, segment, color, sampleRate);
  DrawCatmullRomSegment(pathNodes, last, color, sampleRate, way - last);
}

void CurveUtilityZid::GizmosDrawBezier(Points pathNodes, const Color& color, float sampleRate) {
  if (!CanDraw(pathNodes, sampleRate)) return;
  const RestoredColor restored;
  DrawCurve(
      color, [&](float t) { return BezierCubicFrom4Array(pathNodes, t); }, sampleRate);
}

void CurveUtilityZid::GizmosDrawBezierForward(Points pathNodes, const Color& color, float sampleRate,
                                              float forwardLength) {
  GizmosDrawBezierForward(pathNodes, color, color, sampleRate, forwardLength);
}

void CurveUtilityZid::GizmosDrawBezierForward(Points pathNodes, const Color& colorCurve, const Color& colorForward,
                                              float sampleRate, float forwardLength) {
  if (!CanDraw(pathNodes, sampleRate)) return;
  const RestoredColor restored;
  Vector3 last = BezierCubicFrom4Array(pathNodes, 0);
  for (float t = 0; t <= 1; t += sampleRate) {
    Vector3 forward;
    const Vector3 next = BezierCubicFrom4Array(forward, pathNodes, t);
    DrawLine(colorCurve, last, next);
    DrawLine(colorForward, next, next + forward * forwardLength);
    last = next;
  }
  // The loop stops at the last step that fits, so this line closes the curve: a step of 0.3 ends
  // at 0.9 and leaves the rest up to t = 1.
  DrawLine(colorCurve, last, BezierCubicFrom4Array(pathNodes, 1));
}

void CurveUtilityZid::GizmosDrawBezierForwardUp(Transforms pathNodes, const Color& colorCurve,
                                                const Color& colorForward, const Color& colorUp, float sampleRate,
                                                float upAndForwardLength) {
  if (!CanDraw(pathNodes, sampleRate)) return;
  const RestoredColor restored;
  Vector3 last = BezierCubicFrom4Array(pathNodes, 0);
  for (float t = 0; t <= 1; t += sampleRate) {
    Vector3 forward, normal;
    const Vector3 next = BezierCubicFrom4Array(forward, normal, pathNodes, t);
    DrawLine(colorCurve, last, next);
    DrawLine(colorForward, next, next + forward * upAndForwardLength);
    DrawLine(colorUp, next, next + normal * upAndForwardLength);
    last = next;
  }
  // Closes the rest up to t = 1, which repeated float additions may miss even when the step
  // divides 1 evenly.
  DrawLine(colorCurve, last, BezierCubicFrom4Array(pathNodes, 1));
}
