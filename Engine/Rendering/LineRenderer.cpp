#include "Engine/Rendering/LineRenderer.h"

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

namespace engine {

DESCRIBE(RibbonRenderer, FIELDS(Width, WidthFactor, Colors, CornerVertices, CapVertices),
         OPERATIONS(SetStartColor, SetEndColor, SetStartWidth, SetEndWidth))
DESCRIBE(LineRenderer, FIELDS(Points, UsesWorldSpace, IsLoop), OPERATIONS(SetPointCount))
DESCRIBE(TrailRenderer, FIELDS(Duration, MinimumVertexDistance, IsEmitting, DestroysItself), OPERATIONS(Clear))

void RibbonRenderer::SetStartColor(const Color& color) {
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
  WidthFactor = 1;
  Width = Curve::Linear(0, start, 1, end);
}

namespace {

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

// ---------------------------------------------------------------------------------------------------------------
// trails

void TrailRenderer::AddPoint(const Vector3& position) { _points.push_back({position, Time::Now}); }

void TrailRenderer::OnEnabled() {
  _points.clear();
  Super::OnEnabled();
}

void TrailRenderer::OnLateFrame() {
  const double oldest = Time::Now - Duration;
  const auto firstYoung =
      std::find_if(_points.begin(), _points.end(), [&](const Point& point) { return point.time >= oldest; });
  const bool hasFaded = firstYoung == _points.end() && !_points.empty();
  _points.erase(_points.begin(), firstYoung);
  const Vector3& position = GetTransform().GetPosition();
  if (IsEmitting && (_points.empty() || Distance(_points.back().position, position) >= MinimumVertexDistance)) {
    AddPoint(position);
  } else if (hasFaded && DestroysItself) {
    Destroy(Ref<Object>(&GetObject()));
  }
}

Bounds TrailRenderer::GetBounds() const {
  return BoundsOf(
      _points, [](const Point& point) { return point.position; }, GetTransform().GetPosition(), WidestOf(*this));
}

}  // namespace engine
