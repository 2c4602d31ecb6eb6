#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Texture.h"
#include "Games/ZivivevIdad/ZivivevIdadPlayerController.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Singleton.h"

// How each shape is shown.
class ZivivevIdadShapeDataController : public engine::Component {
 public:
  struct ShapeData {
    std::string ID;
    engine::Ref<engine::Sprite> Sprite;
    engine::Color Color = engine::Color::White;
    engine::Ref<engine::Material> Material;  // not read
    RECORD(ShapeData)
  };

  inline static Singleton<ZivivevIdadShapeDataController> Instance;
  std::vector<ShapeData> ShapeDataList;

  const ShapeData* GetDataForShapeID(const std::string& shapeID) const { return FindByID(ShapeDataList, shapeID); }
  COMPONENT(ZivivevIdadShapeDataController, engine::Component)
};

// The icon of an enemy's first shape, and of as many more as it is given images for.
class ZivivevIdadObstacleEnemyView : public engine::Component {
 public:
  engine::Ref<ZivivevIdadObstacleEnemyController> Controller;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Image> ShapeImage;
  std::vector<engine::Ref<engine::Image>> FurtherShapeImages;  // with these, each shape is marked as it is drawn
  bool UseShapeDataColor = true;
  engine::Color SolveColor{0, 1, 0, 1};

  void OnSolved() { ShapeImage->Color = SolveColor; }
  void SetVisible(bool value) { Canvas->SetEnabled(value); }

  void OnFirstFrame() override;

 private:
  engine::Ref<engine::Image> GetImage(int shapeIndex) const;
  void ShowShape(int shapeIndex);
  void MarkShape(int shapeIndex);
  COMPONENT(ZivivevIdadObstacleEnemyView, engine::Component)
};

// The icon of a drawn shape, until it has been compared.
class ZivivevIdadPlayerView : public engine::Component {
 public:
  engine::Ref<ZivivevIdadPlayerController> Controller;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Image> LastDrawnShapeImage;
  engine::SceneEvent OnStop;

  void OnLastDrawnShapeIDChanged(const std::string& id);
  void OnStopListener();

  void OnCreated() override;
  COMPONENT(ZivivevIdadPlayerView, engine::Component)
};
