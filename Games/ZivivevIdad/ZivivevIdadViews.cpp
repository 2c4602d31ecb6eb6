/*
 * Shows shape icons: those an enemy asks for and the one the player has just drawn. Both views
 * look ids up through the ZivivevIdadShapeDataController singleton and change when their
 * controllers raise events. An enemy's icons are filled in once, in the first frame, and after
 * that only recoloured or hidden.
 */
#include "Games/ZivivevIdad/ZivivevIdadViews.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"

using namespace engine;

DESCRIBE(ZivivevIdadShapeDataController::ShapeData, FIELDS(ID, Sprite, Color, Material))
DESCRIBE(ZivivevIdadShapeDataController, FIELDS(ShapeDataList))

DESCRIBE(ZivivevIdadObstacleEnemyView,
         FIELDS(Controller, Canvas, ShapeImage, FurtherShapeImages, UseShapeDataColor, SolveColor),
         OPERATIONS(SetVisible))

void ZivivevIdadObstacleEnemyView::OnFirstFrame() {
  Controller->OnSolvedAll.AddListener({this, &Self::OnSolved});
  Controller->OnChangeVisibility.AddListener({this, &Self::SetVisible});
  if (!FurtherShapeImages.empty()) Controller->OnSolvedSingle.AddListener({this, &Self::MarkShape});
  // Index 0 is ShapeImage itself, hence the <=: with two further images, i runs over 0, 1 and 2.
  for (int i = 0; i <= std::ssize(FurtherShapeImages); ++i) ShowShape(i);
}

Ref<Image> ZivivevIdadObstacleEnemyView::GetImage(int shapeIndex) const {
  if (shapeIndex == 0) return ShapeImage;
  // Shape 1 is at position 0 of the further images. An enemy may have more shapes than images, so
  // callers must expect null.
  return shapeIndex <= std::ssize(FurtherShapeImages) ? FurtherShapeImages[shapeIndex - 1] : nullptr;
}

void ZivivevIdadObstacleEnemyView::ShowShape(int shapeIndex) {
  const auto& shapes = Controller->ShapeIDList;
  const auto* shape = shapeIndex < std::ssize(shapes)
                          ? ZivivevIdadShapeDataController::Instance->GetDataForShapeID(shapes[shapeIndex].ID)
                          : nullptr;
  const Ref<Image> image = GetImage(shapeIndex);
  // An index past the enemy's shapes, an id without data or an empty image slot leaves the image
  // as it was. The message counts shapes from 1.
  if (!shape || !image) return LogWarning(Controller->GetObject().Name, " has no icon for shape ", shapeIndex + 1);
  image->Sprite = shape->Sprite;
  if (UseShapeDataColor) image->Color = shape->Color;
}

void ZivivevIdadObstacleEnemyView::MarkShape(int shapeIndex) {
  if (const Ref<Image> image = GetImage(shapeIndex)) image->Color = SolveColor;
}

DESCRIBE(ZivivevIdadPlayerView, FIELDS(Controller, Canvas, LastDrawnShapeImage, OnStop))

void ZivivevIdadPlayerView::OnCreated() {
  Controller->OnLastDrawnShapeIDChanged.AddListener({this, &Self::OnLastDrawnShapeIDChanged});
  Controller->OnStop.AddListener({this, &Self::OnStopListener});
  // The canvas gets its camera at run time, from the camera manager.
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
