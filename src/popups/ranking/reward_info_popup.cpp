#include "popups/ranking/reward_info_popup.h"

#include "popups/rewards/reward_list.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(RewardInfoPopup);

void RewardInfoPopup::SetPopup(std::string_view title, const std::vector<MailReward>& rewards, int position,
                               const Sprite& chest) {
  titleText->text = title;
  positionText->text = Texts::GetOridinalRank(position);
  chestImage->sprite = chest;
  ShowRewards(*rewardList, rewards);
}

void RewardInfoPopup::Preview() {
  SetPopup(Texts::leaderboardRankReward(),
           {{.type = RewardType::Coin, .amount = 12'000},
            {.type = RewardType::Diamond, .amount = 500},
            {.type = RewardType::Viza, .amount = 3, .towerType = VizaType::SolarWind, .limitedId = 1},
            {.type = RewardType::Viza, .amount = 12, .towerType = VizaType::Fire},
            {.type = RewardType::Chest, .amount = 1, .chestId = "kingsLegacy"}},
           12, "pool/rank_chest_5");
}

}  // namespace Viza
