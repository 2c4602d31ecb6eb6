/*
 * Declares what the desk's monitor is built from: a main controller that holds the watched index,
 * the room cameras that it turns, and the parts that follow its event. The main controller's Setup
 * has to run before SetCameraIndex, because it fills the list that the index is checked against.
 * The index begins at 0 with no camera current, so drags turn nothing until one is chosen.
 */
#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Games/ZoziduriDive/ZoziduriDiveLevel.h"
#include "Games/ZoziduriDive/ZoziduriDiveMainController.h"

// The camera of a room, which turns within limits.
class ZoziduriDiveCameraController : public engine::Component {
 public:
  void SetActive(bool value);
  void UpdateRotation(const engine::Vector2& delta);
  // Goes straight to zero without the ranges, so a range of 10 to 40 doesn't hold it back.
  void ResetRotation() { TurnTo(0, 0); }

 private:
  void TurnTo(float pitch, float yaw);

  // Must be another transform than the one below: each is written with zeros for its other axes,
  // so a shared one would lose its pitch to the yaw.
  engine::Ref<engine::Transform> _rotationXTransform;
  engine::Ref<engine::Transform> _rotationYTransform;
  bool _useRotationSpeed = true;                  // turns by the input; off: points where the input does
  float _rotationAngleSpeed = 1;                  // degrees for each unit of it
  // Here x is the lowest angle and y the highest, not two axes.
  engine::Vector2 _xRotationAngleRange{-45, 45};  // degrees
  engine::Vector2 _yRotationAngleRange{-45, 45};
  bool _invertRotationX = false;
  bool _invertRotationY = false;
  bool _ignoreZeroDelta = true;
  engine::Ref<engine::SceneObject> _objectToActivate;  // its view
  // The angles last written by TurnTo; they start at 0 however the transforms were placed.
  float _xRotationAngle = 0, _yRotationAngle = 0;
  COMPONENT(ZoziduriDiveCameraController, engine::Component)
};

// Knows which room is watched.
class ZoziduriDiveCameraMainController : public GameplayBehaviourBase {
 public:
  SafeEvent<bool> OnCanMoveChanged;
  SafeEvent<int> OnCurrentCameraControllerIndexChanged;

  bool CanMove() const { return _canMove; }
  void SetCanMove(bool value) {
    // Stored before the event, so a listener that asks CanMove gets the new answer.
    _canMove = value;
    OnCanMoveChanged.Invoke(value);
  }
  int GetCurrentCameraControllerIndex() const { return _currentCameraControllerIndex; }
  // Changes and announces the number alone, without checking it or swapping views; SetCameraIndex
  // does all three.
  void SetCurrentCameraControllerIndex(int index) {
    _currentCameraControllerIndex = index;
    OnCurrentCameraControllerIndexChanged.Invoke(index);
  }
  void SetCameraIndex(int index);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  void Turn(engine::Vector2 delta);

  engine::Ref<ZoziduriDiveMainController> _mainController;
  // Off, it blocks drags but not the choice of another camera.
  bool _canMove = true;
  // May hold nulls, for rooms that have no camera.
  std::vector<engine::Ref<ZoziduriDiveCameraController>> _cameraControllerList;  // by room
  engine::Ref<ZoziduriDiveCameraController> _currentCameraController;
  int _currentCameraControllerIndex = 0;
  COMPONENT(ZoziduriDiveCameraMainController, GameplayBehaviourBase)
};

// The monitor's caption.
class ZoziduriDiveCameraMainView : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _canvas->SetEnabled(false); }
  void OnCreated() override;

 private:
  void ShowIndex(int index);

  engine::Ref<ZoziduriDiveCameraMainController> _controller;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Label> _text;
  std::string _prefix = "Cam ";  // or a key of words
  COMPONENT(ZoziduriDiveCameraMainView, GameplayBehaviourBase)
};

// Shows things of a room only while that is watched.
class ZoziduriDiveActivationController : public engine::Component {
 public:
  void OnReset() override;
  void OnFirstFrame() override;

 private:
  void ShowIndex(int index);

  // If left empty, this and the room are looked for among the parents.
  engine::Ref<ZoziduriDiveLevelController> _levelController;
  engine::Ref<ZoziduriDiveLevelRoomController> _roomController;
  std::vector<engine::Ref<engine::SceneObject>> _objectsToActivate;
  COMPONENT(ZoziduriDiveActivationController, engine::Component)
};
