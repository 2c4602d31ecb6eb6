/*
 * Walks a crash-test dummy down the street and carries out its death. Two routines vary its lane
 * and pace while OnFrame moves it and OnLateFrame brings the camera along. Trigger contacts decide
 * the end: an obstacle kills only if a tap has set CanDieOnEnter, and the finish loses the game.
 * Each death stops the walk and is reported once through CountAsDead, after which the core sends
 * the next dummy.
 */
#include "Games/RurazErevoZade/RurazErevoZade_Dummy.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "Games/RurazErevoZade/RurazErevoZade_Core.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- its looks

DESCRIBE(RurazErevoZade_AnimationController, FIELDS(MyAnimator), OPERATIONS(Fall, Left, Right, Winn))

Routine RurazErevoZade_AnimationController::VaryCRT() {
  for (;;) {
    co_await Seconds(0.5f);
    // The upper bound is left out, so this draws 0 to 5 and leaves 6 to Fall.
    MyAnimator->SetInt("AnimNr", Random::Range(0, 6));
  }
}

void RurazErevoZade_AnimationController::Fall() {
  MyAnimator->SetInt("AnimNr", 6);
  MyAnimator->SetFloat("Speed", 1);
  // Otherwise the next draw would overwrite the 6 within half a second.
  StopRoutine(_animCRT);
  SetEnabled(false);
}

DESCRIBE(RurazErevoZade_Ragdoll, FIELDS(AC))

void RurazErevoZade_Ragdoll::StopAnimating() {
  if (AC && AC->MyAnimator) AC->MyAnimator->SetEnabled(false);
}

DESCRIBE(RurazErevoZade_PiecesDoll,
         FIELDS(PieceHead, PieceTopTorso, PieceDownTorso, PieceLeftArm, PieceLeftLeg, PieceRightArm, PieceRightLeg,
                BodyRoot, PiecesRoot, RigHead, RigTopTorso, RigDownTorso, RigLeftArm, RigLeftLeg, RigRightArm,
                RigRightLeg, RealHead, RealTopTorso, RealDownTorso, RealLeftArm, RealLeftLeg, RealRightArm,
                RealRightLeg),
         OPERATIONS(FullRagdoll))

std::vector<Ref<Rigidbody>> RurazErevoZade_PiecesDoll::GetPieces() const {
  std::vector<Ref<Rigidbody>> pieces{PieceHead, PieceTopTorso, PieceDownTorso};
  for (const auto* limb : {&PieceLeftArm, &PieceLeftLeg, &PieceRightArm, &PieceRightLeg})
    pieces.insert(pieces.end(), limb->begin(), limb->end());
  // Unassigned pieces are dropped here, so callers can use each one without a check.
  std::erase_if(pieces, [](const Ref<Rigidbody>& piece) { return !piece; });
  return pieces;
}

void RurazErevoZade_PiecesDoll::FullRagdoll() {
  // Hiding an object hides its children too, so the pieces are moved to PiecesRoot before BodyRoot
  // is hidden.
  for (const Ref<Rigidbody>& piece : GetPieces()) piece->GetTransform().SetParent(PiecesRoot);
  ShowPieces(true);
  BodyRoot->SetActive(false);
  After(3, {this, [this] { ShowPieces(false); }});
}

void RurazErevoZade_PiecesDoll::ShowPieces(bool isShown) {
  for (const Ref<Rigidbody>& piece : GetPieces()) piece->GetObject().SetActive(isShown);
}

DESCRIBE(RurazErevoZade_Dummy,
         FIELDS(Ragdoll, AC, Ragdoll2, Speed, CameraHolder, Body, Hips, MinMaxSide, ElectroImage, FaceList),
         OPERATIONS(Die))

void RurazErevoZade_Dummy::SetRotations(Transform& transform, float factor) {
  for (const auto& child : transform.GetChildren()) {
    // Changes the angles of all descendants but not of the transform itself. Angles are local, so
    // the factor does not build up with depth: at 0.5, each 40 becomes 20.
    child->SetLocalEuler(child->GetLocalEuler() * factor);
    SetRotations(*child, factor);
  }
}

// ------------------------------------------------------------------------------------------------------------ its walk

void RurazErevoZade_Dummy::OnFirstFrame() {
  RurazErevoZade_Core& core = *RurazErevoZade_Core::Instance;
  _myCamera = &core.Camera->GetTransform();
  _myCamera->SetRotation(CameraHolder->GetRotation());
  // This is how the core learns of a level's first dummy; later ones it has already set itself.
  core.Player = this;
  _isWalking = true;
  _moveCRT1 = StartRoutine(LaneCRT());
  _moveCRT2 = StartRoutine(PaceCRT());
}

void RurazErevoZade_Dummy::OnFrame() {
  if (!_isWalking) return;
  GetTransform().Translate(Vector3::Forward * (Speed * Time::Step));
  AC->MyAnimator->SetFloat("Speed", Speed * 0.5f);
}

void RurazErevoZade_Dummy::OnLateFrame() {
  // Runs after the frame's movement, so the camera does not trail behind. After a death it stays
  // where it is until the next dummy takes it over.
  if (_isWalking) _myCamera->SetPosition(CameraHolder->GetPosition());
}

Routine RurazErevoZade_Dummy::LaneCRT() {
  const float lanes[] = {MinMaxSide.x, 0, MinMaxSide.y};
  // Starts in the middle lane with no change planned, so the first wait ends without a move.
  for (int lane = 1, next = 1;;) {
    co_await Seconds(Random::Range(1.f, 2.f));
    if (next != lane) _laneTween = MoveTo(&GetTransform(), Axis::X, lanes[next], 1.5f);
    lane = next;
    // Picks the same lane or a neighbour: from 0 it draws 0 or 1, from 1 any of the three, from 2
    // it draws 1 or 2. The dummy never crosses two lanes at once.
    next = Random::Range(std::max(lane - 1, 0), std::min(lane + 1, 2) + 1);
  }
}

Routine RurazErevoZade_Dummy::PaceCRT() {
  constexpr int kStepBack = 1;  // 0 is a halt, and with more it walks on
  for (int mode = kStepBack;;) {
    co_await Seconds(Random::Range(1.f, 2.f));
    if (mode > kStepBack) {
      // Of the ten values only 0 and 1 interrupt the walk, so it goes on in eight cases out of
      // ten.
      mode = Random::Range(0, 10);
      continue;
    }
    const float seconds = mode == kStepBack ? 0.6f : 0.4f;
    // Stepping back takes the speed to -1 over 0.6 s, a halt takes it to 0 over 0.4 s. The wait
    // below runs from the start of this change, not from its end.
    ChangeSpeed(mode == kStepBack ? -1 : 0, seconds);
    co_await Seconds(Random::Range(1.f, 2.f));
    ChangeSpeed(2, seconds);
    // Right after an interruption another is likelier, at two in five.
    mode = Random::Range(0, 5);
  }
}

void RurazErevoZade_Dummy::ChangeSpeed(float speed, float seconds) { TweenValue(this, &Self::Speed, speed, seconds); }

void RurazErevoZade_Dummy::StopWalking() {
  _isWalking = false;
  StopRoutine(_moveCRT1);
  StopRoutine(_moveCRT2);
  // The tween runs apart from LaneCRT, so stopping the routine alone would leave the dead dummy
  // drifting sideways.
  _laneTween.Kill();
}

// ------------------------------------------------------------------------------------------------------------ its ends

// Contacts reach the dead too, who must neither die again nor use up a trap.
void RurazErevoZade_Dummy::OnTriggerEnter(Collider& other) {
  if (!_isWalking) return;
  if (other.GetObject().Tag == "Obstacle") RunInto(other);
  if (other.GetObject().Tag == "Finish") Escape();
}

void RurazErevoZade_Dummy::OnTriggerExit(Collider& other) {
  if (!_isWalking || other.GetObject().Tag != "Obstacle") return;
  IsInTrap = false;
  // A trap that was walked through alive is spent: without its collider it can be neither entered
  // nor tapped.
  other.SetEnabled(false);
}

void RurazErevoZade_Dummy::RunInto(Collider& obstacle) {
  // Noted even when nothing is armed, because an explosive is set off by a tap while the dummy
  // stands in it.
  if (RurazErevoZade_TrapAbstract::GetKind(obstacle) == 'E') IsInTrap = true;
  if (!CanDieOnEnter) return;
  LogInfo(obstacle.GetObject().Name);
  StopWalking();
  // Only Body sinks. The root stays at its height, and CountAsDead takes the place for the next
  // dummy from the root.
  if (TrapType == Sinks) MoveTo(Body, Axis::Y, -4, 1);
  if (TrapType == IsThrown) Throw(obstacle.GetTransform().GetPosition() - Vector3::Up);
  if (TrapType == IsCrushed || TrapType == IsSawn) Ragdoll2->FullRagdoll();
  // The death is counted at once below, while this show goes on for about 0.6 s and then breaks
  // the dummy up.
  if (TrapType == IsElectrocuted) StartRoutine(ElectrocutionCRT());
  CountAsDead();
}

void RurazErevoZade_Dummy::Throw(const Vector3& center) {
  Ragdoll->Die();
  const std::vector<Ref<Rigidbody>>& bodies = Ragdoll->RagdollRigidbodies;
  // Indices that the ragdoll does not have are skipped.
  for (const std::size_t i : {0, 7, 8, 9, 10})  // hips and legs
    if (i < bodies.size()) bodies[i]->AddExplosionForce(i == 0 ? 1500 : 1700, center, 5);
}

Routine RurazErevoZade_Dummy::ElectrocutionCRT() {
  const Ref<SceneObject> light = RurazErevoZade_Core::Instance->Light;
  AC->MyAnimator->Play("Electrocution");
  for (int i = 0; i < 20; ++i) {
    light->SetActive(!light->IsActiveSelf());
    // The image shows while the light is off, so the two alternate. Twenty switches are an even
    // number and leave the light as it was found.
    ElectroImage->SetActive(!light->IsActiveSelf());
    co_await Seconds(0.03f);
  }
  light->SetActive(true);
  ElectroImage->SetActive(false);
  Die();
}

// Counts nothing: BlowUp does so itself, and an electrocuted dummy has been counted before this is
// called.
void RurazErevoZade_Dummy::Die() {
  StopWalking();
  SetEnabled(false);
  Ragdoll2->FullRagdoll();
}

void RurazErevoZade_Dummy::BlowUp(const Vector3& center, float force) {
  // The pieces must be shown and freed before they are pushed, as a force has no effect on an
  // inactive body.
  Die();
  for (const Ref<Rigidbody>& piece : Ragdoll2->GetPieces()) piece->AddExplosionForce(force, center, 10);
  CountAsDead();
}

void RurazErevoZade_Dummy::CountAsDead() {
  // SpawnNewGuy relies on this: if the flag is set again later, a trap was tapped after the death.
  CanDieOnEnter = false;
  SetEnabled(false);
  for (std::size_t i = 0; i < FaceList.size(); ++i) FaceList[i]->SetActive(i == 1);
  // Stored before LoseDummy, because the next dummy is placed one unit ahead of this spot.
  RurazErevoZade_Core::Instance->DeathSpot = GetTransform().GetPosition();
  RurazErevoZade_Core::Instance->LoseDummy();
}

void RurazErevoZade_Dummy::Escape() {
  ChangeSpeed(0, 0.4f);
  AC->Fall();
  StopWalking();
  // The count is left alone and no other dummy is sent, as the level is lost.
  GameplayManager::Instance->GameOver();
}
