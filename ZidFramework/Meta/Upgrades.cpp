/*
 * Sells upgrades level by level and shows them on cards. The controller holds each upgrade's level
 * in RuntimeDataList, filled from stored settings, while prices and factors stay in the data
 * assets. A card's Purchase runs through its callback to the view and on to the controller, which
 * takes the currency, stores the level and fires OnUpgradePurchased; the view then sets its cards
 * up again. Changes of currency arrive through OnRefresh instead. Two prices are special
 * throughout: 0 is free, and -1 means that no level is left.
 */
#include "ZidFramework/Meta/Upgrades.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

namespace {

int CurrentCurrency() { return CurrencyController::Instance->GetCurrentCurrency(); }

}  // namespace

DESCRIBE(UpgradeDataSOFloat, FIELDS(DataList))

int UpgradeDataSOFloat::GetPriceForLevelIndex(int levelIndex) {
  // With three entries, index 2 gives the last price and 3 gives -1. An empty list has -1 as its
  // highest index, so even index 0 gives -1.
  if (levelIndex < 0) return 0;
  return levelIndex > GetMaxLevelIndex() ? -1 : DataList[levelIndex].Price;
}

DESCRIBE(UpgradeDataManager, FIELDS(UpgradeDataList))

Ref<UpgradeDataSO> UpgradeDataManager::GetUpgradeDataByID(const std::string& id) const {
  return FindByID(UpgradeDataList, id);
}

DESCRIBE(UpgradeDataSO, FIELDS(ID, DisplayTitle, SpriteIcon))
DESCRIBE(UpgradeDataFloat, FIELDS(Price, Factor))

// ------------------------------------------------------------------------------------------------------ the controller

DESCRIBE(UpgradeController, FIELDS(Data), OPERATIONS(Purchase, ClearSave))

void UpgradeController::LoadOnce() {
  // OnCreated and GetRuntimeDataByID both come here; without this check the second call would
  // append each upgrade again.
  if (!RuntimeDataList.empty()) return;
  for (const Ref<UpgradeDataSO>& upgrade : Data->UpgradeDataList) {
    const int stored = StoredSettings::GetInt(PPKEY_PREFIX + upgrade->ID);
    // A stored 7 becomes 4 if the upgrade now has five levels. The inner max is for an upgrade
    // without levels: its highest index is -1, and std::clamp must not get an upper bound below
    // the lower one.
    RuntimeDataList.push_back({upgrade->ID, std::clamp(stored, 0, std::max(upgrade->GetMaxLevelIndex(), 0))});
  }
}

void UpgradeController::OnFirstFrame() {
  CurrencyController::Instance->OnCurrencyChanged.AddListener({this, &Self::OnCurrencyChanged});
  OnRefresh.Invoke();
}

UpgradeRuntimeData* UpgradeController::GetRuntimeDataByID(const std::string& id) {
  LoadOnce();  // whoever asks may come before this is created
  // The pointer leads into RuntimeDataList, so don't keep it across anything that adds to or
  // clears that list.
  return FindByID(RuntimeDataList, id);
}

float UpgradeController::GetCurrentFactorForID(const std::string& id) {
  const Ref<UpgradeDataSOFloat> upgrade = Cast<UpgradeDataSOFloat>(Data->GetUpgradeDataByID(id));
  if (!upgrade) return 0;
  // Relies on LoadOnce having made an entry for each upgrade in Data, where this ID has just been
  // found.
  const int level = GetRuntimeDataByID(id)->CurrentIndex;
  return HasEntry(upgrade->DataList, level, *upgrade) ? upgrade->DataList[level].Factor : 0;
}

int UpgradeController::GetNextPrice(const UpgradeRuntimeData& upgrade) const {
  // A player at level 0 is quoted the price of entry 1, so the first entry's own price is not
  // asked for here.
  return Data->GetUpgradeDataByID(upgrade.ID)->GetPriceForLevelIndex(upgrade.CurrentIndex + 1);
}

void UpgradeController::Purchase(const std::string& id) {
  UpgradeRuntimeData* upgrade = GetRuntimeDataByID(id);
  const Ref<UpgradeDataSO> data = Data->GetUpgradeDataByID(id);
  // The level has to be checked before the price: at the last level the price is -1, which would
  // pass the currency check below, and AddCurrency would then be called with +1.
  if (!upgrade || !data || upgrade->CurrentIndex >= data->GetMaxLevelIndex()) return;
  const int price = GetNextPrice(*upgrade);
  if (CurrentCurrency() < price) return;
  // If this tells listeners of the currency at once, they still see the old level;
  // OnUpgradePurchased below brings them the new one. Buying the last level reports -1 as the next
  // price.
  CurrencyController::Instance->AddCurrency(-price);
  ++upgrade->CurrentIndex;
  Store(PPKEY_PREFIX + id, upgrade->CurrentIndex);
  OnUpgradePurchased.Invoke(id, upgrade->CurrentIndex, GetNextPrice(*upgrade));
}

void UpgradeController::ClearSave() {
  for (const Ref<UpgradeDataSO>& upgrade : Data->UpgradeDataList) Store(PPKEY_PREFIX + upgrade->ID, 0);
}

// -------------------------------------------------------------------------------------------------------------- a card

DESCRIBE(UpgradeItemView,
         FIELDS(PurchaseButton, IconImage, DisplayTitleText, NextIndexPriceText, CurrentUpgradeIndexText,
                PriceCoinObject, UpgradeRoot, FreePriceText, MaxLevelText, LevelPrefixText, ID),
         OPERATIONS(Purchase))

void UpgradeItemView::Setup(const std::string& id, const std::string& displayTitle, const Ref<Sprite>& icon,
                            int currentIndex, int nextIndexPrice, const Callback<std::string>& purchaseCallback,
                            int currentCurrency) {
  ID = id;
  _purchaseCallback = purchaseCallback;
  DisplayTitleText->Text = Translated(displayTitle);
  IconImage->Sprite = icon;
  UpdateData(currentIndex, nextIndexPrice, currentCurrency);
}

void UpgradeItemView::UpdateData(int currentIndex, int nextIndexPrice, int currentCurrency) {
  // Both special prices are sorted out first, because -1 would otherwise be printed as a number
  // and count as affordable.
  const bool isAtTop = nextIndexPrice == -1;
  const bool isFree = nextIndexPrice == 0;
  NextIndexPriceText->Text = isAtTop ? "" : isFree ? Translated(FreePriceText) : ToText(nextIndexPrice);
  const std::string prefix = Translated(LevelPrefixText), number = ToText(currentIndex + 1);
  // Levels count from 0 but are shown from 1: index 2 gives "Level 3" with the prefix "Level ",
  // and "Lv. 3!" with "Lv. {0}!".
  const std::string level = prefix.find("{0}") == prefix.npos ? prefix + number : Format(prefix, {number});
  CurrentUpgradeIndexText->Text = isAtTop ? Translated(MaxLevelText) : level;
  PurchaseButton->Interactable = isFree || (!isAtTop && currentCurrency >= nextIndexPrice);
  PriceCoinObject->SetActive(!isAtTop && !isFree);
}

// ----------------------------------------------------------------------------------------------------------- all cards

DESCRIBE(UpgradeView, FIELDS(Controller, Canvas, AlwaysShowUpgradeText, ItemViewList),
         OPERATIONS(ClearSave, EnableUpgradeRoots, DisableUpgradeRoots, UpdateForCurrency))

void UpgradeView::OnFirstFrame() {
  GameplayManager& game = *GameplayManager::Instance;
  game.OnMenuEntered.AddListener({this, &Self::OnMenuEntered});
  game.OnMenuExited.AddListener({this, &Self::DisableUpgradeRoots});
  Controller->OnRefresh.AddListener({this, &Self::UpdateForCurrency});
  Controller->OnUpgradePurchased.AddListener({this, &Self::OnUpgradePurchased});
  FollowLanguage(this, &Self::SetupItems);
  SetupItems();
  // The menu may have been entered before this began to listen, and that event would not come
  // again.
  if (game.IsInMenu()) EnableUpgradeRoots();
}

template <class Act>
void UpgradeView::EachItem(Act act) {
  // Cards and upgrades are paired by position, up to the shorter list: with four cards and three
  // upgrades, the fourth card is left alone. The list is read directly, so the controller must
  // have loaded it by now.
  const std::vector<UpgradeRuntimeData>& upgrades = Controller->RuntimeDataList;
  for (std::size_t i = 0; i < std::min(ItemViewList.size(), upgrades.size()); ++i)
    act(*ItemViewList[i], upgrades[i], Controller->GetNextPrice(upgrades[i]));
}

void UpgradeView::SetupItems() {
  EachItem([this](UpgradeItemView& item, const UpgradeRuntimeData& upgrade, int nextPrice) {
    const Ref<UpgradeDataSO> data = Controller->Data->GetUpgradeDataByID(upgrade.ID);
    item.Setup(upgrade.ID, data->DisplayTitle, data->SpriteIcon, upgrade.CurrentIndex, nextPrice,
               {this, &Self::Purchase}, CurrentCurrency());
  });
}

void UpgradeView::EnableUpgradeRoots() {
  if (DidShowUpgradeText && !AlwaysShowUpgradeText) return;
  // This only switches hints on, so whoever wants outdated ones gone must call DisableUpgradeRoots
  // first.
  EachItem([](UpgradeItemView& item, const UpgradeRuntimeData&, int nextPrice) {
    if (nextPrice != -1 && CurrentCurrency() >= nextPrice) item.UpgradeRoot->SetActive(true);
  });
}

void UpgradeView::DisableUpgradeRoots() {
  for (const Ref<UpgradeItemView>& item : ItemViewList) item->UpgradeRoot->SetActive(false);
}

void UpgradeView::UpdateForCurrency() {
  if (!Canvas->IsEnabled()) return;
  EachItem([](UpgradeItemView& item, const UpgradeRuntimeData& upgrade, int nextPrice) {
    item.UpdateData(upgrade.CurrentIndex, nextPrice, CurrentCurrency());
  });
}

void UpgradeView::Purchase(std::string id) {
  // All hints go off before the purchase and come back for what is still affordable. After a
  // successful one, DidShowUpgradeText is already set, so they stay off unless
  // AlwaysShowUpgradeText is on.
  DisableUpgradeRoots();
  Controller->Purchase(id);
  EnableUpgradeRoots();
}

void UpgradeView::OnUpgradePurchased(std::string id, int levelIndex, int nextPrice) {
  if (!DidShowUpgradeText) DidShowUpgradeText = true;
  // All cards are set up again, not just the one bought, since the spent currency may put others
  // out of reach.
  SetupItems();
}
