#pragma once

#include <string_view>
#include <vector>

#include "Engine/Scene/Routine.h"
#include "Engine/Types/Type.h"

namespace engine {

class SceneObject;
class Transform;
class Collider;
class Collider2D;
class RenderTexture;
struct Collision;
struct Collision2D;
struct PointerEvent;

// A piece of behaviour on a scene object. Everything a game does is written as components.
//
// Life: created once, when the object is first active, parents before children; enabled right after, and whenever the
// component's own switch or the object's activity brings it back; first frame once, before its first step or frame.
// Created and enabled run inside the call that loads the scene, copies the template or adds the component; a failure in
// any hook is logged and ends that call only.
//
// A disabled component keeps everything but its per-frame, late and physics-step calls: its methods, listeners,
// contacts and routines go on.
class Component : public Object {
 public:
  // A destroyed component, whose routine somebody else still runs, has neither: asking fails like a handle to nothing.
  SceneObject& GetObject() const {
    if (!_object) ThrowObjectIsGone();
    return *_object;
  }
  Transform& GetTransform() const;
  const char* GetLabel() const override;  // the object's name

  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool enabled);
  bool IsRunning() const;  // enabled, on an object that is active
  bool IsOnActiveObject() const;

  // Components by class, base class or interface; none if there is none.
  template <class T>
  Ref<T> Find() const;  // on the same object
  template <class T>
  Ref<T> FindInParents() const;  // the same object first
  template <class T>
  Ref<T> FindInChildren(bool evenInactive = false) const;  // the same object first, then depth first
  template <class T>
  std::vector<Ref<T>> FindAll() const;
  template <class T>
  std::vector<Ref<T>> FindAllInChildren(bool evenInactive = false) const;

  // Runs at once up to its first wait. This component is its host, whosever method it is: it ends when the host's
  // object is deactivated or destroyed. Stopping one that has ended is harmless.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutine(const RoutineHandle& routine);
  void StopRoutines(std::string_view method);  // each running one of that name: StopRoutines("FadeCRT")
  void StopAllRoutines();

  // Calls one of its own operations after so many scaled seconds, whether or not it is still enabled then. Each request
  // adds a call. The operation must be described with OPERATIONS.
  void CallAfter(float seconds, std::string_view operation);
  void CancelCalls(std::string_view operation = {});  // of every operation, if none is named

  unsigned long long GetNumber() const { return _number; }  // its own for good, higher than of those created before

  using Self = Component;
  static const Type& Describe();
  const Type& GetType() const override { return Describe(); }

  // ------------------------------------------------------------------------------------------------ the engine's hooks
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnFirstFrame() {}
  virtual void OnPhysicsStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}  // after every OnFrame, routine, tween and animation of the frame
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnQuitting() {}  // the program ends: before the disabled and destroyed calls
  virtual void OnFocus(bool hasFocus) {}
  virtual void OnPause(bool isPaused) {}
  // Fills references that the author left empty, from the object itself, its parents or its children. Called for what
  // content describes; never for copies, nor for components added in code.
  virtual void OnReset() {}
  // On a copy that has its fields and is in no scene yet, for run-time state that it can't do without. Ref::Twin leads
  // from the original's tree into its own.
  virtual void OnCopied(const Component& original) {}

  // The place in the world changed, for the engine's parts that follow it: see Transform::Watch.
  virtual void OnMoved() {}

  virtual void OnCollisionBegin(const Collision&) {}
  virtual void OnCollisionStay(const Collision&) {}
  virtual void OnCollisionEnd(const Collision&) {}
  virtual void OnTriggerEnter(Collider& other) {}
  virtual void OnTriggerStay(Collider& other) {}
  virtual void OnTriggerExit(Collider& other) {}
  virtual void OnCollisionBegin2D(const Collision2D&) {}
  virtual void OnCollisionStay2D(const Collision2D&) {}
  virtual void OnCollisionEnd2D(const Collision2D&) {}
  virtual void OnTriggerEnter2D(Collider2D& other) {}
  virtual void OnTriggerStay2D(Collider2D& other) {}
  virtual void OnTriggerExit2D(Collider2D& other) {}

  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}
  virtual void OnPointerClick(const PointerEvent&) {}
  virtual void OnPointerDragBegin(const PointerEvent&) {}
  virtual void OnPointerDrag(const PointerEvent&) {}
  virtual void OnPointerDragEnd(const PointerEvent&) {}
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}

  virtual void OnVisible() {}    // the first camera sees the object's renderer
  virtual void OnInvisible() {}  // the last one no longer does
  virtual void OnImageEffect(RenderTexture& source, RenderTexture& target) {}  // on a camera, after it has drawn
  virtual void OnAnimatorMove() {}  // takes over the root motion of the object's animator
  virtual void OnDrawLines() {}     // designers' lines, see Lines.h

 protected:
  ~Component() override = default;

 private:
  friend class SceneObject;
  friend class Transform;
  friend class World;
  friend class Copier;
  friend class SceneBuilder;

  [[noreturn]] void ThrowObjectIsGone() const;

  SceneObject* _object = nullptr;
  std::vector<RoutineHandle> _routines;  // that it hosts, and some that have ended
  unsigned long long _number = 0;        // order of creation
  int _slots[3] = {-1, -1, -1};          // places in the lists of frame, late-frame and physics-step calls
  int _typeSlot = -1;                    // place among the instances of its type
  bool _isEnabled = true;
  bool _isCreated = false;
  bool _isRunning = false;  // between its enabled and disabled calls
  bool _isStarted = false;  // had its first-frame call
  bool _isDestroyed = false;
};

}  // namespace engine

#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/Transform.h"  // whoever knows components knows where they are
