/*
 * Checks that whatever is started through ThisLevel ends with the level: routines, timers,
 * listeners, spawned objects, changed clocks, a borrowed camera, hints and shakes. Start opens a
 * game and sets its first level up; Restart resets the level, which ends the old one and begins
 * another in the same scene. The tests typically start something, restart halfway and then look
 * for anything left over.
 */
#include "Engine/Interface/Canvas.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Components/Lifetime.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

class Level : public Game {
 protected:
  void Start(const std::string& objects = "", const std::string& gameplayFields = "") {
    OpenGame(gameplayFields, "", objects);
    Manager().GoToSetup();
    Frames(1);
  }
  // The score is kept, and two frames let the old level's objects go and the new level begin.
  void Restart() {
    Manager().DoResetLevelKeepScore();
    Frames(2);
  }
  static GameplayManager& Manager() { return *GameplayManager::Instance; }
};

// It has no end of its own, so the count stops only when somebody stops the routine.
Routine CountFrames(int* frames) {
  for (;; ++*frames) co_await NextFrame();
}

TEST_F(Level, NothingThatItStartedReachesTheNext) {
  Start(R"(
Door: {}
Smoke: { components: { DestroyTimed: { TimeToDestoy: 9 } } }
Gift: { components: { DestroyTimed: { enabled: false } } }
Vase: { components: { OnDestroyInstantiate: { Template: Gift } } }
)");
  // The vase would leave a copy of Gift when destroyed. Going with its level must not trigger
  // that, so a single DestroyTimed, that of Gift itself, is left at the end.
  ThisLevel::Own(FindObject("Vase"));
  const Ref<Transform> door = &FindObject("Door")->GetTransform();
  int frames = 0, calls = 0;
  ThisLevel::Run(CountFrames(&frames));
  ThisLevel::Own(MoveTo(door, {9, 0, 0}, 1));
  // Due before the restart at half a second, so it runs; the next one, due after a second, must
  // not. That makes calls 1.
  ThisLevel::After(0.1f, [&] { ++calls; });
  ThisLevel::After(1, [&] { ++calls; });
  ThisLevel::WinAfter(1);
  ThisLevel::LoseAfter(1);
  Seconds(0.5);
  Restart();
  // Taken after the restart, so any later growth would come from a routine that outlived its
  // level.
  const int framesAtEnd = frames;
  const Vector3 doorAtEnd = door->GetPosition();
  Seconds(2);
  EXPECT_GT(frames, 20);
  EXPECT_EQ(frames, framesAtEnd);
  EXPECT_EQ(door->GetPosition(), doorAtEnd);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(FindObject("Smoke"));
  EXPECT_EQ(FindAllInScenes<DestroyTimed>().size(), 1u);  // the gift's time hasn't begun, and nobody broke the vase
  EXPECT_TRUE(Manager().IsInGameplay());

  // The new level can still be won by a timer of its own.
  ThisLevel::WinAfter(1);
  Seconds(1.1);
  EXPECT_TRUE(Manager().IsGameWon());
}

TEST_F(Level, ItsListenersLeaveWhetherOrNotTheEventIsStillThere) {
  Start();
  int sum = 0;
  SafeEvent<int> lasting;
  auto gone = std::make_unique<SceneEventOf<int>>();
  ThisLevel::Listen(lasting, [&](int value) { sum += value; });
  ThisLevel::Listen(*gone, [&](int value) { sum += value; });
  lasting.Invoke(1);
  gone->Invoke(10);
  // The event dies before the level does, so ending the level must not reach into it to remove the
  // listener.
  gone.reset();
  Restart();
  ThisLevel::Listen(lasting, [&](int value) { sum += value; });
  lasting.Invoke(100);
  // 1 + 10 + 100. Had the first listener stayed on the lasting event, the 100 would count twice
  // and give 211.
  EXPECT_EQ(sum, 111);
  EXPECT_EQ(lasting.GetListenerCount(), 1);
}

TEST_F(Level, ClocksAndGravityGoBackEvenWhenSomebodyFails) {
  Start();
  Time::Scale = 0.2f;
  Time::PhysicsStep = 0.004f;
  Physics::Gravity = {0, -30, 0};
  // Both this undo and the listener below throw while the level ends. The errors must be logged
  // and the remaining undoing still be done.
  ThisLevel::AtEnd([] { throw std::runtime_error("an undo"); });
  ThisLevel::Listen(Manager().OnUnsetup, [](bool) { throw std::runtime_error("a listener"); });
  Restart();
  EXPECT_EQ(Time::Scale, 1);
  EXPECT_EQ(Time::PhysicsStep, 0.02f);
  EXPECT_EQ(Physics::Gravity.y, -9.81f);
  EXPECT_TRUE(Logged.Has("an undo") && Logged.Has("a listener"));
}

TEST_F(Level, ItsTemplateGoesAndTheCameraThatRodeOnItComesBack) {
  Start(R"(
Eye: { at: [0, 5, -9], components: { Camera: {} } }
)");
  // A level without a template gives an empty reference and a line in the log.
  EXPECT_FALSE(ThisLevel::SpawnTemplate());
  EXPECT_TRUE(Logged.Has("Level 1 has no template"));

  const Ref<SceneObject> road = NewObject("Road");
  NewObject("Car", &road->GetTransform())->Add<Rigidbody>();
  ThisLevel::GetData<LevelDataTemplateSerializable>().Template = road;
  const Ref<Rigidbody> car = ThisLevel::SpawnTemplate<Rigidbody>();
  const Ref<Rigidbody> second = ThisLevel::Spawn(car, Vector3(5, 0, 0), Quaternion::Identity);
  const Ref<Camera> camera = Camera::GetMain();
  // Has to come before the camera is changed, since the pose, parent and field of view of this
  // moment are what the end of the level brings back.
  ThisLevel::RestoreCamera();
  // As a child of the car the camera would be destroyed with it, so it must be taken off first
  // when the level ends.
  camera->GetTransform().SetParent(&car->GetTransform());
  camera->FieldOfView = 90;
  Seconds(1);
  Restart();
  EXPECT_FALSE(car || second);
  // The template itself is not the level's to destroy, only the copies are.
  EXPECT_TRUE(road);
  ASSERT_TRUE(camera);
  EXPECT_EQ(camera->GetTransform().GetPosition(), Vector3(0, 5, -9));
  EXPECT_EQ(camera->FieldOfView, 60);
}

TEST_F(Level, ARunnerIsFollowedAndSteeredUntilItEnds) {
  Start(R"(
Eye: { components: { FollowTargetTransformController: { CameraTransform: Eye, IsInstant: true } } }
Hand: { components: { GameplayBehaviourInputManagerDraggable: { ShouldWaitForUpSetup: false } } }
Runner: { at: [0, 0, 7] }
)",
        "GameplayBehaviourList: [Hand]");
  const auto follower = FindInScenes<FollowTargetTransformController>();
  float steered = 0;
  ThisLevel::Follow(follower, &FindObject("Runner")->GetTransform());
  SteerByDrag(FindInScenes<GameplayBehaviourInputManagerDraggable>(), [&](float way) { steered += way; });
  Input::Down(0, 100, 100);
  // A drag of 360 across a screen 720 wide steers by 0.5. The two further frames without movement
  // add nothing.
  Input::Move(0, 460, 100);
  Frames(3);
  EXPECT_EQ(steered, 0.5f);
  EXPECT_EQ(follower->GetTransform().GetPosition().z, 7);
  Restart();
  // The pointer is still down, so this would steer again if the old level's callback were still
  // connected.
  Input::Move(0, 0, 100);
  Frames(3);
  EXPECT_EQ(steered, 0.5f);
  EXPECT_EQ(follower->GetTransform().GetPosition().z, 0);
}

TEST_F(Level, HintsAndViewsShowForTheirTime) {
  Start("Hint: {}\nView: { components: { Canvas: {} } }");
  const Ref<SceneObject> hint = FindObject("Hint");
  const Ref<Canvas> view = FindInScenes<Canvas>();
  view->SetEnabled(false);
  ThisLevel::Show(view);
  ThisLevel::ShowHint(hint, 0, 2);
  Seconds(1.5);
  EXPECT_TRUE(hint->IsActive() && view->IsEnabled());
  Restart();
  EXPECT_FALSE(hint->IsActive() || view->IsEnabled());

  ThisLevel::ShowHint(hint, 0, 2);
  // A timer left from the hint before the restart would have hidden this one by now.
  Seconds(1.5);
  EXPECT_TRUE(hint->IsActive());
  Seconds(0.6);
  EXPECT_FALSE(hint->IsActive());
  // A negative delay means that the hint isn't shown at all.
  ThisLevel::ShowHint(hint, -1, 2);
  EXPECT_FALSE(hint->IsActive());
}

TEST_F(Level, AShakeEndsAtRestHoweverItEnds) {
  Start("Eye: { at: [0, 5, 0] }");
  const Ref<Transform> eye = &FindObject("Eye")->GetTransform();
  const Vector3 rest(0, 5, 0);
  RoutineHandle shake;
  for (int i = 0; i < 2; ++i) {
    // Rerun replaces the shake that is under way. The second pass ends 1.4 seconds after the first
    // began, yet the piece still shakes, because its second was begun anew.
    ThisLevel::Rerun(shake, &Manager(), Jitter(eye, rest, 0.5f, 1));
    Seconds(0.7);
    EXPECT_NEAR(Distance(eye->GetPosition(), rest), 0.5f, 1e-4f);
  }
  Seconds(0.4);
  EXPECT_EQ(eye->GetPosition(), rest);
  ThisLevel::Rerun(shake, &Manager(), Jitter(eye, rest, 0.5f, 1));
  Restart();
  EXPECT_EQ(eye->GetPosition(), rest);
}

TEST_F(Level, APieceFliesAlongItsArcAndGoesWithTheLevel) {
  Start("Rack: { at: [0, 2, 0], children: { Box: { components: { BoxCollider: {} } } } }");
  const Ref<Transform> box = &FindObject("Box")->GetTransform();
  const ThrownArc arc{box->GetPosition(), {0, 8, 5}};
  const Ref<Rigidbody> body = ThrowOff(box, arc.Velocity);
  // ThrowOff has taken the box out of the rack, so it survives when the rack goes in the frame
  // below.
  Destroy(FindObject("Rack"));
  // 50 steps of 0.02 seconds make the one second that arc.At(1) is asked for.
  for (int i = 0; i < 50; ++i) Physics::Step(GetActiveScene(), Time::PhysicsStep);
  EXPECT_LT(Distance(body->GetPosition(), arc.At(1)), 0.01f);
  EXPECT_NEAR(arc.GetPoints(9, *arc.GetTimeDownTo(0)).back().y, 0, 1e-3f);
  // Thrown up at 8 from a height of 2, the box rises to about 5.3, so there is no time at which it
  // passes 50.
  EXPECT_FALSE(arc.GetTimeDownTo(50));
  Frames(1);
  EXPECT_TRUE(box);
  Restart();
  EXPECT_FALSE(box);
}

}  // namespace
