#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scene/Component.h"

namespace engine {

class Scene;

// The component as a T, if it is one: a class, one of its bases, or an interface.
template <class T>
void* AsKind(Component* component) {
  if constexpr (std::is_base_of_v<Component, T>) {
    static_assert(std::is_same_v<typename T::Self, T>, "the class needs COMPONENT(Class, Base)");
    return component->GetType().Is(T::Describe()) ? static_cast<T*>(component) : nullptr;
  } else {
    return dynamic_cast<T*>(component);
  }
}

// A thing in a scene: a name, a place, and the components that make it what it is.
//
// A template is an object outside every scene: its fields and children can be read and written, nothing on it runs.
class SceneObject final : public Object {
 public:
  std::string Name;
  std::string Tag;
  int Layer = 0;  // 0 to 31, see Layers.h

  Transform& GetTransform() const { return *_transform; }
  Scene* GetScene() const { return _scene; }  // none for a template
  bool IsTemplate() const { return !_scene; }
  const char* GetLabel() const override { return Name.c_str(); }

  // Its own flag, and whether all its ancestors' are on too. Switching runs the enabled and disabled calls at once.
  void SetActive(bool active);
  bool IsActiveSelf() const { return _isActiveSelf; }
  bool IsActive() const { return _isActive; }

  template <class T>
  Ref<T> Find() const {
    return static_cast<T*>(FindComponent(&AsKind<T>));
  }
  template <class T>
  Ref<T> FindInParents() const {
    return static_cast<T*>(FindUpwards(&AsKind<T>));
  }
  template <class T>
  Ref<T> FindInChildren(bool evenInactive = false) const {
    return static_cast<T*>(FindDownwards(&AsKind<T>, evenInactive));
  }
  template <class T>
  std::vector<Ref<T>> FindAll() const {
    return Collect<T>([this](auto take) { EachComponent(take); });
  }
  template <class T>
  std::vector<Ref<T>> FindAllInChildren(bool evenInactive = false) const {
    return Collect<T>([=, this](auto take) { EachBelow(take, evenInactive); });
  }
  const std::vector<Component*>& GetComponents() const { return _components; }  // its transform is not among them

  // Created and enabled have run when this returns, if the object is active.
  template <class T>
  Ref<T> Add() {
    return static_cast<T*>(Add(T::Describe()).Get());
  }
  template <class T>
  Ref<T> FindOrAdd() {
    if (Ref<T> found = Find<T>()) return found;
    return Add<T>();
  }
  Ref<Component> Add(const Type& type);

  // Calls the operation of that name on every component of the object and of its active descendants that has one.
  void SendMessage(std::string_view operation);

  ASSET(SceneObject, void)

 private:
  friend class Component;
  friend class Transform;
  friend class World;
  friend class Copier;
  friend class SceneBuilder;
  friend Ref<SceneObject> NewObject(const std::string&, const Ref<Transform>&);

  using Kind = void* (*)(Component*);
  struct Take {  // a plain callback: collecting must not cost a std::function
    void* list;
    void (*take)(void* list, Component*);
  };

  explicit SceneObject(std::string name);
  ~SceneObject() override;
  void* FindComponent(Kind kind) const;
  void* FindUpwards(Kind kind) const;
  void* FindDownwards(Kind kind, bool evenInactive) const;
  void EachComponent(Take take) const;
  void EachBelow(Take take, bool evenInactive) const;
  template <class T, class Walk>
  static std::vector<Ref<T>> Collect(Walk walk) {
    std::vector<Ref<T>> found;
    walk(Take{&found, [](void* list, Component* component) {
                if (void* match = AsKind<T>(component))
                  static_cast<std::vector<Ref<T>>*>(list)->push_back(static_cast<T*>(match));
              }});
    return found;
  }

  Transform* _transform;
  std::vector<Component*> _components;
  Scene* _scene = nullptr;
  int _slot = -1;
  bool _isActiveSelf = true;
  bool _isActive = false;
  bool _isDying = false;
};

// --------------------------------------------------------------------------------------------------------- Component's

template <class T>
Ref<T> Component::Find() const {
  return GetObject().Find<T>();
}
template <class T>
Ref<T> Component::FindInParents() const {
  return GetObject().FindInParents<T>();
}
template <class T>
Ref<T> Component::FindInChildren(bool evenInactive) const {
  return GetObject().FindInChildren<T>(evenInactive);
}
template <class T>
std::vector<Ref<T>> Component::FindAll() const {
  return GetObject().FindAll<T>();
}
template <class T>
std::vector<Ref<T>> Component::FindAllInChildren(bool evenInactive) const {
  return GetObject().FindAllInChildren<T>(evenInactive);
}

}  // namespace engine
