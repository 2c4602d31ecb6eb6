/*
 * Takes the crowd's anchor through a cycle of running, loading a slingshot, aiming, flying and
 * landing, with a few flags marking the phase. Dragging is applied in the physics step, while
 * presses and releases are judged in the frame. Triggers on the track start the changes: LoadCRT
 * stops the run and boards the units, Launch sets the ShootTrans body free, Fly makes the anchor
 * follow it, and Land joins them again and resumes the run. Dead units are dropped along the way,
 * and an empty crowd ends the game.
 */
#include "Games/DavezedovUzude/DavezedovUzudeCore.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DavezedovUzudeCore, FIELDS(Camera))

void DavezedovUzudeCore::Setup() {
  ThisLevel::Restore(Camera);
  ThisLevel::SpawnTemplate(&GetTransform());
}

DESCRIBE(DavezedovUzudeCrowdControll,
         FIELDS(Speed, CamHolder, SwerveFactor, LRbounds, Units, ShootTrans, RotationSpeed, MinRotation, MaxRotation,
                MaxTrajectoryIteration, Trajectory, ShootSpeed, Airflow, OnLaunched, OnLanded),
         OPERATIONS(CheckForGameOver))

void DavezedovUzudeCrowdControll::OnFirstFrame() {
  _isControlable = _canMove = true;
  _camera = DavezedovUzudeCore::Instance->Camera;
  ShootTransRB = ShootTrans->Find<Rigidbody>();
  Trajectory->SetEnabled(false);
  for (const auto& unit : Units) unit->OnPickup();
  if (Units.empty()) return LogError("The crowd of level ", ThisLevel::GetIndex() + 1, " has no units");
  // Land puts the units back at this height, so it has to be read while they still stand on the
  // ground.
  _unitGroundPos = Units.front()->GetTransform().GetPosition();
}

void DavezedovUzudeCrowdControll::OnPhysicsStep() {
  const Vector2 dragged = _drag.TakePixels();
  if (_canMove) Run(_isControlable ? dragged.x : 0);
  if (_isAiming) Aim(dragged);
}

void DavezedovUzudeCrowdControll::Run(float draggedPixels) {
  Vector3 place = GetTransform().GetPosition();
  // At a factor of 0.01, 50 pixels to the right take 0.5 off x, within the bounds. Without control
  // x is left untouched, so as not to disturb the tween that centres the crowd.
  if (_isControlable) place.x = Clamp(place.x - draggedPixels * SwerveFactor, LRbounds.x, LRbounds.y);
  GetTransform().SetPosition(place + Vector3::Forward * (Speed * Time::Step));
}

void DavezedovUzudeCrowdControll::OnFrame() {
  CheckForGameOver();
  if (_isFlying) Fly();
  // Also while the slingshot is loaded: the crowd stands, so who presses means to pull.
  if (PrimaryPointer::IsPressed() && !_canMove && !_isFlying) _pull = PrimaryPointer::GetHold();
  if (!_slingShotAimOn) return;
  // Only the hold that was pressed while the crowd stood may aim. A finger still down from
  // steering has another hold and is ignored.
  if (PrimaryPointer::IsHeld() && PrimaryPointer::GetHold() == _pull) _isAiming = true;
  if (!_isAiming || PrimaryPointer::IsHeld()) return;
  _isAiming = false;
  // A release without enough pull only ends the aiming: the slingshot stays loaded and the next
  // press can try again.
  if (PrimaryPointer::IsReleased() && _releaseReady) Launch();
}

void DavezedovUzudeCrowdControll::OnLateFrame() {
  constexpr float kSidewaysShare = 0.02f;  // a frame
  // The sideways share is per frame, not per second, so without this the camera would go on
  // drifting while time stands still.
  if (Time::Step == 0) return;
  const Vector3 holder = CamHolder->GetPosition();
  // Height and depth follow the holder at once; x closes 2% of its gap, so 1 metre off moves it
  // 0.02.
  _camera->SetPosition({Lerp(_camera->GetPosition().x, holder.x, kSidewaysShare), holder.y, holder.z});
}

void DavezedovUzudeCrowdControll::CheckForGameOver() {
  // Destroyed units are tested first, as IsDed can't be read from them.
  std::erase_if(Units, [](const Ref<DavezedovUzudeUnit>& unit) { return !unit || unit->IsDed; });
  if (!Units.empty()) return;
  _canMove = false;
  GameplayManager::Instance->GameOver();
}

void DavezedovUzudeCrowdControll::OnTriggerEnter(Collider& other) {
  const std::string& tag = other.GetObject().Tag;
  if (tag == "PlatformJump") {
    // Steering stays off from here until Land, while the crowd is drawn to x 0 in half a second.
    _isControlable = false;
    MoveTo(&GetTransform(), Axis::X, 0, 0.5f);
    if (const auto sling = OwnerOf<DavezedovUzudeSlingshotController>(other)) sling->PrepareSlingshot();
  } else if (tag == "Enemy") {
    // A slingshot already in use is skipped, so touching it again doesn't load it twice.
    if (const auto sling = OwnerOf<DavezedovUzudeSlingshotController>(other); sling && sling != _currentSling)
      StartRoutine(LoadCRT(sling));
  } else if (tag == "Finish") {
    Finish();
  }
}

void DavezedovUzudeCrowdControll::Finish() {
  constexpr float kRunOut = 0.7f;
  CheckForGameOver();
  GameplayManager::Instance->GameWon();
  // The crowd runs on for 0.7 seconds past the line before it stops.
  ThisLevel::After(kRunOut, {this, [this] { _canMove = false; }});
}

// ------------------------------------------------------------------------------------------------------ at a slingshot

Routine DavezedovUzudeCrowdControll::LoadCRT(Ref<DavezedovUzudeSlingshotController> sling) {
  _canMove = false;
  // Set before the wait, so that another touch during it can't start a second routine.
  _currentSling = sling;
  sling->PrepareSlingshot();
  co_await Seconds(0.2f);
  // Units may have died during the wait, and must be out of the list before the rest are boarded.
  CheckForGameOver();
  for (const auto& unit : Units) unit->Board(&GetTransform());
  _slingShotAimOn = true;
}

// Sideways drag turns the yaw and vertical drag the pitch, each within its limits. Firing needs
// more than 3 degrees of pitch below the maximum: with a maximum of 0, -2 isn't enough and -4 is.
void DavezedovUzudeCrowdControll::Aim(const Vector2& draggedPixels) {
  _trueRotation.y = Clamp(_trueRotation.y + draggedPixels.x * RotationSpeed, MinRotation.x, MaxRotation.x);
  _trueRotation.x = Clamp(_trueRotation.x - draggedPixels.y * RotationSpeed, MinRotation.y, MaxRotation.y);
  ShootTrans->SetEuler(_trueRotation);
  // Only a pull may fire: what is let go of without one is a swipe that meant to steer.
  _releaseReady = _trueRotation.x < MaxRotation.y - 3;

  // Uses ShootSpeed as the starting velocity, which matches the impulse in Launch only as long as
  // the body weighs 1 kg.
  ThrownArc arc{ShootTrans->GetPosition(), ShootTrans->GetForward() * ShootSpeed};
  arc.Show(*Trajectory, MaxTrajectoryIteration, MaxTrajectoryIteration * arc.Step);
  Trajectory->SetEnabled(true);
}

void DavezedovUzudeCrowdControll::Launch() {
  _slingShotAimOn = false;
  _isFlying = true;
  Trajectory->SetEnabled(false);
  // Fly moves the anchor to this body, which as its child would be carried along by that move.
  ShootTrans->SetParent(GetTransform().GetParent());
  ShootTransRB->UseGravity = true;
  ShootTransRB->AddForce(ShootTrans->GetForward() * ShootSpeed, ForceMode::Impulse);
  _currentSling->ReleaseSlingshot();
  if (Airflow) Airflow->Play();
  OnLaunched.Invoke();
  for (const auto& unit : Units) {
    unit->AnimatorController->PlayFlying();
    unit->SlingForce = ShootSpeed;
  }
}

void DavezedovUzudeCrowdControll::Fly() {
  const Vector3 place = ShootTransRB->GetPosition();
  // The anchor never goes below 0: with the body at -0.3 it stops at 0, and Land starts from
  // there.
  GetTransform().SetPosition({place.x, std::max(place.y, 0.f), place.z});
  if (place.y < 0) Land();
}

void DavezedovUzudeCrowdControll::Land() {
  _isFlying = false;
  _isControlable = true;
  _canMove = !Units.empty();
  // Stopped and made weightless before it is attached again, or it would keep falling away from
  // the anchor.
  ShootTransRB->SetVelocity({});
  ShootTransRB->UseGravity = false;
  ShootTrans->SetParent(&GetTransform());
  ShootTrans->SetLocalPosition({});
  if (Airflow) Airflow->Stop();
  OnLanded.Invoke();
  for (const auto& unit : Units) {
    Transform& body = unit->GetTransform();
    unit->SetEnabled(true);
    body.SetParent(GetTransform().GetParent());
    // Each unit keeps the x and z it arrived at; only the height is restored.
    body.SetPosition({body.GetPosition().x, _unitGroundPos.y, body.GetPosition().z});
    unit->AnimatorController->PlayRunning();
  }
}
