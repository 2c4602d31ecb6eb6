#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

// The scene's own gravity.
class GravityRuntimeManager : public engine::Component {
 public:
  float GravityScale = -9.81f;  // metres per second squared, times the vector
  engine::Vector3 GravityVector{0, 1, 0};

  void SetGravity();

  void OnCreated() override { SetGravity(); }
  COMPONENT(GravityRuntimeManager, engine::Component)
};

// A record of which layers there are and which of them collide, for authoring tools.
class PhysicsMatrixAndLayersDataSO : public engine::DataAsset {
 public:
  struct PhysicsMatrixData {
    int Layer1 = 0;
    int Layer2 = 0;
    bool IsColliding = false;
    RECORD(PhysicsMatrixData)
  };

  void Cache() {}  // these two do nothing in the running game
  void Apply() {}

 private:
  std::vector<std::string> _layerNameList;
  std::vector<PhysicsMatrixData> _physics3DLayerCollisionMatrix;
  std::vector<PhysicsMatrixData> _physics2DLayerCollisionMatrix;
  ASSET(PhysicsMatrixAndLayersDataSO, engine::DataAsset)
};
