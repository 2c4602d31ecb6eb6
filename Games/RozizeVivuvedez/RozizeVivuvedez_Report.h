#pragma once

#include <array>

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Components/UVPainting.h"

// The report: three results to reveal and a signature, then the stamp.
class RozizeVivuvedez_EndGame : public engine::Component {
 public:
  engine::Ref<engine::Label> AnimalTypeTxt;
  std::string Instruction;
  std::vector<engine::Ref<engine::Image>> InteractionIcons, InteractionPass, InteractionFail;
  std::array<bool, 5> StepsCompleted{};
  engine::Ref<engine::Sprite> ChecklistIcon;
  engine::Ref<engine::Image> CheckListImage, Signature;
  engine::Ref<engine::SceneObject> Stamp;

  void SetEndgameIcons();
  void OnFirstButtonPress() { Reveal(0); }
  void OnSecondButtonPress() { Reveal(1); }
  void OnThirdButtonPress() { Reveal(2); }
  void OnFourthButtonPress();
  void SetFourthStepComplette();
  void CheckIfAllStepsAreDone();
  engine::Routine StampAndEnd(bool isWin);
  void OnEnabled() override;

 private:
  void Reveal(int treatment);
  COMPONENT(RozizeVivuvedez_EndGame, engine::Component)
};

// The pad, named Plane. A signature is done when the finger has rested for a second or two.
class RozizeVivuvedez_DrawingController : public engine::Component {
 public:
  engine::Ref<UVPaintingController> PaintingController;
  engine::SceneEvent OnDrawingDone;
  engine::Routine DrawingSignature();
  engine::Routine DrawingLoop();
  void OnEnabled() override { PaintingController->ClearTexture(); }
  void OnFrame() override;

 private:
  bool _isDrawing = false, _isDrawingStarted = false;
  engine::RoutineHandle _drawingCtr;
  COMPONENT(RozizeVivuvedez_DrawingController, engine::Component)
};
