#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Color.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Meta/AudioManager.h"

namespace engine {
class Button;
class Canvas;
class Image;
class Label;
class Sprite;
}  // namespace engine

// A skin on the shelf.
struct SkinData {
  std::string ID;  // of its SkinDataBaseSO
  bool IsPrepurchased = false;
  bool IsPurchased = false;  // bought or won; the shop remembers it
  int Price = 1;
  engine::Ref<engine::Sprite> PreviewSprite;

  bool IsOwned() const { return IsPrepurchased || IsPurchased; }
  RECORD(SkinData)
};

class SkinPurchaseDataManagerSO : public engine::DataAsset {
 public:
  std::vector<SkinData> SkinDataList;  // the shop counts skins by their places in it

  SkinData* GetSkinDataForID(const std::string& id);  // none if there is none
  ASSET(SkinPurchaseDataManagerSO, engine::DataAsset)
};

// A skin's card. It shows one of three objects.
class SkinButtonUI : public engine::Component {
 public:
  int MyIndex = 0;
  engine::Ref<engine::SceneObject> SelectedRoot;
  engine::Ref<engine::SceneObject> PurchasedRoot;
  engine::Ref<engine::SceneObject> UnpurchasedRoot;
  engine::Ref<engine::Image> PreviewImage;
  engine::Ref<engine::Label> PriceText;
  engine::Color PriceTextPurchaseableColor = engine::Color::White;
  engine::Color PriceTextNonPurchaseableColor{0.5f, 0.5f, 0.5f};
  engine::Ref<engine::Button> PurchaseButton;

  void Setup(int index, const SkinData& data);
  void UpdateDisplay();
  void RefreshPurchaseable(int currentCoins);
  void Click();  // selects it, or buys it first
  COMPONENT(SkinButtonUI, engine::Component)
};

// The shop: sells skins for currency and remembers which are owned and which one is worn.
class SkinRuntimePurchaseManager : public engine::Component {
 public:
  inline static Singleton<SkinRuntimePurchaseManager> Instance;
  static constexpr const char* PPKeySelectedIndex = "SkinSelectedIndex";
  static constexpr const char* PPKeyPurchasedIndices = "SkinPurchasedIndices";  // "0_3_4"

  engine::Ref<SkinPurchaseDataManagerSO> SkinPurchaseDataManager;
  bool ShowOnlyOwnedSkins = false;
  bool UseComingSoonTemplate = true;  // one more card, behind the last skin
  engine::Ref<engine::Canvas> SkinCanvas;
  engine::Ref<engine::Transform> RootScrollTransform;
  engine::Ref<engine::SceneObject> VerticalGroupTemplate;  // a column
  int VerticalItemCount = 2;                               // cards in a column
  engine::Ref<SkinButtonUI> SkinButtonUITemplate;
  engine::Ref<engine::SceneObject> SkinButtonUIDummyComingSoonTemplate;
  AudioSFXData SFXClick;
  AudioSFXData SFXPurchaseSuccess;
  AudioSFXData SFXPurchaseFail;

  int SelectedIndex = -1;
  SafeEvent<int> OnSelectedIndexChanged;
  std::vector<engine::Ref<SkinButtonUI>> SkinButtonUIList;  // one for each skin
  std::vector<engine::Ref<engine::Transform>> SkinButtonParentTransformList;

  void ShowUI();
  void HideUI();

  bool IsSkinDataAtIndexOwned(int index) const { return SkinAt(index).IsOwned(); }
  int GetPriceOfSkinDataAtIndex(int index) const { return SkinAt(index).Price; }
  bool HasAvailableRewards() const;  // skins that the player doesn't own yet

  void ExternalAttemptToPurchaseAtIndex(int index);  // and puts it on; an owned one costs nothing
  void ExternalSetSelectedIndex(int index, bool shouldAddFXToSelection);
  void ExternalPurchaseOverrideID(const std::string& id);  // a present

  void SaveData(bool saveSelected, bool savePurchased);
  void LoadData();
  void ResetSaveData();

  void OnFirstFrame() override;

 private:
  std::vector<SkinData>& GetSkins() const;  // that know what the player owns, also before the first frame
  SkinData& SkinAt(int index) const { return GetSkins().at(index); }
  int CountSkins() const { return static_cast<int>(GetSkins().size()); }
  void BuildButtons();
  void OnCurrencyChanged(int currency) { RefreshCurrencyDisplay(currency, false); }
  void RefreshCurrencyDisplay(int currency, bool force);
  void ArrangeOwned();

  mutable bool _arePurchasesLoaded = false;
  COMPONENT(SkinRuntimePurchaseManager, engine::Component)
};
