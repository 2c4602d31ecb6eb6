#pragma once

#include "Games/RiradaDov/RiradaDovHurdle.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Meta/AudioManager.h"

class RiradaDovColorPalleteSO;

// What a level's coins play, by their numbers.
class RiradaDovNotesSO : public engine::DataAsset {
 public:
  std::vector<AudioSFXData> Notes;
  ASSET(RiradaDovNotesSO, engine::DataAsset)
};

// A line for each lane, a cell for each metre: "_" a gap, "C" a cube, "N7" one with the coin of note 7, and "W" or "H"
// with three digits (modulo, offset, amount) one that rises or sinks on the beat.
struct RiradaDovLevelDataSerializable : LevelDataFromTextBaseSerializable {
  struct SpawnInfo {
    engine::Vector3 Position;
    bool Moveable = false;
    RiradaDovHurdle Type = RiradaDovHurdle::Obstacles;
    int Modulo = 0;  // it moves when the beat's number plus the offset is a multiple of this
    int Offset = 0;
    int Amount = 0;          // metres
    int CoinNoteIndex = -1;  // -1: no coin
    bool HasCoin() const { return CoinNoteIndex >= 0; }
    RECORD(SpawnInfo)
  };
  struct TimeStamps {
    std::vector<float> Timestamps;  // seconds into the music, ascending
    RECORD(TimeStamps)
  };

  std::vector<std::string> MidiPaths;  // for authors
  engine::Ref<engine::AudioClip> Melody;
  engine::Ref<RiradaDovNotesSO> NotesSO;
  std::vector<TimeStamps> HurdleTimestamps;  // the kicks, then the snares
  engine::Ref<RiradaDovColorPalleteSO> ColorPallete;
  std::vector<SpawnInfo> CubeInfoList;  // these three come from the text
  int TrackWidth = 0;
  int TrackLength = 0;

  void ParseLevelData() override;
  void ConvertString();  // of a text that was pasted with tabs between its cells

 private:
  bool ReadCell(std::string_view cell, SpawnInfo& cube) const;

  std::vector<char> _hurdleSymbols{'W', 'H'};

 public:
  RECORD(RiradaDovLevelDataSerializable, LevelDataFromTextBaseSerializable)
};

class RiradaDovLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  RiradaDovLevelDataSerializable Data;
  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(RiradaDovLevelDataSO, LevelDataFromTextBaseSO)
};
