#pragma once

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Games/VodoruDadev/VodoruDadevConsole.h"
#include "ZidFramework/Geometry/CustomLineRenderer.h"

// A way to play: the finger comes down on one pool and is lifted over another.
class VodoruDadevDragAndDropInput : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<VodoruDadevLevelController> LevelController;

  void Setup() override;
  void CustomUpdate() override;

 private:
  void Pick(const engine::Ref<VodoruDadevWaterSegment>& pool);  // none drops the pick

  engine::Ref<VodoruDadevWaterSegment> _downWaterSegment;
  COMPONENT(VodoruDadevDragAndDropInput, GameplayBehaviourBaseUpdateable)
};

// Where the hose reaches one pool.
class VodoruDadevValve : public VodoruDadevConsoleButton {
 public:
  engine::Ref<engine::Transform> Anchor;  // where an end of the hose sits
  COMPONENT(VodoruDadevValve, VodoruDadevConsoleButton)
};

// A way to play: an end of a hose is tapped, and then a valve. Each time both ends sit on valves, water flows.
class VodoruDadevPipeConnectionInput : public GameplayBehaviourBaseUpdateable {
 public:
  static const engine::Property FILL_START_PROPERTY_ID, FILL_END_PROPERTY_ID;

  engine::Ref<VodoruDadevLevelController> LevelController;
  engine::Ref<engine::Transform> InputRopeEnd;  // takes water from its pool
  engine::Ref<engine::Transform> OutputRopeEnd;
  float FloatHeight = 0.1f;  // metres that a held end rises
  engine::Ref<engine::Material> RopeMaterial;
  engine::Ref<engine::Transform> OutputRopeStartPosition;
  engine::LayerMask RopeMask;
  engine::LayerMask PortMask = engine::LayerMask::All();
  std::vector<engine::Ref<VodoruDadevValve>> RopeAnchors;
  int TrackIndexOffset = 5;  // valves to a track
  engine::Ref<engine::Transform> HeldTransformEnd;
  int InputConnectedIndex = 0;  // -1: loose
  int OutputConnectedIndex = -1;
  engine::SceneEvent OnEndMoved;  // picked up or plugged in; for a sound

  void Setup() override;
  void CustomUpdate() override;
  void HandleConnectionChanged();

 private:
  void PickUp(const engine::Ref<engine::Transform>& end);
  void Attach(const engine::Ref<engine::Transform>& valve);
  void ClearFlow();

  engine::Tween _flow;
  COMPONENT(VodoruDadevPipeConnectionInput, GameplayBehaviourBaseUpdateable)
};

// Draws a hose that hangs between its two ends.
class VodoruDadevHose : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> Line;
  engine::Ref<engine::Transform> From;
  engine::Ref<engine::Transform> To;
  engine::Vector3 Sag{0, -0.2f, 0};  // of its middle, in its own space

  void OnLateFrame() override;
  COMPONENT(VodoruDadevHose, engine::Component)
};

// A line that fills along a path, for designers to drive.
class VodoruDadevFillBar : public engine::Component {
 public:
  engine::Ref<CustomLineRenderer> Renderer;

  void SetPoints(std::vector<engine::Vector3> points);
  float GetFill() const { return _fill; }
  void SetFill(float fill);

  void OnCreated() override { SetPoints(_points); }

 private:
  std::vector<engine::Vector3> _points;
  float _totalDistance = 0;
  std::vector<float> _distances;
  float _fill = 0;
  COMPONENT(VodoruDadevFillBar, engine::Component)
};
