#include "popups/ranking/reward_info_popup.h"

#include "engine/format.h"
#include "texts/texts.h"
#include "widgets/rewards/reward_looks.h"

namespace Viza {

REGISTER_COMPONENT(RewardInfoPopup);

void RewardInfoPopup::SetPopup(std::string_view title, const std::vector<MailReward>& rewards, int position,
                               const Sprite& chest) {
  titleText->text = title;
  positionText->text = Texts::GetOridinalRank(position);
  chestImage->sprite = chest;
  for (std::size_t i = 0; i < rewardImages.size(); ++i) {
    rewardImages[i]->Object().Parent()->SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    rewardImages[i]->sprite = RewardLooks::Picture(rewards[i]);
    rewardTexts[i]->text = Format("×{0:N0}", rewards[i].amount);
  }
}

void RewardInfoPopup::Preview() {
  SetPopup(Texts::leaderboardRankReward(),
           {{.type = RewardType::Coin, .amount = 12'000},
            {.type = RewardType::Diamond, .amount = 500},
            {.type = RewardType::Viza, .amount = 3, .towerType = VizaType::SolarWind}},
           12, "pool/rank_chest_5");
}

}  // namespace Viza
