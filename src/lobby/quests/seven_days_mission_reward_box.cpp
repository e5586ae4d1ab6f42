#include "lobby/quests/seven_days_mission_reward_box.h"

#include "popups/rewards/shop_reward_icon.h"
#include "texts/text_formats.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

REGISTER_COMPONENT(SevenDaysMissionRewardBox);

void SevenDaysMissionRewardBox::Bind(const SevenDaysMission_MainRewardInfo& reward) {
  rewardIcon->BindIcon(reward.rewardId);
  pointText->text = Texts::GetCommonInt(reward.missionStepPoint);
  claimedMark->SetActive(reward.isDone);
  redBadge->SetIndex(reward.id);
}

}  // namespace Viza
