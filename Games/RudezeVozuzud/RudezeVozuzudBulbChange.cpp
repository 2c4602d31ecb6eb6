/*
 * Changes a bulb by turning swipes into rotation and height. OnFrame feeds pointer movement to
 * Swipe, which compares the current bulb's height with the seated height and the loose one below
 * it, and calls Turn, TakeOut or LightUp. _isGoingUp tells the dead bulb's way out from the new
 * one's way in, and BringNewBulb switches it.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudBulbChange.h"

#include "Engine/Rendering/Renderer.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(RudezeVozuzudBulbChange, FIELDS(Bulb, EndPositionBulbHolder, RotationMultiplier, MaxHeightChange,
                                         HeightCHangeMultiplier, LightingGlass, PointLight))

void RudezeVozuzudBulbChange::OnEnabled() {
  _isBulbPlugedIn = true;
  _isGoingUp = false;
  _currentBulb = Bulb;
  _startPosition = Bulb->GetPosition();
  StartRoutine(EnableInteraciton());
}

void RudezeVozuzudBulbChange::OnFrame() {
  const Vector2 pointer = PrimaryPointer::GetPosition();
  // A finger that came down while a bulb flew counts from where it is now.
  if (!TakesInput() || PrimaryPointer::IsPressed()) _lastMousePos = pointer;
  if (!TakesInput() || !PrimaryPointer::IsHeld()) return;
  const Hit hit = PrimaryPointer::GetHit();
  if (!hit) return;
  const Ref<Transform> touched = &hit.Collider->GetTransform();
  // The last test keeps a dead bulb that bears the same tag from being fetched back.
  if (PrimaryPointer::IsPressed() && HasTag(hit, "Bulb") && !_isBulbPlugedIn && touched != _currentBulb)
    BringNewBulb(touched);
  if (HasTag(hit, "Player")) Swipe(pointer - _lastMousePos);
  _lastMousePos = pointer;
}

// With a seated height of 2, 0.1 of thread and 0.001 a pixel, the dead bulb comes out once swipes
// to the right have gone past 100 pixels and below 1.9. The new one starts there and lights up
// when swipes to the left have raised it to 2.
void RudezeVozuzudBulbChange::Swipe(const Vector2& way) {
  const float height = _currentBulb->GetPosition().y, seated = _startPosition.y, loose = seated - MaxHeightChange;
  const float pixels = way.Length();
  if (!_isBulbPlugedIn) return;
  if (way.x > 0) {
    if (_isGoingUp ? height > loose : height >= loose) return Turn(-pixels);
    if (!_isGoingUp) TakeOut();
  } else if (_isGoingUp) {
    if (height >= seated) {
      LightUp();
    } else {
      Turn(pixels);
    }
  } else if (loose < height && height < seated) {
    Turn(pixels);
  }
}

void RudezeVozuzudBulbChange::Turn(float pixelsUp) {
  _currentBulb->SetLocalEuler(_currentBulb->GetLocalEuler() + Vector3::Up * (pixelsUp * RotationMultiplier));
  _currentBulb->SetLocalPosition(_currentBulb->GetLocalPosition() + Vector3::Up * (pixelsUp * HeightCHangeMultiplier));
}

void RudezeVozuzudBulbChange::TakeOut() {
  // Stored before the flight, as the place where the new bulb will start.
  _startScrewingPosition = _currentBulb->GetPosition();
  _startScrewingRotation = _currentBulb->GetRotation();
  Fly(_currentBulb, EndPositionBulbHolder->GetPosition(), 1, Quaternion::Identity, 1);
  _isBulbPlugedIn = false;
  StartRoutine(EnableInteraciton());
  OnStepDone.Invoke();
}

void RudezeVozuzudBulbChange::BringNewBulb(const Ref<Transform>& bulb) {
  _currentBulb = bulb;
  Fly(bulb, _startScrewingPosition, 1, _startScrewingRotation, 1);
  StartRoutine(EnableInteraciton());
  _isBulbPlugedIn = _isGoingUp = true;
  OnStepDone.Invoke();
}

void RudezeVozuzudBulbChange::LightUp() {
  // Input ends first, so that a finger still held cannot finish the mission twice.
  _enableInteraction = false;
  _currentBulb->Find<MeshRenderer>()->SetSharedMaterial(LightingGlass);
  PointLight->SetEnabled(true);
  RudezeVozuzudCore::Instance->NextInteraction();
}
