/*
 * Checks how locale names map to languages, and what haptics and the log write when there is only
 * text to look at.
 */
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Haptics.h"
#include "Engine/Platform/Log.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

class DeviceTest : public Play {};

TEST_F(DeviceTest, LanguageFollowsTheLocale) {
  // English holds before a locale has been set, so this must come first.
  EXPECT_EQ(Device::GetLanguage(), Language::English);
  const std::pair<const char*, Language> cases[] = {
      {"pt-BR", Language::Portuguese}, {"de", Language::German},
      {"zh-CN", Language::Chinese},    {"zh-Hant-TW", Language::TraditionalChinese},
      {"xx", Language::Unknown},       {"", Language::Unknown}};
  for (const auto& [locale, language] : cases) {
    Device::SetLocale(locale);
    EXPECT_EQ(Device::GetLanguage(), language) << locale;
  }
}

TEST_F(DeviceTest, WithoutAMotorTheLogTellsOfHaptics) {
  Haptics::Play(HapticKind::Success);
  Haptics::Play(HapticKind::None);
  Haptics::PlayPattern({0, 30, 50, 30});
  // Three calls give two lines, because None is left out.
  ASSERT_EQ(Logged.Lines.size(), 2u);
  EXPECT_EQ(Logged.Lines[0].text, "haptic: Success");
  EXPECT_EQ(Logged.Lines[1].text, "haptic: pattern 0 30 50 30");
}

TEST(LogTest, AFaultIsWrittenOnce) {
  testing::internal::CaptureStdout();
  // The second, identical warning is dropped, while plain information repeats.
  for (int i = 0; i < 2; ++i) {
    LogWarning("no way");
    LogInfo("step");
  }
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "warning: no way\nstep\nstep\n");
}

}  // namespace
