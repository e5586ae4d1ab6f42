/*
 * Spreads the hot deals over a grid of reusable items and passes the timer's ticks on to them.
 * Each item decides by itself whether its offer has expired.
 */
#include "popups/shop/hot_deal_popup.h"

#include "core/app_service.h"
#include "core/platform/customer_support_manager.h"
#include "player/player_data.h"
#include "popups/shop/hot_deal_upgrade_package_item.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(HotDealPopup);

void HotDealPopup::SetPopup(const PlayerData_HotDeal& hotDeal) {
  constexpr std::size_t kColumns = 3;
  const auto& packages = hotDeal.upgradePackages;
  // Rounds up to full rows: 4 packages give (4 + 2) / 3 * 3 = 6 places, and none give 0.
  const std::size_t shown = (packages.size() + kColumns - 1) / kColumns * kColumns;
  while (items.size() < shown)
    items.emplace_back(Instantiate(itemTemplate.name, list.Get()).Get<HotDealUpgradePackageItem>());
  for (std::size_t i = 0; i < items.size(); ++i) {
    items[i]->Object().SetActive(i < shown);
    // Places without a package get nullopt. This includes the hidden items, so they don't keep an
    // old offer.
    items[i]->SetItem(i < packages.size() ? std::optional(packages[i]) : std::nullopt);
  }
}

void HotDealPopup::OnFrame() {
  if (!m_updateTimer.TryTick()) return;
  for (const auto& item : items) item->UpdateTimeLeft();
}

void HotDealPopup::OnClickedInfoButton() { AppService::CustomerSupport().OpenHotDeal(); }

void HotDealPopup::Preview() {
  const int end = TimeHelper::NowTimestamp() + 6'130;
  PlayerData::instance().normalTowers = {{{VizaType::Laser, 7}, 330}, {{VizaType::Soul, 9}, 2'000}};
  // Four offers give two rows with different states: an owned tower for sale, a purchased offer, a
  // tower missing from the cards above, and an offer that expired long ago and so appears empty.
  SetPopup(
      {.upgradePackages = {
           {.productId = "dm.limited.pack1200", .towerType = VizaType::Laser, .amount = 12, .expiredAt = end},
           {.productId = "dm.limited.pack1200",
            .towerType = VizaType::Soul,
            .amount = 60,
            .expiredAt = end,
            .purchased = true},
           {.productId = "dm.limited.pack5900",
            .towerType = VizaType::Summoner,
            .amount = 3,
            .expiredAt = end},
           {.productId = "dm.limited.pack100000",
            .towerType = VizaType::SolarWind,
            .amount = 5,
            .expiredAt = 1}}});
}

}  // namespace Viza
