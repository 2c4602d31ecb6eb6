/*
 * Moves the track's cubes on the beat and lets the player collect coins or lose. A cube registers
 * with the game manager while a Waypoint trigger overlaps it, and a beat that fits its modulo
 * restarts Move. Initialize supplies the kind, the rhythm and both end positions, so it has to
 * come before the first beat. It also spawns the cube's coin, which bobs by itself, plays its note
 * and pays one unit when taken. Hitting a raised wall or touching the death zone ends in GameOver.
 */
#include "Games/RiradaDov/RiradaDovTrack.h"

#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RiradaDovGenericObstacle, FIELDS(_moveDuration, _hurdleType))

void RiradaDovGenericObstacle::OnCreated() { _rigidbody = Find<Rigidbody>(); }

void RiradaDovGenericObstacle::OnTriggerEnter(Collider& other) {
  RiradaDovGameManager& game = *RiradaDovGameManager::Instance;
  // The check keeps an obstacle from being listed twice when a second Waypoint collider enters.
  if (other.GetObject().Tag == "Waypoint" && !game.ContainsHurdleListener(this, _hurdleType))
    game.AddHurdleListener(this, _hurdleType);
}

void RiradaDovGenericObstacle::OnTriggerExit(Collider& other) {
  if (other.GetObject().Tag == "Waypoint") RiradaDovGameManager::Instance->RemoveHurdleListener(this, _hurdleType);
}

DESCRIBE(RiradaDovTrackObstacle, FIELDS(_holeBackTimeMultiplier, _coinTemplate, _coinPosition, _playerCollisionDelta))

void RiradaDovTrackObstacle::OnCreated() {
  Super::OnCreated();
  // The kind read here is the template's own, because Initialize replaces _hurdleType later and
  // leaves _duration alone.
  _duration = _moveDuration * (_hurdleType == RiradaDovHurdle::Holes ? _holeBackTimeMultiplier : 1);
}

void RiradaDovTrackObstacle::Initialize(const RiradaDovLevelDataSerializable::SpawnInfo& info,
                                        const RiradaDovGameManager::MaterialSet& initialMaterials,
                                        const Ref<Material>& currencyMaterial) {
  _beatModulo = info.Modulo;
  _offset = info.Offset;
  _hurdleType = info.Type;
  _moveable = info.Moveable;
  _startPosition = GetTransform().GetPosition();
  // With an Amount of 2, a cube at height 0 has its goal at 2, or at -2 if it is a hole.
  _goalPosition = _startPosition + Vector3(0, info.Type == RiradaDovHurdle::Holes ? -info.Amount : info.Amount, 0);
  if (!_moveable) Destroy(_rigidbody);  // a collider that stands still costs less
  Wear(initialMaterials);
  if (!info.HasCoin()) return;
  _spawnedCoin = ThisLevel::Spawn(_coinTemplate, _coinPosition->GetPosition(), Quaternion::Identity);
  _spawnedCoin->Find<RiradaDovCollectableController>()->Initialize(info.CoinNoteIndex, currencyMaterial);
}

void RiradaDovTrackObstacle::Wear(const RiradaDovGameManager::MaterialSet& materials) {
  // An empty set leaves the present materials on.
  if (!materials.empty()) Find<MeshRenderer>()->Materials = materials;
}

void RiradaDovTrackObstacle::BeatHappened(int index) {
  // A modulo of 4 with an offset of 1 fits beats 3, 7 and 11. A modulo of 0 must be caught first,
  // since the remainder would divide by zero.
  if (_beatModulo <= 0 || (index + _offset) % _beatModulo != 0) return;
  // An unfinished glide is stopped first, or two routines would push the same rigidbody.
  StopRoutine(_move);
  _move = StartRoutine(Move());
}

Routine RiradaDovTrackObstacle::Move() {
  _isDangerous = _hurdleType == RiradaDovHurdle::Obstacles;
  // The Lerp runs from the goal back to the start, so the cube is at its goal at once and spends
  // the duration returning.
  co_await Glide(_duration, [this](float t) { _rigidbody->MovePosition(Lerp(_goalPosition, _startPosition, t)); });
  _isDangerous = false;
}

void RiradaDovTrackObstacle::OnCollisionBegin(const Collision& collision) {
  if (!_isDangerous || collision.Object->Tag != "Player") return;
  // With a delta of 0.5 and the player at z 10, only a wall at 10.5 or beyond ends the game.
  if (_startPosition.z >= collision.Object->GetTransform().GetPosition().z + _playerCollisionDelta)
    RiradaDovGameManager::Instance->GameOver();
}

void RiradaDovTrackObstacle::OnTriggerEnter(Collider& other) {
  // A cube that is not moveable has lost its rigidbody, so it must not register for beats that
  // would run Move.
  if (!_moveable) return;
  Super::OnTriggerEnter(other);
  if (other.GetObject().Tag == "Formation")
    Wear(RiradaDovGameManager::Instance->GetCubeMaterials(static_cast<int>(_hurdleType)));
}

void RiradaDovTrackObstacle::OnDestroyed() {
  // The coin is an object of its own, so the cube has to take it along.
  if (_spawnedCoin) Destroy(_spawnedCoin);
}

DESCRIBE(RiradaDovCollectableController, FIELDS(_yOscilationRange, _oscilationPeriod))

void RiradaDovCollectableController::OnCreated() {
  // One period covers the range four times: up, back, down and back. A range of 0.5 and a period
  // of 2 give a speed of 1.
  _oscilationSpeed = _oscilationPeriod > 0 ? _yOscilationRange * 4 / _oscilationPeriod : 0;
  if (const Ref<Mesh> mesh = RiradaDovGameManager::Instance->GetRandomCurrencyMesh()) Find<MeshFilter>()->Mesh = mesh;
}

void RiradaDovCollectableController::Initialize(int noteIndex, const Ref<Material>& material) {
  _startPosition = GetTransform().GetPosition();
  _coinHeight = _startPosition.y;
  _noteIndex = noteIndex;
  Find<MeshRenderer>()->SetSharedMaterial(material);
}

void RiradaDovCollectableController::OnLateFrame() {
  // With a step of 0, a coin at the edge of its range would reverse its direction on each frame.
  if (Time::Step > 0) SetCoinHeight(_coinHeight + _oscilationSpeed * Time::Step);
}

void RiradaDovCollectableController::SetCoinHeight(float height) {
  // With a start height of 1 and a range of 0.5, a height of 1.6 reverses the speed and is stored
  // as 1.5.
  if (std::abs(height - _startPosition.y) >= _yOscilationRange) _oscilationSpeed = -_oscilationSpeed;
  _coinHeight = Clamp(height, _startPosition.y - _yOscilationRange, _startPosition.y + _yOscilationRange);
  GetTransform().SetPosition({_startPosition.x, _coinHeight, _startPosition.z});
}

void RiradaDovCollectableController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "PlayerWaterGun") return;
  RiradaDovGameManager::Instance->PlayNote(_noteIndex);
  CurrencyController::Instance->SetCurrentCurrency(CurrencyController::Instance->GetCurrentCurrency() + 1);
  Destroy(&GetObject());
}

DESCRIBE(RiradaDovDeathZoneTrigger, FIELDS(_deathZoneDepth))

void RiradaDovDeathZoneTrigger::Setup() {
  const RiradaDovGameManager& game = *RiradaDovGameManager::Instance;
  GetTransform().SetLocalScale(Vector3(game.GetTrackWidth(), _deathZoneDepth, game.GetTrackLength()));
}

void RiradaDovDeathZoneTrigger::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") RiradaDovGameManager::Instance->GameOver();
}
