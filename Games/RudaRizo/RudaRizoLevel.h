#pragma once

#include "ZidFramework/Play/TextTrack.h"

// A level, in metres. Its cells: "P" a puddle, "B" a bottle, "0C1" a gate with the choices 0 and 1, "_" none.
struct RudaRizoLevelDataSerializable : TextTrackSerializable {
  enum class TrackObjectType { CHOICE, PUDDLE, BOTTLE, UNDEFINED };

  struct PickupInfo {
    TrackObjectType ObjectType = TrackObjectType::UNDEFINED;
    engine::Vector3 Position;
    std::vector<int> Indeces;  // of a choice: one for each side
  };

  struct ItemDictionary : ShortcutTable<TrackObjectType> {
    RECORD(ItemDictionary)
  };

  ItemDictionary Dictionary{
      {{TrackObjectType::CHOICE, TrackObjectType::PUDDLE, TrackObjectType::BOTTLE, TrackObjectType::UNDEFINED},
       {'C', 'P', 'B', '_'}}};
  std::vector<PickupInfo> PickupList;  // these two from the text
  int NumberOfChoices = 0;

  void ClearEntries() override;
  bool ReadCell(std::string_view cell, const engine::Vector3& position) override;
  RECORD(RudaRizoLevelDataSerializable, TextTrackSerializable)
};

class RudaRizoLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  RudaRizoLevelDataSerializable Data;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(RudaRizoLevelDataSO, LevelDataFromTextBaseSO)
};

// A baby crawls to its mother through gates that offer a right and a wrong thing, past puddles and bottles, and learns
// to walk if it does well. At the finish it is judged by its choices and how clean it is; this builds its track.
class RudaRizoGameManager : public TextTrackBuilder {
 public:
  void Setup() override;

 private:
  void Place(const RudaRizoLevelDataSerializable::PickupInfo& entry);

  engine::Ref<engine::Transform> _momTransform;
  float _momZOffset = 0;                                           // metres beyond the goal
  std::vector<engine::Ref<engine::SceneObject>> _pickupTemplates;  // in the order of the track object types
  engine::Ref<engine::SceneObject> _tutorialGO;
  float _tutorialDuration = 0;    // seconds
  int _maxLevelWithTutorial = 0;  // its index
  COMPONENT(RudaRizoGameManager, TextTrackBuilder)
};
