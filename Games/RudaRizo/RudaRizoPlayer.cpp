/*
 * Moves the baby along the track and keeps the score of what it picks. The controller goes forward
 * each frame, sideways with drags, and in each physics step calls Pickup on what its box overlaps.
 * Those objects raise counts in the manager, whose quality the controller then reads to decide
 * whether the baby gets up. For each level the manager's Setup makes a new baby, initializes it
 * before anyone hears of it, then sets the counts to zero. A lost and a won game both end in Stop.
 */
#include "Games/RudaRizo/RudaRizoPlayer.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Lines.h"
#include "Games/RudaRizo/RudaRizoTrackObjects.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RudaRizoPlayerController,
         FIELDS(OnPlayerStoodUp, _forwardSpeed, _sideSpeed, _pickupLayer, _boxCenterOffset, _halfDimensions, _lerpSpeed,
                _minimalDistanceBetweenPos, _babyMaterials, _dirtinessChangeDuration, _dirtinessFadeDuration,
                _maxBabyDirtiness, _animator, _vfxPivot, _particleOnGameOver, _emissionColor, _emissionLerpDuration,
                _minValueForWalking, _standupAnimationDuration),
         OPERATIONS(Move, Stop, ChangeDirtiness, SpawnVFX))

void RudaRizoPlayerController::OnCreated() { SetOnMaterials("_Dirtiness", 0); }

void RudaRizoPlayerController::Initialize(float levelWidth) {
  // Keeps the baby's centre half a metre inside either edge: a level 6 m wide gives 2.5. Under 1 m
  // it is 0, so that the clamp in Move never gets a lower bound above its upper one.
  _maxX = std::max(levelWidth / 2 - 0.5f, 0.f);
  SetEmission(Color::Black);
}

void RudaRizoPlayerController::OnFrame() {
  // The baby stays in place while Stand waits, and Move ignores drags for as long.
  if (!_isGettingUp) GetTransform().Translate(Vector3::Forward * (_forwardSpeed * Time::Step));
}

void RudaRizoPlayerController::Move(float deltaX) {
  if (_isGettingUp) return;
  Vector3 position = GetTransform().GetPosition();
  // With a side speed of 5, a drag over a quarter of the screen moves it 1.25 m, as far as the
  // edge allows.
  position.x = Clamp(position.x + _sideSpeed * deltaX, -_maxX, _maxX);
  GetTransform().SetPosition(position);
}

void RudaRizoPlayerController::OnLateFrame() {
  TurnAlongMovement(GetTransform(), _lastPos, _minimalDistanceBetweenPos, _lerpSpeed);
}

void RudaRizoPlayerController::OnPhysicsStep() {
  const Vector3 position = GetTransform().GetPosition();
  // The box keeps to the world's axes however the baby is turned, and so does the one that
  // OnDrawLines shows.
  for (const Ref<RudaRizoTrackObject>& object : OwnersOf<RudaRizoTrackObject>(
           Physics::OverlapBox(position + _boxCenterOffset, _halfDimensions, Quaternion::Identity, _pickupLayer))) {
    // Goes before the test below, so that the quality already counts this pick. An object that
    // overlaps for several steps is told in each of them and has to ignore the repeats itself.
    object->Pickup(position);
    // The baby gets up once at most, and not after Stop, whose closing animation would be
    // disturbed. With 4 choices and 2 good picks the quality is 2 / 8 + 0.5 = 0.75, enough for a
    // threshold of 0.7.
    if (_didStartWalking || _isStopped || RudaRizoPlayerManager::Instance->EvaluateChoices() < _minValueForWalking)
      continue;
    _animator->SetTrigger("Stand");
    StartRoutine(Stand());
    _didStartWalking = true;
  }
}

// Listeners hear of it as the baby begins to rise, not when it is up. The flag holds OnFrame and
// Move back until the animation's time is over.
Routine RudaRizoPlayerController::Stand() {
  _isGettingUp = true;
  OnPlayerStoodUp.Invoke();
  co_await Seconds(_standupAnimationDuration);
  _isGettingUp = false;
}

void RudaRizoPlayerController::Stop() {
  _forwardSpeed = _sideSpeed = 0;
  _isStopped = true;
  // Read from the score, since both endings of the game call this in the same way.
  const bool didWell = RudaRizoPlayerManager::Instance->DidPlayerWin();
  if (_didStartWalking) {
    _animator->SetTrigger(didWell ? "Dance" : "Cry");
  } else {
    // A baby that still crawls gets triggers of its own, and Stand tells the listeners that it
    // rises here too.
    _animator->SetTrigger(didWell ? "Stand Dance" : "Stand Cry");
    StartRoutine(Stand());
  }
  if (!didWell && _particleOnGameOver) Attach(_particleOnGameOver);
}

void RudaRizoPlayerController::ChangeDirtiness() {
  // A new random place in the noise makes each stain look different.
  for (const Ref<Material>& material : _babyMaterials)
    material->SetTextureOffset("_NoiseTex", {Random::Value(), Random::Value()});
  // Two runs at once would write the same material values against each other.
  StopRoutine(_dirtAnimation);
  _dirtAnimation = StartRoutine(ChangeDirtinessCRT());
}

// The dirt builds up with the factor at 1, then the factor alone falls to 0 and hides it. With a
// maximum of 0.8, the dirtiness is 0.4 halfway through the first part.
Routine RudaRizoPlayerController::ChangeDirtinessCRT() {
  static const Property kDirtiness("_Dirtiness"), kFactor("_DirtinessFactor");
  SetOnMaterials(kFactor, 1);
  co_await Glide(_dirtinessChangeDuration, [&](float t) { SetOnMaterials(kDirtiness, _maxBabyDirtiness * t); });
  co_await Glide(_dirtinessFadeDuration, [&](float t) { SetOnMaterials(kFactor, 1 - t); });
  // Done while the factor is 0, so the old dirt isn't there when the next run sets the factor back
  // to 1.
  SetOnMaterials(kDirtiness, 0);
}

void RudaRizoPlayerController::SpawnVFX(const Ref<SceneObject>& effect) {
  Attach(effect);
  StartRoutine(LerpEmissionCRT());
}

Routine RudaRizoPlayerController::LerpEmissionCRT() {
  // This hands back Glide's routine and is none itself, so the lambda outlives the call. It may
  // hold the component's pointer, but no reference to a local.
  return Glide(
      _emissionLerpDuration, [this](float t) { SetEmission(Lerp(_emissionColor, Color::Black, t)); },
      GlideStart::NextFrame);
}

void RudaRizoPlayerController::Attach(const Ref<SceneObject>& effect) {
  // The copy hangs on the pivot, at its very place, and so moves with the baby.
  Copy(effect, _vfxPivot)->GetTransform().SetLocalPosition({});
}

void RudaRizoPlayerController::SetOnMaterials(Property property, float value) {
  for (const Ref<Material>& material : _babyMaterials) material->SetFloat(property, value);
}

void RudaRizoPlayerController::SetEmission(const Color& color) {
  for (const Ref<Material>& material : _babyMaterials) material->SetColor("_EmissionColor", color);
}

void RudaRizoPlayerController::OnDrawLines() {
  Lines::Color = Color::Green;
  // Doubled, because Box takes the whole size and OverlapBox half of it.
  Lines::Box(GetTransform().GetPosition() + _boxCenterOffset, _halfDimensions * 2);
}

// ------------------------------------------------------------------------------------------------------------- manager

DESCRIBE(RudaRizoPlayerManager,
         FIELDS(OnPlayerSpawned, OnPlayerStoodUp, OnChoiceMade, OnCleaner, OnDirtier, OnCorrectChoiceMade,
                OnWrongChoiceMade, _playerTemplate, _startPoint, _dragInputManager, _cameraFollow,
                _bottleAndPuddlePercentage),
         OPERATIONS(MovePlayer, SpawnVFX, SetGoodPicks, SetBadPicks, SetBottlesPickedUp, SetPuddlesPickedUp))

void RudaRizoPlayerManager::OnCreated() { BecomeInstance(Instance, this); }

void RudaRizoPlayerManager::OnFirstFrame() {
  _dragInputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::MovePlayer});
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnLevelEnded});
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnLevelEnded});
}

void RudaRizoPlayerManager::Setup() {
  const auto& level = ThisLevel::GetData<RudaRizoLevelDataSerializable>();
  _currentPlayerController =
      ThisLevel::Spawn<RudaRizoPlayerController>(_playerTemplate, _startPoint->GetPosition(), Quaternion::Identity);
  _currentPlayerController->Initialize(level.LevelWidth);
  // Passed on, so that listeners can bind to the manager once, though each level has a new baby.
  _currentPlayerController->OnPlayerStoodUp.AddListener({this, [this] { OnPlayerStoodUp.Invoke(); }});
  ThisLevel::Follow(_cameraFollow, &_currentPlayerController->GetTransform());
  // Has to be set before the counts below, as each of them sends out a quality that depends on it.
  _totalChoices = level.NumberOfChoices;
  OnPlayerSpawned.Invoke(&_currentPlayerController->GetObject());
  // All before the first is told: no view is to hear of what is left of the level before.
  _goodPicks = _badPicks = _bottlesPickedUp = _puddlesPickedUp = 0;
  // None of these zeros is more than the count, so no event for a pick is raised, but each sends
  // the starting quality of 0.5.
  SetGoodPicks(0);
  SetBadPicks(0);
  SetBottlesPickedUp(0);
  SetPuddlesPickedUp(0);
}

void RudaRizoPlayerManager::MovePlayer(const Vector3& delta) {
  // Pixels become a share of the screen's width: 270 of 1080 are 0.25. Without a baby the drag is
  // dropped.
  if (_currentPlayerController) _currentPlayerController->Move(delta.x / static_cast<float>(Screen::Width));
}

void RudaRizoPlayerManager::SpawnVFX(const Ref<SceneObject>& effect) {
  if (_currentPlayerController) _currentPlayerController->SpawnVFX(effect);
}

void RudaRizoPlayerManager::OnLevelEnded(int levelIndex) {
  if (_currentPlayerController) _currentPlayerController->Stop();
}

float RudaRizoPlayerManager::EvaluateChoices() const {
  // Twice the total keeps this part within half a point either way. Of 5 choices, 3 good and 1 bad
  // give 2 / 10, so 0.7 in all; 2 bottles and 1 puddle at 0.05 make it 0.75. A level without
  // choices adds 0 here instead of dividing by it. The sum isn't clamped.
  const float choices =
      _totalChoices > 0 ? static_cast<float>(_goodPicks - _badPicks) / static_cast<float>(_totalChoices * 2) : 0;
  return choices + 0.5f + _bottleAndPuddlePercentage * static_cast<float>(_bottlesPickedUp - _puddlesPickedUp);
}

void RudaRizoPlayerManager::SetCount(int& count, int value, const SceneEvent& onMore) {
  // Raised before the count changes, so its listeners still read the old one. OnChoiceMade comes
  // after and carries the new quality, even if the value is the same as before.
  if (value > count) onMore.Invoke();
  count = value;
  OnChoiceMade.Invoke(EvaluateChoices());
}

void RudaRizoPlayerManager::SetPuddlesPickedUp(int value) {
  // Compared first, because SetCount overwrites the count. The zero from Setup is never more, so a
  // new baby stays clean.
  const bool isDirtier = value > _puddlesPickedUp;
  SetCount(_puddlesPickedUp, value, OnDirtier);
  if (isDirtier && _currentPlayerController) _currentPlayerController->ChangeDirtiness();
}
