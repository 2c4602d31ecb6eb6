#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Widgets.h"
#include "Games/Zuruviz/ZuruvizSteps.h"
#include "ZidFramework/Play/StepView.h"

// The two buttons of a step, hidden until it begins.
class ZuruvizStepView : public StepView {
 public:
  void OnCreated() override { Hide(); }
  COMPONENT(ZuruvizStepView, StepView)
};

// Seen while the clay is shaped.
class ZuruvizModellingView : public ZuruvizStepView {
  COMPONENT(ZuruvizModellingView, ZuruvizStepView)
};

// Seen while it is sized.
class ZuruvizResizingView : public ZuruvizStepView {
  COMPONENT(ZuruvizResizingView, ZuruvizStepView)
};

// The button of one colour.
class ZuruvizColorSelectionElementView : public engine::Component {
 public:
  int Index = 0;
  engine::Ref<engine::Button> Button;
  engine::Ref<engine::Image> SelectedImage;
  engine::Ref<engine::Image> ColorImage;

  void SetColor(const engine::Color& color) { ColorImage->Color = color; }
  void SetSelected(bool value) { SelectedImage->SetEnabled(value); }
  COMPONENT(ZuruvizColorSelectionElementView, engine::Component)
};

// The buttons of the palette.
class ZuruvizColorSelectionView : public UIViewBase {
 public:
  void Initialize() override;
  void Show() override;
  void OnColorSelected(int index) { _controller->SetSelectedColorIndex(index); }
  void OnSelectedColorIndexChanged(int index);
  void OnCreated() override { Hide(); }

 private:
  bool _setButtonColors = true;
  engine::Ref<ZuruvizColorSelectionController> _controller;
  engine::Ref<engine::Button> _acceptButton;
  std::vector<engine::Ref<ZuruvizColorSelectionElementView>> _uiSelectionDataList;
  COMPONENT(ZuruvizColorSelectionView, UIViewBase)
};

// Names the part that is being made, and lets it blink in the preview.
class ZuruvizMainView : public UIViewBase {
 public:
  void Initialize() override;
  void OnCreated() override { Hide(); }

 private:
  void OnCurrentObjectChanged();
  void OnElementsFinished();

  engine::Ref<ZuruvizMainController> _mainController;
  engine::Ref<engine::Label> _text;
  COMPONENT(ZuruvizMainView, UIViewBase)
};
