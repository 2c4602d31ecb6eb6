/*
 * Swaps a whole object for its pieces and drives these apart by physics, either from a common
 * centre or each in a direction of its own. Empty entries in the lists of pieces are skipped.
 */
#include "ZidFramework/Play/Breaking.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

void ShowPieces(const Ref<SceneObject>& whole, const Ref<SceneObject>& pieces) {
  whole->SetActive(false);
  pieces->SetActive(true);
}

void BlowApart(const std::vector<Ref<Rigidbody>>& pieces, const Vector2& forceRange, const Vector3& center,
               float radius) {
  for (const auto& piece : pieces)
    if (piece) piece->AddExplosionForce(Random::Range(forceRange.x, forceRange.y), center, radius);
}

void Scatter(const std::vector<Ref<SceneObject>>& pieces, float impulse, float torque, float seconds) {
  for (const Ref<SceneObject>& piece : pieces) {
    if (!piece) continue;
    piece->SetActive(true);
    const Ref<Rigidbody> body = ThrowOff(&piece->GetTransform());
    body->Interpolation = Interpolation::Interpolate;
    body->AddTorque(Random::InSphere() * torque);
    // An impulse is divided by the mass, so light pieces fly off faster than heavy ones.
    body->AddForce(Random::OnSphere() * impulse, ForceMode::Impulse);
    Destroy(piece, seconds);
  }
}
