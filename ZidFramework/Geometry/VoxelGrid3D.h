#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// One cell's object in a grid.
class VoxelGrid3DChunk : public engine::Component {
 public:
  engine::SceneEvent OnInvisible;

  void SetVisible(bool value);
  COMPONENT(VoxelGrid3DChunk, engine::Component)
};

// Fills a box with copies of a template for each level. The box stands on the spawn transform.
class VoxelGrid3DController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> VoxelTemplate;
  engine::Ref<engine::Transform> SpawnTransform;
  engine::Vector3 VoxelChunkSize{1, 1, 1};
  engine::Vector3Int VoxelGridSize{5, 2, 5};
  std::vector<engine::Ref<VoxelGrid3DChunk>> ChunkInstanceList;

  engine::Vector3 GetMinContentBound() const;
  engine::Vector3 GetMaxContentBound() const;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}
  void OnReset() override;
  void OnDrawLines() override;

 private:
  std::vector<engine::Vector3> GetCenters() const;  // of the cells

  std::vector<engine::Ref<engine::SceneObject>> _instances;  // those without a chunk too
  COMPONENT(VoxelGrid3DController, GameplayBehaviourBaseUpdateable)
};
