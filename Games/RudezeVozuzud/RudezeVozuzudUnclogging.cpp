/*
 * Turns the up and down strokes of a held finger into plunger pumps and ends the chore after
 * enough of them. OnFrame starts EnableUncloging when the plunger is pressed; once that routine
 * sets _isUncloghing, a held finger's position goes through FollowStroke into Pump. Pump counts
 * strokes and starts EndUncloging, which hands over to the core. MeshWaveMultiplier links pumping
 * and water: Pump raises it, and OnFrame draws the ripples and lets them fade.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudUnclogging.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Scene/Time.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(RudezeVozuzudUnclogging,
         FIELDS(WaterPlane, WaterMeshFilter, Tool, ToolRubber, Hole, MovingDistance, NumOfMoving, WaterSplashing,
                MeshWaveMultiplier, MeshWaveScale, MeshWaveSpeed, LerpMultiplier, UpBound, DownBound))

void RudezeVozuzudUnclogging::OnEnabled() {
  _toolStartPostion = Tool->GetPosition();
  _toolStartRotation = Tool->GetRotation();
  _enableInteraction = true;
  _waterMesh = WaterMeshFilter->GetOwnMesh();
  _waterVertices = _waterMesh->GetVertices();
}

void RudezeVozuzudUnclogging::OnFrame() {
  if (TakesInput()) {
    if (!_isToolTaken && HasTag(GetPressed(), "Player")) StartRoutine(EnableUncloging());
    if (PrimaryPointer::IsPressed()) _lastMousePos = _farthestMousePos = PrimaryPointer::GetPosition();
    if (_isUncloghing && PrimaryPointer::IsHeld()) Pump(FollowStroke(PrimaryPointer::GetPosition()));
  }
  // Without ripples the mesh is left alone, and while time stands still they don't fade. Steady
  // pumping adds 0.01 a frame against a loss of 1%, so the height settles near 0.99.
  if (MeshWaveMultiplier <= 0 || Time::Step == 0) return;
  WaterWaveGenerator(MeshWaveSpeed * static_cast<float>(Time::Frame));
  MeshWaveMultiplier *= 0.99f;
}

float RudezeVozuzudUnclogging::FollowStroke(const Vector2& finger) {
  // From a start at y 100 and a farthest point at 200, a finger at 190 is tremble and still gives
  // 90. At 170 the finger has turned: 200 becomes the new start and the result is -30.
  constexpr float kTurn = 20;  // pixels back that are no tremble
  const float way = _farthestMousePos.y - _lastMousePos.y, back = _farthestMousePos.y - finger.y;
  if (way * back <= 0) {
    _farthestMousePos = finger;
  } else if (std::abs(back) > kTurn) {
    _lastMousePos = std::exchange(_farthestMousePos, finger);
  }
  return finger.y - _lastMousePos.y;
}

void RudezeVozuzudUnclogging::Pump(float pixelsUp) {
  if (pixelsUp == 0) return;
  const bool isUp = pixelsUp > 0;
  MeshWaveMultiplier += 0.01f;
  // A change of direction opens a new stroke, which may be counted once.
  if (std::exchange(_isLastUp, isUp) != isUp) {
    _distAmount = 0;
    _doOnceCount = true;
  }
  if (isUp ? LerpMultiplier < 1 : LerpMultiplier > 0) LerpMultiplier += pixelsUp / 4000;
  _distAmount += std::abs(pixelsUp) / 40;
  const Vector3 pose = Lerp(UpBound, DownBound, LerpMultiplier), place = Tool->GetPosition();
  Tool->SetPosition({place.x, pose.z, place.z});
  ToolRubber->SetLocalScale({pose.x, pose.y, pose.x});
  // The flag is only taken once the distance is reached, so shorter movement leaves the stroke
  // still to be counted.
  if (_distAmount >= MovingDistance && std::exchange(_doOnceCount, false)) {
    OnStepDone.Invoke();
    if (++_currentMovingNum >= NumOfMoving) StartRoutine(EndUncloging());
  }
}

Routine RudezeVozuzudUnclogging::EnableUncloging() {
  _isToolTaken = true;
  Fly(Tool, Hole->GetPosition(), 1, Hole->GetRotation(), 1);
  co_await Seconds(0.6f);
  MeshWaveMultiplier = 0.6f;
  WaterSplashing->SetActive(true);
  co_await Seconds(0.4f);
  // The waits add up to the flight's duration of 1, so the bounds are raised by the height at
  // which the plunger has come to rest.
  UpBound.z += Tool->GetPosition().y;
  DownBound.z += Tool->GetPosition().y;
  _isUncloghing = true;
}

Routine RudezeVozuzudUnclogging::EndUncloging() {
  _isUncloghing = _enableInteraction = false;
  Fly(Tool, _toolStartPostion, 1, _toolStartRotation, 1);
  MoveTo(WaterPlane, Axis::Y, WaterPlane->GetPosition().y - 0.15f, 4);
  WaterSplashing->SetActive(false);
  co_await Seconds(4);
  RudezeVozuzudCore::Instance->NextInteraction();
}

void RudezeVozuzudUnclogging::WaterWaveGenerator(float time) {
  // Heights come from x and z alone and replace the old y, so frames don't add up.
  for (Vector3& at : _waterVertices)
    at.y = (PerlinNoise(at.x * MeshWaveScale + time, at.z * MeshWaveScale + time) - 0.5f) * MeshWaveMultiplier;
  _waterMesh->SetVertices(_waterVertices);
  _waterMesh->RecalculateNormals();
}
