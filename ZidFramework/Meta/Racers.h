#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Canvas;
class InputField;
class Label;
class Sprite;
}  // namespace engine

// Who takes part in a race.
class IEntityID {
 public:
  virtual bool IsPlayer() = 0;
  virtual std::string GetName() = 0;

 protected:
  ~IEntityID() = default;
};

// ----------------------------------------------------------------------------------------------------- the leaderboard

class AbstractRaceLeaderboardDataProvider : public engine::Component {
 public:
  virtual std::vector<engine::Ref<IEntityID>> GetEntityIDList() = 0;  // the first one home first
  COMPONENT(AbstractRaceLeaderboardDataProvider, engine::Component)
};

// A row.
class RaceLeaderboardElementUI : public engine::Component {
 public:
  engine::Ref<engine::Label> NameText;
  engine::Ref<engine::Canvas> PlayerSelectionCanvas;  // seen on the player's row only
  COMPONENT(RaceLeaderboardElementUI, engine::Component)
};

// Filled when the race is over.
class RaceLeaderboardManagerUI : public engine::Component {
 public:
  engine::Ref<AbstractRaceLeaderboardDataProvider> DataProvider;
  std::vector<engine::Ref<RaceLeaderboardElementUI>> RaceLeaderboardElementUIList;

  void OnFirstFrame() override;

 private:
  void OnGameStop();
  COMPONENT(RaceLeaderboardManagerUI, engine::Component)
};

// --------------------------------------------------------------------------------------------------------------- names

// The player's own.
class PlayerNameManager : public engine::Component {
 public:
  inline static Singleton<PlayerNameManager> Instance;
  static constexpr const char* PPKey_PlayerName = "PlayerName";

  std::string PlayerName = "Player";
  SafeEvent<std::string> OnPlayerNameChanged;
  engine::Ref<engine::InputField> PlayerNameInputField;  // either of the two, both or none
  engine::Ref<engine::InputField> PlayerNameInputField_RichText;

  void SetPlayerName(const std::string& name);
  void LoadName();
  void SaveName();

  void OnFirstFrame() override;

 private:
  void ShowName(std::string name);
  COMPONENT(PlayerNameManager, engine::Component)
};

struct CountryNameData {
  engine::Ref<engine::Sprite> CountrySprite;  // the flag
  std::vector<std::string> CountryNames;      // of people there
  RECORD(CountryNameData)
};

// Those of the other racers: from all over the world, each with a flag.
class CountryNameManager : public engine::Component {
 public:
  inline static Singleton<CountryNameManager> Instance;

  engine::Ref<engine::TextAsset> TextAsset;  // a line for each country: "Norway; Ola; Kari"
  std::vector<CountryNameData> CountryNameDataList;

  engine::Ref<engine::Sprite> GetImageForCountryIndex(int index) const;  // none if there is no such country
  // None comes twice before all were dealt.
  void GenerateData(int count, std::vector<std::string>& carNames, std::vector<int>& carCountryIndices) const;
  void ParseTextAsset();  // reads the names; happens by itself where the scene has none

  void OnReset() override;
  COMPONENT(CountryNameManager, engine::Component)
};
