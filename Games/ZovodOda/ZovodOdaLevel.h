#pragma once

#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Play/TextTrack.h"

// The looks of a level.
class ZovodOdaColorPalleteSO : public engine::DataAsset {
 public:
  engine::Ref<engine::Material> BuildingsMaterial;
  engine::Ref<engine::Material> FogMaterial;
  engine::Ref<engine::Material> TrackMaterial;
  engine::Ref<engine::Material> FinishLineMaterial;
  engine::Ref<engine::Material> SkyBoxMaterial;
  ASSET(ZovodOdaColorPalleteSO, engine::DataAsset)
};

// A level, in metres. Its cells: "T5" five thieves, "O1" an obstacle, "2C0" a choice of loot 2 (right) or 0, "_" none.
struct ZovodOdaLevelDataSerializable : TextTrackSerializable {
  static constexpr float kPositionScale = 10;

  enum class TrackObjectType { NEW_THIEVES, CHOICE, OBSTACLE, UNDEFINED };

  struct PickupInfo {
    int Index = 0;
    TrackObjectType ObjectType = TrackObjectType::UNDEFINED;
    engine::Vector3 Position;  // metres times kPositionScale
    int AdditionalIndex = -1;  // the second of a choice
  };

  struct ItemDictionary : ShortcutTable<TrackObjectType> {
    RECORD(ItemDictionary)
  };

  int BeginningNumberOfThieves = 0;
  std::vector<PickupInfo> PickupList;  // from the text
  ItemDictionary Dictionary{
      {{TrackObjectType::NEW_THIEVES, TrackObjectType::CHOICE, TrackObjectType::OBSTACLE, TrackObjectType::UNDEFINED},
       {'T', 'C', 'O', '_'}}};
  engine::Ref<ZovodOdaColorPalleteSO> ColorPalleteSO;
  engine::Vector3 CameraPositionOffset;  // metres
  engine::Vector3 CameraRotationOffset;  // degrees

  float GetPositionScale() const override { return kPositionScale; }
  void ClearEntries() override { PickupList.clear(); }
  bool ReadCell(std::string_view cell, const engine::Vector3& position) override;
  RECORD(ZovodOdaLevelDataSerializable, TextTrackSerializable)
};

class ZovodOdaLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  ZovodOdaLevelDataSerializable Data;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(ZovodOdaLevelDataSO, LevelDataFromTextBaseSO)
};

// A crowd of thieves gathers more thieves, dodges spinning traps and steals one of two things at each choice. It loses
// when the loot weighs more than it has thieves; this builds the track that it runs on.
class ZovodOdaGameManager : public TextTrackBuilder {
 public:
  using PickupInfo = ZovodOdaLevelDataSerializable::PickupInfo;

  void Setup() override;
  void SpawnSmallGroup(const PickupInfo& entry);

 private:
  void Place(const PickupInfo& entry);

  engine::Ref<engine::Transform> _cameraTransform;
  engine::Ref<engine::SceneObject> _smallPlayerTemplate;  // one standing thief
  float _distanceBetweenLayers = 0;                       // metres between the rings of a group
  float _angleDistance = 0;                               // degrees between neighbours on a ring
  engine::Ref<engine::SceneObject> _obstacleTemplate;
  engine::Ref<engine::SceneObject> _choiceObjectTemplate;
  engine::Ref<engine::SceneObject> _tutorialGO;
  float _tutorialDuration = 0;    // seconds
  int _maxLevelWithTutorial = 0;  // its index
  COMPONENT(ZovodOdaGameManager, TextTrackBuilder)
};

// Dresses the scene in the level's palette.
class ZovodOdaPalleteManager : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  std::vector<engine::Ref<engine::MeshRenderer>> _cityRenderers;
  engine::Ref<engine::MeshRenderer> _fogRenderer;
  engine::Ref<engine::MeshRenderer> _trackRenderer;
  engine::Ref<engine::MeshRenderer> _finishLineRenderer;
  COMPONENT(ZovodOdaPalleteManager, GameplayBehaviourBase)
};

// Marks the game's scene, and does nothing.
class ZovodOda : public engine::Component {
  COMPONENT(ZovodOda, engine::Component)
};
