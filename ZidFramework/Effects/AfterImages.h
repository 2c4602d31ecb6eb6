#pragma once

#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Scene/Scene.h"

namespace engine {
class Animator;
class Material;
class Renderer;
}  // namespace engine

// On the template of an after-image: a figure like the character, with an animator of its own. It holds the pose that
// the character had, and fades.
class SkinnedMeshRendererAfterImageInstanceController : public engine::Component {
 public:
  void Setup(const engine::Ref<engine::Material>& material, const engine::Ref<engine::Animator>& animator);
  void UpdateMaterial(float t);  // 0: as the material is, 1: gone

  void OnDestroyed() override;

 private:
  engine::Ref<engine::Renderer> _skinnedMeshRenderer;  // none: all below, for a figure built of parts
  engine::Ref<engine::Animator> _animator;
  engine::Color _startColor;
  float _startAlpha = 0;
  engine::Ref<engine::Material> _material;
  COMPONENT(SkinnedMeshRendererAfterImageInstanceController, engine::Component)
};

// Leaves after-images of a character behind while it moves.
class SkinnedMeshRendererAfterImageController : public engine::Component {
 public:
  struct CacheData {
    float CurrentDuration = 0;  // seconds
    engine::Ref<SkinnedMeshRendererAfterImageInstanceController> InstanceController;

    bool UpdateTime(float deltaTime, float duration) { return (CurrentDuration += deltaTime) >= duration; }
  };

  void SetCanCache(bool canCache) { _canCache = canCache; }
  void Cache();  // one now
  void UpdateCacheData();

  void OnFrame() override;
  void OnDestroyed() override;

 private:
  bool HasMovedEnough();
  float GetStep() const;

  bool _canCache = false;
  bool _autoCache = true;     // one every so often
  float _cacheDelay = 0.25f;  // seconds between two
  float _currentCacheDelay = 0;
  bool _useUnscaledTime = true;  // goes on while the game is paused
  engine::Ref<engine::Material> _afterImageMaterial;
  float _afterImageDuration = 0.5f;          // seconds that one is seen
  float _minimumOffsetForAfterImage = 0.1f;  // units moved since the last look; 0: also where it stands
  bool _ignoreYForMinimumOffset = true;
  engine::Vector3 _lastPosition;
  engine::Ref<engine::Animator> _cacheAnimator;  // the character's, and its transform
  engine::Ref<engine::Transform> _cacheTransform;
  engine::Ref<SkinnedMeshRendererAfterImageInstanceController> _template;
  std::vector<CacheData> _cacheDataList;  // oldest first
  COMPONENT(SkinnedMeshRendererAfterImageController, engine::Component)
};
