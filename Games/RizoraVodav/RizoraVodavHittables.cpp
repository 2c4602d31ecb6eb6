/*
 * A hit is answered in two layers. The base body draws a number of coins, has the main controller
 * spawn them one after another and raises OnHit; the explosive kind first removes what joins its
 * pieces, then runs the base body, then throws the pieces.
 */
#include "Games/RizoraVodav/RizoraVodavHittables.h"

#include <utility>

#include "Engine/Math/Random.h"
#include "Games/RizoraVodav/RizoraVodavMainController.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Effects/Blast.h"

using namespace engine;

namespace {

Routine SpawnCoinsCRT(Ref<RizoraVodavMainController> main, Vector3 position, int count) {
  for (int i = 0; i < count; ++i) {
    main->SpawnCoin(position + 2 * Random::InSphere());
    co_await Seconds(0.1f);
  }
}

}  // namespace

DESCRIBE(RizoraVodavHittable, FIELDS(OnHit, SpawnCoinsRange), OPERATIONS(Hit))

void RizoraVodavHittable::Hit(const Vector3& fromPosition) {
  const int count = Random::Range(SpawnCoinsRange.x, SpawnCoinsRange.y);
  const Ref<RizoraVodavMainController> main = RizoraVodavMainController::Instance.GetStored();
  // The position goes into the routine by value, so the coins still appear here if this object is
  // gone before the last one. With the range at 2 to 5 the draw is 2, 3 or 4, and four coins are
  // spread over about 0.3 seconds.
  if (count > 0 && main) ThisLevel::Run(main, SpawnCoinsCRT(main, GetTransform().GetPosition(), count));
  OnHit.Invoke();
}

DESCRIBE(RizoraVodavEventHittable)

DESCRIBE(RizoraVodavExplosionForceHittable,
         FIELDS(ComponentsToRemove, _bodies, _useExplosionForce, _forceAmount, _forceUpwardsModifier, _explosionRadius,
                ForceForward, ForceInDirection, ForceUp, RandomHorizontalSign, RandomForceHorizontal,
                ChangeLayerOnHitRigidbodies))

void RizoraVodavExplosionForceHittable::Hit(const Vector3& fromPosition) {
  // The exchange empties the list before the loop, so a second hit has nothing left to destroy.
  for (const Ref<Component>& component : std::exchange(ComponentsToRemove, {}))
    if (component) Destroy(component);
  Super::Hit(fromPosition);

  const Blast blast{.IsExplosion = _useExplosionForce,
                    .Force = _forceAmount,
                    .Upwards = _forceUpwardsModifier,
                    .Radius = _explosionRadius,
                    .Forward = ForceForward,
                    .Away = ForceInDirection,
                    .Up = ForceUp,
                    .HasRandomSide = RandomHorizontalSign,
                    .Sideways = RandomForceHorizontal,
                    .Layer = ChangeLayerOnHitRigidbodies ? std::optional(0) : std::nullopt};
  blast.Throw(_bodies, fromPosition);
}
