#pragma once

#include <array>

#include "Games/VavoZaruz/VavoZaruzSegment.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/Singleton.h"

class VavoZaruzCarBase;

// All levels share the same rules.
struct LevelDataSerializable_VavoZaruz : LevelDataBaseSerializable {
  RECORD(LevelDataSerializable_VavoZaruz, LevelDataBaseSerializable)
};

// A level as an asset.
class LevelDataSO_VavoZaruz : public LevelDataBaseSO {
 public:
  LevelDataSerializable_VavoZaruz LevelDataSerializable;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_VavoZaruz, LevelDataBaseSO)
};

// The driving lanes, counted from the left. Offsets count from the centre line to the right.
struct VavoZaruzLanes {
  int Count;
  float Width;  // of one

  static VavoZaruzLanes OfRoad();
  int DrawOtherThan(int lane) const;  // any, after -1
  float GetCenter(int lane) const { return (lane - (Count - 1) / 2.f) * Width; }
  int GetNearest(float offset) const { return engine::RoundToInt((offset - GetCenter(0)) / Width); }
};

// A lane race against computer cars, on a road that is made a segment at a time ahead of the player. The player only
// steers, and wins by crossing the finish line in a good enough place.
class VavoZaruzRoadManager : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<VavoZaruzRoadManager> Instance;

  engine::Ref<engine::SceneObject> StartingRoadSegmentSceneObject;  // the fixed piece behind the start
  engine::Ref<engine::Transform> MyTransform;                       // parent of the segments
  float RoadWidth = 15;
  engine::Ref<VavoZaruzRoadSegment> RoadSegmentTemplate;
  int InitialSegmentCount = 4;               // built before the start, and kept in sight behind the newest
  int MaxGeneratedSegmentCount = 10;         // before the finish line
  float InitialSegmentPreLength = -100;      // z at which the first begins
  float InitialSegmentStraightLength = 500;  // and ends
  float SegmentLength = 500;
  float TangentLength = 100;  // of the first one's handles
  float LimitAngle = 75;      // degrees away from the first heading
  float StraightSegmentChance = 1;
  std::vector<float> TurnAngles{30};
  float TUnitOffsetFromFirstCarToStartObject = 3;
  engine::Ref<engine::Transform> StartObjectTransform, EndObjectTransform;
  int FinishLineExtraStraightSegmentCount = 0;
  int FirstPlacesForWin = 9;  // the last order that wins; the leader's is 0

  engine::Ref<VavoZaruzRoadSegment> CurrentSegment;  // the player's
  float CurrentLength = 0, CurrentAngle = 0;
  int CurrentPassedSegmentCount = 0, GeneratedSegmentCount = 0;
  std::vector<engine::Ref<VavoZaruzRoadSegment>> GeneratedSegmentsList;
  std::vector<engine::Ref<VavoZaruzCarBase>> CarBaseByOrderList;  // the result

  void GenerateEnvSetup();  // bind it to an event that comes before the behaviours' Setup
  void GenerateNextSegment(bool forceStraight, bool isFirstOfTheLastSegments);
  void GenerateNextSegmentFinal();  // whatever the road needs next
  void TestGenerateNextSegment() { GenerateNextSegment(false, false); }
  bool UpdateToNextSegment();  // true: that was the finish line
  void EvaluateGameEnd();
  void ShiftWorld(const engine::Vector3& offset);
  void SetStartObjectTransform();
  void SetEndObjectTransform();
  void SetStartingRoadSegmentMaterials();

  // Past the end of the road these give its last segment, and its end.
  VavoZaruzRoadSegment& GetSegment(int index) const;
  RoadFrame GetFrame(int segmentIndex, float t) const;
  engine::Vector3 GetCurrentRoadForwardVector(const engine::Vector3& position) const;

  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}
  void OnEnabled() override { SetStartingRoadSegmentMaterials(); }

 private:
  void Append(const std::array<engine::Vector3, 4>& points, float angle, bool isFirstOfTheLastSegments);
  float DrawTurn();
  void ClearRoad();
  void ShiftStart(const engine::Vector3& offset);

  engine::Vector3 _startShift;  // by which recentring has moved the fixed piece
  COMPONENT(VavoZaruzRoadManager, GameplayBehaviourBaseUpdateable)
};
