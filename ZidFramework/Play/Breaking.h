#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Scene.h"

// For things that are built twice, whole and in pieces, and for levels that are won by breaking them all.

void ShowPieces(const engine::Ref<engine::SceneObject>& whole, const engine::Ref<engine::SceneObject>& pieces);

// Each by a force of its own within the range, in newtons at the centre and none at the radius.
void BlowApart(const std::vector<engine::Ref<engine::Rigidbody>>& pieces, const engine::Vector2& forceRange,
               const engine::Vector3& center, float radius);

// Shows hidden pieces and throws each off by an impulse, any way and tumbling. They go after so many seconds.
void Scatter(const std::vector<engine::Ref<engine::SceneObject>>& pieces, float impulse, float torque, float seconds);

// True when none is left, also if this one was gone before.
template <class T>
bool StrikeOff(std::vector<engine::Ref<T>>& left, const engine::Ref<T>& gone) {
  std::erase(left, gone);
  return left.empty();
}
