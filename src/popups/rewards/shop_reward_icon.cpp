/*
 * Turns a reward id into a picture, an amount and a frame, and remembers the id so that a later
 * tap can look up the same reward again.
 */
#include "popups/rewards/shop_reward_icon.h"

#include "core/objects/engine_extensions.h"
#include "popups/rewards/reward_info.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "texts/text_formats.h"
#include "widgets/rewards/reward_display.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(ShopRewardIcon);

using EngineExtensions::SetActiveSafetly;

void ShopRewardIcon::BindIcon(int rewardId) {
  m_rewardId = rewardId;
  const RewardItem* reward = TitleData::instance().shop().Find(rewardId);
  Object().SetActive(reward != nullptr);
  if (!reward) return;
  icon->sprite = RewardDisplay::PictureName(*reward);
  SetActiveSafetly(commonKingTowerChestObject, reward->type == RewardType::CommonKingTowerChest);
  // The label appears from an amount of 2 upwards; a single item is shown by its picture alone.
  SetActiveSafetly(amountText, reward->amount > 1);
  if (amountText) amountText->text = Texts::GetCommonInt(reward->amount);
  if (rewardFrame) rewardFrame->Show(*reward);
}

void ShopRewardIcon::ShowInfo() {
  // Looks the reward up by id again instead of keeping a pointer to it. A tap does nothing if the
  // id isn't found.
  if (const RewardItem* reward = TitleData::instance().shop().Find(m_rewardId))
    ShowRewardInfo(Object(), *reward);
}

}  // namespace Viza
