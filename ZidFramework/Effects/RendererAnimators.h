#pragma once

#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class Sprite;
class SpriteRenderer;
class TrailRenderer;
}  // namespace engine

// Renderers that change by themselves while these are enabled.

// Makes dashes of a trail.
class TrailEmissionController : public engine::Component {
 public:
  engine::Ref<engine::TrailRenderer> Trail;
  float TimeEnabled = 0.5f;  // seconds; both count from the next time this is enabled
  float TimeDisabled = 0.5f;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  engine::Routine CRT();
  COMPONENT(TrailEmissionController, engine::Component)
};

// Lets the head of a trail fade and come back, from the upper end of the range on.
class TrailGradientColorController : public engine::Component {
 public:
  engine::Ref<engine::TrailRenderer> Trail;
  engine::Vector2 AlphaRange{0, 1};
  float SinePeriod = 3;  // seconds, 0.01 or more

  void OnEnabled() override;
  void OnFrame() override;
  void OnReset() override;

 private:
  float _currentTime = 0;  // seconds since it was enabled
  COMPONENT(TrailGradientColorController, engine::Component)
};

// Flips through sprites, out of step with others like it.
class SpriteRendererFrameAnimationController : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine CRT();
  void Show(int frame);

  engine::Ref<engine::SpriteRenderer> _renderer;
  std::vector<engine::Ref<engine::Sprite>> _spriteList;
  float _timePerSprite = 0.5f;         // seconds
  bool _useTimePerSpriteRange = true;  // draws it from the range whenever this is enabled
  engine::Vector2 _timePerSpriteRange{0.5f, 1};
  bool _useRandomInitialWait = true;
  bool _useRandomInitialFrame = true;
  int _currentFrameIndex = 0;
  COMPONENT(SpriteRendererFrameAnimationController, engine::Component)
};

// Lets a sprite fade and come back, also while the game is paused.
class SpriteSineAlpha : public engine::Component {
 public:
  engine::Ref<engine::SpriteRenderer> MySpriteRenderer;
  float SinTimeScale = 1;  // cycles a second
  engine::Vector2 MinMaxAlpha{0.1f, 0.5f};
  engine::Color CachedColor;  // the sprite's, taken before the first frame

  void SetColor();

  void OnFirstFrame() override;
  void OnFrame() override;
  COMPONENT(SpriteSineAlpha, engine::Component)
};
