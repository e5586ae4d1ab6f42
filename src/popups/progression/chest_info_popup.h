#pragma once
#include <functional>
#include <string>

#include "core/popups/popup.h"
#include "engine/draw/sprite.h"
#include "rules/rewards/chest.h"

namespace Viza {

struct ChestReward;

/// Shows what a chest can hold before it is bought, claimed or only looked at. It buys nothing itself: its
/// openers say what its buttons do. Any of their callbacks may be absent.
class ChestInfoPopup : public Popup {
 public:
  using Action = std::function<void()>;

  /// A reward of the shop's lists. From 1 ruby on it has a price.
  void SetPopupAsShopChestReward(const ChestReward& reward, int rubyCost, bool available, Action onEarn,
                                 Action onClose);
  /// An offer of the shop. Of the chest for tickets the player chooses how many.
  void SetPopupAsQuoriChest(const QuoriChest& offer, std::function<void(int count)> onBuy, Action onClose);
  /// One that the player has won, or could win.
  void SetPopupAsEarned(const std::string& name, const Chest& chest, bool available, Action onEarn,
                        Action onClose);
  void SetPopupAsDailyDeal(const std::string& name, const Chest& chest, PriceType priceType, int priceAmount,
                           bool available, Action onBuy, Action onClose);
  /// A chest with a picture of its own.
  void SetPopupAsRankReward(const std::string& name, const Chest& chest, const Sprite& picture,
                            Action onClose);

 private:
  COMPONENT(ChestInfoPopup, Popup)
};

}  // namespace Viza
