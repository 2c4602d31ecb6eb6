/*
 * Puts the state of the race on labels, pictures and transforms, and passes contacts and results
 * on. Most components here add a listener when they are created or on their first frame and then
 * redraw only when it is called; the crown, and the visibility and turning of the car labels, are
 * worked out frame by frame instead. The managers are reached through their Instance, so these
 * have to exist before the listeners are added. Orders are held from 0 and raised by one just
 * before they become text.
 */
#include "Games/VavoZaruz/VavoZaruzViews.h"

#include "Games/VavoZaruz/VavoZaruzAreas.h"
#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(VavoZaruzCarOrderUI,
         FIELDS(CarBase, OrderText, MyTransform, MyCanvas, RotateToCamera, UseRange, OrdersAroundPlayerToShow),
         OPERATIONS(TestSuffix))

std::string VavoZaruzCarOrderUI::GetSuffixForOrder(int order) {
  // A tens digit of 1 turns the last digit into 0, so 11, 12, 13 and also 112 get "th", while 22
  // keeps its 2 and gets "nd".
  const int digit = order / 10 % 10 == 1 ? 0 : order % 10;
  return digit == 1 ? "st" : digit == 2 ? "nd" : digit == 3 ? "rd" : "th";
}

void VavoZaruzCarOrderUI::TestSuffix() {
  for (int order = 1; order <= 40; ++order) LogInfo(GetFullStringForOrder(order));
}

void VavoZaruzCarOrderUI::OnReset() {
  if (!CarBase) CarBase = FindInParents<VavoZaruzCarBase>();
  if (!MyTransform) MyTransform = &GetTransform();
}

void VavoZaruzCarOrderUI::OnFirstFrame() {
  CarBase->OnMyOrderChanged.AddListener({this, &Self::Show});
  // The event only tells of later changes, so the order held now is written by hand.
  Show(CarBase->MyCurrentOrder);
}

void VavoZaruzCarOrderUI::OnLateFrame() {
  // Both orders count from 0, so their difference needs no shift. With a range of 4, a player at 5
  // sees the label of a car at 9 but not at 10. Only the canvas is switched, so this method goes
  // on running and can show it again.
  const int apart = std::abs(VavoZaruzCarInputManager::Instance->MyCurrentOrder - CarBase->MyCurrentOrder);
  if (UseRange) MyCanvas->SetEnabled(apart <= OrdersAroundPlayerToShow);
  // Parallel to the rig: looking at it would turn the label round once the rig has passed.
  if (RotateToCamera && MyCanvas->IsEnabled())
    MyTransform->SetRotation(VavoZaruzCameraManager::Instance->CameraTransformToRotateY->GetRotation());
}

DESCRIBE(VavoZaruzPlayerOrderUI, FIELDS(PlayerOrderText))

void VavoZaruzPlayerOrderUI::OnFirstFrame() {
  VavoZaruzCarInputManager::Instance->OnMyOrderChanged.AddListener({this, &Self::Show});
}

DESCRIBE(VavoZaruzCarInfoUI, FIELDS(CarAI, CarNameText, CarCountryImage))

void VavoZaruzCarInfoUI::OnReset() {
  if (!CarAI) CarAI = FindInParents<VavoZaruzCarAICurve>();
}

void VavoZaruzCarInfoUI::OnFirstFrame() {
  CarAI->OnCarSetupFinished.AddListener({this, &Self::Show});
  // Shown at once as well as on the event, so it does not matter whether the car's setup ends
  // before or after the listener is added.
  Show();
}

void VavoZaruzCarInfoUI::Show() {
  CarNameText->Text = CarAI->CarName;
  CarCountryImage->Sprite = CountryNameManager::Instance->GetImageForCountryIndex(CarAI->CarCountryIndex);
}

DESCRIBE(VavoZaruzCarProgressUI, FIELDS(CrownRootTransform, RootWidth))

void VavoZaruzCarProgressUI::OnFirstFrame() {
  GameplayManager::Instance->OnGameStart.AddListener({this, [this](int) { ShouldUpdate = true; }});
  GameplayManager::Instance->OnGameStop.AddListener({this, [this] { ShouldUpdate = false; }});
}

void VavoZaruzCarProgressUI::OnFrame() {
  // The anchor at the right end makes the start of the bar negative: with a width of 500, a
  // progress of 0.25 gives x = -375, and 1 gives 0.
  if (ShouldUpdate)
    CrownRootTransform->SetPosition({Lerp(-RootWidth, 0.f, VavoZaruzCarAIManager::Instance->GetFirstAIProgress()), 0});
}

DESCRIBE(VavoZaruzAreaProgressUI,
         FIELDS(EnvCurrentImage, EnvNextImage, ProgressImagesList, ProgressPassedColor, ProgressUnpassedColor))

void VavoZaruzAreaProgressUI::OnFirstFrame() { GameplayManager::Instance->OnGameStop.AddListener({this, &Self::Show}); }

void VavoZaruzAreaProgressUI::Show() {
  const int level = LevelManager::Instance->GetCurrentLevelIndex();
  // At least 1, because the count divides the level index below.
  const int perArea = std::max(ColorRuntimeBridgeLevels::Instance->ColorDataPerLevelsCount, 1);
  const auto pictureOf = [&](int index) {
    const auto area = Cast<ColorDataSO_VavoZaruz>(
        ColorRuntimeManager::Instance->ColorDataManager->GetColorDataForLevelIndex(index, false, false, perArea));
    // Colour data of another type gives no sprite instead of failing.
    return area ? area->EnvironmentSprite : nullptr;
  };
  EnvCurrentImage->Sprite = pictureOf(level);
  EnvNextImage->Sprite = pictureOf(level + perArea);
  // Counts on the level index still being that of the race just run, hence the one added for a
  // win. With 5 levels to an area, level 7 gives 2, or 3 once won, and a win on level 9 fills all
  // 5. The loop uses the number up, one picture at a time.
  int passed = level % perArea + (GameplayManager::Instance->IsGameWon() ? 1 : 0);
  for (const auto& image : ProgressImagesList)
    image->Color = passed-- > 0 ? ProgressPassedColor : ProgressUnpassedColor;
}

DESCRIBE(VavoZaruzSteeringWheelUI, FIELDS(SteeringWheelTransform, MaxAngleRotationOffset))

void VavoZaruzSteeringWheelUI::OnCreated() {
  VavoZaruzCarInputManager::Instance->OnXOffsetDirectionChanged.AddListener({this, &Self::Turn});
}

DESCRIBE(VavoZaruzVibrationBridge, FIELDS(VibrateOnGameOver, VibrateOnGameWon), OPERATIONS(VibrateLight, VibrateMedium))

void VavoZaruzVibrationBridge::OnFirstFrame() {
  // Has to be set before the listeners are added, since the handlers use it unchecked.
  _vm = &*VibrationManager::Instance;
  // The two switches are read just here; changing them later has no effect.
  if (VibrateOnGameWon) GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnRaceEnd});
  if (VibrateOnGameOver) GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnRaceEnd});
  VavoZaruzCarInputManager::Instance->OnPlayerCollision.AddListener({this, &Self::OnPlayerCollision});
}

void VavoZaruzVibrationBridge::OnPlayerCollision(VavoZaruzCollisionType type) {
  // Any type other than Front and Back ends up as Medium.
  _vm->Vibrate(type == VavoZaruzCollisionType::Front  ? HapticKind::Heavy
               : type == VavoZaruzCollisionType::Back ? HapticKind::Light
                                                      : HapticKind::Medium);
}

DESCRIBE(VavoZaruzRaceLeaderboardDataProvider)

std::vector<Ref<IEntityID>> VavoZaruzRaceLeaderboardDataProvider::GetEntityIDList() {
  std::vector<Ref<IEntityID>> racers;
  // The road manager's order is kept, so a racer's index in the list is its place.
  for (const auto& car : VavoZaruzRoadManager::Instance->CarBaseByOrderList) racers.push_back(Cast<IEntityID>(car));
  return racers;
}
