/*
 * Drives the player's blob from the first roll to the end of the boss fight. Physics steps push it
 * with torque, frame updates carry the unrolled visuals along, and triggers either cost it bodies
 * or start the fight. The body count ties it together: counter, scale and blob mesh are refitted
 * when it changes. The finish sets _hasReachFinish and then IsInFight, which hand the blob and
 * camera over to timed moves.
 */
#include "Games/VevoRoz/VevoRozPlayer.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VevoRoz_MovementController)
DESCRIBE(VevoRoz_Player,
         FIELDS(Movement, PlayerAcceleration, Expander, Collider, CameraHolderAnchorn, Bloob, BloobController,
                BublesHeavy, BublesExplosion, BlobAnime, IsInFight, Boss),
         OPERATIONS(RemoveBody, Attack))
DESCRIBE(VevoRoz_Core)

void VevoRoz_Player::OnFirstFrame() {
  Begin(*VevoRoz_Core::Instance);
  VevoRoz_Core::Instance->Player = this;
  _hodlerStartPos = CameraHolder->GetPosition();
  // Outside the rolling transform neither of these inherits its spin, but they no longer inherit
  // its position either, so OnFrame has to copy it.
  Bloob->SetParent(GetTransform().GetParent());
  CameraHolderAnchorn->SetParent(GetTransform().GetParent());
}

void VevoRoz_Player::OnPhysicsStep() {
  Expander->ObjectToFill->SetRotation(GetTransform().GetRotation());
  // GetInFight destroys Movement and nothing here clears this flag, so Movement stays unused even
  // after Attack has reset IsInFight.
  if (_hasReachFinish) return;
  PlaceTrail();
  if (IsInFight) return;
  Movement->MoveForward(PlayerAcceleration);
  Obey(*Movement);
}

void VevoRoz_Player::OnFrame() {
  if (IsInFight) return;
  Super::OnFrame();
  Bloob->SetPosition(GetTransform().GetPosition());
  CameraHolderAnchorn->SetPosition(GetTransform().GetPosition());
}

// Only z is followed; x and y stay as they were at the start, so jumps and sideways steps don't
// shake the view.
void VevoRoz_Player::OnLateFrame() {
  if (!IsInFight) _camera->SetPosition({_hodlerStartPos.x, _hodlerStartPos.y, CameraHolder->GetPosition().z});
}

void VevoRoz_Player::OnTriggerEnter(engine::Collider& other) {
  Super::OnTriggerEnter(other);
  if (other.GetObject().Tag == "Obstacle") {
    Bodyparts->Play();
    BublesHeavy->Play();
    BlobAnime->SetTrigger("Hit");
    // Integer division rounds the loss down: 7 bodies lose 3 and keep 4, while 2 lose 1 and burst.
    RemoveBody(_bodyNumber / 2);
  } else if (other.GetObject().Tag == "Finish" && !std::exchange(_hasReachFinish, true)) {
    StartRoutine(GetInFight());
  }
}

void VevoRoz_Player::LetGo() {
  Super::LetGo();
  BlobAnime->SetTrigger("Jump");
}

void VevoRoz_Player::Land() {
  Super::Land();
  BlobAnime->SetTrigger("Land");
}

// Removes the two components but leaves the objects in view, unlike Burst, which hides them.
void VevoRoz_Player::Die() {
  GameplayManager::Instance->GameOver();
  Destroy(Movement);
  Destroy(this);
}

void VevoRoz_Player::PlayEffect(const Ref<ParticleSystem>& effect, Vector3 position) {
  Super::PlayEffect(effect, {position.x, 0.5f, position.z});
}

void VevoRoz_Player::AddBody() {
  PlayEffect(Bubles, GetTransform().GetPosition());
  ++_bodyNumber;
  FitToCount();
  BloobController->MeshScale = VevoRoz_BlobEffectTest::GetSize(_bodyNumber);
  BloobController->NoiseScale += 0.02f;
  BloobController->Depth *= 1 - 0.004f;
  Expander->AddBody();
}

// The count drops first. Below 2 outside a fight the blob bursts at once, with counter and limbs
// left as they were; in a fight it is refitted, but its last limbs stay on.
void VevoRoz_Player::RemoveBody(int howmuch) {
  _bodyNumber -= howmuch;
  if (_bodyNumber < 2 && !IsInFight) return Burst();
  for (int i = 0; _bodyNumber >= 2 && i < howmuch; ++i) Expander->RemoveBody();
  FitToCount();
  BloobController->Reshape(_bodyNumber);
}

void VevoRoz_Player::FitToCount() {
  CounterText->SetNumber(_bodyNumber);
  GetTransform().SetLocalScale(Vector3::One * VevoRoz_BlobEffectTest::GetSize(_bodyNumber));
  // Attack can still get here through AddBody after Movement has been destroyed, hence both
  // checks.
  if (!_hasReachFinish && !IsInFight) Movement->AddMaxTorque(Movement->MaxTorque - 0.02f * _bodyNumber);
}

void VevoRoz_Player::Burst() {
  GameplayManager::Instance->GameOver();
  // Moved out before the two objects are switched off, because an effect beneath an inactive
  // object would not show. The player needs a parent for this.
  BublesExplosion->GetTransform().SetParent(GetTransform().GetParent()->GetParent());
  ThisLevel::Own(&BublesExplosion->GetObject());
  BublesExplosion->Play();
  Bloob->GetObject().SetActive(false);
  GetObject().SetActive(false);
}

void VevoRoz_Player::Attack() {
  Boss->GetSmaller();
  AddBody();
  if (Boss->HP < 1) IsInFight = false;
}

Routine VevoRoz_Player::GetInFight() {
  MoveTo(Bloob, Axis::X, 0, 0.7f);
  MoveTo(Bloob, Axis::Y, BloobController->MeshScale, 0.3f);
  SwingCameraAside();
  // From now on OnFrame and OnLateFrame no longer write the positions of Bloob and the camera,
  // which would undo the moves started above.
  IsInFight = true;
  Collider->SetEnabled(false);
  // The body is reached through Movement, so it has to go first.
  Destroy(Movement->MyRigidbody);
  Destroy(Movement);
  // Decided before the pauses. A tie goes to the player: 10 against 10 is no win for the boss.
  const bool bossWins = _bodyNumber < Boss->HP;
  LogInfo("BossHp ", Boss->HP, " vs playerHp", _bodyNumber);
  co_await Seconds(1);

  const float middle = (GetTransform().GetPosition().z + Boss->GetTransform().GetPosition().z) / 2;
  MoveTo(&Boss->GetTransform(), Axis::Z, middle, 0.5f);
  MoveTo(Bloob, Axis::Z, middle, 0.5f);
  // Shorter than the 0.5-second moves, so the outcome begins just before the two blobs reach the
  // middle.
  co_await Seconds(0.4);
  if (bossWins) {
    LoseFight();
  } else {
    WinFight();
  }
}

// The holder jumps to its new pose at once, and that pose is then the goal of the camera's own
// 0.75-second glide.
void VevoRoz_Player::SwingCameraAside() {
  CameraHolderAnchorn->SetEuler(CameraHolderAnchorn->GetEuler() - Vector3(0, 60, 0));
  CameraHolderAnchorn->Translate({0, 0, 8});
  CameraHolder->SetLocalPosition(CameraHolder->GetLocalPosition() - Vector3(0, 0, 30));
  CameraHolder->SetEuler(CameraHolder->GetEuler() - Vector3(15, 0, 0));
  ThisLevel::Own(MoveTo(_camera, CameraHolder->GetPosition(), 0.75f));
  ThisLevel::Own(RotateTo(_camera, CameraHolder->GetRotation(), 0.75f));
}

void VevoRoz_Player::LoseFight() {
  Boss->BloobController->SetEnabled(true);
  GameplayManager::Instance->GameOver();
  Boss->HP += _bodyNumber;
  Boss->Attack();
  Bloob->GetObject().SetActive(false);
  if (const Ref<Animator> animator = Boss->FindInChildren<Animator>()) animator->SetTrigger("Hit");
}

void VevoRoz_Player::WinFight() {
  BlobAnime->SetTrigger("Hit");
  GameplayManager::Instance->GameWon();
  // A blob of 15 that beats a boss of 10 shows 25, for which GetSize gives 1.5.
  _bodyNumber += Boss->HP;
  CounterText->SetNumber(_bodyNumber);
  Boss->GetObject().SetActive(false);
  BloobController->Reshape(_bodyNumber);
  Bloob->SetLocalPosition({0, BloobController->MeshScale, Bloob->GetLocalPosition().z});
  Expander->MakeItBIG();
}
