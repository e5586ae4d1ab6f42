/*
 * Shows one gacha chance as a row with the tower's frame, picture and name, its amount and its
 * percentage.
 */
#include "popups/shop/probability_popup_item.h"

#include <cmath>

#include "engine/format.h"
#include "rules/rewards/reward_type.h"
#include "texts/enum_texts.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(ProbabilityPopupItem);

void ProbabilityPopupItem::BindItem(const GachaRule::GachaChance& chance) {
  uIRewardFrame->SetupTower(RewardType::Tower, chance.tower);
  towerIcon->sprite = UIPools::GetVizaCardSprite(chance.tower);
  towerLabel->text = Texts::GetVizaInfo(chance.tower).fullName;
  amountLabel->text = Format("x{0:N0}", chance.amount);
  label->text = ToPercent(chance.probability);
  chanceUpObject->SetActive(chance.chanceUp);
}

std::string ProbabilityPopupItem::ToPercent(float chance) {
  // Rounds to thousandths of a percent. A chance of 0.0001234 becomes 12.34, is rounded to 12 and
  // gives 0.012 after the division.
  const double percent = std::nearbyint(chance * 100'000) / 1'000;
  return Format("{0:#0.###}%", percent);
}

}  // namespace Viza
