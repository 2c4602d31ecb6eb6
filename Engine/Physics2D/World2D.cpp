/*
 * Runs 2D bodies and colliders on Box2D and keeps them in step with the transforms of the scene.
 * Enabling a component enters it in the one shared world, and Step does the rest in a fixed order:
 * Settle puts colliders onto bodies, Prepare hands over the fields and moves, Box2D steps, and
 * Show writes the results to the transforms. Then contacts and trigger overlaps are noted in
 * _touches, whose step numbers tell what began, goes on or ended, and components hear of it last,
 * when the transforms are up to date.
 */
#include "Engine/Physics2D/World2D.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>

#include "Engine/Physics/ContactCalls.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

namespace engine {

DESCRIBE(Rigidbody2D, FIELDS(Mass, Drag, AngularDrag, GravityScale, IsKinematic, FreezeRotation),
         OPERATIONS(SetPosition, SetRotation, SetVelocity, SetAngularVelocity), ORDER(kPhysicsOrder))
DESCRIBE(Collider2D, FIELDS(IsTrigger, Friction, Bounciness), ORDER(kPhysicsOrder))
DESCRIBE(BoxCollider2D, FIELDS(Offset, Size))
DESCRIBE(CircleCollider2D, FIELDS(Offset, Radius))
DESCRIBE(PolygonCollider2D, FIELDS(Offset, Path))

namespace {

// A Mass of zero or less counts as this much, since Box2D would take it for a whole kilogram.
constexpr float kLightest = 0.0001f;  // kilograms

b2Vec2 ToBox(const Vector2& v) { return {v.x, v.y}; }
Vector2 FromBox(const b2Vec2& v) { return {v.x, v.y}; }

// How far the object is turned in the plane, in degrees.
float AngleOf(const Transform& transform) {
  const Vector3 right = transform.GetRight();
  return std::atan2(right.y, right.x) * Degrees;
}

// BuildPieces stores the pointer in each fixture. It holds because Remove destroys the fixtures of
// a collider before the collider goes.
Collider2D& ColliderOf(const b2Fixture& piece) {
  return *reinterpret_cast<Collider2D*>(const_cast<b2Fixture&>(piece).GetUserData().pointer);
}

// Twice the area of the triangle, positive if a, b, c run counter-clockwise: (0,0), (1,0), (0,1)
// gives 1.
float CrossOf(const Vector2& a, const Vector2& b, const Vector2& c) {
  return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// Box2D takes them for one, and ends the program where fewer than three are left of a shape.
bool AreOne(const Vector2& a, const Vector2& b) { return Distance(a, b) < b2_linearSlop; }

// Cuts ears off a polygon until nothing is left of it.
std::vector<std::array<Vector2, 3>> CutIntoTriangles(std::vector<Vector2> points) {
  points.erase(std::unique(points.begin(), points.end(), &AreOne), points.end());
  std::vector<std::array<Vector2, 3>> triangles;
  float area = 0;
  // A fan of triangles from the first corner. Those outside a bent shape count negative, so the
  // sign of the sum tells which way round the path runs. The default Path of PolygonCollider2D
  // gives 2 + 2, so it runs counter-clockwise.
  for (std::size_t i = 2; i < points.size(); ++i) area += CrossOf(points[0], points[i - 1], points[i]);
  // From here on a positive CrossOf means a corner that is bent outwards, which the search for
  // ears relies on.
  if (area < 0) std::reverse(points.begin(), points.end());
  while (points.size() >= 3) {
    const std::size_t count = points.size();
    std::size_t ear = 0;
    for (; ear < count; ++ear) {
      const Vector2 &a = points[ear], &b = points[(ear + 1) % count], &c = points[(ear + 2) % count];
      if (CrossOf(a, b, c) <= 0) continue;
      // An ear may hold no other corner, not even on its edge, or the cut would run through the
      // outside. Corners in the same place as its own don't count.
      const bool isFree = std::none_of(points.begin(), points.end(), [&](const Vector2& p) {
        return p != a && p != b && p != c && CrossOf(a, b, p) >= 0 && CrossOf(b, c, p) >= 0 && CrossOf(c, a, p) >= 0;
      });
      if (isFree) break;
    }
    if (ear == count) break;  // it crosses itself, or what is left is flat
    triangles.push_back({points[ear], points[(ear + 1) % count], points[(ear + 2) % count]});
    // Only the tip goes; its two neighbours now follow each other. So four corners give two
    // triangles, and n give n - 2.
    points.erase(points.begin() + static_cast<std::ptrdiff_t>((ear + 1) % count));
  }
  return triangles;
}

// The pointer is never destroyed, so it can still be used late at the program's exit. The world in
// it is dropped by the callback registered below, and Get makes a new one when next asked.
std::unique_ptr<World2D>& TheWorld() {
  static auto& world = *new std::unique_ptr<World2D>;
  return world;
}
[[maybe_unused]] const bool isSetUp = (AtEndOfRun([](void*) { TheWorld().reset(); }, nullptr), true);

}  // namespace

World2D& World2D::Get() {
  if (!TheWorld()) TheWorld() = std::make_unique<World2D>();
  return *TheWorld();
}

// Gravity can start at zero because Step sets it before the world moves. The filter is declared
// before the world and so outlives it.
World2D::World2D() : _world({0, 0}) { _world.SetContactFilter(&_filter); }

// Box2D asks this for pairs that come near each other, CollectTriggers for overlaps. The layer is
// among the settings that Settle compares, so a changed one makes new fixtures and the question is
// asked again.
bool World2D::Filter::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  return Layers::Collide(ColliderOf(*a).GetObject().Layer, ColliderOf(*b).GetObject().Layer);
}

// -------------------------------------------------------------------------------------------------------------- bodies

void Rigidbody2D::OnEnabled() { World2D::Get().Add(*this); }
void Rigidbody2D::OnDisabled() {
  if (_body) World2D::Get().Remove(*this);
}

// The body starts at rest and without fixtures; those come with the next Settle. Noting the
// transform as shown keeps Follow from taking it for a move.
void World2D::Add(Rigidbody2D& body) {
  const Transform& transform = body.GetTransform();
  body._shown = transform.GetPosition();
  body._shownAngle = AngleOf(transform);
  body._isAhead = body._hasTarget = false;
  b2BodyDef definition;
  definition.type = body.IsKinematic ? b2_kinematicBody : b2_dynamicBody;
  definition.position = ToBox(Vector2(body._shown));
  definition.angle = body._shownAngle * Radians;
  body._body = _world.CreateBody(&definition);
  _bodies.push_back(&body);
}

void World2D::Remove(Rigidbody2D& body) {
  // Colliders must leave first: destroying the body frees its fixtures too, and their pieces would
  // point to nothing. The next Settle finds them another body, or gives them one of their own.
  for (Collider2D* collider : _colliders)
    if (collider->_state->body == body._body) Leave(*collider->_state);
  _world.DestroyBody(std::exchange(body._body, nullptr));
  std::erase(_bodies, &body);
}

// Compares the transform exactly with what was last written to it. If it differs, someone else
// moved it, and that wins over a position set earlier and over a pending target.
void Rigidbody2D::Follow() const {
  const Transform& transform = GetTransform();
  const Vector3 position = transform.GetPosition();
  const float angle = AngleOf(transform);
  if (position == _shown && angle == _shownAngle) return;
  // The body's angle counts on beyond a full turn, the transform's doesn't, so just the difference
  // is added: with the body at 370 degrees and the transform turned to 20, it goes to 380.
  const float turn = DeltaAngle(_body->GetAngle() * Degrees, angle);
  _body->SetTransform(ToBox(Vector2(position)), _body->GetAngle() + turn * Radians);
  // SetTransform doesn't wake a body, and one that sleeps would hang in the air at its new place.
  _body->SetAwake(true);
  _shown = position;
  _shownAngle = angle;
  _isAhead = _hasTarget = false;
}

Vector2 Rigidbody2D::GetPosition() const {
  if (!_body) return Vector2(GetTransform().GetPosition());
  Follow();
  return FromBox(_body->GetPosition());
}
float Rigidbody2D::GetRotation() const {
  if (!_body) return AngleOf(GetTransform());
  Follow();
  return _body->GetAngle() * Degrees;
}
void Rigidbody2D::SetPosition(const Vector2& position) {
  if (!_body) return GetTransform().SetPosition(Vector3(position, GetTransform().GetPosition().z));
  Follow();
  _body->SetTransform(ToBox(position), _body->GetAngle());
  _body->SetAwake(true);
  // Makes Show write the transform even if the body sleeps after the step. Until then GetPosition
  // is ahead of the transform.
  _isAhead = true;
  _hasTarget = false;
}
void Rigidbody2D::SetRotation(float degrees) {
  if (!_body) return GetTransform().RotateWorld(Vector3::Forward, degrees - AngleOf(GetTransform()));
  Follow();
  _body->SetTransform(_body->GetPosition(), degrees * Radians);
  _body->SetAwake(true);
  _isAhead = true;
  _hasTarget = false;
}
void Rigidbody2D::MovePosition(const Vector2& position) {
  if (!_body || !IsKinematic) return SetPosition(position);
  // The first of the two moves in a step fills in the other half of the target with the present
  // state, so moving alone doesn't turn the body, and both can be called in either order. The flag
  // is set last because GetRotation may clear it through Follow.
  if (!_hasTarget) _targetRotation = GetRotation();
  _target = position;
  _hasTarget = true;
}
void Rigidbody2D::MoveRotation(float degrees) {
  if (!_body || !IsKinematic) return SetRotation(degrees);
  if (!_hasTarget) _target = GetPosition();
  _targetRotation = degrees;
  _hasTarget = true;
}

Vector2 Rigidbody2D::GetVelocity() const { return _body ? FromBox(_body->GetLinearVelocity()) : Vector2(); }
void Rigidbody2D::SetVelocity(const Vector2& velocity) {
  // A kinematic body ignores this, as Prepare sets its velocity from its target in every step.
  if (_body && !IsKinematic) _body->SetLinearVelocity(ToBox(velocity));
}
float Rigidbody2D::GetAngularVelocity() const { return _body ? _body->GetAngularVelocity() * Degrees : 0; }
void Rigidbody2D::SetAngularVelocity(float velocity) {
  if (_body && !IsKinematic) _body->SetAngularVelocity(velocity * Radians);
}

// Evenly over its solid colliders.
void Rigidbody2D::SpreadMass() {
  // Adds up the solid pieces with density 1, so their areas serve as weights, and then scales the
  // result to Mass. A 1 by 1 box about the origin has an inertia of 1/6, so with a Mass of 3 it
  // gets 0.5.
  b2MassData all{0, {0, 0}, 0};
  for (const b2Fixture* piece = _body->GetFixtureList(); piece; piece = piece->GetNext()) {
    if (piece->IsSensor()) continue;
    b2MassData part;
    piece->GetShape()->ComputeMass(&part, 1);
    all.mass += part.mass;
    all.center += part.mass * part.center;
    all.I += part.I;
  }
  if (all.mass > 0) all.center *= 1 / all.mass;
  // Box2D counts the resistance to turning from the object. Far from there too, some must be left for the mass centre.
  const float distance = b2Dot(all.center, all.center);
  // The distance is squared. Taking it off the inertia per kilogram leaves that about the mass
  // centre; a body without solid colliders gets 0.1 instead.
  const float own = all.mass > 0 ? all.I / all.mass - distance : 0.1f;
  const float mass = std::max(Mass, kLightest);
  // Box2D subtracts mass times squared distance again and demands a rest above zero. Far out,
  // rounding could eat that up, so the least value grows with the distance.
  const b2MassData data{mass, all.center, mass * (distance + std::max(own, 0.0001f * (1 + distance)))};
  _body->SetMassData(&data);
}

void Rigidbody2D::Prepare(float step) {
  Follow();
  const b2BodyType type = IsKinematic ? b2_kinematicBody : b2_dynamicBody;
  if (_body->GetType() != type) {
    // Changing the type resets the mass, which is why this comes before the mass is compared. The
    // speed of a kinematic move isn't carried over into free motion.
    _body->SetType(type);
    _body->SetLinearVelocity({0, 0});
    _body->SetAngularVelocity(0);
  }
  _body->SetLinearDamping(Drag);
  _body->SetAngularDamping(AngularDrag);
  _body->SetGravityScale(GravityScale);
  if (_body->IsFixedRotation() != FreezeRotation) _body->SetFixedRotation(FreezeRotation);
  // Fixtures have no density, so whatever makes Box2D reset the mass, such as a new type, fixed
  // rotation or rebuilt pieces, leaves it different from Mass. That difference is the sign to
  // spread it again, so this must follow those changes.
  if (!IsKinematic && _body->GetMass() != std::max(Mass, kLightest)) SpreadMass();
  if (!IsKinematic) return;
  // It reaches its target by its own velocity, and so it pushes.
  const b2Vec2 way = _hasTarget ? ToBox(_target) - _body->GetPosition() : b2Vec2(0, 0);
  // A target 2 metres away in a step of 0.02 seconds makes 100 metres per second. Without a target
  // the velocity is zero, or the body would drift on after its last move.
  _body->SetLinearVelocity((1 / step) * way);
  _body->SetAngularVelocity(_hasTarget ? (_targetRotation * Radians - _body->GetAngle()) / step : 0);
}

void Rigidbody2D::Show() {
  // Rounding, and Box2D's limit on the way covered in one step, can leave the body short of its
  // target, so it is put there exactly.
  if (std::exchange(_hasTarget, false)) _body->SetTransform(ToBox(_target), _targetRotation * Radians);
  if (!_isAhead && !_body->IsAwake()) return;
  _isAhead = false;
  Transform& transform = GetTransform();
  const Vector2 position = FromBox(_body->GetPosition());
  // Only the turn since the last time is applied, about the world's z axis, so a tilt out of the
  // plane is kept.
  const float turn = DeltaAngle(_shownAngle, _body->GetAngle() * Degrees);
  transform.SetPosition(Vector3(position, transform.GetPosition().z));
  if (turn != 0) transform.RotateWorld(Vector3::Forward, turn);
  // Read back rather than taken from the body: the transform may round what it is given, and
  // Follow would mistake the difference for a move by others.
  _shown = transform.GetPosition();
  _shownAngle = AngleOf(transform);
}

// ----------------------------------------------------------------------------------------------------------- colliders

void Collider2D::OnEnabled() { World2D::Get().Add(*this); }
void Collider2D::OnDisabled() {
  if (_state) World2D::Get().Remove(*this);
}

// Starts at the collider's own object and passes over disabled bodies. Settle asks again in every
// step, so a new parent or a disabled body is noticed there.
Ref<Rigidbody2D> Collider2D::GetBody() const {
  for (const Transform* at = &GetTransform(); at; at = at->GetParent().Get())
    if (const Ref<Rigidbody2D> body = at->GetObject().Find<Rigidbody2D>(); body && body->IsEnabled()) return body;
  return nullptr;
}

// Leaves the radius alone, which Settle has set to 0; BuildPieces tells circles from polygons by
// that.
void BoxCollider2D::GetOutline(std::vector<Vector2>& points, float&) const {
  const Vector2 half = Size / 2;
  points = {
      Offset - half, {Offset.x + half.x, Offset.y - half.y}, Offset + half, {Offset.x - half.x, Offset.y + half.y}};
}
void CircleCollider2D::GetOutline(std::vector<Vector2>& points, float& radius) const {
  points = {Offset};
  radius = Radius;
}
void PolygonCollider2D::GetOutline(std::vector<Vector2>& points, float&) const {
  points = Path;
  for (Vector2& point : points) point += Offset;
}

void World2D::Add(Collider2D& collider) {
  collider._state = new Collider2DState;
  // A collider that is enabled again gets a new id, so TellContacts can't mistake it for the one
  // in an older touch.
  collider._state->id = ++_lastId;
  _colliders.push_back(&collider);
}

// Its touches stay in the map until the next TellContacts, which drops them without an end event,
// because the state is gone.
void World2D::Remove(Collider2D& collider) {
  Leave(*collider._state);
  delete std::exchange(collider._state, nullptr);
  std::erase(_colliders, &collider);
}

void World2D::Leave(Collider2DState& state) {
  if (!state.body) return;
  // On a shared body only its own fixtures may go. A body of its own takes them along.
  if (state.owner) {
    for (b2Fixture* piece : state.pieces) state.body->DestroyFixture(piece);
  } else {
    _world.DestroyBody(state.body);
  }
  state.pieces.clear();
  // An empty outline differs from the next one with corners, so Settle builds the pieces again on
  // the new body.
  state.outline.clear();
  state.body = nullptr;
  state.owner = nullptr;
}

void World2D::Settle(Collider2D& collider) {
  Collider2DState& state = *collider._state;
  const Transform& transform = collider.GetTransform();
  const Ref<Rigidbody2D> owner = collider.GetBody();
  const bool hasOwner = owner && owner->_body;
  // Covers a change from one body to another, from standing alone to a body, and back.
  if (state.body && (hasOwner ? state.body != owner->_body : static_cast<bool>(state.owner))) Leave(state);
  const Vector3 position = transform.GetPosition();
  const Vector3 place{position.x, position.y, AngleOf(transform)};
  const auto stand = [&] {
    state.body->SetTransform({place.x, place.y}, place.z * Radians);
    state.place = place;
  };
  if (!state.body) {
    state.owner = hasOwner ? owner : nullptr;
    // The default definition makes a static body.
    const b2BodyDef standing;
    state.body = hasOwner ? owner->_body : _world.CreateBody(&standing);
    if (!hasOwner) stand();
  } else if (!hasOwner && place != state.place) {
    state.isMover |= state.wasStepped;
    // Moving a static body doesn't wake what rests on it, which would stay floating. It must
    // happen before the move, while the contacts are still those of the old place.
    for (const b2ContactEdge* edge = state.body->GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
    stand();
  }
  state.wasStepped = true;

  // From the local places on the way up, so that a body that only moves changes nothing.
  std::vector<Vector2> outline;
  float radius = 0;
  collider.GetOutline(outline, radius);
  const Transform* top = hasOwner ? &owner->GetTransform() : &transform;
  const Vector3 scale = transform.GetWorldScale();
  // A circle stays a circle, by the larger scale: with scales 2 and -3 a radius of 0.5 becomes
  // 1.5.
  radius *= std::max(std::abs(scale.x), std::abs(scale.y));
  for (Vector2& corner : outline) {
    // Climbs to the body's object and applies just the scale of that, since its place and angle
    // are in the Box2D body. A corner at (0.5, 0.5) of a child at (1, 0), under a body of scale 2,
    // ends at (3, 1).
    Vector3 point(corner);
    for (const Transform* at = &transform; at != top; at = at->GetParent().Get())
      point = at->GetLocalPosition() + at->GetLocalRotation() * Scale(at->GetLocalScale(), point);
    corner = Vector2(Scale(top->GetWorldScale(), point));
  }
  const std::tuple settings(collider.IsTrigger, collider.Friction, collider.Bounciness, collider.GetObject().Layer);
  // Rebuilding would destroy the fixtures and their contacts, so it is left out while nothing has
  // changed.
  if (outline == state.outline && radius == state.radius && settings == state.settings) return;
  state.outline = std::move(outline);
  state.radius = radius;
  state.settings = settings;
  BuildPieces(collider);
}

void World2D::BuildPieces(Collider2D& collider) {
  Collider2DState& state = *collider._state;
  for (b2Fixture* piece : std::exchange(state.pieces, {})) state.body->DestroyFixture(piece);
  state.body->ResetMassData();  // to nothing: the body spreads its own before the next step
  // CreateFixture copies the shape, so a local one will do. The density stays 0, which keeps Box2D
  // from working out a mass of its own.
  const auto add = [&](const b2Shape& shape) {
    b2FixtureDef definition;
    definition.shape = &shape;
    definition.friction = collider.Friction;
    definition.restitution = collider.Bounciness;
    definition.isSensor = collider.IsTrigger;
    definition.userData.pointer = reinterpret_cast<std::uintptr_t>(&collider);
    state.pieces.push_back(state.body->CreateFixture(&definition));
  };
  if (state.radius > 0) {
    b2CircleShape circle;
    circle.m_p = ToBox(state.outline[0]);
    circle.m_radius = state.radius;
    add(circle);
    return;
  }
  for (const auto& [a, b, c] : CutIntoTriangles(state.outline)) {
    // Box2D can't take triangles this thin. CrossOf is twice the area, so those below 0.00005
    // square metres are dropped.
    if (AreOne(a, b) || AreOne(b, c) || AreOne(c, a) || CrossOf(a, b, c) < 0.0001f) continue;
    const b2Vec2 corners[] = {ToBox(a), ToBox(b), ToBox(c)};
    b2PolygonShape shape;
    shape.Set(corners, 3);
    add(shape);
  }
}

// -------------------------------------------------------------------------------------------------------------- a step

void World2D::Step(float seconds) {
  // The comparison is written so that it also turns away NaN. Prepare divides by the step, so zero
  // must not get through.
  if (!(seconds > 0) || (_bodies.empty() && _colliders.empty())) return;
  // Must come before Prepare, which spreads the mass over the pieces made here.
  for (Collider2D* collider : _colliders) Settle(*collider);
  for (Rigidbody2D* body : _bodies) body->Prepare(seconds);
  ++_step;
  _world.SetGravity({Physics::Gravity.x, Physics::Gravity.y});
  _world.Step(seconds, 8, 3);
  for (Rigidbody2D* body : _bodies) body->Show();

  for (b2Contact* contact = _world.GetContactList(); contact; contact = contact->GetNext()) {
    // A contact exists as soon as the bounding boxes meet, so touching has to be asked for.
    // Sensors are left to CollectTriggers.
    if (!contact->IsTouching() || contact->GetFixtureA()->IsSensor() || contact->GetFixtureB()->IsSensor()) continue;
    Collider2D &a = ColliderOf(*contact->GetFixtureA()), &b = ColliderOf(*contact->GetFixtureB());
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);  // its normal points from a to b
    const Vector2 normal = FromBox(manifold.normal);
    Touch& touch = Note(a, b, false);
    // Several pieces of a collider add to the same touch. Note may have swapped the two, so the
    // normal is turned to point towards touch.a: if a is that one and lies on b, (0, -1) becomes
    // (0, 1).
    for (int i = 0; i < contact->GetManifold()->pointCount; ++i)
      touch.points.push_back({FromBox(manifold.points[i]), touch.a == &a ? -normal : normal});
  }
  CollectTriggers();
  TellContacts();
}

// The lower id goes first, so a pair has one entry whichever way it is found. An entry that exists
// keeps its since, and only seen moves on: since 5 and seen 5 is a beginning in step 5, seen 6 a
// stay, and still 6 in step 7 an end.
World2D::Touch& World2D::Note(Collider2D& a, Collider2D& b, bool isTrigger) {
  if (a._state->id > b._state->id) return Note(b, a, isTrigger);
  Touch& touch =
      _touches.try_emplace({a._state->id, b._state->id, isTrigger}, Touch{&a, &b, _step, _step, {}}).first->second;
  touch.seen = _step;
  return touch;
}

// Box2D's own sensors don't see what stands still or is kinematic.
void World2D::CollectTriggers() {
  struct Search : b2QueryCallback {
    World2D& world;
    b2Fixture* zone = nullptr;
    explicit Search(World2D& world) : world(world) {}
    bool ReportFixture(b2Fixture* piece) override {
      Collider2D &a = ColliderOf(*zone), &b = ColliderOf(*piece);
      const Collider2DState &first = *a._state, &second = *b._state;
      // Colliders of the same body don't meet, nor do two that stand alone, unless one of them has
      // been moved since it came.
      const bool areMet = first.owner ? first.owner != second.owner : second.owner || first.isMover || second.isMover;
      // The query goes by bounding boxes, which are larger than the shapes, so the exact test
      // follows. Two triggers find each other twice, but Note keeps one entry.
      if (&a != &b && areMet && world._filter.ShouldCollide(zone, piece) &&
          b2TestOverlap(zone->GetShape(), 0, piece->GetShape(), 0, zone->GetBody()->GetTransform(),
                        piece->GetBody()->GetTransform()))
        world.Note(a, b, true);
      return true;
    }
  } search(*this);
  for (const Collider2D* collider : _colliders) {
    if (!collider->IsTrigger) continue;
    for (b2Fixture* piece : collider->_state->pieces) {
      search.zone = piece;
      b2AABB box;
      piece->GetShape()->ComputeAABB(&box, piece->GetBody()->GetTransform(), 0);
      _world.QueryAABB(&search, box);
    }
  }
}

void World2D::TellContacts() {
  enum Kind { kEnd, kBegin, kStay };
  struct Event {
    Kind kind;
    bool isTrigger;
    Touch touch;
  };
  // The events hold copies, so the map can be tidied before any component is told.
  std::vector<Event> events;
  const auto isSame = [](const Ref<Collider2D>& collider, unsigned id) {
    return collider && collider->_state && collider->_state->id == id;
  };
  // Over all pairs, ends are told before beginnings, and those before stays.
  for (const Kind kind : {kEnd, kBegin, kStay}) {
    for (auto& [key, touch] : _touches) {
      if (kind != (touch.seen != _step ? kEnd : touch.since == _step ? kBegin : kStay)) continue;
      const auto& [a, b, isTrigger] = key;
      if (isSame(touch.a, a) && isSame(touch.b, b)) events.push_back({kind, isTrigger, touch});
    }
  }
  // Ended touches must go, or they would end again in the next step. The others lose their points,
  // as the next step adds its own; that is also why an end brings none.
  std::erase_if(_touches, [&](const auto& entry) { return entry.second.seen != _step; });
  for (auto& [key, touch] : _touches) touch.points.clear();

  for (Event& event : events) {
    // Asked again for each event, because a component told earlier may have disabled or destroyed
    // one of the two.
    if (!event.touch.a || !event.touch.b || !event.touch.a->_state || !event.touch.b->_state) continue;
    TellBothSides<Collision2D>(event.touch.a, event.touch.b, std::span<ContactPoint2D>(event.touch.points),
                               kContact2DHook | kContactStay2DHook,
                               [&](Component& component, const Collision2D& collision) {
                                 Collider2D& other = *collision.Collider;
                                 if (event.isTrigger) {
                                   if (event.kind == kBegin) component.OnTriggerEnter2D(other);
                                   if (event.kind == kStay) component.OnTriggerStay2D(other);
                                   if (event.kind == kEnd) component.OnTriggerExit2D(other);
                                 } else {
                                   if (event.kind == kBegin) component.OnCollisionBegin2D(collision);
                                   if (event.kind == kStay) component.OnCollisionStay2D(collision);
                                   if (event.kind == kEnd) component.OnCollisionEnd2D(collision);
                                 }
                               });
  }
}

}  // namespace engine
