/*
 * Declares the component that shows money, product details and test controls. Callers set what
 * should be visible, and the matching flag changes at once while the elements follow over
 * _transitionTime. Labels, positions and buttons are described as fields in the source file, and
 * the lists have to be long enough for the indices used there.
 */
#pragma once

#include "Engine/Interface/Widgets.h"
#include "Games/RurirUziz/RurirUzizStage.h"

// Shows the money, and slides in the product's panel and the test's controls. Names and instructions may be keys.
class RurirUzizUIManager : public engine::Component {
 public:
  void InitInstructionText();
  void SetGoalMoney(float goal);
  void SetMoney(float money, float goal);
  // Returns without waiting for the tag to finish.
  void MoneyChanged(float amount) { StartRoutine(AnimateIndicator(amount)); }
  engine::Routine AnimateIndicator(float amount);
  void InventorChanged();
  void Clear();  // at once, and the camera with it

  bool IsBidShown() const { return _isBidShown; }
  void SetBidShown(bool isShown);
  bool IsTestButtonShown() const { return _isTestButtonShown; }
  void SetTestButtonShown(bool isShown);
  bool IsTestUIShown() const { return _isTestUIShown; }
  void SetTestUIShown(bool isShown);
  void ChangeTestUIState(bool isShown);
  // Takes 0 or 1 and leaves exactly that entry on.
  void TurnOnButton(int index);
  engine::Routine MoveUIElement(engine::Ref<engine::Transform> elementTransform, engine::Vector2 goalPosition,
                                int indexToTurnOn);
  void ChangeUIElementState(const engine::Ref<engine::Transform>& elementTransform, engine::Vector2 goalPosition,
                            int indexToTurnOn);

  void OnCreated() override { HideMoneyIndicators(); }

 private:
  void HideMoneyIndicators();

  engine::Ref<RurirUzizCameraController> _cameraController;
  float _transitionTime = 0.3f;  // seconds
  engine::Ref<engine::Transform> _endTestButton;
  // Indexed by a bool, so two entries are needed.
  std::vector<engine::Vector2> _endTestPositions;  // hidden, shown
  engine::Ref<engine::SceneObject> _instructionTrigger;
  std::vector<std::string> _instructions;  // by the product's type; the last one opens the level
  engine::Ref<engine::Label> _instructionText;
  engine::Ref<engine::Transform> _productInfoTransform;
  // Two entries that take turns on the one panel.
  std::vector<engine::Ref<engine::SceneObject>> _bidButtonsAndTestButton;
  std::vector<engine::Vector2> _productInfoPositions;  // hidden, shown
  engine::Ref<engine::Label> _productNameField, _productPriceField, _productEarningsField, _productCountField;
  engine::Ref<engine::Slider> _moneyBar;
  engine::Ref<engine::Label> _currentMoney, _goalMoney;
  // May be empty; changes of money then show no tag.
  std::vector<engine::Ref<engine::SceneObject>> _moneyIndicators;
  float _moneyIndicatorMoveAmount = 120;
  float _moneyIndicatorTime = 1.2f;  // seconds
  engine::Color _negativeIndicatorColor = engine::Color::Red;
  engine::Color _positiveIndicatorColor = engine::Color::Green;

  // These hold the state last asked for, not whether the slide has ended.
  bool _isBidShown = false;
  bool _isTestUIShown = false;
  bool _isTestButtonShown = false;
  // Wraps around at the number of tags.
  std::size_t _currentIndicatorIndex = 0;
  COMPONENT(RurirUzizUIManager, engine::Component)
};
