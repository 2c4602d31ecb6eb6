#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/SafeEvent.h"

// A key in the world, with a collider. It sinks while it is held.
class DiDurWorldButton : public engine::Component {
 public:
  SafeEvent<> OnClick;
  engine::Vector3 DownLocalOffset{0, 0, -1};
  float MoveSpeed = 1;  // local units per second

  void OnCreated() override { _startingLocalPosition = GetTransform().GetLocalPosition(); }
  void OnPointerDown(const engine::PointerEvent&) override;
  void OnPointerUp(const engine::PointerEvent&) override { _isPressed = false; }
  void OnFrame() override;

 private:
  engine::SceneEvent _onClickEvent;
  bool _isPressed = false;
  engine::Vector3 _startingLocalPosition;
  COMPONENT(DiDurWorldButton, engine::Component)
};

// The laptop in the police car: whoever types the plate learns whether the driver is wanted.
class DiDurLaptopController : public engine::Component {
 public:
  std::vector<engine::Ref<DiDurWorldButton>> KbButtons;  // the digits from 1
  std::vector<engine::Color> ButtonColors;               // of those digits in the search field
  engine::Ref<DiDurWorldButton> EnterButton;
  engine::Ref<engine::CanvasGroup> SearchScreenGroup, ResultScreenGroup, FailScreenGroup;
  engine::Ref<engine::Label> SearchFieldText;
  engine::Ref<engine::Label> LicensePlateText;
  engine::Ref<engine::Image> DriverImage;
  engine::Ref<engine::Label> ResultStatus;
  engine::Ref<engine::Label> ResultLicensePlateText;
  std::string WantedText = "Wanted!";  // these two may be keys of words
  std::string OkText = "Clear";

  void Setup(const std::string& requiredString, const engine::Ref<engine::Sprite>& driverImage, bool isSuspect,
             engine::Callback<> onDone);
  static void SetActive(const engine::Ref<engine::CanvasGroup>& searchScreenGroup, bool isActive);
  void KeyboardButtonListener(int idx);
  void EnterButtonListener();

  void OnCreated() override;

 private:
  void BeginSearch();
  void ShowOnly(const engine::Ref<engine::CanvasGroup>& screen);

  std::string _requiredString;
  engine::Callback<> _doneCallback;
  std::string _inputString;
  COMPONENT(DiDurLaptopController, engine::Component)
};
