#pragma once

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/StoredSettings.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "Publishing/Sdk/SDKManager.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

// The game as a player has it: the pack, and one finger.
class QuarnovexGame : public Play {
 protected:
  QuarnovexGame() { engine::Pack::Get().Open("Content/Quarnovex"); }
  ~QuarnovexGame() override {
    engine::World::Get().Reset();
    engine::Pack::Get().Close();
  }

  void OpenStart() {
    using namespace engine;
    Screen::Width = Pack::Get().GetScreenWidth();
    Screen::Height = Pack::Get().GetScreenHeight();
    World::Get().Open(Pack::Get().GetSceneName(0), Pack::Get().GetScene(0), 0);
  }
  // The program starts, at the level with this number; 0: wherever the settings say.
  void Launch(int level = 0) {
    if (level > 0) engine::StoredSettings::SetInt("PPKey_CurrentLevel", level - 1);
    OpenStart();
    Seconds(1);
  }
  // Up to the runner at the start, waiting for its first drag.
  void StartLevel(int level) {
    Launch(level);
    if (IsSeen("Frog Panel") || IsSeen("Ape Panel")) {
      Seconds(3);
      Tap("Decline");
    }
    TapAt({0.5f, 0.3f});
    ASSERT_TRUE(GameplayManager::Instance->IsInGameplay());
  }

  static engine::Vector2 At(const engine::Vector2& share) {
    return {share.x * static_cast<float>(engine::Screen::Width), share.y * static_cast<float>(engine::Screen::Height)};
  }
  void TapAt(const engine::Vector2& share) {
    engine::Input::Down(0, At(share).x, At(share).y);
    Frames(2);
    engine::Input::Up(0, At(share).x, At(share).y);
    Frames(2);
  }
  // The middle of the active interface element of that name.
  void Tap(const std::string& name) {
    const engine::Ref<engine::SceneObject> object = engine::FindObject(name);
    ASSERT_TRUE(object) << name;
    const auto corners = object->Find<engine::Rectangle>()->GetCorners();
    const engine::Vector3 middle = (corners[0] + corners[2]) / 2;
    TapAt(
        {middle.x / static_cast<float>(engine::Screen::Width), middle.y / static_cast<float>(engine::Screen::Height)});
  }
  // Puts the finger down and drags it by so many widths of the screen.
  void Drag(float widths) {
    engine::Input::Down(0, At({0.5f, 0.3f}).x, At({0.5f, 0.3f}).y);
    Frames(1);
    engine::Input::Move(0, At({0.5f + widths, 0.3f}).x, At({0.5f, 0.3f}).y);
    Frames(1);
    engine::Input::Up(0, At({0.5f + widths, 0.3f}).x, At({0.5f, 0.3f}).y);
    Frames(1);
  }

  static bool IsSeen(const std::string& name) { return static_cast<bool>(engine::FindObject(name)); }
  static std::string TextOf(const std::string& name) { return engine::FindObject(name)->Find<engine::Label>()->Text; }
  static engine::Ref<QuarnovexPlayerController> Runner() { return engine::FindInScenes<QuarnovexPlayerController>(); }
  static int Stage() { return QuarnovexPlayerEvolutionController::instance->GetCurrentEvolutionStageIndex(); }
  static int Level() { return LevelManager::Instance->GetCurrentLevelIndex() + 1; }
};
