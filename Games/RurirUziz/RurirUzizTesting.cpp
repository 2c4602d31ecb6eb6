/*
 * Runs the test of the current product: a rig is picked by the product's type, switched on and
 * handed a copy of the product, and its tool then answers to the player's input. The tools share a
 * base that turns the chance of success into an endurance and calls FinalizeTesting when it
 * reaches zero. The hammer and the cleaner lower it by one at a time, while the flamethrower
 * passes it on as seconds to the product's segments, whose changes a manager counts. A rig has to
 * be on before its product is initialized, because OnEnabled resets state that initializing then
 * sets.
 */
#include "Games/RurirUziz/RurirUzizTesting.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RurirUzizTestingPhaseController,
         FIELDS(_testingObjects, _productSpawnPoint, _cameraController, _disableTimer, _onTestBegun))

void RurirUzizTestingPhaseController::StartTestingPhase() {
  ClearTable();
  const RurirUzizProductSO& product = *RurirUzizGameManager::Instance->CurrentProduct;
  // AdditionalTemplate has two uses: here it can replace the product during the test, and the
  // hammer takes it as the broken version.
  _spawnedObject = Copy(product.UseDifferentItemForTesting ? product.AdditionalTemplate : product.ProductTemplate,
                        _productSpawnPoint);
  Transform& item = _spawnedObject->GetTransform();
  item.SetLocalPosition(product.TestingLocalPosition);
  item.SetEuler(product.TestingRotation);
  item.SetLocalScale({0.5f, 0.5f, 0.5f});
  // The order of _testingObjects must follow the values of the product's Type; at() throws for a
  // type without a rig.
  const Ref<SceneObject> rig = _testingObjects.at(static_cast<std::size_t>(product.Type));
  rig->SetActive(true);
  rig->Find<RurirUzizAbstractTestingTool>()->InitializeProduct(product, _spawnedObject);
  _cameraController->RotateCamera(true);
  _onTestBegun.Invoke();
}

void RurirUzizTestingPhaseController::EndTestingPhase() {
  // The camera turns back first, and the rigs stay for _disableTimer seconds so that they don't
  // vanish while still in view.
  _cameraController->RotateCamera(false);
  StartRoutine(DisableCRT());
}

Routine RurirUzizTestingPhaseController::DisableCRT() {
  co_await Seconds(_disableTimer);
  for (const Ref<SceneObject>& rig : _testingObjects) rig->SetActive(false);
}

void RurirUzizTestingPhaseController::ClearTable() {
  // Cancels a DisableCRT still waiting from the last test, which would otherwise switch off the
  // rig that StartTestingPhase is about to turn on.
  StopAllRoutines();
  for (const Ref<SceneObject>& rig : _testingObjects) rig->SetActive(false);
}

DESCRIBE(RurirUzizAbstractTestingTool, FIELDS(_maxProductEndurance, _minProductEndurance, _onUsed))

void RurirUzizAbstractTestingTool::SetCurrentEndurance(float value) {
  // The clamp yields exactly 0 for anything below, so the comparison with 0 is reliable. With
  // endurances from 1 to 6, a chance of 0.5 gives 3.5, and blows leave 2.5, 1.5, 0.5 and 0: the
  // fourth one finalizes.
  _currentEndurance = Clamp(value, 0.f, _maxProductEndurance);
  if (_currentEndurance == 0 && !_isProductTested) FinalizeTesting();
}

void RurirUzizAbstractTestingTool::InitializeProduct(const RurirUzizProductSO& product,
                                                     const Ref<SceneObject>& spawnedProduct) {
  _spawnedProduct = spawnedProduct;
  CalculateEndurance(product.ChanceOfSuccess);
}

void RurirUzizAbstractTestingTool::CalculateEndurance(float grade) {
  // Goes through the virtual setter, so an override's side effects happen here too, and a result
  // of zero finalizes the test at once.
  SetCurrentEndurance(Lerp(_minProductEndurance, _maxProductEndurance, grade));
}

void RurirUzizAbstractTestingTool::OnDisabled() {
  if (_spawnedProduct) Destroy(_spawnedProduct);
}

DESCRIBE(RurirUzizProductFracturer, FIELDS(_explosionForce), OPERATIONS(Explode))

void RurirUzizProductFracturer::OnFirstFrame() {
  // Until the first frame the list is empty and Explode does nothing, which is why the first burst
  // is started from here.
  _productFractures = FindAllInChildren<Rigidbody>();
  Explode();
}

void RurirUzizProductFracturer::Explode() {
  for (const Ref<Rigidbody>& piece : _productFractures) {
    const Vector3 way{Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f)};
    // Normalizing gives each piece the same impulse, whatever direction was drawn.
    piece->AddForce(way.Normalized() * _explosionForce, ForceMode::Impulse);
  }
}

DESCRIBE(RurirUzizHammerController, FIELDS(_idleHammerAngle, _smashingCameraAngle, _hammerTransitionTimer))

void RurirUzizHammerController::InitializeProduct(const RurirUzizProductSO& product,
                                                  const Ref<SceneObject>& spawnedProduct) {
  _fracturedTemplate = product.AdditionalTemplate;  // first: without any endurance it breaks at once
  Super::InitializeProduct(product, spawnedProduct);
}

void RurirUzizHammerController::FinalizeTesting() {
  // A sure product leaves before _isProductTested is set, so its endurance stays at 0 and each
  // later blow merely comes back to this line.
  if (RurirUzizGameManager::Instance->CurrentProduct->ChanceOfSuccess >= 1) return;
  _isProductTested = true;
  Destroy(_spawnedProduct);
  if (!_fracturedTemplate) return LogError("The product ", _spawnedProduct->Name, " has no broken version");
  const Transform& whole = _spawnedProduct->GetTransform();
  _spawnedFractured = Copy(_fracturedTemplate, whole.GetParent());
  _spawnedFractured->GetTransform().SetLocalPosition({});
  // The pieces take over the parent and scale of the whole product, but sit at the parent's
  // origin.
  _spawnedFractured->GetTransform().SetLocalScale(whole.GetLocalScale());
  _fracturer = _spawnedFractured->Find<RurirUzizProductFracturer>();
}

void RurirUzizHammerController::OnEnabled() {
  Super::OnEnabled();
  // Only the end of SwingCRT clears this flag, so a swing that was cut short would otherwise block
  // all further taps.
  _isHammerTransitioning = false;
  SetSwing(0);
}

void RurirUzizHammerController::OnDisabled() {
  Super::OnDisabled();
  if (_spawnedFractured) Destroy(_spawnedFractured);
}

void RurirUzizHammerController::OnFrame() {
  if (PrimaryPointer::IsPressed() && !_isHammerTransitioning) StartRoutine(SwingCRT());
}

void RurirUzizHammerController::SetSwing(float share) {
  const Vector3 angles = GetTransform().GetEuler();
  // Only the pitch changes. With angles of -50 and 0, a share of 0.5 gives -25.
  GetTransform().SetEuler({Lerp(_idleHammerAngle, _smashingCameraAngle, share), angles.y, angles.z});
}

Routine RurirUzizHammerController::SwingCRT() {
  _isHammerTransitioning = true;
  co_await Glide(_hammerTransitionTimer / 2, [this](float t) { SetSwing(t); });
  // The blow lands between the two halves of the movement, when the hammer is fully down.
  _onUsed.Invoke();
  if (!_isProductTested) {
    SetCurrentEndurance(_currentEndurance - 1);
  } else if (_fracturer) {
    // Later blows scatter the pieces again. The blow that breaks the product doesn't come here,
    // since the new fracturer explodes by itself on its first frame.
    _fracturer->Explode();
  }
  co_await Glide(_hammerTransitionTimer / 2, [this](float t) { SetSwing(1 - t); });
  _isHammerTransitioning = false;
}

DESCRIBE(RurirUzizCleaningController, FIELDS(_dirtSprite, _handle, _angleRange, _dragManager, _centerRange))

void RurirUzizCleaningController::OnFirstFrame() {
  _dragManager->OnDragChangedNewPosition.AddListener({this, &Self::OnDragged});
}

void RurirUzizCleaningController::OnEnabled() {
  Super::OnEnabled();
  // Starting as if in the middle means that a first touch there is no wipe; the finger has to
  // leave and come back.
  _isInCenterRange = true;
  _dirtSprite->Color.a = 1;
  _handle->SetRotation(Quaternion::Identity);
}

void RurirUzizCleaningController::SetCurrentEndurance(float value) {
  Super::SetCurrentEndurance(value);
  // Each change of endurance also takes one share of the dirt, including the change made while
  // initializing.
  _dirtSprite->Color.a = Clamp01(_dirtSprite->Color.a - _cleaningSpeed);
}

void RurirUzizCleaningController::InitializeProduct(const RurirUzizProductSO& product,
                                                    const Ref<SceneObject>& spawnedProduct) {
  _spawnedProduct = spawnedProduct;
  // Must be zero before CalculateEndurance, whose call of the setter would otherwise fade the new
  // dirt at the last product's speed.
  _cleaningSpeed = 0;
  // The grade is reversed, so the base version isn't called. With endurances from 1 to 6, a chance
  // of 0.8 gives 2, hence a speed of 0.5 and a clean product after two wipes.
  CalculateEndurance(1 - product.ChanceOfSuccess);
  if (_currentEndurance > 0) _cleaningSpeed = 1 / _currentEndurance;
  spawnedProduct->GetTransform().SetParent(_handle);
}

void RurirUzizCleaningController::FinalizeTesting() {
  _dirtSprite->Color.a = 0;
  _isProductTested = true;
}

void RurirUzizCleaningController::OnDragged(Vector3 position) {
  // The listener stays registered while the rig is off, so drags meant for another tool arrive
  // here as well.
  if (!IsOnActiveObject()) return;
  const float angle = Lerp(-_angleRange, _angleRange, position.x / Screen::Width);
  // With a range of 40 and a share of 0.25 the middle reaches from -10 to 10 degrees. A finger at
  // 0.7 of the width gives 16, which is outside; returning to 0.5 gives 0 and counts as one wipe.
  const bool wasInCenter = std::exchange(_isInCenterRange, std::abs(angle) <= _angleRange * _centerRange);
  if (_isInCenterRange && !wasInCenter) {
    SetCurrentEndurance(_currentEndurance - 1);
    _onUsed.Invoke();
  }
  _handle->SetEuler({0, angle, 0});
}

DESCRIBE(RurirUzizFlameThrowerController,
         FIELDS(_flameParticles, _dragManager, _burntMaterial, _lowestChanceForInflammableProducts, _productBurnTimer,
                _xRange, _segmentDetector))

void RurirUzizFlameThrowerController::OnCreated() {
  // Dropping x makes the sideways position depend on the finger alone, as MoveFlamethrower adds
  // its own x to this.
  _beginningPos = Scale(GetTransform().GetLocalPosition(), Vector3(0, 1, 1));
  // Saved before TurnOff first sets the scale to zero, since TurnOn needs it back.
  _detectorScale = _segmentDetector->GetLocalScale();
  _dragManager->OnDragPressed.AddListener({this, &Self::TurnOn});
  _dragManager->OnDragOver.AddListener({this, &Self::TurnOff});
  _dragManager->OnDragChangedNewPosition.AddListener({this, &Self::MoveFlamethrower});
}

void RurirUzizFlameThrowerController::OnEnabled() {
  Super::OnEnabled();
  TurnOff();
}

void RurirUzizFlameThrowerController::OnDisabled() {
  Super::OnDisabled();
  if (_isFlameOn && _flameParticles) _flameParticles->Stop();
}

void RurirUzizFlameThrowerController::TurnOn(Vector3) {
  if (!IsOnActiveObject()) return;
  _isFlameOn = true;
  _flameParticles->Play();
  _segmentDetector->SetLocalScale(_detectorScale);
  _onUsed.Invoke();
}

void RurirUzizFlameThrowerController::TurnOff() {
  _isFlameOn = false;
  _flameParticles->Stop();
  _segmentDetector->SetLocalScale({});
}

void RurirUzizFlameThrowerController::MoveFlamethrower(Vector3 pos) {
  GetTransform().SetLocalPosition(_beginningPos + Vector3::Right * Lerp(_xRange.x, _xRange.y, pos.x / Screen::Width));
}

void RurirUzizFlameThrowerController::InitializeProduct(const RurirUzizProductSO& product,
                                                        const Ref<SceneObject>& spawnedProduct) {
  // Comes first because it works out _currentEndurance, which is used below as the time until a
  // segment catches fire.
  Super::InitializeProduct(product, spawnedProduct);
  const auto flammable = spawnedProduct->Find<RurirUzizFlammableProductManager>();
  if (!flammable) return LogError("The product ", spawnedProduct->Name, " has no RurirUzizFlammableProductManager");
  // The comparison is strict, so a chance equal to the limit doesn't count as flammable. Segments
  // of such a product still catch fire, but the manager won't blacken it.
  flammable->Initialize(product.ChanceOfSuccess < _lowestChanceForInflammableProducts, _burntMaterial,
                        _productBurnTimer, _currentEndurance);
}

DESCRIBE(RurirUzizFlammableProductManager)

void RurirUzizFlammableProductManager::Initialize(bool isFlammable, const Ref<Material>& burntMaterial, float burnTimer,
                                                  float timeUntilBurned) {
  _isFlammable = isFlammable;
  _burnedMaterial = burntMaterial;
  // The count assumes that no segment burns yet, as only changes are added up from here on.
  _numberOfCurrentlyBurning = 0;
  const auto segments = FindAllInChildren<RurirUzizFlammableProductSegment>();
  _numberOfSegments = static_cast<int>(segments.size());
  for (const auto& segment : segments) {
    segment->BurningChanged.AddListener({this, &Self::SegmentBurningStateChanged});
    segment->BurnTimer = burnTimer;
    segment->TimeUntilBurned = timeUntilBurned;
  }
}

void RurirUzizFlammableProductManager::SegmentBurningStateChanged(bool isBurning) {
  // SetBurning reports real changes only, which keeps this count right. With three segments, two
  // lit, one gone out and two lit again give 2, 1 and 3, and at 3 the material changes; nothing
  // here changes it back.
  _numberOfCurrentlyBurning += isBurning ? 1 : -1;
  if (_isFlammable && _numberOfCurrentlyBurning == _numberOfSegments)
    Find<MeshRenderer>()->SetSharedMaterial(_burnedMaterial);
}

DESCRIBE(RurirUzizFlammableProductSegment, FIELDS(BurningChanged, _flame))

void RurirUzizFlammableProductSegment::SetBurning(bool isBurning) {
  if (std::exchange(_isBurning, isBurning) == isBurning) return;
  if (isBurning) {
    _flame->Play();
  } else {
    _flame->Stop();
  }
  BurningChanged.Invoke(isBurning);
}

Routine RurirUzizFlammableProductSegment::CountdownToStartFlame() {
  co_await Seconds(TimeUntilBurned);
  SetBurning(true);
}

Routine RurirUzizFlammableProductSegment::CountdownToStopFlame() {
  co_await Seconds(BurnTimer);
  SetBurning(false);
}

void RurirUzizFlammableProductSegment::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Enemy") return;
  // Also cancels a pending extinction, so a burning segment that the flame reaches again goes on
  // burning.
  StopRoutine(_countdown);
  if (!_isBurning) _countdown = StartRoutine(CountdownToStartFlame());
}

void RurirUzizFlammableProductSegment::OnTriggerExit(Collider& other) {
  if (other.GetObject().Tag != "Enemy") return;
  // Leaving early cancels the ignition and no time is carried over: with 3.5 seconds needed, 3
  // seconds under the flame count for nothing at the next visit.
  StopRoutine(_countdown);
  if (_isBurning) _countdown = StartRoutine(CountdownToStopFlame());
}
