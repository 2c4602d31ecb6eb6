/*
 * Runs the stretch past the end of the track: the finish line with its particles, then a platform
 * of doors that slide from side to side. The stage copies its doors from a template once, in
 * OnCreated, and each Setup moves the whole row behind the current track and resets every door, so
 * OnCreated has to come first. After that a door is driven by beats, which step its opening one
 * slot, and by contacts with the player, which either win through the game manager or make the
 * door fade out. Unsetup undoes the fades.
 */
#include "Games/RiradaDov/RiradaDovFinish.h"

#include "Engine/Interface/Label.h"
#include "Engine/Math/Random.h"
#include "Engine/Particles/ParticleSystem.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"
#include "ZidFramework/Play/MultiplierRow.h"

using namespace engine;

DESCRIBE(RiradaDovFinishLineTrigger, FIELDS(_particleTransforms))

void RiradaDovFinishLineTrigger::Setup() {
  Fit(RiradaDovGameManager::Instance->GetTrackWidth(), RiradaDovGameManager::Instance->GetTrackLength());
}

void RiradaDovFinishLineTrigger::Fit(float width, float z) {
  GetTransform().SetLocalScale({width, 1, 1});
  GetTransform().SetPosition({0, GetTransform().GetPosition().y, z});
  // The texture repeats as often as the line is wide, so it isn't stretched on broad tracks.
  Find<MeshRenderer>()->GetMaterial()->SetTextureScale(Vector2(width, 1));
}

void RiradaDovFinishLineTrigger::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Player") return;
  for (const Ref<Transform>& holder : _particleTransforms) holder->Find<ParticleSystem>()->Play();
}

DESCRIBE(RiradaDovMultiplierDoorController, FIELDS(IsLast, _gateRigidbody, _leftBox, _rightBox, _renderers,
                                                   _fadeDuration, _gateWidth, _sideboxScaleTolerance, _multiplierText))

void RiradaDovMultiplierDoorController::SetMultiplierAmount(float amount) {
  _multiplierAmount = amount;
  // Rounding to whole tenths first lets the carry work: 1.96 becomes 20 tenths and reads "x2", 2.5
  // reads "x2.5" and 0.5 reads "x.5". An amount such as -0.04 rounds to no tenths and so gets no
  // minus sign.
  const long tenths = std::lround(std::abs(amount) * 10);
  std::string text = amount < 0 && tenths > 0 ? "x-" : "x";
  if (tenths >= 10) text += std::to_string(tenths / 10);
  if (tenths % 10 > 0) text += "." + std::to_string(tenths % 10);
  _multiplierText->Text = text;
}

// The right end is detected by the requested index, the left end by the current one. With three
// slots, a step from 2 to 3 turns back to 1, and a step left from 0 also lands on 1, so the
// opening never rests at an end for two beats.
void RiradaDovMultiplierDoorController::SetPositionIndex(int index) {
  const int count = static_cast<int>(_xPositions.size());
  if (_goingRight && index >= count) {
    _goingRight = false;
    index = count - 2;
  } else if (!_goingRight && _positionIndex <= 0) {
    _goingRight = true;
    index = 1;
  }
  // With a single slot both turns ask for an index outside the list, and this brings them back to
  // 0.
  _positionIndex = std::max(std::min(index, count - 1), 0);
}

void RiradaDovMultiplierDoorController::FitTo(float width) {
  _leftBox->SetLocalPosition({-width / 2, 0, 0});
  _rightBox->SetLocalPosition({width / 2, 0, 0});
  _xPositions.clear();
  // One slot for each metre the opening can shift, and at least one even if the gate is wider than
  // the track. A width of 5 with a gate of 1 gives five slots, at x from -2 to 2.
  const int count = std::max(static_cast<int>(width + 1 - _gateWidth), 1);
  for (int i = 0; i < count; ++i) _xPositions.push_back(i - (width - _gateWidth) / 2);
  _lastLevelWidth = width;
}

void RiradaDovMultiplierDoorController::Reset() {
  _playerPassed = false;
  const float width = RiradaDovGameManager::Instance->GetTrackWidth();
  if (width != _lastLevelWidth || _xPositions.empty()) FitTo(width);
  SetPositionIndex(Random::Range(0, static_cast<int>(_xPositions.size())));
  Slide();
  // Drawn last, because SetPositionIndex may itself change the direction.
  _goingRight = Random::Range(0, 2) == 0;
}

void RiradaDovMultiplierDoorController::BeatHappened(int index) {
  SetPositionIndex(_positionIndex + (_goingRight ? 1 : -1));
  Slide();
}

void RiradaDovMultiplierDoorController::Slide() {
  // A beat heard before the first Reset finds no slots to index.
  if (_xPositions.empty()) return;
  const Vector3 gate = _gateRigidbody->GetPosition();
  ThisLevel::Rerun(_move, this, Move({_xPositions[_positionIndex], gate.y, gate.z}));
}

// The position is taken by value so that it lives in the coroutine's frame; a reference would
// dangle once the caller's temporary is gone.
Routine RiradaDovMultiplierDoorController::Move(Vector3 position) {
  const Vector3 start = _gateRigidbody->GetPosition();
  const Vector2 from(_leftBox->GetLocalScale().x, _rightBox->GetLocalScale().x);
  // The two scales share out the slots not under the opening. For slot 1 of five and a tolerance
  // of 1 the left box goes to 1 and the right one to 3, which leaves the gap around slot 1.
  const Vector2 to = Vector2(_positionIndex, std::ssize(_xPositions) - _positionIndex - 1) * _sideboxScaleTolerance;
  co_await Glide(_moveDuration, [&](float t) {
    _leftBox->SetLocalScale({Lerp(from.x, to.x, t), 1, 1});
    _rightBox->SetLocalScale({Lerp(from.y, to.y, t), 1, 1});
    _gateRigidbody->MovePosition(Lerp(start, position, t));
  });
}

void RiradaDovMultiplierDoorController::OnCollisionBegin(const Collision& collision) {
  // Once the player is through, brushing against the same door must not end the level.
  if (collision.Object->Tag == "Player" && !_playerPassed) RiradaDovGameManager::Instance->GameWon();
}

void RiradaDovMultiplierDoorController::OnTriggerEnter(Collider& other) {
  Super::OnTriggerEnter(other);
  // The bridges on the door's parts forward their triggers here too, so the flag makes sure that
  // the door is passed only once.
  if (other.GetObject().Tag == "Player" && !_playerPassed) PassThroughTheDoor();
}

void RiradaDovMultiplierDoorController::PassThroughTheDoor() {
  if (IsLast) RiradaDovGameManager::Instance->GameWon();
  _playerPassed = true;
  ThisLevel::Run(this, Fade());
}

Routine RiradaDovMultiplierDoorController::Fade() {
  LogInfo("Started");
  // Set before the fade starts, so that Unsetup restores a door whose fade was cut short.
  _isTransparent = true;
  if (_renderers.empty()) co_return;
  const float alpha = _renderers[0]->GetMaterial()->GetColor().a;
  co_await Glide(_fadeDuration, [&](float t) { SetAlpha(alpha * (1 - t)); });
}

void RiradaDovMultiplierDoorController::ResetColor() {
  SetAlpha(1);
  _isTransparent = false;
}

void RiradaDovMultiplierDoorController::SetAlpha(float alpha) {
  // The label doesn't fade with the wall but switches off at half opacity.
  _multiplierText->SetEnabled(alpha > 0.5f);
  if (_renderers.empty()) return;
  const Ref<Material> own = _renderers[0]->GetMaterial();
  Color color = own->GetColor();
  color.a = alpha;
  own->SetColor(color);
  SetMaterial(own);
}

void RiradaDovMultiplierDoorController::SetMaterial(const Ref<Material>& material) {
  for (const Ref<MeshRenderer>& renderer : _renderers) renderer->SetSharedMaterial(material);
}

DESCRIBE(RiradaDovSubGatesBridge)

DESCRIBE(RiradaDovMultiplierStage,
         FIELDS(_wallTemplate, _numOfMulWalls, _distanceBetweenWalls, _multiplierPlatform, _startingDistance,
                _wallHeightPosition, _gateMaterials, _startingMultiplier, _multiplierIncrement))

void RiradaDovMultiplierStage::OnCreated() {
  // For a start of 10, a spacing of 4 and five doors the length is 35, while the last door stands
  // at 26. The width is only a placeholder until Setup.
  _multiplierPlatform->SetLocalScale({1, 1, _startingDistance + (_distanceBetweenWalls + 1) * _numOfMulWalls});
  LayMultiplierRow(
      _numOfMulWalls, _startingMultiplier, _multiplierIncrement, _gateMaterials,
      [this](int i, float multiplier, const Ref<Material>& material) {
        const auto door = Copy(_wallTemplate, &GetTransform())->Find<RiradaDovMultiplierDoorController>();
        // Local to the stage, so PlaceAt moves all the doors together.
        door->GetTransform().SetLocalPosition({0, _wallHeightPosition, _startingDistance + _distanceBetweenWalls * i});
        if (material) door->SetMaterial(material);
        door->SetMultiplierAmount(multiplier);
        door->IsLast = i == _numOfMulWalls - 1;
        _walls.push_back(door);
      });
}

void RiradaDovMultiplierStage::Setup() {
  const RiradaDovGameManager& game = *RiradaDovGameManager::Instance;
  PlaceAt(game.GetTrackLength() + 1);
  // Only the width follows the level; the length worked out in OnCreated is kept.
  _multiplierPlatform->SetLocalScale(Vector3(game.GetTrackWidth(), 1, _multiplierPlatform->GetLocalScale().z));
  for (const auto& door : _walls) door->Reset();
}

void RiradaDovMultiplierStage::Unsetup(bool isQuittingGameplay) {
  PlaceAt(0);
  for (const auto& door : _walls)
    if (door->IsTransparent()) door->ResetColor();
}
