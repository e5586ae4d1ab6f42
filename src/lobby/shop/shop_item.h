#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "records/deals.h"

namespace Viza {

class PendingCover;
class RarityBack;
class ShopDealPopup;
class VizaGauge;

/// One thing that the shop sells for the game's own money: a deal of the day, or a chest.
class ShopItem : public Component {
 public:
  /// Chests of one stall are bought one at a time.
  static void WaitForEachOther(const std::vector<Ref<ShopItem>>& items);

  void SetDailyDeal(const CommonReward& deal);
  void SetQuoriChest(const QuoriChest& offer);
  /// Until the player reaches the tier it is shown, and not sold.
  void SetLocked(int newTierLimit, int playerTier);
  void SetRenewing(bool renewing);
  bool Pending() const;
  bool IsDailyDeal(int dealId) const { return reward && id == dealId; }
  void OnClick();

 private:
  // What it looks like
  void ShowGoods(RewardType type);
  void SetItemAsCurrency(const CommonReward& deal);
  void SetItemAsViza(VizaType type, int amount);
  void SetItemAsChest(std::string_view name, Rarity rarity);
  void SetPrice(PriceType type, int amount);
  void SetCollected(bool collected);

  // What it sells
  bool CheckPrice() const;
  void OnDailyDealClicked();
  void TakeFreeCurrency();
  void OpenDealPopup();
  void BuyDeal(ShopDealPopup& popup);
  void OpenChestInfo();
  void BuyDailyDealChest();
  const QuoriChest* Offer() const;  // null for what is no chest of the shop
  void OpenQuoriChestInfo();
  void BuyQuoriChest(const QuoriChest& asked);
  bool CheckStillOffered(int dealsUpdatedAt) const;
  bool CheckStillOffered(const QuoriChest& asked) const;

  Ref<PendingCover> pendingCover, renewingCover;
  Ref<Label> title, rarityTitle;
  Ref<RarityBack> rarityBack;
  Ref<SceneObject> mainCurrency, mainViza, mainChest;
  Ref<Image> mainCurrencyImage, mainVizaImage, mainChestImage;
  Ref<Label> mainCurrencyAmount, mainVizaAmount;
  Ref<VizaGauge> mainVizaGauge;
  Ref<SceneObject> mainVizaNewObject;
  Ref<SceneObject> priceBase, priceCoin, priceDiamond, priceFree;
  Ref<Label> priceCoinAmount, priceDiamondAmount;
  Ref<SceneObject> collectedBase, lockedObject;
  Ref<Label> lockedText, lockedTrophyText;

  std::function<bool()> IsOthersPending;  // whether something of the same stall is being bought
  std::optional<CommonReward> reward;     // of a deal of the day
  int id = -1;                            // its place among the offers
  int tierLimit = 0;
  bool isCollected = false, isLocked = false;
  VizaType vizaType{};
  int vizaCount = 0;
  PriceType priceType{};
  int priceAmount = 0;
  COMPONENT(ShopItem, Component, pendingCover, renewingCover, title, rarityTitle, rarityBack, mainCurrency,
            mainViza, mainChest, mainCurrencyImage, mainVizaImage, mainChestImage, mainCurrencyAmount,
            mainVizaAmount, mainVizaGauge, mainVizaNewObject, priceBase, priceCoin, priceDiamond, priceFree,
            priceCoinAmount, priceDiamondAmount, collectedBase, lockedObject, lockedText, lockedTrophyText,
            OnClick)
};

}  // namespace Viza
