#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Games/ZaduzOdeRevav/ZaduzOdeRevavGlass.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Meta/PostLevelRewards.h"

// Cracks the panes that it hits, and may wear out.
class ZaduzOdeRevavBallController : public engine::Component, public ICustomDestroy {
 public:
  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Renderer> MainRenderer;
  bool UseRandomSphereRotation = true;
  bool UseRandomRotationAngleRange = true;           // off: any direction
  engine::Vector2 RandomRotationAngleRange{30, 30};  // degrees either way, about x and y
  SceneEventVector3 OnCollisionWithAnything;         // these three: with the point of contact
  SceneEventVector3 OnCollisionWithGlass;
  SceneEventVector3 OnCollisionWithNonGlass;
  SceneEventVector3 OnDestroyPosition;
  int InitialLifeCount = -1;  // below 1: it never wears out
  int CurrentLifeCount = 0;
  engine::LayerMask LifeCountLossLayerMask = engine::LayerMask::All();  // these cost a life
  engine::LayerMask KillLayerMask = engine::LayerMask::All();           // of the others, these cost all

  void Freeze() { MainRigidbody->IsKinematic = true; }
  void CustomDestroy(bool isSilentDestroy) override;

  void OnReset() override;
  void OnEnabled() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void Wear(int layer);
  COMPONENT(ZaduzOdeRevavBallController, engine::Component)
};

// Drops a ball for each tap, and loses the level when the last one rests while there is glass left.
class ZaduzOdeRevavBallMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> BallTemplate;
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputManager;
  engine::Ref<ZaduzOdeRevavGlassMainController> GlassController;
  engine::Ref<engine::Transform> BallSpawnReferenceYTransform;
  engine::Vector2 BallSpawnXLimitRange{-4, 4};
  std::vector<engine::Ref<ZaduzOdeRevavBallController>> BallInstanceList;
  bool UseOverrideMaterial = true;
  engine::Ref<engine::Material> OverrideMaterial;  // of the last reward
  engine::Ref<engine::Material> DefaultBallMaterial;
  engine::Ref<PostGameplayRewardController> RewardController;
  int InitialBallCount = 0;  // for levels that name none; 0 or less: no end of them
  SceneEventInt OnCurrentBallCountChanged;
  engine::SceneEvent OnBallCannotBeCreated;
  bool DidFireLastBall = false;
  float BallStopVelocityThreshold = 0.1f;  // metres per second

  int GetCurrentBallCount() const { return _currentBallCount; }
  void SetCurrentBallCount(int value);
  void OnDragPressed(engine::Vector3 screenPosition);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  bool TakeBall();
  bool IsAnyBallMoving() const;

  int _currentBallCount = 0;
  float _restTime = 0;  // seconds
  COMPONENT(ZaduzOdeRevavBallMainController, GameplayBehaviourBaseUpdateable)
};

// Shows how many balls are left. Is set up after their controller.
class ZaduzOdeRevavBallMainView : public GameplayBehaviourBase {
 public:
  engine::Ref<ZaduzOdeRevavBallMainController> Controller;
  engine::Ref<PostGameplayRewardController> RewardController;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Image> BallImage;
  engine::Ref<engine::Label> BallCountText;
  engine::Ref<engine::Sprite> DefaultBallSprite;

  void OnCurrentBallCountChanged(int ballCount) { BallCountText->SetNumber(ballCount); }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Canvas->SetEnabled(false); }
  void OnCreated() override;
  COMPONENT(ZaduzOdeRevavBallMainView, GameplayBehaviourBase)
};
