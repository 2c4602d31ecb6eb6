/*
 * Duplicates a scene object with all below it by walking the original's tree four times. The walks
 * are tied together by the twin pointer in the life record of each original object, transform and
 * component: Build sets it, Fill and Tell follow it, Forget clears it. The tree they produce is in
 * no scene until one of the free Copy functions hands it to World::Place.
 */
#include "Engine/Scene/Copier.h"

#include "Engine/Scene/World.h"

namespace engine {

// First everything exists, and each original knows its twin; then the fields are copied, so that references inside the
// tree find their way into the copy.
SceneObject* Copier::Copy(const SceneObject& original) {
  SceneObject* copy = Build(original);
  Fill(original);
  Tell(original);
  Forget(original);
  return copy;
}

// Makes the bare tree: names, flags, placement and links, with component fields still as their
// constructors left them. Components and children are appended in the original's order, which
// TwinOf relies on to match them by index.
SceneObject* Copier::Build(const SceneObject& original) {
  SceneObject* copy = new SceneObject(original.Name);
  copy->Tag = original.Tag;
  copy->Layer = original.Layer;
  copy->_isActiveSelf = original._isActiveSelf;
  original.GetLife()->twin = copy;
  const Transform& from = *original._transform;
  Transform& to = *copy->_transform;
  to._localPosition = from._localPosition;
  to._localRotation = from._localRotation;
  to._localScale = from._localScale;
  from.GetLife()->twin = &to;
  copy->_components.reserve(original._components.size());
  for (const Component* component : original._components) {
    Component* twin = static_cast<Component*>(component->GetType().makeObject());
    twin->_object = copy;
    twin->_isEnabled = component->_isEnabled;
    copy->_components.push_back(twin);
    component->GetLife()->twin = twin;
  }
  to._children.reserve(from._children.size());
  for (const Transform* child : from._children) {
    SceneObject* twin = Build(*child->_object);
    // Both ends of the link are set by hand, the parent here and the child list in the next line.
    // The topmost copy gets no parent; that is left to Place.
    twin->_transform->_parent = &to;
    to._children.push_back(twin->_transform);
  }
  return copy;
}

// Walks the original rather than the copy, because only the original's side holds the twin
// pointers.
void Copier::Fill(const SceneObject& original) {
  for (const Component* component : original._components) {
    const Type& type = component->GetType();
    CopyFields(component->GetLife()->twin, component, type);
  }
  for (const Transform* child : original._transform->_children) Fill(*child->_object);
}

// A separate walk after Fill, so that a component's OnCopied finds the fields of the whole copy
// filled, those of objects further down too.
void Copier::Tell(const SceneObject& original) {
  for (const Component* component : original._components) {
    Component& twin = *static_cast<Component*>(component->GetLife()->twin);
    World::Guard(twin, [&] { twin.OnCopied(*component); });
  }
  for (const Transform* child : original._transform->_children) Tell(*child->_object);
}

// Must visit everything that Build marked: a twin left behind would still point into this copy
// when the next one is made.
void Copier::Forget(const SceneObject& original) {
  original.GetLife()->twin = nullptr;
  original._transform->GetLife()->twin = nullptr;
  for (const Component* component : original._components) component->GetLife()->twin = nullptr;
  for (const Transform* child : original._transform->_children) Forget(*child->_object);
}

namespace {
void CheckCopied(const Ref<SceneObject>& original) {
  if (!original) ThrowNone(typeid(SceneObject), &original);
}
}  // namespace

Ref<SceneObject> Copy(const Ref<SceneObject>& original) { return Copy(original, Ref<Transform>()); }

Ref<SceneObject> Copy(const Ref<SceneObject>& original, const Ref<Transform>& parent) {
  CheckCopied(original);
  return World::Get().Place(Copier::Copy(*original), parent);
}

Ref<SceneObject> Copy(const Ref<SceneObject>& original, const Vector3& position, const Quaternion& rotation,
                      const Ref<Transform>& parent) {
  CheckCopied(original);
  SceneObject* copy = Copier::Copy(*original);
  Transform& transform = copy->GetTransform();
  // Position and rotation are meant in the world, but the transform stores them relative to its
  // parent, which the copy doesn't have yet. Under an unturned, unscaled parent at (10, 0, 0), the
  // position (12, 0, 0) becomes (2, 0, 0).
  transform.SetLocalPosition(parent ? parent->ToLocalPoint(position) : position);
  transform.SetLocalRotation(parent ? parent->GetRotation().Inverse() * rotation : rotation);
  return World::Get().Place(copy, parent);
}

// The copy's tree has the shape of the original's, so the way down leads to the same component.
Component* TwinOf(const Component* original, const Ref<SceneObject>& copy) {
  const SceneObject& from = original->GetObject();
  // The transform is kept apart from the component list, so the loop below would miss it.
  if (original == &from.GetTransform()) return &copy->GetTransform();
  // The index is checked against the copy too, as its list may have become shorter by now; the
  // answer is then none.
  for (std::size_t i = 0; i < from.GetComponents().size(); ++i)
    if (from.GetComponents()[i] == original && i < copy->GetComponents().size()) return copy->GetComponents()[i];
  return nullptr;
}

}  // namespace engine
