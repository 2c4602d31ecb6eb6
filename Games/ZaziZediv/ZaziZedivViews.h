#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "Games/ZaziZediv/ZaziZedivLogicController.h"

// The button on a gate, with a look for each of its states.
class ZaziZedivEdgeView : public engine::Component {
 public:
  struct ZaziZedivEdgeViewData {
    ZaziZedivEdgeStateType EdgeState = ZaziZedivEdgeStateType::None;
    engine::Ref<engine::Canvas> Canvas;
    engine::Ref<engine::Image> Image;  // takes the colour of the mix

    void SetVisible(bool value) const { Canvas->SetEnabled(value); }
    RECORD(ZaziZedivEdgeViewData)
  };

  engine::Ref<ZaziZedivEdge> Edge;
  engine::Ref<engine::Button> Button;
  engine::SceneEvent OnExecuteEvent;
  std::vector<ZaziZedivEdgeViewData> EdgeViewData;

  void OnEdgeStateChanged(ZaziZedivEdgeStateType edgeState);
  void OnExecute();

  void OnCreated() override;
  void OnEnabled() override { OnEdgeStateChanged(Edge->GetState()); }
  COMPONENT(ZaziZedivEdgeView, engine::Component)
};

// Paints the goal as a small picture.
class ZaziZedivMainView : public GameplayBehaviourBase {
 public:
  engine::Ref<ZaziZedivVisualController> VisualController;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::RawImage> RawImage;
  engine::Ref<engine::Rectangle> RawImageRectTransform;
  float PixelSizePerCell = 50;  // lengths of the canvas
  engine::Color PixelColorOuter = engine::Color::White;
  int PixelSizeInner = 8;        // pixels of colour across a cell
  int PixelSizeOuter = 1;        // pixels of a line
  bool UseSinglePadding = true;  // neighbours share a line
  engine::Ref<LevelDataSO_ZaziZediv> DebugLevelData;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void GenerateWithCustomLevel() { Generate(DebugLevelData->LevelDataSerializable); }
  void Generate(const LevelDataSerializable_ZaziZediv& levelData);

  void OnCreated() override { Canvas->SetEnabled(false); }
  void OnDestroyed() override;

 private:
  void PaintCell(int left, int bottom, int pitch, const engine::Color& color);

  engine::Ref<engine::Texture> _goalTexture;
  COMPONENT(ZaziZedivMainView, GameplayBehaviourBase)
};

// In the first level a hand slides down, again and again, until the player has made a move.
class ZaziZedivTutorialController : public GameplayBehaviourBase {
 public:
  engine::Ref<ZaziZedivLogicController> LogicController;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Rectangle> RectTransform;
  engine::Ref<engine::Image> Image;
  float TimeFromZeroToFaded = 0.25f;  // seconds, as all times here
  float DelayToShowAsFaded = 0;
  float FadedAlpha = 0.5f;
  float TimeFromFadedToFull = 0.25f;
  float LerpTime = 1;
  float DelayToNextShow = 0.5f;
  engine::Curve LerpCurve = engine::Curve::EaseInOut();
  engine::Ref<engine::Rectangle> TopPosition;
  engine::Ref<engine::Rectangle> BottomPosition;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  void OnCellPressed(bool isInteractableInputPressed) { StopAndHide(); }
  void OnCellReleased(bool isInteractableInputReleased);
  void StopAndHide();
  void UpdateAlpha(float alpha) { Image->Color = {_color.r, _color.g, _color.b, alpha}; }

  void OnCreated() override;

 private:
  engine::Routine HandCRT();
  engine::Routine FadeCRT(float from, float to, float seconds);

  bool _isTeaching = false;
  engine::Color _color;
  COMPONENT(ZaziZedivTutorialController, GameplayBehaviourBase)
};
