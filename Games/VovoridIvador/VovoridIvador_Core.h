#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Camera;
class Rigidbody;
}  // namespace engine

// Somebody with a jet pack floats and bounces down a course, steered by drags sideways and fired up or down by drags
// that way. Obstacles end the flight, and the door at its end wins; the player is part of each level's template.
class VovoridIvador_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<VovoridIvador_Core> Instance;

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::SceneObject> Enviroment;  // what is seen between levels
  engine::Ref<engine::SceneObject> Light;       // flickers at a shock
  engine::Ref<engine::SceneObject> Tutorial;    // stands in for the first level

  void OnFirstFrame() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Vector3 _cameraPosition;
  engine::Vector3 _cameraEuler;
  COMPONENT(VovoridIvador_Core, GameplayBehaviourBase)
};

// On an obstacle that draws its victim to a point.
class VovoridIvador_Obstacles : public engine::Component {
 public:
  engine::Ref<engine::Transform> Target;
  COMPONENT(VovoridIvador_Obstacles, engine::Component)
};

// Tumbles by chance, in one of several looks.
class VovoridIvador_RotationObstacles : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float Speed = 0;                                        // radians per second about each axis, at most
  std::vector<engine::Ref<engine::SceneObject>> RandObj;  // one of them is switched on

  void OnFirstFrame() override;
  COMPONENT(VovoridIvador_RotationObstacles, engine::Component)
};
