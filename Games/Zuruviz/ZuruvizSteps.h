/*
 * Supplies the steps a piece goes through. Colour selection stands alone and announces its choices
 * through events, whereas modelling and resizing share a base that shows a view and passes the
 * player's finish or reset to the main controller. Views are initialized on the first frame.
 */
#pragma once

#include "Games/Zuruviz/ZuruvizMainController.h"
#include "ZidFramework/Play/StepView.h"

// The step in which a piece gets its colour.
class ZuruvizColorSelectionController : public engine::Component {
 public:
  SceneEventInt OnSelectedColorIndexChanged;
  // Raising this does not close the view; a listener has to react and call Hide().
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
  // The order matters: swatches and materials are matched to these entries by position, and Show()
  // preselects entry 1, which is white here.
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
  // Shared by both steps; what finishing means is left to the subclass, which tells the main
  // controller which step has ended.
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
    // The flag separates the first touch (true) from the continued one (false, sent by Drag), so
    // both can go through the same Tap call.
    _mainController->GetCurrentObjectControllerInstance()->Tap(currentPosition, true);
  }
  void Drag(const engine::Vector3& currentPosition, const engine::Vector3& delta) {
    // Works from the absolute position; the delta is not used.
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
