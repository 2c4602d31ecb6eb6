#pragma once

#include "Engine/Physics/Physics.h"

// The T beside the body that a collider moves with. Unlike OwnerOf it looks no further up, so a limb or a load with a
// body of its own doesn't pass for whom it hangs on.
template <class T>
engine::Ref<T> OnBodyOf(const engine::Collider& collider) {
  const engine::Ref<engine::Rigidbody> body = collider.GetBody();
  return body ? body->Find<T>() : nullptr;
}
