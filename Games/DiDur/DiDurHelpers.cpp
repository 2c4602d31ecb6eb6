/*
 * Evens out label sizes, fits a cockpit camera to the screen's shape and plays a random sound.
 */
#include "Games/DiDur/DiDurHelpers.h"

#include "Games/DiDur/DiDurTraffic.h"
#include "ZidFramework/Meta/AudioManager.h"

using namespace engine;

DESCRIBE(DiDurFontSizer, FIELDS(MainText, ListOfTexts), OPERATIONS(ChangeSize))

Routine DiDurFontSizer::TimeOffset() {
  // FontSize is read after this pause, so a size that MainText gets in the meantime is the one
  // that is copied.
  co_await Seconds(0.01f);
  for (const Ref<Label>& label : ListOfTexts) label->FontSize = MainText->FontSize;
}

DESCRIBE(DiDurDrivingCameraScaleController,
         FIELDS(_camera, _defaultAspect, _maxAspect, _cameraDistanceAtMaxAspect, _fovAtMaxAspect))

void DiDurDrivingCameraScaleController::OnFrame() {
  if (_maxAspect == _defaultAspect) return;
  // With the defaults, an aspect of 0.631 gives (0.631 - 0.8) / (0.462 - 0.8) = 0.5: the camera
  // sits 0.04 back, halfway to the wide view. The share isn't clamped.
  const float share = (_camera->GetAspect() - _defaultAspect) / (_maxAspect - _defaultAspect);
  _camera->GetTransform().SetLocalPosition({0, 0, -_cameraDistanceAtMaxAspect * share});
  _camera->FieldOfView = LerpUnclamped(_fovCache, _fovAtMaxAspect, share);
}

DESCRIBE(DiDurPlayRandomAudioEffect, FIELDS(Clips, VolumeScale), OPERATIONS(Play))

void DiDurPlayRandomAudioEffect::Play() {
  if (!AudioManager::Instance) return LogWarning("No audio manager in scene!");
  if (Clips.empty()) return LogError(GetObject().Name, " has no Clips");
  AudioManager::Instance->PlaySoundEffect(DiDurRandomUtilities::Pick(Clips), VolumeScale);
}
