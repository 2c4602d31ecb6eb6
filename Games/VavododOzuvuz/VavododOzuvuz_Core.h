#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class VavododOzuvuz_IKcontroller;

// A ball carrier runs down a field, steered by swipes, and time slows whenever it is in a tackler's lane. The player
// then drags its body and limbs out of the way: a tackle loses the level, the end zone wins it.
class VavododOzuvuz_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<VavododOzuvuz_Core> Instance;

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::ParticleSystem> ItemCollectedVfxTemplate, ObstacleHitVfxTemplate;  // not read
  engine::Ref<engine::SceneObject> Enviroment;       // is seen only while no level stands
  engine::Ref<VavododOzuvuz_IKcontroller> PlayerIK;  // the carrier of the level that stands

  void Setup() override;
  void Resume() override;
  void Unsetup(bool isQuittingGameplay) override;
  COMPONENT(VavododOzuvuz_Core, GameplayBehaviourBase)
};

// A level's sky. It stays until another level brings its own.
class VavododOzuvuz_Lvl : public engine::Component {
 public:
  engine::Ref<engine::Material> Skyboxs;

  void OnFirstFrame() override;
  COMPONENT(VavododOzuvuz_Lvl, engine::Component)
};
