#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Math/Curve.h"
#include "Engine/Scene/Component.h"

// ------------------------------------------------------------------------------------------------ canvases and cameras

// Lets a camera draw what lies over the active scene's picture, for tools that take pictures, and switches it back.
class CanvasesAdjuster {
 public:
  static void Setup();  // looks for the canvases; happens by itself
  static void SetupIfNecessary();
  static bool AnyOverlayCameras();
  static void ForceCameraRenderMode(const engine::Ref<engine::Camera>& camera);
  static void RestoreOriginalRenderModes();  // as they were before the last call of the other
};

// The main camera, for a canvas that has none.
class WorldSpaceAssignCamera : public engine::Component {
 public:
  engine::Ref<engine::Canvas> Canvas;

  void OnEnabled() override;
  void OnReset() override;
  COMPONENT(WorldSpaceAssignCamera, engine::Component)
};

// ----------------------------------------------------------------------------------------------------------- flip-book

// Shows one canvas after the other, again and again: how to play, in a few pictures.
class CanvasEnablingAnimationView : public engine::Component {
 public:
  enum class TimeSampling {
    Both,  // goes on while the game is paused
    Unscaled,
    Scaled,
  };
  struct CanvasEnablingAnimationData {
    engine::Ref<engine::Canvas> Canvas;
    float Time = 1;  // seconds
    RECORD(CanvasEnablingAnimationData)
  };

  std::string ID;
  TimeSampling CurrentTimeSampling = TimeSampling::Both;
  std::vector<CanvasEnablingAnimationData> DataList;
  float CurrentTime = 0;  // seconds that the current one has been seen
  int CurrentIndex = 0;

  void Show();  // from the first one on
  void Hide();
  float GetTimeSample() const;

  void OnCreated() override { Hide(); }

 private:
  engine::Routine ShowCRT();
  COMPONENT(CanvasEnablingAnimationView, engine::Component)
};

// Shows one flip-book at a time.
class CanvasEnablingAnimationController : public engine::Component {
 public:
  std::vector<engine::Ref<CanvasEnablingAnimationView>> ViewList;

  void ShowAnimationWithID(const std::string& id);
  void HideAll();

  void OnReset() override;
  COMPONENT(CanvasEnablingAnimationController, engine::Component)
};

// ------------------------------------------------------------------------------------------------------- canvas groups

class CanvasGroupAlphaFade : public engine::Component {
 public:
  float Duration = 3;                                     // seconds
  engine::Curve AlphaCurve = engine::Curve::EaseInOut();  // over the time, 0 to 1
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  bool UseUnscaledTime = false;
  std::vector<engine::Ref<CanvasGroupAlphaFade>> AllFadesToStop;  // before it begins

  void StartTween();
  void StopTween() { StopRoutines("FadeCRT"); }  // the alpha stays where it is
  void StopAllFades();

  void OnReset() override;

 private:
  engine::Routine FadeCRT();
  COMPONENT(CanvasGroupAlphaFade, engine::Component)
};

// A burst of blinks.
struct BlinkData {
  float TotalDurationFactor = 1;  // share of the whole duration
  int BlinkCount = 1;
  float OnTimeFactor = 0.5f;  // share of each blink that it is seen
  RECORD(BlinkData)
};

class CanvasGroupBlink : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  float DelayBeforeBlink = 0;  // seconds
  float Duration = 1;          // seconds
  std::vector<BlinkData> BlinkDataList;

  void StartBlink() { StartRoutine(BlinkCRT()); }  // beside those that are running
  void StopBlink() { StopRoutines("BlinkCRT"); }
  void SetDuration(float duration) { Duration = duration; }
  void SetGroupVisible(bool visible) { CanvasGroup->Alpha = visible; }

 private:
  engine::Routine BlinkCRT();
  COMPONENT(CanvasGroupBlink, engine::Component)
};
