/*
 * Runs the life of all that is in the scenes: it enters objects, switches components on and off,
 * calls their hooks, resumes routines, steps physics, loads scenes and takes objects down. Frame
 * fixes the order of these. Since a call may change the very lists being walked, entries that
 * leave become null holes which are packed later, loops go by index or over a copy of handles, and
 * state flags are set before the call they belong to. Destroying and loading are queued and done
 * at the end of a frame.
 */
#include "Engine/Scene/World.h"

#include <algorithm>
#include <set>

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/InverseKinematics.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Content/Pack.h"
#include "Engine/Content/SceneReader.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Physics2D/World2D.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Drawing.h"

namespace engine {

const Type& RunningRoutine::GetType() const {
  static const Type& type = TypeMaker("Routine", nullptr, typeid(RunningRoutine)).Finish();
  return type;
}
DESCRIBE(Scene)

namespace {

struct Resetter {
  void (*reset)(void*);
  void* value;
};
// Made on first use, so that AtEndOfRun works even from the constructor of another static object.
std::vector<Resetter>& Resetters() {
  static std::vector<Resetter> resetters;
  return resetters;
}

// Moves the entries up over the holes in their old order and writes each new index through slotOf:
// A, null, B becomes A, B, and the slot of B goes from 2 to 1. An index taken before is no longer
// good afterwards.
template <class Slot>
void Compact(std::vector<Component*>& list, int& holes, const Slot& slotOf) {
  std::size_t kept = 0;
  for (Component* component : list) {
    if (!component) continue;
    slotOf(*component) = static_cast<int>(kept);
    list[kept++] = component;
  }
  list.resize(kept);
  holes = 0;
}

std::string NameInLog(const Object& who) { return Join(who.GetType().name, " on \"", who.GetLabel(), "\""); }

// Which field a handle is: of who failed, or else of any component in the scenes. Nothing if it is no field.
std::string NameField(const Object& who, const void* handle) {
  std::string way;
  if (LocateInFields(&who, who.GetType(), handle, way)) return Join(", in `", way.substr(1), "`");
  for (const Type* type : AllTypes())
    for (const Component* other : type->instances)
      if (other && LocateInFields(other, *type, handle, way))
        return Join(", in `", way.substr(1), "` of ", NameInLog(*other));
  return "";
}

// What fails in every frame would bury the rest of the log.
void LogOnce(const Object& who, const char* what, const void* handle) {
  static PerRun<std::set<std::string>> known;
  // The field isn't part of what is remembered, so NameField's search through all instances only
  // runs the first time a line comes up.
  const std::string line = Join(NameInLog(who), ": ", what);
  if (known->insert(line).second) Log(LogLevel::Error, handle ? line + NameField(who, handle) : line, &who);
}

}  // namespace

// An entry stays registered and is called in every Reset, so value must stay valid from one run to
// the next.
void AtEndOfRun(void (*reset)(void*), void* value) { Resetters().push_back({reset, value}); }

World& World::Get() {
  static World& world = *new World;  // never destroyed: handles in static storage may outlive everything else
  return world;
}

void World::LogFailure(const Object& who, const char* what) { LogOnce(who, what, nullptr); }
void World::LogFailure(const Object& who, const std::exception& failure) {
  // Only a NoneError carries the handle that was empty, and with it the log can name the field.
  const NoneError* none = dynamic_cast<const NoneError*>(&failure);
  LogOnce(who, failure.what(), none ? none->Handle : nullptr);
}

// -------------------------------------------------------------------------------------------------- a component's life

void World::Enter(SceneObject& object, Scene& scene) {
  // An object that changes scenes keeps its slot and the numbers of its components; only its scene
  // pointer is written. One that comes from outside every scene gets all of them here.
  const bool isNew = !object._scene;
  object._scene = &scene;
  if (isNew) {
    object._slot = static_cast<int>(_objects.size());
    _objects.push_back(&object);
    for (Component* component : object._components) Enter(*component);
  }
  for (Transform* child : object._transform->_children) Enter(*child->_object, scene);
}

// Numbers rise with each component entered, whatever its type, and that is the order in which
// searches give their results.
void World::Enter(Component& component) {
  const Type& type = component.GetType();
  component._number = ++_lastNumber;
  component._typeSlot = static_cast<int>(type.instances.size());
  type.instances.push_back(&component);
}

// Leaves a hole instead of shifting those behind it, and packs once more than half are holes: in a
// list of 10, the sixth does it. The slot of -1 makes a second call do nothing.
void World::Leave(Component& component) {
  if (component._typeSlot < 0) return;
  const Type& type = component.GetType();
  type.instances[component._typeSlot] = nullptr;
  component._typeSlot = -1;
  if (++type.holes * 2 > static_cast<int>(type.instances.size()))
    Compact(type.instances, type.holes, [](Component& c) -> int& { return c._typeSlot; });
}

// True if any type below asks for an order of its own.
bool World::SetActivity(SceneObject& object, bool parentIsActive) {
  // Only flags are written here. The whole tree has its new state before UpdateBelow or UpdateAll
  // makes the first call.
  object._isActive = parentIsActive && object._isActiveSelf;
  bool hasOrder = false;
  for (const Component* component : object._components) hasOrder |= component->GetType().order != 0;
  // With |= the right side is evaluated even if an order was found already; || would skip children
  // and leave their flags old.
  for (Transform* child : object._transform->_children) hasOrder |= SetActivity(*child->_object, object._isActive);
  return hasOrder;
}

void World::Refresh(SceneObject& object) {
  const Transform* parent = object._transform->_parent;
  const bool wasActive = object._isActive;
  // A root has no parent to ask and counts as below something active, unless it is being
  // destroyed.
  const bool hasOrder = SetActivity(object, parent ? parent->_object->_isActive : !object._isDying);
  // If it was inactive and stays so, nothing below it was running or will be, and no call is due.
  if (wasActive || object._isActive) UpdateAll({&object}, hasOrder);
}

// Without orders the objects are gone through as the tree has them, each object's components
// before its children. With orders, all components are sorted over the whole tree, and equal ones
// keep their place: orders 0, -5, 0 run as second, first, third. Handles are gathered, since an
// early call may destroy a later component.
void World::UpdateAll(const std::vector<SceneObject*>& objects, bool hasOrder) {
  if (!hasOrder) {
    for (SceneObject* object : objects) UpdateBelow(*object);
    return;
  }
  std::vector<Ref<Component>> components;
  for (SceneObject* object : objects)
    for (const Ref<Component>& component : object->FindAllInChildren<Component>(true)) components.push_back(component);
  std::stable_sort(components.begin(), components.end(), [](const Ref<Component>& a, const Ref<Component>& b) {
    return a->GetType().order < b->GetType().order;
  });
  for (const Ref<Component>& component : components)
    if (component) Update(*component);
}

// By index: a call may add components and children.
void World::UpdateBelow(SceneObject& object) {
  for (std::size_t i = 0; i < object._components.size(); ++i) Update(*object._components[i]);
  const std::vector<Transform*>& children = object._transform->_children;
  for (std::size_t i = 0; i < children.size();) {
    const Transform* child = children[i];
    UpdateBelow(*child->_object);
    if (i < children.size() && children[i] == child) ++i;  // else it has left, and the next one has its place
  }
}

// Every call may switch the component or its object again, so each step looks at the flags as they are by then.
void World::Update(Component& component) {
  if (component._isDestroyed) return;
  // OnCreated waits for an active object but not for the component's own switch, so a disabled one
  // is created too. The flag is set first, so that an Update from within the call doesn't create
  // it again.
  if (component._object->_isActive && !component._isCreated) {
    component._isCreated = true;
    Guard(component, [&] { component.OnCreated(); });
  }
  const bool shouldRun = component._isEnabled && component._object->_isActive && component._isCreated;
  if (shouldRun != component._isRunning) {
    component._isRunning = shouldRun;
    if (shouldRun) {
      // Enlisted before OnEnabled: if that call disables the component, the nested Dismiss must
      // find its slots, or it would stay in the lists switched off.
      Enlist(component);
      Guard(component, [&] { component.OnEnabled(); });
    } else {
      Dismiss(component);
      Guard(component, [&] { component.OnDisabled(); });
    }
  }
  // Routines go on when just their component is disabled, but end with the activity of its object.
  if (!component._object->_isActive) StopRoutinesOf(component, {});
}

void World::Enlist(Component& component) {
  // Until its OnFirstFrame it waits here and gets no other hook. RunFirstFrames comes back with
  // _isStarted set, and then the rows are filled.
  if (!component._isStarted) {
    _toStart.push_back(&component);
    return;
  }
  // In the order of CallKind, as the same index picks the list that Call walks.
  constexpr unsigned kHooks[] = {kFrameHook, kLateFrameHook, kPhysicsStepHook};
  const Type& type = component.GetType();
  for (int kind = 0; kind < 3; ++kind) {
    // A type without the hook stays out of that list, and a slot of 0 or more means it is in
    // already.
    if (!(type.hooks & kHooks[kind]) || component._slots[kind] >= 0) continue;
    CallList::Row& row = _calls[kind].rows[type.order];
    component._slots[kind] = static_cast<int>(row.components.size());
    row.components.push_back(&component);
  }
}

void World::Dismiss(Component& component) {
  for (int kind = 0; kind < 3; ++kind) {
    if (component._slots[kind] < 0) continue;
    CallList::Row& row = _calls[kind].rows[component.GetType().order];
    // Call may be walking this row, so the entry becomes a hole that Call skips and packs away
    // after its loop.
    row.components[component._slots[kind]] = nullptr;
    ++row.holes;
    component._slots[kind] = -1;
  }
}

void World::RunFirstFrames() {
  // What is created by these calls gets its own in the same go.
  while (!_toStart.empty()) {
    // Taken out as a whole, because the calls below append to _toStart.
    std::vector<Ref<Component>> due = std::exchange(_toStart, {});
    std::stable_sort(due.begin(), due.end(), [](const Ref<Component>& a, const Ref<Component>& b) {
      // The order of a component that is gone can't be asked; such handles are put before all
      // others, which keeps the comparison consistent.
      return a && b ? a->GetType().order < b->GetType().order : !a && b;
    });
    for (const Ref<Component>& component : due) {
      // One that was switched off and on while it waited is listed twice, and the second entry is
      // dropped here. One that is off now gets listed again by Enlist when it is switched on.
      if (!component || component->_isStarted || !component->_isRunning) continue;
      // Set before Enlist, which would otherwise put it back into _toStart and keep the outer loop
      // going.
      component->_isStarted = true;
      Enlist(*component);
      Guard(*component, [&] { component->OnFirstFrame(); });
    }
  }
}

template <class Hook>
void World::Call(CallKind kind, const Hook& hook) {
  for (auto& [order, row] : _calls[kind].rows) {
    const std::size_t count = row.components.size();  // who joins now is called from the next time on
    // The row is read anew for each index, as a call may make the vector grow or turn a later
    // entry into a hole.
    for (std::size_t i = 0; i < count; ++i)
      if (Component* component = row.components[i]) Guard(*component, [&] { hook(*component); });
    // Only after the loop: packing within it would shift components past i and leave them without
    // their call.
    if (row.holes > 0) Compact(row.components, row.holes, [kind](Component& c) -> int& { return c._slots[kind]; });
  }
}

// ------------------------------------------------------------------------------------------------------------- a frame

void World::Frame(float seconds) {
  // A negative time counts as 0, and a stall of 2 seconds as a third of one.
  Time::UnscaledStep = std::clamp(seconds, 0.0f, Time::MaximumStep);
  Time::Step = IsHeld() ? 0 : Time::UnscaledStep * std::max(Time::Scale, 0.0f);
  Time::Unscaled += Time::UnscaledStep;
  const double before = std::exchange(Time::Now, Time::Now + Time::Step);
  ++Time::Frame;

  Input::BeginFrame();
  SendPointerEvents();
  // A button that stops the clock stops this frame too: a goal reached or a life lost in it would count for nothing.
  if (Time::Scale <= 0 || IsHeld()) {
    // Takes back what was added above. Unscaled and UnscaledStep keep theirs, as they go on in a
    // pause.
    Time::Now = before;
    Time::Step = 0;
  }
  // The first frame has nothing to blend with. Later ones go a fifth of the way: from 0.02, a step
  // of 0.12 gives 0.04.
  Time::SmoothedStep = Time::Frame == 1 ? Time::Step : Lerp(Time::SmoothedStep, Time::Step, 0.2f);
  RunFirstFrames();

  RunPhysics();
  Navigation::Walk(Time::Step);

  Call(kFrame, [](Component& component) { component.OnFrame(); });
  RunDelayedCalls();
  ResumeRoutines(Routine::Until::Frame);

  RunTweens();
  LimbSolverBase::UndoAll();
  Animator::AnimateAll();
  LimbSolverBase::SolveAll();
  ParticleSystem::AdvanceAll();
  // After tweens and animation, so that it can correct what they did, and before drawing, so that
  // the correction shows in this frame.
  Call(kLateFrame, [](Component& component) { component.OnLateFrame(); });

  DrawFrame();
  AudioSource::AdvanceAll();
  ResumeRoutines(Routine::Until::EndOfFrame);
  // These two come last, when the frame's hooks and routines are through, so that ending objects
  // and closing scenes doesn't happen in the middle of walking them.
  DestroyDue();
  RunLoads();
}

// As many steps as the time since the last one holds. Within them, the clock shows theirs.
void World::RunPhysics() {
  // What is left over is less than a step, also where steps have become shorter since; and none is due in a pause.
  if (Time::Step > 0) _physicsTime = std::min<double>(_physicsTime, Time::PhysicsStep) + Time::Step;
  // Asked before each step, since hooks may write PhysicsStep. With a length of 0 the time would
  // never be used up, so none is due then.
  const auto isStepDue = [this] {
    return Time::Step > 0 && Time::PhysicsStep > 0 && _physicsTime >= Time::PhysicsStep;
  };
  if (isStepDue()) PhysicsWorld::UnblendAll();  // back to where their last step left them
  while (isStepDue()) {
    _physicsTime -= Time::PhysicsStep;
    const float step = std::exchange(Time::Step, Time::PhysicsStep);
    // Each step gets its share of the frame's unscaled time. At a Scale of 0.5, a frame of 0.04
    // has a scaled step of 0.02, so a physics step of 0.02 reads as 0.04 unscaled.
    const float unscaledStep = std::exchange(Time::UnscaledStep, Time::UnscaledStep * Time::PhysicsStep / step);
    // What is still to be stepped is how far this step lies behind the frame: with 0.025 left it
    // reads Now - 0.025, and the next one, with 0.005 left, Now - 0.005.
    const double now = std::exchange(Time::Now, Time::Now - _physicsTime);
    RunPhysicsStep(Time::PhysicsStep);
    Time::Step = step;
    Time::UnscaledStep = unscaledStep;
    Time::Now = now;
  }
  // The share of a step that is left over: 0.005 of 0.02 gives 0.25.
  PhysicsWorld::BlendAll(Time::PhysicsStep > 0 ? static_cast<float>(_physicsTime / Time::PhysicsStep) : 0);
}

void World::RunPhysicsStep(float seconds) {
  // Before the simulation, so that what the hooks set counts in this step; routines waiting for
  // the step go on after it and find its result.
  Call(kPhysicsStep, [](Component& component) { component.OnPhysicsStep(); });
  PhysicsWorld::StepAll(seconds);
  World2D::Get().Step(seconds);
  ResumeRoutines(Routine::Until::PhysicsStep);
}

// ------------------------------------------------------------------------------------------------------------ routines

void World::Start(const Ref<Component>& host, Routine routine, RoutineHandle& handle) {
  // Written before the routine starts, so that its first stretch can already reach itself through
  // the handle.
  handle = Make<RunningRoutine>();
  handle->_host = host;
  handle->_body = std::move(routine);
  std::vector<RoutineHandle>& hosted = host->_routines;
  // Ended routines are swept out only when the vector is full and would have to grow, so most
  // starts don't search it.
  if (hosted.size() == hosted.capacity()) std::erase(hosted, nullptr);
  hosted.push_back(handle);
  // A copy, because handle is the caller's and may be written over while the routine runs.
  const RoutineHandle running = handle;
  _routines.push_back(running);  // before it runs: its first words may stop it
  Resume(*running);
}

// Runs it up to its next wait; false, and the handles read as none, once it has ended.
bool World::Resume(RunningRoutine& routine) {
  // Stays false if Advance throws, so a routine that fails ends like one that has returned.
  bool goesOn = false;
  routine._isInside = true;
  try {
    goesOn = routine._body.Advance();
  } catch (const std::exception& failure) {  // by now its host may be gone
    LogFailure(routine._host ? *routine._host : routine, failure);
  }
  routine._isInside = false;
  // Stop only leaves a flag when it is called from inside the routine; the end follows here, when
  // the body is no longer running.
  if (!goesOn || routine._isStopped) {
    Object::End(&routine);
    return false;
  }
  routine._wait = routine._body.CurrentWait();
  // ResumeRoutines compares this with the current frame, so that a wait for the next frame can't
  // be over in the same one.
  routine._since = Time::Frame;
  // The moment is kept in the clock it is compared with later: a scaled wait stands still in a
  // pause, a real one doesn't.
  if (routine._wait.until == Routine::Until::Scaled) {
    routine._due = Time::Now + routine._wait.seconds;
  } else if (routine._wait.until == Routine::Until::Real) {
    routine._due = Time::Real() + routine._wait.seconds;
  }
  return true;
}

void World::Stop(RunningRoutine& routine) {
  if (routine._isInside) {
    routine._isStopped = true;  // it ends itself: its frame can't go while it runs
  } else {
    Object::End(&routine);
  }
}

// An empty method stops all routines of the host. Each handle is asked again, as stopping one may
// have ended another.
void World::StopRoutinesOf(const Component& host, std::string_view method) {
  const std::vector<RoutineHandle> routines = host._routines;  // what ends may start others
  for (const RoutineHandle& routine : routines)
    if (routine && (method.empty() || routine->_body.IsCalled(method))) Stop(*routine);
}

void World::ResumeRoutines(Routine::Until phase) {
  // Routines started meanwhile are appended behind this count and wait for the next call. The loop
  // goes by index, since appending may move the vector.
  const std::size_t count = _routines.size();
  bool hasEnded = false;
  ++_resuming;
  for (std::size_t i = 0; i < count; ++i) {
    RunningRoutine* routine = _routines[i].Get();
    if (!routine) {
      hasEnded = true;
      continue;
    }
    // Its body is further down the stack, having stepped physics by hand, and can't be entered a
    // second time.
    if (routine->_isInside) continue;
    const Routine::Until until = routine->_wait.until;
    const bool isNew = routine->_since >= Time::Frame;
    bool isDue = false;
    switch (phase) {
      case Routine::Until::PhysicsStep:
      case Routine::Until::EndOfFrame:
        isDue = until == phase;
        break;
      default:
        // Only this phase minds whether the wait is new. A routine that begins to wait for the end
        // of the frame during OnFrame goes on in that same frame.
        if (isNew || until == Routine::Until::PhysicsStep || until == Routine::Until::EndOfFrame) break;
        if (until == Routine::Until::Frame) isDue = true;
        if (until == Routine::Until::Scaled) isDue = Time::Now >= routine->_due;
        if (until == Routine::Until::Real) isDue = Time::Real() >= routine->_due;
        if (until == Routine::Until::Condition) {
          isDue = true;  // a question that fails ends the routine, by way of the routine itself
          Guard(*routine->_host, [&] { isDue = routine->_wait.ask(routine->_wait.question); });
        }
    }
    // The handle is looked at again, because asking the condition may have ended the routine.
    if (isDue && _routines[i] && !Resume(*routine)) hasEnded = true;
  }
  // A routine may step physics by hand, which resumes others meanwhile: the list is only tidied when all are through.
  if (--_resuming == 0 && hasEnded) std::erase_if(_routines, [](const RoutineHandle& routine) { return !routine; });
}

void World::CallAfter(const Ref<Component>& target, float seconds, const Operation& operation) {
  // The frame is kept so that even a delay of 0 runs no earlier than the next frame. The operation
  // is held by pointer and must outlive the wait.
  _delayedCalls.push_back({target, &operation, Time::Now + seconds, Time::Frame});
}
// Only empties the entry, as RunDelayedCalls may be walking the list; that one erases it at its
// end. An empty name cancels all calls to the target.
void World::CancelCalls(const Component& target, std::string_view operation) {
  for (DelayedCall& call : _delayedCalls)
    if (call.target == &target && (operation.empty() || call.operation->name == operation)) call.target = nullptr;
}
void World::RunDelayedCalls() {
  for (std::size_t i = 0; i < _delayedCalls.size(); ++i) {
    // A copy, since the call may add others and move the list. The entry is emptied before the
    // call and so can't run twice; those added now are reached by the loop but held back by their
    // frame.
    const DelayedCall call = _delayedCalls[i];
    if (!call.target || call.due > Time::Now || call.frame >= Time::Frame) continue;
    _delayedCalls[i].target = nullptr;
    Guard(*call.target, [&] { call.operation->call(call.target.Get(), nullptr); });
  }
  std::erase_if(_delayedCalls, [](const DelayedCall& call) { return !call.target; });
}

// --------------------------------------------------------------------------------------------------------- destruction

void Destroy(const Ref<Object>& target, float seconds) {
  // Nothing ends here: what is due at once waits for DestroyDue, so the target can still be used
  // until then. A delay counts scaled time and stands still in a pause.
  if (!target) return;
  World& world = World::Get();
  if (seconds > 0) {
    world._delayedDestructions.push_back({target, Time::Now + seconds});
  } else {
    world._dying.push_back(target);
  }
}

// An object takes its components and all below it along, a component goes alone, and anything else
// just ends. None fits no branch and is passed over.
void DestroyNow(const Ref<Object>& target) {
  World& world = World::Get();
  if (SceneObject* object = dynamic_cast<SceneObject*>(target.Get())) {
    world.DestroyObject(*object);
  } else if (Component* component = dynamic_cast<Component*>(target.Get())) {
    world.DestroyComponent(*component);
  } else if (target) {
    Object::End(target.Get());
  }
}

void World::DestroyDue() {
  for (DelayedDestruction& delayed : _delayedDestructions)
    if (delayed.due <= Time::Now) _dying.push_back(std::exchange(delayed.target, nullptr));
  std::erase_if(_delayedDestructions, [](const DelayedDestruction& delayed) { return !delayed.target; });
  // Calls made on the way may destroy more, so batches are taken until none comes. What was listed
  // twice, or went with its parent, reads as none by its turn.
  while (!_dying.empty())
    for (const Ref<Object>& target : std::exchange(_dying, {})) DestroyNow(target);
}

void World::DestroyObject(SceneObject& object) {
  // Stops a second destruction that starts from one of the calls below. All is switched off first,
  // then told, and only then taken apart, so OnDisabled and OnDestroyed still find the objects
  // around them. A template is taken apart without calls.
  if (object._isDying) return;
  SwitchOffForGood(object);
  if (object._scene) TellDestroyed(object);
  Remove(object);
}

void World::SwitchOffForGood(SceneObject& object) {
  // Keeps Refresh from making a root active again if a call switches it on while it goes.
  object._isDying = true;
  if (!object._scene) return;
  SetActivity(object, false);
  UpdateBelow(object);
}

// Only the top one is unlinked from its parent or scene; those below go with the lists that
// Dismantle takes over.
void World::Remove(SceneObject& object) {
  Transform* transform = object._transform;
  if (transform->_parent) {
    std::erase(transform->_parent->_children, transform);
  } else if (object._scene) {
    std::erase(object._scene->_roots, transform);
  }
  Dismantle(object);
}

void World::TellDestroyed(SceneObject& object) {
  for (std::size_t i = 0; i < object._components.size(); ++i) {
    Component& component = *object._components[i];
    // OnDestroyed is only for components that had OnCreated, and the flag set ahead of the call
    // keeps it to one time.
    if (component._isCreated && !std::exchange(component._isDestroyed, true))
      Guard(component, [&] { component.OnDestroyed(); });
  }
  const std::vector<Transform*>& children = object._transform->_children;
  for (std::size_t i = 0; i < children.size(); ++i) TellDestroyed(*children[i]->_object);
}

// The last stage, without calls to hooks: children end before their parent, and components before
// their object. The lists are taken out first, so that nobody finds an ended entry in them.
void World::Dismantle(SceneObject& object) {
  for (Transform* child : std::exchange(object._transform->_children, {})) Dismantle(*child->_object);
  for (Component* component : std::exchange(object._components, {})) {
    Dismiss(*component);
    End(*component);
  }
  if (object._slot >= 0) {
    _objects[object._slot] = nullptr;
    // Packs as Leave does for components, once more than half are holes. The order is kept, so
    // FindObject goes on finding the one entered first.
    if (++_objectHoles * 2 > static_cast<int>(_objects.size())) {
      std::size_t kept = 0;
      for (SceneObject* other : _objects) {
        if (!other) continue;
        other->_slot = static_cast<int>(kept);
        _objects[kept++] = other;
      }
      _objects.resize(kept);
      _objectHoles = 0;
    }
  }
  // The transform isn't among the components, so it needs an end of its own.
  Object::End(object._transform);
  Object::End(&object);
}

void World::DestroyComponent(Component& component) {
  SceneObject& object = *component._object;
  if (&component == object._transform) {
    Log(LogLevel::Error, Join("the transform of \"", object.Name, "\" can't be destroyed alone"), &component);
    return;
  }
  if (component._isDestroyed) return;
  // Set to false before OnDisabled, so that an Update from within that call doesn't make it a
  // second time.
  if (std::exchange(component._isRunning, false)) {
    Dismiss(component);
    Guard(component, [&] { component.OnDisabled(); });
  }
  if (!std::exchange(component._isDestroyed, true) && component._isCreated)
    Guard(component, [&] { component.OnDestroyed(); });
  std::erase(object._components, &component);
  End(component);
}

// Leaves its type's list first, so that no search comes upon an ended component.
void World::End(Component& component) {
  Leave(component);
  StopRoutinesOf(component, {});
  // Its memory stays while others run its routines, but that of its object doesn't.
  if (component.GetLife()->keepers > 0) component._object = nullptr;
  Object::End(&component);
}

// -------------------------------------------------------------------------------------------------------------- scenes

Ref<Scene> World::GetKeeper() {
  // This scene isn't in _scenes, so RunLoads, which closes those, leaves it and its objects alone.
  // Quit closes it by itself.
  if (!_keeper) {
    _keeper = Make<Scene>();
    _keeper->Name = "Kept across scenes";
  }
  return _keeper;
}

Ref<Scene> GetActiveScene() {
  World& world = World::Get();
  // The front of the list is the active scene. An empty one is made if there is none, so callers
  // get a scene in any case.
  if (world._scenes.empty()) world._scenes.push_back(Make<Scene>());
  return world._scenes.front();
}
std::vector<Ref<Scene>> GetScenes() { return World::Get()._scenes; }

Ref<Scene> NewScene(const std::string& name) {
  GetActiveScene();  // the new one is never the active one
  Ref<Scene> scene = Make<Scene>();
  scene->Name = name;
  scene->HasOwnPhysics = true;
  World::Get()._scenes.push_back(scene);
  return scene;
}

// Who hears of its end still finds all the others.
void World::Close(Scene& scene) {
  while (!scene._roots.empty()) {  // some may bring new ones
    // Roots that calls add from here on aren't in this copy and get their three passes on the next
    // turn; one that has ended reads as none.
    const std::vector<Ref<SceneObject>> roots = scene.GetRoots();
    for (const Ref<SceneObject>& root : roots)
      if (root) SwitchOffForGood(*root);
    for (const Ref<SceneObject>& root : roots)
      if (root) TellDestroyed(*root);
    for (const Ref<SceneObject>& root : roots)
      if (root) Remove(*root);
  }
  std::erase(_scenes, Ref<Scene>(&scene));
}
void CloseScene(const Ref<Scene>& scene) {
  if (!scene) return;
  // The roots are only queued for DestroyDue, while the scene itself is off the list when this
  // returns.
  for (const Ref<SceneObject>& root : scene->GetRoots()) Destroy(root);
  std::erase(World::Get()._scenes, scene);
}

std::vector<Ref<SceneObject>> Scene::GetRoots() const {
  std::vector<Ref<SceneObject>> roots;
  for (const Transform* root : _roots) roots.push_back(&root->GetObject());
  return roots;
}

void World::Move(SceneObject& object, Scene& scene) {
  if (object._scene == &scene) return;
  // Detached first, keeping its place in the world; this puts it among the roots of its old scene,
  // from which the next line takes it.
  object._transform->SetParent(nullptr);
  if (object._scene) std::erase(object._scene->_roots, object._transform);
  scene._roots.push_back(object._transform);
  Enter(object, scene);
  // MarkMoved doesn't go on below a place that is stale already, so the flag is cleared to send it
  // through the whole tree.
  object._transform->_isStale = false;  // so that all below learn of their new surroundings
  object._transform->MarkMoved();
}
void MoveToScene(const Ref<SceneObject>& object, const Ref<Scene>& scene) { World::Get().Move(*object, *scene); }
void KeepAcrossScenes(const Ref<SceneObject>& object) { MoveToScene(object, World::Get().GetKeeper()); }

Ref<Scene> World::Open(const std::string& name, const ContentNode& content, int index) {
  return Open(name, ReadObjects(content), index);
}

Ref<Scene> World::Open(const std::string& name, const std::vector<SceneObject*>& roots, int index) {
  Ref<Scene> scene = Make<Scene>();
  scene->Name = name;
  scene->Index = index;
  _scenes.push_back(scene);
  // All roots are entered and all flags set before the first call, so that an OnCreated can find
  // any active object of the scene, wherever it stands in the content.
  bool hasOrder = false;
  for (SceneObject* root : roots) {
    scene->_roots.push_back(root->_transform);
    Enter(*root, *scene);
  }
  for (SceneObject* root : roots) hasOrder |= SetActivity(*root, true);
  UpdateAll(roots, hasOrder);
  return scene;
}

// Only queued: the change comes when RunLoads gets to it, and the code after this call still runs
// in the old scene.
void LoadScene(int index) { LoadSceneInBackground(index); }
void LoadScene(std::string_view name) {
  const int index = Pack::Get().FindScene(name);
  if (index < 0) {
    LogError("no scene \"", name, "\" in the pack");
    QuitProgram();
  } else {
    LoadScene(index);
  }
}
int CountScenes() { return Pack::Get().CountScenes(); }

std::shared_ptr<SceneLoad> LoadSceneInBackground(int index) {
  // Shared with the queue: the caller can read Progress and HasFailed, and hold the change back by
  // MayActivate.
  auto load = std::make_shared<SceneLoad>();
  World::Get()._loads.emplace_back(index, load);
  return load;
}

void World::RunLoads() {
  for (std::size_t i = 0; i < _loads.size(); ++i) {
    const auto [index, load] = _loads[i];
    try {
      const ContentNode& content = Pack::Get().GetScene(index);
      load->Progress = 0.9f;
      // The entry stays queued at 0.9 and is tried again in the next frame, until the caller
      // allows it.
      if (!load->MayActivate) continue;
      const std::vector<SceneObject*> roots = ReadObjects(content);
      while (!_scenes.empty()) Close(*_scenes.front());  // the open scenes only go for a sound one
      Time::SceneLoadedAt = Time::Now;
      Open(Pack::Get().GetSceneName(index), roots, index);
    } catch (const std::exception& failure) {
      LogError(failure.what());
      // A failed load leaves the queue like a finished one, with Progress at 1, so HasFailed is
      // what tells them apart.
      load->HasFailed = true;
      QuitProgram();
    }
    load->Progress = 1;
    // Steps back by one while erasing, so that the loop's ++i lands on the entry that moved up. At
    // 0 the unsigned i wraps around and comes back to 0.
    _loads.erase(_loads.begin() + static_cast<std::ptrdiff_t>(i--));
  }
}

Ref<SceneObject> World::Place(SceneObject* object, const Ref<Transform>& parent) {
  // Taken before any call, as OnCreated may destroy the object; the caller then gets a handle that
  // reads as none.
  const Ref<SceneObject> handle = object;
  Transform* transform = object->_transform;
  Scene* scene = parent ? parent->_object->_scene : GetActiveScene().Get();
  // Linked directly and not by SetParent, so the local place stays as it is and now counts within
  // the parent.
  transform->_parent = parent.Get();
  (parent ? parent->_children : scene->_roots).push_back(transform);
  transform->_isStale = false;  // so that the new surroundings reach all below
  transform->MarkMoved();
  if (scene) {  // none below a template
    Enter(*object, *scene);
    Refresh(*object);
  }
  return handle;
}

Ref<SceneObject> NewObject(const std::string& name, const Ref<Transform>& parent) {
  return World::Get().Place(new SceneObject(name), parent);
}

// ----------------------------------------------------------------------------------------------------------- searching

void* FindFirstKind(const Type* type, void* (*kind)(Component*), const std::type_info& info) {
  if (!type) {
    for (Component* component : FindEveryKind(nullptr, kind, info)) return kind(component);
    return nullptr;
  }
  Component* first = nullptr;
  // Each type's list is in rising number, as Enter appends and Compact keeps the order. Its first
  // active component is therefore its earliest, and only these few are compared.
  for (const Type* derived : TypesDerivedFrom(*type)) {
    for (Component* component : derived->instances) {
      if (!component || !component->IsOnActiveObject()) continue;
      if (!first || component->GetNumber() < first->GetNumber()) first = component;
      break;
    }
  }
  return first ? kind(first) : nullptr;
}

std::vector<Component*> FindEveryKind(const Type* type, void* (*kind)(Component*), const std::type_info&) {
  std::vector<Component*> found;
  const std::vector<const Type*>& types = type ? TypesDerivedFrom(*type) : AllTypes();
  // Each list is in order by itself, so sorting by number is only needed when more than one type
  // has given something.
  int families = 0;
  for (const Type* derived : types) {
    bool isChecked = type != nullptr;  // an interface is a matter of the type: the first instance tells for all
    const std::size_t before = found.size();
    for (Component* component : derived->instances) {
      if (!component) continue;
      if (!isChecked && !kind(component)) break;
      isChecked = true;
      if (component->IsOnActiveObject()) found.push_back(component);
    }
    families += found.size() > before;
  }
  if (families > 1)
    std::sort(found.begin(), found.end(), [](Component* a, Component* b) { return a->GetNumber() < b->GetNumber(); });
  return found;
}

Ref<Component> FindInScenes(const Type& type) {
  // Every component passes as a Component, so the type alone decides here.
  return static_cast<Component*>(FindFirstKind(&type, &AsKind<Component>, *type.info));
}

Ref<SceneObject> FindObject(std::string_view name) {
  // Looks through all scenes, the kept one too, in the order objects were entered. Inactive
  // objects aren't found, nor are templates, which have no slot in this list.
  for (SceneObject* object : World::Get()._objects)
    if (object && object->IsActive() && object->Name == name) return object;
  return nullptr;
}
std::vector<Ref<SceneObject>> FindObjectsWithTag(std::string_view tag) {
  std::vector<Ref<SceneObject>> found;
  for (SceneObject* object : World::Get()._objects)
    if (object && object->IsActive() && object->Tag == tag) found.push_back(object);
  return found;
}
Ref<SceneObject> FindObjectWithTag(std::string_view tag) {
  for (SceneObject* object : World::Get()._objects)
    if (object && object->IsActive() && object->Tag == tag) return object;
  return nullptr;
}

// ------------------------------------------------------------------------------------------------------- start and end

void World::Quit() {
  // Set before the calls, so that it holds in all of them. OnQuitting goes round before the first
  // scene closes, the kept scene goes after the others, and DestroyDue ends what those calls
  // passed to Destroy.
  _isQuitting = true;
  for (const Type* type : AllTypes())
    for (std::size_t i = 0; i < type->instances.size(); ++i)
      if (Component* component = type->instances[i]; component && component->_isCreated)
        Guard(*component, [&] { component->OnQuitting(); });
  while (!_scenes.empty()) Close(*_scenes.front());
  if (_keeper) Close(*_keeper);
  DestroyDue();
}

// Goes to components on active objects, even disabled ones, in the order of their numbers.
// SetPaused does the same and leaves the clock alone.
void World::SetFocus(bool hasFocus) {
  for (Component* component : FindEveryKind(&Component::Describe(), &AsKind<Component>, typeid(Component)))
    Guard(*component, [&] { component->OnFocus(hasFocus); });
}
void World::SetPaused(bool isPaused) {
  for (Component* component : FindEveryKind(&Component::Describe(), &AsKind<Component>, typeid(Component)))
    Guard(*component, [&] { component->OnPause(isPaused); });
}

void World::Reset() {
  // Comes first, because its calls still use the clock and the lists; what they queue is thrown
  // away below. The registered resets run once the world is empty.
  Quit();
  _keeper = nullptr;
  _calls = {};
  _toStart.clear();
  _routines.clear();
  _delayedCalls.clear();
  _delayedDestructions.clear();
  _loads.clear();
  _physicsTime = 0;
  _isQuitting = false;
  _holds = 0;
  for (const Resetter& resetter : Resetters()) resetter.reset(resetter.value);
  Time::Step = Time::UnscaledStep = Time::SmoothedStep = 0;
  Time::Now = Time::Unscaled = Time::SceneLoadedAt = 0;
  Time::PhysicsStep = 0.02f;
  Time::Scale = 1;
  Time::Frame = 0;
  // The same seed for each run, so that it draws the same numbers again.
  Random::Seed(0);
}

double Time::Real() { return Clock ? Clock() : Unscaled; }

}  // namespace engine
