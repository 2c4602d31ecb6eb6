#pragma once

// What the player sees of the crowd's state.

#include <vector>

#include "Engine/Scene/Scene.h"

namespace engine {
class Image;
class Material;
class ParticleSystem;
}  // namespace engine

// On a label that floats over the crowd: how many thieves are still free to carry.
class ZovodOdaCounter : public engine::Component {
 public:
  engine::Ref<engine::Transform> Target;

  int GetThiefNumber() const { return _thiefNumber; }
  void SetThiefNumber(int value);
  int GetWeight() const { return _weight; }
  void SetWeight(int value);

  void OnLateFrame() override;

 private:
  void Show();

  engine::Vector2 _offset;  // pixels

  int _thiefNumber = 0;
  int _weight = 0;
  COMPONENT(ZovodOdaCounter, engine::Component)
};

// A cell for each thief, filled as far as the loot weighs. Designers bind the crowd's events to its setters.
class ZovodOdaWeightBarController : public engine::Component {
 public:
  int GetCurrentThieves() const { return _currentThieves; }
  void SetCurrentThieves(int value);
  int GetCurrentWeight() const { return _currentWeight; }
  void SetCurrentWeight(int value);

 private:
  void Fill();

  engine::Ref<engine::Transform> _barTransform;   // 53 long at scale 1
  engine::Ref<engine::Material> _borderMaterial;  // its texture is one cell
  engine::Ref<engine::Material> _colorMaterial;   // is told the "_Segments"
  engine::Ref<engine::Image> _colorImage;
  engine::Ref<engine::Transform> _weightImageTransform;  // at the bar's end
  float _cellWidth = 0;                                  // the bar's scale for one thief

  int _currentThieves = 0;
  int _currentWeight = 0;
  COMPONENT(ZovodOdaWeightBarController, engine::Component)
};

// Plays its particle systems in turn, so that several thieves can die at once.
class ZovodOdaParticleSystemGroupEmit : public engine::Component {
 public:
  void Play(const engine::Vector3& position);

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> _particleSystems;

  std::size_t _currentIndex = 0;
  COMPONENT(ZovodOdaParticleSystemGroupEmit, engine::Component)
};
