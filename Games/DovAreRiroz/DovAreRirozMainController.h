#pragma once

#include "Games/DovAreRiroz/DovAreRirozLevel.h"
#include "Games/DovAreRiroz/DovAreRirozPlayer.h"

class GameplayBehaviourInputManagerDraggable;

// A character slides along under one of three rails, and the finger hands it from rail to rail. It falls where its rail
// is missing or live; only the fall from the rails' end, onto a bonus platform, wins.
class DovAreRirozMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Transform> CameraFollowTransform;
  engine::Ref<engine::Transform> CameraTransform;
  engine::Ref<DovAreRirozLevelController> LevelController;
  engine::Ref<DovAreRirozPlayerController> PlayerTemplate;
  bool DoInterpolate = false;           // a reaching hand goes only part of the way,
  float IntarpolationLookahead = 0.2f;  // by this factor
  float RailSnapDistance = 0.1f;        // metres off a lane before a hand reaches for the next
  engine::Vector2 PlayerPositionRange{-0.5f, 0.5f};
  engine::Ref<DovAreRirozPlayerController> PlayerInstance;

  void OnDrag(const engine::Vector3& delta);
  void UpdatePlayerRails(float playerXPosition);
  engine::Vector3 GetPlayerHandTarget(float playerDistance, const engine::Vector3& mainRailHookPosition,
                                      int targetRailIndex, float railDelta) const;

  void OnCreated() override;
  void Setup() override;
  void CustomUpdate() override;
  void OnFrame() override;

 private:
  bool IsHanging() const { return PlayerInstance && PlayerInstance->IsEnabled(); }
  void HangFrom(const engine::Ref<DovAreRirozRail>& rail);
  void MoveCamera();

  bool _useDragMode = true;  // off: the character is where the finger is
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  float _dragFactor = 1;  // metres for a pixel

  engine::Quaternion _cameraRotationCache;
  engine::Ref<DovAreRirozRail> _playerRail;
  COMPONENT(DovAreRirozMainController, GameplayBehaviourBaseUpdateable)
};
