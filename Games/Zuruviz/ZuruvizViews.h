#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Haptics.h"
#include "Games/Zuruviz/ZuruvizMainController.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Play/StepView.h"

// The palette.
class ZuruvizColorSelectionController : public engine::Component {
 public:
  SceneEventInt OnSelectedColorIndexChanged;
  SafeEvent<> OnRequestHide;  // the colour is accepted

  int GetColorCount() const { return static_cast<int>(_colorList.size()); }
  engine::Color GetColorAtIndex(int index) const;  // these two take the nearest entry
  engine::Ref<engine::Material> GetMaterialAtIndex(int index) const;
  engine::Color GetCurrentColor() const { return GetColorAtIndex(_selectedColorIndex); }
  int GetSelectedColorIndex() const { return _selectedColorIndex; }
  void SetSelectedColorIndex(int index);
  void Show();
  void Hide() { _view->Hide(); }
  void RequestHide() { OnRequestHide.Invoke(); }
  void ColorMaterials();
  void OnFirstFrame() override { _view->Initialize(); }

 private:
  engine::Ref<ViewBase> _view;
  std::vector<engine::Color> _colorList{{0, 0, 0, 1},
                                        {1, 1, 1, 1},
                                        {0.5f, 0.5f, 0.5f, 1},
                                        {1, 0, 0, 1},
                                        {0, 1, 0, 1},
                                        {0, 0, 1, 1},
                                        {1, 0.92156863f, 0.015686275f, 1},
                                        {1, 1, 1, 1},
                                        {0, 1, 1, 1},
                                        {1, 1, 1, 1},
                                        {1, 1, 1, 1},
                                        {1, 1, 1, 1}};
  std::vector<engine::Ref<engine::Material>> _materialList;
  int _selectedColorIndex = 0;
  COMPONENT(ZuruvizColorSelectionController, engine::Component)
};

// A step that the player finishes, or leaves to begin the piece anew.
class ZuruvizStepController : public engine::Component, public IPlayerEndedStep {
 public:
  void Next() override { ReportFinish(); }
  void ReportReset() override { _mainController->CustomReset(); }
  virtual void ReportFinish() = 0;
  void Show() { _view->Show(); }
  void Hide() { _view->Hide(); }
  void OnFirstFrame() override { _view->Initialize(); }

 protected:
  engine::Ref<ViewBase> _view;
  engine::Ref<ZuruvizMainController> _mainController;
  COMPONENT(ZuruvizStepController, engine::Component)
};

// Hands the finger to the clay.
class ZuruvizModellingController : public ZuruvizStepController {
 public:
  void Tap(const engine::Vector3& currentPosition) {
    _mainController->GetCurrentObjectControllerInstance()->Tap(currentPosition, true);
  }
  void Drag(const engine::Vector3& currentPosition, const engine::Vector3& delta) {
    _mainController->GetCurrentObjectControllerInstance()->Tap(currentPosition, false);
  }
  void ReportFinish() override { _mainController->FinishModelling(); }
  COMPONENT(ZuruvizModellingController, ZuruvizStepController)
};

// The step in which drags give the piece its size.
class ZuruvizResizingController : public ZuruvizStepController {
 public:
  void ReportFinish() override { _mainController->FinishResizing(); }
  COMPONENT(ZuruvizResizingController, ZuruvizStepController)
};

// The two buttons of such a step, hidden until it begins.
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

// Buzzes while the player models: weaker over the inner zone, stronger over the outer one.
class ZuruvizVibrationController : public GameplayBehaviourBase {
 public:
  void Vibrate(engine::HapticKind mode, float delay);
  void StopVibration();
  void Setup() override {}
  void Stop() override { StopVibration(); }
  void Unsetup(bool isQuittingGameplay) override { StopVibration(); }
  void OnCreated() override;

 private:
  void CheckAndVibrate(engine::Vector3 screenSpacePos);
  engine::Routine BuzzCRT();

  engine::Ref<ZuruvizMainController> _mainController;
  engine::HapticKind _weakerHapticType = engine::HapticKind::Light;
  float _weakerDelay = 0.075f;  // seconds between buzzes
  engine::HapticKind _strongerHapticType = engine::HapticKind::Medium;
  float _strongerDelay = 0.1f;
  engine::LayerMask _castLayerMask = engine::LayerMask::All();
  float _castRadius = 0.5f;
  std::string _tagInner = "Player";
  std::string _tagOuter = "Enemy";
  engine::HapticKind _currentHapticType = engine::HapticKind::None;
  float _currentDelay = 0;
  COMPONENT(ZuruvizVibrationController, GameplayBehaviourBase)
};

// The look of the background.
struct ColorData_Zuruviz {
  engine::Color Color = engine::Color::White;
  engine::Ref<engine::Texture> Texture;
  engine::Vector2 Tiling{1, 1};
  RECORD(ColorData_Zuruviz)
};

// That look as a scheme.
class ColorDataSO_Zuruviz : public ColorDataBaseSO {
 public:
  ColorData_Zuruviz ColorData;
  ASSET(ColorDataSO_Zuruviz, ColorDataBaseSO)
};

// Puts a scheme onto the background.
class SceneColorInfoMono_Zuruviz : public SceneColorInfoBaseMono {
 public:
  engine::Ref<engine::Material> BackgroundMaterial;

  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& cd, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) override;
  COMPONENT(SceneColorInfoMono_Zuruviz, SceneColorInfoBaseMono)
};
