#pragma once

#include <vector>

#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

class RuvarEvuvaEntityController;

// A cube that lies on the track, for any rider but the one who lost it.
class RuvarEvuvaCubePickup : public engine::Component {
 public:
  int StackItemCountOffset = 1;  // cubes that it adds
  engine::Ref<engine::Transform> MyTransform;
  SceneEventVector3 OnPickup;
  bool CanPickup = false;

  void AddEntityThatCantPickMeUp(const engine::Ref<RuvarEvuvaEntityController>& rider);
  static void DestroyAllReferences();

  void OnFirstFrame() override;
  void OnDestroyed() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  inline static engine::PerRun<std::vector<engine::Ref<engine::SceneObject>>> _pickups;
  std::vector<engine::Ref<RuvarEvuvaEntityController>> _entitiesThatCantPickMeUpHashset;
  COMPONENT(RuvarEvuvaCubePickup, engine::Component)
};

// One cube of a column.
class RuvarEvuvaStackItem : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<RuvarEvuvaCubePickup> CubePickupTemplate;  // what it becomes when it is dropped
  engine::Ref<engine::Renderer> Renderer;
  engine::Ref<engine::Transform> DestroyTransform;  // where the event takes place
  bool UseCustomDestroyY = true;
  float CustomDestroyY = 0.5f;
  SceneEventVector3 OnDestroyEvent;

  void Drop(const engine::Ref<RuvarEvuvaEntityController>& rider) { Drop(rider, MyTransform->GetPosition()); }
  void Drop(const engine::Ref<RuvarEvuvaEntityController>& rider, const engine::Vector3& position);
  void CustomDestroy();
  void SetMaterial(const engine::Ref<engine::Material>& material) { Renderer->SetSharedMaterial(material); }
  COMPONENT(RuvarEvuvaStackItem, engine::Component)
};
