/*
 * Components for the settings: one opens their panel, two switch vibration and sound, and a slider
 * sets the volume. The two switches redraw in OnEnabled as well as on the first frame and after a
 * click, so a setting that changed while they were off is right when they come back. Listeners are
 * attached in OnFirstFrame, so the buttons and the slider must be set by then.
 */
#pragma once

#include <string>

#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Button;
class Canvas;
class Image;
class Label;
class Slider;
}  // namespace engine

// Opens and closes the panel with the settings.
class GameplaySettingsView : public engine::Component {
 public:
  engine::Ref<engine::Button> SettingsButton;
  engine::Ref<engine::Image> SettingsImageOpened;
  engine::Ref<engine::Image> SettingsImageClosed;
  // Goes back to false on the first frame, whatever was set in the scene.
  bool IsOpened = false;
  engine::Ref<engine::Canvas> Canvas;  // whose object is the panel
  // SetIsOpened invokes this or OnClose even if the value is the one it had.
  engine::SceneEvent OnOpen;
  engine::SceneEvent OnClose;

  void SetIsOpened(bool value);
  void Toggle() { SetIsOpened(!IsOpened); }
  void UpdateUI();

  void OnFirstFrame() override;
  COMPONENT(GameplaySettingsView, engine::Component)
};

class GameplaySettingsVibrationView : public engine::Component {
 public:
  // Needed, unlike the pictures and the label, which may be none. If it is empty, OnReset looks
  // for one among the children.
  engine::Ref<engine::Button> VibrationButton;
  engine::Ref<engine::Image> VibrationImageOn;
  engine::Ref<engine::Image> VibrationImageOff;
  engine::Ref<engine::Label> VibrationText;
  std::string VibrationTextOn = "Vibration ON";
  std::string VibrationTextOff = "Vibration OFF";

  void UpdateUI();

  void OnEnabled() override { UpdateUI(); }
  void OnFirstFrame() override;
  void OnReset() override;

 private:
  void OnClick();
  COMPONENT(GameplaySettingsVibrationView, engine::Component)
};

class GameplaySettingsVolumeView : public engine::Component {
 public:
  engine::Ref<engine::Button> VolumeButton;
  engine::Ref<engine::Image> VolumeImageOn;
  engine::Ref<engine::Image> VolumeImageOff;
  engine::Ref<engine::Label> VolumeText;
  std::string VolumeTextOn = "Sound ON";
  std::string VolumeTextOff = "Sound OFF";

  void UpdateUI();

  void OnEnabled() override { UpdateUI(); }
  void OnFirstFrame() override;
  void OnReset() override;

 private:
  void OnClick();
  COMPONENT(GameplaySettingsVolumeView, engine::Component)
};

// Shows the volume that the player has set, also while muted.
class VolumeSlider : public engine::Component {
 public:
  engine::Ref<engine::Slider> Slider;

  void OnFirstFrame() override;
  void OnReset() override;

 private:
  void OnVolumeChanged(float volume);
  COMPONENT(VolumeSlider, engine::Component)
};
