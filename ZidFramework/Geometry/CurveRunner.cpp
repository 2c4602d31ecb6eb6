/*
 * Turns a level's text into objects along a road, then moves a body down that road and a little
 * past its end. The text becomes lanes of cells; the level controller picks and measures a road,
 * then gives each cell a share of the way and a sideways offset. The movement controller uses that
 * same road, so its Setup must follow the level's. It keeps its progress as a distance and looks
 * up t from it, which holds the speed even where the curve's own t is not.
 */
#include "ZidFramework/Geometry/CurveRunner.h"

#include <algorithm>

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

bool Holds(const std::vector<std::string>& list, const std::string& id) {
  return std::find(list.begin(), list.end(), id) != list.end();
}

}  // namespace

// ---------------------------------------------------------------------------------------------------- the level's text

DESCRIBE(LevelDataSerializable_GenericCurve,
         FIELDS(PregeneratorDataString, Data, SeparatorToken, Template, PregeneratorLaneCount, AllLanesElementIDList,
                PerLaneElementIDList, LaneElementSeparator, EmptyElement))

void LevelDataSerializable_GenericCurve::ParseLevelData() {
  Data = SplitLinesAndCells(LevelDataAreaString, SeparatorToken);
}

void LevelDataSerializable_GenericCurve::ParsePregenerator() {
  const std::vector<std::string> tokens = SplitText(PregeneratorDataString, SeparatorToken);
  const std::size_t laneCount = std::max(PregeneratorLaneCount, 0);
  // A fault in the input must not cost the designer the level's text.
  if (tokens.size() % 2 != 0) {
    LogError("PregeneratorDataString: \"", tokens.back(), "\" has no value; the level's text stays as it was.");
    return;
  }
  // Checked for all pairs before anything is written: such a pair gives each lane its own entry,
  // and a shorter list would be read past its end.
  for (std::size_t i = 0; i < tokens.size(); i += 2)
    if (!Holds(AllLanesElementIDList, tokens[i]) && PerLaneElementIDList.size() < laneCount) {
      LogError("PerLaneElementIDList is shorter than the ", PregeneratorLaneCount,
               " lanes; the level's text stays as it was.");
      return;
    }

  std::vector<std::string> lanes(laneCount);
  for (std::size_t i = 0; i < tokens.size(); i += 2) {
    const bool standsOnce = Holds(AllLanesElementIDList, tokens[i]);
    // One shuffle for the pair, outside the lane loop, so that the lanes of a column take
    // different positions of the list.
    if (!standsOnce) ListUtilityZid::Shuffle(PerLaneElementIDList);
    for (std::size_t lane = 0; lane < laneCount; ++lane) {
      if (i > 0) lanes[lane] += SeparatorToken;
      // An ID from AllLanesElementIDList stands once, in the middle lane, with the value from the
      // text: lane 1 of 3, or lane 2 of 4. The others get EmptyElement. For other IDs the value in
      // the text is not used.
      if (standsOnce && lane != laneCount / 2) {
        lanes[lane] += EmptyElement;
      } else {
        lanes[lane] += tokens[i] + LaneElementSeparator + (standsOnce ? tokens[i + 1] : PerLaneElementIDList[lane]);
      }
    }
  }
  LevelDataAreaString.clear();
  for (const std::string& lane : lanes) LevelDataAreaString += lane + "\n";
  LogInfo("The level's new text:\n", LevelDataAreaString);
  ParseLevelData();
}

DESCRIBE(LevelDataSO_GenericCurve, FIELDS(LevelDataSerializable), OPERATIONS(ParsePregenerator))
DESCRIBE(GenericCurveColorData, FIELDS(ID, Color, Material))

// ------------------------------------------------------------------------------------------------------------ building

DESCRIBE(GenericCurveLevelController,
         FIELDS(MeshGenerator, ColorDataList, SpawnWidth, UseColors, AlwaysGenerateMesh, DebugLogInvalidCharacters,
                IgnoredCharactersList, LevelPieceList, _sampleCount))

void GenericCurveLevelController::Setup() {
  auto* level = LevelManager::Instance->GetLevelData<LevelDataSerializable_GenericCurve>();
  if (!level) {
    LogError("The current level is not one of a curved road");
    return;
  }
  level->ConvertStringsToData();
  // The road must be built and measured before the first cell is placed, as PlaceCell asks it for
  // frames.
  BuildRoad(level->Template);

  // Evenly from 0 to 1; a lane alone runs along the middle, a cell alone stands at the start.
  const auto share = [](std::size_t index, std::size_t count, float alone) {
    return count > 1 ? index / (count - 1.f) : alone;
  };
  const std::size_t laneCount = level->Data.size();
  for (std::size_t lane = 0; lane < laneCount; ++lane) {
    const std::vector<std::string>& cells = level->Data[lane].IDList;
    // Three lanes at SpawnWidth 4 have shares 0, 0.5 and 1, so x is -2, 0 and 2; positive x is to
    // the right of travel.
    const float x = (share(lane, laneCount, 0.5f) - 0.5f) * SpawnWidth;
    // Each lane spreads its own cells over the whole road, so lanes with unequal counts do not
    // line up in rows.
    for (std::size_t i = 0; i < cells.size(); ++i) PlaceCell(cells[i], share(i, cells.size(), 0), x);
  }
}

void GenericCurveLevelController::BuildRoad(const Ref<SceneObject>& level) {
  if (level) {
    LevelInstance = Copy(level);
    if (const auto road = LevelInstance->FindInChildren<BezierSegment3DMeshGenerator>()) {
      // Hidden before the exchange, because ShowSceneRoad acts on whatever MeshGenerator holds.
      // The scene's road is kept for Unsetup.
      ShowSceneRoad(false);
      _sceneRoad = std::exchange(MeshGenerator, road);
    }
  }
  // Comes before the measuring below, which scales its distances to the TotalLength that
  // GenerateMesh sets. A road that keeps its mesh keeps its stored lengths too.
  if (AlwaysGenerateMesh || !MeshGenerator->HasGeneratedMesh) MeshGenerator->GenerateMesh();
  _tLengthList.Measure(*MeshGenerator, _sampleCount);
}

void GenericCurveLevelController::ShowSceneRoad(bool isShown) {
  // Not where this builder would go with it.
  if (MeshGenerator && !GetTransform().IsChildOf(MeshGenerator->GetTransform()))
    MeshGenerator->GetObject().SetActive(isShown);
}

void GenericCurveLevelController::PlaceCell(const std::string& cell, float share, float x) {
  // Without colours the whole cell is the ID, underscores included. With them, "cube_red_2" has
  // the ID "cube" and the colour "red".
  const std::size_t mark = UseColors ? cell.find('_') : std::string::npos;
  const std::string id = cell.substr(0, mark);
  const auto* piece = FindByID(LevelPieceList, id);
  if (!piece) {
    if (DebugLogInvalidCharacters && !Holds(IgnoredCharactersList, id))
      Log(LogLevel::Warning, Join("Invalid ID \"", id, "\""), LevelManager::Instance->LevelDataSOSource.Get());
    return;
  }
  // A known ID without a template leaves its place empty and logs nothing.
  if (!piece->Template) return;

  const RoadFrame frame = MeshGenerator->GetFrame(GetTForShare(share));
  const Ref<SceneObject> instance = Copy(piece->Template, frame.Position + frame.GetSide().Normalized() * x,
                                         Quaternion::LookRotation(frame.Forward, frame.Normal));
  InstanceList.push_back(instance);
  if (const auto colored = instance->Find<ICurveColorDataSetupable>()) {
    // Where no second underscore follows, the count comes out huge and substr stops at the end of
    // the text.
    const std::string colorID =
        mark == std::string::npos ? "" : cell.substr(mark + 1, cell.find('_', mark + 1) - mark - 1);
    if (const GenericCurveColorData* color = GetColorDataByID(colorID)) {
      colored->Setup(*color);
    } else {
      LogError("The cell \"", cell, "\" names no colour that there is");
    }
  }
  if (const auto placed = instance->Find<ICurveDataSetupable>()) placed->Setup(piece->ID, share, x);
}

void GenericCurveLevelController::Unsetup(bool isQuittingGameplay) {
  Destroy(LevelInstance);
  if (_sceneRoad) {
    // The exchange comes first so that ShowSceneRoad acts on the scene's road again. It also
    // clears _sceneRoad, which leaves a second call nothing to swap.
    MeshGenerator = std::exchange(_sceneRoad, nullptr);
    ShowSceneRoad(true);
  }
  ListUtilityZid::DestroyObjects(InstanceList);
}

const GenericCurveColorData* GenericCurveLevelController::GetColorDataByID(const std::string& id) const {
  return FindByID(ColorDataList, id);
}

Vector3 GenericCurveLevelController::GetPositionForwardNormalForT(float t, Vector3& normal, Vector3& forward) const {
  return MeshGenerator->GetPositionForwardNormalForT(t, normal, forward);
}

// ------------------------------------------------------------------------------------------------------------- running

DESCRIBE(GenericCurveMovementController,
         FIELDS(_myRigidbody, _myTransform, _curveAlignedTransformCenteredPosition, _curveAlignedTransformRotation,
                _xDeltaFactor, _xLimits, _initialUnitSpeed, _movementSpeedAfterFinishLine,
                _movementTimeAfterFinishLineConstant, _movementTimeAfterFinishLineSlowdownToStop, _tSpeedFactor,
                _sampleCount, OnStopped, OnReachTrackEnd),
         OPERATIONS(Setup, MoveDeltaXLocal, SetXCurrent, UpdateToDistance, Stop, SetUnitSpeed, SetCanUpdate))

void GenericCurveMovementController::Setup(const Ref<GenericCurveLevelController>& levelController) {
  _levelController = levelController;
  _xCurrent = _tCurrent = _distanceCurrent = 0;
  _unitSpeed = _initialUnitSpeed;
  OnProgressChanged.Invoke(0);
  PlaceOnRoad();
  _tLengthList.Measure(*_levelController->MeshGenerator, _sampleCount);
  _isMovingForwardAfterFinishLine = false;
  _canUpdate = true;
  _canMove = true;
}

void GenericCurveMovementController::MoveDeltaXLocal(float xDelta) {
  _canMove = true;
  SetXCurrent(_xCurrent + _xDeltaFactor * xDelta);
}

// Only stores the offset; the body moves sideways at its next placement.
void GenericCurveMovementController::SetXCurrent(float x) { _xCurrent = Clamp(x, _xLimits.x, _xLimits.y); }

void GenericCurveMovementController::UpdateToDistance(float newDistance) {
  // The clamped value is what is kept, so the last step lands exactly on TotalLength, for which
  // GetT returns 1.
  _distanceCurrent = Clamp(newDistance, 0, _levelController->MeshGenerator->TotalLength);
  _tCurrent = _tLengthList.GetT(_distanceCurrent);
  PlaceOnRoad();
}

void GenericCurveMovementController::Stop() {
  _canMove = false;
  _canUpdate = false;
  OnStopped.Invoke();
}

void GenericCurveMovementController::OnFrame() {
  if (!_canUpdate) return;
  if (_isMovingForwardAfterFinishLine) {
    RunPastEnd();
  } else if (_canMove) {
    Run();
  }
}

void GenericCurveMovementController::Run() {
  UpdateToDistance(_distanceCurrent + Time::Step * _tSpeedFactor * _unitSpeed);
  OnProgressChanged.Invoke(_tCurrent);
  if (_tCurrent < 1) return;
  _isMovingForwardAfterFinishLine = true;
  _currentMovementTimeAfterFinishLine = 0;
  _postFinishLineForward = 0;
}

void GenericCurveMovementController::RunPastEnd() {
  const float slowdown = _currentMovementTimeAfterFinishLine - _movementTimeAfterFinishLineConstant;
  // Tested first, so a slowdown time of 0 never reaches the division below. The value is negative
  // while the constant time lasts.
  if (slowdown >= _movementTimeAfterFinishLineSlowdownToStop) {
    OnMovementSpeedFactorChanged.Invoke(0);
    // Cleared before the event, so a listener that calls Setup again keeps its fresh start.
    _canUpdate = false;
    OnReachTrackEnd.Invoke();
    return;
  }
  float speed = _movementSpeedAfterFinishLine;
  if (slowdown >= 0) {
    // With a speed of 6 and 2 seconds to stop, 1 second into the slowdown leaves 1 - 1 / 2 of it,
    // so 3.
    speed *= 1 - slowdown / _movementTimeAfterFinishLineSlowdownToStop;
    OnMovementSpeedFactorChanged.Invoke(Clamp01(speed / _unitSpeed));
  }
  _postFinishLineForward += speed * Time::Step;
  // Past the end there is no curve, so the body goes straight on from the last frame by the
  // distance gathered in _postFinishLineForward.
  const RoadFrame end = _levelController->MeshGenerator->GetFrame(1);
  PlaceBody(end.Position + end.GetSide() * _xCurrent + end.Forward * _postFinishLineForward, end.Forward);
  _currentMovementTimeAfterFinishLine += Time::Step;
}

void GenericCurveMovementController::PlaceOnRoad() {
  const RoadFrame frame = _levelController->MeshGenerator->GetFrame(_tCurrent);
  // Stays on the middle line, while the body below is shifted by _xCurrent.
  _curveAlignedTransformCenteredPosition->SetPosition(frame.Position);
  PlaceBody(frame.Position + frame.GetSide().Normalized() * _xCurrent, frame.Forward);
}

void GenericCurveMovementController::PlaceBody(const Vector3& position, const Vector3& forward) {
  _myRigidbody->SetPosition(position);
  _myTransform->SetPosition(position);
  _curveAlignedTransformCenteredPosition->SetForward(forward);
  _curveAlignedTransformRotation->SetForward(forward);
}
