/*
 * Decides what happens when balls or the platform touch the things on the rail. Panes and boxes
 * share TryShatter, which accepts one ball and breaks the glass; a pane then lowers GlassLeft, and
 * a box raises BallsNumber. A bridge listens to its panes and falls after the last of them. The
 * platform loses the level at a whole pane or a standing bridge and wins it at the finish.
 */
#include "Games/ZazizEveva/ZazizEvevaPieces.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Breaking.h"

using namespace engine;

DESCRIBE(ZazizEvevaBreakable, FIELDS(GlassOK, GlassShattered, GlassPiecesRB, ExplosionFX, ExplosionForce, Radius,
                                     SecondsToDestroy, ExplosionShatterOffset, Collider))
DESCRIBE(ZazizEvevaGlassShatter, FIELDS(OnGlassShatter))
DESCRIBE(ZazizEvevaGetBalls, FIELDS(BallsAmout, InsideBalls, OnGetBallsDestroyed))
DESCRIBE(ZazizEvevaObstacleBridge, FIELDS(BridgeRigidBody, Gravity, GlassList, SecondsToDestroy, TriggerCollider))
DESCRIBE(ZazizEvevaObstaclePatroling, FIELDS(Poligon, Speed, Ease))
DESCRIBE(ZazizEvevaObstacleRotor, FIELDS(RotorRigidBody, RotatingSpeed, Direction))
DESCRIBE(ZazizEvevaObstacleFinish)

constexpr float kSecondsToWin = 0.6f;

bool ZazizEvevaBreakable::TryShatter(engine::Collider& other) {
  if (!ZazizEvevaCore::IsBall(other) || !Collider->IsEnabled()) return false;
  // Turned off first, as this is also the mark of broken glass: a second ball is refused, and the
  // platform can pass.
  Collider->SetEnabled(false);
  Ball = &other.GetTransform();
  ShowPieces(GlassOK, GlassShattered);
  const float force = static_cast<float>(ExplosionForce);
  // A force of 200 with an offset of (2, 1.5) gives the pieces between 100 and 300. An x of 0
  // would divide by zero, so the plain force is the lower end then.
  const float weakest = ExplosionShatterOffset.x != 0 ? force / ExplosionShatterOffset.x : force;
  BlowApart(GlassPiecesRB, {weakest, force * ExplosionShatterOffset.y}, Ball->GetPosition(), Radius);
  ExplosionFX->GetObject().SetActive(true);
  ExplosionFX->GetTransform().SetPosition(Ball->GetPosition());
  ExplosionFX->Play();
  Destroy(&GetObject(), SecondsToDestroy);
  return true;
}

void ZazizEvevaGlassShatter::OnTriggerEnter(engine::Collider& other) {
  if (TryShatter(other)) {
    if (--ZazizEvevaCore::Instance->GlassLeft == 0) ThisLevel::WinAfter(kSecondsToWin);
    OnGlassShatter.Invoke();
  } else if (ZazizEvevaCore::IsPlatform(other) && Collider->IsEnabled()) {
    GameplayManager::Instance->GameOver();
  }
}

void ZazizEvevaGetBalls::OnTriggerEnter(engine::Collider& other) {
  if (!TryShatter(other)) return;
  StartRoutine(BallsCollect());
  int& ballsLeft = ZazizEvevaCore::Instance->BallsNumber;
  // After its last ball the cannon starts no reload, so it must be loaded from here. With balls
  // left, one is loaded already or a reload is under way.
  if (ballsLeft == 0) ZazizEvevaFiringController::Instance->PickBallFromPool();
  ballsLeft += BallsAmout;
  ZazizEvevaCustomUIController::Instance->UpdateBallsNumber();
  OnGetBallsDestroyed.Invoke();
}

Routine ZazizEvevaGetBalls::BallsCollect() {
  for (const auto& ball : InsideBalls) {
    co_await Seconds(0.1f);
    // The balls leave 0.1 s apart and fly for 0.3 s, so the fifth leaves after 0.5 s and arrives
    // at 0.8 s. Each heads for where the cannon is when it leaves.
    MoveTo(ball, ZazizEvevaFiringController::Instance->GetTransform().GetPosition(), 0.3f)
        .OnComplete({this, &Self::DestroyCollectionBalls});
  }
}

// Equal flight times make the balls arrive in the order of the list, so a counter is enough to
// know which one it is.
void ZazizEvevaGetBalls::DestroyCollectionBalls() { Destroy(&InsideBalls.at(_ballNum++)->GetObject()); }

void ZazizEvevaObstacleBridge::OnCreated() {
  _glassAmount = static_cast<int>(GlassList.size());
  // With an empty list nothing calls OnGlassShatter, and the bridge stays up.
  for (const auto& glass : GlassList) glass->OnGlassShatter.AddListener({this, &Self::OnGlassShatter});
}

void ZazizEvevaObstacleBridge::OnGlassShatter() {
  if (--_glassAmount != 0) return;
  BridgeRigidBody->IsKinematic = false;
  Gravity->SetEnabled(true);
  // The falling bridge must not lose the level if it meets the platform.
  TriggerCollider->SetEnabled(false);
  Destroy(&GetObject(), SecondsToDestroy);
}

void ZazizEvevaObstacleBridge::OnTriggerEnter(Collider& other) {
  if (ZazizEvevaCore::IsPlatform(other)) GameplayManager::Instance->GameOver();
  LogInfo(other.GetObject().Tag);
}

void ZazizEvevaObstaclePatroling::GoToNextPoint() {
  if (Poligon.empty()) return LogWarning(GetObject().Name, " has no points to patrol");
  // The index starts at -1, so the first leg goes to point 0; with three points it runs 0, 1, 2,
  // 0. A leg takes the same time whatever its length.
  _currentIndex = (_currentIndex + 1) % static_cast<int>(Poligon.size());
  MoveTo(Ref<Transform>(&GetTransform()), Poligon[_currentIndex]->GetPosition(), Speed)
      .Ease(Ease)
      .OnComplete({this, &Self::GoToNextPoint});
}

void ZazizEvevaObstacleFinish::OnTriggerEnter(Collider& other) {
  if (ZazizEvevaCore::IsPlatform(other)) GameplayManager::Instance->GameWon();
}
