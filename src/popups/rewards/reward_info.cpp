#include "popups/rewards/reward_info.h"

#include "core/scenes/spotlight.h"
#include "player/player_data.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/progression/king_tower_info_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/title_data.h"
#include "widgets/common_tooltip.h"

namespace Viza {

static void ShowTower(VizaType type) {
  Spotlight::sceneCommand()->OpenPopup<VizaInfoPopup>(
      [type](VizaInfoPopup& popup) { popup.SetPopup(type, true); });
}
static void ShowKing(KingTowerType type) {
  Spotlight::sceneCommand()->OpenPopup<KingTowerInfoPopup>(
      [type](KingTowerInfoPopup& popup) { popup.SetupAndOpen(type, true); });
}

static void ShowChest(const std::string& name, const Chest& chest) {
  Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>(
      [&](ChestInfoPopup& popup) { popup.SetPopupAsEarned(name, chest, false, {}, {}); });
}
static void ShowTooltip(const SceneObject& icon, RewardType type, int amount) {
  CommonTooltip::instance()->Show(icon, SimpleCommonTooltipArgs::Create(type, amount));
}

void ShowRewardInfo(const SceneObject& icon, const RewardItem& reward) {
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward)) return ShowTower(tower->vizaType);
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&reward)) return ShowKing(king->kingTowerType);
  if (const auto* chest = dynamic_cast<const ChestReward*>(&reward)) {
    Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>(
        [&](ChestInfoPopup& popup) { popup.SetPopupAsShopChestReward(*chest, 0, false, {}, {}); });
    return;
  }
  ShowTooltip(icon, reward.type, reward.amount);
}

void ShowRewardInfo(const SceneObject& icon, const TrophyReward& reward) {
  if (reward.type == RewardType::Viza) return ShowTower(reward.vizaType);
  if (reward.type == RewardType::KingTower) return ShowKing(reward.kingTowerType);
  if (reward.type == RewardType::Chest) return ShowChest(reward.name, reward.chest);
  ShowTooltip(icon, reward.type, reward.amount);
}

void ShowRewardInfo(const SceneObject& icon, const MailReward& reward) {
  if (reward.type == RewardType::Viza || reward.type == RewardType::Tower) return ShowTower(reward.towerType);
  if (reward.type == RewardType::KingTower) return ShowKing(reward.kingTowerType);
  if (reward.type == RewardType::Chest) {
    if (const ChestReward* chest =
            ChestTypeHelper::FindShopChest(TitleData::instance().shop(), reward.chestId))
      return ShowRewardInfo(icon, *chest);
    const auto chest = TrophyRule::GetChest(TitleData::instance().garage(), reward.chestId,
                                            PlayerData::instance().BattleTrophy(), 0);
    if (chest) ShowChest(reward.chestId, *chest);
    return;
  }
  ShowTooltip(icon, reward.type, reward.amount);
}

}  // namespace Viza
