#include "ZidFramework/Play/Breaking.h"

#include "Engine/Math/Random.h"

void ShowPieces(const engine::Ref<engine::SceneObject>& whole, const engine::Ref<engine::SceneObject>& pieces) {
  whole->SetActive(false);
  pieces->SetActive(true);
}

void BlowApart(const std::vector<engine::Ref<engine::Rigidbody>>& pieces, const engine::Vector2& forceRange,
               const engine::Vector3& center, float radius) {
  for (const auto& piece : pieces)
    if (piece) piece->AddExplosionForce(engine::Random::Range(forceRange.x, forceRange.y), center, radius);
}
