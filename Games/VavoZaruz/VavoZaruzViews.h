#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Games/VavoZaruz/VavoZaruzRivals.h"
#include "ZidFramework/Meta/Vibration.h"

// A car's place, over its roof.
class VavoZaruzCarOrderUI : public engine::Component {
 public:
  engine::Ref<VavoZaruzCarBase> CarBase;
  engine::Ref<engine::Label> OrderText;
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Canvas> MyCanvas;
  bool RotateToCamera = false;
  bool UseRange = true;  // seen only within so many places of the player:
  int OrdersAroundPlayerToShow = 4;

  static std::string GetSuffixForOrder(int order);  // these two count from 1
  static std::string GetFullStringForOrder(int order) { return engine::Join(order, GetSuffixForOrder(order)); }
  void TestSuffix();

  void OnReset() override;
  void OnFirstFrame() override;
  void OnLateFrame() override;

 private:
  void Show(int order) { OrderText->Text = GetFullStringForOrder(order + 1); }
  COMPONENT(VavoZaruzCarOrderUI, engine::Component)
};

// The player's place.
class VavoZaruzPlayerOrderUI : public engine::Component {
 public:
  engine::Ref<engine::Label> PlayerOrderText;
  void OnFirstFrame() override;

 private:
  void Show(int order) { PlayerOrderText->Text = VavoZaruzCarOrderUI::GetFullStringForOrder(order + 1); }
  COMPONENT(VavoZaruzPlayerOrderUI, engine::Component)
};

// A rival's name and flag.
class VavoZaruzCarInfoUI : public engine::Component {
 public:
  engine::Ref<VavoZaruzCarAICurve> CarAI;
  engine::Ref<engine::Label> CarNameText;
  engine::Ref<engine::Image> CarCountryImage;

  void OnReset() override;
  void OnFirstFrame() override;

 private:
  void Show();
  COMPONENT(VavoZaruzCarInfoUI, engine::Component)
};

// A crown on the progress bar, where the best rival is. It is anchored at the bar's right end.
class VavoZaruzCarProgressUI : public engine::Component {
 public:
  engine::Ref<engine::Rectangle> CrownRootTransform;
  float RootWidth = 500;
  bool ShouldUpdate = false;

  void OnFirstFrame() override;
  void OnFrame() override;
  COMPONENT(VavoZaruzCarProgressUI, engine::Component)
};

// After a race: this area, the next one, and how many levels lie between.
class VavoZaruzAreaProgressUI : public engine::Component {
 public:
  engine::Ref<engine::Image> EnvCurrentImage, EnvNextImage;
  std::vector<engine::Ref<engine::Image>> ProgressImagesList;  // one for each level of an area
  engine::Color ProgressPassedColor = engine::Color::Green, ProgressUnpassedColor{0.5f, 0.5f, 0.5f, 1};

  void OnFirstFrame() override;

 private:
  void Show();
  COMPONENT(VavoZaruzAreaProgressUI, engine::Component)
};

// Turns as far as the player is off the centre line.
class VavoZaruzSteeringWheelUI : public engine::Component {
 public:
  engine::Ref<engine::Rectangle> SteeringWheelTransform;
  float MaxAngleRotationOffset = 90;  // degrees

  void OnCreated() override;

 private:
  void Turn(float share) { SteeringWheelTransform->GetTransform().SetEuler({0, 0, -MaxAngleRotationOffset * share}); }
  COMPONENT(VavoZaruzSteeringWheelUI, engine::Component)
};

// Lets contacts and the finish be felt.
class VavoZaruzVibrationBridge : public engine::Component {
 public:
  bool VibrateOnGameOver = true, VibrateOnGameWon = true;

  void VibrateLight() { _vm->Vibrate(engine::HapticKind::Light); }
  void VibrateMedium(int ignored) { _vm->Vibrate(engine::HapticKind::Medium); }
  void OnFirstFrame() override;

 private:
  void OnRaceEnd(int levelIndex) { _vm->Vibrate(engine::HapticKind::Success); }
  void OnPlayerCollision(VavoZaruzCollisionType type);

  engine::Ref<VibrationManager> _vm;
  COMPONENT(VavoZaruzVibrationBridge, engine::Component)
};

// Hands the result to the leaderboard.
class VavoZaruzRaceLeaderboardDataProvider : public AbstractRaceLeaderboardDataProvider {
 public:
  std::vector<engine::Ref<IEntityID>> GetEntityIDList() override;
  COMPONENT(VavoZaruzRaceLeaderboardDataProvider, AbstractRaceLeaderboardDataProvider)
};
