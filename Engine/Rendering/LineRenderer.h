#pragma once

#include <span>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Renderer.h"

namespace engine {

// A ribbon that faces the camera: what lines and trails share. A trail starts at its object.
class RibbonRenderer : public Renderer {
 public:
  Curve Width = Curve::Constant(0.1f);  // metres, along the line from 0 to 1
  float WidthFactor = 1;
  Gradient Colors;  // along the line

  Color GetStartColor() const { return Colors.Evaluate(0); }
  Color GetEndColor() const { return Colors.Evaluate(1); }
  void SetStartColor(const Color& color);
  void SetEndColor(const Color& color);
  float GetStartWidth() const { return Width.Evaluate(0) * WidthFactor; }
  float GetEndWidth() const { return Width.Evaluate(1) * WidthFactor; }
  void SetStartWidth(float width) { SetWidth(width, GetEndWidth()); }
  void SetEndWidth(float width) { SetWidth(GetStartWidth(), width); }
  void SetWidth(float start, float end);

  const Material& GetPlainMaterial() const override;

  COMPONENT(RibbonRenderer, Renderer)

 protected:
  // A piece of a longer line says how much of it lies before the piece, and how long all of it is.
  void AddRibbon(const Camera& camera, std::span<const Vector3> points, DrawnTriangles& to, float before = 0,
                 float whole = 0) const;
};

// A line through given points.
class LineRenderer : public RibbonRenderer {
 public:
  bool UsesWorldSpace = true;  // else points are in the object's own space
  bool IsLoop = false;

  int GetPointCount() const { return static_cast<int>(Points.size()); }
  void SetPointCount(int count);  // those there stay; new ones are at the origin
  Vector3 GetPoint(int index) const;
  void SetPoint(int index, const Vector3& point);  // one past the end is refused with a line in the log
  const std::vector<Vector3>& GetPoints() const { return Points; }
  void SetPoints(std::vector<Vector3> points) { Points = std::move(points); }
  Bounds GetBounds() const override;
  void AddTriangles(const Camera& camera, DrawnTriangles& to) const override;

  COMPONENT(LineRenderer, RibbonRenderer)

 private:
  std::vector<Vector3> Points;
};

// A line where the object has been, with gaps where it emitted nothing.
class TrailRenderer : public RibbonRenderer {
 public:
  float Duration = 5;                  // scaled seconds that a point stays
  float MinimumVertexDistance = 0.1f;  // metres the object moves for a new point
  bool IsEmitting = true;
  bool DestroysItself = false;  // its object, once the trail has faded

  void Clear() { _points.clear(); }
  void AddPoint(const Vector3& position);
  int GetPointCount() const { return static_cast<int>(_points.size()); }
  Vector3 GetPoint(int index) const { return _points.at(static_cast<std::size_t>(index)).position; }  // oldest first
  Bounds GetBounds() const override;
  void AddTriangles(const Camera& camera, DrawnTriangles& to) const override;

  COMPONENT(TrailRenderer, RibbonRenderer)

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  struct Point {
    Vector3 position;
    double time;
    bool isAfterGap;
  };
  std::vector<Point> _points;
  bool _isInGap = false;
};

}  // namespace engine
