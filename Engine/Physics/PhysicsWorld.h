#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Engine/Physics/Bullet.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Joint.h"
#include "Engine/Physics/Shapes.h"
#include "Engine/Scene/Scene.h"

namespace engine {

class PhysicsWorld;

struct Pose {
  Vector3 position;
  Quaternion rotation;
  bool operator==(const Pose&) const = default;
};
inline btTransform ToBullet(const Pose& pose) { return btTransform(ToBullet(pose.rotation), ToBullet(pose.position)); }
inline Pose FromBullet(const btTransform& place) {
  return {FromBullet(place.getOrigin()), FromBullet(place.getRotation())};
}

// A new position, a new rotation, or both: what isn't named stays as it is.
struct PoseChange {
  std::optional<Vector3> position;
  std::optional<Quaternion> rotation;
  explicit operator bool() const { return position || rotation; }
  Pose Of(const Pose& pose) const { return {position.value_or(pose.position), rotation.value_or(pose.rotation)}; }
};

// A running collider in the simulation. One without a body, and every trigger, is an object of its own there; the
// others make up the shape of their body.
struct ColliderState {
  explicit ColliderState(Collider& owner) : owner(owner) {}
  btTransform GetPlace() const;  // of the shape's middle, in the world
  bool IsMet() const;            // by queries and triggers
  bool IsSolid() const { return !isTrigger && IsMet(); }

  Collider& owner;
  PhysicsWorld* world = nullptr;
  BodyState* body = nullptr;
  SolidShape solid;
  btTransform place =
      btTransform::getIdentity();  // of the shape's middle: seen from the body's object, or in the world
  std::unique_ptr<btCollisionObject> object;
  int id = -1;          // in its world, until it is disabled
  int staleIndex = -1;  // among those to be looked at
  int layer = 0;
  bool isTrigger = false;
  float friction = 0, bounciness = 0;
  unsigned since = 0;         // the step after which it came
  bool isMover = false;       // stands without a body, but was moved or reshaped since then
  bool isSwitchedOn = false;  // it was there before it came, but off
  unsigned hooks = 0;         // of all components that hear of its contacts
  unsigned hooksStep = ~0u;   // when that was found out
};

// A running body in the simulation. Bullet places bodies by their mass centre and main axes, the engine by their
// object.
struct BodyState {
  BodyState(Rigidbody& owner, PhysicsWorld& world);
  ~BodyState();

  btTransform GetPlace() const { return isCentered ? rigid.getWorldTransform() : rigid.getWorldTransform() * fromMass; }
  Pose GetPose() const { return FromBullet(GetPlace()); }  // of the object
  void SetPlace(const btTransform&);                       // of the object, with its colliders; what lay on it wakes up
  void MoveTriggers();                                     // along with the body
  void Put(const PoseChange& change);                      // without a way there, in place of a move that was asked for
  void Jump(const PoseChange& change);                     // at once; the transform follows with the next step
  void Move(const PoseChange& change);  // as a game asks for: at once too, or in the next step if it is kinematic
  void Follow();                        // the transform, where others moved that
  void Carry(const Pose& carried);      // the way that its transform was, from where that was shown
  bool RidesOn(const BodyState& other) const;
  void Publish();               // what the step did to it; after its parents
  void Show(const Pose& pose);  // by the transform
  void RememberShown();
  // Takes over what was written to the body's fields.
  void ReadSettings(float step, bool isForced = false);
  void Prepare(float step);
  void ForgetForces();
  void BuildShape();

  Rigidbody& owner;
  PhysicsWorld* world;
  btVector3 inertia{0.1f, 0.1f, 0.1f};  // for a mass of 1
  btCompoundShape compound;             // where it has several colliders
  btRigidBody rigid;
  btTransform toMass = btTransform::getIdentity();    // mass centre and main axes, as seen from the object
  btTransform fromMass = btTransform::getIdentity();  // the other way round
  bool isCentered = true;
  bool isShapeStale = false;
  std::vector<ColliderState*> colliders;  // triggers too
  bool hasTriggers = false;
  std::vector<JointState*> joints;

  // What the next step takes.
  btVector3 velocityChange{0, 0, 0}, spinChange{0, 0, 0}, acceleration{0, 0, 0}, spinAcceleration{0, 0, 0};
  bool hasForces = false;
  PoseChange target;  // for a kinematic one

  struct Settings {
    float mass, drag, angularDrag, maximumSpin, step;
    bool isKinematic, usesGravity, detectsCollisions;
    int constraints;
    CollisionDetection detection;
    bool operator==(const Settings&) const = default;
  };
  Settings settings;  // as Bullet has them

  int depth = 0;          // how many ancestors its object has
  int held = FreezeNone;  // the ways in which the step that runs leaves it to its parent
  bool isMoved = false;   // by the step that runs
  bool isAhead = false;   // of its transform, which follows with the next step
  Pose from, to;          // after the last two steps, for interpolation
  Pose shown;             // where its transform is since that was last written here
  Pose shownLocal;
  Transform* shownParent = nullptr;
};

struct JointState {
  JointState(Joint& owner, BodyState& body, BodyState* other);
  ~JointState();
  void Build();  // anew when a mass centre has moved

  Joint& owner;
  BodyState* body;
  BodyState* other;               // none: the world
  btTransform frame, otherFrame;  // where they meet, as seen from their objects
  std::unique_ptr<btTypedConstraint> constraint;
};

// The bodies and colliders of all scenes that share one physics.
class PhysicsWorld {
 public:
  static PhysicsWorld& Of(const Scene* scene);  // none for the common one
  static void SyncAll();                        // with the transforms
  static void StepAll(float seconds);           // those that simulate by themselves
  static void BlendAll(float remainder);        // places interpolated bodies between their last two steps
  static void UnblendAll();                     // and back to where the last one left them

  explicit PhysicsWorld(const Ref<Scene>& scene);

  void Add(ColliderState& collider);
  void Remove(ColliderState& collider);
  void Add(BodyState& body);
  void Remove(BodyState& body);
  void MarkStale(ColliderState& collider);
  void MarkStale(BodyState& body);
  void MarkStale(Joint& joint) { _staleJoints.push_back(&joint); }
  void GiveNewId(ColliderState& collider);  // so that what it touches hears no end
  void WakeAround(const btCollisionObject& object);

  void Settle();      // brings everything that is stale in line
  void ReadShapes();  // takes over the sizes and meshes that were written to colliders; quick enough for every query
  void Step(float seconds);
  void FindBoxes();  // where queries begin to search: Bullet's own are those from before the last step

  // The colliders that one of Bullet's objects stands for.
  template <class Take>
  static void EachCollider(const btCollisionObject& object, const Take& take) {
    if (object.getUserIndex2() != kBody) {
      take(*static_cast<ColliderState*>(object.getUserPointer()));
    } else {
      for (ColliderState* collider : static_cast<BodyState*>(object.getUserPointer())->colliders)
        if (!collider->isTrigger) take(*collider);
    }
  }

  // The colliders that may reach into an upright box.
  template <class Take>
  void EachNear(const btVector3& min, const btVector3& max, const Take& take) {
    struct Finder : btBroadphaseAabbCallback {
      const Take& take;
      explicit Finder(const Take& take) : take(take) {}
      bool process(const btBroadphaseProxy* proxy) override {
        EachCollider(*static_cast<btCollisionObject*>(proxy->m_clientObject), take);
        return true;
      }
    } finder(take);
    _broadphase.aabbTest(min, max, finder);
  }

  DynamicsWorld& GetBullet() { return _bullet; }
  btDbvtBroadphase& GetBroadphase() { return _broadphase; }

 private:
  // Two colliders that touch, or a trigger with one in it.
  struct Touch {
    std::uint64_t key;     // both ids, and whether it is a trigger's
    unsigned since, seen;  // steps
    int firstPoint;
  };
  struct TouchPoint {
    ContactPoint point;
    int next;
  };
  enum class EventKind { Begin, Stay, End };
  struct Event {
    EventKind kind;
    bool isTrigger;
    Ref<Collider> a, b;
    int firstPoint, pointCount;
  };

  // A collider's measures, and what they were when its shape was made.
  struct Measures {
    std::span<const std::byte> now;
    std::array<std::byte, 24> seen;
    bool AreAsSeen() const;
  };

  bool IsEmpty() const;
  void ReadFields();  // takes over everything that was written to colliders
  void SortBodies();
  void Settle(ColliderState& collider);
  void PlaceObject(ColliderState& collider);
  void DropObject(ColliderState& collider);
  void DropShape(ColliderState& collider);
  void LeaveBody(ColliderState& collider);
  void CollectCollisions();
  void CollectTriggers();
  void CheckTrigger(ColliderState& a, ColliderState& b);
  Touch* Find(int a, int b, bool isTrigger, bool mayBegin, int& hint);  // the hint is where it was last
  void Rehash(std::size_t size);
  unsigned HooksOf(int id);
  void PlanEvents();
  void Plan(const Touch& touch, EventKind kind);
  void TellEvents();

  const Ref<Scene> _scene;  // none for the common one
  btDefaultCollisionConfiguration _configuration;
  Dispatcher _dispatcher{&_configuration};
  btDbvtBroadphase _broadphase;
  btSequentialImpulseConstraintSolver _solver;
  StandingFilter _filter;
  DynamicsWorld _bullet{&_dispatcher, &_broadphase, &_solver, &_configuration};

  std::vector<BodyState*> _bodies;         // parents before children, as of the last step
  std::vector<ColliderState*> _colliders;  // by id, with holes
  std::vector<Measures> _measures;         // by id
  std::vector<int> _freeIds, _leftIds;     // the latter are free once the touches have forgotten them
  std::vector<ColliderState*> _staleColliders;
  std::vector<BodyState*> _staleBodies;
  std::vector<Ref<Joint>> _staleJoints;
  std::vector<SolidShape> _oldShapes;  // bodies may still use them until they are settled

  std::vector<Touch> _touches;
  std::vector<int> _touchTable;  // finds them by key
  std::vector<TouchPoint> _touchPoints;
  std::vector<Event> _events;
  std::vector<ContactPoint> _points;  // of the events
  btVector3 _gravity{0, 0, 0};
  unsigned _step = 0;
  bool _isStayHeard = false;  // by any component of the game
  int _triggerCount = 0;
  bool _hasOldBoxes = false;
};

}  // namespace engine
