#pragma once

#include "Engine/Navigation/Navigation.h"
#include "ZidFramework/Core/ThisLevel.h"

// For a body that moves by its own means, such as physics or its animation, behind an agent that finds the way.
namespace Leash {

// The agent leaves its body for the ground at height 0, and goes with the level.
inline void LetOut(engine::NavigationAgent& agent) {
  engine::Transform& transform = agent.GetTransform();
  transform.SetParent(nullptr);
  const engine::Vector3 place = transform.GetPosition();
  transform.SetPosition({place.x, 0, place.z});
  ThisLevel::Own(&agent.GetObject())->SetActive(true);
}

// Each frame: the agent walks at that speed, but waits at the end of the leash. Gives the level way from the body to
// it.
inline engine::Vector3 Hold(engine::NavigationAgent& agent, const engine::Vector3& body, float length, float speed) {
  engine::Vector3 way = agent.GetTransform().GetPosition() - body;
  way.y = 0;
  agent.Speed = way.Length() > length ? 0 : speed;
  return way;
}

}  // namespace Leash
