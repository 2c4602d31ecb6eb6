#pragma once

#include <vector>

#include "Games/RarazIre/RarazIrePickups.h"

namespace engine {
class Renderer;
class TrailRenderer;
}  // namespace engine
class ParticleSystemEmit;
class RarazIrePlayerPickupController;

// One brush. Its children are the models of which one is drawn by chance, and last the collider tagged "PlayerSegment"
// that hits the painting. A model's first child has the renderer, and the trail below it.
class RarazIreBrushSegment : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Curve ScaleUpCurve = engine::Curve::EaseInOut();
  engine::Curve ScaleDownCurve = engine::Curve::EaseInOut();
  engine::Curve MoveCurve = engine::Curve::EaseInOut();
  engine::Curve ShootCurve = engine::Curve::EaseInOut();
  SceneEventInt OnObstacleHit;  // with its index
  SceneEventPickup OnPickup;

  int SegmentIndex = 0;
  ColorTypeEnum ColorType = ColorTypeEnum::Blue;
  bool WasHit = false;  // it has reached the painting

  const engine::Color& GetBrushColor() const { return _brushColor; }
  const engine::Ref<engine::Transform>& GetRandomBrushModel() const { return _randomBrushModelTransform; }
  bool IsInTheAir() const { return static_cast<bool>(_shootCRT); }

  void SetSegment(const engine::Ref<RarazIrePlayerPickupController>& playerPickupController, const engine::Color& color,
                  ColorTypeEnum colorType, bool instantScaleUp, int segIndex, bool isBrush);
  void SetSegmentIndex(int segIndex);
  void SetTrailIndex(int index);
  void SetTrail(const engine::Color& color, int ind);
  void SetMeshRenderer(const engine::Color& color);
  void MoveSegmentToNewPositionNew(float posX, float posZ);
  void RemoveSegment();
  void ShootTowards(const engine::Vector3& target);
  void PlayStrokeAnimation(const engine::Ref<ParticleSystemEmit>& splashEmit, engine::Callback<> onAnimationEndAction);

  void OnCreated() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void ChooseModel();
  void Take(const engine::Collider& paint);
  void Splash(const engine::Ref<ParticleSystemEmit>& splashEmit);
  engine::Routine ScaleCRT(engine::Vector3 to, engine::Curve curve);
  engine::Routine ShrinkAwayCRT();
  engine::Routine ShootCRT(engine::Vector3 target);
  engine::Routine StrokeCRT(engine::Ref<ParticleSystemEmit> splashEmit, engine::Callback<> onEnd);

  bool _useSkinnedRend = false;      // the paint is then its second and third material
  bool _holdForwardRotation = true;  // it looks back at the camera however the row turns
  bool _destroyOnRemove = false;     // off: it only leaves the row
  float _scaleDuration = 0.5f;       // seconds
  float _moveDuration = 0.5f;
  float _shootDuration = 0.5f;
  float _endRotateDuration = 0.2f;

  engine::Color _brushColor;
  engine::Ref<RarazIrePlayerPickupController> _playerPickupController;
  engine::Vector3 _initScale;
  bool _isDestroyed = false;  // it is out of the row, and touches nothing on the track
  bool _isShooting = false;
  engine::RoutineHandle _shootCRT;
  engine::RoutineHandle moveCRT;
  engine::RoutineHandle _growCRT;
  engine::Ref<engine::Transform> _randomBrushModelTransform;
  engine::Ref<engine::TrailRenderer> _myTrail;
  engine::Ref<engine::Renderer> _myRenderer;
  COMPONENT(RarazIreBrushSegment, engine::Component)
};

// The player's brushes, in rows. The last one is never lost: an obstacle that would take it pauses the game instead.
class RarazIrePlayerPickupController : public engine::Component {
 public:
  using Brushes = std::vector<engine::Ref<RarazIreBrushSegment>>;

  engine::Ref<engine::SceneObject> SegmentTemplate;
  SceneEventVector3 OnPickup;         // where the pickup is
  SceneEventVector3 OnRemoveSegment;  // where the brush is

  SafeEvent<int> OnSegmentChangeNumber;

  void Setup(int startingSegmentsNumber, bool useBrushAsPlayerSegment);
  void AddSegment(const engine::Ref<RarazIrePickup>& pickup, bool instantScaleUp);  // none: any colour
  void RemoveSegment(int index, const engine::Ref<engine::Collider>& other);        // the obstacle, or none
  void ShootBrush(int index, const engine::Vector3& endAreaShootPosition);
  bool IsBrushInTheAir() const { return _lastShot && _lastShot->IsInTheAir(); }

  engine::Ref<RarazIreBrushSegment> FindBrushWithColor(ColorTypeEnum type) const;  // the first
  Brushes FindAllBrushWithColor(ColorTypeEnum type) const;
  int GetSegmentAmount() const { return static_cast<int>(_brushSegments.size()); }
  const Brushes& GetSegments() const { return _brushSegments; }
  const engine::Ref<engine::Transform>& GetRotTransform() const { return _rotY; }

  void UpdateIndexes(int count);
  void UpdateSegmentsPositions(int count);
  static float FindMidPosition(int rowAmount) { return (rowAmount - 1) / 2.f; }
  void UpdateHandlePosition();

  void OnLateFrame() override;

 private:
  engine::Ref<RarazIreBrushSegment> TakeOut(int index);  // none if there is no such brush
  void OfferRetry(const engine::Collider& obstacle);

  engine::Ref<engine::Transform> _brushHandle;  // of the roller: it keeps to the first brush
  engine::Ref<engine::Transform> _brushSegmentHolder;
  engine::Ref<engine::Transform> _rotY;
  int _maxRowBrushNumber = 7;
  float _segmentXPadding = 0.3f;  // metres from brush to brush
  float _segmentZPadding = 0.3f;  // from row to row

  Brushes _brushSegments;
  engine::Ref<RarazIreBrushSegment> _lastShot;  // it lands after all others
  bool _useBrush = true;
  COMPONENT(RarazIrePlayerPickupController, engine::Component)
};
