#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Games/RarazIre/RarazIreColors.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Label;
class MeshRenderer;
}  // namespace engine
class RarazIreMPAreaController;
class RarazIrePaintingController;
class RarazIrePlayerPickupController;

// A stretch past the finish line that takes one brush of its colour. Who leaves it unpaid has gone as far as he can.
class RarazIreMPAreaBlock : public engine::Component {
 public:
  int MultiplierNumber = 0;  // only shown
  engine::Color Color;
  ColorTypeEnum BlockColorType = ColorTypeEnum::Blue;
  engine::Curve ScaleCurve = engine::Curve::EaseInOut();
  SceneEventInt OnPassMultiplier;  // always with 0
  SceneEventInt OnLostMultiplier;

  void Setup(const engine::Ref<RarazIreMPAreaController>& mPAreaController,
             const engine::Ref<RarazIrePlayerPickupController>& playerPickupController);
  void SetBlock();
  void Unsetup();
  engine::Routine ScaleQuad();

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Ref<engine::Transform> _quadToScale;  // fills it once it is paid
  engine::Ref<engine::Label> _multiplierNumberRichText;
  std::vector<engine::Ref<engine::MeshRenderer>> _borders;
  float _scaleDuration = 0.5f;  // seconds
  engine::Vector3 _startScale{0, 0, 0};
  engine::Vector3 _endScale{1, 1, 1};

  bool _isPassed = false;
  engine::Ref<RarazIreMPAreaController> _MPAreaController;
  engine::Ref<RarazIrePlayerPickupController> _pickupController;
  COMPONENT(RarazIreMPAreaBlock, engine::Component)
};

// Puts up the finale that the main controller has chosen: the painting or the blocks.
class RarazIreMPAreaController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Transform> EndPosition;       // behind the last block
  engine::Ref<engine::Transform> EndPositionThrow;  // where the player stops before the painting
  engine::Ref<engine::SceneObject> ThrowPanel;
  engine::Ref<RarazIrePaintingController> PaintingController;
  std::vector<engine::Ref<RarazIreMPAreaBlock>> EndAreaBlocks;
  SceneEventInt OnMPPass;
  SceneEventInt OnCantPass;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void PassMultiplier(int ind) { OnMPPass.Invoke(ind); }
  void LoseMultiplier(int ind) { OnCantPass.Invoke(ind); }

 private:
  void ShowPainting(bool isShown);

  engine::Ref<RarazIrePlayerPickupController> _pickupController;
  COMPONENT(RarazIreMPAreaController, GameplayBehaviourBase)
};
