/*
 * Shows the prices, chances and guarantees of the legendary chest and opens one or ten of them.
 * Questions about the offer go to a newly made GachaOffer, so the section itself keeps just the
 * list of featured towers and the time when it was bound. A change in the player's data updates
 * everything, a change in diamonds just the prices, and a new day just the chances and towers.
 */
#include "lobby/shop/shop_legend_gacha_deal.h"

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/platform/customer_support_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "lobby/shop/gacha_offer.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "popups/progression/viza_info_popup.h"
#include "popups/shop/shop_purchase.h"
#include "rules/color_helper.h"
#include "rules/time_helper.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "widgets/goods/pending_cover.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopLegendGachaDeal);

static GachaOffer GetLegendaryOffer() { return GachaOffer(GachaChestType::Legendary); }

void ShopLegendGachaDeal::Init() {
  PlayerData::instance().GachaChanged.Add(this, &ShopLegendGachaDeal::BindItem);
  playerDataChanged->Add(this, &ShopLegendGachaDeal::BindItem);
  // The colour of the prices depends on the balance, so they must be drawn again even though the
  // prices stay the same.
  PlayerDataManager::instance().OnDiamondsChanged.Add(
      this, [this](const PlayerDataChangeArgument&) { BindDiamondLabel(); });
  BindItem();
}

void ShopLegendGachaDeal::BindItem() {
  BindDiamondLabel();
  BindGachaInfo();
}

void ShopLegendGachaDeal::BindDiamondLabel() {
  constexpr Colour kUnaffordableColour{1, 0, 0, 1};
  // The pairs hold pointers to the label members, so one loop serves both. A player who can pay
  // for one chest but not for ten sees the first price in white and the second in red.
  for (const auto& [amount, label] :
       {std::pair{1, &legendaryDiamond1PriceLabel}, std::pair{10, &legendaryDiamond10PriceLabel}})
    (*label)->text =
        Format("<color={0}>{1}</color>",
               ColorHelper::ToHexCode(GetLegendaryOffer().CanAfford(amount) ? kWhite : kUnaffordableColour),
               Texts::GetCommonInt(GetLegendaryOffer().GetSafeCost(amount).amount, true));
}

void ShopLegendGachaDeal::BindGachaInfo() {
  m_boundAt = TimeHelper::NowTimestamp();
  chanceUpLabel->text = Texts::RemoveLineFeed(Texts::gacha_dailyChanceUp());
  legendaryProbabilityLabel->text = GetLegendaryOffer().GetContentsText();
  std::vector<std::string> guarantees = GetLegendaryOffer().GetGuaranteeTexts();
  // Makes the two indices below valid whatever the offer returns: a single text is followed by an
  // empty one, and texts after the second are dropped.
  guarantees.resize(2);
  legendaryGuarantees1Label->text = guarantees[0];
  legendaryGuarantees2Label->text = guarantees[1];
  chanceUpTowerTypes = GetLegendaryOffer().ChanceUpTowers();
  for (std::size_t i = 0; i < chanceUpRewards.size(); ++i) {
    // With two towers, the slots from index 2 on are hidden together with their parents.
    chanceUpRewards[i]->Object().Parent()->SetActive(i < chanceUpTowerTypes.size());
    if (i < chanceUpTowerTypes.size())
      chanceUpRewards[i]->sprite = UIPools::GetVizaInventorySprite(chanceUpTowerTypes[i]);
  }
}

/// Updates the towers with a higher chance, which change at midnight UTC.
void ShopLegendGachaDeal::OnFrame() {
  // The 0 keeps this from running before the first binding. BindGachaInfo sets the time to now,
  // which brings the difference back to 0, so the work is done once per change of day. Bound at
  // 23:59 UTC, it runs again a minute later.
  if (m_boundAt != 0 && TimeHelper::GetDayDiffThan(m_boundAt, TimeHelper::NowTimestamp()) > 0)
    BindGachaInfo();
}

void ShopLegendGachaDeal::OpenGacha(int amount) {
  // Ignores clicks while an earlier opening is still running, since Open is given the same cover
  // below.
  if (pendingCover->IsPending()) return;
  if (!GetLegendaryOffer().CanAfford(amount))
    return ShopPurchase::ShowPurchaseError(Texts::alertPopupFailedWithDiamond());
  GetLegendaryOffer().Open(amount, false, *pendingCover);
}

void ShopLegendGachaDeal::OnClickedInfoButton() { GetLegendaryOffer().ShowProbabilities(); }

void ShopLegendGachaDeal::OnHelpClicked() { AppService::CustomerSupport().OpenGacha(); }

void ShopLegendGachaDeal::OnTowerClicked(int index) {
  if (index < std::ssize(chanceUpTowerTypes))
    Spotlight::sceneCommand()->OpenPopup<VizaInfoPopup>(
        [tower = chanceUpTowerTypes[static_cast<std::size_t>(index)]](VizaInfoPopup& popup) {
          popup.SetPopup(tower, true);
        });
}

void ShopLegendGachaDeal::Preview() {
  LoadExampleContent();
  // Must be set before Init, which binds the labels from this data at its end.
  PlayerData::instance().gacha.legendary.guarantees = {0, 0, 0, 3};
  Init();
}

}  // namespace Viza
