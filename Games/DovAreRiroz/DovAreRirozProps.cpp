/*
 * Covers what the character meets on its way and at the end. Obstacles make it fall, and the first
 * trigger it lands in decides the level: a bonus platform wins, the game over trigger loses. Both
 * go through Land, which marks the character so that later contacts count for nothing. The rest
 * lays the row of platforms, turns several transforms in step, and makes the character blink when
 * an obstacle is near.
 */
#include "Games/DovAreRiroz/DovAreRirozProps.h"

#include "Engine/Interface/Label.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Games/DovAreRiroz/DovAreRirozPlayer.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OnBody.h"
#include "ZidFramework/Play/MultiplierRow.h"

using namespace engine;

namespace {

constexpr Vector3 kWarningReach{0.3f, 0.5f, 5};  // metres beside, above or below, and ahead

// False unless it is the character, and its first landing.
bool Land(const Collider& collider) {
  const auto character = OnBodyOf<DovAreRirozPlayerController>(collider);
  // One fall can touch several triggers, or one trigger with several colliders. HitGround sets the
  // flag, so a single result is reported.
  if (!character || character->DidHitGround) return false;
  character->HitGround();
  return true;
}

}  // namespace

DESCRIBE(DovAreRirozObstacleCollider)

void DovAreRirozObstacleCollider::OnCollisionBegin(const Collision& collision) {
  // FallDown disables the character, which the main controller reads as no longer hanging.
  if (const auto character = OnBodyOf<DovAreRirozPlayerController>(*collision.Collider)) character->FallDown();
}

DESCRIBE(DovAreRirozOnCollisionGameOver)

void DovAreRirozOnCollisionGameOver::OnTriggerEnter(Collider& other) {
  if (Land(other)) GameplayManager::Instance->GameOver();
}

DESCRIBE(DovAreRirozBonusPlatform, FIELDS(_multiplierAmount, _text, _renderer))

void DovAreRirozBonusPlatform::OnTriggerEnter(Collider& other) {
  if (Land(other)) GameplayManager::Instance->GameWon();
}

void DovAreRirozBonusPlatform::Initialize(float amount, const Ref<Material>& material) {
  _multiplierAmount = amount;
  _text->Text = Join("x", amount);
  // Without a material the platform keeps the one from its template.
  if (material) _renderer->SetSharedMaterial(material);
}

DESCRIBE(DovAreRirozBonusPlatformParent,
         FIELDS(_platformTemplate, _platformLength, _multiplierIncrement, _startingMultiplier, _platformMaterials))

void DovAreRirozBonusPlatformParent::GeneratePlatforms(float totalLength) {
  if (_platformLength <= 0) return LogError("Bonus platforms need a length above 0");
  // Rounds up, so the row may be longer than asked for: 10 m with platforms of 3 m give 4 of them,
  // at 0, 3, 6 and 9.
  const int count = static_cast<int>(std::ceil(totalLength / _platformLength));
  LayMultiplierRow(count, _startingMultiplier, _multiplierIncrement, _platformMaterials,
                   [this](int i, float multiplier, const Ref<Material>& material) {
                     const Ref<SceneObject> platform = Copy(_platformTemplate, &GetTransform());
                     platform->GetTransform().SetLocalPosition({0, 0, i * _platformLength});
                     // The scale equals the length in metres, so the platforms meet without gaps
                     // if the template is 1 m long.
                     platform->GetTransform().SetLocalScale({_platformLength, 1, _platformLength});
                     platform->Find<DovAreRirozBonusPlatform>()->Initialize(multiplier, material);
                   });
}

DESCRIBE(DovAreRirozMultiTransformRotationSync,
         FIELDS(RotationDataList, IsRotating, IsRotatingForward, RotationTime, RotationCurve, CurrentRotationTime),
         OPERATIONS(StartRotation, StartRotationInReverse, StopRotation, SetToStart, SetToEnd, UpdateData))

void DovAreRirozMultiTransformRotationSync::Begin(bool isForward) {
  CurrentRotationTime = 0;
  IsRotating = true;
  IsRotatingForward = isForward;
}

void DovAreRirozMultiTransformRotationSync::StopAt(float t) {
  // Stops first, so that a running turn does not move the parts on from t.
  StopRotation();
  UpdateData(t);
}

void DovAreRirozMultiTransformRotationSync::UpdateData(float t) {
  for (const Data& part : RotationDataList) part.Rotate(t);
}

void DovAreRirozMultiTransformRotationSync::OnLateFrame() {
  if (!IsRotating) return;
  // Held at RotationTime, so the last frame evaluates the curve at 1 and not past it. IsRotating
  // goes false now, but this frame still sets the final pose.
  CurrentRotationTime = std::min(CurrentRotationTime + Time::Step, RotationTime);
  IsRotating = CurrentRotationTime < RotationTime;
  // A RotationTime of 0 goes straight to the end pose.
  const float eased = RotationCurve.Evaluate(RotationTime > 0 ? CurrentRotationTime / RotationTime : 1);
  // In reverse the eased value is mirrored, not the time: where the curve gives 0.2, the parts
  // stand at 0.8.
  UpdateData(IsRotatingForward ? eased : 1 - eased);
}

DESCRIBE(DovAreRirozMultiTransformRotationSync::Data, FIELDS(Transform, StartRotation, EndRotation))

DESCRIBE(DovAreRirozPlayerObstacleView, FIELDS(_playerTransform, _tag, _playerMaterialList, _emissiveStartColor,
                                               _emissiveEndColor, _blinkPeriod, _shaderColorParamName))

void DovAreRirozPlayerObstacleView::OnFirstFrame() {
  for (const auto& obstacle : FindAllInScenes<DovAreRirozObstacleCollider>())
    if (obstacle->GetObject().Tag == _tag) _obstacleTransformList.push_back(&obstacle->GetTransform());
  // IsObstacleAhead relies on this order to stop early. It is made once, so obstacles must be
  // there by the first frame and keep their order along z.
  std::ranges::sort(_obstacleTransformList, {}, [](const Ref<Transform>& one) { return one->GetPosition().z; });
}

bool DovAreRirozPlayerObstacleView::IsObstacleAhead() const {
  for (const Ref<Transform>& obstacle : _obstacleTransformList) {
    if (!obstacle) continue;
    const Vector3 way = obstacle->GetPosition() - _playerTransform->GetPosition();
    // The others are further on still. An obstacle 4 m ahead, 0.2 m beside and 0.1 m above gives a
    // warning; one at 6 m ends the search.
    if (way.z > kWarningReach.z) break;
    if (way.z > 0 && std::abs(way.x) < kWarningReach.x && std::abs(way.y) < kWarningReach.y) return true;
  }
  return false;
}

void DovAreRirozPlayerObstacleView::OnFrame() {
  // Takes the old state while storing the new one, so the end of a warning is seen in one frame
  // and the start colour painted back once.
  const bool wasBlinking = std::exchange(_isBlinking, _playerTransform && IsObstacleAhead());
  if (_isBlinking) {
    _blinkAccumulatedTime += Time::Step;
    // The sine is shifted from -1..1 to 0..1 for the blend. _blinkPeriod multiplies the time, so a
    // larger value blinks faster: 10 gives a blink about every 0.63 s.
    Paint(Lerp(_emissiveStartColor, _emissiveEndColor, 0.5f + 0.5f * std::sin(_blinkPeriod * _blinkAccumulatedTime)));
  } else if (wasBlinking) {
    Paint(_emissiveStartColor);
  }
}

void DovAreRirozPlayerObstacleView::Paint(const Color& color) {
  for (const Ref<Material>& material : _playerMaterialList)
    if (material) material->SetColor(_shaderColorParamName, color);
}
