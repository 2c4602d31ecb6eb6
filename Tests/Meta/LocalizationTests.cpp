/*
 * Writes a small game in two languages to a temporary folder and checks how its tables are read,
 * which language is chosen and how labels follow it. The fixture's constructor lays down files
 * that work; a test that needs others overwrites them with Write before OpenGame, because the
 * manager loads them as it starts. Results are read from the manager's Data, the labels and the
 * log, where counts of errors show that nothing else went wrong. The last test leaves the written
 * game aside and reads the stock words.
 */
#include <filesystem>
#include <fstream>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Rendering/Texture.h"
#include "Tests/Play.h"
#include "ZidFramework/Meta/LocalizationAssigners.h"
#include "ZidFramework/Meta/LocalizationRuntimeManager.h"

using namespace engine;

namespace {

// A game in two languages, written for the test.
class LocalizationTest : public Play {
 protected:
  LocalizationTest() {
    // The folder's name is fixed, so files of a run that broke off may still lie there.
    std::filesystem::remove_all(_folder);
    Write("Pack.yaml", "title: Test");
    // The default is the second language, so index 0 on a device set to en-US shows a real match
    // and not the fallback. The flag exists for PT alone.
    Write("Languages.yaml", R"(
LocalizationDataManager:
  DefaultLanguageIndex: 1
  LanguageSpriteData: [ { Key: Flag, LanguageSpriteDataList: [ { LanguageID: PT, Sprite: {} } ] } ]
  LanguageDataList:
    - { LanguageID: EN, RootFolderLocation: English, LanguageIDsList: [ en-US ], NativeLanguageName: English }
    - { LanguageID: PT, RootFolderLocation: Portuguese, SystemLanguage: Portuguese, LanguageIDsList: [ pt ],
        FontDataAssetList: [ { Material: { _Color: red } } ] }
)");
    Write("Localization_GameName/English/Words.txt", "Play ;; Play now\nLevel ;; Level {0} of {1}\nCoins ;; coins");
    Write("Localization_GameName/Portuguese/Words.txt", "Play ;; Jogar\nLevel ;; Nível {0} de {1}\nCoins ;; moedas");
  }
  // The order matters: first the objects, then the pack they came from, and last the files beneath
  // it.
  ~LocalizationTest() override {
    World::Get().Reset();
    Pack::Get().Close();
    std::filesystem::remove_all(_folder);
  }
  // Replaces a file of the same name. Binary mode keeps line endings exactly as given, which the
  // test of mixed endings needs, and the stream closes with the statement, so the file is complete
  // on return.
  void Write(const std::string& name, const std::string& text) {
    std::filesystem::create_directories((_folder / name).parent_path());
    std::ofstream(_folder / name, std::ios::binary) << text;
  }
  // With a manager, and whatever else is wanted.
  void OpenGame(const std::string& objects = "") {
    Pack::Get().Open(_folder.string());
    Open("Words: { components: { LocalizationRuntimeManager: { LocalizationDataManager: Languages } } }\n" + objects);
    Frames(1);
  }
  LocalizationRuntimeManager& Manager() { return *LocalizationRuntimeManager::Instance; }
  static std::string TextOf(const std::string& object) { return FindObject(object)->Find<Label>()->Text; }

 private:
  std::filesystem::path _folder = std::filesystem::temp_directory_path() / "localization-test";
};

TEST_F(LocalizationTest, TablesAreReadAndTheirFaultsReported) {
  // All three line endings occur and each ends a line, or the reported numbers would be off. "$"
  // stands for the key itself, and "_newline_" for a line break. "NoText;;" has one part and is a
  // fault, while "Blank;; " has a second part that is trimmed to an empty text. Of two equal keys
  // the first wins.
  Write("Localization_GameName/English/Words.txt",
        "# a comment\r\n"
        "  Play  ;;  Play now \r\n"
        "OK;;$\n"
        "\n"
        "no separator\r"
        "two;;many;;parts\n"
        "NoText;;\n"
        "Blank;; \n"
        "Rules;;left_newline_right\n"
        "Play;;again");
  // Files in folders below the language's own belong to its table too.
  Write("Localization_GameName/English/a/First.txt", "Earlier;;yes");
  OpenGame();
  const LocalizationDataManager::Texts expected = {
      {"Play", "Play now"}, {"OK", "OK"}, {"Blank", ""}, {"Rules", "left\nright"}, {"Earlier", "yes"}};
  EXPECT_EQ(Manager().Data[0], expected);
  for (const char* report : {
           "Invalid line in file Words\" line 5 \"no separator\"\nnot a comment (#) nor a delimited line (;;)",
           "Invalid line in file Words\" line 6 \"two;;many;;parts\"\nwrong amount of delimited (by \";;\"content = 3",
           "Invalid line in file Words\" line 7 \"NoText;;\"\nwrong amount of delimited (by \";;\"content = 1",
           "Warning line in file Words\" line 10 \"Play;;again\"\nKey = \"Play\" already present with value = "
           "\"Play now\" new value = \"again\"",
       })
    EXPECT_TRUE(Logged.Has(report)) << report;
  EXPECT_EQ(Logged.Count(LogLevel::Error), 4);

  LocalizationDataManager& data = *Manager().LocalizationDataManager;
  // An empty delimiter can't split a line. That costs one more error, and the tables are still
  // read.
  data.ContentDelimiter.clear();
  data.ReloadData();
  EXPECT_EQ(data.LoadLanguage(1)["Play"], "Jogar");
  EXPECT_EQ(Logged.Count(LogLevel::Error), 5);
}

TEST_F(LocalizationTest, AWrongLineOfTheJointTableIsToldHowItShouldBe) {
  Write("Languages.yaml", R"(
LocalizationDataManager:
  JointTable: Both
  JointTableLanguages: [ EN, PT ]
  LanguageDataList: [ { LanguageID: EN }, { LanguageID: PT } ]
)");
  // The columns follow JointTableLanguages. The single ";" of the second line leaves it one column
  // short, and the third has nothing but its key; each is reported with its file, its line and the
  // expected form.
  Write("Both.txt", "Play ;; Play now ;; Jogar\nCoins ; coins ;; moedas\nQuit\n");
  OpenGame();
  EXPECT_EQ(Manager().Data[0]["Play"], "Play now");
  EXPECT_TRUE(Logged.Has("Both.txt:2: expected key ;; EN ;; PT"));
  EXPECT_TRUE(Logged.Has("Both.txt:3: expected key ;; EN ;; PT"));
}

TEST_F(LocalizationTest, KeysThatALanguageLacksAreNamedAtTheStart) {
  // Quit is now missing in EN, Coins and Level in PT. Each language gets one warning that names
  // all its missing keys, hence two and not three.
  Write("Localization_GameName/Portuguese/Words.txt", "Play ;; Jogar\nQuit ;; Sair");
  OpenGame();
  EXPECT_TRUE(Logged.Has("Language \"EN\" lacks the keys \"Quit\""));
  EXPECT_TRUE(Logged.Has("Language \"PT\" lacks the keys \"Coins\", \"Level\""));
  EXPECT_EQ(Logged.Count(LogLevel::Warning), 2);
}

TEST_F(LocalizationTest, LanguagesThatAreDoubledOrNotThere) {
  Write("Languages.yaml", R"(
LocalizationDataManager:
  DefaultLanguageIndex: 7
  LanguageDataList:
    - { LanguageID: EN, RootFolderLocation: English }
    - { LanguageID: EN, RootFolderLocation: Portuguese }
    - { LanguageID: PT, RootFolderLocation: Portuguese }
)");
  OpenGame();
  EXPECT_TRUE(Logged.Has("duplicate language id \"EN\"") && Logged.Has("Invalid language index = 7"));
  EXPECT_EQ(Manager().CurrentLanugageIndex, 0);
  EXPECT_EQ(Manager().LocalizationDataManager->GetIndexForLanguageID("EN"), 0);
  Manager().SetLanguage("PT");
  Manager().SetLanguage(3);
  // Neither 3 nor -1 is an index of the three languages, so PT at index 2 stays. With the doubled
  // id and the default of 7, which gave way to 0, that makes four errors.
  Manager().LoadEntireLanguageData(-1);
  EXPECT_EQ(Manager().CurrentLanugageIndex, 2);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 4);
}

TEST_F(LocalizationTest, ATextThatAsksForTooMuchStaysAsItIs) {
  OpenGame();
  EXPECT_EQ(Manager().GetCurrentLanguageValueForKey("Level", nullptr, {"3"}), "Level {0} of {1}");
  EXPECT_TRUE(Logged.Has("key \"Level\" doesn't fit its 1 parameters"));
  // Doubled braces are plain braces, so the 7 asks for no parameter and one is enough. The error
  // count stays at the one from above.
  Manager().Data[0]["Set"] = "{{7}} {0}";
  EXPECT_TRUE(Manager().GetCurrentLanguageValueForKey("Set", nullptr, {"3"}).ends_with(" 3"));
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
}

TEST_F(LocalizationTest, TheDeviceChoosesTheFirstLanguage) {
  // An id matches in any case and covers its regions: "pt" takes pt-BR and PT. It doesn't work the
  // other way round, so "en" misses en-US and gets the default, 1, as French does.
  for (const auto& [locale, language] : {std::pair("en-US", 0), {"pt-BR", 1}, {"PT", 1}, {"en", 1}, {"fr-FR", 1}}) {
    World::Get().Reset();
    Device::SetLocale(locale);
    OpenGame();
    EXPECT_EQ(Manager().CurrentLanugageIndex, language) << locale;
  }
  const auto data = Manager().LocalizationDataManager;
  Device::SetLocale("pt");
  EXPECT_EQ(data->GetLanguageIndexBySystemLanguage(), 1);
  // By system language English is found without regard to the region, whereas the ids above would
  // not match it.
  Device::SetLocale("en-GB");
  EXPECT_EQ(data->GetLanguageIndexBySystemLanguage(), 0);
}

TEST_F(LocalizationTest, TheChosenLanguageIsRemembered) {
  OpenGame();
  const Ref<LocalizationDataManager> data = Manager().LocalizationDataManager;
  data->LanguageDetectionMode = LanguageDetectionMode::ChosenAndSave;
  // The old manager must be gone at once, since a second one gives way to a living first. The
  // stored choice and the data held above outlast it.
  const auto restart = [&] {
    DestroyNow(&Manager().GetObject());
    Open("Words: { components: { LocalizationRuntimeManager: { LocalizationDataManager: Languages } } }");
    return Manager().CurrentLanugageIndex;
  };
  EXPECT_EQ(restart(), 0);
  // From the first language back is the last, and the step forward below leads from the last to
  // the first. The id is stored, not the index.
  Manager().SetPrevLanguage();
  EXPECT_EQ(Manager().CurrentLanugageIndex, 1);
  EXPECT_EQ(StoredSettings::GetText("language"), "PT");
  EXPECT_EQ(restart(), 1);
  Manager().SetNextLanguage();
  EXPECT_EQ(Manager().CurrentLanugageIndex, 0);
  // An id that no language has is reported, and the choice falls to the device's language again.
  StoredSettings::SetText("language", "Klingon");
  EXPECT_EQ(restart(), 0);
  EXPECT_TRUE(Logged.Has("Error - LocalizationDataManager - unknown language id \"Klingon\""));
}

TEST_F(LocalizationTest, LabelsFollowTheLanguage) {
  // Parameters are looked up as keys as well: "Coins" becomes "coins", while "3" is no key and
  // stays.
  OpenGame(R"(
Play: { components: { Label: {}, LocalizationUITextAssign: { ContentKey: Play } } }
Level: { components: { RichLabel: {}, LocalizationUITextAssign: { ContentKey: Level, Params: [ "3", Coins ],
                                                                  LocalizeParameters: true } } }
Sum: { components: { RichLabel: {}, LocalizationUITextAssignMultipleKey: { Pieces: [
  { KeyOrRawValue: "5 " }, { KeyOrRawValue: Coins, IsKey: true } ] } } }
Picture: { components: { Image: {}, LocalizationSpriteUIImageAssign: { ContentKey: Flag } } }
)");
  const auto texts = [] { return TextOf("Play") + "|" + TextOf("Level") + "|" + TextOf("Sum"); };
  EXPECT_EQ(texts(), "Play now|Level 3 of coins|5 coins");
  FindObject("Play")->SetActive(false);
  Manager().SetLanguage("PT");
  EXPECT_EQ(Manager().GetCurrentLanguageID(), "PT");
  EXPECT_TRUE(FindObject("Picture")->Find<Image>()->Sprite);
  FindInScenes<LocalizationUITextAssignMultipleKey>()->Pieces[0].KeyOrRawValue = "6 ";
  // The piece was changed after the label had been filled, so the text has to be put together
  // anew.
  FindInScenes<LocalizationUITextAssignMultipleKey>()->ExternalSetup();
  EXPECT_EQ(TextOf("Level") + "|" + TextOf("Sum"), "Nível 3 de moedas|6 moedas");

  const Ref<LocalizationUITextAssign> level = FindObject("Level")->Find<LocalizationUITextAssign>();
  level->SetupKeyAndLocalize("Level", {"7", "9"});
  EXPECT_EQ(TextOf("Level"), "Nível 7 de 9");
  level->SetupKeyAndLocalize("Level");
  EXPECT_EQ(TextOf("Level"), "Nível 7 de 9") << "without parameters the earlier ones stay";
  // An unknown key is shown as it is; the parameters 7 and 9 from before are not put into it.
  level->SetupKeyAndLocalize("Missing {0}");
  EXPECT_EQ(TextOf("Level"), "Missing {0}");
  EXPECT_TRUE(
      Logged.Has("Value not found for language index 1 and key \"Missing {0}\", returning key, click for source"));
  // The log entry points to the component that asked, so that a click leads there.
  EXPECT_EQ(Logged.Lines.back().context, level);
}

TEST_F(LocalizationTest, ADisabledLabelCatchesUp) {
  OpenGame("Play: { components: { Label: {}, LocalizationUITextAssign: { ContentKey: Play } } }");
  const Ref<SceneObject> play = FindObject("Play");
  play->SetActive(false);
  Manager().SetLanguage(1);
  // A label that is switched off misses the change and makes up for it when it is switched on.
  EXPECT_EQ(play->Find<Label>()->Text, "Play now");
  play->SetActive(true);
  EXPECT_EQ(play->Find<Label>()->Text, "Jogar");
  // The language is the same at the next switching on, so there is nothing to catch up with and
  // the text must survive.
  play->Find<Label>()->Text = "changed by hand";
  play->SetActive(false);
  play->SetActive(true);
  EXPECT_EQ(play->Find<Label>()->Text, "changed by hand");
  Destroy(play);
  Frames(1);
  // The label is gone by now, and the change must not try to reach it.
  Manager().SetLanguage(0);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 0);
}

TEST_F(LocalizationTest, OnlyOneManagerLivesAndItOutlivesScenes) {
  OpenGame();
  const Ref<LocalizationRuntimeManager> first = &Manager();
  int changes = 0;
  first->OnLanguageChanged.AddListener([&](int, int) { ++changes; });
  first->SetLanguage(0);
  // Choosing the language already in use is no change and calls no listener.
  EXPECT_EQ(changes, 0);
  NewObject("Second")->Add<LocalizationRuntimeManager>();
  Frames(1);
  EXPECT_FALSE(FindObject("Second"));
  EXPECT_EQ(&Manager(), first.Get());
}

TEST_F(LocalizationTest, WithoutLanguagesKeysAreShown) {
  Open("Play: { components: { RichLabel: {}, LocalizationUITextAssign: { ContentKey: Play } } }");
  const Ref<LocalizationUITextAssign> play = FindInScenes<LocalizationUITextAssign>();
  play->SetupKeyAndLocalize("Play");
  // No manager is in the scene, so asking for one makes it on an object of its own. With no
  // languages the index is -1, and stepping on must cope with having nowhere to go.
  Manager().SetNextLanguage();
  EXPECT_EQ(Manager().GetObject().Name, "LocalizationRuntimeManager_FORCED");
  EXPECT_EQ(TextOf("Play"), "Play");
  EXPECT_TRUE(Logged.Has("Invalid current language index = -1 Data.Count = 0, returning key, click for source"));
  EXPECT_FALSE(Manager().GetCurrentLanguageSpriteForKey("Flag"));
  Manager().SetLanguage("EN");
  EXPECT_TRUE(Logged.Has("No language \"EN\""));
  EXPECT_EQ(Manager().GetCurrentLanguageID(), "");
}

// The words that every game takes from Content/Common.
TEST_F(LocalizationTest, StockWordsExistInEveryLanguage) {
  Pack::Get().Open("Content/Gallery");
  const Ref<LocalizationDataManager> data = FindAsset<LocalizationDataManager>("Languages");
  ASSERT_TRUE(data);
  const auto keysOf = [&](int language) {
    std::string keys;
    for (const auto& [key, text] : data->LoadLanguage(language)) {
      EXPECT_FALSE(text.empty()) << key;
      keys += key + " ";
    }
    return keys;
  };
  // Without this two empty tables would pass as equal below.
  EXPECT_NE(keysOf(0), "");
  EXPECT_EQ(keysOf(0), keysOf(1));
  EXPECT_EQ(Logged.Lines.size(), 0u);
}

}  // namespace
