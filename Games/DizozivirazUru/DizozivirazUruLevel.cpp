/*
 * Builds the blocks of a lane and reacts to what runs into them. A block is placed first, then
 * either stretched whole as water or given tiles and fitted colliders along its direction.
 * Afterwards its trigger hands its terrain data to each racer that enters, and the finish line and
 * the breakable wall answer to triggers in the same way.
 */
#include "Games/DizozivirazUru/DizozivirazUruLevel.h"

#include <algorithm>

#include "Games/DizozivirazUru/DizozivirazUruGameManager.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

Ref<DizozivirazUruSpawnedEntityController> RacerOf(const Collider& collider) {
  // Computer racers need the tag too, or blocks and finish line would not notice them.
  return collider.GetObject().Tag == "Player" ? OwnerOf<DizozivirazUruSpawnedEntityController>(collider) : nullptr;
}

}  // namespace

DESCRIBE(DizozivirazUruLevelDataSerializable::LevelBlockInfo, FIELDS(Type, IsAICorrect, Length))
DESCRIBE(DizozivirazUruLevelDataSerializable, FIELDS(SelectedTypes, LevelBlocks))
DESCRIBE(DizozivirazUruLevelDataSO, FIELDS(Data))

DESCRIBE(DizozivirazUruObstacleController::ObstacleInfo, FIELDS(ObstacleType, SpeedTable, Direction, EnableGravity))

DizozivirazUruObstacleController::SpeedTypes DizozivirazUruObstacleController::ObstacleInfo::GetMaxSpeed() const {
  // The maximum of an empty range is undefined, hence the test. The order of the enumerators
  // decides which speed is highest.
  return SpeedTable.empty() ? SpeedTypes::NO_SPEED : std::ranges::max(SpeedTable);
}

DESCRIBE(DizozivirazUruObstacleController,
         FIELDS(_info, _doesEnemyReport, _middleTileTemplate, _middleTileObstacleTemplate, _middleTileTemplateEmpty,
                _useMiddleTileTemplateModCount, _middleTileTemplateModCount, _endTile, _collider,
                _triggerLengthPercentage, _isWaterBlock))

void DizozivirazUruObstacleController::InitializeTile(int length, const Vector3& startPosition,
                                                      const Ref<Camera>& reflectionCamera,
                                                      const Ref<Camera>& refractionCamera, bool isPreviousCliff) {
  // This must come first, as LayWater reads the block's position to place its tiles.
  GetTransform().SetPosition(startPosition);
  if (_isWaterBlock) return LayWater(length, isPreviousCliff ? 1 : 0);
  if (_middleTileTemplate) LayTiles(length);
  FitColliders(static_cast<float>(length), isPreviousCliff ? 1 : _triggerLengthPercentage);
}

Ref<SceneObject> DizozivirazUruObstacleController::GetMiddleTile(int index) const {
  // With a count of 3, tiles 0, 3 and 6 are middle tiles and the rest empty. The lower limit of 1
  // prevents a division by zero.
  const bool isEmpty = _useMiddleTileTemplateModCount && index % std::max(_middleTileTemplateModCount, 1) != 0;
  return isEmpty ? _middleTileTemplateEmpty : _middleTileTemplate;
}

void DizozivirazUruObstacleController::LayWater(int length, int firstTile) {
  Transform& block = GetTransform();
  block.SetLocalScale({block.GetLocalScale().x, block.GetLocalScale().y, static_cast<float>(length)});
  for (int i = firstTile; i < length; ++i) {
    const Ref<SceneObject> original = GetMiddleTile(i);
    if (!original) continue;
    // Places are worked out in the world because the block is already stretched: at length 4, a
    // local step of 1 would be 4 metres.
    const Vector3 place = block.GetPosition() + _info.Direction * static_cast<float>(i);
    Copy(original, place, original->GetTransform().GetRotation())->GetTransform().SetParent(&block);
  }
}

void DizozivirazUruObstacleController::LayTiles(int length) {
  // Place 0 and the end tile's place are left out. Length 6 gives 4 tiles at 1 to 4, the obstacle
  // at 3 and the end tile at 5. An obstacle needs a length of at least 4.
  const int count = std::max(length - 2, 0), halfWay = (count + 1) / 2;
  for (int i = 0; i < count; ++i) {
    const Ref<SceneObject> original =
        i == halfWay && _middleTileObstacleTemplate ? _middleTileObstacleTemplate : GetMiddleTile(i);
    if (original)
      Copy(original, &GetTransform())->GetTransform().SetLocalPosition(_info.Direction * static_cast<float>(i + 1));
  }
  if (_endTile) _endTile->SetLocalPosition(_info.Direction * static_cast<float>(count + 1));
}

void DizozivirazUruObstacleController::FitColliders(float length, float triggerShare) {
  const Vector3 way = _info.Direction, middle = way * (length / 2);
  const Vector3 surface = way.z > 0 ? Vector3::Up : -Vector3::Forward;
  // The cube's centre lies half a metre behind the surface, so its face is where the racer runs or
  // climbs. Forward with length 4 gives centre (0, -0.5, 2) and depth 4; a cliff of 3 gives (0,
  // 1.5, 0.5) and height 3.
  _collider->SetLocalPosition(middle - surface * 0.5f);
  _collider->SetLocalScale(Vector3(_collider->GetLocalScale().x, 1, 1) + way * (length - 1));
  _correspondingTrigger->Center = middle;
  // Only the size along the way is replaced; the other two keep theirs. Being centred, a share of
  // 0.5 on length 4 covers 1 to 3.
  _correspondingTrigger->Size += Scale(way, way * (triggerShare * length) - _correspondingTrigger->Size);
}

void DizozivirazUruObstacleController::OnTriggerEnter(Collider& other) {
  if (const auto racer = RacerOf(other)) racer->ChangeCurrentObstacle(_info, _doesEnemyReport);
}

void DizozivirazUruObstacleController::OnTriggerExit(Collider& other) {
  // Once left, a block cannot be entered again, so it cannot overwrite the terrain of the next
  // one.
  if (RacerOf(other)) _correspondingTrigger->SetEnabled(false);
}

DESCRIBE(DizozivirazUruWinTrigger)

void DizozivirazUruWinTrigger::OnTriggerEnter(Collider& other) {
  if (const auto racer = RacerOf(other)) DizozivirazUruGameManager::Instance->GoalReached(racer);
}

DESCRIBE(DizozivirazUruWallController, FIELDS(_rigidbodies, _destructionSound))

void DizozivirazUruWallController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Player") return;
  for (const Ref<Rigidbody>& piece : _rigidbodies)
    if (piece) piece->IsKinematic = false;
  _destructionSound.Play();
}
