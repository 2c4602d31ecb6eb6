/*
 * Casts rays from the screen into the desk, swaps a button's material and tilts a stick. Tilt and
 * Rest share one moving flag, so start and stop events alternate however often either is called.
 */
#include "ZidFramework/Play/Desk.h"

#include "Engine/Rendering/Material.h"

using namespace engine;

std::vector<Hit> CastIntoDesk(const Camera& camera, const Vector3& screenPosition, LayerMask layers) {
  return Physics::RaycastAll(camera.ScreenToRay(Vector2(screenPosition)), Infinity, layers, Triggers::Include);
}

DESCRIBE(DeskButton, FIELDS(_renderer, _inactiveMaterial), OPERATIONS(Press))

void DeskButton::Wear(const Ref<Material>& material) { _renderer->SetSharedMaterial(material); }

DESCRIBE(DeskStick,
         FIELDS(_rotationZAxisXInput, _rotationXAxisYInput, _maxRotationAngle, OnStartMovement, OnStopMovement))

void DeskStick::Tilt(Vector2 offset) {
  _rotationXAxisYInput->SetLocalEuler({_maxRotationAngle * offset.y, 0, 0});
  // Opposite in sign to the x axis: at 45 degrees, an offset of 1 gives -45.
  _rotationZAxisXInput->SetLocalEuler({0, 0, -_maxRotationAngle * offset.x});
  if (offset == Vector2()) return Rest();
  if (!std::exchange(_isMoving, true)) OnStartMovement.Invoke();
}

void DeskStick::Rest() {
  if (std::exchange(_isMoving, false)) OnStopMovement.Invoke();
}
