/*
 * Makes copies of a template that hold a character's pose and fade out. In each frame the
 * controller counts up to the next copy, checks the way moved, and then ages the copies it has;
 * SetCanCache stops new ones only. Setup has to run on a copy before UpdateMaterial, as it makes
 * the material that is faded.
 */
#include "ZidFramework/Effects/AfterImages.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(SkinnedMeshRendererAfterImageInstanceController, FIELDS(_skinnedMeshRenderer, _animator))

void SkinnedMeshRendererAfterImageInstanceController::Setup(const Ref<Material>& material,
                                                            const Ref<Animator>& animator) {
  // Each image fades at its own pace, so it needs a material of its own, which it destroys with
  // itself.
  _material = material->Copy();
  _startColor = _material->GetColor();
  _startAlpha = _startColor.a;
  std::vector<Ref<Renderer>> renderers{_skinnedMeshRenderer};
  if (!_skinnedMeshRenderer) renderers = FindAllInChildren<Renderer>();
  // Fills each slot, and at least one, so no part keeps its former look.
  for (const Ref<Renderer>& renderer : renderers)
    renderer->Materials.assign(std::max<std::size_t>(renderer->Materials.size(), 1), _material);

  const AnimatorStateInfo state = animator->GetCurrentState();
  // With no speed the animator stays at the moment that is set next, which holds the pose.
  _animator->Speed = 0;
  _animator->PlayAt(state.Id, 0, state.NormalizedTime);
}

void SkinnedMeshRendererAfterImageInstanceController::UpdateMaterial(float t) {
  // Reckons from the alpha at the start, not the last one: 0.8 at t = 0.25 gives 0.75 * 0.8 = 0.6.
  _startColor.a = (1 - t) * _startAlpha;
  _material->SetColor(_startColor);
}
void SkinnedMeshRendererAfterImageInstanceController::OnDestroyed() { Destroy(_material); }

DESCRIBE(SkinnedMeshRendererAfterImageController,
         FIELDS(_canCache, _autoCache, _cacheDelay, _useUnscaledTime, _afterImageMaterial, _afterImageDuration,
                _minimumOffsetForAfterImage, _ignoreYForMinimumOffset, _cacheAnimator, _cacheTransform, _template),
         OPERATIONS(SetCanCache, Cache))

float SkinnedMeshRendererAfterImageController::GetStep() const {
  return _useUnscaledTime ? Time::UnscaledStep : Time::Step;
}

void SkinnedMeshRendererAfterImageController::OnFrame() {
  if (_canCache && _autoCache) {
    _currentCacheDelay += GetStep();
    if (_currentCacheDelay >= _cacheDelay) {
      if (HasMovedEnough()) {
        // Keeps what is left over, so the rhythm doesn't drift: 0.26 with a delay of 0.25 leaves
        // 0.01.
        _currentCacheDelay -= _cacheDelay;
        Cache();
      } else {
        // Time spent standing isn't saved up, which would bring a burst of images later.
        _currentCacheDelay = _cacheDelay;  // looks again in the next frame
      }
    }
  }
  UpdateCacheData();
}

bool SkinnedMeshRendererAfterImageController::HasMovedEnough() {
  if (_minimumOffsetForAfterImage <= 0) return true;
  const Vector3 position = _cacheTransform->GetPosition();
  // Stores the new position at each look, whether or not the way was long enough.
  Vector3 way = std::exchange(_lastPosition, position) - position;
  if (_ignoreYForMinimumOffset) way.y = 0;
  return way.SquaredLength() >= _minimumOffsetForAfterImage * _minimumOffsetForAfterImage;
}

void SkinnedMeshRendererAfterImageController::Cache() {
  const auto copy = Copy(_template, _cacheTransform->GetPosition(), _cacheTransform->GetRotation());
  copy->Setup(_afterImageMaterial, _cacheAnimator);
  _cacheDataList.push_back({0, copy});
}

void SkinnedMeshRendererAfterImageController::UpdateCacheData() {
  // Goes backwards, so erasing an entry doesn't shift those still to be visited.
  for (std::size_t i = _cacheDataList.size(); i-- > 0;) {
    CacheData& image = _cacheDataList[i];
    if (image.UpdateTime(GetStep(), _afterImageDuration)) {
      Destroy(&image.InstanceController->GetObject());
      _cacheDataList.erase(_cacheDataList.begin() + i);
    } else {
      // Reached only while the age is below the duration, so the divisor is above zero and the
      // result below 1.
      image.InstanceController->UpdateMaterial(image.CurrentDuration / _afterImageDuration);
    }
  }
}

void SkinnedMeshRendererAfterImageController::OnDestroyed() {
  // An image may already be gone, so its reference is tested first.
  for (const CacheData& image : _cacheDataList)
    if (image.InstanceController) Destroy(&image.InstanceController->GetObject());
  _cacheDataList.clear();
}
