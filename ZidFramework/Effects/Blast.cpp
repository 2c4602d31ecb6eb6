/*
 * Gives each piece one impulse, either the physics engine's explosion or a push straight away from
 * the point plus fixed amounts along the world's axes.
 */
#include "ZidFramework/Effects/Blast.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

void Blast::Throw(const std::vector<Ref<SceneObject>>& pieces, const Vector3& from) const {
  for (const Ref<SceneObject>& piece : pieces) {
    if (!piece) continue;
    if (Layer) piece->Layer = *Layer;
    Rigidbody& body = *piece->FindOrAdd<Rigidbody>();
    if (IsExplosion) {
      body.AddExplosionForce(Force, from, Radius, Upwards, ForceMode::Impulse);
      continue;
    }
    Vector3 way = body.GetPosition() - from;
    // Levelled before Normalized, so Away keeps its full strength along the ground even for a
    // piece high above the point.
    if (IsAwayLevel) way.y = 0;
    const int sign = HasRandomSide && Random::Value() >= 0.5f ? -1 : 1;
    const float aside = sign * VectorUtilityZid::Random(Sideways);
    body.AddForce(way.Normalized() * Away + Vector3(aside, Up, Forward), ForceMode::Impulse);
  }
}
