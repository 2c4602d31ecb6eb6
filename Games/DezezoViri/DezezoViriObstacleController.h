#pragma once

#include <vector>

#include "Engine/Math/Random.h"
#include "Games/DezezoViri/DezezoViriLevelData.h"
#include "Games/DezezoViri/DezezoViriMainController.h"

// Lays the track: all of a written one at once, a drawn one ahead of the roll. Lengths are metres along the track.
class DezezoViriObstacleController : public GameplayBehaviourBaseUpdateable {
 public:
  using Templates = std::vector<engine::Ref<engine::SceneObject>>;

  engine::Ref<engine::Transform> FinishLineTransform;
  engine::Ref<engine::Transform> TrackEndTransform;  // the piece that closes it
  engine::Ref<DezezoViriMainController> MainController;

  engine::Vector3 CellOffset{0, 0, 1};  // the track's axis, for floors, coins and the finish line
  engine::Ref<engine::SceneObject> FloorTemplate;
  Templates FloorTemplateList;  // entry 0 is never used
  float FloorTemplateLength = 5;
  Templates ObstacleTemplateList;
  float ObstacleLength = 1;
  engine::Ref<engine::SceneObject> BouncerTemplate;
  float BouncerLength = 8;

  // Of drawn tracks.
  int TrackLengthInitial = 10;
  int TrackLengthIncreasePerLevel = 1;
  int TrackLengthMax = 20;
  float InitialObstacleDistance = 15;                   // plain floor at the start
  float InitialObstacleGenerationDistance = 50;         // so much is laid at once
  float MinimumObstacleGenerationDistanceForMore = 30;  // and later so far ahead of the roll
  float DistanceToGenerateContentBeforeTrackEnd = 10;   // plain floor at the end
  engine::Vector2Int MinMaxContentSpacing{1, 2};        // floor pieces between two contents, with both ends
  float BouncerVsObstacleChance = 0.5f;                 // 0 to 1, for a bouncer

  // Coins run up to an obstacle and away from it, and arch over it.
  engine::Ref<engine::SceneObject> CoinTemplate;
  engine::Vector2Int CoinAmountRangeBeforeObstacle{2, 4};  // without the upper end
  float CoinSpacingBeforeObstacle = 3;                     // from its middle
  float CoinSpacingBetweenCoins = 1;
  float CoinY = 1;
  float CoinObstacleCurveLength = 4.5f;
  engine::Curve CoinObstacleCurve = engine::Curve::EaseInOut();
  engine::Vector2 CoinObstacleYRange{1, 3};  // where the curve is 0, and 1
  int CoinObstacleCount = 6;

  int TrackLengthFinal = 0;
  float CurrentObstacleGenerationDistance = 0;  // where the next piece goes
  Templates GameplayObjectInstances;
  bool IsLastContentObstacle = true;  // also from one level to the next
  bool UseRandomGeneration = false;

  void CustomSetup();
  void GenerateFloor(float start, float length);
  void GenerateTemplate(const engine::Ref<engine::SceneObject>& original, float distance);
  void GenerateBouncer(float distance) { GenerateTemplate(BouncerTemplate, distance); }
  bool GenerateObstacle(float distance, int index);  // false, and a line in the log, if there is no such obstacle
  bool GenerateObstacle(float distance);
  void GenerateContent();
  void GenerateCoinsAboveObstacle(float distance);
  void GenerateCoinsAroundObstacle(float distance, bool isAfter);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  void OnMenuEntered(bool shouldSetupGameplayInMenu);
  void BuildWrittenTrack(LevelDataSerializable_DezezoViri& level);
  float GenerateChunk(const DezezoViriChunkData& chunk, float distance);  // gives its length
  void BeginDrawnTrack();
  bool ExtendDrawnTrack();  // false: that was its end
  bool IsAtTrackEnd() const { return CurrentObstacleGenerationDistance >= static_cast<float>(TrackLengthFinal); }
  void PlaceTrackEnd();
  void Place(const engine::Ref<engine::SceneObject>& original, const engine::Vector3& position);

  engine::RandomState _randomState;  // the track's own, so that a level's number always gives the same one
  COMPONENT(DezezoViriObstacleController, GameplayBehaviourBaseUpdateable)
};
