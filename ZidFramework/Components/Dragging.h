#pragma once

#include "Engine/Math/Geometry.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class LineRenderer;
class Material;
class MeshRenderer;
class Rigidbody;
}  // namespace engine
class GameplayBehaviourInputManagerDraggable;

// Something in the world that the player touches.
class InteractiveObjectBase : public engine::Component {
 public:
  SafeEvent<bool> OnCanBeInteractedChanged;  // at every setting, of the same value too

  bool CanBeInteracted() const { return _canBeInteracted; }
  bool IsInteracting() const { return _isInteracting; }
  void SetCanBeInteracted(bool value);
  void SetIsInteracting(bool value);  // true is ignored while it can't be interacted with

 protected:
  virtual void CustomIsInteractingChanged(bool value) {}

 private:
  bool _canBeInteracted = true;
  bool _isInteracting = false;
  COMPONENT(InteractiveObjectBase, engine::Component)
};

// Something the player drags. The rays run through the finger, into the world.
class DraggableObjectBase : public InteractiveObjectBase {
 public:
  engine::SceneEvent OnDragStart;
  engine::SceneEvent OnDragStop;

  void DragStart(const engine::Ray& ray);
  void DragUpdate(const engine::Ray& ray) { DragUpdateCustom(ray); }
  void DragStop(const engine::Ray& ray);
  void DragStopInterrupt() { SetIsInteracting(false); }  // it was taken from the player

 protected:
  void CustomIsInteractingChanged(bool value) override;
  virtual void DragStartCustom(const engine::Ray& ray) {}
  virtual void DragUpdateCustom(const engine::Ray& ray) {}
  virtual void DragStopCustom(const engine::Ray& ray) {}
  COMPONENT(DraggableObjectBase, InteractiveObjectBase)
};

// Finds the object under the finger, and drags it until release.
class DraggableObjectController : public GameplayBehaviourBase {
 public:
  void Setup() override {}
  void Unsetup(bool isQuittingGameplay) override { OnDragOver(); }
  void OnFirstFrame() override;

 private:
  void OnDragPressed(const engine::Vector3& screenPosition);
  void OnDragChangedNewPosition(const engine::Vector3& screenPosition);
  void OnDragReleasedPosition(const engine::Vector3& screenPosition);
  void OnDragOver();
  engine::Ref<DraggableObjectBase> TakeFromHand();
  void OnCanBeDraggedChanged(bool value);

  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  engine::LayerMask _draggableObjectsCastLayerMask = engine::LayerMask::All();
  engine::Ref<DraggableObjectBase> _currentDraggableObject;
  COMPONENT(DraggableObjectController, GameplayBehaviourBase)
};

// A body that is dragged in a plane of the world, the one it was in when enabled.
class DraggableObjectPosition2AxisController : public DraggableObjectBase {
 public:
  enum class DraggableObject2AxisType { XY, XZ, YZ };

  DraggableObject2AxisType GetAxisType() const { return _2axisType; }
  const engine::Vector2& GetAxis1PositionLimits() const { return _axis1PositionLimits; }
  const engine::Vector2& GetAxis2PositionLimits() const { return _axis2PositionLimits; }
  engine::Vector3 GetPosition() const;  // of the body
  int GetFixedAxis() const;             // across the plane: 0 is x, 1 y, 2 z

  // Where a ray meets the plane on which one coordinate has that value.
  static engine::Vector3 RayToTargetXPos(const engine::Ray& ray, float targetX);
  static engine::Vector3 RayToTargetYPos(const engine::Ray& ray, float targetY);
  static engine::Vector3 RayToTargetZPos(const engine::Ray& ray, float targetZ);
  engine::Vector3 RayToAxisPlanePos(const engine::Ray& ray) const;  // alongside the plane: where the body is
  engine::Vector3 ClampPosition(engine::Vector3 position) const;
  void SetPosition(const engine::Vector3& position);
  void OffsetPosition(const engine::Vector3& offset);

  void OnEnabled() override;
  void OnReset() override;

 protected:
  void DragStartCustom(const engine::Ray& ray) override { SetPosition(RayToAxisPlanePos(ray)); }
  void DragUpdateCustom(const engine::Ray& ray) override { SetPosition(RayToAxisPlanePos(ray)); }
  void DragStopCustom(const engine::Ray& ray) override { SetPosition(RayToAxisPlanePos(ray)); }

 private:
  engine::Ref<engine::Rigidbody> _rigidbody;
  DraggableObject2AxisType _2axisType = DraggableObject2AxisType::XY;
  engine::Vector2 _axis1PositionLimits{-10, 10};  // from, to, in the world
  engine::Vector2 _axis2PositionLimits{-10, 10};
  engine::Vector3 _initialPosition;
  COMPONENT(DraggableObjectPosition2AxisController, DraggableObjectBase)
};

// Shows how far such a body can be dragged: a line, or a flat mesh of length 1, from one corner of its limits to the
// other.
class DraggableObjectPosition2AxisView : public engine::Component {
 public:
  void Setup();  // lays out the guide
  // For the events of a slow-down of time.
  void OnSlowdownStarted() { Show(true); }
  void OnSlowdownFinished() { Show(false); }

  void OnEnabled() override;
  void OnReset() override;

 private:
  void Show(bool isShown);

  engine::Ref<DraggableObjectPosition2AxisController> _controller;
  engine::Ref<engine::LineRenderer> _lineRenderer;
  engine::Ref<engine::MeshRenderer> _meshRenderer;
  engine::Ref<engine::Transform> _transform;
  bool _useLineRenderer = true;        // off: the mesh
  float _width = 0.2f;                 // of the mesh
  float _offset = 0.01f;               // the guide's place on the axis across the plane, in the world
  bool _enabledOnlyInSlowdown = true;  // off: always seen
  float _tilingPerUnitFactor = 4;      // how often the texture repeats on each unit of the mesh
  float _length = 0;
  engine::Ref<engine::Material> _materialInstance;
  COMPONENT(DraggableObjectPosition2AxisView, engine::Component)
};

// A button in the world. It works once, until it can be interacted with again.
class ClickableInteractiveObjectController : public DraggableObjectBase {
 public:
  engine::SceneEvent OnInteracted;

 protected:
  void DragStartCustom(const engine::Ray& ray) override;
  COMPONENT(ClickableInteractiveObjectController, DraggableObjectBase)
};

// Moves one body as the finger moves, wherever that is on the screen.
class DragObjectController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputDraggable;
  engine::Ref<engine::Transform> InitialPositionTransform;
  engine::Vector3 MinLimit{-1, -1, -1};  // of the box it stays in, as seen from that transform's position
  engine::Vector3 MaxLimit{1, 1, 1};
  float DragSpeed = 1;                        // units for a finger that crosses the screen's width
  engine::Vector3 InputXAxisOffset{1, 0, 0};  // where a finger that moves to the right takes it, in the world
  engine::Vector3 InputYAxisOffset{0, 1, 0};  // and one that moves up
  engine::Ref<engine::Rigidbody> RigidbodyToMove;
  bool CanMove = true;
  SafeEvent<engine::Vector3> OnPositionChanged;  // by how much it moved

  void MoveRigidbody(const engine::Vector3& moveDelta);

  void CustomUpdate() override {}
  void OnCreated() override;
  void OnDrawLines() override;

 private:
  void OnDragged(const engine::Vector3& pixels);

  COMPONENT(DragObjectController, GameplayBehaviourBaseUpdateable)
};
