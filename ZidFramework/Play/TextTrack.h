#pragma once

// Runners on a straight track that is written as a grid: rows are lanes, cells are steps along it.

#include <cctype>

#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Play/TextGrid.h"

// The record of such a level. Each game says what its cells mean.
struct TextTrackSerializable : LevelDataFromTextBaseSerializable {
  float LevelLength = 0;  // in the game's own units
  float LevelWidth = 0;

  void ParseLevelData() override;
  void ConvertString();  // for authoring: a grid that was pasted with tabs gets its separators, and is parsed
  // Of row i and column j, in a grid of so many columns and rows.
  engine::Vector3 WorldPositionFromStringPosition(int i, int j, int length, int width) const;

  virtual float GetPositionScale() const { return 1; }
  virtual void ClearEntries() = 0;
  // A cell is never empty. False if it makes no sense: it is logged and left out.
  virtual bool ReadCell(std::string_view cell, const engine::Vector3& position) = 0;
  RECORD(TextTrackSerializable, LevelDataFromTextBaseSerializable)
};

// Which letter of a level's text stands for what: entry k of one list belongs to entry k of the other.
template <class Type>
struct ShortcutTable {
  std::vector<Type> ObjectTypes;
  std::vector<char> Shortcuts;

  Type GetObjectType(char shortcut) const {
    const std::optional<Type> type = FindPaired(Shortcuts, ObjectTypes, shortcut);
    if (!type) LogMissing("obstacle with shortcut ", std::string(1, shortcut));
    return type.value_or(Type::UNDEFINED);
  }
  char GetShortcut(Type type) const {
    const std::optional<char> shortcut = FindPaired(ObjectTypes, Shortcuts, type);
    if (!shortcut) LogMissing("shortcut for ", engine::Join(type));
    return shortcut.value_or('_');
  }
  void SetObjectType(char shortcut, Type type) {
    if (!Replace(Shortcuts, ObjectTypes, shortcut, type))
      LogMissing("obstacle with shortcut ", std::string(1, shortcut));
  }
  void SetShortcut(Type type, char shortcut) {
    if (!Replace(ObjectTypes, Shortcuts, type, shortcut)) LogMissing("shortcut for ", engine::Join(type));
  }

  // A cell holds a thing's letter, "P" or "T5", or a choice of two, "2C0"; any other is empty. `add` takes its type and
  // its numbers. False if it makes no sense, or if `add` says so.
  template <class Add>
  bool ReadCell(std::string_view cell, Add add) const {
    const auto first = static_cast<unsigned char>(cell[0]);
    if (std::isdigit(first)) {
      const std::optional<engine::Vector2Int> sides = ParseIntPair(cell, GetShortcut(Type::CHOICE));
      return sides && add(Type::CHOICE, std::vector{sides->x, sides->y});
    }
    if (!std::isalpha(first)) return true;
    const Type type = GetObjectType(cell[0]);
    const std::optional<int> number = ParseInt(cell.substr(1));
    return type != Type::CHOICE && add(type, number ? std::vector{*number} : std::vector<int>());
  }

 private:
  template <class Key, class Value>
  static bool Replace(const std::vector<Key>& keys, std::vector<Value>& values, Key key, Value value) {
    if (!FindPaired(keys, values, key)) return false;
    values[std::ranges::find(keys, key) - keys.begin()] = value;
    return true;
  }
  static void LogMissing(const char* what, const std::string& key) {
    LogAboutLevel(engine::LogLevel::Error,
                  engine::Join("Can't find ", what, key, " please check your text area string."));
  }
};

// Builds such a level on a floor that belongs to the scene. What it spawns goes with the level.
class TextTrackBuilder : public GameplayBehaviourBase {
 public:
  void Unsetup(bool isQuittingGameplay) override {}

 protected:
  void LayTrack(const TextTrackSerializable& level, float metresPerUnit = 1);

  engine::Ref<engine::Transform> _floorTransform;  // begins at its origin; a unit wide and long at scale 1
  engine::Ref<engine::Transform> _startTransform;  // these two are a unit wide
  engine::Ref<engine::Transform> _goalTransform;
  COMPONENT(TextTrackBuilder, GameplayBehaviourBase)
};

// Each frame: turns a runner towards where it has gone since `lastPosition`, or straight ahead if that isn't far.
void TurnAlongMovement(engine::Transform& runner, engine::Vector3& lastPosition, float leastDistance, float lerpSpeed);
