#pragma once

#include <string>
#include <vector>

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

class VuvavodOroEnemy;
class VuvavodOroHideable;
class VuvavodOroPuddle;

// The creature. It hides as a blob where it stands, or inside an object; what it touches wins or loses the level.
class VuvavodOroPlayerController : public engine::Component {
 public:
  enum class StateType { Idle, Moving, Shifting, Won, Dead };

  // A shared material that fades as the creature hides.
  struct HidingVisualData {
    engine::Ref<engine::Material> Material;
    std::string ColorPropertyName = "_TintColor";
    engine::Vector2 AlphaRange{0, 1};  // hidden, visible

    void Update(float t) const;
    RECORD(HidingVisualData)
  };

  engine::Ref<engine::Rigidbody> MainRigidbody;
  std::vector<engine::Ref<engine::ParticleSystem>> Tentacles;
  SafeEvent<StateType> OnCurrentStateChanged;  // not for the beginning and the end of Shifting
  engine::SceneEvent OnHide;
  engine::SceneEvent OnUnhide;
  SceneEventBool OnIsHiddenChanged;            // whenever the flag is set, also to what it was
  SceneEventFloat OnVelocityMagnitudeChanged;  // of the steering, 0 to 1
  engine::SceneEvent OnDie;
  engine::Ref<engine::SceneObject> retryBtn;  // found by its name

  StateType GetCurrentState() const { return _currentState; }
  void SetCurrentState(StateType state);
  bool IsHidden() const { return _isHidden; }
  void SetHidden(bool isHidden);

  void SetVelocity(const engine::Vector2& delta);  // the joystick's: x is positive to the left
  void ChangeHiddenState(bool isAfterExplosion);
  void ShiftPosition(bool newHidden, bool isPuddle);
  void MoveOutOfHideableItem(const engine::Ref<VuvavodOroHideable>& hideable);
  void UpdateHidingVisuals(float t);  // 0 hidden, 1 visible
  void UpdateTentacles(float velocityMagnitude);
  void Win();
  void Die();

  engine::Routine ShowAds();
  engine::Routine ShowTryBtn(float waitTime);  // real seconds
  engine::Routine WaitTime(float waitTime);

  void OnFirstFrame() override;
  void OnDestroyed() override { UpdateHidingVisuals(1); }
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;  // guards: one may have come onto it while it was hidden
  void OnTriggerExit(engine::Collider& other) override;

 private:
  bool HasEnded() const { return _currentState == StateType::Won || _currentState == StateType::Dead; }
  void End(StateType state);
  void Move();
  void Stand();
  void BeginShift(bool newHidden);
  void ShiftFreely(bool newHidden);
  void ChooseHideable();
  void ShapeForms(float upright);  // 0 blob, 1 upright
  engine::Routine ShiftCRT(bool newHidden, bool isPuddle, engine::Vector3 currentPos, engine::Vector3 targetPos,
                           bool changeRigidbodyPosition);
  void SettleWithHideable();
  void FindRetryButton();

  bool _inputEnabled = true;
  float _speed = 5;  // metres per second
  engine::Vector3 _normalizedInputVelocity;
  float _shiftDuration = 0.2f;  // seconds
  float _timeToHide = 0.5f;     // seconds of standing still
  float _currentTimeToHide = 0;
  bool _didHaveMovementToAutohide = false;
  std::vector<HidingVisualData> _hidingVisualDataList;
  engine::LayerMask _enemyKillLayerMask = engine::LayerMask::All();  // of the guards' vulnerable colliders
  StateType _currentState = StateType::Idle;
  bool _isHidden = false;
  bool _isBlob = false;
  bool _scaleTransforms = false;  // one form shrinks as the other grows
  engine::Ref<engine::Renderer> _humanoidRenderer;
  engine::Ref<engine::Transform> _sphereRoot;
  engine::Ref<engine::Transform> _humanoidRoot;  // is put where the tentacles' top is
  engine::Ref<engine::Transform> _tentacleRoot;
  engine::Vector3 _tentacleRootTopLocalPosition{0, 1.25f, 0};  // top: upright; bottom: as a blob
  engine::Vector3 _tentacleRootBottomLocalPosition{0, 0.25f, 0};
  float _tentacleRootTopScale = 1;
  float _tentacleRootBottomScale = 0.5f;
  float _tentacleRootTopGravity = 0.75f;
  float _tentacleRootBottomGravity = 0;
  engine::Ref<VuvavodOroPuddle> _currentPuddle;
  engine::Ref<VuvavodOroHideable> _currentHideable;
  std::vector<engine::Ref<VuvavodOroHideable>> _availableHideableList;
  engine::Vector3 _outsidePosition;
  COMPONENT(VuvavodOroPlayerController, engine::Component)
};
