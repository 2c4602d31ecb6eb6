#pragma once

#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"

// Shelf after shelf of a vending machine slides out, and each tap on the row that lacks an item puts one in.
class RudezeVozuzudVendingMachineSort : public RudezeVozuzudMissionBase {
 public:
  // Items of one kind, one behind the other.
  struct VendingMachineItemRow {
    engine::Vector3 StartPosition;
    int MaxStock = 0;
    int Amount = 0;
    int ItemType = 0;
    float Step = 0;  // metres from one to the next
    std::vector<engine::Ref<engine::SceneObject>> ItemsIn;
  };

  std::vector<engine::Ref<engine::SceneObject>> ObjectTypesTemplates;  // by item type
  int ObjectIndex = 0;                                                 // the item type of the next row that is built
  std::vector<engine::Ref<engine::BoxCollider>> RowColliders;          // by item type, tagged Player
  std::vector<engine::Ref<engine::Transform>> Lines;                   // the shelves; each child is the front of a row
  engine::Ref<engine::Transform> Machine;                              // forward is out of its front
  engine::Ref<engine::Transform> Door;
  engine::Ref<engine::Transform> ItemSpawnPos, ItemReadyPos;
  float MachineWidth = 0;                    // a row's depth, metres
  engine::Ref<engine::Transform> RowMarker;  // stands at the row that is to be tapped; none is fine

  void OnEnabled() override;

 private:
  static constexpr int kFullRow = 5, kSoldLines = 3;  // the shelves below those are full

  void BuildRow(int line, const engine::Vector3& start);
  bool NeedsRefill(int line) const;
  engine::Routine RestockCRT();
  engine::Routine FillLineCRT(int line);
  engine::Ref<engine::Transform> PrepareItem(int line, VendingMachineItemRow& row);
  void OfferRow(const VendingMachineItemRow& row, bool isOffered);

  std::vector<std::vector<VendingMachineItemRow>> _rows;  // of each shelf
  COMPONENT(RudezeVozuzudVendingMachineSort, RudezeVozuzudMissionBase)
};

// Piece after piece of trash floats up, and flies into its bin when that is tapped.
class RudezeVozuzudTrashSort : public RudezeVozuzudMissionBase {
 public:
  std::vector<engine::Ref<engine::SceneObject>> TrashTemplates;  // named "Paper_", "Plastic_" or "Glass_" and more
  engine::Ref<engine::BoxCollider> Paper, Plastic, Glass;        // tagged Player
  engine::Vector3 SpawnBoundsMin, SpawnBoundsMax;                // within this object
  engine::Ref<engine::Transform> TrashSelectedReady;
  std::vector<engine::Ref<engine::Transform>> TrashRoute;  // on the way to the paper bin, and to the glass bin
  int TrashNumberToSpawn = 0;
  std::vector<engine::Ref<engine::Transform>> SpawnedTrash;

  void OnEnabled() override;

 private:
  void Scatter();
  void OpenOnly(const engine::Ref<engine::BoxCollider>& bin);
  void OpenBinFor(const std::string& name);
  engine::Routine SortCRT();
  engine::Routine SendToTrash(engine::Ref<engine::Transform> piece);

  engine::Ref<engine::BoxCollider> _openBin;
  COMPONENT(RudezeVozuzudTrashSort, RudezeVozuzudMissionBase)
};
