#pragma once

#include "Engine/Content/Asset.h"
#include "Engine/Scene/SceneObject.h"

// A note of the level's music.
struct NoteInfo {
  int NoteNumber = 0;
  long long Time = 0;  // MIDI ticks
  long long Length = 0;
  double TimeMetric = 0;  // seconds
  double LengthMetric = 0;
  RECORD(NoteInfo)
};

// Places a level's formations in three lanes when it starts: every second beat, or on chosen notes and with obstacles.
class RededaruVaridiz_EnemyPosGenerator : public engine::Component {
 public:
  bool IsManualSpawn = false;  // on: by tempo; off: by notes
  std::vector<engine::Ref<engine::SceneObject>> Formations;
  std::vector<int> LinePositions;  // x of the left, middle and right lane
  float StartPos = 0;              // z
  float LvlYpos = 0;

  // By tempo.
  int MusicBPM = 0;       // counts in whole beats a second
  float PlayerSpeed = 0;  // metres per second
  float LvlLength = 0;    // the last formation is the first at or beyond this z

  // By notes.
  std::vector<NoteInfo> NoteInfoList;
  int SpawnEnemyNote = 0;
  int SkipRythimUnits = 0;  // entries passed over after each formation
  float DistancePerSecond = 0;
  std::vector<engine::Ref<engine::SceneObject>> Obstacles;
  int ObstacleRythm = 0;            // an obstacle comes with formations whose entry is a multiple of this,
  bool RandomSetObstacles = false;  // or else by chance,
  float RandomChancesPercent = 0;   // from 0 to 1

  // For authors: where the notes came from.
  float StartOffset = 0;
  std::string PathInAssets = "MidiReading/MidiFiles/bla.mid";
  long long DurationMidi = 0;
  double DurationMetric = 0;
  int NoteInfoListCount = 0;
  int NoteCount = 0;
  int RestCount = 0;

  void SpawnFormations();
  void ReadFileFromPath() {}  // reads nothing: the notes are stored with the level

  void OnFirstFrame() override { SpawnFormations(); }

 private:
  void SpawnByTempo();
  void SpawnByNotes();
  void SpawnObstacle(int entry, int formationLane);
  float GetZ(int entry) const { return StartPos + DistancePerSecond * NoteInfoList[entry].TimeMetric; }
  void Place(const engine::Ref<engine::SceneObject>& original, int lane, float z);
  static int DrawNextLane(int lane, int& runCount);
  COMPONENT(RededaruVaridiz_EnemyPosGenerator, engine::Component)
};

// A place in a formation, which is its parent: draws the enemy that stands there.
class RededaruVaridiz_RandomSpawner : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> EnemyTemplates;

  void OnFirstFrame() override;
  COMPONENT(RededaruVaridiz_RandomSpawner, engine::Component)
};

struct RythmUnit {
  int Time = 0;  // physics steps
  float Z_Distance = 0;
  RECORD(RythmUnit)
};

class RythimUnitsDataSO : public engine::DataAsset {
 public:
  std::vector<RythmUnit> RythmUnits;
  ASSET(RythimUnitsDataSO, engine::DataAsset)
};

// For authors: notes where it is at each tap of the space key, and draws those places beside the tempo's beats.
class RededaruVaridiz_RythmProducer : public engine::Component {
 public:
  std::vector<RythmUnit> RythmUnits;
  float Z_positionOffset = 0;
  engine::Ref<RythimUnitsDataSO> DataSO;  // gets the taps when this is disabled
  int MusicBPM = 0;
  float PlayerSpeed = 0;
  float LvlLength = 0;
  float StartPos = 0;

  void OnPhysicsStep() override { ++_timer; }
  void OnFrame() override;
  void OnDisabled() override;
  void OnDrawLines() override;

 private:
  engine::Vector3 _cubeDimensions{4, 1, 1};
  int _timer = 0;
  COMPONENT(RededaruVaridiz_RythmProducer, engine::Component)
};
