#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Scene/Callback.h"
#include "Engine/Scene/Component.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/StoredValues.h"

namespace engine {
class Button;
class Canvas;
class Image;
class Label;
class Sprite;
}  // namespace engine

// Something that the player improves level by level, counted from 0.
class UpgradeDataSO : public engine::DataAsset {
 public:
  std::string ID;
  std::string DisplayTitle;
  engine::Ref<engine::Sprite> SpriteIcon;

  virtual int GetPriceForLevelIndex(int levelIndex) = 0;  // of reaching it; -1 past the last one
  virtual int GetMaxLevelIndex() = 0;
  ASSET(UpgradeDataSO, engine::DataAsset)
};

struct UpgradeDataFloat {
  int Price = 0;
  float Factor = 0;  // for the game to use
  RECORD(UpgradeDataFloat)
};

class UpgradeDataSOFloat : public UpgradeDataSO {
 public:
  std::vector<UpgradeDataFloat> DataList;  // the first one is what the player starts with

  int GetPriceForLevelIndex(int levelIndex) override;
  int GetMaxLevelIndex() override { return static_cast<int>(DataList.size()) - 1; }
  ASSET(UpgradeDataSOFloat, UpgradeDataSO)
};

class UpgradeDataManager : public engine::DataAsset {
 public:
  std::vector<engine::Ref<UpgradeDataSO>> UpgradeDataList;

  engine::Ref<UpgradeDataSO> GetUpgradeDataByID(const std::string& id) const;  // none if there is none
  ASSET(UpgradeDataManager, engine::DataAsset)
};

struct UpgradeRuntimeData {
  std::string ID;
  int CurrentIndex = 0;  // the level that the player has reached
};

// Knows how far each upgrade is, and sells the next level for currency.
class UpgradeController : public engine::Component {
 public:
  static constexpr const char* PPKEY_PREFIX = "Upgrade_";  // and the upgrade's ID

  engine::Ref<UpgradeDataManager> Data;
  std::vector<UpgradeRuntimeData> RuntimeDataList;      // in the order of the data
  SafeEvent<> OnRefresh;                                // what the player can afford may have changed
  SafeEvent<std::string, int, int> OnUpgradePurchased;  // ID, new level, price of the next one or -1

  UpgradeRuntimeData* GetRuntimeDataByID(const std::string& id);  // none if there is none
  float GetCurrentFactorForID(const std::string& id);
  int GetNextPrice(const UpgradeRuntimeData& upgrade) const;  // -1 at the last level
  void Purchase(const std::string& id);
  void ClearSave();  // counts from the next start of the game on

  void OnCreated() override { LoadOnce(); }
  void OnFirstFrame() override;

 private:
  void LoadOnce();
  void OnCurrencyChanged(int currency) { OnRefresh.Invoke(); }
  COMPONENT(UpgradeController, engine::Component)
};

// An upgrade's card.
class UpgradeItemView : public engine::Component {
 public:
  engine::Ref<engine::Button> PurchaseButton;
  engine::Ref<engine::Image> IconImage;
  engine::Ref<engine::Label> DisplayTitleText;
  engine::Ref<engine::Label> NextIndexPriceText;
  engine::Ref<engine::Label> CurrentUpgradeIndexText;
  engine::Ref<engine::SceneObject> PriceCoinObject;
  engine::Ref<engine::SceneObject> UpgradeRoot;  // the hint that it can be afforded
  std::string FreePriceText = "FREE";
  std::string MaxLevelText = "MAX";
  std::string LevelPrefixText = "Level ";  // the number follows, or stands for {0}
  std::string ID;

  void Setup(const std::string& id, const std::string& displayTitle, const engine::Ref<engine::Sprite>& icon,
             int currentIndex, int nextIndexPrice, const engine::Callback<std::string>& purchaseCallback,
             int currentCurrency);
  void UpdateData(int currentIndex, int nextIndexPrice, int currentCurrency);
  void Purchase() { _purchaseCallback(ID); }

 private:
  engine::Callback<std::string> _purchaseCallback;
  COMPONENT(UpgradeItemView, engine::Component)
};

// All cards, in the menu. Hints show what can be afforded, until the player has bought something for the first time.
class UpgradeView : public engine::Component {
 public:
  static constexpr const char* PPKEY_DID_SHOW_UPGRADES = "PPKey_DidShowUpgradeText";

  engine::Ref<UpgradeController> Controller;
  engine::Ref<engine::Canvas> Canvas;
  bool AlwaysShowUpgradeText = false;
  std::vector<engine::Ref<UpgradeItemView>> ItemViewList;  // in the order of the controller's data
  StoredValue<bool> DidShowUpgradeText{PPKEY_DID_SHOW_UPGRADES};

  void Load() { DidShowUpgradeText.Load(); }
  void Save() { DidShowUpgradeText.Save(); }
  void ClearSave() { DidShowUpgradeText = false; }
  void EnableUpgradeRoots();
  void DisableUpgradeRoots();
  void UpdateForCurrency();

  void OnFirstFrame() override;

 private:
  template <class Act>
  void EachItem(Act act);
  void SetupItems();
  void OnMenuEntered(bool didSetupGameplay) { EnableUpgradeRoots(); }
  void Purchase(std::string id);
  void OnUpgradePurchased(std::string id, int levelIndex, int nextPrice);
  COMPONENT(UpgradeView, engine::Component)
};
