/*
 * Passes each stage of a frame on to the systems that carry it out. It keeps no state of its own,
 * so the result rests on the order in which the stages are called.
 */
#include "Engine/Scene/Frame.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/InverseKinematics.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/PhysicsWorld.h"
#include "Engine/Physics2D/World2D.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Drawing.h"
#include "Engine/Scene/Time.h"

namespace engine::frame {

void ReadInput() {
  Input::BeginFrame();
  SendPointerEvents();
}
void UnblendBodies() { PhysicsWorld::UnblendAll(); }
void Simulate(float seconds) {
  PhysicsWorld::StepAll(seconds);
  World2D::Get().Step(seconds);
}
void BlendBodies(float remainder) { PhysicsWorld::BlendAll(remainder); }
void WalkAgents() { Navigation::Walk(Time::Step); }
// Without the qualifier this would find the function itself and recurse without end.
void RunTweens() { engine::RunTweens(); }
// Solvers follow the animators, as inverse kinematics corrects a pose that is already there.
void Animate() {
  Animator::AnimateAll();
  LimbSolverBase::SolveAll();
  ParticleSystem::AdvanceAll();
}
void Draw() {
  DrawFrame();
  AudioSource::AdvanceAll();
}

}  // namespace engine::frame
