/*
 * Measures the frame rate in two ways: a counter averages over an interval for a label that can be
 * toggled, and a second display smooths the frame time and draws its own text.
 */
#include "ZidFramework/DeveloperOptions/FrameRate.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Platform/Text.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/DeveloperOptions/ImmediateInterface.h"

using namespace engine;

DESCRIBE(Kestrane::FPSCounter, FIELDS(FPS, UpdateInterval))

void Kestrane::FPSCounter::OnFrame() {
  if (Time::Step <= 0) return;
  _timeLeft -= Time::Step;
  _accumulated += 1 / Time::UnscaledStep;
  ++_frames;
  if (_timeLeft > 0) return;
  // The mean of the single rates: frames of 10 and 20 ms give (100 + 50) / 2 = 75. Both sums start
  // again at zero.
  FPS = std::exchange(_accumulated, 0) / static_cast<float>(std::exchange(_frames, 0));
  _timeLeft = UpdateInterval;
}

DESCRIBE(FPSDisplayUI,
         FIELDS(Canvas, Text, ToggleKey, FPSFormat, GreenThreshold, YellowThreshold, GreenColor, YellowColor, RedColor))

void FPSDisplayUI::OnLateFrame() {
  if (Canvas->IsEnabled() && _counter->FPS != _shown) {
    _shown = _counter->FPS;
    Text->Text = FormatNumber(_shown, FPSFormat);
    Text->Color = _shown > GreenThreshold ? GreenColor : _shown > YellowThreshold ? YellowColor : RedColor;
  }
  if (!Input::IsKeyPressed(ToggleKey)) return;
  _counter->SetEnabled(!_counter->IsEnabled());
  Canvas->SetEnabled(_counter->IsEnabled());
}

DESCRIBE(FPSDisplayGUI)

void FPSDisplayGUI::OnFirstFrame() { KeepAcrossScenes(&GetObject()); }

void FPSDisplayGUI::OnFrame() {
  // Moves a tenth of the way to the newest step. From 0, steady frames of 20 ms give 2, then 3.8
  // ms, so the first figures show too many fps.
  if (Time::Step > 0) _frameTime += (Time::Step - _frameTime) * 0.1f;
}

void FPSDisplayGUI::OnLateFrame() {
  if (_frameTime <= 0) return;
  const float height = static_cast<float>(Screen::Height * 2 / 100);
  const std::string text = Join(ToText(_frameTime * 1000, 1), "ms ", ToText(1 / _frameTime, 0), "fps");
  ImmediateInterface::Label({0, 0, static_cast<float>(Screen::Width), height}, text, height, Color::Red);
}
