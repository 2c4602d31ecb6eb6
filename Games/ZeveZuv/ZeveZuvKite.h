#pragma once

#include <optional>

#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Core/InputManagers.h"

// Moves the kite before the rider as the finger says.
class ZeveZuvKiteController : public GameplayBehaviourBaseUpdateable {
 public:
  enum class MoveType {
    JoystickSpeed,         // the stick says how fast it moves
    JoystickInstant,       // the stick says where it is
    InstantPressedOffset,  // it is dragged
  };
  enum class PositioningType {
    Rectangle,
    CircleUpperArc,    // on the upper half of an ellipse
    ConstantDistance,  // from the rider, across the track
  };

  engine::Ref<GameplayBehaviourInputManagerJoystick> JoystickInput;
  MoveType MoveMode = MoveType::JoystickSpeed;
  float MoveSpeed = 4;                                // metres per second
  float ScreenWidthPercentageToFullDistance = 0.25f;  // a drag so long takes it from the middle to the edge
  PositioningType PositioningMode = PositioningType::Rectangle;
  engine::Vector2 OffsetRange{5, 3};  // metres to either side, and up and down
  float CircleUpperArcYScale = 0.5f;
  float InitialPlayerKiteXYDistance = 8;  // metres
  bool UseSwayRotation = false;
  float SwayRotationZPerDistance = 15;        // degrees per metre
  float SwayReturningRotationLerpFactor = 5;  // share of the way per second

  // Of each level's rider.
  engine::Ref<engine::Transform> PlayerTransform;
  engine::Ref<engine::Transform> KiteTransform;
  engine::Ref<engine::Transform> KiteVisualRootTransform;

  void Move(engine::Vector2 delta);  // of the stick: x is positive to the left

  void Setup() override;
  void CustomUpdate() override;
  void OnCreated() override;
  void OnFrame() override;

 private:
  struct Press {
    engine::Vector3 Kite;
    engine::Vector2 Pointer;
  };

  std::optional<engine::Vector3> FollowStick() const;  // none: the kite is left alone
  engine::Vector3 FollowDrag();
  void Place(const engine::Vector3& offset);

  engine::Vector2 _direction;
  std::optional<Press> _press;
  COMPONENT(ZeveZuvKiteController, GameplayBehaviourBaseUpdateable)
};

// Draws the kite's line between two points.
class ZeveZuvLineRendererController : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> LR;
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Transform> StartPoint;
  engine::Ref<engine::Transform> EndPoint;
  bool UseWorldSpaceTransformValues = false;  // off: the points count from MyTransform
  bool CanChangeLREnabled = true;             // the line is shown and hidden with this component

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override { UpdatePoints(); }

 private:
  void UpdatePoints();
  COMPONENT(ZeveZuvLineRendererController, engine::Component)
};
