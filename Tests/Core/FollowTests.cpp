/*
 * Checks how a rig follows a target by position and rotation, and how the camera turns screen
 * points, drags and speed into world positions, movement and field of view. The follow tests build
 * their scene through one helper and then run frames; the camera test fixes the screen size first,
 * because its expected numbers depend on it.
 */
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"

using engine::Vector3;

namespace {

struct FollowTest : Game {
  const int Width = engine::Screen::Width, Height = engine::Screen::Height;
  // The screen size is shared by the whole program, so it is put back for whichever test runs
  // next.
  ~FollowTest() override {
    engine::Screen::Width = Width;
    engine::Screen::Height = Height;
  }
  // The rig serves as its own camera, while the separate Head takes the rotation. The given fields
  // are spliced into the component's braces.
  FollowTargetTransformController& Follow(const std::string& fields) {
    Open(
        "Rig: { at: [9, 9, 9], components: { FollowTargetTransformController: { CameraTransform: Rig, "
        "RotationFollowTransform: Head, " +
        fields + " } } }\nHead: {}\nPlayer: { at: [1, 2, 3] }");
    return *engine::FindInScenes<FollowTargetTransformController>();
  }
  engine::Transform& Player() { return engine::FindObject("Player")->GetTransform(); }
};

TEST_F(FollowTest, OnChosenAxesAndNeverBack) {
  using Type = FollowTargetTransformController::FollowType;
  FollowTargetTransformController& follow = Follow("IsInstant: true");
  follow.SetTarget(&Player());
  const std::pair<Type, Vector3> kTypes[] = {{Type::AllAxes, {1, 2, 3}}, {Type::YZ, {9, 2, 3}}, {Type::Z, {9, 9, 3}},
                                             {Type::Y, {9, 2, 9}},       {Type::X, {1, 9, 9}},  {Type::XZ, {1, 9, 3}},
                                             {Type::XY, {1, 2, 9}}};
  for (const auto& [type, place] : kTypes) {
    // Each case starts from 9 on every axis, so an axis that isn't followed shows up as a 9.
    follow.GetTransform().SetPosition({9, 9, 9});
    follow.FollowMode = type;
    Frames(1);
    EXPECT_EQ(follow.GetTransform().GetPosition(), place) << engine::ToText(type);
  }
  follow.FollowMode = Type::AllAxes;
  follow.CanMoveBackInZ = false;
  // The player goes to z 5 and then back to 4. The rig's x goes on to 4, but its z stays at 5.
  for (float z : {5.f, 4.f}) {
    Player().SetPosition({z, 0, z});
    Frames(1);
  }
  EXPECT_EQ(follow.GetTransform().GetPosition(), Vector3(4, 0, 5));
}

TEST_F(FollowTest, SmoothlyFromTheTargetToTheOffset) {
  FollowTargetTransformController& follow = Follow(
      "_target: Player, UsePositionOffset: true, PositionOffset: [0, 6, 0], UseRotationFollow: true, "
      "CorrectRotation: [0, 90, 0]");
  follow.Setup();
  // Setup jumps to the target itself, without the offset. The frames then close the gap: from y 2
  // towards 2 + 6 = 8, a sixth is 1, which gives 3.
  EXPECT_EQ(follow.GetTransform().GetPosition(), Vector3(1, 2, 3));
  Frames(1);
  EXPECT_NEAR(follow.GetTransform().GetPosition().y, 3, 1e-4f);  // a sixth of the way
  EXPECT_NEAR(follow.RotationFollowTransform->GetEuler().x, 60, 1e-3f);
  // Following is switched off so that the correction alone decides the rotation. It takes time,
  // hence the wait of over a second.
  follow.UseRotationFollow = false;
  follow.ApplyRotationCorrection();
  Seconds(1.1);
  EXPECT_NEAR(follow.RotationFollowTransform->GetEuler().y, 90, 1e-3f);
  EXPECT_NEAR(follow.RotationFollowTransform->GetEuler().x, 0, 1e-3f);
}

// A speed of 112.5 lies halfway between the limits: (112.5 - 100) / (125 - 100) = 0.5.
class Racer : public FovSpeedEntityMono {
 public:
  float Speed = 112.5f;
  float GetFovMinSpeed() override { return 100; }
  float GetFovMaxSpeed() override { return 125; }
  float GetFovCurrentSpeed() override { return Speed; }
  COMPONENT(Racer, FovSpeedEntityMono)
};
DESCRIBE(Racer, FIELDS(Speed))

TEST_F(FollowTest, TheCameraKnowsTheWorldUnderTheFinger) {
  engine::Screen::Width = 1080;
  engine::Screen::Height = 1920;
  Open(R"(
Eye: { at: [0, 10, -10], turn: [45, 0, 0], components: { Camera: { OrthographicSize: 10 } } }
Manager: { components: { CameraManager: {}, CameraDragPanController: { _cameraTransform: Eye, _cameraLimitsMin: [-50, 0, -50], _cameraLimitsMax: [0.1, 50, 50] } } }
Car: { components: { Racer: {}, CameraFovBySpeed: { FovSpeedEntity: Car } } }
)");
  const CameraManager& manager = *CameraManager::Instance;
  const Vector3 middle(540, 960, 0);
  // From (0, 10, -10), turned down by 45 degrees, the middle of the screen looks straight at the
  // origin.
  EXPECT_NEAR(manager.GetZ0WorldPosition(middle).Length(), 0, 1e-3f);
  // Half the height is 10, so half the width is 10 * 1080 / 1920 = 5.625.
  EXPECT_EQ(manager.GetHorizontalScreenBorders(), engine::Vector2(-5.625f, 5.625f));
  engine::Transform& eye = *manager.CameraTransform;
  CameraDragPanController& pan = *engine::FindInScenes<CameraDragPanController>();
  pan.Drag(middle, {540, 1000, 0});
  EXPECT_LT(eye.GetPosition().z, -10);  // the ground comes along
  EXPECT_NEAR(eye.GetPosition().x, 0, 1e-3f);
  pan.Drag(middle, {0, 960, 0});
  EXPECT_FLOAT_EQ(eye.GetPosition().x, 0.1f);  // and not past the limit

  CameraFovBySpeed& fov = *engine::FindInScenes<CameraFovBySpeed>();
  fov.Setup();
  Seconds(0.1);
  EXPECT_FLOAT_EQ(fov.TargetFov, 67.5f);
  Seconds(3);
  EXPECT_NEAR(manager.Camera->FieldOfView, 67.5f, 0.1f);
  engine::FindInScenes<Racer>()->Speed = 50;
  // A speed below the minimum is held at the lower end, 60, instead of carrying the line on
  // downwards.
  Seconds(0.1);
  EXPECT_EQ(fov.TargetFov, 60);
}

}  // namespace
