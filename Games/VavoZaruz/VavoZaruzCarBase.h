#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Geometry/BezierRoad.h"
#include "ZidFramework/Meta/Racers.h"

// A bonus that fades evenly to nothing.
struct JDBuff {
  std::string ID;
  float StartValue = 0;
  float Duration = 0, CurrentDuration = 0;  // seconds
  JDBuff Clone() const { return *this; }
  RECORD(JDBuff)
};

// The sum of its buffs, of which no two have the same ID.
struct JDStat {
  float DefaultValue = 0;
  std::vector<JDBuff> Buffs;

  int GetBuffIDIndex(const JDBuff& buff) const;  // -1: not there
  void AddBuff(JDBuff buff);
  void Update(float deltaTime);
  void RecalculateValue();
  void Clear();
  RECORD(JDStat)
};

enum class VavoZaruzCollisionType { Front, Back, Side };  // where this car was hit

// What the player's car and its rivals share. Speeds are units a second along the road.
class VavoZaruzCarBase : public GameplayBehaviourBase, public IEntityID {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rigidbody> RB, MyRigidbody;
  engine::Ref<engine::Collider> Col;
  engine::Ref<engine::SceneObject> TrailRootObject;
  std::vector<engine::Ref<engine::TrailRenderer>> TrailsList;
  float CarLength = 4.32f, CarWidth = 2.75f;
  float TAccelerationInUnits = 25, TDecelerationInUnits = 15;
  float MaxTSpeedInUnits = 100;  // the player's
  float FinishSpeed = 100, FinishDeceleration = 50;

  // Contacts
  float SideCollisionPercentageLength = 0.95f;  // share of its length within which they count as sideways
  float SpeedReductionOnCollisionFactor = 0.5f;
  engine::Ref<engine::SceneObject> CollisionVFX;
  bool UseBackBumpBuff = true;
  float BackBumpSpeedToAdd = 0;
  float BackBumpTOffsetUnits = 2;
  JDStat BackBumpMaxSpeedStat;
  JDBuff BackBumpMaxSpeedBuff;

  // Being pushed off the road
  bool CanUpdatePosition = true;  // until then
  float PushForce = 100;          // sideways speed
  float PushForwardSpeedFactor = 1;
  engine::Vector2 AngularVelocityRange{30, 90};
  engine::Vector2 SidedForceAngleZRange{30, 90};  // degrees upwards
  float YStopThreshold = -10;

  // The slipstream: more top speed close behind another car
  bool UseAirForceSpeed = true;
  float AirForceMaxSpeed = 25;
  float AirForceTBehindUnits = 2;
  float AirForceMaxSpeedGainPerSec = 5, AirForceMaxSpeedLossPerSec = 3;
  float AirForceCarWidthFactor = 1;
  float MinSpeedFactorForEmission = 0.1f;
  engine::Vector2 EmissionRange{0, 200};
  std::vector<engine::Ref<engine::ParticleSystem>> AirForcePSList;

  // Jumps move only what is seen
  engine::Ref<engine::Transform> JumpTransform, JumpTransformChild;
  engine::Curve JumpCurve, JumpRotationCurve;
  float JumpHeight = 10;
  engine::Vector3 JumpTotalRotationDelta360{0, 0, 2}, JumpTotalRotationDelta360Child{0, 0, 2};  // whole turns
  bool UseRandomRotationDirection = true;
  bool DisableCollidersWhileJumping = true;
  engine::Ref<engine::Collider> Collider;
  std::vector<engine::Ref<engine::SceneObject>> JumpObjectsToDisable, JumpObjectsToEnable;

  bool CanUpdate = false;
  int CurrentSegmentIndex = 0;
  float CurrentTValue = 0;
  float XPositionCurrent = 0, XOffsetBase = 0, XPositionFinalDirectInput = 0;  // to the right of the centre line
  float CurrentTSpeedInUnits = 0;
  float AirForceMaxSpeedCurrentValue = 0;
  int MyCurrentOrder = 0;  // the leader's is 0
  bool IsFinishSlowingDown = false, IsInAir = false;
  SafeEvent<int> OnMyOrderChanged;
  SafeEvent<float> OnXOffsetDirectionChanged;  // -1 at the left limit, 1 at the right one

  virtual float MaxTSpeedFinal() const = 0;
  virtual float GetFinalT() const { return CurrentSegmentIndex + CurrentTValue; }
  virtual void SetNewOrder(int order);
  int GetCurrentLaneIndex() const;
  RoadFrame GetRoadFrame() const;
  bool IsBehind(const VavoZaruzCarBase& other, float units, float widthFactor) const;
  float GetFovMinSpeed() const { return MaxTSpeedInUnits; }
  float GetFovMaxSpeed() const { return MaxTSpeedInUnits + AirForceMaxSpeed; }
  float GetFovCurrentSpeed() const { return CurrentTSpeedInUnits; }

  static VavoZaruzCollisionType GetCollisionType(const VavoZaruzCarBase& a, const VavoZaruzCarBase& b);
  static void ApplyCollision(VavoZaruzCollisionType type, VavoZaruzCarBase& a, VavoZaruzCarBase& b);
  virtual void SlowDownOnCollision();
  virtual void SidePush(bool isFromLeft);
  void AddBackBumpBuff();
  void TestAddBuff() { BackBumpMaxSpeedStat.AddBuff(BackBumpMaxSpeedBuff); }
  void UpdateAirForce(bool checkPlayerToo);
  void StopAirForceVFX();
  void Jump(float duration);
  void EnableTrails();
  void ClearTrails();
  void Teleport(const engine::Vector3& offset);

  void Setup() override;
  void Stop() override;
  void OnReset() override;
  void OnPhysicsStep() override;

 protected:
  float GetSpeedBonus() const;
  void UpdateSpeed();
  void Brake();
  void StopDrifting();
  void ShowContact(const engine::Vector3& point);
  void EndJump();

 private:
  engine::Routine JumpCRT();
  void SetInAir(bool isInAir);
  void SetAirForceEmission(float rate);

  float _jumpDuration = 0;
  engine::Vector3 _restPosition;
  engine::Quaternion _restRotation, _childRestRotation;
  COMPONENT(VavoZaruzCarBase, GameplayBehaviourBase)
};

// A trigger on the road that throws each car into the air once, and changes its speed.
class VavoZaruzPickupBarrier : public engine::Component {
 public:
  bool IsPlayerOnly = true;
  bool IsSpeedChangePercentage = true;
  float SpeedChange = -50;
  bool UseBuff = false;
  JDBuff BuffToAdd;  // its duration is the jump's too
  engine::SceneEvent OnTriggerEnterEvent, OnPlayerTriggerEnterEvent;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  std::vector<engine::Ref<VavoZaruzCarBase>> _carsEntered;
  COMPONENT(VavoZaruzPickupBarrier, engine::Component)
};
