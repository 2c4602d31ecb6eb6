/*
 * Keeps a row of coloured brushes that grows with each pickup, shrinks at obstacles and can be
 * shot away brush by brush. A brush notices what it touches, but the row's controller alone
 * changes the list. Adding and removing invoke OnSegmentChangeNumber, whose listeners renumber the
 * brushes and glide them to their places. The controller's Setup therefore has to run before
 * brushes are added, and a brush ignores collisions until SetSegment has given it its controller.
 */
#include "Games/RarazIre/RarazIreBrushes.h"

#include "Engine/Math/Random.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Games/RarazIre/RarazIreLogicController.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- one brush

DESCRIBE(RarazIreBrushSegment, FIELDS(MyTransform, _useSkinnedRend, _holdForwardRotation, _destroyOnRemove,
                                      ScaleUpCurve, ScaleDownCurve, MoveCurve, ShootCurve, _scaleDuration,
                                      _moveDuration, _shootDuration, _endRotateDuration, OnObstacleHit, OnPickup))

void RarazIreBrushSegment::OnCreated() {
  if (!MyTransform) MyTransform = &GetTransform();
  // Kept before the scale is set to zero, for SetSegment needs it as the size to show or to grow
  // to. Until then the brush cannot be seen.
  _initScale = MyTransform->GetLocalScale();
  MyTransform->SetLocalScale({});
  ChooseModel();
}

void RarazIreBrushSegment::ChooseModel() {
  // The last child is not counted as a model: of four children, 0 to 2 are candidates and the
  // fourth is left as it is.
  const int models = MyTransform->GetChildCount() - 1;
  // Stands in when there is no model, so that ShootCRT still has a transform to turn. Trail and
  // renderer then stay empty, which is why their users test for them.
  _randomBrushModelTransform = MyTransform;
  if (models < 1) return LogError("The brush ", GetObject().Name, " has no model");
  const int chosen = Random::Range(0, models);
  for (int i = 0; i < models; ++i) MyTransform->GetChild(i)->GetObject().SetActive(i == chosen);
  _randomBrushModelTransform = MyTransform->GetChild(chosen);
  // Each model must have a child, for the renderer is looked for on the first one and the trail in
  // it and below.
  const Ref<Transform> look = _randomBrushModelTransform->GetChild(0);
  _myTrail = look->FindInChildren<TrailRenderer>(true);
  _myRenderer = look->Find<Renderer>();
}

void RarazIreBrushSegment::SetSegment(const Ref<RarazIrePlayerPickupController>& playerPickupController,
                                      const Color& color, ColorTypeEnum colorType, bool instantScaleUp, int segIndex,
                                      bool isBrush) {
  SegmentIndex = segIndex;
  _playerPickupController = playerPickupController;
  _brushColor = color;
  ColorType = colorType;
  SetTrail(color, segIndex);
  SetMeshRenderer(color);
  if (instantScaleUp) {
    MyTransform->SetLocalScale(_initScale);
  } else {
    // Remembered so that a brush removed while still growing can stop this before it shrinks.
    _growCRT = StartRoutine(ScaleCRT(_initScale, ScaleUpCurve));
  }
  MyTransform->SetRotation(isBrush ? Quaternion::Euler(0, 180, 0)
                                   : playerPickupController->GetRotTransform()->GetRotation());
}

void RarazIreBrushSegment::SetSegmentIndex(int segIndex) {
  SegmentIndex = segIndex;
  SetTrailIndex(segIndex);
}

void RarazIreBrushSegment::SetTrailIndex(int index) {
  // Negative, so that brushes further forward in the row draw their trails over later ones: index
  // 0 gets 0, index 3 gets -3.
  if (_myTrail) _myTrail->SortingOrder = -index;
}

void RarazIreBrushSegment::SetTrail(const Color& color, int ind) {
  if (!_myTrail) return;
  _myTrail->SetStartColor(color);
  _myTrail->SetEndColor(color);
  _myTrail->GetMaterial()->SetColor("_TintColor", color);
  SetTrailIndex(ind);
}

void RarazIreBrushSegment::SetMeshRenderer(const Color& color) {
  if (!_myRenderer) return;
  const auto paint = [&](int slot) { _myRenderer->GetMaterial(slot)->SetColor("_DiffuseColor", color); };
  // A skinned model has its paint in material slots 1 and 2 and keeps the colour of slot 0; other
  // models are painted in slot 0.
  if (!_useSkinnedRend) return paint(0);
  paint(1);
  paint(2);
}

Routine RarazIreBrushSegment::ScaleCRT(Vector3 to, Curve curve) {
  // Starts from the present scale, not from a fixed one, so a brush that has only half grown
  // shrinks from there without a jump.
  return Glide(_scaleDuration, curve, MyTransform->GetLocalScale(), to,
               [this](const Vector3& scale) { MyTransform->SetLocalScale(scale); });
}

void RarazIreBrushSegment::MoveSegmentToNewPositionNew(float posX, float posZ) {
  const Vector3 from = MyTransform->GetLocalPosition();
  // Two glides at once would both write the position. The new one starts wherever the old one had
  // got to, and keeps the height.
  StopRoutine(moveCRT);
  moveCRT = StartRoutine(Glide(_moveDuration, MoveCurve, from, Vector3(posX, from.y, posZ),
                               [this](const Vector3& place) { MyTransform->SetLocalPosition(place); }));
}

void RarazIreBrushSegment::OnLateFrame() {
  // A shot brush is aimed by ShootCRT, and this turning would work against it.
  if (!_holdForwardRotation || _isShooting) return;
  // Closes a share of the remaining angle each frame: a step of 0.02 seconds gives a fifth of it.
  MyTransform->SetRotation(Slerp(MyTransform->GetRotation(), Quaternion::Euler(0, 180, 0), Time::Step * 10));
}

void RarazIreBrushSegment::OnTriggerEnter(Collider& other) {
  // A brush that was removed or shot may still touch things while it shrinks or flies, and must
  // not lose or collect anything more.
  if (_isDestroyed || !_playerPickupController) return;
  if (other.GetObject().Tag == "Obstacle") {
    // Copied first, so that the removal and the event name the same index whatever happens to
    // SegmentIndex in between.
    const int index = SegmentIndex;
    _playerPickupController->RemoveSegment(index, &other);
    OnObstacleHit.Invoke(index);
  } else if (other.GetObject().Tag == "Pickup") {
    Take(other);
  }
}

void RarazIreBrushSegment::Take(const Collider& paint) {
  LogInfo("增加染料1");
  const Ref<RarazIrePickup> pickup = paint.Find<RarazIrePickup>();
  LogInfo("增加染料2");
  // AddSegment and the listeners still read the pickup's colour and place after this call, so
  // Pickup must not destroy it on the spot.
  pickup->Pickup();
  LogInfo("增加染料3");
  _playerPickupController->AddSegment(pickup, false);
  LogInfo("增加染料4");
  OnPickup.Invoke(pickup);
  LogInfo("增加染料5");
}

void RarazIreBrushSegment::RemoveSegment() {
  // Set before anything else, so that the brush takes no further hits while it goes.
  _isDestroyed = true;
  StopRoutine(moveCRT);
  if (_destroyOnRemove) {
    LogInfo("22222");
    StartRoutine(ShrinkAwayCRT());
  } else {
    LogInfo("11111");
    // A brush that is not destroyed leaves the holder of the row and stays under the controller's
    // transform.
    MyTransform->SetParent(&_playerPickupController->GetTransform());
  }
}

Routine RarazIreBrushSegment::ShrinkAwayCRT() {
  // Growing and shrinking would otherwise both write the scale.
  StopRoutine(_growCRT);
  co_await ScaleCRT(Vector3::Zero, ScaleDownCurve);
  Destroy(&GetObject());
}

void RarazIreBrushSegment::ShootTowards(const Vector3& target) {
  // The first flag silences the triggers, the second stops the turning in OnLateFrame. The row's
  // glide is stopped below, or it would pull the brush back to its place.
  _isDestroyed = _isShooting = true;
  if (_myTrail) _myTrail->SetEnabled(false);
  StopRoutine(moveCRT);
  _shootCRT = StartRoutine(ShootCRT(target));
}

// Three glides follow one another: up by 2 units, a turn towards the target, then the flight. The
// target is taken by value because the routine goes on after ShootTowards has returned.
Routine RarazIreBrushSegment::ShootCRT(Vector3 target) {
  Transform& model = *_randomBrushModelTransform;
  Vector3 from = model.GetPosition();
  co_await Glide(0.3f, [&](float t) { MyTransform->SetPosition(from + Vector3::Up * (2 * t)); });

  const Quaternion aim = Quaternion::LookRotation((target - model.GetPosition()).Normalized());
  // Each step starts from the rotation already reached, so the turn closes faster than t alone
  // would make it, and meets the aim at t = 1.
  co_await Glide(_endRotateDuration, [&](float t) { model.SetRotation(Slerp(model.GetRotation(), aim, t)); });

  // Read again, because the first glide has raised the brush since the last reading.
  from = model.GetPosition();
  co_await Glide(_shootDuration,
                 [&](float t) { MyTransform->SetPosition(Lerp(from, target, ShootCurve.Evaluate(t))); });
}

void RarazIreBrushSegment::PlayStrokeAnimation(const Ref<ParticleSystemEmit>& splashEmit,
                                               Callback<> onAnimationEndAction) {
  StartRoutine(StrokeCRT(splashEmit, std::move(onAnimationEndAction)));
}

Routine RarazIreBrushSegment::StrokeCRT(Ref<ParticleSystemEmit> splashEmit, Callback<> onEnd) {
  PunchRotation(MyTransform, Vector3::Right * 15, 2, 2, 1);
  PunchPosition(MyTransform, Vector3::Up * 0.5f, 2, 2, 1);
  // The splashes come after 0.5 and 1 second and the callback after 2. Without a splash the timing
  // stays the same.
  for (int i = 0; i < 2; ++i) {
    co_await Seconds(0.5f);
    if (splashEmit) Splash(splashEmit);
  }
  co_await Seconds(1);
  onEnd();
}

void RarazIreBrushSegment::Splash(const Ref<ParticleSystemEmit>& splashEmit) {
  // Works on a copy that rides on the brush, so the shared template keeps its own colour. The
  // copy's first child, if it has one, bursts in the same colour.
  const Ref<ParticleSystemEmit> splash =
      Copy(splashEmit, MyTransform->GetPosition(), Quaternion::Identity, MyTransform);
  const auto burst = [this](const Ref<ParticleSystemEmit>& emit) {
    if (!emit) return;
    ParticleSystemUtilityZid::SetStartColor(*emit->PS, _brushColor);
    emit->Emit();
  };
  burst(splash);
  if (splash->GetTransform().GetChildCount() > 0) burst(splash->GetTransform().GetChild(0)->Find<ParticleSystemEmit>());
  Destroy(&splash->GetObject(), 5);
}

// ------------------------------------------------------------------------------------------------------------- the row

DESCRIBE(RarazIrePlayerPickupController,
         FIELDS(SegmentTemplate, _brushHandle, _brushSegmentHolder, _rotY, _maxRowBrushNumber, _segmentXPadding,
                _segmentZPadding, OnPickup, OnRemoveSegment))

void RarazIrePlayerPickupController::Setup(int startingSegmentsNumber, bool useBrushAsPlayerSegment) {
  _useBrush = useBrushAsPlayerSegment;
  // Added before the starting brushes, so that these are numbered and placed as well.
  OnSegmentChangeNumber.AddListener({this, &Self::UpdateIndexes});
  OnSegmentChangeNumber.AddListener({this, &Self::UpdateSegmentsPositions});
  for (int i = 0; i < startingSegmentsNumber; ++i) AddSegment(nullptr, true);
}

void RarazIrePlayerPickupController::AddSegment(const Ref<RarazIrePickup>& pickup, bool instantScaleUp) {
  // The random paint is only a fallback; a pickup brings its own colour and type.
  RarazIrePaint paint = RarazIreLogicController::Instance->GetRandomColor();
  if (pickup) paint = {pickup->PickupColor, pickup->ColorType};
  const Vector3 place = _brushSegmentHolder->GetPosition() - Vector3::Up * (_useBrush ? 1.35f : 0.92f);
  const Ref<RarazIreBrushSegment> brush =
      Copy(SegmentTemplate, place, Quaternion::Identity, _brushSegmentHolder)->Find<RarazIreBrushSegment>();
  // The amount before the brush is added is its index: with three in the row, the new one gets 3.
  brush->SetSegment(this, paint.Color, paint.Type, instantScaleUp, GetSegmentAmount(), _useBrush);
  _brushSegments.push_back(brush);
  // Has to follow the insertion, for the listeners go through the list and would miss the new
  // brush.
  OnSegmentChangeNumber.Invoke(GetSegmentAmount());
  if (pickup) OnPickup.Invoke(pickup->GetTransform().GetPosition());
}

Ref<RarazIreBrushSegment> RarazIrePlayerPickupController::TakeOut(int index) {
  // An index outside the row gives null, and both callers then do nothing. After a removal the
  // brushes behind it move up by one in the list, but keep their old SegmentIndex until
  // UpdateIndexes runs.
  if (index < 0 || index >= GetSegmentAmount()) return nullptr;
  const Ref<RarazIreBrushSegment> brush = _brushSegments[index];
  _brushSegments.erase(_brushSegments.begin() + index);
  return brush;
}

void RarazIrePlayerPickupController::RemoveSegment(int index, const Ref<Collider>& other) {
  LogInfo("移除代号：", index);
  const Ref<RarazIreBrushSegment> brush = TakeOut(index);
  if (!brush) return;
  const bool wasLast = _brushSegments.empty();
  // The last brush is neither shrunk nor detached. If an obstacle took it, a retry is offered
  // instead.
  if (!wasLast) {
    brush->RemoveSegment();
  } else if (other) {
    OfferRetry(*other);
  }
  OnSegmentChangeNumber.Invoke(GetSegmentAmount());
  OnRemoveSegment.Invoke(brush->GetTransform().GetPosition());
  if (!wasLast) return;
  LogInfo("111111");
  // Put back only after the events, so the listeners are told 0 while the row still ends up with
  // one brush. No further event announces its return.
  _brushSegments.push_back(brush);
}

void RarazIrePlayerPickupController::OfferRetry(const Collider& obstacle) {
  LogInfo("要移除的障碍物名称：", obstacle.GetObject().Name);
  // Gone before the game goes on, so the brush that was kept does not run into the same obstacle
  // again. An object named "GS Paused" with a State on it must exist.
  Destroy(&obstacle.GetObject());
  FindObject("GS Paused")->Find<State>()->ChangeToThisState();
}

void RarazIrePlayerPickupController::ShootBrush(int index, const Vector3& endAreaShootPosition) {
  // Unlike RemoveSegment, a shot invokes no OnSegmentChangeNumber, so it neither renumbers nor
  // moves the others. The last brush is not put back either, and the row can become empty.
  const Ref<RarazIreBrushSegment> brush = TakeOut(index);
  if (!brush) return;
  brush->ShootTowards(endAreaShootPosition);
  _lastShot = brush;
}

Ref<RarazIreBrushSegment> RarazIrePlayerPickupController::FindBrushWithColor(ColorTypeEnum type) const {
  const Brushes found = FindAllBrushWithColor(type);
  // The match with the lowest place in the row, or null if no brush has the colour.
  return found.empty() ? nullptr : found.front();
}

RarazIrePlayerPickupController::Brushes RarazIrePlayerPickupController::FindAllBrushWithColor(
    ColorTypeEnum type) const {
  // Thinned out as a copy, so the row stays whole and the result keeps its order.
  Brushes found = _brushSegments;
  std::erase_if(found, [&](const Ref<RarazIreBrushSegment>& brush) { return brush->ColorType != type; });
  return found;
}

void RarazIrePlayerPickupController::UpdateIndexes(int count) {
  for (int i = 0; i < GetSegmentAmount(); ++i) _brushSegments[i]->SetSegmentIndex(i);
}

void RarazIrePlayerPickupController::UpdateSegmentsPositions(int count) {
  // At least 1, since the row number comes from a division by it.
  const int perRow = std::max(_maxRowBrushNumber, 1);
  for (int i = 0; i < GetSegmentAmount(); ++i) {
    const int row = i / perRow;
    // Each row is centred by its own count. With 3 to a row and 5 brushes, the one at 4 is in row
    // 1, column 1, and its middle is that of min(3, 5 - 3) = 2 brushes.
    const float middle = FindMidPosition(std::min(perRow, GetSegmentAmount() - row * perRow));
    _brushSegments[i]->MoveSegmentToNewPositionNew((i % perRow - middle) * _segmentXPadding, row * _segmentZPadding);
  }
}

void RarazIrePlayerPickupController::OnLateFrame() {
  if (!_useBrush) UpdateHandlePosition();
}

void RarazIrePlayerPickupController::UpdateHandlePosition() {
  if (!_brushHandle || _brushSegments.empty()) return;
  Vector3 place = _brushHandle->GetPosition();
  // Only x follows the first brush, and gradually: a step of 0.02 seconds closes a fifth of the
  // gap.
  place.x = Lerp(place.x, _brushSegments.front()->GetTransform().GetPosition().x, Time::Step * 10);
  _brushHandle->SetPosition(place);
}
