#pragma once

#include <box2d.h>

#include <map>
#include <optional>
#include <tuple>
#include <vector>

#include "Engine/Physics2D/Collider2D.h"

namespace engine {

// A running 2D collider in the simulation.
struct Collider2DState {
  unsigned id = 0;
  b2Body* body = nullptr;                        // that of its Rigidbody2D, or its own that stands still
  Ref<Rigidbody2D> owner;                        // of the body; none if that is its own
  std::vector<Vector2> outline;                  // as seen from the body
  float radius = 0;                              // of a circle
  std::vector<b2Fixture*> pieces;                // Box2D knows only convex shapes with few corners
  std::tuple<bool, float, float, int> settings;  // trigger, friction, bounciness, layer
  Vector3 place;                                 // x, y and degrees of a body of its own
  bool wasStepped = false;
  bool isMover = false;  // has a body of its own, but was moved since it came
};

// Everything physical in the plane, on Box2D. There is little of it in a game, so each step looks at all of it.
class World2D {
 public:
  static World2D& Get();
  World2D();

  void Step(float seconds);

  void Add(Rigidbody2D& body);
  void Remove(Rigidbody2D& body);
  void Add(Collider2D& collider);
  void Remove(Collider2D& collider);

 private:
  struct Touch {
    Ref<Collider2D> a, b;
    unsigned since, seen;
    std::vector<ContactPoint2D> points;
  };
  using TouchKey = std::tuple<unsigned, unsigned, bool>;  // both ids, the lower first, and whether it is a trigger's

  void Settle(Collider2D& collider);
  void Leave(Collider2DState& state);
  void BuildPieces(Collider2D& collider);
  void CollectTriggers();
  Touch& Note(Collider2D& a, Collider2D& b, bool isTrigger);
  void TellContacts();

  struct Filter : b2ContactFilter {
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
  } _filter;
  b2World _world;
  std::vector<Rigidbody2D*> _bodies;
  std::vector<Collider2D*> _colliders;
  std::map<TouchKey, Touch> _touches;
  unsigned _lastId = 0;
  unsigned _step = 0;
};

}  // namespace engine
