#pragma once

#include "Engine/Interface/Graphic.h"
#include "Games/ZoziduriDive/ZoziduriDiveCameras.h"
#include "ZidFramework/Play/Desk.h"

// A button of either row, with a cap that stays down and an icon.
class ZoziduriDiveButtonController : public DeskButton {
 public:
  SafeEvent<bool> OnIsPressedChanged;
  SafeEvent<bool> OnShouldBlinkChanged;
  SafeEvent<ZoziduriDiveButtonController&> OnPressed;
  engine::SceneEvent OnClick;  // the same, for designers

  const std::string& GetID() const { return _id; }
  void SetID(const std::string& id) { _id = id; }
  bool IsPressed() const { return _isPressed; }
  bool ShouldBlink() const { return _shouldBlink; }
  void SetShouldBlink(bool value) { OnShouldBlinkChanged.Invoke(_shouldBlink = value); }
  void Press() override;
  void SetPressed(bool value);
  void SetSelectable(bool value, bool canSetActive);
  void SetIcon(const engine::Ref<engine::Sprite>& sprite) { _iconImage->Sprite = sprite; }

 private:
  std::string _id;  // of the reaction that it springs
  engine::Ref<engine::Image> _iconImage;
  bool _changeIconColor = false;
  engine::Color _activeIconColor{1, 0.92156863f, 0.015686275f, 1};
  engine::Color _inactiveIconColor = engine::Color::White;
  engine::Ref<engine::Material> _selectedMaterial;
  engine::Ref<engine::Material> _deselectedMaterial;
  engine::Ref<engine::Transform> _transform;  // the cap, which rests at its parent's origin
  engine::Vector3 _pressedLocalPositionOffset{0, -0.05f, 0};
  bool _isPressed = false;
  bool _shouldBlink = false;
  COMPONENT(ZoziduriDiveButtonController, DeskButton)
};

// Tells when a camera button is to blink: its room is threatened, and isn't watched.
class ZoziduriDiveCameraButtonView : public engine::Component {
 public:
  engine::SceneEvent OnActivate;
  engine::SceneEvent OnDeactivate;

  void OnCreated() override;

 private:
  void Refresh();

  engine::Ref<ZoziduriDiveButtonController> _controller;
  bool _isBlinking = false;
  COMPONENT(ZoziduriDiveCameraButtonView, engine::Component)
};

// The row of camera buttons.
class ZoziduriDiveButtonMainController : public GameplayBehaviourBase {
 public:
  engine::SceneEvent OnSetup;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  void Select(int index);

  engine::Ref<ZoziduriDiveCameraMainController> _cameraMainController;
  std::vector<engine::Ref<ZoziduriDiveButtonController>> _buttonControllerList;
  int _activeLevelButtonCount = 3;
  COMPONENT(ZoziduriDiveButtonMainController, GameplayBehaviourBase)
};

// The row of trap buttons: one for each kind of reaction in the level, lit where the watched room has it.
class ZoziduriDiveReactionMainController : public GameplayBehaviourBase {
 public:
  struct IDSpriteData {
    std::string ID;
    engine::Ref<engine::Sprite> Sprite;
    RECORD(IDSpriteData)
  };

  engine::SceneEvent OnSetup;

  engine::Ref<engine::Sprite> GetSpriteForID(const std::string& id) const;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  engine::Ref<ZoziduriDiveLevelRoomController> GetWatchedRoom() const;
  void ShowWatchedRoom();
  void OnButtonPressed(ZoziduriDiveButtonController& button);
  void OnReactionDeactivate(ZoziduriDiveLevelRoomController& room, int index);

  engine::Ref<ZoziduriDiveCameraMainController> _cameraMainController;
  std::vector<engine::Ref<ZoziduriDiveButtonController>> _reactionButtons;
  std::vector<IDSpriteData> _idSpriteDataList;
  COMPONENT(ZoziduriDiveReactionMainController, GameplayBehaviourBase)
};

// The desk's stick.
class ZoziduriDiveJoystickController : public DeskStick {
 public:
  SafeEvent<bool> OnCanMoveChanged;

  bool CanMove() const { return _canMove; }
  void SetCanMove(bool value) { OnCanMoveChanged.Invoke(_canMove = value); }

  void OnCreated() override;

 private:
  void OnJoystickDelta(engine::Vector2 offset);

  engine::Ref<ZoziduriDiveMainController> _mainController;
  bool _canMove = true;
  COMPONENT(ZoziduriDiveJoystickController, DeskStick)
};

// Lights the stick's top while it can move.
class ZoziduriDiveJoystickView : public engine::Component {
 public:
  void OnCreated() override;

 private:
  void Show(bool canMove);

  engine::Ref<ZoziduriDiveJoystickController> _mainController;
  engine::Ref<engine::Renderer> _joystickTopRenderer;
  engine::Ref<engine::Material> _joystickTopInactiveMaterial;
  engine::Ref<engine::Material> _joystickTopActiveMaterial;
  COMPONENT(ZoziduriDiveJoystickView, engine::Component)
};
