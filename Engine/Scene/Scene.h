#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// The objects that were loaded together. Scenes are numbered and named by the pack; one is the active one, where new
// objects go.
class Scene final : public Object {
 public:
  std::string Name;
  int Index = -1;                 // its place in the pack; -1 for one made in code
  bool HasOwnPhysics = false;     // made by NewScene; all others share one
  bool SimulatesByItself = true;  // off: somebody steps its physics by hand

  std::vector<Ref<SceneObject>> GetRoots() const;  // in their order
  const char* GetLabel() const override { return Name.c_str(); }

  ASSET(Scene, void)

 private:
  friend class World;
  friend class Transform;
  std::vector<Transform*> _roots;
};

Ref<Scene> GetActiveScene();
std::vector<Ref<Scene>> GetScenes();           // the loaded ones, without the one that keeps objects across loads
Ref<Scene> NewScene(const std::string& name);  // empty, with a physics of its own
void CloseScene(const Ref<Scene>& scene);      // destroys what is in it, at the end of the frame
void MoveToScene(const Ref<SceneObject>& object, const Ref<Scene>& scene);

// Loads a scene of the pack at the end of the frame; the open ones are destroyed. A scene that is broken or isn't
// there is logged, and ends the program.
void LoadScene(int index);
void LoadScene(std::string_view name);
int CountScenes();  // in the pack
// The object and what is below it stay when another scene is loaded.
void KeepAcrossScenes(const Ref<SceneObject>& object);

// A scene that is read at the end of the frame, while the open ones go on. It takes over as soon as it may:
// `co_await Until([&] { return load->IsDone(); })`.
struct SceneLoad {
  bool MayActivate = true;
  bool HasFailed = false;  // the log says why; the program ends after this frame
  float Progress = 0;      // 0.9 once read, 1 when active or failed
  bool IsReady() const { return Progress >= 0.9f; }
  bool IsDone() const { return Progress >= 1; }
};
std::shared_ptr<SceneLoad> LoadSceneInBackground(int index);

// In the loaded scenes, active objects only, in the order of their creation.
void* FindFirstKind(const Type* type, void* (*kind)(Component*), const std::type_info& info);
std::vector<Component*> FindEveryKind(const Type* type, void* (*kind)(Component*), const std::type_info& info);
template <class T>
const Type* TypeOrNone() {
  if constexpr (std::is_base_of_v<Component, T>) return &T::Describe();
  return nullptr;
}
template <class T>
Ref<T> FindInScenes() {
  return static_cast<T*>(FindFirstKind(TypeOrNone<T>(), &AsKind<T>, typeid(T)));
}
template <class T>
std::vector<Ref<T>> FindAllInScenes() {
  std::vector<Ref<T>> found;
  for (Component* component : FindEveryKind(TypeOrNone<T>(), &AsKind<T>, typeid(T)))
    found.push_back(static_cast<T*>(AsKind<T>(component)));
  return found;
}
Ref<Component> FindInScenes(const Type& type);  // for a type that was found by its name
Ref<SceneObject> FindObject(std::string_view name);
Ref<SceneObject> FindObjectWithTag(std::string_view tag);
std::vector<Ref<SceneObject>> FindObjectsWithTag(std::string_view tag);

Ref<SceneObject> NewObject(const std::string& name, const Ref<Transform>& parent = nullptr);

// Copies of a template, or of an object that lives. Its fields are copied, references inside it lead into the copy;
// what happened to it since is not. Created and enabled have run when this returns.
Ref<SceneObject> Copy(const Ref<SceneObject>& original);  // as it is placed, at the top of the scene
Ref<SceneObject> Copy(const Ref<SceneObject>& original, const Ref<Transform>& parent);  // the same place in the parent
Ref<SceneObject> Copy(const Ref<SceneObject>& original, const Vector3& position, const Quaternion& rotation,
                      const Ref<Transform>& parent = nullptr);  // in the world, with a parent too
// Given a component of a template, these copy the whole object and hand back the copy's component.
Component* TwinOf(const Component* original, const Ref<SceneObject>& copy);
template <class T, class... Place>
requires std::is_base_of_v<Component, T> Ref<T> Copy(const Ref<T>& original, const Place&... place) {
  return static_cast<T*>(TwinOf(original.operator->(), Copy(Ref<SceneObject>(&original->GetObject()), place...)));
}

// Destroys an object with all below it, one component, or an asset made in code, at the end of the frame; until then it
// answers everything. Twice is harmless. Seconds are scaled.
void Destroy(const Ref<Object>& target, float seconds = 0);
void DestroyNow(const Ref<Object>& target);  // for authoring tools

// Anything static that must begin anew with each run of a game: `inline static PerRun<SafeEvent<int>> OnPicked;`
void AtEndOfRun(void (*reset)(void*), void* value);
template <class T>
class PerRun {
 public:
  PerRun() {
    AtEndOfRun([](void* value) { *static_cast<T*>(value) = T(); }, &_value);
  }
  T& operator*() { return _value; }
  T* operator->() { return &_value; }

 private:
  T _value{};
};

}  // namespace engine
