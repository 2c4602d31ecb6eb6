/*
 * Adds components to objects, switches objects on and off and searches the tree they form. A
 * search takes a plain function that turns a component into the wanted kind or null, so one walk
 * serves classes and interfaces alike. What changes an object inside a scene is passed on to
 * World, which makes the calls that follow.
 */
#include "Engine/Scene/SceneObject.h"

#include <algorithm>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/World.h"

namespace engine {

DESCRIBE(SceneObject, OPERATIONS(SetActive))

SceneObject::SceneObject(std::string name) : Name(std::move(name)), _transform(new engine::Transform) {
  _transform->_object = this;
}
SceneObject::~SceneObject() = default;

void SceneObject::SetActive(bool active) {
  if (_isActiveSelf == active) return;
  _isActiveSelf = active;
  if (_scene) World::Get().Refresh(*this);
}

Ref<Component> SceneObject::Add(const Type& type) {
  if (!type.makeObject || !type.Is(engine::Component::Describe())) {
    LogError("can't add a ", type.name, " to \"", Name, "\"");
    return nullptr;
  }
  Component* component = static_cast<Component*>(type.makeObject());
  component->_object = this;
  _components.push_back(component);
  // Before Enter and Update, so that OnCreated already finds the collider fitted.
  if (type.Is(Collider::Describe())) static_cast<Collider*>(component)->FitToMesh();
  if (_scene) {
    World::Get().Enter(*component);
    World::Get().Update(*component);
  }
  return component;
}

void* SceneObject::FindComponent(Kind kind) const {
  if (void* found = kind(_transform)) return found;
  for (Component* component : _components)
    if (void* found = kind(component)) return found;
  return nullptr;
}

void* SceneObject::FindUpwards(Kind kind) const {
  for (const Transform* at = _transform; at; at = at->_parent)
    if (void* found = at->_object->FindComponent(kind)) return found;
  return nullptr;
}

void* SceneObject::FindDownwards(Kind kind, bool evenInactive) const {
  // In a scene _isActive counts the ancestors too. A template never has it set, so there each
  // child's own flag is asked below, while that of the template searched from is not.
  if (_scene && !_isActive && !evenInactive) return nullptr;
  if (void* found = FindComponent(kind)) return found;
  for (const Transform* child : _transform->_children) {
    if (!_scene && !evenInactive && !child->_object->_isActiveSelf) continue;
    if (void* found = child->_object->FindDownwards(kind, evenInactive)) return found;
  }
  return nullptr;
}

void SceneObject::EachComponent(Take take) const {
  take.take(take.list, _transform);
  for (Component* component : _components) take.take(take.list, component);
}

void SceneObject::EachBelow(Take take, bool evenInactive) const {
  if (_scene && !_isActive && !evenInactive) return;
  EachComponent(take);
  for (const Transform* child : _transform->_children)
    if (_scene || evenInactive || child->_object->_isActiveSelf) child->_object->EachBelow(take, evenInactive);
}

void SceneObject::SendMessage(std::string_view operation) {
  // The handles are collected first, so a call may add or destroy components: one that is gone
  // reads as none. Operations that take an argument are passed over.
  for (const Ref<Component>& component : FindAllInChildren<Component>())
    if (component)
      if (const Operation* call = component->GetType().FindOperation(operation); call && !call->argument)
        World::Guard(*component, [&] { call->call(component.Get(), nullptr); });
}

}  // namespace engine
