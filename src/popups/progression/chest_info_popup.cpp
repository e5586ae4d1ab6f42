#include "popups/progression/chest_info_popup.h"

namespace Viza {

REGISTER_COMPONENT(ChestInfoPopup);

void ChestInfoPopup::SetPopupAsShopChestReward(const ChestReward&, int, bool, Action, Action) {}
void ChestInfoPopup::SetPopupAsQuoriChest(const QuoriChest&, std::function<void(int)>, Action) {}
void ChestInfoPopup::SetPopupAsEarned(const std::string&, const Chest&, bool, Action, Action) {}
void ChestInfoPopup::SetPopupAsDailyDeal(const std::string&, const Chest&, PriceType, int, bool, Action,
                                         Action) {}
void ChestInfoPopup::SetPopupAsRankReward(const std::string&, const Chest&, const Sprite&, Action) {}

}  // namespace Viza
