/*
 * Runs a level around one fuel count and ties the camera, the bar and the triggers to it. Setup
 * fills the tank, spawns the level and gives its runner to the camera, and Stop undoes this.
 * Changes of fuel pass through SetPlayerFuel, whose event makes the bar redraw. Cans add fuel,
 * while the finish and losing triggers report straight to GameplayManager.
 */
#include "Games/RizedaVira/RizedaViraCore.h"

#include "Engine/Physics/Collider.h"
#include "Games/RizedaVira/RizedaViraPath.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RizedaVira_Core, FIELDS(CameraScript, Camera1, Camera2, UIscript, PlayerFuelStart, PlayerFuelMax,
                                 PlayerFuelUsagePerPathCreated, MaxSteering, SverweInput, GameplayCanvas))

void RizedaVira_Core::OnFirstFrame() {
  if (!Instance.GetStored()) Instance = this;
  // Instance has to be set by now, because the bar's OnEnabled subscribes through it.
  UIscript->SetEnabled(true);
}

void RizedaVira_Core::Setup() {
  SetPlayerFuel(PlayerFuelStart);
  GameplayCanvas->SetEnabled(true);
  _lvlTemplate = ThisLevel::SpawnTemplate(Ref<Transform>(&GetTransform()));
  if (!_lvlTemplate) return;
  // GetChild(2) needs three children. With fewer, the camera is never given a target or switched
  // on.
  if (_lvlTemplate->GetTransform().GetChildCount() < 3)
    return LogError("The runner must be the third child of ", _lvlTemplate->Name);
  Player = _lvlTemplate->GetTransform().GetChild(2);
  // Else the next level would begin with the heading on which this one ends.
  const Vector2 angles = CameraScript->GetOrbitAngles();
  ThisLevel::AtEnd({this, [this, angles] { CameraScript->SetOrbitAngles(angles); }});
  CameraScript->ObjectToFollow = Player;
  CameraScript->SetEnabled(true);
  CameraScript->Prepare();
}

void RizedaVira_Core::Stop() {
  GameplayCanvas->SetEnabled(false);
  CameraScript->SetEnabled(false);
  if (_lvlTemplate) Destroy(_lvlTemplate);
}

void RizedaVira_Core::SetPlayerFuel(int value) {
  _playerFuel = value;
  // The value is stored first, since the bar reads it back while the event runs.
  OnPlayerFuelChange.Invoke();
}

Routine RizedaVira_Core::CameraOn() {
  co_await Seconds(0.5f);
  Camera2->SetEnabled(false);
  Camera1->SetEnabled(true);
  co_await NextFrame();
}

DESCRIBE(RizedaVira_UI, FIELDS(FuelBar))

void RizedaVira_UI::OnEnabled() {
  RizedaVira_Core::Instance->OnPlayerFuelChange.AddListener({this, &Self::SetFillBarAmount});
  // The event only tells of later changes, so the present level is drawn once here.
  SetFillBarAmount();
}

void RizedaVira_UI::OnDisabled() {
  // The core may already be gone when the bar is switched off, hence the stored reference and its
  // check.
  if (const auto core = RizedaVira_Core::Instance.GetStored())
    core->OnPlayerFuelChange.RemoveListener({this, &Self::SetFillBarAmount});
}

float RizedaVira_UI::GetFuelUnitPerPercent() const {
  const int most = RizedaVira_Core::Instance->PlayerFuelMax;
  // A maximum of 200 gives 0.005 per unit, so 50 units fill a quarter of the bar.
  return most > 0 ? 1.f / static_cast<float>(most) : 0;
}

void RizedaVira_UI::SetFillBarAmount() {
  // The clamp is needed because fuel can fall below 0.
  FuelBar->FillAmount =
      Clamp01(GetFuelUnitPerPercent() * static_cast<float>(RizedaVira_Core::Instance->GetPlayerFuel()));
}

DESCRIBE(RizedaVira_Fuel, FIELDS(FuelAmount))

void RizedaVira_Fuel::OnTriggerEnter(Collider& other) {
  // A set _player also marks the can as used, so it pays only once.
  if (_player || other.GetObject().Tag != "Player") return;
  RizedaVira_Core::Instance->ChangePlayerFuel(FuelAmount);
  _player = &other.GetTransform();
}

void RizedaVira_Fuel::OnPhysicsStep() {
  if (!_player) return;
  Transform& can = GetTransform();
  const Vector3 goal = _player->GetPosition();
  // The share of the gap covered grows from 1 percent in the first step to 2 and 3 in the next. By
  // about the hundredth step it is the whole gap, so even a fast runner is caught.
  _lerp += 0.01f;
  can.SetRotation(Slerp(can.GetRotation(), Quaternion::LookRotation(goal - can.GetPosition()), 0.1f));
  can.SetPosition(Lerp(can.GetPosition(), goal, _lerp));
  if (Distance(can.GetPosition(), goal) < 1.5f) Destroy(&GetObject());
}

DESCRIBE(RizedaVira_Finish)

void RizedaVira_Finish::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") GameplayManager::Instance->GameWon();
}

DESCRIBE(RizedaVira_GameOver)

void RizedaVira_GameOver::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") GameplayManager::Instance->GameOver();
}
