/*
 * Declares components that show, hide or clear away things as the game goes on. The gameplay view
 * and the dropdown work from lists of plain entries that hold their data. Registered objects
 * report to one shared manager, which sorts them by when they have to go. Engine types are only
 * named at the top, as the classes here hold mere references to them.
 */
#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Canvas;
class Dropdown;
class Sprite;
}  // namespace engine
class State;

class ViewBase : public engine::Component {
 public:
  virtual void Initialize() = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
  COMPONENT(ViewBase, engine::Component)
};

// A view with a canvas of its own.
class UIViewBase : public ViewBase {
 public:
  engine::Ref<engine::Canvas> Canvas;

  void Show() override;
  void Hide() override;
  void OnReset() override;
  COMPONENT(UIViewBase, ViewBase)
};

// The objects are switched on in the listed states and off in the others. An object belongs in one
// entry only, since entries are applied in turn and a later one would override an earlier one.
struct UIObjectPerStateData {
  std::vector<engine::Ref<State>> StateList;
  std::vector<engine::Ref<engine::SceneObject>> GoList;
  RECORD(UIObjectPerStateData)
};

// Shows objects in some of the game's states only.
class GameplayView : public engine::Component {
 public:
  std::vector<UIObjectPerStateData> UIObjectsPerStateList;

  void OnFirstFrame() override;

 private:
  void OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  COMPONENT(GameplayView, engine::Component)
};

// Put on what a level creates, so that it goes with the level.
class GameplayRegisteredObject : public engine::Component {
 public:
  // Picks the manager's list both on entering and on leaving, so it must not change in between.
  bool ShouldBeDestroyedOnStop = true;  // off: when the level is taken down

  void OnCreated() override;
  void OnDestroyed() override;
  void OnQuitting() override { _isQuitting = true; }

 private:
  // Makes OnDestroyed leave the manager alone while the program ends.
  bool _isQuitting = false;
  COMPONENT(GameplayRegisteredObject, engine::Component)
};

// Keeps two lists: Stop empties the first, Unsetup both, so Unsetup doesn't depend on a Stop
// before it.
class GameplayRegisteredObjectManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<GameplayRegisteredObjectManager> Instance;

  void Register(GameplayRegisteredObject& go);
  void Unregister(GameplayRegisteredObject& go);

  void Setup() override {}
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  std::vector<engine::Ref<GameplayRegisteredObject>>& ListOf(const GameplayRegisteredObject& go);

  std::vector<engine::Ref<GameplayRegisteredObject>> _toDestroyOnStop;
  std::vector<engine::Ref<GameplayRegisteredObject>> _toDestroyOnUnsetup;
  COMPONENT(GameplayRegisteredObjectManager, GameplayBehaviourBase)
};

// Keeps fingers off the whole interface while it is active. Stays when another scene is loaded.
class UIBlockManager : public engine::Component {
 public:
  inline static Singleton<UIBlockManager> Instance;
  static engine::Ref<UIBlockManager> FindInstance();

  engine::Ref<engine::Canvas> BlockCanvas;
  // Invoked only when the value really changes, after the canvas was switched.
  SafeEvent<bool> OnActiveChanged;

  bool IsActive() const { return _isActive; }
  void SetActive(bool value);

 private:
  bool _isActive = false;
  COMPONENT(UIBlockManager, engine::Component)
};

struct DropdownData {
  std::string Text;
  engine::Ref<engine::Sprite> Sprite;
  RECORD(DropdownData)
};

class DropdownSetup : public engine::Component {
 public:
  engine::Ref<engine::Dropdown> Dropdown;
  std::vector<DropdownData> DropdownDataList;
  // When off, Setup has to be called from elsewhere.
  bool SetupInStart = true;

  void Setup();
  void OnFirstFrame() override;
  COMPONENT(DropdownSetup, engine::Component)
};
