/*
 * Turns contact with blades and glass into lost stickmen, passing a touched stickman to the
 * player's RemoveBody2 and a hit by the ball itself to RemoveBody, while activators show or clear
 * their bodies by tag.
 */
#include "Games/RiruDuzuRozu/RiruDuzuRozuTrack.h"

#include "Engine/Math/Random.h"
#include "Games/RiruDuzuRozu/RiruDuzuRozuPlayer.h"
#include "ZidFramework/Play/Breaking.h"

using namespace engine;

DESCRIBE(RiruDuzuRozu_Obstacle)
DESCRIBE(RiruDuzuRozu_ObstaclePatrolMove)
DESCRIBE(RiruDuzuRozu_Wall)
DESCRIBE(RiruDuzuRozu_Activator, FIELDS(Body))

namespace {

void LoseStickman(SceneObject& stickman) {
  // He is hidden and not destroyed, since AddBody may show this same object again.
  stickman.SetActive(false);
  if (const Ref<RiruDuzuRozu_Player> player = RiruDuzuRozu_Core::Instance->Player) player->RemoveBody2(&stickman);
}

}  // namespace

void RiruDuzuRozu_Obstacle::KnockOff(SceneObject& body) { LoseStickman(body); }

void RiruDuzuRozu_Wall::OnTriggerEnter(engine::Collider& other) {
  SceneObject& object = other.GetObject();
  const bool isBall = object.Tag == "Player";
  // Shatter switches the collider off, so later contacts with the same pane cost nothing.
  if (!Collider->IsEnabled() || !(isBall || BodyRunnerObstacle::IsBodyOnBall(object))) return;
  Shatter(object.GetTransform().GetPosition());
  if (!isBall) return LoseStickman(object);
  if (const Ref<RiruDuzuRozu_Player> player = RiruDuzuRozu_Core::Instance->Player) player->RemoveBody();
}

void RiruDuzuRozu_Wall::Shatter(const Vector3& from) {
  ShowPieces(GlassOK, GlassShattered);
  // A force of 100 with offsets of 4 and 2 gives a range from 25 to 200. An x of 0 must not
  // divide.
  const float least = ExplosionShatterOffset.x != 0 ? ExplosionForce / ExplosionShatterOffset.x : 0;
  BlowApart(GlassPiecesRB, {least, ExplosionShatterOffset.y * ExplosionForce}, from, Radius);
  ExplosionFX->GetTransform().SetPosition((from + GetTransform().GetPosition()) / 2);
  ExplosionFX->Play();
  Collider->SetEnabled(false);
  Destroy(&GetObject(), SecondsToDestroy);
}

void RiruDuzuRozu_Activator::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Death") Destroy(&GetObject());
  if (other.GetObject().Tag == "Respawn") Body->SetActive(true);
}
