/*
 * Places elements along a path and reacts when the player touches them. The path gives height, z
 * and tilt, while x comes from the caller. Both triggers look for the player on the body that
 * entered and ignore anything else.
 */
#include "Games/RozoVaduZove/RozoVaduZoveElements.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Scene.h"
#include "Games/RozoVaduZove/RozoVaduZovePaths.h"
#include "Games/RozoVaduZove/RozoVaduZovePlayer.h"
#include "ZidFramework/Core/OnBody.h"

using namespace engine;

DESCRIBE(RozoVaduZoveLevelElementBase)
DESCRIBE(RozoVaduZoveCurrencyElement,
         FIELDS(CurrencyTemplate, NumberOfCoins, DistanceBetweenCoins, CoinScale, CoinPlacementHeight))
DESCRIBE(RozoVaduZoveSpeedModificationObstacle, FIELDS(OnTouched, SpeedMultiplier))
DESCRIBE(RozoVaduZovePerfectIndicator)
DESCRIBE(RozoVaduZovePool)

void RozoVaduZoveLevelElementBase::StandOn(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp) {
  const Vector3 point = ramp.SamplePosition(distance);
  GetTransform().SetPositionAndRotation({xPosition, point.y, point.z},
                                        Quaternion::LookRotation(ramp.SampleTangent(distance)));
}

void RozoVaduZoveCurrencyElement::Place(float distance, float xPosition, const RozoVaduZoveLevelPathBase& ramp) {
  const Quaternion rotation = Quaternion::LookRotation(ramp.SampleTangent(distance));
  for (int i = 0; i < NumberOfCoins; ++i) {
    // Each coin samples its own point, so the row follows the curve, but all share the tilt at the
    // first one.
    const Vector3 point = ramp.SamplePosition(distance + i * DistanceBetweenCoins);
    Transform& coin =
        Copy(CurrencyTemplate, Vector3(xPosition, point.y, point.z), rotation, &GetTransform())->GetTransform();
    coin.SetLocalScale(Vector3::One * CoinScale);
    // The lift is added in the element's own space, after the coin was placed on the path.
    coin.SetLocalPosition(coin.GetLocalPosition() + Vector3::Up * CoinPlacementHeight);
  }
}

void RozoVaduZoveSpeedModificationObstacle::OnTriggerEnter(Collider& other) {
  const auto player = OnBodyOf<RozoVaduZovePlayerControllerRoll>(other);
  if (!player) return;
  // Multiplies the present speed, so entries add up: a multiplier of 0.5 entered twice leaves a
  // quarter.
  player->Speed *= SpeedMultiplier;
  OnTouched.Invoke();
}

void RozoVaduZovePool::OnTriggerEnter(Collider& other) {
  _player = OnBodyOf<RozoVaduZovePlayerControllerRoll>(other);
  if (_player) OnPlayerEnteredPool.Invoke();
}
