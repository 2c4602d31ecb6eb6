/*
 * Describes a working day and the roadside on which it takes place. The day's data names the
 * roadside template, the number of stops and the odds for each driver; the main controller copies
 * the template and then feeds it and the progress view a value from 0 to 1. Materials that change
 * for the night are remembered in the roadside, since it may be used again for the same day.
 */
#pragma once

#include <array>

#include "Engine/Interface/Widgets.h"
#include "Games/DiDur/DiDurPlayerRigController.h"
#include "Games/DiDur/DiDurTraffic.h"
#include "ZidFramework/Core/Levels.h"

// The root of a day's roadside.
class DiDurLevelDefinition : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> OverviewCamera;  // seen between the stops
  engine::Ref<DiDurPlayerRigController> Player;     // found among its children
  engine::Ref<engine::Transform> PoliceCarTransform;
  std::vector<engine::Ref<DiDurLane>> Lanes;
  std::vector<engine::Ref<DiDurLane>> ChaseLanes;  // two or more, along z
  engine::Ref<engine::Transform> StopPosition;     // a stopped car parks here, along its forward axis
  engine::Ref<engine::Transform> InspectionPoint;
  // Without a DayMaterial nothing is swapped, and the roadside keeps its look.
  engine::Ref<engine::Material> DayMaterial, NightMaterial;

  float GetDayProgress() const { return _dayProgress; }
  // Stores the value before the materials are refreshed; the old one is passed along, as the swap
  // depends on both.
  void SetDayProgress(float value);
  void RefreshMaterials(float oldValue, float value);
  void RestoreDayMaterials();

  void OnCreated() override { Player = FindInChildren<DiDurPlayerRigController>(true); }

 private:
  float _dayProgress = 0;
  // Renderer and slot number of each swap, because one renderer may have several materials.
  std::vector<std::pair<engine::Ref<engine::MeshRenderer>, int>> _nightSlots;
  COMPONENT(DiDurLevelDefinition, engine::Component)
};

// One working day.
struct LevelDataSerializable_DiDur : LevelDataBaseSerializable {
  struct StopDefinition {
    bool WillRunAway = false;
    bool IsWanted = false;
    RECORD(StopDefinition)
  };
  static const std::array<const char*, 100> MaleNames;

  engine::Ref<DiDurLevelDefinition> LevelTemplate;
  // Progress is the count of stopped cars divided by this: with 4, each stop adds a quarter of the
  // day.
  int StopCount = 2;
  std::vector<StopDefinition> PresetStops;  // the first stops
  float ChanceToDisobeyCommands = 0;        // these two: 0 to 1, for the others
  float ChanceIsCriminal = 0;
  std::vector<engine::Ref<DiDurRandomDriver>> AvailableDrivers;

  engine::Ref<DiDurRandomDriver> GetRandomDriver() const { return DiDurRandomUtilities::Pick(AvailableDrivers); }
  // Stops count from 1.
  bool DrawWillRunAway(int stop) const { return Draw(stop, ChanceToDisobeyCommands, &StopDefinition::WillRunAway); }
  // Unless the stop is preset, each call draws anew, so ask once per stop and keep the answer.
  bool DrawIsWanted(int stop) const { return Draw(stop, ChanceIsCriminal, &StopDefinition::IsWanted); }
  RECORD(LevelDataSerializable_DiDur, LevelDataBaseSerializable)

 private:
  // The member pointer selects the flag, so that both questions follow the same rule for presets
  // and chance.
  bool Draw(int stop, float chance, bool StopDefinition::*preset) const;
};

class LevelDataSO_DiDur : public LevelDataBaseSO {
 public:
  LevelDataSerializable_DiDur LevelDataSerializable;
  // The pointer leads into this asset, which keeps ownership; it must not be deleted or outlive
  // the asset.
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_DiDur, LevelDataBaseSO)
};

// Shows how much of the day is over.
class DiDurDayProgressView : public engine::Component {
 public:
  // The main controller turns it off at its first frame, unless a day has begun, and again when a
  // day is torn down.
  engine::Ref<engine::Canvas> Canvas;

  void SetDayProgress(float value) { _slider->SetValue(value); }

 private:
  engine::Ref<engine::Slider> _slider;
  COMPONENT(DiDurDayProgressView, engine::Component)
};
