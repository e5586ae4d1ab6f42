#include <algorithm>

#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/exp_rule.h"

namespace Viza {

static const PlayerCache& LocalChanges() { return PlayerCache::instance(); }

int PlayerData::Coins() const { return coins + LocalChanges().coins; }
int PlayerData::Diamonds() const { return diamonds + LocalChanges().diamonds(); }
int PlayerData::Ruby() const { return ruby + LocalChanges().ruby; }
int PlayerData::CoopTickets() const { return ticket.CoopReward + LocalChanges().coopTickets; }
int PlayerData::PlatinumTickets() const { return ticket.Platinum + LocalChanges().platinumTickets; }
int PlayerData::MirrorTickets() const { return ticket.MirrorMode + LocalChanges().mirrorTickets; }
int PlayerData::CoopAdmissionTickets() const { return ticket.CoopAdmission + LocalChanges().coopAdmission; }
int PlayerData::DungeonHearts() const { return ticket.dh + LocalChanges().dh; }
int PlayerData::RewardAmounts() const { return ticket.RewardAmounts + LocalChanges().RewardAmounts; }
int PlayerData::SeasonCrowns() const { return season.Crowns + LocalChanges().Crowns; }
int PlayerData::Clover() const {
  return sevenDaysMission ? sevenDaysMission->mainReward.currentStepPoint : 0;
}

int PlayerData::Win() const { return player.win + LocalChanges().win; }
int PlayerData::Lose() const { return player.lose + LocalChanges().lose; }
int PlayerData::WinStreak() const { return player.win_streak + LocalChanges().winStreak; }
int PlayerData::BattleTrophy() const { return player.battle_trophy + LocalChanges().battleTrophy; }
int PlayerData::MaxBattleTrophy() const {
  return std::max(player.max_battle_trophy, LocalChanges().maxBattleTrophy);
}
int PlayerData::MaxCoopWave() const { return std::max(player.max_coop_wave, LocalChanges().maxCoopWave); }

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
