/*
 * Makes the wind visible with leaves, a propeller and a windmill. The leaves take the wind's
 * direction when ResetDirection is called, so it has to be called again after each change, while
 * the propeller reads the force in every frame. The windmill depends on neither.
 */
#include "Games/DivodOziroz/DivodOzirozScenery.h"

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Scene/Time.h"
#include "Games/DivodOziroz/DivodOzirozMainController.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"

using namespace engine;

DESCRIBE(DivodOzirozLeafParticleController,
         FIELDS(WindController, TransformToFollow, StrenghtModifier, ParticleTop, ParticleLeft, ParticleRight,
                ParticleFront, ParticleBack, ForceField),
         OPERATIONS(StartEffect, StopEffect, ResetDirection))
DESCRIBE(DivodOzirozHatPropeller, FIELDS(RotAngleStep))
DESCRIBE(DivodOzirozWindmill, FIELDS(WindTurbine, Clockwise, RotAngleStep))

void DivodOzirozLeafParticleController::StartEffect() {
  ResetDirection();
  ParticleTop->Play();
}

void DivodOzirozLeafParticleController::StopEffect() {
  for (const auto& leaves : {ParticleTop, ParticleLeft, ParticleRight, ParticleFront, ParticleBack}) leaves->Stop();
}

void DivodOzirozLeafParticleController::ResetDirection() {
  const Vector3 way = WindController->WindDirection;
  // The side from which it blows. Sideways goes before lengthwise: a wind of {3, 0, 5} plays only
  // the left leaves of these four. Below 0.01 on both axes there is no wind, and all four stop.
  const Ref<ParticleSystem> windward = way.x < -0.01f   ? ParticleRight
                                       : way.x > 0.01f  ? ParticleLeft
                                       : way.z < -0.01f ? ParticleFront
                                       : way.z > 0.01f  ? ParticleBack
                                                        : nullptr;
  for (const auto& leaves : {ParticleLeft, ParticleRight, ParticleFront, ParticleBack}) {
    if (leaves == windward) {
      leaves->Play();
    } else {
      leaves->Stop();
    }
  }
  ForceField->Direction.x = way.x * StrenghtModifier;
  ForceField->Direction.z = way.z * StrenghtModifier;
}

void DivodOzirozLeafParticleController::OnFrame() {
  // Only the place is taken over, not the rotation, so left and right stay where they are when the
  // runner turns.
  if (TransformToFollow) GetTransform().SetPosition(TransformToFollow->GetPosition());
}

void DivodOzirozHatPropeller::OnFirstFrame() { _windController = DivodOzirozMainController::Instance->WindController; }

void DivodOzirozHatPropeller::OnFrame() {
  // The angle is not scaled by the time step, so without this check it would spin on while time
  // stands still.
  if (Time::Step > 0) GetTransform().Rotate({0, 0, RotAngleStep * _windController->ForceIntensity});
}

void DivodOzirozWindmill::OnFrame() {
  if (Time::Step > 0) WindTurbine->GetTransform().Rotate({0, 0, Clockwise ? -RotAngleStep : RotAngleStep});
}
