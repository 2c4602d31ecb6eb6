/*
 * Tests the countdown outside the flight zones with its fading colour, and taking off, hovering,
 * landing and crashing. Begin launches a level and finds the helicopter, so Place and the direct
 * use of Helicopter need it first. The tests fly by setting the controls vector or by moving the
 * body, and read the outcome from its position, the saturation and the ending of PlayLevel.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Games/Zovoroz/ChopperGameManager.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct ZovorozRules : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Someone->Wait(0.2f);
    Helicopter = FindInScenes<ChopperHelicopterMover>();
  }
  Vector3 Place() const { return Helicopter->GetTransform().GetPosition(); }
  static float Saturation() { return FindInScenes<ChopperCameraSaturationScript>()->GetSaturationAmount(); }

  Ref<ChopperHelicopterMover> Helicopter;
};

TEST_F(ZovorozRules, TheCountdownDrainsTheColourAndLoses) {
  Begin(1);
  ChopperGameManager::Instance->StartCountdown();
  Someone->Wait(2);
  ChopperGameManager::Instance->StopCountdown();
  // Must start from the full time again. After half a second 3.5 of 4 seconds are left, shown as
  // 3, and the saturation is 3.5 / 4 = 0.875; the two seconds before the stop would make both
  // lower.
  ChopperGameManager::Instance->StartCountdown();
  Someone->Wait(0.5f);
  EXPECT_EQ(FindObject("Countdown")->Find<Label>()->Text, "Off course!\n3 seconds");
  EXPECT_NEAR(Saturation(), 0.875f, 0.02f);
  EXPECT_TRUE(PlayLevel(nullptr, 4) == Ending::Lost);
  Someone->Wait(4);
  EXPECT_EQ(Saturation(), 0);
  EXPECT_FLOAT_EQ(Time::Scale, 0.4f);
  // A new game must bring back both the colour and the normal speed of time.
  GetIntoPlay();
  EXPECT_EQ(Saturation(), 1);
  EXPECT_EQ(Time::Scale, 1);
}

TEST_F(ZovorozRules, ItClimbsOnlyWithRunningRotors) {
  Begin(1);
  const float ground = Place().y;
  Helicopter->SetControlsVector(Vector3::Up);
  Someone->Wait(0.5f);
  Helicopter->SetControlsVector(Vector3::Up);
  Someone->Wait(1.5f);
  // After two seconds of pulling up it still stands on the ground; the one second that follows
  // must lift it by more than 1.
  EXPECT_NEAR(Place().y, ground, 0.05f);
  Helicopter->SetControlsVector(Vector3::Up);
  Someone->Wait(1);
  EXPECT_GT(Place().y, ground + 1);
}

TEST_F(ZovorozRules, ItLandsWhereItIsSeenOnTheH) {
  Begin(1);
  for (const float seconds : {2.f, 2.f, 2.f}) {
    // Climbs until a height of 5 and then hovers, judged afresh every two seconds.
    Helicopter->SetControlsVector(Place().y < 5 ? Vector3::Up : Vector3::Zero);
    Someone->Wait(seconds);
  }
  const Vector3 view = Place() - Camera::GetMain()->GetTransform().GetPosition();
  const Vector3 letter = FindObject("Letter")->GetTransform().GetPosition();
  // Slides the helicopter along the camera's line of sight through the letter, at its present
  // height. If it is 5 above the letter and view.y is -10, the factor is -0.5, half the view back
  // towards the camera.
  Helicopter->Find<Rigidbody>()->SetPosition(letter + view * ((Place().y - letter.y) / view.y));
  Someone->Wait(1);
  Helicopter->SetControlsVector(Vector3::Down);
  EXPECT_TRUE(PlayLevel(nullptr, 4) == Ending::Won);
}

TEST_F(ZovorozRules, ItHoversWithoutCreeping) {
  Begin(3);
  // Left alone, this speed would carry it 1.3 in ten seconds; 0.05 is allowed.
  Helicopter->Find<Rigidbody>()->SetVelocity({0, 0.13f, 0});
  const Vector3 before = Place();
  Someone->Wait(10);
  EXPECT_LT(Distance(Place(), before), 0.05f);
}

TEST_F(ZovorozRules, AnObstacleLosesAtOnce) {
  Begin(3);
  const Vector3 obstacle = FindInScenes<ChopperObstacleController>()->GetTransform().GetPosition();
  // Starts 5 before the obstacle at the present height, so that a collision follows within two
  // seconds.
  Helicopter->GetTransform().SetPosition({obstacle.x, Place().y, obstacle.z - 5});
  Helicopter->SetControlsVector(Vector3::Up);
  EXPECT_TRUE(PlayLevel(nullptr, 2) == Ending::Lost);
}

TEST_F(ZovorozRules, AWreckStaysWithoutColour) {
  Begin(1);
  ChopperGameManager::Instance->StartCountdown();
  Someone->Wait(0.5f);
  ChopperGameManager::Instance->GameOver();
  Someone->Wait(3);
  EXPECT_EQ(Saturation(), 0);
  // Reports the helicopter as back in its zone by hand. After the game is over this must not
  // restore the colour.
  FindInScenes<ChopperZoneTrigger>()->OnTriggerEnter(*Helicopter->FindInChildren<Collider>());
  Someone->Wait(1);
  EXPECT_EQ(Saturation(), 0);
}

TEST_F(ZovorozRules, NoDragTakesTheViewBelowTheDeck) {
  Begin(1);
  // Ten times the height of the screen, far more than a finger can drag.
  FindInScenes<ChopperCameraController>()->DragRotation(Vector3::Up * (10.f * Screen::Height));
  Someone->Wait(3);
  EXPECT_GT(Camera::GetMain()->GetTransform().GetPosition().y, Place().y);
}

TEST_F(ZovorozRules, LeavingOneOfTwoOverlappingZonesStartsTheCountdown) {
  Begin(3);
  const auto zone = NewObject("Second Zone");
  zone->GetTransform().SetPosition(Place());
  zone->Add<BoxCollider>()->IsTrigger = true;
  zone->Add<ChopperZoneTrigger>();
  Someone->Wait(0.2f);
  EXPECT_EQ(Saturation(), 1);
  // Takes the second zone away from the helicopter, which is still inside the first. Five seconds
  // are enough for the countdown of 4 to run out.
  zone->GetTransform().Translate(Vector3::Up * 50);
  EXPECT_TRUE(PlayLevel(nullptr, 5) == Ending::Lost);
}

}  // namespace
