#pragma once

// What the engine's other rooms do in a frame, in the order in which World::Frame calls them.
namespace engine::frame {

void ReadInput();
void UnblendBodies();               // back to where their last step left them, before the next ones
void Simulate(float seconds);       // one physics step with its contacts
void BlendBodies(float remainder);  // places interpolated bodies between their last two steps, 0 to 1
void WalkAgents();                  // over the navigation mesh
void RunTweens();
void Animate();  // animators, inverse kinematics, particles
void Draw();     // what cameras see and no longer see, then the picture and the sound

}  // namespace engine::frame
