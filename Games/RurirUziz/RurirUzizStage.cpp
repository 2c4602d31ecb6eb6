/*
 * Shows each pitch: it dresses an inventor at random, puts the product on stage and moves the
 * curtains, the camera and the pedestal. BringInInventor clears the stage first, then fills it
 * from the game manager's CurrentProduct and opens the curtains. Camera moves share one flag and
 * so run one after another. The end of a zoom raises or lowers the pedestal through
 * CameraZoomChanged.
 */
#include "Games/RurirUziz/RurirUzizStage.h"

#include "Engine/Math/Random.h"
#include "Games/RurirUziz/RurirUzizGameManager.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RurirUzizInventorGenerator, FIELDS(_glasses, _headphones, _watches, _skinTones, _heads, _hats, _hairStyles,
                                            _lowerBodyClothes, _shirts, _shoes))

Ref<SceneObject> RurirUzizInventorGenerator::PickFrom(const Parts& parts) {
  if (parts.empty()) return nullptr;
  const Ref<SceneObject> part = ListUtilityZid::GetAtRandomIndex(parts);
  if (part) part->SetActive(true);
  // A drawn empty entry is recorded too, which is why OnDisabled checks each part for null.
  _currentlySelectedObjects.push_back(part);
  return part;
}

void RurirUzizInventorGenerator::Generate() {
  for (const Parts* parts : {&_glasses, &_headphones, &_watches}) PickFrom(*parts);
  // The place of the drawn tone in its list chooses the list of heads, so both lists must keep the
  // same order: the second tone gives index 1 and a head from _heads[1]. A tone with no matching
  // list gets no head.
  const std::size_t tone = std::ranges::find(_skinTones, PickFrom(_skinTones)) - _skinTones.begin();
  if (tone < _heads.size()) PickFrom(_heads[tone].Heads);
  for (const Parts* parts : {&_hats, &_hairStyles, &_lowerBodyClothes, &_shirts, &_shoes}) PickFrom(*parts);
}

void RurirUzizInventorGenerator::OnDisabled() {
  GetTransform().SetLocalPosition({});
  GetTransform().SetLocalRotation(Quaternion::Identity);
  // The exchange empties the record while the parts are hidden, so the next Generate starts from a
  // bare figure.
  for (const Ref<SceneObject>& part : std::exchange(_currentlySelectedObjects, {}))
    if (part) part->SetActive(false);
}

DESCRIBE(RurirUzizMaleInventorGenerator, FIELDS(_beards, _ties))

void RurirUzizMaleInventorGenerator::Generate() {
  // The extra parts go through the same PickFrom, so the base class's OnDisabled hides them as
  // well.
  Super::Generate();
  for (const Parts* parts : {&_beards, &_ties}) PickFrom(*parts);
}

DESCRIBE(RurirUzizFemaleInventorGenerator, FIELDS(_bracelets, _chokers, _earrings, _jackets))

void RurirUzizFemaleInventorGenerator::Generate() {
  Super::Generate();
  for (const Parts* parts : {&_bracelets, &_chokers, &_earrings, &_jackets}) PickFrom(*parts);
}

DESCRIBE(RurirUzizInventorAnimationControlller,
         FIELDS(AnimatorIndex, _animators, _greetStrings, _loseStrings, _victoryString, _endTalkString),
         OPERATIONS(Greet, EndTalk, Win, Lose, DecisionMade))

void RurirUzizInventorAnimationControlller::Trigger(const std::string& name) {
  // An index outside the list throws. The stage sets it to the inventor's own index, so the
  // animators must stand in the same order as the inventors.
  _animators.at(AnimatorIndex)->SetTrigger(name);
}

void RurirUzizInventorAnimationControlller::TriggerOneOf(const std::vector<std::string>& names) {
  if (!names.empty()) Trigger(ListUtilityZid::GetAtRandomIndex(names));
}

DESCRIBE(RurirUzizStageController,
         FIELDS(_productSpawnPoint, _curtainsTransforms, _movementAmount, _animationController, _maleAndFemaleInventors,
                _onCurtainsOpened),
         OPERATIONS(BringOutInventor))

void RurirUzizStageController::OnCreated() {
  // The closed positions must be recorded before Clear, because PlaceCurtains moves only as many
  // curtains as there are recorded positions.
  for (const Ref<Transform>& curtain : _curtainsTransforms) _goalPositions.push_back(curtain->GetLocalPosition());
  Clear();
}

void RurirUzizStageController::Clear() {
  // A curtain move still running on this component would otherwise overwrite the closed position
  // on its next step.
  StopAllRoutines();
  PlaceCurtains(0);
  if (_currentlySpawnedProduct) Destroy(_currentlySpawnedProduct);
  for (const Ref<SceneObject>& inventor : _maleAndFemaleInventors) inventor->SetActive(false);
}

void RurirUzizStageController::BringInInventor(float time) {
  // Clearing first switches off every inventor, so one that is drawn twice in a row sheds its old
  // outfit before Generate dresses it again.
  Clear();
  _currentInventorIndex = Random::Range(0, static_cast<int>(_maleAndFemaleInventors.size()));
  const Ref<SceneObject> inventor = _maleAndFemaleInventors.at(_currentInventorIndex);
  inventor->SetActive(true);
  inventor->Find<RurirUzizInventorGenerator>()->Generate();
  _animationController->AnimatorIndex = _currentInventorIndex;

  const Ref<RurirUzizProductSO> product = RurirUzizGameManager::Instance->CurrentProduct;
  _currentlySpawnedProduct = Copy(product->ProductTemplate, _productSpawnPoint);
  _currentlySpawnedProduct->GetTransform().SetLocalPosition(product->PlatformLocalPosition);
  StartRoutine(MoveCurtains(time, false));
}

void RurirUzizStageController::PlaceCurtains(float openShare) {
  // A share of 0 is closed and 1 fully open. With a movement of 2, a share of 0.5 puts the first
  // curtain 1 to the right and the others 1 to the left.
  for (std::size_t i = 0; i < _goalPositions.size(); ++i)
    _curtainsTransforms[i]->SetLocalPosition(_goalPositions[i] +
                                             Vector3::Right * (_movementAmount * (i == 0 ? openShare : -openShare)));
}

Routine RurirUzizStageController::MoveCurtains(float time, bool isClosing) {
  // Closing plays the same path backwards, from 1 to 0, and doesn't invoke _onCurtainsOpened.
  co_await Glide(time, [&](float t) { PlaceCurtains(isClosing ? 1 - t : t); });
  if (!isClosing) _onCurtainsOpened.Invoke();
}

namespace {

void SetCameraPitch(float degrees) { CameraManager::Instance->CameraTransform->SetLocalEuler({degrees, 0, 0}); }
void SetCameraZoom(float degrees) { CameraManager::Instance->Camera->FieldOfView = degrees; }

}  // namespace

DESCRIBE(RurirUzizCameraController,
         FIELDS(_startAndEndingCameraAngle, _cameraTransitionTime, _startAndEndingCameraZoom, _zoomTime,
                CameraZoomChanged),
         OPERATIONS(RotateCamera, ZoomCamera))

float RurirUzizCameraController::EaseSine(float t, bool isIn) {
  const float angle = Clamp01(t) * 90 * Radians;
  // Going in starts fast and ends gently, and going out is the same curve played backwards:
  // halfway, the first has covered about 0.71 of its way and the second about 0.29.
  return isIn ? std::sin(angle) : 1 - std::cos(angle);
}

Routine RurirUzizCameraController::Move(std::vector<float> ends, float seconds, bool isIn, void (*apply)(float)) {
  // Going in runs from entry 0 to entry 1, as from 5 to 35 degrees, and going out the other way.
  // The loop below then waits until no tilt or zoom holds the flag.
  const float from = ends.at(!isIn), to = ends.at(isIn);
  while (_isInAction) co_await NextFrame();
  _isInAction = true;
  // The last step applies the end value itself, so no rounding from the easing is left over.
  co_await Glide(seconds, [&](float t) { apply(t < 1 ? Lerp(from, to, EaseSine(t, isIn)) : to); });
  _isInAction = false;
}

Routine RurirUzizCameraController::CameraChangeLook(bool isGoingDown) {
  return Move(_startAndEndingCameraAngle, _cameraTransitionTime, isGoingDown, SetCameraPitch);
}

Routine RurirUzizCameraController::ChangeCameraZoom(bool isZoomingin) {
  Routine zoom = Move(_startAndEndingCameraZoom, _zoomTime, isZoomingin, SetCameraZoom);
  co_await std::move(zoom);
  CameraZoomChanged.Invoke(isZoomingin);
}

void RurirUzizCameraController::ResetView() {
  StopAllRoutines();
  // A move stopped halfway never clears its flag, and without this line each later move would wait
  // for ever.
  _isInAction = false;
  SetCameraPitch(_startAndEndingCameraAngle.at(0));
  SetCameraZoom(_startAndEndingCameraZoom.at(0));
  CameraZoomChanged.Invoke(false);
}

DESCRIBE(RurirUzizProductPlatformController,
         FIELDS(_maskVec, _rotationSpeed, _riseRotationSpeed, _riseAmount, _riseTimer, _platformLight,
                _cameraController),
         OPERATIONS(SetPlatformUp))

void RurirUzizProductPlatformController::OnCreated() {
  // The height at creation counts as the lowered one, and both ends of the rise are reckoned from
  // it.
  _startY = GetTransform().GetLocalPosition().y;
  _goalY = _startY + _riseAmount;
  _cameraController->CameraZoomChanged.AddListener({this, &Self::SetPlatformUp});
}

void RurirUzizProductPlatformController::OnLateFrame() {
  GetTransform().Rotate(Vector3::Up * ((_isInTransition ? _riseRotationSpeed : _rotationSpeed) * Time::Step));
}

void RurirUzizProductPlatformController::SetPlatformUp(bool isPlatformUp) {
  // A repeated request ends here, so the false that ResetView sends doesn't restart a pedestal
  // that is already down.
  if (std::exchange(_isPlatformUp, isPlatformUp) == isPlatformUp) return;
  StopRoutine(_c);
  _c = StartRoutine(MoveCRT());
}

Routine RurirUzizProductPlatformController::MoveCRT() {
  _isInTransition = true;
  _platformLight->SetActive(_isPlatformUp);
  const float from = _isPlatformUp ? _startY : _goalY, to = _isPlatformUp ? _goalY : _startY;
  // A move that reverses another starts from the present height and takes only its share of the
  // time. With a rise of 0.3, turning back at 0.1 above the start means two thirds are covered, so
  // the default 0.5 seconds shrink to about 0.17.
  const float covered = InverseLerp(from, to, GetTransform().GetLocalPosition().y);
  co_await Glide(_riseTimer * (1 - covered), [&](float t) {
    const float height = Lerp(from, to, Lerp(covered, 1.f, t));
    // The default mask keeps x and z and clears y, so the new height replaces the old one and
    // isn't added to it.
    GetTransform().SetLocalPosition(Scale(GetTransform().GetLocalPosition(), _maskVec) + Vector3::Up * height);
  });
  _isInTransition = false;
}

DESCRIBE(RurirUzizInventorGenerator::ListOfHeads, FIELDS(Heads))
