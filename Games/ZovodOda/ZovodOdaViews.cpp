/*
 * Shows the crowd's numbers as a floating count and a bar, and plays bursts of particles at given
 * places. Counter and bar each remember both thieves and weight, and either setter redraws from
 * the pair, so the two may arrive in any order.
 */
#include "Games/ZovodOda/ZovodOdaViews.h"

#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// After the camera has followed the crowd.
DESCRIBE(ZovodOdaCounter, FIELDS(_offset), OPERATIONS(SetThiefNumber, SetWeight), ORDER(1))

void ZovodOdaCounter::SetThiefNumber(int value) {
  _thiefNumber = value;
  Show();
}

void ZovodOdaCounter::SetWeight(int value) {
  _weight = value;
  Show();
}

// With 12 thieves and a weight of 5 it shows 7. Weight beyond the thieves gives 0, not a negative
// number.
void ZovodOdaCounter::Show() { Find<Label>()->SetNumber(std::clamp(_thiefNumber - _weight, 0, 1000)); }

void ZovodOdaCounter::OnLateFrame() {
  // The offset is added only when PlaceOver() has returned true.
  if (Target && PlaceOver(GetTransform(), Target->GetPosition(), CameraManager::Instance->Camera))
    GetTransform().Translate(Vector3(_offset));
}

DESCRIBE(ZovodOdaWeightBarController,
         FIELDS(_barTransform, _borderMaterial, _colorMaterial, _colorImage, _weightImageTransform, _cellWidth),
         OPERATIONS(SetCurrentThieves, SetCurrentWeight))

void ZovodOdaWeightBarController::SetCurrentThieves(int value) {
  // Turns the bar's scale into a local position for its end: with a cell width of 0.1, 5 thieves
  // give a scale of 0.5 and an end at 26.5.
  constexpr float kBarLength = 53;
  _currentThieves = value;
  const auto cells = static_cast<float>(value);
  _barTransform->SetLocalScale({_cellWidth * cells, 1, 1});
  _borderMaterial->SetTextureScale({cells, 1});
  _colorMaterial->SetInt("_Segments", value);
  _weightImageTransform->SetLocalPosition(Vector3::Right * (_cellWidth * cells * kBarLength));
  Fill();
}

void ZovodOdaWeightBarController::SetCurrentWeight(int value) {
  _currentWeight = value;
  Fill();
}

void ZovodOdaWeightBarController::Fill() {
  // A weight of 4 among 10 thieves fills 0.4. With no thieves the bar is empty, which also avoids
  // a division by zero.
  _colorImage->FillAmount =
      _currentThieves > 0 ? static_cast<float>(_currentWeight) / static_cast<float>(_currentThieves) : 0;
}

DESCRIBE(ZovodOdaParticleSystemGroupEmit, FIELDS(_particleSystems), OPERATIONS(Play))

void ZovodOdaParticleSystemGroupEmit::Play(const Vector3& position) {
  if (_particleSystems.empty()) return LogError(GetObject().Name, " has no particle systems");
  _particleSystems[_currentIndex]->GetTransform().SetPosition(position);
  _particleSystems[_currentIndex]->Play();
  // Wraps round at the end: with three systems the fourth call moves and restarts the first, even
  // if it is still playing.
  _currentIndex = (_currentIndex + 1) % _particleSystems.size();
}
