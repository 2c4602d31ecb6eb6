#pragma once

#include "Engine/Platform/StoredSettings.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

// A whole small game around whatever is tested: the seven states, the managers and ten levels.
class Game : public Play {
 protected:
  // Fields as in content, without braces: OpenGame("ShouldSetupGameplayInMenu: true", "UseBonusLevels: true", "Car:
  // {}")
  void OpenGame(const std::string& gameplayFields = "", const std::string& levelFields = "",
                const std::string& objects = "", const std::string& initialState = "GS Menu") {
    std::string levels;
    for (int i = 0; i < 10; ++i) levels += "{ LevelDataTemplateSO: { } }, ";
    Open(objects + R"(
Game:
  components:
    GameplayManager: { )" +
         gameplayFields + R"( }
    LevelManager: { LevelDataManager: { LevelData: [ )" +
         levels + "] }, " + levelFields + R"( }
    GameLogic:
      InitialState: )" +
         initialState + R"(
      States: [GS Menu, GS Setup, GS Gameplay, GS Paused, GS Won, GS GameOver, GS Post Over]
GS Menu: { components: { GameStateMenu: {} } }
GS Setup: { components: { GameStateSetup: {} } }
GS Gameplay: { components: { GameStateGameplay: {} } }
GS Paused: { components: { GameStatePaused: {} } }
GS Won: { components: { GameStateLevelWon: {} } }
GS GameOver: { components: { GameStateGameOver: {} } }
GS Post Over: { components: { GameStatePostOver: {} } }
)");
    Frames(1);
  }
  // On from a level that is over, until the next one is played.
  void GoOn() {
    GameLogic::Instance->ChangeState<GameStatePostOver>();
    Frames(1);
  }
  int LevelIndex() const { return LevelManager::Instance->GetCurrentLevelIndex(); }
};
