#pragma once

#include <vector>

#include "Engine/Math/Geometry.h"
#include "Games/DadazUredideDeda/DadazUredideDedaRacer.h"

// Flies to the first racer of its team who touches it, and makes him fatter.
class DadazUredideDedaFatPickup : public engine::Component {
 public:
  SafeEvent<> OnCollected;  // at the touch
  float FatGainAmount = 0.1f;
  std::vector<engine::Ref<engine::SceneObject>> ObjectPerTeam;  // only its team's is shown
  int Team = 0;                                                 // below 0: for everyone
  float MoveSpeed = 5;                                          // metres per second

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<DadazUredideDedaCharacterController> _pickupTarget;
  COMPONENT(DadazUredideDedaFatPickup, engine::Component)
};

// Lays pickups out. Their teams are dealt like cards, from a deck with one of each.
class DadazUredideDedaSpawner : public engine::Component {
 public:
  engine::Ref<DadazUredideDedaFatPickup> PickupTemplate;
  engine::Ref<DadazUredideDedaFatPickup> SpecialPickupTemplate;  // keeps its own team
  float SpecialPickupChance = 0.05f;

  virtual int GetSpawnPointCount() const = 0;
  virtual engine::Vector3 GetSpawnPoint(int index) const = 0;
  void Initialize(int colorCount);  // only the first call counts
  engine::Ref<DadazUredideDedaFatPickup> FillSpawnPoint(int index);

  void OnDrawLines() override;

 private:
  int DealTeam();

  int _nextColorIndex = 0;
  std::vector<int> _colorShuffle;
  COMPONENT(DadazUredideDedaSpawner, engine::Component)
};

class DadazUredideDedaGridSpawner : public DadazUredideDedaSpawner {
 public:
  int PerWidth = 10;
  int PerHeight = 10;
  engine::Rect SpawnArea{0, 0, 10, 10};  // x and z from the spawner; the points keep one cell from its edges

  int GetSpawnPointCount() const override { return std::max(PerWidth, 0) * std::max(PerHeight, 0); }
  engine::Vector3 GetSpawnPoint(int index) const override;
  void OnDrawLines() override;
  COMPONENT(DadazUredideDedaGridSpawner, DadazUredideDedaSpawner)
};

class DadazUredideDedaPointSpawner : public DadazUredideDedaSpawner {
 public:
  std::vector<engine::Ref<engine::Transform>> SpawnPoints;

  int GetSpawnPointCount() const override { return static_cast<int>(SpawnPoints.size()); }
  engine::Vector3 GetSpawnPoint(int index) const override { return SpawnPoints[index]->GetPosition(); }
  COMPONENT(DadazUredideDedaPointSpawner, DadazUredideDedaSpawner)
};
