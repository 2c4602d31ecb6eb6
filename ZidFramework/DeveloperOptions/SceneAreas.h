#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Scene/SceneObject.h"

// A box along the world's axes that gives places by chance.
class AreaSamplerCube : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector3 Size{1, 0, 1};
  engine::Color WireColor = engine::Color::Green;
  engine::Color FullColor{0, 1, 0, 0.5f};

  engine::Vector3 GetRandomPosition() const;
  void OnReset() override;
  void OnDrawLines() override;
  COMPONENT(AreaSamplerCube, engine::Component)
};

// Sorts scattered objects into the cells of a grid, each cell an object of its own.
class ReparentTransformsPerPosition : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> SourceRootList;
  engine::Ref<engine::Transform> TargetRoot;
  engine::Ref<engine::Transform> ReferenceTransform;  // the grid's origin; its scale x is the size of a cell
  int Spaces = 5;                                     // cells that are drawn to each side
  engine::Vector3 PositionOffset;

  void ShiftChildrenPosition();
  void Reparent();
  void OnDrawLines() override;

 private:
  std::vector<engine::Transform*> GetSources() const;
  COMPONENT(ReparentTransformsPerPosition, engine::Component)
};
