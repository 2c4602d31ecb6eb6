/*
 * Builds a ride and ties its parts together. Setup spawns the level, takes its first child as the
 * start, spawns the player there, and links it by its events to the follower and the falling
 * effect. From then on the joystick's events steer the player, and a crash moves the follower over
 * to the ragdoll. PlayerInstance stays null when the level can't be set up, so code that reads it
 * has to test it first.
 */
#include "Games/ZoroDido/ZoroDidoMainController.h"

#include "ZidFramework/Components/Spawners.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;

DESCRIBE(ZoroDidoMainController::CameraData, FIELDS(Position, RotationEuler))
DESCRIBE(ZoroDidoMainController,
         FIELDS(PlayerTemplate, FollowTargetController, FallingEffectParticles, Joystick, UseInvertedCamera,
                CameraRotationTransform, CameraPositionTransform, NormalCameraData, InvertedCameraData, InvertX,
                InvertY, PlatformTopMaterialList))

void ZoroDidoMainController::OnCreated() {
  Joystick->OnJoystickDeltaChanged.AddListener({this, &Self::OnJoystickDeltaChanged});
  // Any values loaded for InvertX and InvertY are lost here; only UseInvertedCamera decides.
  InvertX = InvertY = UseInvertedCamera;
  const CameraData& view = UseInvertedCamera ? InvertedCameraData : NormalCameraData;
  CameraRotationTransform->SetLocalEuler(view.RotationEuler);
  CameraPositionTransform->SetLocalPosition(view.Position);
}

void ZoroDidoMainController::Setup() {
  FallingEffectParticles->Stop();
  LevelInstance = ThisLevel::SpawnTemplate();
  if (!LevelInstance) return;
  if (LevelInstance->GetTransform().GetChildCount() == 0)
    return LogError("The level ", LevelInstance->Name, " has no start");
  StartTransform = LevelInstance->GetTransform().GetChild(0);
  ColorPlatforms();

  PlayerInstance = ThisLevel::Spawn<ZoroDidoPlayerController>(PlayerTemplate, StartTransform->GetPosition(),
                                                              StartTransform->GetRotation());
  ThisLevel::Follow(FollowTargetController, PlayerInstance->RootTransform);
  PlayerInstance->Setup();
  PlayerInstance->OnRagdollingStart.AddListener({this, &Self::OnRagdollingStart});
  PlayerInstance->OnGroundedWithFallHeight.AddListener({this, &Self::PlayerGroundedListener});
  PlayerInstance->OnAired.AddListener({this, &Self::PlayerFreefallListener});
}

void ZoroDidoMainController::ColorPlatforms() {
  const Ref<Material> top = EntryForThisLevel(PlatformTopMaterialList);
  if (!top) return LogError("There is no material for the platforms' tops");
  for (const auto& platform : LevelInstance->FindAllInChildren<EnableRandomObject>()) {
    // A platform may have no enabled object, and a look with a single material has no slot 1 to
    // replace; both are passed over.
    const Ref<MeshRenderer> look = platform->EnabledObject ? platform->EnabledObject->Find<MeshRenderer>() : nullptr;
    if (look && look->Materials.size() > 1) look->SetSharedMaterial(top, 1);
  }
}

void ZoroDidoMainController::OnJoystickDeltaChanged(const Vector2& delta) {
  if (!PlayerInstance) return;
  // A released stick has no angle: atan2(0, 0) would give 0 and turn the bike to SetAngleOffset.
  // So the present heading is kept and only the throttle drops to 0.
  if (delta == Vector2()) {
    PlayerInstance->SetCurrentAngleAsTarget();
  } else {
    // Stick straight up, (0, 1), gives 90 degrees, which SetAngle's default offset of -90 turns
    // into heading 0. With InvertY it gives -90 and so -180, straight back.
    PlayerInstance->SetAngle(std::atan2(InvertY ? -delta.y : delta.y, InvertX ? -delta.x : delta.x) * Degrees);
  }
  PlayerInstance->TargetMaxSpeedModifier = Clamp01(delta.Length());
}

void ZoroDidoMainController::OnRagdollingStart() {
  FallingEffectParticles->Stop();  // no landing is told after a crash
  FollowTargetController->SetTarget(&PlayerInstance->RagdollMainRigidbody->GetTransform());
}

DESCRIBE(ZoroDidoPassLevel)
