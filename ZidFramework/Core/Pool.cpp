/*
 * Hands out copies of templates and takes them back for reuse. Pool finds the Pool2ObjectData for
 * a template's name; that takes a waiting copy from its queue or makes an inactive one, and Launch
 * names it, switches it on and tells it. Despawn goes the other way and finds the queue by the
 * instance's own name, so an instance must keep its name while it is out. Two templates of the
 * same name share one queue. The components at the end send things back when a level is taken down
 * or a trigger is entered.
 */
#include "ZidFramework/Core/Pool.h"

#include <algorithm>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

// Nothing on it starts before it is activated.
Ref<Transform> CopyInactive(const Ref<Transform>& original, const Ref<Transform>& parent) {
  // The template is switched off during the copying so that the copy begins inactive too. Launch
  // wakes it later, once its parent and place are set.
  SceneObject& object = original->GetObject();
  object.SetActive(false);
  const Ref<SceneObject> copy = parent ? Copy(Ref<SceneObject>(&object), parent) : Copy(Ref<SceneObject>(&object));
  object.SetActive(true);
  return &copy->GetTransform();
}

}  // namespace

// ---------------------------------------------------------------------------------------------- copies of one template

Ref<Transform> Pool2ObjectData::Spawn(const Ref<Transform>& original) {
  Ref<Transform> instance;
  // A waiting entry that has become null is logged and passed over, until a usable one turns up or
  // the queue is empty.
  while (!instance && !_despawned.empty()) {
    instance = DequeueDespawned();
    if (!instance)
      Log(LogLevel::Error, "Error: Null instance dequeued for template " + original->GetObject().Name, original.Get());
  }
  if (!instance) instance = CopyInactive(original, nullptr);
  _spawned.insert(instance->GetNumber());
  return instance;
}

void Pool2ObjectData::Despawn(const Ref<Transform>& instance) {
  instance->GetObject().SetActive(false);
  // A spare one that is given back again must not be handed out twice.
  const bool wasSpawned = _spawned.erase(instance->GetNumber()) > 0;
  // One that was out can't be in the queue, so the usual return skips the search. One that was
  // never handed out here is taken in too.
  if (wasSpawned || std::find(_despawned.begin(), _despawned.end(), instance) == _despawned.end())
    _despawned.push_back(instance);
}

void Pool2ObjectData::SpawnToDespawned(const Ref<Transform>& original, const Ref<Transform>& parent) {
  // Not entered among the spawned ones, as nobody has it yet.
  _despawned.push_back(CopyInactive(original, parent));
}

Ref<Transform> Pool2ObjectData::DequeueDespawned() {
  // The queue must not be empty; Spawn checks that first. The reference is copied out before the
  // pop, which ends the entry's life.
  const Ref<Transform> oldest = _despawned.front();
  _despawned.pop_front();
  return oldest;
}

// ------------------------------------------------------------------------------------------------------------ the pool

DESCRIBE(Pool, FIELDS(BroadcastMessagesOutOfPlayMode))

Ref<Pool> Pool::FindInstance() {
  if (const Ref<Pool> found = FindInScenes<Pool>()) return found;
  return NewObject("Pool")->Add<Pool>();
}

void Pool::OnCreated() {
  // The first pool to be created keeps the place; a later one doesn't push it out.
  if (!Instance.GetStored()) Instance = this;
}

Ref<Transform> Pool::Spawn(const Ref<Transform>& original) {
  // The first use of a name creates its empty record through the map's operator[].
  const std::string name = original->GetObject().Name;
  const Ref<Transform> instance = _dataDictionary[name].Spawn(original);
  instance->SetParent(&GetTransform());
  return Launch(instance, name);
}

Ref<Transform> Pool::Spawn(const Ref<Transform>& original, const Vector3& position, const Quaternion& rotation,
                           const Ref<Transform>& newParent, bool useTransform) {
  const std::string name = original->GetObject().Name;
  const Ref<Transform> instance = _dataDictionary[name].Spawn(original);
  const Ref<Transform> parent = newParent ? newParent : GetMyTransform();
  // Off useTransform, a reused copy stays below the parent it had while waiting. The place is set
  // after the parent, so that changing parents can't shift it.
  if (useTransform && instance->GetParent() != parent) instance->SetParent(parent);
  instance->SetPositionAndRotation(position, rotation);
  return Launch(instance, name);
}

Ref<Transform> Pool::Launch(const Ref<Transform>& instance, const std::string& name) {
  // The name is what Despawn will look up, so it is set before anything on the instance wakes. The
  // message comes after the activation and finds the object switched on.
  instance->GetObject().Name = name;
  instance->GetObject().SetActive(true);
  instance->GetObject().SendMessage(SPAWNED_MESSAGE_NAME);
  return instance;
}

void Pool::Despawn(const Ref<Transform>& instance, bool reparentToPool, bool isNormalDespawn) {
  SceneObject& object = instance->GetObject();
  // Told while it is still active, since the record's Despawn switches it off. The parent changes
  // last.
  object.SendMessage(isNormalDespawn ? DESPAWNED_MESSAGE_NAME : DESPAWNED_SILENT_MESSAGE_NAME);
  _dataDictionary[object.Name].Despawn(instance);
  if (reparentToPool) instance->SetParent(&GetTransform());
}

void Pool::SpawnToDespawned(const Ref<Transform>& original, int count) {
  Pool2ObjectData& data = _dataDictionary[original->GetObject().Name];
  for (int i = 0; i < count; ++i) data.SpawnToDespawned(original, &GetTransform());
}

void Pool::DestroyInstance(const Ref<Transform>& instance) {
  // Looked up with find, so that an unknown name doesn't leave an empty record behind.
  const auto data = _dataDictionary.find(instance->GetObject().Name);
  if (data != _dataDictionary.end()) data->second.Forget(*instance);
  Destroy(Ref<SceneObject>(&instance->GetObject()));
}

Ref<SceneObject> Pool::SpawnUnpooled(const Ref<Transform>& original, const Ref<Transform>& parent) {
  const Ref<SceneObject> copy = Copy(Ref<SceneObject>(&original->GetObject()));
  copy->GetTransform().SetParent(parent ? parent : GetMyTransform());
  return copy;
}

Ref<SceneObject> Pool::SpawnUnpooled(const Ref<Transform>& original, const Vector3& position,
                                     const Ref<Transform>& parent, bool isActive) {
  SceneObject& object = original->GetObject();
  // The template gets back the state it had, also if that was inactive. isActive can only hold a
  // copy back: one of an inactive template stays inactive even when it is true.
  const bool wasActive = object.IsActiveSelf();
  if (!isActive) object.SetActive(false);
  const Ref<SceneObject> copy = SpawnUnpooled(original, parent);
  object.SetActive(wasActive);
  copy->GetTransform().SetPosition(position);
  return copy;
}

// --------------------------------------------------------------------------------------------------- on others' behalf

DESCRIBE(OnUnsetupDespawnToPool, FIELDS(ReparentToPoolOnDespawn))

void OnUnsetupDespawnToPool::OnCreated() { GameplayManager::Instance->OnUnsetup.AddListener({this, &Self::OnUnsetup}); }

// One that isn't running is passed over and hears no second farewell. It goes whether or not the
// gameplay is being quit.
void OnUnsetupDespawnToPool::OnUnsetup(bool isQuittingGameplay) {
  if (IsRunning()) Pool::Instance->Despawn(&GetTransform(), ReparentToPoolOnDespawn);
}

// The collider may be just a part of the thing, so its owner is looked up. How it goes is left to
// that owner; what has no despawnable owner is ignored.
DESCRIBE(OnTriggerEnterDespawnDespawnable)

void OnTriggerEnterDespawnDespawnable::OnTriggerEnter(Collider& other) {
  if (const Ref<IDespawnable> despawnable = OwnerOf<IDespawnable>(other)) despawnable->ExecuteDespawn();
}
