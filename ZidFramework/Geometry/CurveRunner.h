#pragma once

#include "Engine/Math/Color.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Geometry/BezierRoad.h"
#include "ZidFramework/Geometry/LevelPiece.h"

namespace engine {
class Rigidbody;
}

// A level on a curved road, written as text: a line for each lane across the road, and in it the cells along the road.
//
//   ___,Coin_Red,___,Wall_Blue        a piece's ID, "_" and a colour's ID; "___" stays empty
//   Gate_5,___,___,___
struct LevelDataSerializable_GenericCurve : LevelDataFromTextBaseSerializable {
  using LaneData = StringListData;

  std::string PregeneratorDataString;         // pieces and values by turns: "Gate,5,Coin,1"
  std::vector<LaneData> Data;                 // what the text says
  std::string SeparatorToken = ",";           // each of its characters separates cells
  engine::Ref<engine::SceneObject> Template;  // brings the level's own road; none: the scene's
  int PregeneratorLaneCount = 3;
  std::vector<std::string> AllLanesElementIDList;  // pieces that stand once, in the middle lane, with their value
  std::vector<std::string> PerLaneElementIDList;   // colours that the other pieces share out among the lanes
  std::string LaneElementSeparator = "_";
  std::string EmptyElement = "___";

  void ParseLevelData() override;
  // For designers: writes the level's text from PregeneratorDataString, all lanes equally long. The log shows it.
  void ParsePregenerator();
  RECORD(LevelDataSerializable_GenericCurve, LevelDataFromTextBaseSerializable)
};

class LevelDataSO_GenericCurve : public LevelDataFromTextBaseSO {
 public:
  LevelDataSerializable_GenericCurve LevelDataSerializable;

  void ParsePregenerator() { LevelDataSerializable.ParsePregenerator(); }
  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_GenericCurve, LevelDataFromTextBaseSO)
};

struct GenericCurveColorData {
  std::string ID;
  engine::Color Color = engine::Color::White;
  engine::Ref<engine::Material> Material;
  RECORD(GenericCurveColorData)
};

// Implemented by a level piece that takes the colour its cell names.
class ICurveColorDataSetupable {
 public:
  virtual void Setup(const GenericCurveColorData& colorData) = 0;

 protected:
  ~ICurveColorDataSetupable() = default;
};

// Implemented by a level piece that wants to know where it was placed: t along its lane, 0 to 1, and x across the road.
class ICurveDataSetupable {
 public:
  virtual void Setup(const std::string& id, float t, float x) = 0;

 protected:
  ~ICurveDataSetupable() = default;
};

// Builds a level from its text: the road, and along all of it, lane by lane, the pieces that the cells name.
class GenericCurveLevelController : public GameplayBehaviourBase {
 public:
  // The road. A level may bring its own, which takes its place as long as the level stands.
  engine::Ref<BezierSegment3DMeshGenerator> MeshGenerator;
  std::vector<GenericCurveColorData> ColorDataList;
  float SpawnWidth = 4;                    // from the first lane to the last
  bool UseColors = true;                   // else a cell is a piece's ID as a whole
  bool AlwaysGenerateMesh = true;          // off: only for a road that has none yet
  bool DebugLogInvalidCharacters = false;  // warn of cells that name no piece
  std::vector<std::string> IgnoredCharactersList{"_"};
  std::vector<GenericStraightRunnerLevelSerializableData> LevelPieceList;
  engine::Ref<engine::SceneObject> LevelInstance;              // of a level that brought its own road
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;  // the pieces

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

  const GenericCurveColorData* GetColorDataByID(const std::string& id) const;  // none if there is none
  engine::Vector3 GetPositionForwardNormalForT(float t, engine::Vector3& normal, engine::Vector3& forward) const;
  float GetTForDistance(float distance) const { return _tLengthList.GetT(distance); }

 protected:
  // Where on the road a piece stands that is so far along its lane, 0 to 1: evenly on the ground.
  virtual float GetTForShare(float share) const { return GetTForDistance(MeshGenerator->TotalLength * share); }

 private:
  void BuildRoad(const engine::Ref<engine::SceneObject>& level);
  void ShowSceneRoad(bool isShown);
  void PlaceCell(const std::string& cell, float share, float x);

  int _sampleCount = 100;  // of the road, to find distances
  RoadDistances _tLengthList;
  engine::Ref<BezierSegment3DMeshGenerator> _sceneRoad;  // while MeshGenerator is the level's own
  COMPONENT(GenericCurveLevelController, GameplayBehaviourBase)
};

// Carries a runner along the road at a steady speed, and straight on past its end until he stops.
class GenericCurveMovementController : public engine::Component {
 public:
  engine::SceneEvent OnStopped;
  engine::SceneEvent OnReachTrackEnd;             // after the run past the end
  SafeEvent<float> OnProgressChanged;             // t on the road
  SafeEvent<float> OnMovementSpeedFactorChanged;  // past the end, 1 down to 0

  void Setup(const engine::Ref<GenericCurveLevelController>& levelController);  // off he goes
  void MoveDeltaXLocal(float xDelta);
  void SetXCurrent(float x);
  void UpdateToDistance(float newDistance);
  void Stop();

  float GetUnitSpeed() const { return _unitSpeed; }
  void SetUnitSpeed(float speed) { _unitSpeed = speed; }
  float GetInitialUnitSpeed() const { return _initialUnitSpeed; }
  float GetXCurrent() const { return _xCurrent; }
  float GetDistanceCurrent() const { return _distanceCurrent; }
  void SetCanUpdate(bool canUpdate) { _canUpdate = canUpdate; }

  void OnFrame() override;

 private:
  void Run();
  void RunPastEnd();
  void PlaceOnRoad();
  void PlaceBody(const engine::Vector3& position, const engine::Vector3& forward);

  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::Transform> _myTransform;                            // goes where the body is
  engine::Ref<engine::Transform> _curveAlignedTransformCenteredPosition;  // on the middle of the road, along it
  engine::Ref<engine::Transform> _curveAlignedTransformRotation;          // only turned along it
  float _xDeltaFactor = 8;                                                // units sideways per unit of input
  engine::Vector2 _xLimits{-2.5f, 2.5f};
  float _initialUnitSpeed = 10;  // units per second, as are the next ones
  float _unitSpeed = 10;
  float _movementSpeedAfterFinishLine = 10;
  float _movementTimeAfterFinishLineConstant = 0;        // seconds at that speed
  float _movementTimeAfterFinishLineSlowdownToStop = 0;  // seconds from there to a stop
  float _tSpeedFactor = 1;
  int _sampleCount = 100;  // of the road, to find distances

  engine::Ref<GenericCurveLevelController> _levelController;
  RoadDistances _tLengthList;
  bool _canMove = false;
  bool _canUpdate = false;
  bool _isMovingForwardAfterFinishLine = false;
  float _xCurrent = 0;
  float _tCurrent = 0;
  float _distanceCurrent = 0;
  float _currentMovementTimeAfterFinishLine = 0;
  float _postFinishLineForward = 0;  // distance since
  COMPONENT(GenericCurveMovementController, engine::Component)
};
