/*
 * Switches canvases between ways of being drawn, plays them as a flip-book, and fades or blinks
 * groups of them. CanvasesAdjuster keeps a list of the scene's canvases for the run, and a second
 * one of those it has moved from overlay to a camera, from which it puts them back. A flip-book
 * view enables one canvas at a time from a routine, and its controller shows the views with one ID
 * while hiding the others. The group effects are routines as well, which change the group step by
 * step.
 */
#include "ZidFramework/Meta/CanvasWidgets.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------ canvases and cameras

namespace {

// What a canvas had before it was switched. The mode isn't kept, because only overlays are
// switched.
struct Switched {
  Ref<Canvas> canvas;
  Ref<Camera> camera;
  float planeDistance;
};
PerRun<std::vector<Ref<Canvas>>> canvases;
PerRun<std::vector<Switched>> switched;

// One below another only follows it.
bool IsOverlay(const Ref<Canvas>& canvas) { return canvas->Mode == CanvasMode::Overlay && canvas->IsOutermost(); }

}  // namespace

void CanvasesAdjuster::Setup() {
  canvases->clear();
  for (const auto& root : GetActiveScene()->GetRoots())
    for (const auto& canvas : root->FindAllInChildren<Canvas>(true)) canvases->push_back(canvas);
}

void CanvasesAdjuster::SetupIfNecessary() {
  // A null entry means that a canvas was destroyed, so the list is out of date. A canvas that was
  // merely added isn't noticed; Setup has to be called for it.
  if (canvases->empty() || std::find(canvases->begin(), canvases->end(), nullptr) != canvases->end()) Setup();
}

bool CanvasesAdjuster::AnyOverlayCameras() {
  SetupIfNecessary();
  return std::any_of(canvases->begin(), canvases->end(), &IsOverlay);
}

void CanvasesAdjuster::ForceCameraRenderMode(const Ref<Camera>& camera) {
  SetupIfNecessary();
  // Restore before forcing again: a second call finds no overlays left to switch, and this would
  // drop the record of the first.
  switched->clear();
  for (const auto& canvas : *canvases) {
    if (!IsOverlay(canvas)) continue;
    // Has to come before the lines below, which overwrite both values.
    switched->push_back({canvas, canvas->Camera, canvas->PlaneDistance});
    canvas->Mode = CanvasMode::Camera;
    // Just beyond the near plane, so that the canvas isn't clipped and little can come in front of
    // it: a near plane at 0.3 gives 0.33.
    canvas->PlaneDistance = camera->Near * 1.1f;
    canvas->Camera = camera;
  }
}

void CanvasesAdjuster::RestoreOriginalRenderModes() {
  for (const auto& [canvas, camera, planeDistance] : *switched) {
    // It may have been destroyed while it was switched.
    if (!canvas) continue;
    canvas->Camera = camera;
    canvas->PlaneDistance = planeDistance;
    canvas->Mode = CanvasMode::Overlay;
  }
}

DESCRIBE(WorldSpaceAssignCamera, FIELDS(Canvas))

void WorldSpaceAssignCamera::OnReset() { FillOwn(*this, Canvas); }
void WorldSpaceAssignCamera::OnEnabled() {
  // A camera that was assigned by hand is kept.
  if (!Canvas->Camera) Canvas->Camera = CameraManager::Instance->Camera;
}

// ----------------------------------------------------------------------------------------------------------- flip-book

DESCRIBE(CanvasEnablingAnimationView, FIELDS(ID, CurrentTimeSampling, DataList), OPERATIONS(Show, Hide))

void CanvasEnablingAnimationView::Show() {
  // The routine takes the first canvas and divides by the number of them, so it needs at least
  // one.
  if (DataList.empty()) return Log(LogLevel::Error, "The flip-book has no canvases", this);
  // Stops a run that is under way and turns off whichever canvas it had reached; otherwise two
  // routines would share the same time and index.
  Hide();
  CurrentTime = 0;
  CurrentIndex = 0;
  StartRoutine(ShowCRT());
}

void CanvasEnablingAnimationView::Hide() {
  StopRoutines("ShowCRT");
  for (const CanvasEnablingAnimationData& data : DataList) data.Canvas->SetEnabled(false);
}

Routine CanvasEnablingAnimationView::ShowCRT() {
  DataList.front().Canvas->SetEnabled(true);
  while (true) {
    CurrentTime += GetTimeSample();
    const CanvasEnablingAnimationData& shown = DataList[CurrentIndex];
    if (CurrentTime > shown.Time) {
      // What is left over counts for the next canvas, so the pace holds at an uneven frame rate:
      // with 0.1 seconds each, 0.08 plus a step of 0.03 leaves 0.01. At most one canvas is turned
      // per frame, however long the step.
      CurrentTime -= shown.Time;
      shown.Canvas->SetEnabled(false);
      CurrentIndex = (CurrentIndex + 1) % static_cast<int>(DataList.size());
      DataList[CurrentIndex].Canvas->SetEnabled(true);
    }
    co_await NextFrame();
  }
}

float CanvasEnablingAnimationView::GetTimeSample() const {
  // Both follows the game's time while it runs, slowed or not, and real time once the scale is 0,
  // so the pictures go on in a pause.
  const bool isScaled =
      CurrentTimeSampling == TimeSampling::Scaled || (CurrentTimeSampling == TimeSampling::Both && Time::Scale > 0);
  return isScaled ? Time::Step : Time::UnscaledStep;
}

DESCRIBE(CanvasEnablingAnimationView::CanvasEnablingAnimationData, FIELDS(Canvas, Time))

DESCRIBE(CanvasEnablingAnimationController, FIELDS(ViewList), OPERATIONS(ShowAnimationWithID, HideAll))

void CanvasEnablingAnimationController::OnReset() {
  if (ViewList.empty()) ViewList = FindAllInChildren<CanvasEnablingAnimationView>(true);
}
void CanvasEnablingAnimationController::ShowAnimationWithID(const std::string& id) {
  // An ID that no view has hides them all, and views that share an ID are shown together.
  for (const auto& view : ViewList) {
    if (view->ID == id) {
      view->Show();
    } else {
      view->Hide();
    }
  }
}
void CanvasEnablingAnimationController::HideAll() {
  for (const auto& view : ViewList) view->Hide();
}

// ------------------------------------------------------------------------------------------------------- canvas groups

DESCRIBE(CanvasGroupAlphaFade, FIELDS(Duration, AlphaCurve, CanvasGroup, UseUnscaledTime, AllFadesToStop),
         OPERATIONS(StartTween, StopTween, StopAllFades))

void CanvasGroupAlphaFade::OnReset() { FillOwn(*this, CanvasGroup); }

void CanvasGroupAlphaFade::StartTween() {
  // Keeps the listed fades from writing against this one. Its own earlier run is stopped only if
  // it is in the list itself.
  StopAllFades();
  StartRoutine(FadeCRT());
}
void CanvasGroupAlphaFade::StopAllFades() {
  for (const auto& fade : AllFadesToStop) fade->StopTween();
}
Routine CanvasGroupAlphaFade::FadeCRT() {
  co_await OverTime(
      Duration, [&](float t) { CanvasGroup->Alpha = AlphaCurve.Evaluate(t); }, !UseUnscaledTime);
  // Sets the exact end, wherever the last step before it fell.
  CanvasGroup->Alpha = AlphaCurve.Evaluate(1);
}

DESCRIBE(CanvasGroupBlink, FIELDS(CanvasGroup, DelayBeforeBlink, Duration, BlinkDataList),
         OPERATIONS(StartBlink, StopBlink, SetDuration, SetGroupVisible))

Routine CanvasGroupBlink::BlinkCRT() {
  co_await Seconds(DelayBeforeBlink);
  for (const BlinkData& data : BlinkDataList) {
    // The time of one blink, on and off: a factor of 0.5 of 2 seconds, shared by 4 blinks, is 0.25
    // seconds, and an OnTimeFactor of 0.6 splits it into 0.15 on and 0.1 off. The factors of all
    // entries have to add up to 1 for the whole to last Duration. With a count of 0 the loop is
    // skipped and the quotient is never used.
    const float slot = data.TotalDurationFactor * Duration / static_cast<float>(data.BlinkCount);
    for (int i = 0; i < data.BlinkCount; ++i) {
      SetGroupVisible(true);
      co_await Seconds(slot * data.OnTimeFactor);
      // Each blink ends hidden, so the group stays hidden after the last one.
      SetGroupVisible(false);
      co_await Seconds(slot * (1 - data.OnTimeFactor));
    }
  }
}
DESCRIBE(BlinkData, FIELDS(TotalDurationFactor, BlinkCount, OnTimeFactor))
