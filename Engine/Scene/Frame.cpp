#include "Engine/Scene/Frame.h"

#include "Engine/Platform/Input.h"

namespace engine::frame {

void ReadInput() { Input::BeginFrame(); }
void Simulate(float seconds) {}
void BlendBodies(float remainder) {}
void RunTweens() {}
void Animate() {}
void Draw() {}

}  // namespace engine::frame
