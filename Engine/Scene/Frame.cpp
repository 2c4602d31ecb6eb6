#include "Engine/Scene/Frame.h"

namespace engine::frame {

void ReadInput() {}
void Simulate(float seconds) {}
void BlendBodies(float remainder) {}
void RunTweens() {}
void Animate() {}
void Draw() {}

}  // namespace engine::frame
