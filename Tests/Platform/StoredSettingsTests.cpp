/*
 * Checks that settings survive a restart of the program and that records turn into JSON text and
 * back. The fixture gives a test an empty folder; tests that need a file open the settings there
 * and call Restart, so that what they read next comes from the file. Write and Read reach the raw
 * text without StoredSettings.
 */
#include <filesystem>
#include <fstream>
#include <sstream>

#include "Engine/Content/Json.h"
#include "Engine/Platform/StoredSettings.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

struct Rank {
  int Level = 0;
  float Share = 0.5f;
  bool IsNew = false;
  std::string Name;
  RECORD(Rank)
};
DESCRIBE(Rank, FIELDS(Level, Share, IsNew, Name))

class StoredSettingsTest : public Play {
 protected:
  // Cleared here too, since a killed run leaves its folder behind. The deeper folder isn't made,
  // so the settings have to create it.
  StoredSettingsTest() {
    std::filesystem::remove_all(_folder);
    std::filesystem::create_directories(_folder);
  }
  ~StoredSettingsTest() override { std::filesystem::remove_all(_folder); }

  void Write(const std::string& text) {
    std::filesystem::create_directories(_folder + "/deeper");
    std::ofstream(_file) << text;
  }
  std::string Read() {
    std::stringstream text;
    text << std::ifstream(_file).rdbuf();
    return text.str();
  }
  void Restart() {
    // The reset drops the settings held in memory without flushing them; opening then reads the
    // file.
    World::Get().Reset();
    StoredSettings::Open(_file);
  }

  const std::string _folder = testing::TempDir() + "settings" + std::to_string(getpid());
  const std::string _file = _folder + "/deeper/settings.json";
};

TEST_F(StoredSettingsTest, WhatWasFlushedIsThereAfterARestart) {
  StoredSettings::Open(_file);
  StoredSettings::SetInt("Level", -3);
  StoredSettings::SetFloat("Volume", 0.1f);
  StoredSettings::SetFloat("Whole", 2);
  // The byte \xff is not valid UTF-8, so it comes back as the replacement character, the three
  // bytes EF BF BD.
  StoredSettings::SetText("Name", "小明 \"\n\xff");
  StoredSettings::SetText("Empty", "");
  StoredSettings::SetInt("Gone", 1);
  StoredSettings::Delete("Gone");
  StoredSettings::Flush();
  StoredSettings::SetInt("Level", 4);  // and the program is killed
  Restart();
  EXPECT_EQ(StoredSettings::GetInt("Level"), -3);
  EXPECT_EQ(StoredSettings::GetFloat("Volume"), 0.1f);
  EXPECT_EQ(StoredSettings::GetFloat("Whole"), 2);
  EXPECT_EQ(StoredSettings::GetText("Name"), "小明 \"\n\xEF\xBF\xBD") << "what is no letter is marked as such";
  EXPECT_TRUE(StoredSettings::Has("Empty"));
  EXPECT_EQ(StoredSettings::GetText("Empty", "default"), "");
  EXPECT_FALSE(StoredSettings::Has("Gone"));
  EXPECT_EQ(StoredSettings::GetInt("Gone", 7), 7);
  EXPECT_EQ(StoredSettings::GetInt("Name", 8), 8) << "a text is no number";
  EXPECT_NE(Read().find("\"Volume\": 0.1,"), std::string::npos) << "people can read it";
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(StoredSettingsTest, BrokenContentsAreSetAsideWithOneLine) {
  // The first three hold no whole object, so Level falls to the default 1. In the last, Level 5 is
  // kept, while the array and the number beyond an int are dropped and still cost one error.
  const struct {
    const char* text;
    int level;
  } cases[] = {{"", 1}, {"{\"Level\": 5,", 1}, {"[5]", 1}, {"{\"Level\": 5, \"Odd\": [1], \"Big\": 99999999999}", 5}};
  StoredSettings::Open(_file);
  for (const auto& [text, level] : cases) {
    Write(text);
    Logged.Lines.clear();
    Restart();
    EXPECT_EQ(StoredSettings::GetInt("Level", 1), level) << text;
    EXPECT_FALSE(StoredSettings::Has("Odd") || StoredSettings::Has("Big"));
    EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
    EXPECT_TRUE(std::filesystem::exists(_file + ".broken"));
    StoredSettings::Flush();
    // After the flush a second start finds nothing to report, so the count stays at 1.
    Restart();
    EXPECT_EQ(Logged.Count(LogLevel::Error), 1) << "mended: " << text;
  }
}

TEST_F(StoredSettingsTest, AFailedWriteLeavesTheOldFileWhole) {
  StoredSettings::Open(_file);
  StoredSettings::SetInt("Level", 1);
  StoredSettings::Flush();
  // A flush writes to this path first, so a directory in its place makes it fail before the old
  // file is touched.
  std::filesystem::create_directory(_file + ".new");  // nothing can be written there now
  StoredSettings::SetInt("Level", 2);
  StoredSettings::Flush();
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
  Restart();
  EXPECT_EQ(StoredSettings::GetInt("Level"), 1);
}

TEST_F(StoredSettingsTest, RecordsAreTextsToo) {
  const std::string text = ToJson(Rank{2, 0.1f, true, "小明 \""});
  EXPECT_EQ(text, R"({"Level":2,"Share":0.1,"IsNew":true,"Name":"小明 \""})");
  EXPECT_EQ(ToJson(*FromJson<Rank>(text)), text);
  // Name has the wrong type, Level overflows an int and Other is unknown. They are passed over
  // singly, so IsNew is still taken.
  const std::optional<Rank> partly = FromJson<Rank>(R"({"Name":7,"Level":99999999999,"Other":[1],"IsNew":true})");
  ASSERT_TRUE(partly);
  EXPECT_EQ(ToJson(*partly), ToJson(Rank{0, 0.5f, true, ""}));
  for (const char* broken : {"", "{\"Level\":2", "[2]", "2"}) EXPECT_FALSE(FromJson<Rank>(broken)) << broken;
}

TEST_F(StoredSettingsTest, WithoutAFileAResetForgetsThem) {
  StoredSettings::SetInt("Level", 3);
  StoredSettings::Flush();
  EXPECT_EQ(StoredSettings::GetInt("Level"), 3);
  World::Get().Reset();
  EXPECT_FALSE(StoredSettings::Has("Level"));
}

}  // namespace
