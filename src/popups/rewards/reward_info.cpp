#include "popups/rewards/reward_info.h"

#include "core/scenes/spotlight.h"
#include "popups/progression/king_tower_info_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "rules/rewards/shop.h"
#include "widgets/common_tooltip.h"
#include "widgets/rewards/reward_tooltip.h"

namespace Viza {

static void ShowTower(VizaType type) {
  Spotlight::sceneCommand()->OpenPopup<VizaInfoPopup>(
      [type](VizaInfoPopup& popup) { popup.SetPopup(type, true); });
}
static void ShowKing(KingTowerType type) {
  Spotlight::sceneCommand()->OpenPopup<KingTowerInfoPopup>(
      [type](KingTowerInfoPopup& popup) { popup.SetupAndOpen(type, true); });
}

void ShowRewardInfo(const SceneObject& icon, const RewardItem& reward) {
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward)) return ShowTower(tower->vizaType);
  if (const auto* king = dynamic_cast<const KingTowerReward*>(&reward)) return ShowKing(king->kingTowerType);
  CommonTooltip::instance()->Show(icon, RewardTooltip(reward));
}

void ShowRewardInfo(const SceneObject& icon, const TrophyReward& reward) {
  if (reward.type == RewardType::Viza) return ShowTower(reward.vizaType);
  if (reward.type == RewardType::KingTower) return ShowKing(reward.kingTowerType);
  CommonTooltip::instance()->Show(icon, RewardTooltip(reward));
}

}  // namespace Viza
