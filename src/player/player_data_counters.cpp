#include <algorithm>

#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/exp_rule.h"

namespace Viza {

static const PlayerCache& Changes() { return PlayerCache::instance(); }

int PlayerData::Coins() const { return coins + Changes().coins; }
int PlayerData::Diamonds() const { return diamonds + Changes().diamonds(); }
int PlayerData::Ruby() const { return ruby + Changes().ruby; }
int PlayerData::CoopTickets() const { return ticket.CoopReward + Changes().coopTickets; }
int PlayerData::PlatinumTickets() const { return ticket.Platinum + Changes().platinumTickets; }
int PlayerData::MirrorTickets() const { return ticket.MirrorMode + Changes().mirrorTickets; }
int PlayerData::CoopAdmissionTickets() const { return ticket.CoopAdmission + Changes().coopAdmission; }
int PlayerData::DungeonHearts() const { return ticket.dh + Changes().dh; }
int PlayerData::RewardAmounts() const { return ticket.RewardAmounts + Changes().RewardAmounts; }
int PlayerData::SeasonCrowns() const { return season.Crowns + Changes().Crowns; }
int PlayerData::Clover() const {
  return sevenDaysMission ? sevenDaysMission->mainReward.currentStepPoint : 0;
}

int PlayerData::Win() const { return player.win + Changes().win; }
int PlayerData::Lose() const { return player.lose + Changes().lose; }
int PlayerData::WinStreak() const { return player.win_streak + Changes().winStreak; }
int PlayerData::BattleTrophy() const { return player.battle_trophy + Changes().battleTrophy; }
int PlayerData::MaxBattleTrophy() const {
  return std::max(player.max_battle_trophy, Changes().maxBattleTrophy);
}
int PlayerData::MaxCoopWave() const { return std::max(player.max_coop_wave, Changes().maxCoopWave); }

int PlayerData::GamePlayed() const {
  return static_cast<int>(gameProgress.GetProgressValue(ProgressType::GamePlayed));
}
int PlayerData::Level() const { return ExpRule::GetLevel(Exp()); }
int PlayerData::CardChestBuyCount() const {
  return static_cast<int>(gameProgress.GetProgressValue(ProgressType::BuyCoopChest));
}

ModeRecord PlayerData::GetModeRecord(GameMode mode) const {
  if (mode == GameMode::Coop || mode == GameMode::Dungeon) return {};
  const auto record = std::ranges::find(modeRecords, mode, &ModeRecord::gameMode);
  return record == modeRecords.end() ? ModeRecord() : *record;
}

}  // namespace Viza
