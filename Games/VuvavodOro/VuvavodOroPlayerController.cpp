/*
 * Runs the creature that the joystick steers: it walks, hides as a blob or inside an object, and
 * wins or dies by what it touches. SetVelocity stores the steering, and the physics step acts on
 * it by walking or by counting the time until the creature melts. ShiftFreely, ShiftPosition and
 * ChangeHiddenState meet in BeginShift, which flips _isHidden at once, and in ShiftCRT, which
 * spreads the visible change over _shiftDuration. Trigger contacts collect the objects and the
 * puddle that ChangeHiddenState works with.
 */
#include "Games/VuvavodOro/VuvavodOroPlayerController.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Games/VuvavodOro/VuvavodOroLevelPieces.h"
#include "Publishing/Channel/LevelMilestones.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VuvavodOroPlayerController,
         FIELDS(MainRigidbody, Tentacles, _inputEnabled, _speed, _shiftDuration, _timeToHide, _hidingVisualDataList,
                _enemyKillLayerMask, _scaleTransforms, _humanoidRenderer, _sphereRoot, _humanoidRoot, _tentacleRoot,
                _tentacleRootTopLocalPosition, _tentacleRootBottomLocalPosition, _tentacleRootTopScale,
                _tentacleRootBottomScale, _tentacleRootTopGravity, _tentacleRootBottomGravity, OnHide, OnUnhide,
                OnIsHiddenChanged, OnVelocityMagnitudeChanged, OnDie, retryBtn),
         OPERATIONS(ChangeHiddenState, Win, Die))

void VuvavodOroPlayerController::OnFirstFrame() {
  // The materials are shared and may still carry an alpha set elsewhere, so they are made visible
  // here and again in OnDestroyed.
  UpdateHidingVisuals(1);
  _humanoidRoot->SetLocalPosition(_tentacleRootTopLocalPosition);
  _humanoidRoot->SetLocalScale(Vector3::One * _tentacleRootTopScale);
  for (const Ref<ParticleSystem>& tentacle : Tentacles) tentacle->Gravity = _tentacleRootTopGravity;
  FindRetryButton();
}

void VuvavodOroPlayerController::SetCurrentState(StateType state) {
  _currentState = state;
  OnCurrentStateChanged.Invoke(state);
}

// -------------------------------------------------------------------------------------------------------------- moving

void VuvavodOroPlayerController::SetVelocity(const Vector2& delta) {
  // Input dropped here includes the joystick's return to zero, so code that turns _inputEnabled
  // off must clear _normalizedInputVelocity too, or the creature walks on.
  if (!_inputEnabled || HasEnded()) return;
  // y becomes z and x is mirrored: {0.6, 0.8} is stored as (-0.6, 0, 0.8), of length 1.
  _normalizedInputVelocity = {-delta.x, 0, delta.y};
  OnVelocityMagnitudeChanged.Invoke(_normalizedInputVelocity.Length());
}

void VuvavodOroPlayerController::OnPhysicsStep() {
  // The length is squared, so steering shorter than 0.1 counts as standing still. This also keeps
  // a zero vector away from LookRotation in Move.
  if (_normalizedInputVelocity.SquaredLength() > 0.01f) {
    Move();
  } else {
    Stand();
  }
}

void VuvavodOroPlayerController::Move() {
  _didHaveMovementToAutohide = true;
  _currentTimeToHide = 0;
  if (_currentState == StateType::Idle) {
    SetCurrentState(StateType::Moving);
    // Comes after SetCurrentState because BeginShift replaces Moving with Shifting without an
    // event. In the other order Moving would overwrite Shifting at once.
    if (_isHidden) ShiftFreely(false);
  }
  GetTransform().SetLocalRotation(Quaternion::LookRotation(_normalizedInputVelocity));
  MainRigidbody->SetVelocity(_normalizedInputVelocity * _speed);
  UpdateTentacles(MainRigidbody->GetVelocity().Length());
}

void VuvavodOroPlayerController::Stand() {
  if (_currentState == StateType::Moving) SetCurrentState(StateType::Idle);
  MainRigidbody->SetVelocity({});
  UpdateTentacles(0);
  if (_currentState == StateType::Dead || _isHidden || !_didHaveMovementToAutohide) return;
  // With _timeToHide at 0.5 and a step of 0.02 s, melting takes about 25 steps in a row; a single
  // Move starts the count again.
  _currentTimeToHide += Time::Step;
  if (_currentTimeToHide >= _timeToHide) ShiftFreely(true);
}

void VuvavodOroPlayerController::UpdateTentacles(float velocityMagnitude) {
  for (const Ref<ParticleSystem>& tentacle : Tentacles)
    tentacle->SimulationSpeed = Clamp(velocityMagnitude, 1.f, _speed);
}

// -------------------------------------------------------------------------------------------------------------- hiding

void VuvavodOroPlayerController::SetHidden(bool isHidden) {
  const bool wasHidden = std::exchange(_isHidden, isHidden);
  OnIsHiddenChanged.Invoke(isHidden);
  if (isHidden != wasHidden) (isHidden ? OnHide : OnUnhide).Invoke();
  if (!isHidden) _currentTimeToHide = 0;
}

void VuvavodOroPlayerController::BeginShift(bool newHidden) {
  if (!HasEnded()) _currentState = StateType::Shifting;
  SetHidden(newHidden);
}

void VuvavodOroPlayerController::ShiftFreely(bool newHidden) {
  BeginShift(newHidden);
  _outsidePosition = MainRigidbody->GetPosition();
  // Halts a shift that is still running, as two at once would set alpha and form against each
  // other.
  StopAllRoutines();
  StartRoutine(ShiftCRT(newHidden, true, _outsidePosition, _outsidePosition, false));
}

void VuvavodOroPlayerController::ShiftPosition(bool newHidden, bool isPuddle) {
  BeginShift(newHidden);
  // Start and end are the same point, which pins the creature to the spot for the length of the
  // shift.
  StartRoutine(ShiftCRT(newHidden, isPuddle, MainRigidbody->GetPosition(), MainRigidbody->GetPosition(), true));
}

void VuvavodOroPlayerController::ChangeHiddenState(bool isAfterExplosion) {
  const bool isInside = _isHidden && _currentHideable;  // a melted one creeps in like any other
  if (!isAfterExplosion) {
    if (_currentPuddle) return ShiftPosition(!_isHidden, true);
    if (!_currentHideable) ChooseHideable();
  }
  if (!_currentHideable || (isAfterExplosion && _currentState != StateType::Idle)) return;

  // From here on _isHidden holds the new value: true means going in, false coming out.
  BeginShift(!isInside);
  const Vector3 here = MainRigidbody->GetPosition();
  if (_isHidden) {
    // Keeps the object from blocking the body on its way in. SettleWithHideable turns the collider
    // on again once the creature has come out.
    _currentHideable->SetCollliderEnabled(false);
    _outsidePosition = here;
    _inputEnabled = false;
    _normalizedInputVelocity = {};  // the joystick's release would not get through any more
  } else if (!isAfterExplosion) {
    _currentHideable->StopExploding();
  }
  const Vector3 target = _isHidden ? _currentHideable->HideTransform->GetPosition() : _outsidePosition;
  StartRoutine(ShiftCRT(_isHidden, false, here, target, true));
}

void VuvavodOroPlayerController::ChooseHideable() {
  std::erase_if(_availableHideableList, [](const auto& hideable) { return !hideable || hideable->IsDestroyed(); });
  // The parentheses copy the range; braces would make a vector of the two iterators. The order can
  // matter only between objects equally far away.
  const std::vector latestFirst(_availableHideableList.rbegin(), _availableHideableList.rend());
  _currentHideable = LeastOf(latestFirst, [this](VuvavodOroHideable& hideable) {
    return (hideable.HideTransform->GetPosition() - MainRigidbody->GetPosition()).SquaredLength();
  });
}

void VuvavodOroPlayerController::MoveOutOfHideableItem(const Ref<VuvavodOroHideable>& hideable) {
  if (hideable != _currentHideable || !_isHidden) return;
  ChangeHiddenState(true);
  // Forgotten before the shift has ended, so ShiftCRT does not go on to SettleWithHideable for
  // this object.
  _currentHideable = nullptr;
}

Routine VuvavodOroPlayerController::ShiftCRT(bool newHidden, bool isPuddle, Vector3 currentPos, Vector3 targetPos,
                                             bool changeRigidbodyPosition) {
  const bool melts = isPuddle && newHidden;
  const bool changesForm = isPuddle || _isBlob;  // a blob that creeps into an object stands up there
  // Must read _isBlob before the next line replaces it. An upright creature fades from 1 to 0, a
  // blob creeping into an object starts at 0 and stays there, and coming out runs from 0 to 1.
  const float wasVisible = newHidden && !_isBlob ? 1 : 0;
  _isBlob = melts;
  co_await Glide(_shiftDuration, [&](float t) {
    if (changeRigidbodyPosition) MainRigidbody->SetPosition(Lerp(currentPos, targetPos, t));
    UpdateHidingVisuals(Lerp(wasVisible, newHidden ? 0 : 1, t));
    if (changesForm) ShapeForms(melts ? 1 - t : t);
  });
  // Won or Dead may have been set during the glide; going on would put Idle over it and could give
  // the steering back.
  if (HasEnded()) co_return;
  // Idle has to be set before SettleWithHideable starts the explosion, because
  // ChangeHiddenState(true) brings the creature out from no other state.
  _currentState = StateType::Idle;
  if (!_isHidden) _inputEnabled = true;
  if (!isPuddle && _currentHideable) SettleWithHideable();
}

void VuvavodOroPlayerController::SettleWithHideable() {
  if (_isHidden) return _currentHideable->Explode(this);
  _currentHideable->SetCollliderEnabled(true);
  _currentHideable = nullptr;
}

// At 0.5 the default values put the tentacles at height 0.75, with scale 0.75 and gravity 0.375.
void VuvavodOroPlayerController::ShapeForms(float upright) {
  if (_scaleTransforms) {
    _humanoidRoot->SetLocalScale(Vector3::One * upright);
    _sphereRoot->SetLocalScale(Vector3::One * (1 - upright));
  }
  _tentacleRoot->SetLocalPosition(Lerp(_tentacleRootBottomLocalPosition, _tentacleRootTopLocalPosition, upright));
  _tentacleRoot->SetLocalScale(Vector3::One * Lerp(_tentacleRootBottomScale, _tentacleRootTopScale, upright));
  for (const Ref<ParticleSystem>& tentacle : Tentacles)
    tentacle->Gravity = Lerp(_tentacleRootBottomGravity, _tentacleRootTopGravity, upright);
}

DESCRIBE(VuvavodOroPlayerController::HidingVisualData, FIELDS(Material, ColorPropertyName, AlphaRange))

void VuvavodOroPlayerController::HidingVisualData::Update(float t) const {
  if (!Material) return;
  Color color = Material->GetColor(ColorPropertyName);
  color.a = Lerp(AlphaRange.x, AlphaRange.y, t);
  Material->SetColor(ColorPropertyName, color);
}

void VuvavodOroPlayerController::UpdateHidingVisuals(float t) {
  for (const HidingVisualData& visual : _hidingVisualDataList) visual.Update(t);
  if (_humanoidRenderer) _humanoidRenderer->CastsShadows = t > 0.5f;
}

// ------------------------------------------------------------------------------------------------------------ contacts

void VuvavodOroPlayerController::OnTriggerEnter(Collider& other) {
  if (HasEnded()) return;
  if (const auto hideable = OwnerOf<VuvavodOroHideable>(other)) {
    if (!hideable->IsDestroyed() && std::ranges::count(_availableHideableList, hideable) == 0)
      _availableHideableList.push_back(hideable);
  } else if (const auto puddle = OwnerOf<VuvavodOroPuddle>(other)) {
    _currentPuddle = puddle;
  } else if (OwnerOf<VuvavodOroGoal>(other)) {
    Win();
  } else {
    OnTriggerStay(other);
  }
}

void VuvavodOroPlayerController::OnTriggerStay(Collider& other) {
  // Hiding shields the creature from the moment BeginShift sets the flag, before the fade has
  // ended. Coming out ends the shield just as early.
  if (HasEnded() || _isHidden) return;
  const auto guard = OwnerOf<VuvavodOroEnemy>(other);
  if (!guard) return;
  // The layer is that of the collider touched, so a guard can be absorbed through one collider and
  // kill through another. With the default mask, which holds every layer, touching a guard absorbs
  // it.
  if (_enemyKillLayerMask.Has(other.GetObject().Layer)) {
    guard->StartBeingAbsorbed(&GetTransform());
  } else if (guard->GetCurrentState() != VuvavodOroEnemy::StateType::BeingAbsorbed) {
    guard->NotifyEnterWithPlayer();
    Die();
  }
}

void VuvavodOroPlayerController::OnTriggerExit(Collider& other) {
  if (const auto hideable = OwnerOf<VuvavodOroHideable>(other)) {
    std::erase(_availableHideableList, hideable);
  } else if (OwnerOf<VuvavodOroPuddle>(other)) {
    _currentPuddle = nullptr;
    if (!_isHidden) return;
    // Breaks off a shift that may still be melting the creature, before the one that makes it
    // stand up begins.
    StopAllRoutines();
    _inputEnabled = true;
    ShiftPosition(false, true);
  }
}

// ------------------------------------------------------------------------------------------------------------- the end

void VuvavodOroPlayerController::End(StateType state) {
  _normalizedInputVelocity = {};
  MainRigidbody->SetVelocity({});
  _inputEnabled = false;
  SetCurrentState(state);
}

// Does not check whether the level has ended. OnTriggerEnter does so before calling; a second call
// would report the milestone again.
void VuvavodOroPlayerController::Win() {
  ReportLevelMilestone();
  End(StateType::Won);
  GameplayManager::Instance->GameWon();
  StartRoutine(ShowAds());
}

void VuvavodOroPlayerController::Die() {
  End(StateType::Dead);
  OnDie.Invoke();
  GameplayManager::Instance->GameOver();
}

void VuvavodOroPlayerController::FindRetryButton() {
  constexpr const char* kPath = "GameOver Object/GameOver Canvas/RetryBtn";
  const Ref<SceneObject> state = FindObject("GS GameOver");
  const Ref<Transform> button = state ? state->GetTransform().FindChild(kPath) : nullptr;
  if (!button) return LogError("No retry button at GS GameOver/", kPath);
  retryBtn = &button->GetObject();
}

Routine VuvavodOroPlayerController::ShowAds() {
  ChannelAds::ShowEndAds();
  co_await NextFrame();
}

Routine VuvavodOroPlayerController::ShowTryBtn(float waitTime) {
  ChannelAds::SwapBannerForBigNative();
  co_await WaitTime(waitTime);
  if (retryBtn) retryBtn->SetActive(true);
  SDKManager::Instance->ShowInters();
}

Routine VuvavodOroPlayerController::WaitTime(float waitTime) { co_await RealSeconds(waitTime); }
