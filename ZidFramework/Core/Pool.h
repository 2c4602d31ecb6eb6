#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>

#include "Engine/Scene/Callback.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Singleton.h"

// What became of the copies of one template.
class Pool2ObjectData {
 public:
  // A spare one, the oldest first, or a new one that is still inactive.
  engine::Ref<engine::Transform> Spawn(const engine::Ref<engine::Transform>& original);
  void Despawn(const engine::Ref<engine::Transform>& instance);
  void SpawnToDespawned(const engine::Ref<engine::Transform>& original,
                        const engine::Ref<engine::Transform>& parent = nullptr);
  engine::Ref<engine::Transform> DequeueDespawned();
  void Forget(const engine::Transform& instance) { _spawned.erase(instance.GetNumber()); }

 private:
  std::set<unsigned long long> _spawned;  // by the numbers of their transforms
  std::deque<engine::Ref<engine::Transform>> _despawned;
};

// Keeps copies of templates that come and go, instead of making new ones. They are told apart by their names: an
// instance is called like its template. Its components and those below hear "OnSpawned", "OnDespawned" or
// "OnDespawnedSilent", if they have such an operation.
class Pool : public engine::Component {
 public:
  inline static Singleton<Pool> Instance;
  static engine::Ref<Pool> FindInstance();  // makes an object of its own if there is none
  static constexpr const char* SPAWNED_MESSAGE_NAME = "OnSpawned";
  static constexpr const char* DESPAWNED_MESSAGE_NAME = "OnDespawned";
  static constexpr const char* DESPAWNED_SILENT_MESSAGE_NAME = "OnDespawnedSilent";

  bool BroadcastMessagesOutOfPlayMode = false;  // for previews of authoring tools

  engine::Ref<engine::Transform> GetMyTransform() const { return &GetTransform(); }

  engine::Ref<engine::Transform> Spawn(const engine::Ref<engine::Transform>& original);
  // In the world; without a new parent it lies below the pool. Off useTransform, the parent stays as it is.
  engine::Ref<engine::Transform> Spawn(const engine::Ref<engine::Transform>& original, const engine::Vector3& position,
                                       const engine::Quaternion& rotation,
                                       const engine::Ref<engine::Transform>& newParent = nullptr,
                                       bool useTransform = true);
  void Despawn(const engine::Ref<engine::Transform>& instance, bool reparentToPool = true, bool isNormalDespawn = true);
  void SpawnToDespawned(const engine::Ref<engine::Transform>& original, int count);  // ahead of use
  void DestroyInstance(const engine::Ref<engine::Transform>& instance);

  // Plain copies that the pool forgets.
  engine::Ref<engine::SceneObject> SpawnUnpooled(const engine::Ref<engine::Transform>& original,
                                                 const engine::Ref<engine::Transform>& parent = nullptr);
  engine::Ref<engine::SceneObject> SpawnUnpooled(const engine::Ref<engine::Transform>& original,
                                                 const engine::Vector3& position,
                                                 const engine::Ref<engine::Transform>& parent = nullptr,
                                                 bool isActive = true);

  void OnCreated() override;

 private:
  engine::Ref<engine::Transform> Launch(const engine::Ref<engine::Transform>& instance, const std::string& name);

  std::map<std::string, Pool2ObjectData> _dataDictionary;  // by the template's name
  COMPONENT(Pool, engine::Component)
};

// Something that knows how to go: back to a pool, or for good.
class IDespawnable {
 public:
  virtual void Setup(engine::Callback<engine::Ref<engine::SceneObject>> despawnAction) = 0;
  virtual void ExecuteDespawn() = 0;

 protected:
  ~IDespawnable() = default;
};

// Goes back to the pool when the level is taken down.
class OnUnsetupDespawnToPool : public engine::Component {
 public:
  bool ReparentToPoolOnDespawn = true;

  void OnCreated() override;

 private:
  void OnUnsetup(bool isQuittingGameplay);
  COMPONENT(OnUnsetupDespawnToPool, engine::Component)
};

// Makes what enters its trigger go.
class OnTriggerEnterDespawnDespawnable : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(OnTriggerEnterDespawnDespawnable, engine::Component)
};
