#pragma once

#include <array>

#include "Engine/Navigation/Navigation.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Scene/Callback.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Play/Steering.h"

// Walks to where it is sent, and pulls the rope once it has a place on it.
class ZoraVidUviCharacterController : public engine::Component {
 public:
  SafeEvent<engine::Ref<ZoraVidUviCharacterController>> OnDie;  // as a ragdoll
  engine::Ref<engine::NavigationAgent> Agent;
  int Team = -1;
  engine::Ref<engine::Rigidbody> RagdollCharacterTemplate;
  float RagdollSpeed = 0;  // metres per second
  float Power = 1;
  float PowerUpScaleFactor = 1.2f;  // for each point of power that it gains
  engine::Ref<engine::SceneObject> SmokeDieEffect;
  engine::Ref<SimpleAnimationController> AnimationController;

  void SetPosition(const engine::Vector3& position, const engine::Quaternion& rotation);
  // The target moves along with that transform. Once that is gone, it counts as reached.
  void SetTargetPosition(const engine::Ref<engine::Transform>& localTransform, const engine::Vector3& targetPosition,
                         engine::Callback<> onDoneCallback);
  void SetPullingDirection(int dir);
  void RaisePower(int amount);
  void Dance() { AnimationController->ChangeState("Dance"); }
  void RemoveMovement();
  void SmokeDie();
  void Die(const engine::Vector3& direction);

  void OnFrame() override;

 private:
  void Walk();
  void Vanish();

  engine::Vector3 _targetPosition;
  engine::Ref<engine::Transform> _localTransform;
  std::optional<engine::Callback<>> _onDoneCallback;
  COMPONENT(ZoraVidUviCharacterController, engine::Component)
};

// Holds both teams in a triangle of slots each, and slides along x towards the stronger: the player's is below 0.
class ZoraVidUviRopeController : public engine::Component {
 public:
  using Character = engine::Ref<ZoraVidUviCharacterController>;
  static constexpr int kPlayer = 0, kEnemy = 1;

  engine::Vector3 StartOffset;  // of the enemy's front slot; the player's is opposite
  float Distance = 1.2f;        // metres between slots
  engine::Vector3 Extents;      // half the arena, around the rope's parent
  engine::Ref<engine::Transform> PlayerCharacterParent;
  engine::Ref<engine::Transform> EnemyCharacterParent;
  float NeutralZone = 1;                    // metres to either side of the middle
  int SlotsAlongTheRope = 20;               // on each side
  float MovementSpeedPerCharacterLead = 1;  // metres per second
  float DropSpeed = 2;                      // metres per second
  engine::Ref<engine::LineRenderer> RopeRenderer;

  void Setup();
  void Unsetup(bool isQuittingGameplay);
  void CustomUpdate();

  float GetPlayerCount() const { return GetPull(kPlayer); }  // the power of those who stand in place
  float GetEnemyCount() const { return GetPull(kEnemy); }
  bool RegisterCharacter(int team, const Character& character, bool doTeleport);  // false: that side is full
  Character GetCharacterToPump(int team);                                         // none while nobody is in place
  Character GetLastCharacter(int team, int offset) const;
  void DespawnCharacter(const Character& c);
  void RaisePower(const Character& character) { character->RaisePower(1); }
  void Celebrate(int team);
  void DropAll(int team);  // drags them across the middle

  engine::Vector3 GetLocalPosition(int team, int index) const;
  engine::Vector3 GetPosition(int team, int index) const;
  int GetTeamForPosition(const engine::Vector3& position) const;  // -1: nobody's
  int FindFirstFreePlayerIndex() const { return FindFirstFreeIndex(kPlayer); }
  int FindFirstFreeEnemyIndex() const { return FindFirstFreeIndex(kEnemy); }
  void RefreshRopeRenderer();

  void OnCreated() override;
  void OnDrawLines() override;

 private:
  struct Slot {
    Character Puller;  // none: it is free
    bool IsInPlace = false;
    int Pumps = 0;

    bool IsPulling() const { return Puller && IsInPlace; }
  };
  using RopeSideState = std::vector<Slot>;

  static float GetSide(int team) { return team == kEnemy ? 1 : -1; }
  const engine::Ref<engine::Transform>& GetCharacterParent(int team) const;
  float GetXAxisOffset() const;  // from row to row
  float GetZAxisOffset() const { return Distance; }
  float GetPull(int team) const;
  int FindFirstFreeIndex(int team) const;
  void PutOnSlot(int team, int index);
  void TakeHold(int team, int index, const Character& character);

  std::array<RopeSideState, 2> _slots;
  COMPONENT(ZoraVidUviRopeController, engine::Component)
};

// Throws every puller who gets into its box: its own place and scale.
class ZoraVidUviDestroyCharacterCollider : public engine::Component {
 public:
  void OnFrame() override;
  COMPONENT(ZoraVidUviDestroyCharacterCollider, engine::Component)
};

// Speeds a body up in one direction, and damps whatever it does across that.
class ZoraVidUviCharacterMovementController : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  float MaxSpeed = 0;      // metres per second
  float Acceleration = 0;  // metres per second, each second
  float Drag = 0;          // per second

  void SetTargetDirection(const engine::Vector3& stick) { _steering.Set(stick); }

  void OnPhysicsStep() override;

 private:
  Steering _steering;
  COMPONENT(ZoraVidUviCharacterMovementController, engine::Component)
};
