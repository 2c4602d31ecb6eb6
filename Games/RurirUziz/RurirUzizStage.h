#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SceneEvents.h"

// Dresses an inventor by chance from parts that are all inactive at first. An empty entry stands for going without.
class RurirUzizInventorGenerator : public engine::Component {
 public:
  using Parts = std::vector<engine::Ref<engine::SceneObject>>;
  struct ListOfHeads {
    Parts Heads;
    RECORD(ListOfHeads)
  };

  virtual void Generate();
  void OnDisabled() override;

 protected:
  engine::Ref<engine::SceneObject> PickFrom(const Parts& parts);

 private:
  Parts _glasses, _headphones, _watches, _skinTones, _hats, _hairStyles, _lowerBodyClothes, _shirts, _shoes;
  std::vector<ListOfHeads> _heads;  // by skin tone
  Parts _currentlySelectedObjects;
  COMPONENT(RurirUzizInventorGenerator, engine::Component)
};

// Adds a beard and a tie.
class RurirUzizMaleInventorGenerator : public RurirUzizInventorGenerator {
 public:
  void Generate() override;

 private:
  Parts _beards, _ties;
  COMPONENT(RurirUzizMaleInventorGenerator, RurirUzizInventorGenerator)
};

// Adds jewellery and a jacket.
class RurirUzizFemaleInventorGenerator : public RurirUzizInventorGenerator {
 public:
  void Generate() override;

 private:
  Parts _bracelets, _chokers, _earrings, _jackets;
  COMPONENT(RurirUzizFemaleInventorGenerator, RurirUzizInventorGenerator)
};

// Sets the triggers of whoever is on stage.
class RurirUzizInventorAnimationControlller : public engine::Component {
 public:
  int AnimatorIndex = 0;

  void Greet() { TriggerOneOf(_greetStrings); }
  void Lose() { TriggerOneOf(_loseStrings); }
  void Win() { Trigger(_victoryString); }
  void EndTalk() { Trigger(_endTalkString); }
  void DecisionMade(bool isBid) {
    if (isBid) {
      Win();
    } else {
      Lose();
    }
  }

 private:
  void Trigger(const std::string& name);
  void TriggerOneOf(const std::vector<std::string>& names);

  std::vector<engine::Ref<engine::Animator>> _animators;  // in the order of the stage's inventors
  std::vector<std::string> _greetStrings, _loseStrings;
  std::string _victoryString, _endTalkString;
  COMPONENT(RurirUzizInventorAnimationControlller, engine::Component)
};

// Opens the curtains on an inventor and a product.
class RurirUzizStageController : public engine::Component {
 public:
  void BringInInventor(float time);
  void BringOutInventor(float time) { StartRoutine(MoveCurtains(time, true)); }
  engine::Routine MoveCurtains(float time, bool isClosing);
  void Clear();  // empty, behind closed curtains
  void OnCreated() override;

 private:
  void PlaceCurtains(float openShare);

  engine::Ref<engine::Transform> _productSpawnPoint;
  std::vector<engine::Ref<engine::Transform>> _curtainsTransforms;  // placed closed; the first opens to the right
  float _movementAmount = 2;                                        // metres
  engine::Ref<RurirUzizInventorAnimationControlller> _animationController;
  std::vector<engine::Ref<engine::SceneObject>> _maleAndFemaleInventors;
  engine::SceneEvent _onCurtainsOpened;

  engine::Ref<engine::SceneObject> _currentlySpawnedProduct;
  std::vector<engine::Vector3> _goalPositions;  // closed
  int _currentInventorIndex = 0;
  COMPONENT(RurirUzizStageController, engine::Component)
};

// Tilts the camera to the testing table and zooms it on the stage, one move after the other.
class RurirUzizCameraController : public engine::Component {
 public:
  SceneEventBool CameraZoomChanged;  // at a zoom's end; true: in

  static float EaseSine(float t, bool isIn);
  engine::Routine CameraChangeLook(bool isGoingDown);
  engine::Routine ChangeCameraZoom(bool isZoomingin);
  void RotateCamera(bool isGoingDown) { StartRoutine(CameraChangeLook(isGoingDown)); }
  void ZoomCamera(bool isZoomingIn) { StartRoutine(ChangeCameraZoom(isZoomingIn)); }
  void ResetView();

 private:
  engine::Routine Move(std::vector<float> ends, float seconds, bool isIn, void (*apply)(float));

  std::vector<float> _startAndEndingCameraAngle{5, 35};  // degrees: the stage, the table
  float _cameraTransitionTime = 0.5f;                    // seconds
  std::vector<float> _startAndEndingCameraZoom{50, 40};  // fields of view
  float _zoomTime = 0.4f;                                // seconds
  bool _isInAction = false;
  COMPONENT(RurirUzizCameraController, engine::Component)
};

// The turning pedestal, which rises into a spotlight while the camera is zoomed in.
class RurirUzizProductPlatformController : public engine::Component {
 public:
  void SetPlatformUp(bool isPlatformUp);
  void OnCreated() override;
  void OnLateFrame() override;

 private:
  engine::Routine MoveCRT();

  engine::Vector3 _maskVec{1, 0, 1};  // what is kept of its place
  float _rotationSpeed = 30;          // degrees a second
  float _riseRotationSpeed = 300;
  float _riseAmount = 0.3f;  // metres
  float _riseTimer = 0.5f;   // seconds
  engine::Ref<engine::SceneObject> _platformLight;
  engine::Ref<RurirUzizCameraController> _cameraController;

  bool _isPlatformUp = false;
  bool _isInTransition = false;
  engine::RoutineHandle _c;
  float _startY = 0;
  float _goalY = 0;
  COMPONENT(RurirUzizProductPlatformController, engine::Component)
};
