#include "popups/quests/attendance_reward_icon.h"

#include "engine/draw/canvas.h"
#include "engine/format.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "rules/title_data.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(AttendanceRewardIcon);

void AttendanceRewardIcon::BindIcon(int rewardId, bool isBottomCovered) {
  ShopRewardIcon::BindIcon(rewardId);
  const RewardItem* reward = TitleData::instance().shop().Find(rewardId);
  if (!reward) return;
  const bool isAmountBesideIcon = isBottomCovered && reward->amount > 1;
  icon->Object().SetLocalPosition(
      {isAmountBesideIcon ? -46.0f : 0, isBottomCovered || reward->amount > 1 ? 27.0f : 6.0f});
  amountText->Object().SetLocalPosition(isAmountBesideIcon ? Vec2{46, 24} : Vec2{0, -38});
  amountText->colour = reward->type == RewardType::Diamond ? Colour{0.67f, 1, 1, 1}
                       : reward->type == RewardType::Coin  ? Colour{0.97f, 0.9f, 0.39f, 1}
                                                           : Colour{};
  if (RewardTypeHelper::IsTicketType(reward->type)) amountText->text = Format("x{0}", reward->amount);
}

void AttendanceRewardIcon::SetLargeTowerShown(bool isShown) {
  legendBack->SetActive(isShown);
  extraTowerImage->Object().SetActive(isShown);
  if (!isShown) return;
  extraTowerImage->sprite = icon->sprite;
  extraTowerImage->Object().Get<Canvas>()->SetOrder(Canvas::Of(Object())->order + 1);
}

}  // namespace Viza
