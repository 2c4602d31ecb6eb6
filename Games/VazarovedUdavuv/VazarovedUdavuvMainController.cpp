/*
 * Runs a level of a slinging game, with the hints and cooldown shown over it. Control goes round
 * in a loop: a character view is loaded into the launcher, a launch hangs it under a flying body,
 * and the end of that flight starts the reload timer, which loads the next view. If the flight
 * ended in a hit, the actor controller also puts a fighter where the view stands. The death events
 * of the fighters and the castle decide the result, as long as gameplay is still on. Setup must
 * come before updates, since it finds what they read.
 */
#include "Games/VazarovedUdavuv/VazarovedUdavuvMainController.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Components/NavMeshEntities.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/LocalizationRuntimeManager.h"

using namespace engine;

DESCRIBE(VazarovedUdavuvMainController, FIELDS(PlayerLauncher, PlayerCharacterViewTemplate, FlyingCharacterTemplate,
                                               ActorController, ReloadTime, TargetRenderer, Colors, retryBtn))

void VazarovedUdavuvMainController::Setup() {
  ApplyLevelColor();
  _level = ThisLevel::SpawnTemplate<VazarovedUdavuvLevelDefinition>(&GetTransform());
  // Without a level nothing below is wired up; CustomUpdate and Unsetup check _level for that
  // case.
  if (!_level) return;
  Super::Setup();
  if (const auto model = _level->Find<NavMeshDataModel>()) Navigation::Add(model->NavMeshData);
  ThisLevel::AtEnd(&Navigation::RemoveAll);

  PlayerLauncher->Setup();
  PlayerLauncher->GameStart();
  _level->EnemySpawner->Setup();
  ThisLevel::Listen(ActorController->OnActorDie, {this, &Self::ActorDieListener});
  ThisLevel::Listen(_level->EnemyCastle->Health->OnDie, {this, &Self::EnemyCastleDieListener});
  ThisLevel::Listen(PlayerLauncher->OnPreLaunch, {this, &Self::LauncherLaunchListener});
  if (retryBtn) retryBtn->SetActive(true);
  // With no time remaining the cooldown reads as finished, and the first character is loaded at
  // once instead of after ReloadTime.
  _reloadTimeRemaining = 0;
  Reload();
}

void VazarovedUdavuvMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  if (_level) _level->EnemySpawner->Unsetup(isQuittingGameplay);
  StopLaunching();
  PlayerLauncher->Unsetup();
}

// It steps on with each level, and once more each time the list of levels begins anew.
void VazarovedUdavuvMainController::ApplyLevelColor() {
  if (!TargetRenderer || Colors.empty()) return;
  const int level = ThisLevel::GetIndex();
  const int count = std::max(static_cast<int>(LevelManager::Instance->LevelDataManager->LevelData.size()), 1);
  // The tint goes on a copy, so the shared material keeps its own colour and can be put back when
  // the level ends.
  const Ref<Material> shared = TargetRenderer->GetSharedMaterial(), tinted = shared->Copy();
  // With 10 levels and 4 colours, index 3 gives (0 + 3) % 4 = 3, and the same level on the next
  // round, index 13, gives (1 + 3) % 4 = 0. The count is held at 1 or more, so an empty list does
  // not divide by zero.
  tinted->SetColor(Colors[(level / count + level % count) % Colors.size()]);
  TargetRenderer->SetSharedMaterial(tinted);
  ThisLevel::AtEnd({this, [this, shared] { TargetRenderer->SetSharedMaterial(shared); }});
}

// Goes from 0 just after a landing to 1 when the next character is due: with ReloadTime 4 and 1
// second remaining it is 1 - 0.25 = 0.75.
float VazarovedUdavuvMainController::GetReloadPercentage() const {
  return 1 - InverseLerp(0.f, ReloadTime, _reloadTimeRemaining);
}

void VazarovedUdavuvMainController::CustomUpdate() {
  if (!_level) return;
  _level->EnemySpawner->CustomUpdate();
  // The countdown begins at a landing, not at the launch, so it stands still while a character
  // waits or flies.
  if (!_isReloading) return;
  _reloadTimeRemaining -= Time::Step;
  if (_reloadTimeRemaining <= 0) Reload();
}

void VazarovedUdavuvMainController::Reload() {
  _isReloading = false;
  if (_activeCharacterView) Destroy(&_activeCharacterView->GetObject());
  _activeCharacterView = ThisLevel::Spawn(PlayerCharacterViewTemplate);
  LoadViewIntoLauncher();
}

void VazarovedUdavuvMainController::LoadViewIntoLauncher() {
  PlayerLauncher->IsDraggable = true;
  Transform& view = _activeCharacterView->GetTransform();
  view.SetPositionAndRotation(PlayerLauncher->CharacterRoot->GetPosition(), Quaternion::Identity);
  view.SetParent(PlayerLauncher->CharacterRoot);
}

void VazarovedUdavuvMainController::LauncherLaunchListener(Vector3 impulse) {
  // The flag is tested and cleared in one step, so a second launch before the next Reload does
  // nothing.
  if (!std::exchange(PlayerLauncher->IsDraggable, false)) return;
  _activeCharacterView->TriggerFlying();
  Transform& view = _activeCharacterView->GetTransform();
  _flyingCharacterInstance = ThisLevel::Spawn(FlyingCharacterTemplate, view.GetPosition(), Quaternion::Identity);
  // As a child of the flying body the view is carried along, and so marks the place of the
  // landing.
  view.SetParent(&_flyingCharacterInstance->GetTransform());
  _flyingCharacterInstance->FlyWithRange(impulse);
  _flyingCharacterInstance->OnStop.AddListener({this, &Self::TurnFlyingIntoFighterCharacter});
}

void VazarovedUdavuvMainController::TurnFlyingIntoFighterCharacter(bool didHit) {
  _isReloading = true;
  _reloadTimeRemaining = ReloadTime;
  // The fighter must be made before the flying body is destroyed, as its place is read from the
  // view that hangs there. The view is then forgotten, so Reload has nothing old to destroy.
  if (didHit)
    ActorController->SpawnActorAt(_activeCharacterView->GetTransform(), VazarovedUdavuvHealthEntity::kPlayerFaction);
  Destroy(&_flyingCharacterInstance->GetObject());
  _activeCharacterView = nullptr;
}

void VazarovedUdavuvMainController::ActorDieListener() {
  // Deaths on either side arrive here, so the player's fighters are counted anew. One that has
  // just died has health below 0 and is already left out.
  if (ActorController->GetPlayerCount() > 0 || !GameplayManager::Instance->IsInGameplay()) return;
  if (retryBtn) retryBtn->SetActive(false);
  GameplayManager::Instance->GameOver();
  StopLaunching();
  ThisLevel::Run(this, RetryCRT());
}

// The retry button that ActorDieListener hid comes back after two seconds, before the interstitial
// is asked for.
Routine VazarovedUdavuvMainController::RetryCRT() {
  ChannelAds::SwapBannerForBigNative();
  co_await RealSeconds(2);
  if (retryBtn) retryBtn->SetActive(true);
  SDKManager::Instance->ShowInters();
}

// The castle collapses even when the level is already decided, but it can only win a level that is
// still in play.
void VazarovedUdavuvMainController::EnemyCastleDieListener() {
  _level->EnemyCastle->Collapse();
  if (!GameplayManager::Instance->IsInGameplay()) return;
  GameplayManager::Instance->GameWon();
  StopLaunching();
  ChannelAds::ShowEndAds();
}

// Halts a running countdown as well, which would otherwise load another character.
void VazarovedUdavuvMainController::StopLaunching() {
  PlayerLauncher->GameEnd();
  _isReloading = false;
}

// ------------------------------------------------------------------------------------------------------- on the screen

DESCRIBE(VazarovedUdavuvTutorialController,
         FIELDS(BeforeAimTutorialCopy, PowerUpTutorialCopy, TextElement, FadeGroup, FadeOutTime))

void VazarovedUdavuvTutorialController::Setup() {
  // An inactive text turns teaching off for this level: no launcher is looked up, and Show and
  // Complete return at once.
  _isTeaching = TextElement->IsOnActiveObject();
  if (!_isTeaching) return;
  const auto launcher = FindInScenes<VazarovedUdavuvLauncherController>();
  Show(BeforeAimTutorialCopy);
  ThisLevel::Listen(launcher->OnStartAim, {this, [this] { Show(PowerUpTutorialCopy); }});
  ThisLevel::Listen(launcher->OnLaunch, {this, [this](Vector3) { Complete(); }});
}

void VazarovedUdavuvTutorialController::Show(const std::string& copy) {
  if (!_isTeaching) return;
  // An earlier fade has to be stopped first, or it would go on changing the alpha that starts
  // again from 0 here.
  KillTweensOf(FadeGroup);
  FadeGroup->Alpha = 0;
  TextElement->Text = LocalizationRuntimeManager::FindInstance()->GetCurrentLanguageValueForKey(copy, this);
  FadeTo(FadeGroup, 1, FadeOutTime);
}

void VazarovedUdavuvTutorialController::Complete() {
  // Only the first call fades the hint out, be it from a launch or from Unsetup. Aims after that
  // show nothing, since Show checks the same flag.
  if (!std::exchange(_isTeaching, false)) return;
  KillTweensOf(FadeGroup);
  FadeTo(FadeGroup, 0, FadeOutTime);
}

DESCRIBE(VazarovedUdavuvCooldownDisplay, FIELDS(CooldownCanvas, FillImage))

void VazarovedUdavuvCooldownDisplay::Setup() {
  Super::Setup();
  // CustomUpdate uses this controller without a check, so it must be found before updates start.
  _mainController = FindInScenes<VazarovedUdavuvMainController>();
  FillImage->FillAmount = 0;
  CooldownCanvas->SetEnabled(true);
}

void VazarovedUdavuvCooldownDisplay::Stop() {
  Super::Stop();
  CooldownCanvas->SetEnabled(false);
  FillImage->FillAmount = 0;
}
