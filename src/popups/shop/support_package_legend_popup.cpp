/*
 * Presents one tower with its store price and a second price scaled by kValueFactor, and closes by
 * itself after 20 minutes. SetData starts this countdown, which OnFrame checks, and keeps the
 * tower for the info button.
 */
#include "popups/shop/support_package_legend_popup.h"

#include "core/prices/currency_code_mapper.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "popups/rewards/reward_info.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/shop.h"
#include "widgets/goods/shop_element_tower.h"

namespace Viza {

REGISTER_COMPONENT(SupportPackageLegendPopup);

// Used for both the factor label and the second price, so that the two can't disagree after a
// change.
static constexpr int kValueFactor = 6;  // the package's value as a multiple of its price

void SupportPackageLegendPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

void SupportPackageLegendPopup::SetData(VizaType towerType, const std::string& productId) {
  constexpr int kSecondsOpen = 1'200;
  m_tower = towerType;
  m_closesAt = TimeHelper::NowTimestamp() + kSecondsOpen;
  towerImage->SetTower(towerType, 1, 0, true);
  valueFactorLabel->text = Format("x{0}", kValueFactor);
  descLabel->text = Format(Texts::supportPackageLegend1_Popup_desc(), Texts::GetVizaInfo(towerType).fullName);
  priceLabel->text = CurrencyCodeMapper::GetStorePrice(productId);
  discountPriceLabel->text = CurrencyCodeMapper::GetStorePrice(productId, kValueFactor);
  PlaySound("SupportLegend");
}

void SupportPackageLegendPopup::OnFrame() {
  // Before SetData has run, m_closesAt is 0 and this closes the popup on its first frame. SetData
  // therefore has to be called before then.
  if (m_closesAt < TimeHelper::NowTimestamp()) Close();
}

void SupportPackageLegendPopup::OnInfoButtonClicked() {
  ShowRewardInfo(Object(), MailReward{.type = RewardType::Tower, .towerType = m_tower});
}

void SupportPackageLegendPopup::Preview() { SetData(VizaType::SolarWind, "dm.limited.legend5900"); }

}  // namespace Viza
