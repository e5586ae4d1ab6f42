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

/// An item of the shop: a daily deal or a permanent chest.
class ShopItem : public Component {
 public:
  /// Links the items. While one of them is being bought, no chest can be bought from the popup of another.
  static void LinkPurchases(const std::vector<Ref<ShopItem>>& items);

  void SetDailyDeal(const CommonReward& deal);
  void SetQuoriChest(const QuoriChest& offer);
  /// Locks the item if the player's tier is below the limit.
  void SetLocked(int newTierLimit, int playerTier);
  void SetRenewing(bool renewing);
  bool Pending() const;
  bool IsDailyDeal(int dealId) const { return reward && id == dealId; }
  void OnClick();

 private:
  // Appearance
  void ShowGoods(RewardType type);
  void SetItemAsCurrency(const CommonReward& deal);
  void SetItemAsViza(VizaType type, int amount);
  void SetItemAsChest(std::string_view name, Rarity rarity);
  void SetPrice(PriceType type, int amount);
  void SetCollected(bool collected);

  // Purchases
  bool CheckPrice() const;  // whether the player can pay; if not, shows a message
  void OnDailyDealClicked();
  void ClaimFreeCurrency();
  void OpenDealPopup();
  void BuyDeal(ShopDealPopup& popup);
  void OpenChestInfoOrBuy();
  void BuyDailyDealChest();
  const QuoriChest* FindCurrentOffer() const;  // the chest's current offer; null if the shop no longer has it
  void OpenQuoriChestInfo();
  void BuyQuoriChest(const QuoriChest& shownOffer);
  bool IsStillOffered(const QuoriChest& shownOffer) const;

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

  std::function<bool()> IsOthersPending;  // whether an item of the section is being bought
  std::optional<CommonReward> reward;     // the daily deal; empty if the item isn't one
  int id = -1;                            // id of the deal, or index of the chest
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
