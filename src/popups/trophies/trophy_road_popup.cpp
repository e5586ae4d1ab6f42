#include "popups/trophies/trophy_road_popup.h"

#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/trophies/trophy_graph.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(TrophyRoadPopup);

void TrophyRoadPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void TrophyRoadPopup::Bind(int targetTrophy) {
  const ManagedPlayerData& shown = PlayerDataManager::instance().InitialPlayerData();
  trophyRoad->Init(PlayerData::instance().trophyRewards, shown.battleTrophy, shown.maxBattleTrophy,
                   targetTrophy);
}

void TrophyRoadPopup::Preview() {
  PlayerData::instance().earned.trophyReward = {50};
  trophyRoad->Init(
      {{.trophy = 50, .type = RewardType::Coin, .amount = 300},
       {.trophy = 100, .type = RewardType::Viza, .amount = 5, .vizaType = VizaType::Arrow},
       {.trophy = 150, .type = RewardType::Diamond, .amount = 20},
       {.trophy = 200, .type = RewardType::Chest, .name = "kingsDeath", .chest = {.id = "kingsDeath"}},
       {.trophy = 1'300, .type = RewardType::KingTower, .amount = 1, .kingTowerType = KingTowerType::Iron}},
      110, 170, -1);
}

}  // namespace Viza
