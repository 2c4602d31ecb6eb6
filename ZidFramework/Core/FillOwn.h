#pragma once

#include "Engine/Scene/Component.h"

// For OnReset: what the author left empty becomes the object's own part of that kind.
template <class T>
void FillOwn(const engine::Component& component, engine::Ref<T>& field) {
  if (!field) field = component.Find<T>();
}
