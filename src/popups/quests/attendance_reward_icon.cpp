#include "popups/quests/attendance_reward_icon.h"

#include "engine/format.h"
#include "rules/title_data.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(AttendanceRewardIcon);

void AttendanceRewardIcon::BindIcon(int rewardId) {
  ShopRewardIcon::BindIcon(rewardId);
  const RewardItem* reward = TitleData::instance().shop().Find(rewardId);
  if (!reward) return;
  icon->Object().SetLocalPosition({0, reward->amount > 1 ? 27.0f : 6.0f});
  amountText->colour = reward->type == RewardType::Diamond ? Colour{0.67f, 1, 1, 1}
                       : reward->type == RewardType::Coin  ? Colour{0.97f, 0.9f, 0.39f, 1}
                                                           : Colour{};
  const bool isTicket = reward->type == RewardType::CoopTicket || reward->type == RewardType::MirrorTicket ||
                        reward->type == RewardType::PlatinumTicket;
  if (isTicket) amountText->text = Format("x{0}", reward->amount);
}

}  // namespace Viza
