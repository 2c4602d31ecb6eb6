/*
 * Plays levels through GameplayManager, GameLogic and LevelManager and compares the order of calls
 * and events as one line of text. FlowDiary sits in the scene as a gameplay behaviour and also
 * listens to the manager, so both kinds of notice end up in the same static string. A test empties
 * that string with Take, does one step and reads what the step added. Many cases also read the
 * stored level index, which has to agree with the running one after a win, a loss, a restart or a
 * way through the menu. The last part does the same with a bare StateMachine, whose states write
 * into the same string.
 */
#include "Publishing/Sdk/SDKManager.h"
#include "Tests/Core/Game.h"

namespace {

// Writes down what it is told, and what the manager tells everybody.
class FlowDiary : public GameplayBehaviourBase {
 public:
  // Static, so the text can be read without finding the component and outlives the scene it was
  // written in. The state machine tests have no FlowDiary to clear it and call Take first instead.
  inline static std::string Heard;
  static std::string Take() { return std::exchange(Heard, ""); }

  void Setup() override { Heard += "Setup "; }
  void Pause() override { Heard += "Pause "; }
  void Resume() override { Heard += "Resume "; }
  void Stop() override { Heard += "Stop "; }
  // Quit stands for leaving to the menu, Unsetup for making room for another level.
  void Unsetup(bool isQuittingGameplay) override { Heard += isQuittingGameplay ? "Quit " : "Unsetup "; }

  void OnCreated() override {
    // What an earlier scene wrote goes before the listeners are added. They are in place before
    // the menu is entered, which is why a plain Play leaves menu(False) behind.
    Heard.clear();
    GameplayManager& manager = *GameplayManager::Instance;
    manager.OnSetupGameplayDone.AddListener(
        [](bool next, bool keep) { Heard += engine::Join("done(", next, ",", keep, ") "); });
    manager.OnSessionStart.AddListener([] { Heard += "session "; });
    manager.OnGameStart.AddListener([](int level) { Heard += engine::Join("start(", level, ") "); });
    manager.OnGameWon.AddListener([](int level) { Heard += engine::Join("won(", level, ") "); });
    manager.OnGameOver.AddListener([](int level) { Heard += engine::Join("over(", level, ") "); });
    manager.OnGameStop.AddListener([] { Heard += "stop "; });
    manager.OnUnsetup.AddListener([](bool quits) { Heard += engine::Join("unsetup(", quits, ") "); });
    manager.OnMenuEntered.AddListener([](bool isSetUp) { Heard += engine::Join("menu(", isSetUp, ") "); });
    manager.OnMenuExited.AddListener([] { Heard += "exit "; });
  }
  COMPONENT(FlowDiary, GameplayBehaviourBase)
};
DESCRIBE(FlowDiary)

struct LevelFlow : Game {
  // The Diary has to be in GameplayBehaviourList to be told of Setup, Pause and the rest;
  // listening to the manager alone would give just the lower-case entries.
  void Play(const std::string& gameplayFields = "", const std::string& levelFields = "",
            const std::string& objects = "") {
    OpenGame("GameplayBehaviourList: [ Diary ], " + gameplayFields, levelFields,
             "Diary: { components: { FlowDiary: {} } }\n" + objects);
  }
  GameplayManager& Manager() { return *GameplayManager::Instance; }
  template <class T>
  bool IsIn() {
    return IsState<T>(GameLogic::Instance->CurrentState);
  }
};

TEST_F(LevelFlow, AWinLeadsOnAndALossDoesNot) {
  Play();
  EXPECT_EQ(FlowDiary::Take(), "menu(False) ");
  Manager().GameWon();  // not before it is played
  Manager().GoToSetup();
  EXPECT_EQ(FlowDiary::Take(), "done(False,False) session exit start(0) Setup ");
  // Two wins in a row leave one won(0), since the first has already ended the level.
  Manager().GameWon();
  Manager().GameWon();
  EXPECT_EQ(FlowDiary::Take(), "won(0) stop Stop ");
  // The running index stays on the level just won until the next setup, while the stored one moves
  // at once.
  EXPECT_EQ(LevelManager::Instance->GetCurrentLevelIndex(), 0);
  EXPECT_EQ(engine::StoredSettings::GetInt("PPKey_CurrentLevel"), 1);  // whoever leaves now has won it
  GoOn();
  EXPECT_EQ(FlowDiary::Take(), "Unsetup unsetup(False) done(True,True) start(1) Setup ");
  Manager().GameOver();
  EXPECT_EQ(FlowDiary::Take(), "over(1) stop Stop ");
  // After the win the flags were True,True and the session went on. A loss gives False,False,
  // opens a new session and starts index 1 again.
  GoOn();
  EXPECT_EQ(FlowDiary::Take(), "Unsetup unsetup(False) done(False,False) session start(1) Setup ");
  EXPECT_EQ(engine::StoredSettings::GetInt("PPKey_CurrentLevel"), 1);
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(LevelFlow, ItEndsOnceWhateverItsEndBringsAbout) {
  Play();
  // Both listeners try to end the level again from inside its own ending, once as a loss and once
  // as a win. Neither may add a second over, stop or won.
  Manager().OnGameOver.AddListener([this](int) { Manager().GameOver(); });
  Manager().OnGameOver.AddListener([this](int) { Manager().GameWon(); });
  // The second round shows that a new setup lets the level end again, so the guard against double
  // endings does not stick.
  for (int level = 0; level < 2; ++level) {
    Manager().GoToSetup();
    FlowDiary::Take();
    Manager().GameOver();
    EXPECT_EQ(FlowDiary::Take(), "over(0) stop Stop ");
  }
}

// Wins with its end, as the last enemy does.
class LastEnemy : public engine::Component {
 public:
  void OnDestroyed() override { GameplayManager::Instance->GameWon(); }
  COMPONENT(LastEnemy, engine::Component)
};
DESCRIBE(LastEnemy)

TEST_F(LevelFlow, WhoClosesTheProgramHasNotWon) {
  OpenGame("", "", "Enemy: { components: { LastEnemy: {} } }");
  Manager().GoToSetup();
  // Taking the world down destroys the enemy, which calls GameWon in the middle of it. That call
  // must neither store level 1 nor log anything about parts that are already gone.
  engine::World::Get().Reset();
  EXPECT_EQ(engine::StoredSettings::GetInt(LevelManager::PPKey_CurrentLevel), 0);
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(LevelFlow, PauseStopsTheClockAndTheMenuTakesTheLevelDown) {
  Play();
  Manager().GoToSetup();
  FlowDiary::Take();
  GameLogic::Instance->ChangeState<GameStatePaused>();
  EXPECT_EQ(engine::Time::Scale, 0);
  // A value set during the pause is not kept: leaving the pause puts the scale at 1, neither 0.5
  // nor 0.
  engine::Time::Scale = 0.5f;
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  EXPECT_EQ(engine::Time::Scale, 1);
  EXPECT_EQ(FlowDiary::Take(), "Pause Resume ");
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // Leaving for the menu out of a pause must also set the clock going again, or the menu would
  // stand still. The diary shows Quit without a Resume before it.
  Manager().GoToMenu();
  EXPECT_EQ(engine::Time::Scale, 1);
  EXPECT_EQ(FlowDiary::Take(), "Pause Quit unsetup(True) menu(False) ");
}

TEST_F(LevelFlow, OnlyAnEndingInTheVeryFrameOfThePauseCountsAfterIt) {
  Play();
  Manager().GoToSetup();
  // A win one frame after the pause began is dropped. A win in the same frame is held back while
  // the pause lasts, here for five frames, and counts one frame after play goes on. The dropped
  // one comes first because the level must still be running for the second round.
  for (const int framesLater : {1, 0}) {
    GameLogic::Instance->ChangeState<GameStatePaused>();
    Frames(framesLater);
    Manager().GameWon();
    Frames(5);
    EXPECT_TRUE(IsIn<GameStatePaused>());
    GameLogic::Instance->ChangeState<GameStateGameplay>();
    Frames(1);
    EXPECT_EQ(Manager().IsGameWon(), framesLater == 0);
  }
}

TEST_F(LevelFlow, RequestsAndBonusLevelsMoveTheIndex) {
  // With a mod of 2, index 1 is a bonus level.
  Play("", "UseBonusLevels: true, BonusLevelMod: 2");
  Manager().GoToSetup();
  FlowDiary::Take();
  // A reset keeps the index and the score but opens a new session, hence done(False,True) and
  // session. The request for the next level further down gives done(True,True) and stays in the
  // session.
  Manager().DoResetLevelKeepScore();
  Frames(1);
  EXPECT_EQ(FlowDiary::Take(), "Unsetup unsetup(False) done(False,True) session start(0) Setup ");
  Manager().DoNextLevelKeepScore();
  Frames(1);
  EXPECT_EQ(FlowDiary::Take(), "Unsetup unsetup(False) done(True,True) start(1) Setup ");
  Manager().GameOver();
  GoOn();  // a bonus level is not played again
  EXPECT_EQ(FlowDiary::Take(), "over(1) stop Stop Unsetup unsetup(False) done(True,True) start(2) Setup ");
}

TEST_F(LevelFlow, AfterAWinTheMenuAlreadyShowsTheNextLevel) {
  // The level is set up while the menu is being entered, so done and session come before
  // menu(True). GoToSetup then has to start that level without setting it up a second time, which
  // is why no other done follows.
  Play("CustomStateAfterOver: GS Menu, ShouldSetupGameplayInMenu: true");
  EXPECT_EQ(FlowDiary::Take(), "done(False,False) session menu(True) ");
  EXPECT_TRUE(Manager().DidCallSetupFromMenu());
  Manager().GoToSetup();
  EXPECT_EQ(FlowDiary::Take(), "exit start(0) Setup ");
  EXPECT_FALSE(Manager().DidCallSetupFromMenu());
  Manager().GameWon();
  // The win leads back to the menu with level 1 already set up there, so the index has moved
  // before anyone presses play.
  GoOn();
  EXPECT_EQ(FlowDiary::Take(), "won(0) stop Stop Unsetup unsetup(False) done(True,True) menu(True) ");
  EXPECT_EQ(LevelIndex(), 1);
  Manager().GoToSetup();
  EXPECT_EQ(FlowDiary::Take(), "exit start(1) Setup ");
}

TEST_F(LevelFlow, WhoMovesOnByHandIsNotMovedTwice) {
  Play();
  Manager().GoToSetup();
  Manager().GameWon();
  GameLogic::Instance->ChangeState<GameStatePostOver>();
  // The step by hand comes before the automatic one. If the automatic one still fired within the
  // next three frames, the index would be 2.
  Manager().ProgressToNextState();
  Frames(3);
  EXPECT_EQ(LevelIndex(), 1);
  EXPECT_TRUE(IsIn<GameStateGameplay>());

  // Without the automatic step the game stays in the state after the ending until somebody moves
  // it on.
  Manager().ShouldAutoGoToNextState = false;
  Manager().GameOver();
  GoOn();
  Frames(3);
  EXPECT_TRUE(IsIn<GameStatePostOver>());
}

TEST_F(LevelFlow, LossesCanBeRefused) {
  // The condition refuses losses up to level index 0. The first loss therefore leaves the game in
  // play, and the one at index 1 counts.
  Play("GameOverPreventConditionList: [ Mercy ]", "MaxLevelIndexToPreventGameOver: 0", R"(
Mercy: { components: { GameOverPreventConditionLevelIndex: {}, GameOverEffect: { OnGameOverEvent: [ { target: Lamp, call: Trigger, with: true } ] } } }
Lamp: { components: { SceneEventBoolEffect: {} } }
)");
  Manager().GoToSetup();
  Manager().GameOver();
  EXPECT_TRUE(IsIn<GameStateGameplay>());
  ASSERT_TRUE(Logged.Has("GameOver() - OverridePreventLose is true"));
  EXPECT_EQ(Logged.Lines[0].context, engine::Ref<engine::Object>(&Manager().GetObject()));
  Manager().DoNextLevelKeepScore();
  Frames(1);
  Manager().GameOver();
  EXPECT_TRUE(IsIn<GameStateGameOver>());
}

TEST_F(LevelFlow, TheStarterLeavesTheLevelPausedBehindTheStartScreen) {
  Play("", "", "Starter: { components: { StartGame: { gameState: GS Setup, gamePause: GS Paused } } }");
  // Within one frame the starter goes through setup into the pause. The diary ends in Setup Pause,
  // so the level is fully built before it is halted.
  Frames(1);
  EXPECT_TRUE(IsIn<GameStatePaused>());
  EXPECT_EQ(FlowDiary::Take(), "menu(False) done(False,False) session exit start(0) Setup Pause ");
}

TEST_F(LevelFlow, TheFirstLevelAgainFromAnywhere) {
  Play();
  Manager().GoToSetup();
  Manager().GameWon();
  GoOn();
  Manager().GameWon();
  FlowDiary::Take();
  // Called here on a level that is already won, and further down in the middle of play at index 4.
  // Both must end in gameplay at index 0.
  LevelManager::Instance->ResetCurrentLevelIndexTo0();
  EXPECT_EQ(FlowDiary::Take(), "Unsetup unsetup(False) ");
  Frames(1);  // the old level is gone before the new one is built
  EXPECT_EQ(FlowDiary::Take(), "done(False,False) session exit start(0) Setup ");
  EXPECT_TRUE(IsIn<GameStateGameplay>());
  EXPECT_EQ(LevelIndex(), 0);
  LevelManager::Instance->SetCurrentLevelIndex(4);
  LevelManager::Instance->ResetCurrentLevelIndexTo0();
  Frames(1);
  EXPECT_TRUE(IsIn<GameStateGameplay>());
  EXPECT_EQ(LevelIndex(), 0);
}

TEST_F(LevelFlow, ALevelIsTakenDownOnceHoweverItIsLeft) {
  // The win has already written its stop and Stop, so what is left is a single Unsetup or Quit.
  // Changing the state directly must take the level down just as GoToMenu does.
  const std::pair<void (*)(), const char*> kWays[] = {
      {[] { GameplayManager::Instance->GoToSetup(); }, "Unsetup unsetup(False) done(True,True) start(1) Setup "},
      {[] { GameplayManager::Instance->GoToMenu(); }, "Quit unsetup(True) "},
      {[] { GameLogic::Instance->ChangeState<GameStateMenu>(); }, "Quit unsetup(True) "}};
  for (const auto& [leave, heard] : kWays) {
    // Starts every way from a new world, since start(1) in the first one relies on level 0 having
    // been the one won.
    engine::World::Get().Reset();
    Play();
    Manager().GoToSetup();
    Manager().GameWon();
    FlowDiary::Take();
    leave();
    EXPECT_EQ(FlowDiary::Take(), heard);
  }
}

TEST_F(LevelFlow, AWinCountsOnceAlsoOnTheWayToTheMenu) {
  for (const char* fields : {"", "ShouldSetupGameplayInMenu: true", "ShouldAutoGoToNextState: false"})
    for (const bool isOverPostOver : {false, true}) {
      SCOPED_TRACE(engine::Join(fields, " ", isOverPostOver));
      engine::World::Get().Reset();
      Play(fields, "UseBonusLevels: true, BonusLevelMod: 2");
      // Each round wins one level and leaves by the menu. If the win counted both when it happened
      // and on the way to the menu, the second round would find index 2 instead of 1. The two
      // frames at the end give a delayed step time to do harm before the next check.
      for (int level = 0; level < 3; ++level) {
        Manager().GoToSetup();
        EXPECT_EQ(LevelIndex(), level);
        EXPECT_EQ(engine::StoredSettings::GetInt("PPKey_CurrentLevel"), level);
        Manager().GameWon();
        if (isOverPostOver) GameLogic::Instance->ChangeState<GameStatePostOver>();
        Manager().GoToMenu();
        Frames(2);
      }
    }
}

TEST_F(LevelFlow, ARestartGoesOnWherePlayingOnWouldHave) {
  // Acts as closing and reopening the program: the stored index is read before the world is reset
  // and put back before the new game reads it.
  const auto restart = [&](const char* levelFields) {
    const int level = engine::StoredSettings::GetInt(LevelManager::PPKey_CurrentLevel);
    engine::World::Get().Reset();
    engine::StoredSettings::SetInt(LevelManager::PPKey_CurrentLevel, level);
    Play("", levelFields);
  };
  // With the level that follows when the second one is lost.
  for (const auto& [fields, afterLoss] :
       {std::pair("", 1), {"UseBonusLevels: true, BonusLevelMod: 2", 2}, {"RestartLevelOnLose: false", 0}}) {
    SCOPED_TRACE(fields);
    engine::World::Get().Reset();
    Play("", fields);
    Manager().GoToSetup();
    Manager().GameWon();
    restart(fields);
    restart(fields);  // a look at the menu uses nothing up
    Manager().GoToSetup();
    EXPECT_EQ(FlowDiary::Take(), "menu(False) done(False,False) session exit start(1) Setup ");
    restart(fields);  // in the middle, or while it stood behind the start screen
    Manager().GoToSetup();
    EXPECT_EQ(LevelIndex(), 1);
    // What follows the loss of index 1 must already be settled when the program closes. By default
    // that is index 1 again, with bonus levels it is 2 because index 1 is one of them, and without
    // restarting it is 0.
    Manager().GameOver();
    restart(fields);
    Manager().GoToSetup();
    EXPECT_EQ(LevelIndex(), afterLoss);
  }
}

TEST_F(LevelFlow, AStoredLevelMayBeAnyNumber) {
  // The largest int has no successor, so moving on after the win must not wrap round to a negative
  // index. The checks ask for an index no lower than before and for level data that exists.
  for (const int stored : {-5, std::numeric_limits<int>::max()}) {
    engine::World::Get().Reset();
    engine::StoredSettings::SetInt("PPKey_CurrentLevel", stored);
    Play("", "UseBonusLevels: true");
    const int level = LevelIndex();
    EXPECT_GE(level, 0);
    Manager().GoToSetup();
    Manager().GameWon();
    GoOn();
    EXPECT_GE(LevelIndex(), level);
    EXPECT_TRUE(LevelManager::Instance->CurrentLevelData);
  }
}

TEST_F(LevelFlow, TheTutorialIsPlayedUntilItIsWonAndUsesUpNoLevel) {
  Play("", "", "Teacher: { components: { TutorialManager: {} } }");
  const auto play = [&](bool wins) {
    Manager().GoToSetup();
    // Noted before the game ends, because the ending may move the index and finish the tutorial.
    const std::string level = engine::Join(LevelIndex(), TutorialManager::Instance->IsPlayingTutorial ? "t" : "");
    Manager().EndGame(wins);
    GameLogic::Instance->ChangeState<GameStatePostOver>();
    return level;
  };
  std::string levels;
  // The lost tutorial comes again as 0t, and winning it leaves the index at 0. Then level 0 is
  // won, level 1 is lost and played again, and level 2 follows.
  for (bool wins : {false, true, true, false, true, true}) levels += play(wins) + " ";
  EXPECT_EQ(levels, "0t 0t 0 1 1 2 ");
}

// --------------------------------------------------------------------------------------------------- the state machine

class StateDiary : public State {
 public:
  // The base class runs first, so whatever it sets off stands in the diary before this state's own
  // entry.
  void OnStateStart(engine::Ref<State> lastState) override {
    State::OnStateStart(lastState);
    FlowDiary::Heard += "+" + GetID() + " ";
  }
  void OnStateEnd(engine::Ref<State> nextState) override {
    State::OnStateEnd(nextState);
    FlowDiary::Heard += "-" + GetID() + " ";
  }
  COMPONENT(StateDiary, State)
};
DESCRIBE(StateDiary)
class StateB : public StateDiary {
  COMPONENT(StateB, StateDiary)
};
DESCRIBE(StateB)
class StateC : public StateDiary {
  COMPONENT(StateC, StateDiary)
};
DESCRIBE(StateC)

struct StateMachineTest : Play {};

std::string NameOf(const engine::Ref<State>& state) { return state ? state->GetID() : "none"; }

TEST_F(StateMachineTest, ChangesNest) {
  Open(R"(
Machine: { components: { StateMachine: { InitialState: A, States: [A, B, C] } } }
A: { components: { StateDiary: { _id: A, ObjectToActivate: Lamp, OnFrameAfterStart: [ { target: Late, call: Trigger, with: true } ] } } }
B: { components: { StateB: { _id: B } } }
C: { components: { StateC: {} } }
Lamp: { active: false }
Late: { components: { SceneEventBoolEffect: { OnTrue: [ { target: C, call: ChangeToThisState } ] } } }
)");
  FlowDiary::Take();
  StateMachine& machine = *engine::FindInScenes<StateMachine>();
  // Lamp is the fifth root in the text, hence index 4.
  engine::Ref<engine::SceneObject> lamp =
      &engine::FindObject("Machine")->GetScene()->GetRoots()[4]->GetTransform().GetObject();
  machine.OnStateChanged.AddListener([&](engine::Ref<State> last, engine::Ref<State> now) {
    FlowDiary::Heard += engine::Join(NameOf(last), ">", NameOf(now), " ");
    // Changes the state from inside the notice of a change, which makes the second change run to
    // its end within the first.
    if (NameOf(now) == "B") machine.ChangeState("StateC");
  });
  machine.OnStateChanged.AddListener([&](engine::Ref<State> last, engine::Ref<State> now) {
    FlowDiary::Heard += engine::Join("(", NameOf(last), ">", NameOf(now), ") ");
  });
  machine.OnPostStateChanged.AddListener([&](engine::Ref<State> last, engine::Ref<State> now) {
    FlowDiary::Heard += engine::Join("[", NameOf(last), ">", NameOf(now), "] ");
  });
  machine.Initialize();
  EXPECT_EQ(FlowDiary::Take(), "+A none>A (none>A) [none>A] ");
  EXPECT_TRUE(lamp->IsActive());
  // The first listener answers A>B by going on to StateC, and that whole change, with its own
  // (B>StateC) and [B>StateC], is told before the second listener hears of A>B. The outer change
  // then sends its closing notice with the states as they are by now, so [B>StateC] comes twice
  // and [A>B] not at all.
  machine.ChangeState<StateB>();
  EXPECT_EQ(FlowDiary::Take(), "-A +B A>B -B +StateC B>StateC (B>StateC) [B>StateC] (A>B) [B>StateC] ");
  // A had switched the lamp on as its ObjectToActivate, and leaving A switched it off again.
  EXPECT_FALSE(lamp->IsActive());
  // The event of A goes through Late to C, which is already the current state, so the change is
  // discarded with a message.
  Frames(1);  // the first state was left long ago, yet its late event comes
  EXPECT_TRUE(Logged.Has("Discarded attempt to change to the same state: StateC"));
  // An unknown ID or type is logged and leaves the machine where it was.
  machine.ChangeState("Z");
  machine.ChangeState<GameStateMenu>();
  EXPECT_TRUE(Logged.Has("No State with ID \"Z\""));
  EXPECT_TRUE(Logged.Has("No State of type GameStateMenu"));
  EXPECT_EQ(machine.GetState<StateB>()->GetID(), "B");
  EXPECT_EQ(NameOf(machine.CurrentState), "StateC");
}

TEST_F(StateMachineTest, TwoStatesOfATypeAreRefused) {
  Open(R"(
Machine: { components: { StateMachine: { InitialState: A, States: [A, B, C] } } }
A: { components: { StateB: {} } }
B: { components: { StateB: { _id: Other } } }
C: { components: { StateC: {} } }
)");
  StateMachine& machine = *engine::FindInScenes<StateMachine>();
  // States are taken in order and B fails as the second StateB. A is known by then but C is not,
  // so the change to StateC does nothing while the one to StateB works and finds A, whose ID is
  // the type name and not Other.
  EXPECT_THROW(machine.Initialize(), std::invalid_argument);
  EXPECT_FALSE(machine.CurrentState);
  machine.ChangeState<StateC>();
  EXPECT_FALSE(machine.CurrentState);
  machine.ChangeState<StateB>();
  EXPECT_EQ(NameOf(machine.CurrentState), "StateB");
}

}  // namespace
