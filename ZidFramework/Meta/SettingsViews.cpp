/*
 * Buttons and a slider for the settings, tied to the managers that hold them. The vibration and
 * sound views keep no state of their own: a click changes the manager, then UpdateUI reads the
 * manager back and hands the result to ShowSwitch. The panel's view differs in that it holds
 * IsOpened itself. The slider is bound both ways, so that a drag reaches the audio manager and a
 * change there moves the handle.
 */
#include "ZidFramework/Meta/SettingsViews.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Meta/AudioManager.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

namespace {

// One of two pictures, and a text that says the same.
void ShowSwitch(bool isOn, const Ref<Image>& imageOn, const Ref<Image>& imageOff, const Ref<Label>& label,
                const std::string& text) {
  if (imageOn) imageOn->SetEnabled(isOn);
  if (imageOff) imageOff->SetEnabled(!isOn);
  if (label) label->Text = Translated(text);
}

}  // namespace

DESCRIBE(GameplaySettingsView,
         FIELDS(SettingsButton, SettingsImageOpened, SettingsImageClosed, IsOpened, Canvas, OnOpen, OnClose),
         OPERATIONS(SetIsOpened, Toggle, UpdateUI))

void GameplaySettingsView::OnFirstFrame() {
  // Set directly and not through SetIsOpened, so that OnClose isn't invoked at the start.
  IsOpened = false;
  UpdateUI();
  SettingsButton->OnClick.AddListener({this, &Self::Toggle});
}

void GameplaySettingsView::SetIsOpened(bool value) {
  IsOpened = value;
  // The pictures and the panel change before the event, so its listeners find the view in its new
  // state.
  UpdateUI();
  (value ? OnOpen : OnClose).Invoke();
}

void GameplaySettingsView::UpdateUI() {
  // There is no label here, so the empty text isn't used.
  ShowSwitch(IsOpened, SettingsImageOpened, SettingsImageClosed, nullptr, {});
  if (Canvas) Canvas->GetObject().SetActive(IsOpened);
}

DESCRIBE(GameplaySettingsVibrationView,
         FIELDS(VibrationButton, VibrationImageOn, VibrationImageOff, VibrationText, VibrationTextOn, VibrationTextOff),
         OPERATIONS(UpdateUI))

void GameplaySettingsVibrationView::OnReset() {
  if (!VibrationButton) VibrationButton = FindInChildren<Button>(true);
}

void GameplaySettingsVibrationView::OnFirstFrame() {
  VibrationButton->OnClick.AddListener({this, &Self::OnClick});
  // The label is translated at the time of UpdateUI, so a change of language has to run it again.
  FollowLanguage(this, &Self::UpdateUI);
  UpdateUI();
}

void GameplaySettingsVibrationView::UpdateUI() {
  const bool isOn = VibrationManager::Instance->CanUseVibration;
  ShowSwitch(isOn, VibrationImageOn, VibrationImageOff, VibrationText, isOn ? VibrationTextOn : VibrationTextOff);
}

void GameplaySettingsVibrationView::OnClick() {
  VibrationManager::Instance->SetCanUseVibration(!VibrationManager::Instance->CanUseVibration);
  UpdateUI();
}

DESCRIBE(GameplaySettingsVolumeView,
         FIELDS(VolumeButton, VolumeImageOn, VolumeImageOff, VolumeText, VolumeTextOn, VolumeTextOff),
         OPERATIONS(UpdateUI))

void GameplaySettingsVolumeView::OnReset() {
  if (!VolumeButton) VolumeButton = FindInChildren<Button>(true);
}

void GameplaySettingsVolumeView::OnFirstFrame() {
  VolumeButton->OnClick.AddListener({this, &Self::OnClick});
  FollowLanguage(this, &Self::UpdateUI);
  UpdateUI();  // enabled together with the scene, it may have come before the words
}

void GameplaySettingsVolumeView::UpdateUI() {
  const bool isOn = AudioManager::Instance->IsUnmuted;
  ShowSwitch(isOn, VolumeImageOn, VolumeImageOff, VolumeText, isOn ? VolumeTextOn : VolumeTextOff);
}

// What is shown comes from the manager's state afterwards, not from the value that was asked for.
void GameplaySettingsVolumeView::OnClick() {
  AudioManager::Instance->SetIsUnmuted(!AudioManager::Instance->IsUnmuted);
  UpdateUI();
}

DESCRIBE(VolumeSlider, FIELDS(Slider))

void VolumeSlider::OnReset() { FillOwn(*this, Slider); }

void VolumeSlider::OnFirstFrame() {
  AudioManager& manager = *AudioManager::Instance;
  Slider->OnValueChanged.AddListener({&manager, &AudioManager::ChangeVolume});
  manager.OnCurrentVolumeChanged.AddListener({this, &Self::OnVolumeChanged});
  OnVolumeChanged(0);
}

// The argument is ignored, which is why the first frame can pass 0: the handle goes to what
// GetCurrentVolumeScale returns.
void VolumeSlider::OnVolumeChanged(float) { Slider->SetValue(AudioManager::Instance->GetCurrentVolumeScale()); }
