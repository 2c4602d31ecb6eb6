/*
 * Runs levels whose work is done by behaviours, either listed in the level directly or grouped
 * into the steps of a state machine. A step sets up its behaviours and view, and its evaluator
 * moves the machine on or wins the level. StepWork writes each Setup, Stop and Unsetup into one
 * shared string and counts its updates, so the tests can compare the order of calls and the frames
 * received. The later tests look at pausing, waiting a frame, views that follow the game state and
 * objects removed when play stops.
 */
#include "Engine/Interface/Canvas.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/GameplaySteps.h"
#include "ZidFramework/Core/Views.h"

namespace {

// Has nothing to wire up in Initialize, so the scenes below need to give it no more than a Canvas.
class ButtonlessView : public UIViewBase {
 public:
  void Initialize() override {}
  COMPONENT(ButtonlessView, UIViewBase)
};
DESCRIBE(ButtonlessView)

// Counts its frames and writes down the calls.
class StepWork : public GameplayBehaviourBaseUpdateable {
 public:
  // One string for all StepWork objects, so that calls on different objects keep their relative
  // order. It lasts until Take empties it.
  inline static std::string Heard;
  int Updates = 0;
  void Setup() override {
    // The base runs first here, in Stop and in Unsetup, so an entry is written once the base has
    // finished.
    GameplayBehaviourBaseUpdateable::Setup();
    Heard += GetObject().Name + "+ ";
  }
  void Stop() override {
    GameplayBehaviourBaseUpdateable::Stop();
    Heard += GetObject().Name + "- ";
  }
  void Unsetup(bool isQuittingGameplay) override {
    GameplayBehaviourBaseUpdateable::Unsetup(isQuittingGameplay);
    Heard += GetObject().Name + "x ";
  }
  void CustomUpdate() override { ++Updates; }
  COMPONENT(StepWork, GameplayBehaviourBaseUpdateable)
};
DESCRIBE(StepWork)

struct StepTest : Game {
  // Reading also empties the string, so each check sees just the calls made since the one before.
  std::string Take() { return std::exchange(StepWork::Heard, ""); }
  // The results are not checked, so the name must belong to an object that FindObject finds and
  // that has a StepWork.
  StepWork& Work(const char* name) { return *engine::FindObject(name)->Find<StepWork>(); }
};

TEST_F(StepTest, ALevelInThreeSteps) {
  // A and B do not update themselves, so their counts show whether the running step passes frames
  // on to them. Carve has work and a view, Paint has work alone and Bake has neither.
  OpenGame("GameplayBehaviourList: [ Steps ]", "", R"(
Steps: { components: { GameplayBehaviourBaseStateMachine: { InitialState: Carve, StateList: [ Carve, Paint, Bake ] } } }
Carve: { components: { GameplayBehaviourBaseStateWithView: { ID: carve, GameplayBehaviourList: [ A ], View: Screen, NextEvaluator: Next } } }
Paint: { components: { GameplayBehaviourBaseState: { ID: paint, GameplayBehaviourList: [ B ], NextEvaluator: Next } } }
Bake: { components: { GameplayBehaviourBaseState: { ID: bake, NextEvaluator: Win } } }
A: { components: { StepWork: { IsSelfUpdating: false } } }
B: { components: { StepWork: { IsSelfUpdating: false } } }
Next: { components: { GameplayBehaviourBaseStateNextEvaluator: {} } }
Win: { components: { GameplayBehaviourBaseStateWinEvaluator: {} } }
Screen: { components: { Canvas: {}, ButtonlessView: { Canvas: Screen } } }
)");
  GameplayBehaviourBaseStateMachine& steps = *engine::FindInScenes<GameplayBehaviourBaseStateMachine>();
  const engine::Ref<engine::Canvas> canvas = engine::FindObject("Screen")->Find<engine::Canvas>();
  std::string changes;
  // The machine also reports that it has no step any more, with an empty reference, which must not
  // be followed to an ID.
  steps.OnStateChanged.AddListener(
      [&](engine::Ref<GameplayBehaviourBaseState> state) { changes += (state ? state->ID : "none") + " "; });
  EXPECT_FALSE(canvas->IsEnabled());
  GameplayManager::Instance->GoToSetup();
  EXPECT_EQ(Take(), "A+ ");
  EXPECT_TRUE(canvas->IsEnabled());
  Frames(2);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Frames(2);
  // Four frames have gone by, but the two in the pause do not count.
  EXPECT_EQ(Work("A").Updates, 2);
  GameLogic::Instance->ChangeState<GameStateGameplay>();

  steps.ChangeToStateWithID("carve");  // anew, and not without a word
  EXPECT_TRUE(Logged.Has("GameplayBehaviourBaseStateMachine - Changing to the same state \"carve\""));
  // An unknown ID is logged and the running step stays. The "A- A+ " below comes from the restart
  // of carve alone.
  steps.ChangeToStateWithID("eat");
  EXPECT_TRUE(Logged.Has("GameplayBehaviourBaseStateMachine - state with id = \"eat\" not found"));
  EXPECT_EQ(Take(), "A- A+ ");
  // CurrentState is read anew in each round: the first evaluation leads from carve to paint, the
  // second from paint to bake.
  for (int i = 0; i < 2; ++i) steps.CurrentState->NextEvaluator->EvaluateState(steps.CurrentState);
  EXPECT_EQ(Take(), "A- B+ B- ");
  EXPECT_FALSE(canvas->IsEnabled());
  // Bake is the last step, so this call leads nowhere: the list of changes has no entry between
  // bake and none. The evaluator below still finds bake and wins.
  steps.ChangeToNextState();
  steps.CurrentState->NextEvaluator->EvaluateState(steps.CurrentState);
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
  GameplayManager::Instance->Unsetup(false);
  // Neither step is running by now, yet the behaviours of both are unset.
  EXPECT_EQ(Take(), "Ax Bx ");
  EXPECT_EQ(changes, "carve carve paint bake none ");
}

// Finds that there is nothing to do.
class IdleWork : public GameplayBehaviourBaseUpdateable {
 public:
  // Set from the scene text through FIELDS. It must name the step that lists this object, as Setup
  // uses it unchecked.
  engine::Ref<GameplayBehaviourBaseState> Step;
  // Evaluates from within Setup, so the machine changes steps while the current one is still going
  // through its list of behaviours.
  void Setup() override { Step->NextEvaluator->EvaluateState(Step); }
  void CustomUpdate() override {}
  COMPONENT(IdleWork, GameplayBehaviourBaseUpdateable)
};
DESCRIBE(IdleWork, FIELDS(Step))

TEST_F(StepTest, AStepThatIsDoneAtOnceLeavesNothingBehind) {
  // Done and Won come first in their lists, so each step ends before A or B has its turn. The
  // anchors &step and &idle let the later objects repeat the long class names.
  OpenGame("GameplayBehaviourList: [ Steps ]", "", R"(
Steps: { components: { GameplayBehaviourBaseStateMachine: { InitialState: Carve, StateList: [ Carve, Paint ] } } }
Carve: { components: { &step GameplayBehaviourBaseStateWithView: { GameplayBehaviourList: [ Done, A ], View: Screen, NextEvaluator: Next } } }
Paint: { components: { *step : { GameplayBehaviourList: [ Won, B ], View: Screen, NextEvaluator: Win } } }
Done: { components: { &idle IdleWork: { Step: Carve } } }
Won: { components: { *idle : { Step: Paint } } }
A: { components: { StepWork: {} } }
B: { components: { StepWork: {} } }
Next: { components: { GameplayBehaviourBaseStateNextEvaluator: {} } }
Win: { components: { GameplayBehaviourBaseStateWinEvaluator: {} } }
Screen: { components: { Canvas: {}, ButtonlessView: { Canvas: Screen } } }
)");
  GameplayManager::Instance->GoToSetup();
  // A and B update themselves, so these frames would raise their counts if either had been left
  // running.
  Frames(3);
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
  EXPECT_FALSE(engine::FindObject("Screen")->Find<engine::Canvas>()->IsEnabled());
  EXPECT_EQ(Work("A").Updates + Work("B").Updates, 0);
  // Empties the shared string so that nothing written here reaches a later test.
  Take();
}

TEST_F(StepTest, AStepThatIsDoneAtOnceLeavesItsViewToTheNext) {
  OpenGame("GameplayBehaviourList: [ Steps ]", "", R"(
Steps: { components: { GameplayBehaviourBaseStateMachine: { InitialState: Carve, StateList: [ Carve, Paint ] } } }
Carve: { components: { &step GameplayBehaviourBaseStateWithView: { GameplayBehaviourList: [ Done ], View: Screen, NextEvaluator: Next } } }
Paint: { components: { *step : { View: Screen } } }
Done: { components: { IdleWork: { Step: Carve } } }
Next: { components: { GameplayBehaviourBaseStateNextEvaluator: {} } }
Screen: { components: { Canvas: {}, ButtonlessView: { Canvas: Screen } } }
)");
  GameplayManager::Instance->GoToSetup();
  // Both steps use Screen, and Paint opens it while Carve is still being set up. If Carve hid its
  // view after that, the canvas would be off here.
  EXPECT_TRUE(engine::FindObject("Screen")->Find<engine::Canvas>()->IsEnabled());
}

TEST_F(StepTest, BehavioursWorkWhileTheLevelIsPlayed) {
  OpenGame("GameplayBehaviourList: [ Plain, Resting, Late, Restless, Owned, Group ]", "", R"(
Plain: { components: { StepWork: {} } }
Resting: { components: { StepWork: { DisableInPause: true } } }
Late: { components: { StepWork: { WaitFrameBeforeUpdating: true } } }
Restless: { components: { StepWork: { ChangeInPause: false } } }
Owned: { components: { StepWork: { IsSelfUpdating: false } } }
Group: { components: { GameplayBehaviourBaseUpdateableComposite: { AllowSelfUpdate: true, GameplayBehaviourList: [ Child ] } } }
Child: { components: { StepWork: { IsSelfUpdating: false } } }
)");
  // Gives the counts in a fixed order and sets them back to 0, so each check covers just the
  // frames since the last.
  const auto updates = [&] {
    std::string counts;
    for (const char* name : {"Plain", "Resting", "Late", "Restless", "Owned", "Child"})
      counts += engine::Join(std::exchange(Work(name).Updates, 0), " ");
    return counts;
  };
  EXPECT_FALSE(Work("Resting").IsEnabled());
  GameplayManager::Instance->GoToSetup();
  Frames(3);
  // Late misses its first frame. Owned gets none, as nothing updates it, while Child is updated by
  // Group.
  EXPECT_EQ(updates(), "3 3 2 3 0 3 ");
  GameLogic::Instance->ChangeState<GameStatePaused>();
  EXPECT_FALSE(Work("Resting").IsEnabled());
  Frames(2);
  // Restless goes on because its ChangeInPause is false, and Child because Group keeps passing
  // frames on.
  EXPECT_EQ(updates(), "0 0 0 2 0 2 ");
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  GameplayManager::Instance->GameWon();
  Frames(2);
  EXPECT_EQ(updates(), "0 0 0 0 0 0 ");
}

TEST_F(StepTest, LateOnesBeginWithPlayAndRestInPause) {
  OpenGame("GameplayBehaviourList: [ Late, Resting ]", "", R"(
Late: { components: { StepWork: { WaitFrameBeforeUpdating: true } } }
Resting: { components: { StepWork: { WaitFrameBeforeUpdating: true, DisableInPause: true } } }
)",
           "GS Gameplay");  // they are set up before their own first frame
  Frames(2);
  // The first of the two frames is waited out, which leaves one update.
  EXPECT_EQ(Work("Late").Updates, 1);
  EXPECT_EQ(Work("Resting").Updates, 1);
  GameplayManager::Instance->GoToMenu();
  GameplayManager::Instance->GoToSetup();
  // The pause begins before the awaited frame has passed. The end of that wait must not start Late
  // during the pause, so its count stays at 1.
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Frames(3);
  EXPECT_EQ(Work("Late").Updates, 1);
}

TEST_F(StepTest, ViewsAndObjectsFollowTheLevel) {
  OpenGame("GameplayBehaviourList: [ Registry ]", "", R"(
View: { components: { GameplayView: { UIObjectsPerStateList: [ { StateList: [ GS Gameplay, GS Paused ], GoList: [ Bar ] } ] } } }
Bar: {}
Registry: { components: { GameplayRegisteredObjectManager: {} } }
Blocker: { components: { Canvas: { enabled: false }, UIBlockManager: { BlockCanvas: Blocker } } }
)");
  // FindObject passes over inactive objects, so an empty result means that Bar is hidden, not that
  // it is gone.
  const auto isSeen = [&] { return static_cast<bool>(engine::FindObject("Bar")); };
  EXPECT_FALSE(isSeen());
  GameplayManager::Instance->GoToSetup();
  GameLogic::Instance->ChangeState<GameStatePaused>();
  EXPECT_TRUE(isSeen());
  GameLogic::Instance->ChangeState<GameStateGameplay>();

  const auto bullet = engine::NewObject("Bullet")->Add<GameplayRegisteredObject>();
  const auto flag = engine::NewObject("Flag")->Add<GameplayRegisteredObject>();
  // Registered with the default when it was added. It is taken out and put back around the change,
  // so that the manager takes it in with the new value.
  GameplayRegisteredObjectManager::Instance->Unregister(*flag);
  flag->ShouldBeDestroyedOnStop = false;
  GameplayRegisteredObjectManager::Instance->Register(*flag);
  GameplayManager::Instance->GameWon();
  // Lets the destruction take effect. The bullet goes when play stops, the flag not until the next
  // level.
  Frames(1);
  EXPECT_FALSE(isSeen());
  EXPECT_FALSE(bullet);
  EXPECT_TRUE(flag);
  GoOn();
  EXPECT_FALSE(flag);

  int changes = 0;
  UIBlockManager& blocker = *UIBlockManager::Instance;
  blocker.OnActiveChanged.AddListener([&](bool) { ++changes; });
  for (int i = 0; i < 2; ++i) blocker.SetActive(true);
  // The second call sets what is already set and must not raise the event again.
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(blocker.BlockCanvas->IsEnabled());
}

}  // namespace
