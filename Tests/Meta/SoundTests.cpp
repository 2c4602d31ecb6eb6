/*
 * Checks sound and haptics by what a player would notice: the volume of sources, which of them
 * play, and the haptic lines in the log. Scenes are written as text, and settings that the
 * managers should start from are stored before the scene opens. TakeHaptics and TakeFaults empty
 * the same log, so a call of one also discards what the other could have reported. Time is stepped
 * by Frames and Seconds, and several tests depend on how many frames fit into a gap.
 */
#include <cmath>

#include "Engine/Interface/Widgets.h"
#include "Tests/Meta/MetaGame.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Meta/AudioComponents.h"
#include "ZidFramework/Meta/LocalizationRuntimeManager.h"
#include "ZidFramework/Meta/PitchedAudio.h"
#include "ZidFramework/Meta/SettingsViews.h"
#include "ZidFramework/Meta/Vibration.h"

using engine::AudioSource;
using engine::StoredSettings;

namespace {

class SoundTest : public MetaGame {
 protected:
  // How often each kind of haptics was felt since.
  std::string TakeHaptics() {
    std::string felt;
    // The prefix has eight characters, so "haptic: Warning" becomes "Warning ".
    for (const engine::LogRecord::Line& line : Logged.Lines)
      if (line.text.starts_with("haptic: ")) felt += line.text.substr(8) + " ";
    Logged.Lines.clear();
    return felt;
  }
  // Counts the sources of all scenes and not only those under test, so the test that relies on
  // exact numbers switches Tune off.
  static int CountPlaying() {
    int playing = 0;
    for (const auto& source : engine::FindAllInScenes<AudioSource>()) playing += source->IsPlaying();
    return playing;
  }
};

TEST_F(SoundTest, MuteKeepsTheVolumeThatThePlayerHasSet) {
  StoredSettings::SetFloat("PPKey_Volume", 0.75f);
  StoredSettings::SetInt("PPKey_IsUnmuted", 2);  // anything but 1 is muted
  Open(R"(
Services: { copy: Services }
Fire: { components: { AudioSource: {}, AudioLoopedStandaloneVolume: { VolumeScale: 0.5 } } }
Bar: { components: { Slider: {}, VolumeSlider: {} } }
)");
  Frames(1);
  AudioManager& manager = *AudioManager::Instance;
  const AudioSource& fire = Get<AudioSource>("Fire");
  engine::Slider& bar = Get<engine::Slider>("Bar");
  std::string heard;
  manager.OnCurrentVolumeChanged.AddListener([&](float volume) { heard += engine::Join(volume, " "); });
  // Muting shows in the current volume, while the slider keeps showing the stored 0.75.
  EXPECT_EQ(manager.GetCurrentVolume(), 0);
  EXPECT_EQ(bar.GetValue(), 0.75f);
  // Moved while muted, the slider changes the stored volume only; the sources stay at 0 until
  // sound is switched on.
  bar.SetValue(0.5f);
  EXPECT_EQ(manager.AudioSourceEffects->Volume, 0);
  EXPECT_EQ(fire.Volume, 0);
  // This source is made after the mute and has no component that scales its volume. It is silenced
  // all the same, and afterwards it is heard at 1, not at the player's 0.5.
  const AudioSource& untold = *engine::NewObject("Siren")->Add<AudioSource>();
  EXPECT_EQ(untold.GetHeardVolume(), 0);
  manager.SetIsUnmuted(true);
  EXPECT_EQ(untold.GetHeardVolume(), 1);
  EXPECT_EQ(manager.AudioSourceMusic->Volume, 0.5f);
  // The player's 0.5 times the VolumeScale of 0.5.
  EXPECT_EQ(fire.Volume, 0.25f);
  // The slider reported 0, as sound was still off, and switching it on reported 0.5.
  EXPECT_EQ(heard, "0 0.5 ");
  EXPECT_EQ(StoredSettings::GetFloat("PPKey_Volume"), 0.5f);
  EXPECT_EQ(StoredSettings::GetInt("PPKey_IsUnmuted"), 1);
}

TEST_F(SoundTest, TheLevelIsHeardAndFelt) {
  OpenGame("", "", R"(
Services: { copy: Services, children: { Tune: { active: false } } }
Feedback: { copy: LevelFeedback }
Lives: { components: { LivesController: {}, LivesBridge: {} } }
)");
  // Drops what was logged while the game was opened, so the first check starts from nothing.
  TakeHaptics();
  // Stops the source after looking, so that the next call can only hear a sound that started in
  // between.
  const auto isHeard = [] {
    AudioSource& effects = *AudioManager::Instance->AudioSourceEffects;
    const bool isPlaying = effects.IsPlaying();
    effects.Stop();
    return isPlaying;
  };
  GameplayManager::Instance->GoToSetup();
  EXPECT_TRUE(isHeard());
  LivesController::Instance->LoseALife();
  EXPECT_TRUE(isHeard());
  EXPECT_EQ(TakeHaptics(), "Warning ");
  // With a single life left, the next loss ends the level. The two calls after it clear the sound
  // and the haptics of what came before.
  LivesController::Instance->SetNewLives(1);
  isHeard();
  TakeHaptics();
  // Without its clip the end of the level is silent, so anything still heard would be the sound of
  // a lost life played on top.
  Get<AudioBridge>().SFXGameOver.Clip = nullptr;
  LivesController::Instance->LoseALife();  // the last one is the level's end, and sounds like that
  EXPECT_FALSE(isHeard());
  EXPECT_EQ(TakeHaptics(), "Failure ");
  GoOn();
  TakeHaptics();
  // With the usual clip for a win taken away, what still plays must be a separate sound.
  Get<AudioBridge>().SFXGameWon.Clip = nullptr;
  GameplayManager::Instance->GameWon();
  EXPECT_TRUE(isHeard());  // with all lives
  EXPECT_EQ(TakeHaptics(), "Success ");
}

TEST_F(SoundTest, PitchedSoundsKeepTheirSourcesAndTheirDistance) {
  // Silent has the same ID as Pop but is inactive, so it neither claims the ID nor causes a
  // complaint.
  Open(R"(
Services: { copy: Services, children: { Tune: { active: false } } }
Pop: { copy: PitchedSound, components: { AudioSingleEffectPitchBridge: { MyID: Pop, PitchRange: [0.5, 0.5], MinTimeBetweenClip: 0.1 } } }
Silent: { active: false, copy: PitchedSound, components: { AudioSingleEffectPitchBridge: { MyID: Pop } } }
)");
  AudioSingleEffectPitchBridge& pop = Get<AudioSingleEffectPitchBridge>("Pop");
  const float length = pop.Clip->GetLength() / 0.5f;  // an octave lower it takes twice as long
  AudioSingleEffectPitchBridge::Play("Pop");
  // Three frames lie within the gap of 0.1 seconds, so the second call is dropped. Four more go
  // beyond it, and the third call needs a second source because the first is still playing.
  Frames(3);
  AudioSingleEffectPitchBridge::Play("Pop");
  EXPECT_EQ(CountPlaying(), 1);
  Frames(4);
  AudioSingleEffectPitchBridge::Play("Pop");
  EXPECT_EQ(CountPlaying(), 2);
  EXPECT_TRUE(pop.FreeAudioSources.empty());
  // Both sounds are over by now and their sources are back in the free list. The two direct plays
  // below reuse them, which is why there are still two children and not four.
  Seconds(length + 0.1);
  EXPECT_EQ(pop.FreeAudioSources.size(), 2u);
  EXPECT_EQ(CountPlaying(), 0);
  pop.Play(2, 1);
  pop.Play(2, 1);  // asked for directly, it doesn't wait
  EXPECT_EQ(CountPlaying(), 2);
  EXPECT_EQ(pop.GetTransform().GetChildCount(), 2);
  EXPECT_EQ(TakeFaults(), "");

  // The copy tries to claim the ID while it is being made, before it gets its new name, so the
  // message says "Pop" twice.
  engine::Ref<engine::SceneObject> twin = engine::Copy(engine::Ref(&pop.GetObject()));
  twin->Name = "Twin";
  EXPECT_EQ(TakeFaults(),
            "AudioSingleEffectPitchBridge - duplicate AudioSingleEffectPitchBridge ID \"Pop\" on game object \"Pop\" and "
            "\"Pop\"\n");
  twin->SetActive(false);  // the first one keeps the ID, so the twin is refused again
  twin->SetActive(true);
  EXPECT_NE(TakeFaults(), "");
  // An inactive object gives up its ID. The twin can then answer for it, although it was refused
  // before and is not enabled anew.
  pop.GetObject().SetActive(false);
  Seconds(1);
  AudioSingleEffectPitchBridge::Play("Pop");  // the twin is found
  EXPECT_EQ(CountPlaying(), 1);
  twin->SetActive(false);
  AudioSingleEffectPitchBridge::Play("Pop");
  EXPECT_EQ(TakeFaults(), "No AudioSingleEffectPitchBridge with ID \"Pop\"\n");
}

TEST_F(SoundTest, DesignersChooseWhichCallsAreHeard) {
  Open(R"(
Services: { copy: Services, children: { Tune: { active: false } } }
A: { copy: PitchedSound, components: { AudioSingleEffectPitchBridge: { MyID: A, MinTimeBetweenClip: 0 } } }
B: { copy: PitchedSound, components: { AudioSingleEffectPitchBridge: { MyID: B, MinTimeBetweenClip: 0 } } }
Third: { components: { PlayAudioPitched: { PitchBridgeID: A, UsePlayCount: true, EachPlayCount: 3 } } }
Turns: { components: { PlayAudioPitchedIndexed: { PitchBridgeIDList: [ A, B ] } } }
Birds: { components: { PlayAudioPitchedLoopInvoker: { enabled: false, PitchBridgeID: B, TimeDelayRange: [0.5, 0.5] } } }
)");
  // Makes six calls half a second apart and writes down who plays right after each. The sounds
  // have to be over within that half second, or they would be counted again for the next call.
  const auto listen = [&](auto call) {
    std::string heard;
    for (int i = 0; i < 6; ++i) {
      call();
      for (const char* id : {"A", "B"})
        for (const auto& source : Get<AudioSingleEffectPitchBridge>(id).FindAllInChildren<AudioSource>())
          if (source->IsPlaying()) heard += id;
      heard += " ";
      Seconds(0.5);
    }
    return heard;
  };
  // Only the third and the sixth call are heard; the others leave just their blank.
  EXPECT_EQ(listen([&] { Get<PlayAudioPitched>().Play(); }), "  A   A ");
  // PlayOrdered begins with the second entry of the list and then goes round.
  EXPECT_EQ(listen([&] { Get<PlayAudioPitchedIndexed>().PlayOrdered(); }), "B A B A B A ");
  EXPECT_EQ(listen([&] { Get<PlayAudioPitchedIndexed>().PlayAll(); }), "AB AB AB AB AB AB ");
  EXPECT_EQ(TakeFaults(), "");
  // The list has two entries, so 2 is the first index beyond it; this logs one line and does not
  // throw.
  Get<PlayAudioPitchedIndexed>().Play(2);
  EXPECT_EQ(TakeFaults(), "Invalid index 2 with list count 2\n");
  Get<PlayAudioPitchedLoopInvoker>().SetEnabled(true);
  // The call does nothing here, so what is heard comes from the invoker alone. The first round is
  // silent, and the next two have B.
  EXPECT_EQ(listen([] {}).substr(0, 4), " B B");  // the first one after the first wait
}

TEST_F(SoundTest, NotesAndFades) {
  Open(R"(
Services: { copy: Services }
Organ: { components: { AudioSource: {}, PlayAudioCustomPitchEffect: { AudioClip: Sounds/Coin, AudioSource: . } } }
Motor:
  components:
    AudioSource: {}
    AudioSourceScaleVolumeBySettings: {}
    AudioSourceScaleVolumeStoppableController: { _audioSourceScale: ., _scaleVolumeCurve: [ [0, 0], [1, 1] ] }
    AudioSourceScaleVolumeEffect: { _audioSourceScale: ., _volumeScaleDuration: 0, _endVolumeScale: 0.3 }
)");
  PlayAudioCustomPitchEffect& organ = Get<PlayAudioCustomPitchEffect>();
  // Seven steps of a scale make an octave, which doubles the pitch. Twelve semitones down halve
  // it: 2^(-12/12) = 0.5.
  organ.PlayScaleOffset(7);
  EXPECT_EQ(organ.AudioSource->Pitch, 2);
  organ.PlaySemitoneOffset(-12);
  EXPECT_EQ(organ.AudioSource->Pitch, 0.5f);

  auto& fade = Get<AudioSourceScaleVolumeStoppableController>();
  auto& motor = Get<AudioSourceScaleVolumeBySettings>();
  fade.ScaleDown();
  Seconds(0.5);
  EXPECT_NEAR(motor.GetLocalVolumeScale(), 0.5f, 0.02f);
  // The way up starts at the 0.5 reached so far. Halfway from there to 1 is 0.75; a fresh start
  // from 0 would give 0.5.
  fade.ScaleUp();  // from there
  Seconds(0.5);
  EXPECT_NEAR(motor.GetLocalVolumeScale(), 0.75f, 0.02f);
  // The scale is multiplied by a further factor of 0.5: 0.75 * 0.5 = 0.375.
  EXPECT_NEAR(motor.AudioSource->Volume, 0.375f, 0.02f);
  Seconds(0.6);
  EXPECT_EQ(motor.GetLocalVolumeScale(), 1);
  // With a duration of 0 the end value is there at once, without a frame in between.
  Get<AudioSourceScaleVolumeEffect>().Execute();
  EXPECT_EQ(motor.GetLocalVolumeScale(), 0.3f);
}

TEST_F(SoundTest, HapticsObeyTheSwitchAndTheGap) {
  StoredSettings::SetInt("PPKey_CanUseVibration", 0);
  Open(R"(
Services: { copy: Services }
Emitter:
  components:
    VibrationEmitController: { UseGlobalTimeLimitBetweenVibrations: true, VibrationDataList: { ID: bump, HapticType: Heavy } }
    VibrationEmitInvoker: { ID: bump }
Box: { components: { Toggle: {}, VibrationToggle: {} } }
)");
  Frames(1);
  VibrationEmitInvoker& invoker = Get<VibrationEmitInvoker>();
  engine::Toggle& box = Get<engine::Toggle>();
  EXPECT_FALSE(box.GetValue());
  // While the switch is off, neither the emitter nor a direct call to the manager is felt.
  invoker.Vibrate();
  VibrationManager::Instance->VibrateContinuous(1, 1, 1, true);
  EXPECT_EQ(TakeHaptics(), "");
  box.SetValue(true);
  EXPECT_EQ(StoredSettings::GetInt("PPKey_CanUseVibration"), 1);
  Seconds(0.2);
  invoker.Vibrate();
  // The gap holds across kinds: Light is dropped three frames after Heavy, and felt when it is
  // tried again four frames later.
  Frames(3);
  invoker.Vibrate(engine::HapticKind::Light);
  EXPECT_EQ(TakeHaptics(), "Heavy ");
  Frames(4);
  invoker.Vibrate(engine::HapticKind::Light);
  EXPECT_EQ(TakeHaptics(), "Light ");
}

// What a player does in the settings window.
TEST_F(SoundTest, TheSettingsWindow) {
  StoredSettings::SetInt("PPKey_CanUseVibration", 0);
  StoredSettings::SetInt("PPKey_IsUnmuted", 0);
  // The managers come last: they know the player's choice only after the window was made.
  Open(
      "Screen: { components: { Canvas: {} }, children: { Settings: { copy: Settings } } }\nServices: { copy: Services "
      "}");
  Frames(1);
  // Clicks the button at this path directly, so its place on the screen and whatever covers it
  // play no part.
  const auto press = [&](const char* path) {
    At("Screen").FindChild(path)->GetObject().Find<engine::Button>()->Click();
    Frames(1);
  };
  const engine::SceneObject& sheet = At("Screen").FindChild("Settings/Sheet")->GetObject();
  EXPECT_FALSE(sheet.IsActive());
  press("Settings/Cogwheel");
  EXPECT_TRUE(sheet.IsActive());
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Sound/Text"), "Sound OFF");
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Vibration/Text"), "Vibration OFF");
  press("Settings/Sheet/Window/Sound");
  press("Settings/Sheet/Window/Vibration");
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Sound/Text"), "Sound ON");
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Vibration/Text"), "Vibration ON");
  EXPECT_TRUE(AudioManager::Instance->IsUnmuted && VibrationManager::Instance->CanUseVibration);
  LocalizationRuntimeManager::Instance->SetLanguage("Chinese");
  // No frame has passed since the language was changed, so the label must be rewritten at once and
  // keep the state ON.
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Sound/Text"), "音效：开");
  // Switching has to use the new language as well, not the text that the label had at the start.
  press("Settings/Sheet/Window/Sound");
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Ribbon/Title"), "设置");
  EXPECT_EQ(TextOf("Settings/Sheet/Window/Sound/Text"), "音效：关");
  press("Settings/Sheet/Window/Close");
  EXPECT_FALSE(sheet.IsActive());
  EXPECT_EQ(TakeFaults(), "");
}

}  // namespace
