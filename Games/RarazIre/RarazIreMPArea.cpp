/*
 * Prepares the finale for a level and lets the blocks take their toll. A block that the player
 * enters looks for a brush of its own colour, removes it and reports a pass; leaving a block still
 * unpaid reports a loss. The controller ties the blocks' events to its own OnMPPass and OnCantPass
 * in Setup and cuts them in Unsetup, so that listeners need to know only the controller.
 */
#include "Games/RarazIre/RarazIreMPArea.h"

#include "Engine/Interface/Label.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/RarazIre/RarazIreBrushes.h"
#include "Games/RarazIre/RarazIreLogicController.h"
#include "Games/RarazIre/RarazIrePaintings.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RarazIreMPAreaBlock,
         FIELDS(_quadToScale, _multiplierNumberRichText, _borders, MultiplierNumber, Color, BlockColorType, ScaleCurve,
                _scaleDuration, _startScale, _endScale, OnPassMultiplier, OnLostMultiplier),
         OPERATIONS(SetBlock, Unsetup))

void RarazIreMPAreaBlock::Setup(const Ref<RarazIreMPAreaController>& mPAreaController,
                                const Ref<RarazIrePlayerPickupController>& playerPickupController) {
  _isPassed = false;
  SetBlock();
  _MPAreaController = mPAreaController;
  _pickupController = playerPickupController;
}

void RarazIreMPAreaBlock::SetBlock() {
  _multiplierNumberRichText->Text = Join("X", MultiplierNumber);
  _quadToScale->SetLocalScale(_startScale);
  _quadToScale->Find<MeshRenderer>()->GetMaterial()->SetColor("_DiffuseColor", Color);
  for (const Ref<MeshRenderer>& border : _borders) border->GetMaterial()->SetColor("_DiffuseColor", Color);
}

void RarazIreMPAreaBlock::Unsetup() { _quadToScale->SetLocalScale(_startScale); }

Routine RarazIreMPAreaBlock::ScaleQuad() {
  return Glide(_scaleDuration, ScaleCurve, _startScale, _endScale,
               [this](const Vector3& scale) { _quadToScale->SetLocalScale(scale); });
}

void RarazIreMPAreaBlock::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Player") return;
  // While the key is stored, the blocks that follow leave the banner alone. This stands before the
  // check for payment, so it does not depend on the player having a fitting brush.
  if (!StoredSettings::Has("WinShowAds")) {  // it goes when the large native ad is closed
    ChannelAds::SwapBannerForBigNative();
    Store("WinShowAds", 0);
  }
  // A paid block takes no second brush when the player enters again.
  if (_isPassed) return;
  const Ref<RarazIreBrushSegment> brush = _pickupController->FindBrushWithColor(BlockColorType);
  // Without a brush of this colour the block stays unpaid, and OnTriggerExit then reports the
  // loss.
  if (!brush) return;
  StartRoutine(ScaleQuad());
  _pickupController->RemoveSegment(brush->SegmentIndex, nullptr);
  _isPassed = true;
  OnPassMultiplier.Invoke(0);
}

void RarazIreMPAreaBlock::OnTriggerExit(Collider& other) {
  if (other.GetObject().Tag == "Player" && !_isPassed) OnLostMultiplier.Invoke(0);
}

DESCRIBE(RarazIreMPAreaController,
         FIELDS(EndPosition, EndPositionThrow, ThrowPanel, PaintingController, EndAreaBlocks, OnMPPass, OnCantPass),
         OPERATIONS(PassMultiplier, LoseMultiplier))

void RarazIreMPAreaController::Setup() {
  _pickupController = FindInScenes<RarazIrePlayerPickupController>();
  // The logic controller has to be set up first, since it chooses the finale for this level.
  const bool isThrowing = RarazIreLogicController::Instance->UseThrowingEnd;
  ShowPainting(isThrowing);
  for (const Ref<RarazIreMPAreaBlock>& block : EndAreaBlocks) {
    block->GetObject().SetActive(!isThrowing);
    if (isThrowing) continue;
    block->Setup(this, _pickupController);
    block->OnPassMultiplier.AddListener({this, &Self::PassMultiplier});
    block->OnLostMultiplier.AddListener({this, &Self::LoseMultiplier});
  }
}

void RarazIreMPAreaController::Unsetup(bool isQuittingGameplay) {
  ShowPainting(false);
  for (const Ref<RarazIreMPAreaBlock>& block : EndAreaBlocks) {
    // Setup subscribes again for the next level with blocks; listeners left here would report one
    // pass several times.
    block->OnLostMultiplier.RemoveAllListeners();
    block->OnPassMultiplier.RemoveAllListeners();
    block->GetObject().SetActive(false);
  }
}

void RarazIreMPAreaController::ShowPainting(bool isShown) {
  PaintingController->GetObject().SetActive(isShown);
  ThrowPanel->SetActive(isShown);
}
