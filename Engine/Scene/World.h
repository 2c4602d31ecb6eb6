#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

namespace engine {

class ContentNode;

// Everything that lives while a game is played, and the order in which a frame runs. Games use Scene.h; this is for who
// runs them: the program's main loop and the tests.
class World {
 public:
  static World& Get();

  // Begins anew: destroys everything without a word, and sets the clock, chance and input back.
  void Reset();
  // The program ends: quitting calls, then disabled and destroyed ones.
  void Quit();
  void Frame(float seconds);  // by the clock on the wall; scaled inside
  void SetFocus(bool hasFocus);
  void SetPaused(bool isPaused);

  // The clock stands still, whatever its scale, until every hold is released: an ad covers the game.
  void Hold() { ++_holds; }
  void Release() { --_holds; }
  bool IsHeld() const { return _holds > 0; }

  // Puts objects read from content into a new scene, beside those that are open.
  Ref<Scene> Open(const std::string& name, const ContentNode& content, int index = -1);

  // ---------------------------------------------------------------------------------------- for the engine's own rooms
  // Puts an object that belongs to no scene under a parent, or at the top of the active scene, and brings it to life.
  Ref<SceneObject> Place(SceneObject* object, const Ref<Transform>& parent);
  // Calls into a component. What fails there is logged with the type and the object's name, and ends that call only.
  template <class Call>
  static void Guard(const Object& who, const Call& call) {
    try {
      call();
    } catch (const std::exception& failure) {
      LogFailure(who, failure);
    } catch (...) {
      LogFailure(who, "failed");
    }
  }
  static void LogFailure(const Object& who, const char* what);
  static void LogFailure(const Object& who, const std::exception& failure);  // names the field that was none

  void Start(const Ref<Component>& host, Routine routine, RoutineHandle& handle);
  void Stop(RunningRoutine& routine);
  void StopRoutinesOf(const Component& host, std::string_view method);  // all of them if no method is named
  void CallAfter(const Ref<Component>& target, float seconds, const Operation& operation);
  void CancelCalls(const Component& target, std::string_view operation);
  void Move(SceneObject& object, Scene& scene);
  Ref<Scene> GetKeeper();  // the scene that outlives the others

  bool IsQuitting() const { return _isQuitting; }

 private:
  friend class Component;
  friend class SceneObject;
  friend class Transform;
  friend class Copier;
  friend Ref<Scene> GetActiveScene();
  friend std::vector<Ref<Scene>> GetScenes();
  friend Ref<Scene> NewScene(const std::string&);
  friend void CloseScene(const Ref<Scene>&);
  friend void LoadScene(int);
  friend std::shared_ptr<SceneLoad> LoadSceneInBackground(int);
  friend void Destroy(const Ref<Object>&, float);
  friend void DestroyNow(const Ref<Object>&);
  friend Ref<SceneObject> FindObject(std::string_view);
  friend std::vector<Ref<SceneObject>> FindObjectsWithTag(std::string_view);
  friend Ref<SceneObject> FindObjectWithTag(std::string_view);

  // The components that want one of the calls, in order. Leaving one leaves a hole, so that a pass can go on.
  struct CallList {
    struct Row {
      std::vector<Component*> components;
      int holes = 0;
    };
    std::map<int, Row> rows;  // by order
  };
  enum CallKind { kFrame, kLateFrame, kPhysicsStep };
  struct DelayedCall {
    Ref<Component> target;
    const Operation* operation;
    double due;
    long long frame;
  };
  struct DelayedDestruction {
    Ref<Object> target;
    double due;
  };

  Ref<Scene> Open(const std::string& name, const std::vector<SceneObject*>& roots, int index);
  void Enter(SceneObject& object, Scene& scene);  // with all below it: from here on it can be found
  void Enter(Component& component);
  void Leave(Component& component);
  bool SetActivity(SceneObject& object, bool parentIsActive);
  void Refresh(SceneObject& object);  // brings the components' life in line with the flags
  void UpdateAll(const std::vector<SceneObject*>& objects, bool hasOrder);
  void UpdateBelow(SceneObject& object);
  void Update(Component& component);
  void Enlist(Component& component);
  void Dismiss(Component& component);
  template <class Hook>
  void Call(CallKind kind, const Hook& hook);
  void RunFirstFrames();
  void RunPhysics();
  void RunPhysicsStep(float seconds);  // step calls, simulation, contacts, routines that wait for it
  void ResumeRoutines(Routine::Until phase);
  bool Resume(RunningRoutine& routine);
  void RunDelayedCalls();
  void DestroyDue();
  void DestroyObject(SceneObject& object);
  void SwitchOffForGood(SceneObject& object);
  void Remove(SceneObject& object);
  void DestroyComponent(Component& component);
  void End(Component& component);
  void TellDestroyed(SceneObject& object);
  void Dismantle(SceneObject& object);
  void Close(Scene& scene);
  void RunLoads();

  std::vector<Ref<Scene>> _scenes;
  Ref<Scene> _keeper;
  std::vector<SceneObject*> _objects;  // in order of creation, with holes
  int _objectHoles = 0;
  std::array<CallList, 3> _calls;
  std::vector<Ref<Component>> _toStart;
  std::vector<RoutineHandle> _routines;
  int _resuming = 0;  // how deep
  std::vector<DelayedCall> _delayedCalls;
  std::vector<DelayedDestruction> _delayedDestructions;
  std::vector<Ref<Object>> _dying;
  std::vector<std::pair<int, std::shared_ptr<SceneLoad>>> _loads;  // asked for, in their order
  unsigned long long _lastNumber = 0;
  double _physicsTime = 0;
  bool _isQuitting = false;
  int _holds = 0;
};

}  // namespace engine
