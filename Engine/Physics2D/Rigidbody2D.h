#pragma once

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

class b2Body;

namespace engine {

// A thing that obeys physics in the plane of x and y; its z stays what it is. The 2D colliders on its object and below
// it are its shape. It is moved in the same three ways as a Rigidbody, which says what reads back when.
class Rigidbody2D : public Component {
 public:
  // All may be written at any time.
  float Mass = 1;  // kilograms
  float Drag = 0;  // part of its velocity that it loses in a second
  float AngularDrag = 0.05f;
  float GravityScale = 1;
  bool IsKinematic = false;  // goes only where it is moved to
  bool FreezeRotation = false;

  Vector2 GetPosition() const;
  float GetRotation() const;  // degrees, counter-clockwise; it counts on beyond a full turn
  void SetPosition(const Vector2& position);
  void SetRotation(float degrees);
  void MovePosition(const Vector2& position);
  void MoveRotation(float degrees);

  Vector2 GetVelocity() const;  // metres per second
  void SetVelocity(const Vector2& velocity);
  float GetAngularVelocity() const;  // degrees per second
  void SetAngularVelocity(float velocity);

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(Rigidbody2D, Component)

 private:
  friend class World2D;
  void Follow() const;  // the transform, where others moved that
  void Prepare(float step);
  void SpreadMass();
  void Show();  // by the transform

  b2Body* _body = nullptr;  // while it runs
  mutable Vector3 _shown;   // where the transform is since it was last written here
  mutable float _shownAngle = 0;
  mutable bool _isAhead = false;  // of the transform, which follows with the next step
  mutable bool _hasTarget = false;
  Vector2 _target;
  float _targetRotation = 0;
};

}  // namespace engine
