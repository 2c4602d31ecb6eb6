#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/Levels.h"

// Water and heights count in whole units.
struct LevelDataSerializable_VodoruDadev : LevelDataBaseSerializable {
  struct WaterPool {
    int WaterLevel = 0;
    int MaxWaterLevel = 0;
    int TerrainHeight = 0;
    RECORD(WaterPool)
  };
  struct WaterTrack {
    int Lanes = 1;
    std::vector<WaterPool> Segments;  // along z
    RECORD(WaterTrack)
  };
  struct Boat {
    engine::Ref<engine::Transform> Template;
    int TrackIndex = 0;
    int LaneIndex = 0;
    int PoolIndex = 0;
    bool IsPositiveDirection = true;
    RECORD(Boat)
  };

  std::vector<WaterTrack> Tracks;  // along x
  std::vector<Boat> Boats = std::vector<Boat>(1);
  RECORD(LevelDataSerializable_VodoruDadev, LevelDataBaseSerializable)
};

// A level.
class LevelDataSO_VodoruDadev : public LevelDataBaseSO {
 public:
  LevelDataSerializable_VodoruDadev LevelDataSerializable;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_VodoruDadev, LevelDataBaseSO)
};

// One pool of a canal, with its water and its two gates.
class VodoruDadevWaterSegment : public engine::Component {
 public:
  SafeEvent<> OnPressed;        // a pointer went down on it
  engine::SceneEvent OnFilled;  // these two are for splashes and sound
  engine::SceneEvent OnPicked;
  float WaterHeightScale = 0.1f;       // metres a unit
  float WaterLevelChangeTime = 0.25f;  // seconds
  engine::Ref<engine::Renderer> Renderer;
  float GateOffset = 0;                      // height of an open gate
  float GateAnimationDuration = 0.25f;       // seconds
  engine::Ref<engine::Transform> FrontGate;  // towards the next pool; either may be none
  engine::Ref<engine::Transform> BackGate;
  std::vector<engine::Color> DepthColors;  // by water level
  engine::Ref<engine::Material> HighlightMaterial;
  engine::Ref<engine::Label> LabelText;

  int GetWaterLevel() const { return _waterLevel; }
  void SetWaterLevel(int level);
  float GetWaterHeight() const { return WaterHeightScale * _transform->GetLocalScale().y; }
  void SetHighlighted(bool value);
  void SetNumber(const std::string& text) { LabelText->Text = text; }
  engine::Sequence SetGateState(bool frontGate, bool backGate);  // true is closed

  void OnCreated() override { _instanceMaterial = Renderer->GetMaterial(); }
  void OnPointerDown(const engine::PointerEvent&) override { OnPressed.Invoke(); }

 private:
  int _waterLevel = 0;
  engine::Ref<engine::Transform> _transform;  // the water: its scale in y is the level
  engine::Ref<engine::Material> _instanceMaterial;
  COMPONENT(VodoruDadevWaterSegment, engine::Component)
};

// A pair of swinging leaves, for designers to drive.
class VodoruDadevDoor : public engine::Component {
 public:
  engine::Ref<engine::Transform> LeftDoor;
  engine::Ref<engine::Transform> RightDoor;
  float AnimationDuration = 1;  // seconds

  engine::Sequence Open() { return Swing(90); }
  engine::Sequence Close() { return Swing(-90); }

 private:
  engine::Sequence Swing(float degrees);
  COMPONENT(VodoruDadevDoor, engine::Component)
};

// Builds the canals, and moves water between their pools. A pool's index is its track in x and its place there in y.
class VodoruDadevLevelController : public engine::Component {
 public:
  struct TrackInstance {
    engine::Vector3 ZeroOffset;  // where its first pool stands
    std::vector<engine::Ref<VodoruDadevWaterSegment>> Segments;
  };

  SafeEvent<> OnWaterLevelsChanged;
  engine::SceneEvent OnShiftRefused;  // for a sound
  bool AllowInput = false;
  bool IsWaterShiftRestrictedByNeighbourhood = false;
  float TrackSpacing = 0.5f;  // metres
  engine::Vector2 TileSize;   // a pool's length and width
  engine::Ref<VodoruDadevDoor> DoorTemplate;
  engine::Ref<VodoruDadevWaterSegment> WaterTemplate;
  std::vector<engine::Ref<engine::SceneObject>> TerrainChunkTemplate;  // one bank; the other is a mirrored one
  engine::Ref<engine::SceneObject> TerrainChunkEndTemplate;
  std::vector<TrackInstance> Tracks;
  std::vector<engine::Ref<engine::SceneObject>> Terrain;

  void GenerateLevel(const LevelDataSerializable_VodoruDadev& levelData);
  void CleanupLevel();
  bool HasPool(int trackIndex, int segmentIndex) const;
  int GetWaterLevel(int trackIndex, int segmentIndex) const;  // of its surface, with the ground below
  float GetPillarHeight(int trackIndex, int segmentIndex) const;
  engine::Vector3 GetPillarTop(int trackIndex, int laneIndex, int segmentIndex) const;  // where a boat floats
  engine::Ref<VodoruDadevWaterSegment> GetPillar(int trackIndex, int segmentIndex) const {
    return Tracks.at(trackIndex).Segments.at(segmentIndex);
  }
  engine::Vector2Int FindSegmentIndex(const engine::Ref<VodoruDadevWaterSegment>& segment) const;  // (-1, -1): none
  bool TryShiftWaterLevel(engine::Vector2Int fromIndex, engine::Vector2Int toIndex);
  void TryShiftWaterLevel(const engine::Ref<VodoruDadevWaterSegment>& fromWater,
                          const engine::Ref<VodoruDadevWaterSegment>& toWater);

 private:
  const LevelDataSerializable_VodoruDadev::WaterPool& GetRecord(int trackIndex, int segmentIndex) const;
  bool CanShift(engine::Vector2Int from, engine::Vector2Int to) const;
  TrackInstance BuildTrack(const LevelDataSerializable_VodoruDadev::WaterTrack& track, const engine::Vector3& zero);
  void AddBank(const engine::Ref<engine::SceneObject>& original, const engine::Vector3& place,
               const engine::Vector3& scale);

  const LevelDataSerializable_VodoruDadev* _levelData = nullptr;
  COMPONENT(VodoruDadevLevelController, engine::Component)
};
