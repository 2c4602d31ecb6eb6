/*
 * Holds the data of a level and declares the controller that builds it. The data is a list of
 * segments, each with three parallel rails that carry elements at relative places; an asset wraps
 * it and hands it out through the base class. The controller reads it in Setup and keeps its own
 * list of built rails, which Unsetup empties.
 */
#pragma once

#include <array>

#include "Games/DovAreRiroz/DovAreRirozRail.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

class DovAreRirozBonusPlatformParent;

struct DovAreRirozLevelDataSerializable : LevelDataBaseSerializable {
  // A type needs an entry in the controller's ElementTemplates before it can be placed.
  enum class RailElementType { Coins, Electricity };
  struct RailElement {
    RailElementType ElementType = RailElementType::Coins;
    float Placement = 0;  // 0 at the segment's start, 1 at its end
    RECORD(RailElement)
  };
  struct Rail {
    bool DoesExist = true;
    std::vector<RailElement> Elements;
    RECORD(Rail)
  };
  struct Segment {
    float Length = 0;  // metres
    engine::Ref<engine::SceneObject> StartPoleTemplate;
    // Lanes 0, 1 and 2, in the order that GetRailXPosition and Stretch::Lanes use.
    Rail Left, Middle, Right;
    RECORD(Segment)
  };

  std::vector<Segment> Segments;
  engine::Ref<engine::SceneObject> EndPoleTemplate;
  float BonusPlatformEndOffset = 0;  // metres from the rails' end to the first platform
  float BonusPlatformLength = 0;     // of all platforms together
  RECORD(DovAreRirozLevelDataSerializable, LevelDataBaseSerializable)
};

class DovAreRirozLevelDataSO : public LevelDataBaseSO {
 public:
  DovAreRirozLevelDataSerializable Data;
  // Points into this asset, so it must not outlive it.
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &Data; }
  ASSET(DovAreRirozLevelDataSO, LevelDataBaseSO)
};

// Builds a level's poles, rails, bonus platforms and city, and knows which rail runs where.
class DovAreRirozLevelController : public GameplayBehaviourBase {
 public:
  using Level = DovAreRirozLevelDataSerializable;
  // If two entries share a type, the first one counts.
  struct LevelElementTypeTemplate {
    Level::RailElementType ElementType = Level::RailElementType::Coins;
    engine::Ref<engine::SceneObject> Template;
    RECORD(LevelElementTypeTemplate)
  };

  engine::Vector3 FloorOffset{0, -2.953f, 0};  // of the bonus platforms
  engine::Ref<DovAreRirozBonusPlatformParent> BonusPlatformTemplate;
  engine::Ref<DovAreRirozRail> RailTemplate;
  std::vector<LevelElementTypeTemplate> ElementTemplates;
  // City chunks past the level's end, so that the city does not stop where the rails do.
  int AdditionalEndChunks = 3;
  float CityChunkHeight = 0;  // metres
  float CityChunkLength = 0;
  std::vector<engine::Ref<engine::SceneObject>> CityChunkTemplates;
  float TotalLevelLength = 0;  // written by Setup

  // Metres from the middle. An index other than 0 or 1 gives the right lane, so callers keep it
  // within 0 to 2.
  static float GetRailXPosition(int lane) { return lane == 0 ? -0.45f : lane == 1 ? 0 : 0.45f; }
  engine::Ref<DovAreRirozRail> GetRail(float distance, int playerRail) const;  // none where it is missing
  engine::Ref<DovAreRirozRail> GenerateRail(const Level::Rail& rail, const engine::Vector3& startOffset, float length);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _rails.clear(); }

 private:
  // One for each segment that was built, in order along z. A null lane is a gap.
  struct Stretch {
    float Length;
    std::array<engine::Ref<DovAreRirozRail>, 3> Lanes;
  };

  template <class T>
  engine::Ref<T> Place(const engine::Ref<T>& original, const engine::Vector3& position);
  void BuildSegment(const Level::Segment& segment);
  void BuildCity();

  std::vector<Stretch> _rails;
  COMPONENT(DovAreRirozLevelController, GameplayBehaviourBase)
};
