/*
 * Fills the leaderboard when the game stops, keeps the player's name, and hands names and
 * countries to the other racers. The player's name takes one path whether typed or loaded:
 * SetPlayerName stores it and raises the event, and ShowName copies it to the input fields. The
 * racers' names are read from a text into the country list, from which GenerateData draws.
 */
#include "ZidFramework/Meta/Racers.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------- the leaderboard

DESCRIBE(AbstractRaceLeaderboardDataProvider)
DESCRIBE(RaceLeaderboardElementUI, FIELDS(NameText, PlayerSelectionCanvas))

DESCRIBE(RaceLeaderboardManagerUI, FIELDS(DataProvider, RaceLeaderboardElementUIList))

void RaceLeaderboardManagerUI::OnFirstFrame() {
  GameplayManager::Instance->OnGameStop.AddListener({this, &Self::OnGameStop});
}

void RaceLeaderboardManagerUI::OnGameStop() {
  const std::vector<Ref<IEntityID>> racers = DataProvider->GetEntityIDList();
  // With fewer racers than rows the whole board stays as it is. With more, say 8 for 5 rows, only
  // the first 5 are shown, and the player is marked only if among them.
  if (racers.size() < RaceLeaderboardElementUIList.size()) return;
  for (std::size_t i = 0; i < RaceLeaderboardElementUIList.size(); ++i) {
    const RaceLeaderboardElementUI& row = *RaceLeaderboardElementUIList[i];
    row.NameText->Text = racers[i]->GetName();
    row.PlayerSelectionCanvas->SetEnabled(racers[i]->IsPlayer());
  }
}

// --------------------------------------------------------------------------------------------------------------- names

DESCRIBE(PlayerNameManager, FIELDS(PlayerName, PlayerNameInputField, PlayerNameInputField_RichText),
         OPERATIONS(SetPlayerName))

void PlayerNameManager::OnFirstFrame() {
  for (const auto& field : {PlayerNameInputField, PlayerNameInputField_RichText})
    if (field) field->OnValueChanged.AddListener({this, &Self::SetPlayerName});
  OnPlayerNameChanged.AddListener({this, &Self::ShowName});
  // Comes after the listeners are added, so that the loaded name reaches the fields through the
  // event.
  LoadName();
}

// Stores before raising the event, so a listener that reads the stored name gets the new one.
// LoadName comes through here too, which writes the default "Player" to the store on a first run.
void PlayerNameManager::SetPlayerName(const std::string& name) {
  PlayerName = name;
  SaveName();
  OnPlayerNameChanged.Invoke(PlayerName);
}

void PlayerNameManager::LoadName() { SetPlayerName(StoredSettings::GetText(PPKey_PlayerName, "Player")); }
void PlayerNameManager::SaveName() { Store(PPKey_PlayerName, PlayerName); }

void PlayerNameManager::ShowName(std::string name) {
  for (const auto& field : {PlayerNameInputField, PlayerNameInputField_RichText})
    if (field) field->SetText(name);
}

DESCRIBE(CountryNameData, FIELDS(CountrySprite, CountryNames))

DESCRIBE(CountryNameManager, FIELDS(TextAsset, CountryNameDataList), OPERATIONS(ParseTextAsset))

void CountryNameManager::OnReset() {
  const auto hasNames = [](const CountryNameData& country) { return !country.CountryNames.empty(); };
  // One country with names is enough to keep the list as it was set up; an empty list leads to a
  // parse that changes nothing.
  if (std::none_of(CountryNameDataList.begin(), CountryNameDataList.end(), hasNames)) ParseTextAsset();
}

// Lines belong to countries by position, not by name: the first line fills entry 0, whatever its
// first cell says. Surplus lines are ignored, and countries without a line keep their names.
void CountryNameManager::ParseTextAsset() {
  if (!TextAsset) return;
  std::size_t country = 0;
  for (const StringListData& line : SplitLinesAndCells(TextAsset->Text, ";")) {
    if (country == CountryNameDataList.size()) return;
    std::vector<std::string>& names = CountryNameDataList[country++].CountryNames;
    names.clear();
    // Starts at 1 because cell 0 is the country: "Norway; Ola; Kari" gives "Ola" and "Kari".
    for (std::size_t i = 1; i < line.IDList.size(); ++i) names.emplace_back(Trimmed(line.IDList[i]));
  }
}

Ref<Sprite> CountryNameManager::GetImageForCountryIndex(int index) const {
  return EntryAt(CountryNameDataList, index).CountrySprite;
}

// Draws from one flat list, so a country with more names turns up more often. Both results have
// count entries, and the same index means the same racer; count must not be negative.
void CountryNameManager::GenerateData(int count, std::vector<std::string>& carNames,
                                      std::vector<int>& carCountryIndices) const {
  struct Name {
    const std::string* text;
    int country;
  };
  std::vector<Name> names;
  for (std::size_t i = 0; i < CountryNameDataList.size(); ++i)
    for (const std::string& name : CountryNameDataList[i].CountryNames) names.push_back({&name, static_cast<int>(i)});
  carNames.assign(count, "");
  carCountryIndices.assign(count, -1);
  // Without names, the racers keep an empty name and country -1.
  if (names.empty()) return;
  ShuffleBag bag;
  for (int i = 0; i < count; ++i) {
    const Name& name = names[bag.Draw(static_cast<int>(names.size()))];
    carNames[i] = *name.text;
    carCountryIndices[i] = name.country;
  }
}
