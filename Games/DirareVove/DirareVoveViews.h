#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Widgets.h"
#include "Games/DirareVove/DirareVoveMainController.h"
#include "ZidFramework/Core/ThisLevel.h"

// Shows something of the figure while a level stands.
class DirareVoveViewBase : public GameplayBehaviourBase {
 public:
  engine::Ref<DirareVoveMainController> MainController;
  engine::Ref<engine::Canvas> Canvas;

  void OnCreated() override { Canvas->SetEnabled(false); }
  void Setup() override { ThisLevel::Show(Canvas); }
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(DirareVoveViewBase, GameplayBehaviourBase)
};

// How far it has come.
class DirareVoveProgressView : public DirareVoveViewBase {
 public:
  engine::Ref<engine::Slider> Slider;

  void OnProgressChanged(float value) { Slider->SetValue(value); }
  void Setup() override;
  COMPONENT(DirareVoveProgressView, DirareVoveViewBase)
};

// One slot of the magazine.
class DirareVoveBulletView : public engine::Component {
 public:
  engine::Ref<engine::Image> ColoredImage;

  void SetActive(bool value) { ColoredImage->SetEnabled(value); }
  COMPONENT(DirareVoveBulletView, engine::Component)
};

// The bullets that are left, as a number and as a row.
class DirareVoveBulletControllerView : public DirareVoveViewBase {
 public:
  engine::Ref<engine::Label> RichTextText;
  std::vector<engine::Ref<DirareVoveBulletView>> BulletViewList;

  void OnCurrentBulletCountChanged(int currentBulletCount);
  void Setup() override;
  COMPONENT(DirareVoveBulletControllerView, DirareVoveViewBase)
};
