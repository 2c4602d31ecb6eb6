#pragma once

#include "Engine/Rendering/Renderer.h"
#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"

// A tap puts the plunger, tagged Player, on the drain; a finger that is held and goes up and down pumps it.
class RudezeVozuzudUnclogging : public RudezeVozuzudMissionBase {
 public:
  engine::Ref<engine::Transform> WaterPlane;
  engine::Ref<engine::MeshFilter> WaterMeshFilter;
  engine::Ref<engine::Transform> Tool, ToolRubber, Hole;
  float MovingDistance = 0;  // of a stroke: each frame adds the finger's pixels from its start through 40
  int NumOfMoving = 0;       // strokes
  engine::Ref<engine::SceneObject> WaterSplashing;
  float MeshWaveMultiplier = 0;  // the ripples' height now
  float MeshWaveScale = 0;
  float MeshWaveSpeed = 0;   // for each frame
  float LerpMultiplier = 0;  // 0 is UpBound, 1 DownBound; a stroke upwards raises it
  engine::Vector3 UpBound;   // the cup's width and height, and the plunger's height over the drain
  engine::Vector3 DownBound;

  bool IsUnclogging() const { return _isUncloghing; }
  void WaterWaveGenerator(float time);

  void OnEnabled() override;
  void OnFrame() override;

 private:
  float FollowStroke(const engine::Vector2& finger);  // pixels upwards since it began
  void Pump(float pixelsUp);
  engine::Routine EnableUncloging();
  engine::Routine EndUncloging();

  engine::Ref<engine::Mesh> _waterMesh;
  std::vector<engine::Vector3> _waterVertices;
  engine::Vector3 _toolStartPostion;
  engine::Quaternion _toolStartRotation;
  engine::Vector2 _lastMousePos;  // where the stroke began: at the press, or where the finger turned
  engine::Vector2 _farthestMousePos;
  bool _isToolTaken = false;
  bool _isUncloghing = false;
  bool _isLastUp = false;
  bool _doOnceCount = false;  // this stroke is yet to be counted
  float _distAmount = 0.5f;
  int _currentMovingNum = 0;
  COMPONENT(RudezeVozuzudUnclogging, RudezeVozuzudMissionBase)
};
