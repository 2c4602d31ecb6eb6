#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Scene.h"

// Gives labels the font size of a main one.
class DiDurFontSizer : public engine::Component {
 public:
  engine::Ref<engine::Label> MainText;
  std::vector<engine::Ref<engine::Label>> ListOfTexts;

  void ChangeSize() { StartRoutine(TimeOffset()); }

 private:
  engine::Routine TimeOffset();
  COMPONENT(DiDurFontSizer, engine::Component)
};

// On narrow screens it pulls a cockpit camera back from its parent, and widens its view.
class DiDurDrivingCameraScaleController : public engine::Component {
 public:
  void OnCreated() override { _fovCache = _camera->FieldOfView; }
  void OnFrame() override;

 private:
  engine::Ref<engine::Camera> _camera;
  float _defaultAspect = 0.8f;  // width through height, at which nothing changes
  float _maxAspect = 0.462f;
  float _cameraDistanceAtMaxAspect = 0.08f;  // metres
  float _fovAtMaxAspect = 90;                // degrees
  float _fovCache = 0;
  COMPONENT(DiDurDrivingCameraScaleController, engine::Component)
};

// Plays one of several sounds.
class DiDurPlayRandomAudioEffect : public engine::Component {
 public:
  std::vector<engine::Ref<engine::AudioClip>> Clips;
  float VolumeScale = -1;  // 0 or less: as the audio manager has it

  void Play();
  COMPONENT(DiDurPlayRandomAudioEffect, engine::Component)
};
