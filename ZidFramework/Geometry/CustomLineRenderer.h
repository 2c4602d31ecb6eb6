#pragma once

#include <span>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SafeEvent.h"

// Draws a line as a flat strip of its own mesh, in its object's space: lying on the ground unless told otherwise.
class CustomLineRenderer : public engine::Component {
 public:
  engine::Ref<engine::MeshFilter> MyMeshFilter;  // its object's
  bool UseRight = false;                         // each point is added with the direction of its side
  float StartWidth = 1;
  float EndWidth = 1;
  bool UseWidthCurve = false;  // in place of the two
  engine::Curve WidthCurve = engine::Curve::EaseInOut(0, 1, 1, 0);
  bool SetUVByLength = false;  // else the texture is stretched over the line
  float UVLengthScale = 0.5f;  // of the texture a unit
  float UVYScale = 0.5f;       // of the texture across the line
  engine::Color StartColor = engine::Color::White;
  engine::Color EndColor = engine::Color::White;
  bool UseGradient = false;  // in place of the two
  engine::Gradient Gradient;
  bool ShouldReverseIndices = false;     // faces the other way
  int SmoothCount = 0;                   // points behind the newest that are smoothed with each new one
  bool ForceYOffsetToZero = false;       // narrower on slopes
  bool ForceDirectionToForward = false;  // sides as if the line ran along z
  engine::Ref<engine::MeshRenderer> MeshRenderer;
  float AccumulatedUVLength = 0;                           // of the texture, where the first point lies
  SafeEvent<engine::Ref<engine::Mesh>> OnBeforeClearMesh;  // old points are about to go

  int GetPositionCount() const { return static_cast<int>(_points.size()); }
  void SetPositionCount(int count) { SetVertexCount(count); }
  int GetSortingOrder() const { return MeshRenderer->SortingOrder; }
  void SetSortingOrder(int order) { MeshRenderer->SortingOrder = order; }

  void SetVertexCount(int count);  // shows with the next change of a point, or UpdateMesh
  void SetPosition(int index, const engine::Vector3& position);
  void AddPosition(const engine::Vector3& position);
  void AddPosition(const engine::Vector3& position, const engine::Vector3& right);
  int GetPositions(std::span<engine::Vector3> path) const;  // as many as it holds; says how many
  void Clear();
  void ClearToLastCount(int count);  // keeps those before the newest one
  void UpdateMesh();
  void RebuildMeshColors();

  void OnCreated() override;

 private:
  engine::Vector3 GetSide(int index) const;
  std::vector<engine::Color> GetColors() const;

  engine::Ref<engine::Mesh> _generatedMesh;
  std::vector<engine::Vector3> _points;
  std::vector<engine::Vector3> _right;
  COMPONENT(CustomLineRenderer, engine::Component)
};

// Draws where a transform has been, with a bounded number of points.
class CustomLineRendererTrailController : public engine::Component {
 public:
  bool ShouldExecuteInEditMode = false;
  engine::Ref<engine::Transform> TrackingTransform;
  engine::Ref<CustomLineRenderer> CLR;
  float MinDistance = 0.1f;  // that adds a point
  int VertexLimitBeforeClear = 256;
  int VertexLimitToClearTo = 128;
  bool UseRight = false;
  bool UseLateUpdate = true;  // else it looks in each physics step
  bool UseCustomYPosition = true;
  float CustomYPosition = 0.01f;

  bool ShouldExecute() const { return true; }
  engine::Vector3 GetTrackingPosition() const;
  void Clear();
  void CustomUpdate();

  void OnReset() override;
  void OnFirstFrame() override { Clear(); }
  void OnLateFrame() override;
  void OnPhysicsStep() override;

 private:
  engine::Vector3 _lastPosition;
  COMPONENT(CustomLineRendererTrailController, engine::Component)
};
