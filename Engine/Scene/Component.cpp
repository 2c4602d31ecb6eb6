/*
 * Switches a component and hands its routines and delayed calls to the World, which starts and
 * stops them with this component as their host. IsRunning joins the component's own switch with
 * the object's activity, so either can turn it off.
 */
#include "Engine/Scene/Component.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/World.h"

namespace engine {

const Type& Component::Describe() {
  static const Type& type = []() -> const Type& {
    TypeMaker maker("Component", nullptr, typeid(Component));
    maker.Add(Operations{{MakeOperation<Component, &Component::SetEnabled>("SetEnabled", &Component::SetEnabled)}});
    return maker.Finish();
  }();
  return type;
}
[[maybe_unused]] static const bool isRegistered = RegisterType(&Component::Describe);

void Component::ThrowObjectIsGone() const {
  throw NoneError(Join("a destroyed ", GetType().name, " has no object"), nullptr);
}
Transform& Component::GetTransform() const { return GetObject().GetTransform(); }
const char* Component::GetLabel() const { return _object ? _object->Name.c_str() : ""; }

void Component::SetEnabled(bool enabled) {
  if (_isEnabled == enabled) return;
  _isEnabled = enabled;
  // Without an object in a scene only the flag changes.
  if (_object && _object->GetScene()) World::Get().Update(*this);
}
bool Component::IsOnActiveObject() const { return _object && _object->IsActive(); }
bool Component::IsRunning() const { return _isEnabled && IsOnActiveObject(); }

RoutineHandle Component::StartRoutine(Routine routine) {
  // GetObject throws for a destroyed component, so _object can be used below. The null handle
  // returned here is accepted by StopRoutine.
  if (!GetObject().IsActive()) {
    Log(LogLevel::Error, Join("a routine can't start on \"", _object->Name, "\": the object is inactive"), this);
    return nullptr;
  }
  RoutineHandle handle;
  World::Get().Start(this, std::move(routine), handle);
  return handle;
}
void Component::StopRoutine(const RoutineHandle& routine) {
  if (routine) World::Get().Stop(*routine);
}
void Component::StopRoutines(std::string_view method) { World::Get().StopRoutinesOf(*this, method); }
// An empty name stands for every routine.
void Component::StopAllRoutines() { World::Get().StopRoutinesOf(*this, {}); }

void Component::CallAfter(float seconds, std::string_view operation) {
  const Operation* call = GetType().FindOperation(operation);
  // An operation that takes an argument is refused as well, since a later call has none to pass.
  if (!call || call->argument) {
    Log(LogLevel::Error, Join(GetType().name, " has no operation `", operation, "` to call later"), this);
    return;
  }
  World::Get().CallAfter(this, seconds, *call);
}
void Component::CancelCalls(std::string_view operation) { World::Get().CancelCalls(*this, operation); }

}  // namespace engine
