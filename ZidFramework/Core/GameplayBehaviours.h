#pragma once

#include <vector>

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

// Whatever takes part in a level. The gameplay manager calls those in its list, in order; one object serves all levels
// that are played while the scene is open, so Setup restores what the level before has changed.
class GameplayBehaviourBase : public engine::Component {
 public:
  virtual void Setup() = 0;  // play begins
  virtual void Pause() {}
  virtual void Resume() {}
  virtual void Stop() {}                              // the level was won or lost
  virtual void Unsetup(bool isQuittingGameplay) = 0;  // the level is taken down; true: the player leaves for the menu
  COMPONENT(GameplayBehaviourBase, engine::Component)
};

// One call on each behaviour of a list, in order.
template <class Behaviour, class... Parameters, class... Arguments>
void CallEach(const std::vector<engine::Ref<Behaviour>>& list, void (GameplayBehaviourBase::*call)(Parameters...),
              Arguments... arguments) {
  for (std::size_t i = 0; i < list.size(); ++i)
    if (list[i]) (list[i].Get()->*call)(arguments...);
}

// Has work to do each frame while the level is played.
class GameplayBehaviourBaseUpdateable : public GameplayBehaviourBase {
 public:
  bool ChangeInPause = true;             // rests during pause
  bool DisableInPause = false;           // the component itself is disabled whenever the level isn't played
  bool IsSelfUpdating = true;            // off: an owner calls CustomUpdate
  bool WaitFrameBeforeUpdating = false;  // begins one frame after Setup

  bool IsUpdatingInGameplay() const { return _isUpdatingInGameplay; }

  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  virtual void CustomUpdate() = 0;
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Routine StartUpdatingCRT();
  void StopUpdating();

  bool _isUpdatingInGameplay = false;
  engine::RoutineHandle _startUpdatingCRT;  // none unless updating begins with the next frame
  COMPONENT(GameplayBehaviourBaseUpdateable, GameplayBehaviourBase)
};

// Hands every call on to its children, in order.
class GameplayBehaviourBaseUpdateableComposite : public GameplayBehaviourBaseUpdateable {
 public:
  bool AllowSelfUpdate = false;  // off: the owner calls CustomUpdate, or the children update themselves
  std::vector<engine::Ref<GameplayBehaviourBaseUpdateable>> GameplayBehaviourList;

  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnFrame() override;
  COMPONENT(GameplayBehaviourBaseUpdateableComposite, GameplayBehaviourBaseUpdateable)
};

// Tells designers' events how the level goes.
class GameplayBehaviourEventEffect : public GameplayBehaviourBase {
 public:
  engine::SceneEvent OnSetup;
  engine::SceneEvent OnStop;
  engine::SceneEvent OnWin;
  engine::SceneEvent OnLose;
  engine::SceneEvent OnUnsetup;

  void OnCreated() override;
  void Setup() override { OnSetup.Invoke(); }
  void Stop() override { OnStop.Invoke(); }
  void Unsetup(bool isQuittingGameplay) override { OnUnsetup.Invoke(); }

 private:
  void OnGameWon(int levelIndex) { OnWin.Invoke(); }
  void OnGameOver(int levelIndex) { OnLose.Invoke(); }
  COMPONENT(GameplayBehaviourEventEffect, GameplayBehaviourBase)
};
