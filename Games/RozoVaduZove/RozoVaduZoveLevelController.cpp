/*
 * Builds a course from the level's data and hands out its paths one by one. Setup lays slopes and
 * the jumps between them, lifts the whole, then adds the last jump, the pool's place and the land.
 * The list of paths alternates slope and jump in running order; NextPath walks along it, and
 * Unsetup empties it for the next build.
 */
#include "Games/RozoVaduZove/RozoVaduZoveLevelController.h"

#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RozoVaduZoveLevelController::LevelElementTemplateMapping, FIELDS(Type, Template))
DESCRIBE(RozoVaduZoveLevelController, FIELDS(TemplateMappings, RampTemplate, JumpTemplate, EndObject, PlayerSpawnPoint,
                                             EnvironmentFiller, InitialPlayerOffset, RampHeightOffset, PathWidth,
                                             GravitationalAcceleration, PlayerMaxSpeed, Environments))

void RozoVaduZoveLevelController::OnCreated() {
  // If a type is listed twice, the later template wins.
  for (const LevelElementTemplateMapping& pair : TemplateMappings) _templateMapping[pair.Type] = pair.Template;
}

void RozoVaduZoveLevelController::Setup() {
  GetTransform().SetPosition({});
  // Stays null when the level has no slope, which keeps the main controller from starting a state.
  _currentRamp = nullptr;
  const auto& slopes = ThisLevel::GetData<LevelDataSerializable_RozoVaduZove>().Slopes;
  if (slopes.empty()) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no slope");

  // Heights are measured from the origin, so a lowest point of -80 with an offset of 20 lifts the
  // course by 100 and leaves that point at 20.
  if (const float lowest = BuildSlopes(slopes); lowest < 0)
    GetTransform().SetPosition({0, RampHeightOffset - lowest, 0});
  // Must come after the lift, because this jump falls to the ground and its length depends on the
  // final height.
  const Vector3 landing = GenerateAirCurve(slopes.back().JumpElements, nullptr)->GetEndPoint();
  EndObject->GetTransform().SetPosition(landing);
  BuildLand(landing.z);
  _currentRamp = _levelPaths.front();
  PlayerSpawnPoint->SetPosition(_currentRamp->SamplePosition(InitialPlayerOffset));
}

float RozoVaduZoveLevelController::BuildSlopes(
    const std::vector<LevelDataSerializable_RozoVaduZove::SlopeDefinition>& slopes) {
  float lowest = 0;
  for (std::size_t i = 0; i < slopes.size(); ++i) {
    const Ref<RozoVaduZoveRampGenerator> ramp = ThisLevel::Spawn(RampTemplate, &GetTransform());
    ramp->Generate(slopes[i], _templateMapping, PathWidth);
    // The jump needs the slope's first tangent, so the slope is generated before it and then moved
    // to where the jump ends. The jump adds itself to the list, hence the slope is added only
    // afterwards.
    if (i > 0) ramp->SetTop(GenerateAirCurve(slopes[i - 1].JumpElements, ramp)->GetEndPoint());
    _levelPaths.push_back(ramp);
    lowest = std::min(lowest, ramp->GetMinY());
  }
  return lowest;
}

void RozoVaduZoveLevelController::BuildLand(float length) {
  // Setup goes on after this return, so the course still stands, just without a land.
  if (Environments.empty()) return LogError("There is no environment to draw from");
  const Ref<RozoVaduZoveEnvironment> land = ListUtilityZid::GetAtRandomIndex(Environments);
  EnvironmentFiller->Fill(length, *land);
  land->EnvironmentSetup.Apply();
}

Ref<RozoVaduZoveJumpCurve> RozoVaduZoveLevelController::GenerateAirCurve(
    const RozoVaduZoveLevelPathBase::Elements& elements, const Ref<RozoVaduZoveRampGenerator>& nextRamp) {
  const RozoVaduZoveLevelPathBase& from = *_levelPaths.back();
  const Ref<RozoVaduZoveJumpCurve> jump = ThisLevel::Spawn(JumpTemplate, &GetTransform());
  // Jumps are shaped for the fixed top speed along the path's last tangent, not for the player's
  // real speed.
  const Vector3 start = from.GetEndPoint(), velocity = from.SampleTangent(from.GetTotalLength()) * PlayerMaxSpeed;
  if (nextRamp) {
    const Vector3 way = nextRamp->SampleTangent(0);
    // The steepness to land with, as height per metre of z: a tangent of (0, -0.6, 0.8) gives
    // -0.75. A slope must not begin vertically, or z would be 0.
    jump->Generate(GravitationalAcceleration, velocity, start - GetTransform().GetPosition(), way.y / way.z);
  } else {
    jump->Generate(GravitationalAcceleration, velocity, start);
  }
  _levelPaths.push_back(jump);
  jump->PlaceElements(PathWidth, elements, _templateMapping);
  return jump;
}

bool RozoVaduZoveLevelController::NextPath() {
  auto next = std::ranges::find(_levelPaths, _currentRamp);
  // A current path that isn't in the list, such as null, leads to the first one.
  next = next == _levelPaths.end() ? _levelPaths.begin() : next + 1;
  if (next == _levelPaths.end()) return false;
  _currentRamp = *next;
  return true;
}

void RozoVaduZoveLevelController::Unsetup(bool isQuittingGameplay) {
  EnvironmentFiller->Clear();
  _levelPaths.clear();
}
