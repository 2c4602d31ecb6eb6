#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Games/VazarovedUdavuv/VazarovedUdavuvLauncher.h"
#include "Games/VazarovedUdavuv/VazarovedUdavuvLevel.h"

// The player slings fighters onto a field, where they march against a castle and the guards that it sends out. The
// level is won when the castle falls, and lost when none of the player's fighters is left.
class VazarovedUdavuvMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<VazarovedUdavuvLauncherController> PlayerLauncher;
  engine::Ref<VazarovedUdavuvCharacterView> PlayerCharacterViewTemplate;
  engine::Ref<VazarovedUdavuvFlyingCharacterController> FlyingCharacterTemplate;
  engine::Ref<VazarovedUdavuvActorController> ActorController;
  float ReloadTime = 4;  // seconds from a landing to the next character
  engine::Ref<engine::Renderer> TargetRenderer;
  std::vector<engine::Color> Colors;  // that it takes in turn
  engine::Ref<engine::SceneObject> retryBtn;

  float GetReloadPercentage() const;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  void ApplyLevelColor();
  void Reload();
  void LoadViewIntoLauncher();
  void LauncherLaunchListener(engine::Vector3 impulse);
  void TurnFlyingIntoFighterCharacter(bool didHit);
  void ActorDieListener();
  void EnemyCastleDieListener();
  void StopLaunching();
  engine::Routine RetryCRT();

  bool _isReloading = false;
  float _reloadTimeRemaining = 0;
  engine::Ref<VazarovedUdavuvLevelDefinition> _level;
  engine::Ref<VazarovedUdavuvFlyingCharacterController> _flyingCharacterInstance;
  engine::Ref<VazarovedUdavuvCharacterView> _activeCharacterView;
  COMPONENT(VazarovedUdavuvMainController, GameplayBehaviourBaseUpdateable)
};

// A hint before the first aim of a level, and another while aiming.
class VazarovedUdavuvTutorialController : public GameplayBehaviourBase {
 public:
  std::string BeforeAimTutorialCopy = "before aim";  // both are looked up in the pack's words
  std::string PowerUpTutorialCopy = "pu";
  engine::Ref<engine::Label> TextElement;  // no hints while it is inactive
  engine::Ref<engine::CanvasGroup> FadeGroup;
  float FadeOutTime = 0.4f;  // seconds, in as well

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Complete(); }

 private:
  void Show(const std::string& copy);
  void Complete();

  bool _isTeaching = false;
  COMPONENT(VazarovedUdavuvTutorialController, GameplayBehaviourBase)
};

// Shows how much of the reload is left.
class VazarovedUdavuvCooldownDisplay : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Canvas> CooldownCanvas;
  engine::Ref<engine::Image> FillImage;

  void OnCreated() override { CooldownCanvas->SetEnabled(false); }
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  void CustomUpdate() override { FillImage->FillAmount = 1 - _mainController->GetReloadPercentage(); }

 private:
  engine::Ref<VazarovedUdavuvMainController> _mainController;
  COMPONENT(VazarovedUdavuvCooldownDisplay, GameplayBehaviourBaseUpdateable)
};
