/*
 * Looks up colours and materials by palette index and tells listeners when the selection changes.
 */
#include "Games/Zuruviz/ZuruvizSteps.h"

using namespace engine;

DESCRIBE(ZuruvizColorSelectionController,
         FIELDS(_view, _colorList, _materialList, _selectedColorIndex, OnSelectedColorIndexChanged),
         OPERATIONS(ColorMaterials))

Color ZuruvizColorSelectionController::GetColorAtIndex(int index) const {
  // Clamped, so with twelve colours 15 gives entry 11 and -3 gives entry 0.
  return _colorList.empty() ? Color::White : _colorList[Clamp(index, 0, GetColorCount() - 1)];
}

Ref<Material> ZuruvizColorSelectionController::GetMaterialAtIndex(int index) const {
  if (_materialList.empty()) return nullptr;
  return _materialList[Clamp(index, 0, static_cast<int>(_materialList.size()) - 1)];
}

void ZuruvizColorSelectionController::SetSelectedColorIndex(int index) {
  // Stored as given; the lookups do the clamping.
  _selectedColorIndex = index;
  OnSelectedColorIndexChanged.Invoke(index);
}

void ZuruvizColorSelectionController::Show() {
  SetSelectedColorIndex(1);
  _view->Show();
}

void ZuruvizColorSelectionController::ColorMaterials() {
  // Pairs entries by position and stops at the shorter list, leaving surplus materials untouched.
  for (std::size_t i = 0; i < std::min(_colorList.size(), _materialList.size()); ++i)
    _materialList[i]->SetColor(_colorList[i]);
}

DESCRIBE(ZuruvizStepController, FIELDS(_view, _mainController))
DESCRIBE(ZuruvizModellingController)
DESCRIBE(ZuruvizResizingController)
