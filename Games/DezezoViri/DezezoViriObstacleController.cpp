/*
 * Lays a level's track out of floor pieces, obstacles, bouncers and coins. CustomSetup chooses the
 * way: a written track is laid whole from the level's chunks, while a drawn one gets a first
 * stretch that CustomUpdate lengthens as the roll advances. Both move
 * CurrentObstacleGenerationDistance forward to where the next piece goes; a drawn track is
 * complete when that reaches TrackLengthFinal. Drawing happens under an OwnChance, which keeps the
 * track's sequence of random numbers apart from the game's.
 */
#include "Games/DezezoViri/DezezoViriObstacleController.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// While it lives, chance is drawn from the given state and the game's own rests.
class OwnChance {
 public:
  explicit OwnChance(RandomState& own) : _own(own) { Random::SetState(own); }
  // Keeps how far the track's sequence has come, so that the next OwnChance carries on from there,
  // and then gives the game its own state back.
  ~OwnChance() {
    _own = Random::GetState();
    Random::SetState(_shared);
  }

 private:
  RandomState& _own;
  // This initializer runs before the constructor's body, so the game's state is saved before the
  // track's replaces it.
  const RandomState _shared = Random::GetState();
};

bool HasEntry(const DezezoViriObstacleController::Templates& list, int index, const char* listName) {
  if (HasIndex(list, index)) return true;
  LogError("Level ", ThisLevel::GetIndex() + 1, ": ", listName, " has no entry ", index);
  return false;
}

}  // namespace

DESCRIBE(DezezoViriObstacleController,
         FIELDS(FinishLineTransform, TrackEndTransform, MainController, CellOffset, FloorTemplate, FloorTemplateList,
                FloorTemplateLength, ObstacleTemplateList, ObstacleLength, BouncerTemplate, BouncerLength,
                TrackLengthInitial, TrackLengthIncreasePerLevel, TrackLengthMax, InitialObstacleDistance,
                InitialObstacleGenerationDistance, MinimumObstacleGenerationDistanceForMore,
                DistanceToGenerateContentBeforeTrackEnd, MinMaxContentSpacing, BouncerVsObstacleChance, CoinTemplate,
                CoinAmountRangeBeforeObstacle, CoinSpacingBeforeObstacle, CoinSpacingBetweenCoins, CoinY,
                CoinObstacleCurveLength, CoinObstacleCurve, CoinObstacleYRange, CoinObstacleCount))

void DezezoViriObstacleController::OnCreated() {
  GameplayManager::Instance->OnMenuEntered.AddListener({this, &Self::OnMenuEntered});
}

void DezezoViriObstacleController::OnMenuEntered(bool shouldSetupGameplayInMenu) {
  if (shouldSetupGameplayInMenu) CustomSetup();
}

void DezezoViriObstacleController::Setup() {
  Super::Setup();
  // The menu may have laid this track already, and a second pass would put every piece there
  // twice. An empty list means there is none yet, so it is laid after all.
  if (GameplayManager::Instance->DidCallSetupFromMenu() && !GameplayObjectInstances.empty()) return;
  LogInfo("Obstacle - call from Setup");
  CustomSetup();
}

void DezezoViriObstacleController::CustomSetup() {
  // GenerateFloor divides by this length and ExtendDrawnTrack advances by multiples of it, so zero
  // would leave its loops without progress.
  if (FloorTemplateLength <= 0) {
    LogError("FloorTemplateLength must be above 0, taking 1");
    FloorTemplateLength = 1;
  }
  auto& level = ThisLevel::GetData<LevelDataSerializable_DezezoViri>();
  UseRandomGeneration = level.UseRandom;
  if (UseRandomGeneration) {
    BeginDrawnTrack();
  } else {
    BuildWrittenTrack(level);
  }
  // Has to come after both branches, as each sets TrackLengthFinal in its own way: a drawn track
  // before laying, a written one after.
  FinishLineTransform->SetPosition(CellOffset * static_cast<float>(TrackLengthFinal));
}

void DezezoViriObstacleController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // The emptied list also tells the next Setup that a track has to be laid.
  GameplayObjectInstances.clear();
  CurrentObstacleGenerationDistance = 0;
  PlaceTrackEnd();
}

void DezezoViriObstacleController::PlaceTrackEnd() {
  TrackEndTransform->SetPosition({0, 0, CurrentObstacleGenerationDistance});
  TrackEndTransform->GetObject().SetActive(true);
}

// ------------------------------------------------------------------------------------------------------ written tracks

void DezezoViriObstacleController::BuildWrittenTrack(LevelDataSerializable_DezezoViri& level) {
  TrackLengthFinal = 0;
  CurrentObstacleGenerationDistance = 0;
  level.ConvertStringsToData();
  for (const DezezoViriChunkData& chunk : level.ChunkDataList)
    CurrentObstacleGenerationDistance += GenerateChunk(chunk, CurrentObstacleGenerationDistance);
  // The finish line uses this rounded length, the closing piece the exact one. Two floors of 5, an
  // obstacle of 1 and a bouncer of 8 give 19 for both.
  TrackLengthFinal = RoundToInt(CurrentObstacleGenerationDistance);
  PlaceTrackEnd();
}

// The caller adds the result to the distance. A missing entry gives 0, so the next chunk takes its
// place and no gap is left. A type that is neither obstacle nor bouncer counts as floor.
float DezezoViriObstacleController::GenerateChunk(const DezezoViriChunkData& chunk, float distance) {
  if (chunk.Type == DezezoViriLevelDataType::Obstacle)
    return GenerateObstacle(distance, chunk.Index) ? ObstacleLength : 0;
  if (chunk.Type == DezezoViriLevelDataType::Bouncer) {
    GenerateBouncer(distance);
    return BouncerLength;
  }
  // One piece's length makes GenerateFloor lay a single FloorTemplate, so index 0 means plain
  // floor and doesn't read the list.
  if (chunk.Index == 0) {
    GenerateFloor(distance, FloorTemplateLength);
  } else {
    if (!HasEntry(FloorTemplateList, chunk.Index, "FloorTemplateList")) return 0;
    GenerateTemplate(FloorTemplateList[chunk.Index], distance);
  }
  return FloorTemplateLength;
}

// -------------------------------------------------------------------------------------------------------- drawn tracks

void DezezoViriObstacleController::BeginDrawnTrack() {
  const OwnChance chance(_randomState);
  // Must follow the OwnChance above, or the seed would go into the game's state instead of the
  // track's.
  Random::Seed(ThisLevel::GetIndex());
  // With the default values, level index 4 gives 10 + 4 = 14, and from index 10 on it stays at 20.
  TrackLengthFinal = std::min(TrackLengthInitial + TrackLengthIncreasePerLevel * ThisLevel::GetIndex(), TrackLengthMax);
  GenerateFloor(0, InitialObstacleDistance);
  CurrentObstacleGenerationDistance = InitialObstacleDistance;
  GenerateContent();
  TrackEndTransform->GetObject().SetActive(false);
  while (CurrentObstacleGenerationDistance < InitialObstacleGenerationDistance && ExtendDrawnTrack()) continue;
  // CustomUpdate does nothing once the end is reached, so a track that is already complete here
  // has to get its closing piece now.
  if (!IsAtTrackEnd()) return;
  LogError("Generated full track in setup");
  PlaceTrackEnd();
}

void DezezoViriObstacleController::CustomUpdate() {
  if (!UseRandomGeneration || IsAtTrackEnd()) return;
  const OwnChance chance(_randomState);
  // With the default 30 and the roll at z 12, pieces are added until the track reaches beyond 42
  // or is complete.
  const float ahead =
      MainController->CharacterInstance->RollTransform->GetPosition().z + MinimumObstacleGenerationDistanceForMore;
  while (CurrentObstacleGenerationDistance <= ahead && ExtendDrawnTrack()) continue;
  // Happens once per track, since the check at the top returns from the next frame on.
  if (IsAtTrackEnd()) PlaceTrackEnd();
}

bool DezezoViriObstacleController::ExtendDrawnTrack() {
  // The upper end of an integer Range is left out, hence the + 1: {1, 2} gives one or two pieces,
  // 5 or 10 metres. At least one piece is laid, so each call moves the track forward.
  const int pieces = std::max(1, Random::Range(MinMaxContentSpacing.x, MinMaxContentSpacing.y + 1));
  const float length = FloorTemplateLength * static_cast<float>(pieces);
  GenerateFloor(CurrentObstacleGenerationDistance, length);
  CurrentObstacleGenerationDistance += length;
  // The floor isn't cut at the end: from 15 with a final length of 20, two pieces reach 25, and
  // the finish line still stands at 20.
  if (!IsAtTrackEnd()) GenerateContent();
  return !IsAtTrackEnd();
}

void DezezoViriObstacleController::GenerateContent() {
  float& next = CurrentObstacleGenerationDistance;
  if (next + DistanceToGenerateContentBeforeTrackEnd >= static_cast<float>(TrackLengthFinal)) return;
  // After an obstacle a bouncer is certain, so two obstacles don't follow each other. The draw
  // stands first so that it is spent either way; swapping the operands would change every later
  // draw of the track.
  const bool isBouncer = Random::Value() < BouncerVsObstacleChance || IsLastContentObstacle;
  IsLastContentObstacle = !isBouncer;
  if (isBouncer) {
    GenerateBouncer(next);
    // A negative length would move the track backwards over pieces already laid.
    next += std::max(BouncerLength, 0.f);
  } else if (GenerateObstacle(next)) {
    next += std::max(ObstacleLength, 0.f);
  }
}

// -------------------------------------------------------------------------------------------------------------- pieces

void DezezoViriObstacleController::Place(const Ref<SceneObject>& original, const Vector3& position) {
  // A missing template costs only its own piece; the callers still advance as if it were there.
  if (!original) return LogError("A template of the track is missing");
  GameplayObjectInstances.push_back(ThisLevel::Spawn(original, position, Quaternion::Identity));
}

void DezezoViriObstacleController::GenerateTemplate(const Ref<SceneObject>& original, float distance) {
  Place(original, {0, 0, distance});
}

void DezezoViriObstacleController::GenerateFloor(float start, float length) {
  // 15 metres of 5 make three pieces: the first and last are plain and the middle one is drawn
  // from entry 1 upwards. Other lengths are rounded to whole pieces.
  const int count = RoundToInt(length / FloorTemplateLength), kinds = static_cast<int>(FloorTemplateList.size());
  for (int i = 0; i < count; ++i) {
    const bool isPlain = i == 0 || i == count - 1 || kinds < 2;
    Place(isPlain ? FloorTemplate : FloorTemplateList[Random::Range(1, kinds)],
          CellOffset * (start + FloorTemplateLength * static_cast<float>(i)));
  }
}

bool DezezoViriObstacleController::GenerateObstacle(float distance) {
  return GenerateObstacle(distance, Random::Range(0, static_cast<int>(ObstacleTemplateList.size())));
}

bool DezezoViriObstacleController::GenerateObstacle(float distance, int index) {
  if (!HasEntry(ObstacleTemplateList, index, "ObstacleTemplateList")) return false;
  GenerateTemplate(ObstacleTemplateList[index], distance);
  // The obstacle is placed at its near end, but the coins are measured from its middle: at 40 with
  // length 1 that is 40.5.
  const float middle = distance + ObstacleLength * 0.5f;
  GenerateCoinsAboveObstacle(middle);
  GenerateCoinsAroundObstacle(middle, true);
  GenerateCoinsAroundObstacle(middle, false);
  return true;
}

void DezezoViriObstacleController::GenerateCoinsAboveObstacle(float distance) {
  for (int i = 0; i < CoinObstacleCount; ++i) {
    // Six coins get shares 0, 0.2 and so on to 1, which puts them from 2.25 metres before the
    // middle to 2.25 after it. A single coin would divide by zero without the max, and gets share
    // 0.
    const float share = static_cast<float>(i) / static_cast<float>(std::max(CoinObstacleCount - 1, 1));
    const float height = Lerp(CoinObstacleYRange.x, CoinObstacleYRange.y, CoinObstacleCurve.Evaluate(share));
    Place(CoinTemplate, CellOffset * (distance + (share - 0.5f) * CoinObstacleCurveLength) + Vector3::Up * height);
  }
}

void DezezoViriObstacleController::GenerateCoinsAroundObstacle(float distance, bool isAfter) {
  const float way = isAfter ? 1 : -1;
  Vector3 position = CellOffset * (distance + way * CoinSpacingBeforeObstacle) + Vector3::Up * CoinY;
  for (int left = Random::Range(CoinAmountRangeBeforeObstacle.x, CoinAmountRangeBeforeObstacle.y); left > 0; --left) {
    // Later coins lie still farther the same way, so the first one outside the track ends the row.
    if (position.z <= 0 || position.z >= static_cast<float>(TrackLengthFinal)) return;
    Place(CoinTemplate, position);
    position += CellOffset * (way * CoinSpacingBetweenCoins);
  }
}
