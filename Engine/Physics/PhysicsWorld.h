#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <tuple>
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

// A running collider in the simulation. One without a body, and every trigger, is an object of its own there; the
// others make up the shape of their body.
struct ColliderState {
  explicit ColliderState(Collider& owner) : owner(owner) {}
  btTransform GetPlace() const;  // of the shape's middle, in the world
  bool IsMet() const;            // by queries and triggers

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
  unsigned since = 0;        // the step after which it came
  bool isMover = false;      // stands without a body, but was moved since then
  unsigned hooks = 0;        // of all components that hear of its contacts
  unsigned hooksStep = ~0u;  // when that was found out
};

// A running body in the simulation. Bullet places bodies by their mass centre and main axes, the engine by their
// object.
struct BodyState {
  BodyState(Rigidbody& owner, PhysicsWorld& world);
  ~BodyState();

  btTransform GetPlace() const { return isCentered ? rigid.getWorldTransform() : rigid.getWorldTransform() * fromMass; }
  Pose GetPose() const;               // of the object
  void SetPlace(const btTransform&);  // of the object, with its colliders; what lay on it wakes up
  void MoveTriggers();                // along with the body
  void Jump(const Pose& pose);        // at once; the transform follows with the next step
  void Move(const Pose& pose);        // as a game asks for: at once too, or in the next step if it is kinematic
  void Follow();                      // the transform, where others moved that
  void Show(const Pose& pose);        // by the transform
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
  bool hasTarget = false;  // for a kinematic one
  Pose target;

  using Settings = std::tuple<float, float, float, float, float, bool, bool, bool, int, CollisionDetection>;
  Settings settings;  // as Bullet has them

  bool isMoved = false;  // by the step that runs
  bool isAhead = false;  // of its transform, which follows with the next step
  Pose from, to;         // after the last two steps, for interpolation
  Pose shown;            // where its transform is since that was last written here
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
  void ReadFields();  // takes over what was written to colliders since the last frame and step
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

  bool IsEmpty() const;
  void Settle(ColliderState& collider);
  void PlaceObject(ColliderState& collider);
  void DropObject(ColliderState& collider);
  void DropShape(ColliderState& collider);
  void LeaveBody(ColliderState& collider);
  void Publish();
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

  std::vector<BodyState*> _bodies;
  std::vector<ColliderState*> _colliders;  // by id, with holes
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
  long long _readFrame = -1;
  bool _hasOldBoxes = false;
};

}  // namespace engine
