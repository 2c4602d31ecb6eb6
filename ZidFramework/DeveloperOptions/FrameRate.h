#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Platform/Input.h"

namespace Kestrane {

// Measures the frames of a real second. Frames in which time stands still don't count.
class FPSCounter : public engine::Component {
 public:
  float FPS = 0;
  float UpdateInterval = 0.5f;  // seconds of game time from report to report

  void OnFirstFrame() override { _timeLeft = UpdateInterval; }
  void OnFrame() override;

 private:
  float _accumulated = 0;
  int _frames = 0;
  float _timeLeft = 0;
  COMPONENT(FPSCounter, engine::Component)
};

}  // namespace Kestrane

// Shows the figure of the counter beside it.
class FPSDisplayUI : public engine::Component {
 public:
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Label> Text;
  engine::KeyCode ToggleKey = engine::KeyCode::F12;
  std::string FPSFormat = "0.00";
  float GreenThreshold = 59;
  float YellowThreshold = 30;
  engine::Color GreenColor = engine::Color::Green;
  engine::Color YellowColor = engine::Color::Yellow;
  engine::Color RedColor = engine::Color::Red;

  void OnCreated() override { _counter = GetObject().FindOrAdd<Kestrane::FPSCounter>(); }
  void OnLateFrame() override;

 private:
  engine::Ref<Kestrane::FPSCounter> _counter;
  float _shown = 0;
  COMPONENT(FPSDisplayUI, engine::Component)
};

// Writes "16.7ms 60fps" into the upper left corner, in this scene and all that follow.
class FPSDisplayGUI : public engine::Component {
 public:
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  float _frameTime = 0;  // seconds, smoothed
  COMPONENT(FPSDisplayGUI, engine::Component)
};
