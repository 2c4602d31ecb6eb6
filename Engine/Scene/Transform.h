#pragma once

#include <string_view>
#include <vector>

#include "Engine/Math/Matrix.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {

// Where an object is, and what hangs below it. Every object has one.
class Transform : public Component {
 public:
  // In the world.
  const Vector3& GetPosition() const { return World().position; }
  const Quaternion& GetRotation() const { return World().rotation; }
  Vector3 GetEuler() const { return GetRotation().GetEuler(); }   // degrees, 0 to 360
  const Vector3& GetWorldScale() const { return World().scale; }  // exact unless an ancestor is turned and stretched
  void SetPosition(const Vector3& position);
  void SetRotation(const Quaternion& rotation);
  void SetEuler(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
  void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);

  // Within the parent.
  const Vector3& GetLocalPosition() const { return _localPosition; }
  const Quaternion& GetLocalRotation() const { return _localRotation; }
  Vector3 GetLocalEuler() const { return _localRotation.GetEuler(); }
  const Vector3& GetLocalScale() const { return _localScale; }
  void SetLocalPosition(const Vector3& position);
  void SetLocalRotation(const Quaternion& rotation);
  void SetLocalEuler(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
  void SetLocalScale(const Vector3& scale);

  Vector3 GetRight() const { return GetRotation() * Vector3::Right; }
  Vector3 GetUp() const { return GetRotation() * Vector3::Up; }
  Vector3 GetForward() const { return GetRotation() * Vector3::Forward; }
  // These turn the object so that the one axis points there.
  void SetRight(const Vector3& direction) { SetRotation(Quaternion::FromTo(Vector3::Right, direction)); }
  void SetUp(const Vector3& direction) { SetRotation(Quaternion::FromTo(Vector3::Up, direction)); }
  void SetForward(const Vector3& direction) { SetRotation(Quaternion::LookRotation(direction)); }

  void Translate(const Vector3& way) { SetPosition(GetPosition() + way); }
  void TranslateLocal(const Vector3& way) { SetPosition(GetPosition() + GetRotation() * way); }  // along its own axes
  void Rotate(const Vector3& degrees);                                                           // about its own axes
  void RotateWorld(const Vector3& axis, float degrees);  // about an axis of the world
  void RotateAround(const Vector3& point, const Vector3& axis, float degrees);
  void LookAt(const Vector3& point, const Vector3& up = Vector3::Up);

  // Points know place and scale, directions neither, vectors scale only.
  Vector3 ToWorldPoint(const Vector3& local) const { return ToWorld().TransformPoint(local); }
  Vector3 ToLocalPoint(const Vector3& world) const { return ToLocal().TransformPoint(world); }
  Vector3 ToWorldDirection(const Vector3& local) const { return GetRotation() * local; }
  Vector3 ToLocalDirection(const Vector3& world) const { return GetRotation().Inverse() * world; }
  Vector3 ToWorldVector(const Vector3& local) const { return ToWorld().TransformVector(local); }
  Vector3 ToLocalVector(const Vector3& world) const { return ToLocal().TransformVector(world); }
  const Matrix4& ToWorld() const { return World().matrix; }
  Matrix4 ToLocal() const { return World().matrix.Inverse(); }

  // Keeps its place in the world, or else its place within the parent. None is the top of the scene.
  void SetParent(const Ref<Transform>& parent, bool keepWorldPlace = true);
  Ref<Transform> GetParent() const { return _parent; }
  Ref<Transform> GetRoot() const;
  int GetChildCount() const { return static_cast<int>(_children.size()); }
  Ref<Transform> GetChild(int index) const;  // none past the end
  const std::vector<Transform*>& GetChildren() const { return _children; }
  Ref<Transform> FindChild(std::string_view path) const;  // "Name" or "Name/Name", inactive ones too
  bool IsChildOf(const Transform& ancestor) const;        // its own child too
  int GetSiblingIndex() const;
  void SetSiblingIndex(int index);

  // Set whenever its place in the world changed; stays until somebody clears it.
  bool HasChanged = true;

  // For engine parts that follow transforms (physics): once watched, moving it is told to its object's components, by
  // OnMoved, when somebody next asks for that.
  void Watch() { _isWatched = true; }
  static void TellMoved();
  // For who keeps the components of this object up to date by themselves: only those of its children are told.
  void MoveQuietly(const Vector3& position, const Quaternion& rotation);

  COMPONENT(Transform, Component)

 private:
  friend class SceneObject;
  friend class Copier;
  friend class SceneBuilder;
  friend class World;

  struct Place {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};
    Matrix4 matrix;
  };
  const Place& World() const {
    if (_isStale) Refresh();
    return _world;
  }
  void Refresh() const;
  void MarkMoved();

  Vector3 _localPosition;
  Quaternion _localRotation;
  Vector3 _localScale{1, 1, 1};
  mutable Place _world;
  mutable bool _isStale = true;
  bool _isWatched = false;
  bool _isListed = false;
  Transform* _parent = nullptr;
  std::vector<Transform*> _children;
};

}  // namespace engine
