#pragma once

#include <span>
#include <vector>

#include "Engine/Math/Geometry.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"

namespace engine {

// Where a ray or a swept shape met something: `if (const Hit hit = Physics::Raycast(ray)) ...`
struct Hit {
  Vector3 Point;
  Vector3 Normal;      // away from the surface
  float Distance = 0;  // travelled until then
  Ref<engine::Collider> Collider;
  Ref<Rigidbody> Body;  // none if the collider stands alone
  Vector2 Uv;           // texture coordinates, of a ray on a mesh that isn't convex

  explicit operator bool() const { return static_cast<bool>(Collider); }
};

enum class Triggers { Global, Ignore, Include };  // global: as Physics::QueriesHitTriggers says

// The physical world: what is where, and how it goes on.
//
// Queries see everything where it is now, moved in this frame or not. Lists are in no order; a buffer takes as many as
// it holds, and the number that it took comes back. A ray doesn't meet the colliders it starts in, a sweep none that
// the shape overlaps at its start.
struct Physics {
  static inline Vector3 Gravity{0, -9.81f, 0};  // metres per second squared; may be written
  static inline bool QueriesHitTriggers = true;
  static inline bool SimulatesByItself = true;  // off: nothing moves but by Step
  static constexpr int UnseenLayer = 2;         // met by rays and sweeps only where the mask names it
  static constexpr LayerMask SeenLayers{~(1u << UnseenLayer)};

  static Hit Raycast(const Ray& ray, float length = Infinity, LayerMask layers = SeenLayers,
                     Triggers triggers = Triggers::Global);
  static std::vector<Hit> RaycastAll(const Ray& ray, float length = Infinity, LayerMask layers = SeenLayers,
                                     Triggers triggers = Triggers::Global);
  static int RaycastInto(std::span<Hit> buffer, const Ray& ray, float length = Infinity, LayerMask layers = SeenLayers,
                         Triggers triggers = Triggers::Global);

  static Hit SphereCast(const Ray& ray, float radius, float length = Infinity, LayerMask layers = SeenLayers,
                        Triggers triggers = Triggers::Global);
  static std::vector<Hit> SphereCastAll(const Ray& ray, float radius, float length = Infinity,
                                        LayerMask layers = SeenLayers, Triggers triggers = Triggers::Global);
  static int SphereCastInto(std::span<Hit> buffer, const Ray& ray, float radius, float length = Infinity,
                            LayerMask layers = SeenLayers, Triggers triggers = Triggers::Global);
  // Boxes are given by half their size, as seen along their own axes.
  static Hit BoxCast(const Ray& ray, const Vector3& extents, const Quaternion& rotation = Quaternion::Identity,
                     float length = Infinity, LayerMask layers = SeenLayers, Triggers triggers = Triggers::Global);
  static int BoxCastInto(std::span<Hit> buffer, const Ray& ray, const Vector3& extents,
                         const Quaternion& rotation = Quaternion::Identity, float length = Infinity,
                         LayerMask layers = SeenLayers, Triggers triggers = Triggers::Global);

  static std::vector<Ref<Collider>> OverlapSphere(const Vector3& center, float radius,
                                                  LayerMask layers = LayerMask::All(),
                                                  Triggers triggers = Triggers::Global);
  static std::vector<Ref<Collider>> OverlapBox(const Vector3& center, const Vector3& extents,
                                               const Quaternion& rotation = Quaternion::Identity,
                                               LayerMask layers = LayerMask::All(),
                                               Triggers triggers = Triggers::Global);
  // A capsule is given by the middles of its round ends.
  static std::vector<Ref<Collider>> OverlapCapsule(const Vector3& from, const Vector3& to, float radius,
                                                   LayerMask layers = LayerMask::All(),
                                                   Triggers triggers = Triggers::Global);
  static int OverlapSphereInto(std::span<Ref<Collider>> buffer, const Vector3& center, float radius,
                               LayerMask layers = LayerMask::All(), Triggers triggers = Triggers::Global);
  static int OverlapBoxInto(std::span<Ref<Collider>> buffer, const Vector3& center, const Vector3& extents,
                            const Quaternion& rotation = Quaternion::Identity, LayerMask layers = LayerMask::All(),
                            Triggers triggers = Triggers::Global);

  // Takes the physics of a scene one step further, with its contact calls, whether or not it simulates by itself; from
  // within a physics step too, and as often as wanted. All loaded scenes share one physics, those of NewScene have
  // theirs.
  static void Step(const Ref<Scene>& scene, float seconds);
  // Brings bodies and colliders to where their transforms are. Queries, bodies and steps do that by themselves.
  static void Sync();
};

}  // namespace engine
