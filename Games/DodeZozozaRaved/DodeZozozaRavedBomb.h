#pragma once

#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/Motions.h"

// The places in a level that the robot and the camera go by.
class DodeZozozaRavedLevelData : public engine::Component {
 public:
  const engine::Ref<engine::Transform>& GetBombPositionReferenceTransform() const {
    return bombPositionReferenceTransform;
  }
  const engine::Ref<engine::Transform>& GetCameraSourceReferenceTransform() const {
    return _cameraSourceReferenceTransform;
  }

 private:
  engine::Ref<engine::Transform> bombPositionReferenceTransform;   // where the robot stops
  engine::Ref<engine::Transform> _cameraSourceReferenceTransform;  // the first view, and that of a loss
  COMPONENT(DodeZozozaRavedLevelData, engine::Component)
};

// Marks a bomb.
class DodeZozozaRavedBombBase : public engine::Component {
  COMPONENT(DodeZozozaRavedBombBase, engine::Component)
};

// What the wires of each ID look like.
class DodeZozozaRavedWireColorController : public engine::Component {
 public:
  struct MaterialData {
    std::string ID;
    engine::Ref<engine::Material> Material;
    RECORD(MaterialData)
  };
  inline static Singleton<DodeZozozaRavedWireColorController> Instance;

  engine::Ref<engine::Material> GetMaterialForID(const std::string& id) const;

 private:
  engine::Ref<engine::Material> _defaultMaterial;
  std::vector<MaterialData> _materialDataList;
  COMPONENT(DodeZozozaRavedWireColorController, engine::Component)
};

// Can be cut once, after an event has activated it.
class DodeZozozaRavedWireController : public engine::Component {
 public:
  engine::SceneEvent OnCut;
  SafeEvent<DodeZozozaRavedWireController&> OnCutWire;

  const std::string& GetID() const { return _id; }
  bool IsCut() const { return _isCut; }
  bool IsActive() const { return _isActive; }
  void Activate() { _isActive = true; }
  void Cut();

  void OnFirstFrame() override;

 private:
  void Wear(const engine::Ref<engine::Material>& material);

  std::string _id = "ID";
  engine::Ref<engine::Material> _inactiveMaterial;  // once it is cut
  std::vector<engine::Ref<engine::Renderer>> _rendererList;
  bool _isCut = false;
  bool _isActive = false;
  COMPONENT(DodeZozozaRavedWireController, engine::Component)
};

// Wins the level when all listed wires are cut, and loses it at any other.
class DodeZozozaRavedBombController : public engine::Component {
 public:
  SafeEvent<DodeZozozaRavedWireController&> OnCutWire;

  int GetWireCount() const { return static_cast<int>(_wireList.size()); }
  engine::Ref<DodeZozozaRavedWireController> GetWireAtIndex(int index) const { return _wireList.at(index); }
  int GetIDToCutCount() const { return static_cast<int>(_idsToCutList.size()); }
  engine::Ref<DodeZozozaRavedWireController> GetWireAtIDToCutIndex(int index) const;  // may be none
  std::vector<engine::Ref<DodeZozozaRavedWireController>> GetWiresToCut() const;      // those that are there

  void OnFirstFrame() override;

 private:
  void Judge(DodeZozozaRavedWireController& wire);

  std::vector<std::string> _idsToCutList;
  std::vector<engine::Ref<DodeZozozaRavedWireController>> _wireList;
  COMPONENT(DodeZozozaRavedBombController, engine::Component)
};

// A part that turns by a fixed amount when it is told to, so many times at most.
class DodeZozozaRavedTurningPart : public engine::Component {
 public:
  enum class StateType { Waiting, Rotating };
  struct RotatedEventData {
    engine::SceneEvent OnRotated;
    RECORD(RotatedEventData)
  };

  engine::SceneEvent OnRotationStart;
  engine::SceneEvent OnRotated;
  std::vector<RotatedEventData> OnRotatedEventList;  // one for each turn

  bool HasTurnsLeft() const { return _currentRotationCount < _maxRotationCount; }
  void Rotate();

 protected:
  DodeZozozaRavedTurningPart(float time, const engine::Vector3& offset)
      : _rotationTime(time), _rotationEulerAngleOffset(offset) {}
  virtual engine::Routine TurnCRT() = 0;

  float _rotationTime;  // seconds
  engine::Curve _rotationCurve = engine::Curve::EaseInOut();
  engine::Vector3 _rotationEulerAngleOffset;  // degrees

 private:
  engine::Routine RotateCRT();

  int _maxRotationCount = 1;
  int _currentRotationCount = 0;
  StateType _currentState = StateType::Waiting;
  COMPONENT(DodeZozozaRavedTurningPart, engine::Component)
};

// A cover, or the whole bomb: turns about its own axes.
class DodeZozozaRavedBombRotationController : public DodeZozozaRavedTurningPart {
 public:
  DodeZozozaRavedBombRotationController() : DodeZozozaRavedTurningPart(0.5f, {-120, 0, 0}) {}

 private:
  engine::Routine TurnCRT() override;

  engine::Ref<engine::Transform> _rotationTransform;
  COMPONENT(DodeZozozaRavedBombRotationController, DodeZozozaRavedTurningPart)
};

// What the gripper turns: the offset is added to its angles.
class DodeZozozaRavedBombPoleController : public DodeZozozaRavedTurningPart {
 public:
  DodeZozozaRavedBombPoleController() : DodeZozozaRavedTurningPart(1, {0, 180, 0}) {}

 private:
  engine::Routine TurnCRT() override;

  engine::Ref<engine::Transform> _rotationTransformPivot;
  COMPONENT(DodeZozozaRavedBombPoleController, DodeZozozaRavedTurningPart)
};

// Comes out when it was turned far enough, either way.
class DodeZozozaRavedBombScrewController : public engine::Component {
 public:
  engine::SceneEvent OnUnscrew;  // at every further turn too

  bool IsUnscrewed() const { return _isUnscrewed; }
  void Rotate(float amount);  // degrees

  void OnFirstFrame() override { _currentRotationAmountToUnscrew = _rotationAmountToUnscrew; }

 private:
  engine::Ref<engine::Transform> _rotateTransform;
  engine::Vector3 _rotationAxis{0, 0, 1};
  float _rotationAmountToUnscrew = 720;  // degrees
  float _currentRotationAmountToUnscrew = 0;
  bool _isUnscrewed = false;
  COMPONENT(DodeZozozaRavedBombScrewController, engine::Component)
};

// Tells when all its screws are out.
class DodeZozozaRavedBombScrewPanelController : public engine::Component {
 public:
  engine::SceneEvent OnAllUnscrewed;

  void OnFirstFrame() override;

 private:
  void CheckScrews();

  std::vector<engine::Ref<DodeZozozaRavedBombScrewController>> _screwList;
  COMPONENT(DodeZozozaRavedBombScrewPanelController, engine::Component)
};
