/*
 * Fires bursts of particles, either by a text ID or on a system that a component refers to
 * directly. A ParticleSystemEmit with AddToDictionary set is registered in IDToEmitDict while it
 * is enabled. The static calls look an emitter up there and pass the work to its own methods,
 * which place PSTransform and then emit. The invokers hold only IDs and a place to emit at, and go
 * through those static calls, so they work only while the emitter they name is registered. The
 * components at the end skip the dictionary and need their references set.
 */
#include "ZidFramework/Effects/ParticleEmission.h"

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Platform/Log.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

void ParticleSystemUtilityZid::SetStartColor(ParticleSystem& ps, const Color& c) { ps.StartColor = c; }
// StartColor is a setting of its own, not a plain Color: writing assigns the colour to the whole
// setting, while reading takes only its Color member.
Color ParticleSystemUtilityZid::GetStartColor(const ParticleSystem& ps) { return ps.StartColor.Color; }
void ParticleSystemUtilityZid::SetEmissionEnabled(ParticleSystem& ps, bool value) { ps.Emission.Enabled = value; }

// ------------------------------------------------------------------------------------------------------------- emitter

DESCRIBE(ParticleSystemEmit, FIELDS(PS, PSTransform, DefaultEmitCount, ID, AddToDictionary), OVERLOAD(Emit, int),
         OVERLOADS(Emit, const Vector3&))

Ref<ParticleSystemEmit> ParticleSystemEmit::FindByID(const std::string& id) { return IDToEmitDict->Find(id); }

namespace {

// Runs the action at once on the emitter found, which is why the callers' lambdas may capture
// their arguments by reference. An unknown ID is logged and the caller carries on.
template <class Action>
void WithEmitter(const std::string& id, const Action& action) {
  if (const Ref<ParticleSystemEmit> emitter = ParticleSystemEmit::FindByID(id)) {
    action(*emitter);
  } else {
    LogError("No ParticleSystemEmit with ID \"", id, "\"");
  }
}

}  // namespace

void ParticleSystemEmit::Emit(const std::string& id) {
  WithEmitter(id, [](ParticleSystemEmit& emitter) { emitter.Emit(); });
}
void ParticleSystemEmit::Emit(const std::string& id, const Vector3& position) {
  WithEmitter(id, [&](ParticleSystemEmit& emitter) { emitter.Emit(position); });
}
void ParticleSystemEmit::Emit(const std::string& id, const Vector3& position, const Quaternion& rotation) {
  WithEmitter(id, [&](ParticleSystemEmit& emitter) { emitter.Emit(position, rotation); });
}
// Changes the system itself, so later bursts from any caller have this colour too, until it is set
// again.
void ParticleSystemEmit::ChangeStartColor(const std::string& id, const Color& c) {
  WithEmitter(id, [&](ParticleSystemEmit& emitter) { ParticleSystemUtilityZid::SetStartColor(*emitter.PS, c); });
}

void ParticleSystemEmit::Emit(int count) { PS->Emit(count); }
// The transform must move before the burst for the particles to start there. It is not moved back,
// so a later burst without a position comes from this place.
void ParticleSystemEmit::Emit(int count, const Vector3& position) {
  PSTransform->SetPosition(position);
  Emit(count);
}
// Each overload sets one thing and hands on the rest: Emit(5, p, r) turns the transform, Emit(5,
// p) moves it, and Emit(5) releases the particles. The rotation stays as well.
void ParticleSystemEmit::Emit(int count, const Vector3& position, const Quaternion& rotation) {
  PSTransform->SetRotation(rotation);
  Emit(count, position);
}

void ParticleSystemEmit::OnEnabled() {
  if (AddToDictionary) IDToEmitDict->Register(*this, *this);
}
// The flag is read again here, so it has to keep its value while the component is enabled;
// otherwise registering and unregistering do not match.
void ParticleSystemEmit::OnDisabled() {
  if (AddToDictionary) IDToEmitDict->Unregister(*this);
}
void ParticleSystemEmit::OnReset() {
  FillOwn(*this, PS);
  FillOwn(*this, PSTransform);
}

// --------------------------------------------------------------------------------------------------------- by their ID

DESCRIBE(ParticleSystemEmitInvoker, FIELDS(ID, _myTransform), OVERLOADS(Emit, const Vector3&),
         OPERATIONS(EmitWithMyPosition, EmitWithMyPositionAndRotation))

void ParticleSystemEmitInvoker::Emit() { ParticleSystemEmit::Emit(ID); }
void ParticleSystemEmitInvoker::Emit(const Vector3& position) { ParticleSystemEmit::Emit(ID, position); }
// Fills in _myTransform here as well as in OnReset, since the next line needs it.
void ParticleSystemEmitInvoker::EmitWithMyPosition() {
  FillOwn(*this, _myTransform);
  Emit(_myTransform->GetPosition());
}
// Calls the static version directly, because the rotation has to go along with the position.
void ParticleSystemEmitInvoker::EmitWithMyPositionAndRotation() {
  FillOwn(*this, _myTransform);
  ParticleSystemEmit::Emit(ID, _myTransform->GetPosition(), _myTransform->GetRotation());
}
void ParticleSystemEmitInvoker::OnReset() { FillOwn(*this, _myTransform); }

DESCRIBE(ParticleSystemEmitInvokerAdvanced,
         FIELDS(ID, ReferenceTransform, UseCustomRotation, CustomRotation, _myTransform),
         OVERLOADS(Emit, const Vector3&), OPERATIONS(EmitWithMyPosition))

void ParticleSystemEmitInvokerAdvanced::Emit() { Emit(ReferenceTransform->GetPosition()); }
// The switch affects only the rotation. With UseCustomRotation on, ReferenceTransform is not read
// here, but the version without arguments still takes its position from it.
void ParticleSystemEmitInvokerAdvanced::Emit(const Vector3& position) {
  ParticleSystemEmit::Emit(ID, position,
                           UseCustomRotation ? Quaternion::Euler(CustomRotation) : ReferenceTransform->GetRotation());
}
// Emits at this object's position, yet turned like ReferenceTransform or by CustomRotation, not by
// its own rotation.
void ParticleSystemEmitInvokerAdvanced::EmitWithMyPosition() {
  FillOwn(*this, _myTransform);
  Emit(_myTransform->GetPosition());
}
void ParticleSystemEmitInvokerAdvanced::OnReset() {
  FillOwn(*this, ReferenceTransform);
  FillOwn(*this, _myTransform);
}

DESCRIBE(ParticleSystemEmitInvokerMultiple, FIELDS(IDList), OVERLOADS(Emit, const Vector3&),
         OPERATIONS(EmitWithMyPosition, EmitWithMyPositionAndRotation))

void ParticleSystemEmitInvokerMultiple::Emit() {
  // An unknown ID is logged for itself, and the remaining ones still emit.
  for (const std::string& id : IDList) ParticleSystemEmit::Emit(id);
}
void ParticleSystemEmitInvokerMultiple::Emit(const Vector3& position) {
  for (const std::string& id : IDList) ParticleSystemEmit::Emit(id, position);
}
// The explicit Vector3 is a copy that lasts until the whole loop in Emit is done, so all emitters
// get the same place even if one of them moves this object.
void ParticleSystemEmitInvokerMultiple::EmitWithMyPosition() { Emit(Vector3(GetTransform().GetPosition())); }
void ParticleSystemEmitInvokerMultiple::EmitWithMyPositionAndRotation() {
  const Vector3 position = GetTransform().GetPosition();  // one of the emitters may carry this object along
  const Quaternion rotation = GetTransform().GetRotation();
  for (const std::string& id : IDList) ParticleSystemEmit::Emit(id, position, rotation);
}

DESCRIBE(ParticleSystemEmitSetColor, FIELDS(ID, Color), OVERLOADS(SetColor, const engine::Color&))

void ParticleSystemEmitSetColor::SetColor(const engine::Color& c) {
  // An unknown ID is passed over silently here, unlike in ChangeStartColor, which logs an error.
  if (const Ref<ParticleSystemEmit> emitter = ParticleSystemEmit::FindByID(ID))
    ParticleSystemUtilityZid::SetStartColor(*emitter->PS, c);
}

DESCRIBE(ParticleSystemEmitChangeAmount, FIELDS(ID), OPERATIONS(Apply))

void ParticleSystemEmitChangeAmount::Apply(int newEmitCount) {
  // Changes the emitter's own default for everyone who uses it, and nothing here restores it.
  // Calls that give a count do not read it.
  if (const Ref<ParticleSystemEmit> emitter = ParticleSystemEmit::FindByID(ID))
    emitter->DefaultEmitCount = newEmitCount;
}

// ----------------------------------------------------------------------------------------------- systems they refer to

DESCRIBE(ParticleSystemEmitStandalone, FIELDS(PS, EmitCount), OPERATIONS(Emit))

void ParticleSystemEmitStandalone::Emit() { PS->Emit(EmitCount); }
void ParticleSystemEmitStandalone::OnReset() { FillOwn(*this, PS); }

DESCRIBE(ParticleEffectPreEmitOnAwake, FIELDS(PS, PSTransform, CameraTransform, EmitCount, BackDistance))

void ParticleEffectPreEmitOnAwake::OnCreated() {
  // Remembers the real place, because the burst is released behind the camera. With the camera at
  // (0, 0, 0) looking along (0, 0, 1) and a BackDistance of 5, that is (0, 0, -5).
  const Vector3 place = PSTransform->GetPosition();
  PSTransform->SetPosition(CameraTransform->GetPosition() - CameraTransform->GetForward() * BackDistance);
  PS->Emit(EmitCount);
  // Stopping comes after the burst, so the system is not left playing when it returns to its
  // place.
  PS->Stop();
  PSTransform->SetPosition(place);
}

DESCRIBE(ParticleSystemMultiplePlayStopController, FIELDS(ParticleSystemList, UseChildren), OVERLOADS(Play, bool),
         OVERLOADS(Stop, bool))

void ParticleSystemMultiplePlayStopController::Play(bool useChildren) {
  // Every entry in the list must be set. The flag is handed on to each system, to say whether its
  // children play too.
  for (const auto& system : ParticleSystemList) system->Play(useChildren);
}
void ParticleSystemMultiplePlayStopController::Stop(bool useChildren) {
  for (const auto& system : ParticleSystemList) system->Stop(useChildren);
}

DESCRIBE(ParticleSystemSetEmissionEnabledEffect, FIELDS(PS, EmissionToSet), OVERLOADS(Execute, bool))

void ParticleSystemSetEmissionEnabledEffect::Execute(bool emissionToSet) {
  // The argument decides here; EmissionToSet is not read.
  ParticleSystemUtilityZid::SetEmissionEnabled(*PS, emissionToSet);
}
