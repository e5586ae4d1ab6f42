/*
 * Draws one offer, or an empty place if m_data has no value. SetItem fills in everything about the
 * offer, whereas the regular calls of UpdateTimeLeft only touch the countdown and the visibility
 * of the parts. An offer that runs out is dropped from m_data, so the item turns empty without
 * another SetItem.
 */
#include "popups/shop/hot_deal_upgrade_package_item.h"

#include "core/popups/alert_popup.h"
#include "core/prices/currency_code_mapper.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "rules/time_helper.h"
#include "rules/towers/rarity_rule.h"
#include "texts/enum_texts.h"
#include "texts/modes.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "texts/time_texts.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(HotDealUpgradePackageItem);

void HotDealUpgradePackageItem::SetItem(std::optional<HotDealUpgradePackage> data) {
  m_data = std::move(data);
  // Comes before the check below because it may drop an offer that has already expired.
  UpdateTimeLeft();
  if (!m_data) return;
  title->text = Texts::GetVizaInfo(m_data->towerType).name;
  towerImage->sprite = UIPools::GetVizaInventorySprite(m_data->towerType);
  towerAmount->text = "x" + Texts::GetCommonInt(m_data->amount, true);
  rarityBack->SetRarity(RarityRule::GetRarity(m_data->towerType));
  price->text = CurrencyCodeMapper::GetStorePrice(m_data->productId);
  ShowLevels();
}

/// Shows the tower level that the player can reach with their own cards and coins, and the level after it.
void HotDealUpgradePackageItem::ShowLevels() {
  const auto owned = PlayerData::instance().GetViza(m_data->towerType);
  towerGauge->Object().SetActive(owned.has_value());
  // Hidden before the early return, so that an item reused for a tower the player doesn't own
  // shows no levels of the previous one.
  levels->SetActive(false);
  towerNewObject->SetActive(!owned);
  if (!owned) return;
  const Rarity rarity = RarityRule::GetRarity(m_data->towerType);
  towerGauge->SetGauge(rarity, owned->ClassLevel, owned->Count);
  towerGauge->SetAnimationEnabled(false);
  // A class level of 3 with 2 possible upgrades gives 5; the labels then show the tower levels for
  // 5 and 6.
  const int classLevel =
      owned->ClassLevel +
      RarityRule::GetUpgradableLevel(rarity, owned->ClassLevel, owned->Count, PlayerData::instance().Coins());
  levels->SetActive(!RarityRule::IsMaxClassLevel(rarity, classLevel));  // hidden at the highest level
  towerClassLevel->text =
      Format(Texts::dungeonLevelShortFormat(), RarityRule::GetVizaLevel(rarity, classLevel));
  towerNextClassLevel->text = ToText(RarityRule::GetVizaLevel(rarity, classLevel + 1));
}

// A purchased offer is never dropped here, so it stays visible as purchased after its time has run
// out.
void HotDealUpgradePackageItem::UpdateTimeLeft() {
  if (m_data && !m_data->purchased && TimeHelper::LeftTicks(m_data->expiredAt) < std::chrono::seconds(1))
    m_data.reset();  // before the countdown would show 00:00:00
  const bool isForSale = m_data && !m_data->purchased;
  emptyObject->SetActive(!m_data);
  goods->SetActive(m_data.has_value());
  purchasedObject->SetActive(m_data && m_data->purchased);
  priceObject->SetActive(isForSale);
  uiShinies->SetActive(isForSale);
  // A purchased offer has no countdown to its real end; 0 is passed as a time long past.
  if (m_data) expiredAt->text = TimeHelper::GetRemainingText(isForSale ? m_data->expiredAt : 0);
}

/// Shows a message that the hot deal can't be bought here, because only app stores sell it.
void HotDealUpgradePackageItem::OnClick() {
  if (m_data && !m_data->purchased) AlertPopup::Open(Texts::shopHotDealTitle(), Texts::notForSale());
}

}  // namespace Viza
