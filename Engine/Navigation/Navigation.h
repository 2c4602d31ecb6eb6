#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {

// Who is to walk: what is too narrow, low, steep or high for them is no way.
struct Walker {
  float Radius = 0.5f;
  float Height = 2;
  float MaximumSlope = 45;  // degrees
  float MaximumStep = 0.4f;
  RECORD(Walker)
};

// A level's ground, prepared beforehand: what the colliders of an object and of all below it leave to walk on.
class NavigationData : public DataAsset {
 public:
  Ref<SceneObject> Source;  // a template or an object of the scene; triggers, agents and obstacles don't count
  engine::Walker Walker;
  ASSET(NavigationData, DataAsset)
};

// A way that was looked for.
struct NavigationPath {
  enum class State { Invalid, Partial, Complete };  // partial: it ends as near as one can get
  State Status = State::Invalid;
  std::vector<Vector3> Corners;  // with both ends

  void Clear() { *this = {}; }
  int GetCorners(std::span<Vector3> buffer) const;  // as many as it holds; how many that were
  float GetLength() const;

 private:
  friend class NavigationAgent;
  friend struct Navigation;
  std::vector<unsigned> _polygons;
};

// Where one can walk, in all loaded scenes.
struct Navigation {
  static void Add(const Ref<NavigationData>& data);
  static void RemoveAll();  // agents stand still then; twice is harmless
  static std::optional<Vector3> FindNearest(const Vector3& point, float distance);
  // False if there is no way at all; a way that ends before its goal is Partial.
  static bool FindPath(const Vector3& from, const Vector3& to, NavigationPath& path);

  static void Walk(float seconds);  // all agents, once a frame
};

// Builds the ground from the colliders of its object and all below it while the game runs, at once: when enabled, and
// whenever told to. It is gone while disabled.
class NavigationSurface : public Component {
 public:
  engine::Walker Walker;
  LayerMask Layers = LayerMask::All();
  bool BuildsWhenEnabled = true;

  void Build();
  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(NavigationSurface, Component)
};

// Cuts a hole into the ground where it stands, while enabled. Ways lead round it. The hole follows its place and its
// fields from frame to frame; its colliders are no part of the ground.
class NavigationObstacle : public Component {
 public:
  enum class Shapes { Capsule, Box };
  Shapes Shape = Shapes::Capsule;
  Vector3 Center;
  Vector3 Size{1, 1, 1};  // of a box
  float Radius = 0.5f;    // of a capsule
  float Height = 2;

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(NavigationObstacle, Component)
};

// Walks its object over the ground. It takes orders as soon as ground lies under it, from wherever its object was
// put; off the ground it is harmless: it refuses to go anywhere. It gives way to others, and is pushed out of those it
// overlaps, unless its avoidance is None.
class NavigationAgent : public Component {
 public:
  enum class Avoidances { None, Low, Medium, High, Highest };

  float Speed = 3.5f;          // units a second
  float AngularSpeed = 120;    // degrees a second
  float Acceleration = 8;      // units a second, each second
  float StoppingDistance = 0;  // from the goal
  bool SlowsDown = true;       // towards the goal
  float Radius = 0.5f;
  float Height = 2;
  float BaseOffset = 0;  // of the object above the ground
  Avoidances Avoidance = Avoidances::High;
  bool MovesObject = true;  // off: only plans; read GetNextPosition
  bool TurnsObject = true;
  bool IsStopped = false;  // keeps its way

  bool IsOnGround();
  bool SetDestination(const Vector3& destination);
  Vector3 GetDestination() const { return _destination; }
  bool CalculatePath(const Vector3& destination, NavigationPath& path);
  bool SetPath(const NavigationPath& path);
  void ResetPath();
  bool HasPath() const { return !_corridor.empty(); }
  bool IsPathPending() const { return false; }  // ways are found at once
  float GetRemainingDistance() const;           // along the way; 0 without one

  Vector3 GetVelocity() const { return _velocity; }
  void SetVelocity(const Vector3& velocity) { _velocity = velocity; }
  Vector3 GetDesiredVelocity() const { return _desired; }  // before it gives way to others
  Vector3 GetNextPosition() const { return _position; }
  bool Warp(const Vector3& point);  // to the nearest ground; false, and nothing changes, if there is none near
  void Move(const Vector3& way);    // along the ground, no further than its edge

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(NavigationAgent, Component)

 private:
  friend struct Navigation;
  using Neighbours = std::span<const NavigationAgent* const>;

  bool StandNear(const Vector3& point);
  void FindWayAgain();
  void StepTo(const Vector3& point);
  void PlaceObject() const;
  void Walk(float seconds, Neighbours neighbours, bool looksAround);
  Vector3 GetWish(float seconds) const;
  Vector3 GiveWay(const Vector3& wish, Neighbours neighbours) const;
  Vector3 GetOverlap(Neighbours neighbours) const;

  Vector3 _position;  // on the ground
  Vector3 _velocity;
  Vector3 _desired;
  Vector3 _dodge;  // what it adds to that to give way
  Vector3 _destination;
  std::vector<unsigned> _corridor;  // polygons from here to the goal
  std::vector<Vector3> _corners;    // next ones first
  unsigned _polygon = 0;
  unsigned _version = 0;  // of the ground it stands on
};

}  // namespace engine
