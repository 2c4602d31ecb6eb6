/*
 * Sells skins and keeps track of the one that is worn. The shop builds a card for each skin; a
 * click on a card comes back to the shop with its index, which either selects an owned skin or
 * pays for it first. Cards hold no state about ownership or selection and ask the shop whenever
 * they redraw. Purchases live as flags in the skin list's asset and are filled from the stored
 * settings on first use, so code here reaches the skins through GetSkins, except where the stored
 * data is reset.
 */
#include "ZidFramework/Meta/SkinShop.h"

#include <algorithm>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/Skins.h"

using namespace engine;

DESCRIBE(SkinPurchaseDataManagerSO, FIELDS(SkinDataList))

SkinData* SkinPurchaseDataManagerSO::GetSkinDataForID(const std::string& id) { return FindByID(SkinDataList, id); }

DESCRIBE(SkinData, FIELDS(ID, IsPrepurchased, IsPurchased, Price, PreviewSprite))

// -------------------------------------------------------------------------------------------------------------- a card

DESCRIBE(SkinButtonUI,
         FIELDS(MyIndex, SelectedRoot, PurchasedRoot, UnpurchasedRoot, PreviewImage, PriceText,
                PriceTextPurchaseableColor, PriceTextNonPurchaseableColor, PurchaseButton),
         OPERATIONS(Click))

void SkinButtonUI::Setup(int index, const SkinData& data) {
  MyIndex = index;
  PreviewImage->Sprite = data.PreviewSprite;
  PriceText->SetNumber(data.Price);
  // SelectedIndex starts at -1, so no card shows as selected until LoadData has picked one.
  UpdateDisplay();
}

void SkinButtonUI::UpdateDisplay() {
  const SkinRuntimePurchaseManager& shop = *SkinRuntimePurchaseManager::Instance;
  // Being selected comes before being owned, so exactly one of the three objects is active.
  const bool isSelected = MyIndex == shop.SelectedIndex;
  const bool isOwned = shop.IsSkinDataAtIndexOwned(MyIndex);
  SelectedRoot->SetActive(isSelected);
  PurchasedRoot->SetActive(isOwned && !isSelected);
  UnpurchasedRoot->SetActive(!isOwned && !isSelected);
}

void SkinButtonUI::RefreshPurchaseable(int currentCoins) {
  const SkinRuntimePurchaseManager& shop = *SkinRuntimePurchaseManager::Instance;
  // Coins equal to the price are enough, the same rule as in ExternalAttemptToPurchaseAtIndex. The
  // two must agree, or the colour would promise something else than a click does.
  if (!shop.IsSkinDataAtIndexOwned(MyIndex))
    PriceText->Color = currentCoins < shop.GetPriceOfSkinDataAtIndex(MyIndex) ? PriceTextNonPurchaseableColor
                                                                              : PriceTextPurchaseableColor;
  UpdateDisplay();
}

void SkinButtonUI::Click() { SkinRuntimePurchaseManager::Instance->ExternalAttemptToPurchaseAtIndex(MyIndex); }

// ------------------------------------------------------------------------------------------------------------ the shop

DESCRIBE(SkinRuntimePurchaseManager,
         FIELDS(SkinPurchaseDataManager, ShowOnlyOwnedSkins, UseComingSoonTemplate, SkinCanvas, RootScrollTransform,
                VerticalGroupTemplate, VerticalItemCount, SkinButtonUITemplate, SkinButtonUIDummyComingSoonTemplate,
                SFXClick, SFXPurchaseSuccess, SFXPurchaseFail),
         OPERATIONS(ShowUI, HideUI, ExternalAttemptToPurchaseAtIndex, ExternalPurchaseOverrideID, ResetSaveData))

void SkinRuntimePurchaseManager::OnFirstFrame() {
  HideUI();
  // The cards have to exist before LoadData, which redraws the one it selects.
  BuildButtons();
  LoadData();
  CurrencyController& currency = *CurrencyController::Instance;
  currency.OnCurrencyChanged.AddListener({this, &Self::OnCurrencyChanged});
  OnCurrencyChanged(currency.GetCurrentCurrency());
}

void SkinRuntimePurchaseManager::BuildButtons() {
  const int skins = CountSkins();
  // The flag adds one round for the extra card. With 5 skins and 2 cards to a column, i runs from
  // 0 to 5, columns begin at 0, 2 and 4, and the extra card at 5 shares the third with the last
  // skin.
  for (int i = 0; i < skins + UseComingSoonTemplate; ++i) {
    if (i % std::max(VerticalItemCount, 1) == 0)
      SkinButtonParentTransformList.push_back(&Copy(VerticalGroupTemplate, RootScrollTransform)->GetTransform());
    const Ref<Transform>& group = SkinButtonParentTransformList.back();
    if (i == skins) {
      // It isn't put in SkinButtonUIList, so refreshing, selecting and arranging pass it by.
      Copy(SkinButtonUIDummyComingSoonTemplate, group);
    } else {
      SkinButtonUIList.push_back(Copy(SkinButtonUITemplate, group));
      SkinButtonUIList.back()->Setup(i, SkinAt(i));
    }
  }
}

void SkinRuntimePurchaseManager::ShowUI() {
  // Forced, because the canvas is still off here and changes of the currency were skipped while it
  // was hidden.
  RefreshCurrencyDisplay(CurrencyController::Instance->GetCurrentCurrency(), true);
  SkinCanvas->SetEnabled(true);
}

void SkinRuntimePurchaseManager::HideUI() { SkinCanvas->SetEnabled(false); }

void SkinRuntimePurchaseManager::RefreshCurrencyDisplay(int currency, bool force) {
  if (!SkinCanvas->IsEnabled() && !force) return;
  for (const Ref<SkinButtonUI>& button : SkinButtonUIList) button->RefreshPurchaseable(currency);
  if (ShowOnlyOwnedSkins) ArrangeOwned();
}

// Those that are seen move together, into the first columns.
void SkinRuntimePurchaseManager::ArrangeOwned() {
  // At least 1, as it is a divisor below; BuildButtons has the same limit, so the columns it made
  // are enough.
  const int perGroup = std::max(VerticalItemCount, 1);
  int owned = 0;
  for (const Ref<SkinButtonUI>& button : SkinButtonUIList) {
    const bool isOwned = IsSkinDataAtIndexOwned(button->MyIndex);
    button->GetObject().SetActive(isOwned);
    if (!isOwned) continue;
    // With 2 cards to a column, the third owned card finds owned at 2 and goes into column 1, the
    // second one.
    const Ref<Transform>& group = SkinButtonParentTransformList[owned++ / perGroup];
    // An earlier pass may have hidden this column when fewer skins were owned.
    group->GetObject().SetActive(true);
    button->GetTransform().SetParent(group, false);
  }
  for (std::size_t i = owned / perGroup + 1; i < SkinButtonParentTransformList.size(); ++i)
    SkinButtonParentTransformList[i]->GetObject().SetActive(false);
}

bool SkinRuntimePurchaseManager::HasAvailableRewards() const {
  const std::vector<SkinData>& skins = GetSkins();
  // An empty list gives false, since all_of holds for no skins.
  return !std::all_of(skins.begin(), skins.end(), [](const SkinData& skin) { return skin.IsOwned(); });
}

void SkinRuntimePurchaseManager::ExternalAttemptToPurchaseAtIndex(int index) {
  // A wrong index has to end here, as SkinAt throws for it.
  if (!HasEntry(GetSkins(), index, *this)) return;
  SkinData& skin = SkinAt(index);
  if (skin.IsOwned()) return ExternalSetSelectedIndex(index, true);
  CurrencyController& currency = *CurrencyController::Instance;
  if (currency.GetCurrentCurrency() < skin.Price) return SFXPurchaseFail.Play();
  currency.AddCurrency(-skin.Price);
  SFXPurchaseSuccess.Play();
  skin.IsPurchased = true;
  // Saves the purchase alone; the selection is stored by the next call. With 50 coins and a price
  // of 30, the player has 20 left by now.
  SaveData(false, true);
  ExternalSetSelectedIndex(index, false);
}

void SkinRuntimePurchaseManager::ExternalSetSelectedIndex(int index, bool shouldAddFXToSelection) {
  if (index == SelectedIndex) return SFXClick.Play();
  // Two cards at most need redrawing: the one that loses the selection and the one that gets it.
  // The -1 from the start matches no card.
  const int last = std::exchange(SelectedIndex, index);
  for (const Ref<SkinButtonUI>& button : SkinButtonUIList)
    if (button->MyIndex == last || button->MyIndex == index) button->UpdateDisplay();
  if (shouldAddFXToSelection) SFXClick.Play();
  SaveData(true, false);
  if (SkinRuntimeManager::Instance) SkinRuntimeManager::Instance->SetSkinID(SkinAt(index).ID);
  OnSelectedIndexChanged.Invoke(index);
}

// Costs nothing and selects nothing. GetSkins loads the earlier purchases first, so saving adds to
// them even before the first frame. The card shows it at its next refresh, such as in ShowUI.
void SkinRuntimePurchaseManager::ExternalPurchaseOverrideID(const std::string& id) {
  SkinData* skin = FindByID(GetSkins(), id);
  if (!skin) return;
  skin->IsPurchased = true;
  SaveData(false, true);
}

void SkinRuntimePurchaseManager::SaveData(bool saveSelected, bool savePurchased) {
  if (saveSelected) Store(PPKeySelectedIndex, SelectedIndex);
  if (!savePurchased) return;
  std::string purchased;
  // Places are stored, not IDs, so reordering the list would hand purchases to other skins. If 1
  // and 3 were bought, the text grows from "1" to "1_3". Skins that are merely prepurchased are
  // left out.
  for (int i = 0; i < CountSkins(); ++i)
    if (SkinAt(i).IsPurchased) purchased += Join(purchased.empty() ? "" : "_", i);
  Store(PPKeyPurchasedIndices, purchased);
}

std::vector<SkinData>& SkinRuntimePurchaseManager::GetSkins() const {
  std::vector<SkinData>& skins = SkinPurchaseDataManager->SkinDataList;
  // The flag is set on the first call, so later calls return the list without reading the settings
  // again.
  if (std::exchange(_arePurchasesLoaded, true)) return skins;
  // Whatever stands there without being the number of a skin means nothing.
  const std::vector<std::string> purchased = SplitText(StoredSettings::GetText(PPKeyPurchasedIndices), "_");
  for (std::size_t i = 0; i < skins.size(); ++i) {
    const bool isListed = std::find(purchased.begin(), purchased.end(), ToText(i)) != purchased.end();
    skins[i].IsPurchased = isListed || (skins[i].IsPurchased && !purchased.empty());
  }
  return skins;
}

void SkinRuntimePurchaseManager::LoadData() {
  // Makes CountSkins below read the stored purchases again.
  _arePurchasesLoaded = false;
  const int selected = StoredSettings::GetInt(PPKeySelectedIndex);
  // The list may have become shorter since the index was stored: 7 with 5 skins falls back to 0.
  if (CountSkins() > 0) ExternalSetSelectedIndex(selected >= 0 && selected < CountSkins() ? selected : 0, false);
}

void SkinRuntimePurchaseManager::ResetSaveData() {
  StoredSettings::Delete(PPKeySelectedIndex);
  StoredSettings::Delete(PPKeyPurchasedIndices);
  StoredSettings::Flush();
  if (!SkinPurchaseDataManager) return;
  // The flags are in the asset, so deleting the stored keys alone would leave the skins owned for
  // now.
  for (SkinData& skin : SkinPurchaseDataManager->SkinDataList) skin.IsPurchased = false;
}
