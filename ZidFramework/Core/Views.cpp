/*
 * Ties what is seen and what a level creates to the course of the game. A gameplay view listens
 * for changes of state and switches its lists of objects on or off. Registered objects enter
 * themselves with a manager when created and leave it when destroyed, so Stop and Unsetup can
 * destroy those that remain. Apart from these, a canvas can block the interface across scenes, and
 * a dropdown is filled from data.
 */
#include "ZidFramework/Core/Views.h"

#include <algorithm>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ViewBase, OPERATIONS(Initialize, Show, Hide))

DESCRIBE(UIViewBase, FIELDS(Canvas))

void UIViewBase::Show() { Canvas->SetEnabled(true); }
void UIViewBase::Hide() { Canvas->SetEnabled(false); }

void UIViewBase::OnReset() {
  if (!Canvas) Canvas = FindInChildren<engine::Canvas>(true);
}

// ------------------------------------------------------------------------------------------------- by the game's state

DESCRIBE(GameplayView, FIELDS(UIObjectsPerStateList))

void GameplayView::OnFirstFrame() {
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &Self::OnGameStateChanged});
  // The current state was entered before this listener was added, so it is applied by hand.
  // Without a last state, every entry sets its objects.
  OnGameStateChanged(nullptr, GameLogic::Instance->CurrentState);
}

void GameplayView::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  for (const UIObjectPerStateData& data : UIObjectsPerStateList) {
    const auto isListed = [&](const Ref<State>& state) {
      return std::find(data.StateList.begin(), data.StateList.end(), state) != data.StateList.end();
    };
    const bool isSeen = isListed(newState);
    // Entries that list both states, or neither, are left alone, so their objects aren't switched
    // again.
    if (lastState && isListed(lastState) == isSeen) continue;
    for (const Ref<SceneObject>& go : data.GoList) go->SetActive(isSeen);
  }
}

DESCRIBE(UIObjectPerStateData, FIELDS(StateList, GoList))

// -------------------------------------------------------------------------------------------- what goes with the level

DESCRIBE(GameplayRegisteredObject, FIELDS(ShouldBeDestroyedOnStop))

void GameplayRegisteredObject::OnCreated() { GameplayRegisteredObjectManager::Instance->Register(*this); }

void GameplayRegisteredObject::OnDestroyed() {
  if (_isQuitting) return;
  if (auto manager = GameplayRegisteredObjectManager::Instance.GetStored()) manager->Unregister(*this);
}

DESCRIBE(GameplayRegisteredObjectManager)

std::vector<Ref<GameplayRegisteredObject>>& GameplayRegisteredObjectManager::ListOf(
    const GameplayRegisteredObject& go) {
  return go.ShouldBeDestroyedOnStop ? _toDestroyOnStop : _toDestroyOnUnsetup;
}

void GameplayRegisteredObjectManager::Register(GameplayRegisteredObject& go) {
  // Taken out first, so that registering twice doesn't list an object twice.
  Unregister(go);
  ListOf(go).push_back(&go);
}

void GameplayRegisteredObjectManager::Unregister(GameplayRegisteredObject& go) { std::erase(ListOf(go), &go); }

// DestroyObjects empties the list before it destroys, so Unregister, called from OnDestroyed,
// can't change the list being walked.
void GameplayRegisteredObjectManager::Stop() { ListUtilityZid::DestroyObjects(_toDestroyOnStop); }

void GameplayRegisteredObjectManager::Unsetup(bool isQuittingGameplay) {
  ListUtilityZid::DestroyObjects(_toDestroyOnStop);
  ListUtilityZid::DestroyObjects(_toDestroyOnUnsetup);
}

// ------------------------------------------------------------------------------------------------------- the interface

DESCRIBE(UIBlockManager, FIELDS(BlockCanvas), OPERATIONS(SetActive))

Ref<UIBlockManager> UIBlockManager::FindInstance() {
  Ref<UIBlockManager> found = FindInScenes<UIBlockManager>();
  // The template is copied only if the scenes hold no manager; without either the result is null.
  if (!found)
    if (const auto original = FindTemplate("UIBlockManager")) found = Copy(original)->Find<UIBlockManager>();
  if (found) KeepAcrossScenes(&found->GetObject());
  return found;
}

void UIBlockManager::SetActive(bool value) {
  if (value == _isActive) return;
  // Set before the listeners run, so IsActive gives them the new value.
  _isActive = value;
  BlockCanvas->SetEnabled(value);
  OnActiveChanged.Invoke(value);
}

DESCRIBE(DropdownSetup, FIELDS(Dropdown, DropdownDataList, SetupInStart), OPERATIONS(Setup))

void DropdownSetup::OnFirstFrame() {
  if (SetupInStart) Setup();
}

void DropdownSetup::Setup() {
  // Old options go first, or a second Setup would add to them.
  Dropdown->ClearOptions();
  for (const DropdownData& data : DropdownDataList) Dropdown->AddOption(data.Text, data.Sprite);
}

DESCRIBE(DropdownData, FIELDS(Text, Sprite))
