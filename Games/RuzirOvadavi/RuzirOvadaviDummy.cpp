/*
 * Walks dummies along a queue of points and plays their deaths. An agent goes ahead on the
 * navigation mesh, the body turns after it, and the animation's own motion carries the body
 * forward at the end of each frame. Movement doubles as the sign that a dummy still walks: Stop
 * and Die clear it, and the frame methods then do nothing. Die only takes the dummy out of play;
 * how the body falls is up to the view.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviDummy.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Play/Breaking.h"
#include "ZidFramework/Play/Leash.h"

using namespace engine;

DESCRIBE(RuzirOvadaviElectrifyEffect, FIELDS(Sprite, CharacterRenderers, Flashes, FlashDuration))

void RuzirOvadaviElectrifyEffect::Play(Callback<> callback) {
  _callback = std::move(callback);
  StartRoutine(EffectRoutine());
}

Routine RuzirOvadaviElectrifyEffect::EffectRoutine() {
  // The flashes have gaps between them but none after the last, so three of 0.2 seconds take one
  // second in all.
  for (int flash = 0; flash < Flashes; ++flash) {
    if (flash > 0) co_await Seconds(FlashDuration);
    ShowFlash(true);
    co_await Seconds(FlashDuration);
    ShowFlash(false);
  }
  // Emptied before the call, so the callback runs once and may itself start another Play.
  std::exchange(_callback, {})();
}

void RuzirOvadaviElectrifyEffect::ShowFlash(bool isShown) {
  Sprite->SetEnabled(isShown);
  for (const Ref<Renderer>& renderer : CharacterRenderers) renderer->SetEnabled(!isShown);
}

DESCRIBE(RuzirOvadaviCharacterViewController,
         FIELDS(Animator, Ragdoll, MainMeshRenderer, ElectrifyEffect, BurntMaterial, ElectrifySmokeEffect,
                FireSmokeEffect, RotationImpulse, ForceAmount, BurstObjects))

void RuzirOvadaviCharacterViewController::OnCreated() {
  // Random offsets keep a crowd from walking in step.
  Animator->SetFloat("CycleOffset", Random::Value());
  Animator->SetInt("Walk", Random::Range(0, 2));
}

void RuzirOvadaviCharacterViewController::Stop() {
  Animator->SetTrigger("Stop");
  // Once stopped, the body no longer takes over the figure's steps, so root motion would carry the
  // figure away from it.
  Animator->ApplyRootMotion = false;
}

void RuzirOvadaviCharacterViewController::FlyOff() {
  // A running animator would go on posing the bones that the ragdoll must move.
  Destroy(Animator);
  Ragdoll->Die();
}

void RuzirOvadaviCharacterViewController::BurnUp() {
  FlyOff();
  if (FireSmokeEffect) FireSmokeEffect->Play();
  Blacken();
}

void RuzirOvadaviCharacterViewController::Electrify() {
  ElectrifyEffect->Play({this, &Self::Collapse});
  // The figure freezes in its pose while it flashes; Collapse lets it fall afterwards.
  Animator->SetEnabled(false);
  Blacken();
}

void RuzirOvadaviCharacterViewController::Collapse() {
  if (ElectrifySmokeEffect) ElectrifySmokeEffect->Play();
  Ragdoll->Die();
}

void RuzirOvadaviCharacterViewController::Blacken() {
  if (BurntMaterial) MainMeshRenderer->SetSharedMaterial(BurntMaterial);
}

void RuzirOvadaviCharacterViewController::Burst() {
  MainMeshRenderer->SetEnabled(false);
  Scatter(BurstObjects, ForceAmount, RotationImpulse, 3);
}

DESCRIBE(RuzirOvadaviDummyController, FIELDS(Movement, View, Speed))

void RuzirOvadaviDummyController::OnFirstFrame() {
  if (!Movement) return;
  Leash::LetOut(*Movement);
  TakeNextPoint();
}

void RuzirOvadaviDummyController::TakeNextPoint() {
  if (PathfindingQueue.empty()) return;
  _currentPathfindingTarget = PathfindingQueue.front();
  PathfindingQueue.pop_front();
  Movement->SetDestination(_currentPathfindingTarget);
}

void RuzirOvadaviDummyController::OnFrame() {
  if (!Movement) return;
  Transform& body = GetTransform();
  // The next point is taken a little early, so the dummy need not halt at each one. After the
  // last, the destination stays.
  if (Distance(body.GetPosition(), _currentPathfindingTarget) < 1) TakeNextPoint();
  const Vector3 way = Leash::Hold(*Movement, body.GetPosition(), 2, Speed);
  View->SetSpeed(1);
  if (way.Length() > 0.05f)
    body.SetRotation(RotateTowards(body.GetRotation(), Quaternion::LookRotation(way), 360 * Time::Step));
}

// The animation has moved the figure; the body takes that step over.
void RuzirOvadaviDummyController::OnLateFrame() {
  if (!Movement) return;
  const Vector3 place = GetTransform().ToWorldPoint(View->GetTransform().GetLocalPosition());
  GetTransform().SetPosition(Flat(place));
  // The step now belongs to the body; left in the figure, it would be added again on the next
  // frame.
  CentreView();
}

void RuzirOvadaviDummyController::CentreView() {
  View->GetTransform().SetLocalPosition(Vector3::Zero);
  View->GetTransform().SetLocalRotation(Quaternion::Identity);
}

void RuzirOvadaviDummyController::DismissAgent() {
  // Clearing Movement first makes repeated calls harmless. The agent's whole object goes, so it
  // must not be the dummy's own.
  if (const Ref<NavigationAgent> agent = std::exchange(Movement, nullptr)) Destroy(&agent->GetObject());
}

void RuzirOvadaviDummyController::Stop() {
  if (!Movement) return;
  View->SetSpeed(0);
  View->Stop();
  CentreView();
  GetObject().Add<NavigationObstacle>()->Radius = 1;
  DismissAgent();
}

Ref<SceneObject> RuzirOvadaviDummyController::Die() {
  if (!std::exchange(_isDead, true)) {
    // Leaves the list before the event, so listeners count only the living. Code that loops over
    // Dummies must not call Die on the way without a copy.
    std::erase(*Dummies, Ref(this));
    Destroy(Ref<Component>(this));
    DismissAgent();
    OnDummyDied->Invoke();
  }
  return &GetObject();
}
