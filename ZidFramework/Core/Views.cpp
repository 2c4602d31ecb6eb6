#include "ZidFramework/Core/Views.h"

#include <algorithm>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

DESCRIBE(ViewBase, OPERATIONS(Initialize, Show, Hide))

void UIViewBase::Show() { Canvas->SetEnabled(true); }
void UIViewBase::Hide() { Canvas->SetEnabled(false); }

void UIViewBase::OnReset() {
  if (!Canvas) Canvas = FindInChildren<engine::Canvas>(true);
}

DESCRIBE(UIViewBase, FIELDS(Canvas))

// ------------------------------------------------------------------------------------------------- by the game's state

void GameplayView::OnFirstFrame() {
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &GameplayView::OnGameStateChanged});
  OnGameStateChanged(nullptr, GameLogic::Instance->CurrentState);
}

void GameplayView::OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState) {
  for (const UIObjectPerStateData& data : UIObjectsPerStateList) {
    const auto isListed = [&](const engine::Ref<State>& state) {
      return std::find(data.StateList.begin(), data.StateList.end(), state) != data.StateList.end();
    };
    const bool isSeen = isListed(newState);
    if (lastState && isListed(lastState) == isSeen) continue;
    for (const engine::Ref<engine::SceneObject>& go : data.GoList) go->SetActive(isSeen);
  }
}

DESCRIBE(UIObjectPerStateData, FIELDS(StateList, GoList))
DESCRIBE(GameplayView, FIELDS(UIObjectsPerStateList))

// -------------------------------------------------------------------------------------------- what goes with the level

void GameplayRegisteredObject::OnCreated() { GameplayRegisteredObjectManager::Instance->Register(*this); }

void GameplayRegisteredObject::OnDestroyed() {
  if (_isQuitting) return;
  if (auto manager = GameplayRegisteredObjectManager::Instance.GetStored()) manager->Unregister(*this);
}

DESCRIBE(GameplayRegisteredObject, FIELDS(ShouldBeDestroyedOnStop))

std::vector<engine::Ref<GameplayRegisteredObject>>& GameplayRegisteredObjectManager::ListOf(
    const GameplayRegisteredObject& go) {
  return go.ShouldBeDestroyedOnStop ? _toDestroyOnStop : _toDestroyOnUnsetup;
}

void GameplayRegisteredObjectManager::Register(GameplayRegisteredObject& go) {
  Unregister(go);
  ListOf(go).push_back(&go);
}

void GameplayRegisteredObjectManager::Unregister(GameplayRegisteredObject& go) { std::erase(ListOf(go), &go); }

void GameplayRegisteredObjectManager::Stop() { ListUtilityZid::DestroyObjects(_toDestroyOnStop); }

void GameplayRegisteredObjectManager::Unsetup(bool isQuittingGameplay) {
  ListUtilityZid::DestroyObjects(_toDestroyOnStop);
  ListUtilityZid::DestroyObjects(_toDestroyOnUnsetup);
}

DESCRIBE(GameplayRegisteredObjectManager)

// ------------------------------------------------------------------------------------------------------- the interface

engine::Ref<UIBlockManager> UIBlockManager::FindInstance() {
  engine::Ref<UIBlockManager> found = engine::FindInScenes<UIBlockManager>();
  if (!found)
    if (const auto original = engine::FindTemplate("UIBlockManager"))
      found = engine::Copy(original)->Find<UIBlockManager>();
  if (found) engine::KeepAcrossScenes(&found->GetObject());
  return found;
}

void UIBlockManager::SetActive(bool value) {
  if (value == _isActive) return;
  _isActive = value;
  BlockCanvas->SetEnabled(value);
  OnActiveChanged.Invoke(value);
}

DESCRIBE(UIBlockManager, FIELDS(BlockCanvas), OPERATIONS(SetActive))

void DropdownSetup::OnFirstFrame() {
  if (SetupInStart) Setup();
}

void DropdownSetup::Setup() {
  Dropdown->ClearOptions();
  for (const DropdownData& data : DropdownDataList) Dropdown->AddOption(data.Text, data.Sprite);
}

DESCRIBE(DropdownData, FIELDS(Text, Sprite))
DESCRIBE(DropdownSetup, FIELDS(Dropdown, DropdownDataList, SetupInStart), OPERATIONS(Setup))
