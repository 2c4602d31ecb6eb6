#pragma once

#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/ChaseCamera.h"

// Follows the bomb, and swings round the road's corners.
class VidodivarAveCameraController : public ChaseCameraBase {
 public:
  inline static Singleton<VidodivarAveCameraController> Instance;

  void OnCreated() override { Instance = this; }
  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnFrame() override;

 private:
  engine::Vector3 _lookAtPointBefore;  // these two: before the last physics step
  float _rotationBefore = 0;
  double _stepTime = 0;  // of that step
  COMPONENT(VidodivarAveCameraController, ChaseCameraBase)
};
