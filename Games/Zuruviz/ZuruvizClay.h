#pragma once

#include <map>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SceneEvents.h"

// Reshapes a mesh of level rings. The finger moves the middle ring; the others, but for the two ends, follow it.
class ZuruvizRadialMeshDeformController : public engine::Component {
 public:
  void Setup();
  void Tap(const engine::Vector3& screenPosition, bool isPress);  // a press on the clay grows it, one beside it shrinks
  void Smooth();
  void UpdateMesh();
  void ApplyCurve(const engine::Curve& curve, const engine::Vector2& radiusRange);

  void OnDestroyed() override { engine::Destroy(_mesh); }
  void OnDrawLines() override;

 private:
  const std::vector<int>& GetMiddleRing() const { return _yToIndicesDict.at(_yList.at(_yList.size() / 2)); }
  std::vector<float> MeasureMiddleRing() const;
  float GetProfile(float y) const { return _brushCurveYPos.Evaluate(engine::InverseLerp(_yRange.x, _yRange.y, y)); }
  void SetRadius(int vertex, float radius);
  bool Brush(const engine::Vector3& point);
  void SmoothCorners(const std::vector<float>& radii);

  engine::Ref<engine::MeshFilter> _meshFilter;
  engine::Ref<engine::Transform> _meshTransform;
  engine::Ref<engine::MeshCollider> _meshCollider;  // may be none
  engine::Ref<engine::Mesh> _mesh;
  std::vector<engine::Vector3> _verticesOriginal;  // the way of each from the axis
  std::vector<engine::Vector3> _vertices;
  std::map<float, std::vector<int>> _yToIndicesDict;
  std::vector<float> _yList;
  engine::Vector2 _yRange;
  float _minRadius = 0.25f;
  float _maxRadius = 3;
  engine::LayerMask _castMask = engine::LayerMask::All();
  float _brushRadius = 0.25f;
  float _brushStrength = 0.01f;                                          // metres a second
  engine::Curve _brushCurve = engine::Curve::EaseInOut(0, 0.5f, 1, 1);   // over the squared share of the brush's radius
  engine::Curve _brushCurveYPos = engine::Curve::EaseInOut(0, 1, 1, 0);  // the profile, from bottom to top
  float _radiusThresholdLarger = 0.2f;
  float _radiusSmoothSpeedLarger = 2;  // metres a second
  float _radiusSmoothThreshold = 0.05f;
  float _radiusSmoothSpeed = 1;
  bool _useAngleSmooth = true;
  float _radiusSmoothAngleThreshold = 135;  // degrees; sharper corners are rounded
  float _radiusSmoothAngleSpeed = 1;
  int _yIndexToDraw = -1;  // all rings
  int _yIndexCount = 0;
  float _gizmoNormalLength = 0.02f;
  float _gizmoWireSphereRadius = 0;
  engine::Gradient _gizmoRadialGradient;
  bool _gizmosDrawRadialGradient = false;
  bool _canOnlyIncrease = false;
  COMPONENT(ZuruvizRadialMeshDeformController, engine::Component)
};

// For designers: shapes the clay by a curve around it.
class ZuruvizRadialParametrizedController : public engine::Component {
 public:
  engine::Ref<ZuruvizRadialMeshDeformController> GetMeshDeformController() const { return _meshDeformController; }
  void Apply();

 private:
  engine::Ref<ZuruvizRadialMeshDeformController> _meshDeformController;
  engine::Curve _curveAround = engine::Curve::EaseInOut();
  engine::Vector2 _radiusRange{0.5f, 1.5f};
  COMPONENT(ZuruvizRadialParametrizedController, engine::Component)
};

// One piece of clay.
class ZuruvizObjectController : public engine::Component {
 public:
  SceneEventColor OnColorChanged;

  engine::Ref<engine::Transform> GetMainTransform() const { return _mainTransform; }
  void Tap(const engine::Vector3& screenPosition, bool isPress) { _meshDeformController->Tap(screenPosition, isPress); }
  void ScaleByDelta(float delta);
  void SetColor(const engine::Color& c);
  void ResetScale() { _transformToSquashStretch->SetLocalScale(engine::Vector3::One); }

  void OnCreated() override;

 private:
  engine::Ref<engine::Transform> _mainTransform;
  engine::Ref<engine::Transform> _transformToSquashStretch;
  engine::Ref<engine::Transform> _transformMainScale;
  engine::Vector2 _scaleRange{0.25f, 1};
  engine::Ref<engine::Material> _material;
  engine::Ref<engine::Renderer> _renderer;
  engine::Ref<ZuruvizRadialMeshDeformController> _meshDeformController;
  COMPONENT(ZuruvizObjectController, engine::Component)
};
