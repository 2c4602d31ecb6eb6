/*
 * Keeps an object's place within its parent and works out its place in the world only when
 * somebody asks. Setters end in the local values and mark the transform and those below as stale;
 * World() then calls Refresh, which asks the parent first, so a chain is brought up to date from
 * the top down. Watched transforms that move are also listed until TellMoved passes it on to their
 * components.
 */
#include "Engine/Scene/Transform.h"

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/World.h"

namespace engine {

DESCRIBE(Transform,
         OPERATIONS(SetPosition, SetEuler, SetLocalPosition, SetLocalEuler, SetLocalScale, Translate, Rotate))

namespace {
// Handles, since a listed transform may be gone before TellMoved gets to it.
std::vector<Ref<Transform>> moved;
}

void Transform::TellMoved() {
  static std::vector<Ref<Transform>> told;
  // If OnMoved leads back here, told is still filled and the nested call returns; what moves
  // meanwhile waits in moved for the next call.
  if (moved.empty() || !told.empty()) return;
  told.swap(moved);
  for (const Ref<Transform>& entry : told) {
    Transform* transform = entry.Get();
    if (!transform) continue;
    // Cleared before the components are told, so that a move made by OnMoved is listed anew.
    transform->_isListed = false;
    transform->World();  // a stale place wouldn't notice the next move of a parent
    for (Component* component : transform->_object->_components) component->OnMoved();
  }
  told.clear();
}

// Whatever lies below a stale place is stale too, so a second move costs nothing until somebody has looked.
void Transform::MarkMoved() {
  HasChanged = true;
  // Comes before the stale check, because a transform that is stale already may have become
  // watched since.
  if (_isWatched && !_isListed) {
    _isListed = true;
    moved.push_back(this);
  }
  if (_isStale) return;
  _isStale = true;
  for (Transform* child : _children) child->MarkMoved();
}

void Transform::Refresh() const {
  _isStale = false;
  if (!_parent) {
    _world.position = _localPosition;
    _world.rotation = _localRotation;
    _world.scale = _localScale;
    _world.matrix = Matrix4::Placement(_localPosition, _localRotation, _localScale);
    return;
  }
  // With a parent at x 10, unturned and scaled by 2, a local x of 3 becomes 10 + 2 * 3 = 16.
  const Place& parent = _parent->World();
  _world.position = parent.matrix.TransformPoint(_localPosition);
  _world.rotation = parent.rotation * _localRotation;
  _world.scale = Scale(parent.scale, _localScale);
  _world.matrix = parent.matrix * Matrix4::Placement(_localPosition, _localRotation, _localScale);
}

void Transform::SetPosition(const Vector3& position) {
  SetLocalPosition(_parent ? _parent->ToLocalPoint(position) : position);
}
void Transform::SetRotation(const Quaternion& rotation) {
  // The world's rotation is the parent's times the local one, so the parent's inverse goes on the
  // left to get the local one back.
  SetLocalRotation(_parent ? _parent->GetRotation().Inverse() * rotation : rotation);
}
void Transform::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

void Transform::MoveQuietly(const Vector3& position, const Quaternion& rotation) {
  // Posing as listed keeps MarkMoved from listing this transform, while its watched children still
  // are. The old flag comes back afterwards, so an entry that was waiting already stays known.
  const bool wasListed = std::exchange(_isListed, true);
  SetPositionAndRotation(position, rotation);
  _isListed = wasListed;
}

void Transform::SetLocalPosition(const Vector3& position) {
  if (position == _localPosition) return;
  _localPosition = position;
  MarkMoved();
}
void Transform::SetLocalRotation(const Quaternion& rotation) {
  if (rotation == _localRotation) return;
  _localRotation = rotation.Normalized();
  MarkMoved();
}
void Transform::SetLocalScale(const Vector3& scale) {
  if (scale == _localScale) return;
  _localScale = scale;
  MarkMoved();
}

// Multiplied on the right, the turn is about its own axes; RotateWorld multiplies on the left
// instead.
void Transform::Rotate(const Vector3& degrees) { SetLocalRotation(_localRotation * Quaternion::Euler(degrees)); }
void Transform::RotateWorld(const Vector3& axis, float degrees) {
  SetRotation(Quaternion::AngleAxis(degrees, axis) * GetRotation());
}
void Transform::RotateAround(const Vector3& point, const Vector3& axis, float degrees) {
  const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
  // At x 3, half a turn about Up around a point at x 1 turns the offset 2 into -2 and ends at x
  // -1.
  SetPosition(point + turn * (GetPosition() - point));
  SetRotation(turn * GetRotation());
}
void Transform::LookAt(const Vector3& point, const Vector3& up) {
  SetRotation(Quaternion::LookRotation(point - GetPosition(), up));
}

void Transform::SetParent(const Ref<Transform>& parent, bool keepWorldPlace) {
  Transform* target = parent.Get();
  if (target == _parent) return;
  if (target && target->IsChildOf(*this)) {
    Log(LogLevel::Error, Join("\"", _object->Name, "\" can't hang below itself"), this);
    return;
  }
  // Read while the old parent is still linked, as the place in the world is derived from it.
  const Place place = World();
  Scene* scene = _object->_scene;
  if (_parent) {
    std::erase(_parent->_children, this);
  } else if (scene) {
    std::erase(scene->_roots, this);
  }
  _parent = target;
  if (target) {
    target->_children.push_back(this);
  } else if (scene) {
    scene->_roots.push_back(this);
  }
  if (keepWorldPlace) {
    _localPosition = target ? target->ToLocalPoint(place.position) : place.position;
    _localRotation = target ? target->GetRotation().Inverse() * place.rotation : place.rotation;
    const Vector3 scale = target ? target->GetWorldScale() : Vector3::One;
    // Below a parent scaled to 0 no local scale could keep the old one, so 0 is taken. Otherwise a
    // scale of 6 below a parent of 2 becomes 3.
    const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    _localScale = {divide(place.scale.x, scale.x), divide(place.scale.y, scale.y), divide(place.scale.z, scale.z)};
  }
  MarkMoved();
  Scene* newScene = target ? target->_object->_scene : scene;
  engine::World& world = engine::World::Get();
  // Entered before Refresh, which may call components that must be numbered and in their type's
  // list by then.
  if (newScene && newScene != scene) world.Enter(*_object, *newScene);
  // Needed within the same scene too: the new parent may be inactive where the old one was active,
  // or the other way round.
  if (newScene) world.Refresh(*_object);
}

Ref<Transform> Transform::GetRoot() const {
  const Transform* root = this;
  while (root->_parent) root = root->_parent;
  return const_cast<Transform*>(root);
}
Ref<Transform> Transform::GetChild(int index) const {
  return index >= 0 && index < GetChildCount() ? _children[index] : nullptr;
}

// Goes on in the first child of that name alone: with two children A, of which only the second has
// a B, "A/B" finds none.
Ref<Transform> Transform::FindChild(std::string_view path) const {
  const std::size_t slash = path.find('/');
  for (Transform* child : _children)
    if (child->_object->Name == path.substr(0, slash))
      return slash == std::string_view::npos ? child : child->FindChild(path.substr(slash + 1)).Get();
  return nullptr;
}

bool Transform::IsChildOf(const Transform& ancestor) const {
  for (const Transform* at = this; at; at = at->_parent)
    if (at == &ancestor) return true;
  return false;
}

int Transform::GetSiblingIndex() const {
  const std::vector<Transform*>* siblings = _parent           ? &_parent->_children
                                            : _object->_scene ? &_object->_scene->_roots
                                                              : nullptr;
  if (!siblings) return 0;
  return static_cast<int>(std::find(siblings->begin(), siblings->end(), this) - siblings->begin());
}
void Transform::SetSiblingIndex(int index) {
  std::vector<Transform*>* siblings = _parent           ? &_parent->_children
                                      : _object->_scene ? &_object->_scene->_roots
                                                        : nullptr;
  if (!siblings) return;
  // The index counts without this transform: of A, B, C, moving A to 1 gives B, A, C. One past the
  // end puts it last.
  std::erase(*siblings, this);
  siblings->insert(siblings->begin() + std::clamp(index, 0, static_cast<int>(siblings->size())), this);
}
}  // namespace engine
