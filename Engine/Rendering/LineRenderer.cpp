/*
 * Turns points into flat strips of triangles that face the camera, coloured and widened along
 * their length. Lines and trails gather world-space points in one shared buffer and hand it to
 * AddRibbon, which appends to the caller's vertices and indices. A line draws its given points as
 * one piece; a trail collects points in OnLateFrame, drops them by age and draws each stretch
 * between gaps by itself. Width and colour depend on the share of the whole length, so a trail
 * measures all of it before it draws.
 */
#include "Engine/Rendering/LineRenderer.h"

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

namespace engine {

DESCRIBE(RibbonRenderer, FIELDS(Width, WidthFactor, Colors),
         OPERATIONS(SetStartColor, SetEndColor, SetStartWidth, SetEndWidth))
DESCRIBE(LineRenderer, FIELDS(Points, UsesWorldSpace, IsLoop), OPERATIONS(SetPointCount))
DESCRIBE(TrailRenderer, FIELDS(Duration, MinimumVertexDistance, IsEmitting, DestroysItself), OPERATIONS(Clear))

void RibbonRenderer::SetStartColor(const Color& color) {
  // Read before the keys are replaced, or it would be lost. Keys between the two ends are dropped.
  const Color end = GetEndColor();
  Colors.ColorKeys = {{color, 0}, {end, 1}};
  Colors.AlphaKeys = {{color.a, 0}, {end.a, 1}};
}
void RibbonRenderer::SetEndColor(const Color& color) {
  const Color start = GetStartColor();
  Colors.ColorKeys = {{start, 0}, {color, 1}};
  Colors.AlphaKeys = {{start.a, 0}, {color.a, 1}};
}
void RibbonRenderer::SetWidth(float start, float end) {
  // The getters that feed this have the factor in their result already, so it goes back to 1. With
  // a constant width of 0.1 and a factor of 2, SetStartWidth(0.5) leaves a curve from 0.5 to 0.2.
  WidthFactor = 1;
  Width = Curve::Linear(0, start, 1, end);
}

const Material& RibbonRenderer::GetPlainMaterial() const {
  static const Ref<Material>& plain = *new Ref<Material>(Make<Material>(Shader::Find("Particles")));
  return *plain;
}

static float LengthOf(std::span<const Vector3> points) {
  float length = 0;
  for (std::size_t i = 1; i < points.size(); ++i) length += Distance(points[i - 1], points[i]);
  return length;
}

void RibbonRenderer::AddRibbon(const Camera& camera, std::span<const Vector3> points, DrawnTriangles& to, float before,
                               float whole) const {
  const float own = LengthOf(points);
  // Past this line the points can't all be the same, which the search for the first direction
  // relies on, and the length is never zero as a divisor.
  if (own <= 0.00001f) return;
  const float length = std::max(whole, own);

  // Where colour or width turn, between the points too.
  static std::vector<float> turns;
  turns.clear();
  for (const GradientColorKey& key : Colors.ColorKeys) turns.push_back(key.Time);
  for (const GradientAlphaKey& key : Colors.AlphaKeys) turns.push_back(key.Time);
  for (const CurveKey& key : Width.GetKeys()) turns.push_back(key.Time);
  std::sort(turns.begin(), turns.end());

  const Transform& eye = camera.GetTransform();
  const unsigned first = static_cast<unsigned>(to.vertices.size());
  const auto addSection = [&](const Vector3& place, const Vector3& way, float widening, float time) {
    const Vector3 view = camera.IsOrthographic ? eye.GetForward() : (place - eye.GetPosition()).Normalized();
    // At right angles to both the line and the view, so that the flat side meets the eye; half the
    // width goes each way.
    const Vector3 side = Cross(way, view).Normalized() * (Width.Evaluate(time) * WidthFactor * widening / 2);
    const Pixel color(Colors.Evaluate(time));
    to.vertices.push_back({place + side, -view, {time, 1}, color});
    to.vertices.push_back({place - side, -view, {time, 0}, color});
  };
  const auto wayTo = [&](std::size_t i) { return (points[i] - points[i - 1]).Normalized(); };
  float done = before;
  std::size_t second = 1;
  while (points[second] == points[0]) ++second;
  auto turn = turns.begin();
  addSection(points[0], wayTo(second), 1, done / length);
  for (std::size_t i = 1; i < points.size(); ++i) {
    const float part = Distance(points[i - 1], points[i]);
    if (part <= 0) continue;
    const Vector3 way = wayTo(i);
    // Shares of the whole line: with 2 done, a part of 1 and a length of 4, this runs from 0.5 to
    // 0.75. Turns up to the start are skipped, as a section stands there already or they lie in an
    // earlier piece; one at the end is left to the point's own section.
    const float start = done / length, end = (done + part) / length;
    while (turn != turns.end() && *turn <= start) ++turn;
    for (; turn != turns.end() && *turn < end; ++turn)
      addSection(Lerp(points[i - 1], points[i], InverseLerp(start, end, *turn)), way, 1, *turn);
    done += part;
    // A corner is cut along its middle, and wider there so that the ribbon keeps its width.
    const Vector3 next = i + 1 < points.size() ? wayTo(i + 1) : way;
    const Vector3 after = next == Vector3::Zero ? way : next;
    const Vector3 middle = (way + after).Normalized();
    // At a right angle the dot product is 0.71 and the section 1.41 times as wide. The floor of
    // 0.5 keeps sharp corners to twice the width.
    const float widening = 1 / std::max(Dot(middle, way), 0.5f);
    addSection(points[i], middle == Vector3::Zero ? way : middle, widening, end);
  }
  // Each section added two vertices, so i and i + 1 are one and i + 2 and i + 3 the next.
  for (unsigned i = first; i + 3 < to.vertices.size(); i += 2)
    to.indices.insert(to.indices.end(), {i, i + 1, i + 3, i, i + 3, i + 2});
}

namespace {

// The points of the line that is being drawn, kept for its memory.
std::vector<Vector3> drawn;

// A box around points, a little wider than they are.
template <class Points, class Place>
Bounds BoundsOf(const Points& points, const Place& place, const Vector3& none, float width) {
  if (points.empty()) return {none, {}};
  Vector3 min = place(points.front()), max = min;
  for (const auto& point : points) {
    min = Min(min, place(point));
    max = Max(max, place(point));
  }
  Bounds bounds = Bounds::FromMinMax(min, max);
  bounds.Extents += Vector3::One * (width / 2);
  return bounds;
}

float WidestOf(const RibbonRenderer& ribbon) {
  float widest = 0;
  for (const CurveKey& key : ribbon.Width.GetKeys()) widest = std::max(widest, key.Value);
  return widest * ribbon.WidthFactor;
}

}  // namespace

void LineRenderer::SetPointCount(int count) { Points.resize(static_cast<std::size_t>(std::max(count, 0))); }
Vector3 LineRenderer::GetPoint(int index) const {
  return index >= 0 && index < GetPointCount() ? Points[static_cast<std::size_t>(index)] : Vector3();
}
void LineRenderer::SetPoint(int index, const Vector3& point) {
  if (index < 0 || index >= GetPointCount()) {
    Log(LogLevel::Error, Join("LineRenderer: no point ", index, " of ", GetPointCount()), this);
    return;
  }
  Points[static_cast<std::size_t>(index)] = point;
}
Bounds LineRenderer::GetBounds() const {
  const Bounds bounds = BoundsOf(
      Points, [](const Vector3& point) { return point; }, UsesWorldSpace ? GetTransform().GetPosition() : Vector3(),
      WidestOf(*this));
  return UsesWorldSpace ? bounds : bounds.Transformed(GetTransform().ToWorld());
}

void LineRenderer::AddTriangles(const Camera& camera, DrawnTriangles& to) const {
  drawn.assign(Points.begin(), Points.end());
  if (IsLoop && !drawn.empty()) drawn.push_back(drawn.front());
  if (!UsesWorldSpace)
    for (Vector3& point : drawn) point = GetTransform().ToWorldPoint(point);
  AddRibbon(camera, drawn, to);
}

// -------------------------------------------------------------------------------------------------------------- trails

void TrailRenderer::AddPoint(const Vector3& position) {
  // The point takes the gap mark and clears it, so that only the first one after a pause bears it.
  _points.push_back({position, Time::Now, std::exchange(_isInGap, false)});
}

void TrailRenderer::OnEnabled() {
  _points.clear();
  Super::OnEnabled();
}

void TrailRenderer::OnLateFrame() {
  if (!IsEmitting) _isInGap = true;
  const double oldest = Time::Now - Duration;
  const auto firstYoung =
      std::find_if(_points.begin(), _points.end(), [&](const Point& point) { return point.time >= oldest; });
  // True only in the frame that removes the last point, so a trail that never had one leaves its
  // object alone. The erase below makes the iterator invalid.
  const bool hasFaded = firstYoung == _points.end() && !_points.empty();
  _points.erase(_points.begin(), firstYoung);
  const Vector3& position = GetTransform().GetPosition();
  // While emitting, an emptied trail gets a new point here, so the object is destroyed only after
  // emission has stopped.
  if (IsEmitting &&
      (_points.empty() || _isInGap || Distance(_points.back().position, position) >= MinimumVertexDistance)) {
    AddPoint(position);
  } else if (hasFaded && DestroysItself) {
    Destroy(Ref<Object>(&GetObject()));
  }
}

Bounds TrailRenderer::GetBounds() const {
  return BoundsOf(
      _points, [](const Point& point) { return point.position; }, GetTransform().GetPosition(), WidestOf(*this));
}

// From the object back to the oldest point, piece by piece.
void TrailRenderer::AddTriangles(const Camera& camera, DrawnTriangles& to) const {
  if (_points.empty()) return;
  const Vector3& position = GetTransform().GetPosition();
  // The way to the object counts only while emitting, and gaps never do, as nothing is drawn
  // there.
  float whole = IsEmitting ? Distance(position, _points.back().position) : 0;
  for (std::size_t i = 1; i < _points.size(); ++i)
    if (!_points[i].isAfterGap) whole += Distance(_points[i - 1].position, _points[i].position);

  float before = 0;
  drawn.clear();
  if (IsEmitting) drawn.push_back(position);
  for (std::size_t i = _points.size(); i-- > 0;) {
    drawn.push_back(_points[i].position);
    // A point after a gap ends its piece, since the next older one lies across the gap; the oldest
    // point ends the last.
    if (i > 0 && !_points[i].isAfterGap) continue;
    AddRibbon(camera, drawn, to, before, whole);
    before += LengthOf(drawn);
    drawn.clear();
  }
}

}  // namespace engine
