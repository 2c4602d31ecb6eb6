#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/LineRenderer.h"

// Small components that fill line renderers with points.

// Draws strokes under the finger, each with a line renderer of its own.
class LineRendererController : public engine::Component {
 public:
  engine::Ref<engine::Camera> Camera;
  std::vector<engine::Ref<engine::LineRenderer>> LineRendererList;
  float PointCameraDistance = 1;
  int CurrentIndex = 0;  // the stroke that is drawn

  void AddPoint(const engine::Vector3& screenPoint);  // pixels
  void SetNewStroke() { ++CurrentIndex; }
  void Clear();
  COMPONENT(LineRendererController, engine::Component)
};

// Keeps lines running through moving transforms.
class LineRendererMultipleEffectController : public engine::Component {
 public:
  struct Data {
    std::vector<engine::Ref<engine::Transform>> TransformList;  // the points of one line
    RECORD(Data)
  };

  void SetCanUpdate(bool canUpdate) { _canUpdate = canUpdate; }

  void OnLateFrame() override;
  void OnDrawLines() override;

 private:
  engine::Ref<engine::SceneObject> _lineRendererTemplate;
  engine::Vector3 _offsetForAllPoints;
  std::vector<Data> _dataList;
  std::vector<engine::Ref<engine::LineRenderer>> _lineRendererList;
  bool _canUpdate = false;
  bool _alwaysDrawGizmos = true;  // for authoring tools
  engine::Color _gizmosColor = engine::Color::Red;
  COMPONENT(LineRendererMultipleEffectController, engine::Component)
};

// Sends a flash along a line. It moves the first three alpha keys of the line's colours: back, middle and front.
class LineRendererRadialFade : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> LR;
  bool UseScaledTime = true;
  float Duration = 0.25f;             // seconds from end to end
  float DelayAfterDone = 0.25f;       // seconds
  float DeltaFromFrontToMid = 0.01f;  // parts of the line
  float DeltaFromMidToBack = 0.25f;

  void StartFade();
  void ResetVisibility(bool isMidAlphaFull);

  void OnReset() override;

 private:
  bool HasThreeKeys() const;  // if not, that is logged
  engine::Routine FadeCRT();
  void SetKeyTimes(float back, float middle, float front);
  COMPONENT(LineRendererRadialFade, engine::Component)
};

// A beam up to what it hits, in the world.
class LineRendererRaycastDraw : public engine::Component {
 public:
  bool UseEditMode = false;
  engine::Ref<engine::Transform> CastTransform;  // casts along its right axis
  engine::Ref<engine::LineRenderer> LR;
  float MaxDrawDistance = 100;
  bool InvertPointOrder = false;
  bool UseCustomCastVector = false;
  engine::Vector3 CustomCastVector{0, -1, 0};  // in the world
  engine::LayerMask Mask = engine::LayerMask::All();
  float MaxCastDistance = 100;
  engine::Triggers TriggerQueryMode = engine::Triggers::Ignore;

  void OnReset() override;
  void OnPhysicsStep() override;
  COMPONENT(LineRendererRaycastDraw, engine::Component)
};

// A beam up to what it hits, along the z axis of a line renderer that draws in its object's space.
class LineRendererRaycastWorld : public engine::Component {
 public:
  bool UseEditMode = false;
  engine::Ref<engine::Transform> CastTransform;  // casts along its forward axis
  engine::Ref<engine::LineRenderer> LR;
  float MaxDrawDistance = 100;
  bool InvertPointOrder = false;
  engine::LayerMask Mask = engine::LayerMask::All();
  float MaxCastDistance = 100;
  engine::Triggers TriggerQueryMode = engine::Triggers::Ignore;
  float CastDistanceLengthOffset = 0;  // added to the way to the hit

  void CustomUpdate();

  void OnReset() override;
  void OnPhysicsStep() override { CustomUpdate(); }
  COMPONENT(LineRendererRaycastWorld, engine::Component)
};

class LineRendererRoundedRectangleController : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> LR;
  engine::Vector2 Size{3, 2};
  float EdgeRadius = 0.25f;
  int EdgePoints = 15;  // of each corner, at least 2

  void Apply();
  static void AddCorner(engine::LineRenderer& lr, int startIndex, const engine::Vector3& position, float radius,
                        int edgePoints, float startAngle, float endAngle);

  void OnReset() override;
  COMPONENT(LineRendererRoundedRectangleController, engine::Component)
};

class LineRendererToCircle : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> LR;
  float AngleRange = 360;  // degrees
  float AngleOffset = 0;
  int Count = 90;  // points, at least 2
  float Radius = 1;

  void Apply();

  void OnReset() override;
  void OnDrawLines() override;
  COMPONENT(LineRendererToCircle, engine::Component)
};

// A bent line between two transforms.
class SetLineRendererByCurve : public engine::Component {
 public:
  engine::Curve Curve = engine::Curve::EaseInOut();
  engine::Ref<engine::LineRenderer> LineRenderer;
  engine::Ref<engine::Transform> Start;
  engine::Ref<engine::Transform> End;
  int PointCount = 50;                       // at least 2
  float OffsetToCenter = 0.1f;               // the ends keep this far from the transforms
  engine::Vector3 CurveOffset{0, 0.5f, 0};   // of the whole line
  engine::Vector3 CurveVector{0, 0.25f, 0};  // and of a point where the curve is 1

  void Generate();

  void OnReset() override;
  COMPONENT(SetLineRendererByCurve, engine::Component)
};
