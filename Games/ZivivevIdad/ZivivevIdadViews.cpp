#include "Games/ZivivevIdad/ZivivevIdadViews.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"

using namespace engine;

DESCRIBE(ZivivevIdadShapeDataController::ShapeData, FIELDS(ID, Sprite, Color, Material))
DESCRIBE(ZivivevIdadShapeDataController, FIELDS(ShapeDataList))

void ZivivevIdadObstacleEnemyView::OnFirstFrame() {
  Controller->OnSolvedAll.AddListener({this, &ZivivevIdadObstacleEnemyView::OnSolved});
  Controller->OnChangeVisibility.AddListener({this, &ZivivevIdadObstacleEnemyView::SetVisible});
  const auto& shapes = Controller->ShapeIDList;
  const auto* shape =
      shapes.empty() ? nullptr : ZivivevIdadShapeDataController::Instance->GetDataForShapeID(shapes[0].ID);
  if (!shape) return LogWarning(Controller->GetObject().Name, " has no first shape with an icon");
  ShapeImage->Sprite = shape->Sprite;
  if (UseShapeDataColor) ShapeImage->Color = shape->Color;
}

DESCRIBE(ZivivevIdadObstacleEnemyView, FIELDS(Controller, Canvas, ShapeImage, UseShapeDataColor, SolveColor),
         OPERATIONS(SetVisible))

void ZivivevIdadPlayerView::OnCreated() {
  Controller->OnLastDrawnShapeIDChanged.AddListener({this, &ZivivevIdadPlayerView::OnLastDrawnShapeIDChanged});
  Controller->OnStop.AddListener({this, &ZivivevIdadPlayerView::OnStopListener});
  Canvas->Camera = CameraManager::Instance->Camera;
  Canvas->PlaneDistance = 1;
}

void ZivivevIdadPlayerView::OnLastDrawnShapeIDChanged(const std::string& id) {
  const auto* shape = ZivivevIdadShapeDataController::Instance->GetDataForShapeID(id);
  LastDrawnShapeImage->Sprite = shape ? shape->Sprite : nullptr;
  LastDrawnShapeImage->SetEnabled(shape != nullptr);  // without a sprite it would be a block
}

void ZivivevIdadPlayerView::OnStopListener() {
  Canvas->SetEnabled(false);
  OnStop.Invoke();
}

DESCRIBE(ZivivevIdadPlayerView, FIELDS(Controller, Canvas, LastDrawnShapeImage, OnStop))
