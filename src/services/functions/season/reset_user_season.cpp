#include <algorithm>

#include "records/functions/season.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/content/migrate_player_records.h"
#include "services/functions/grants.h"
#include "services/functions/mail/mails.h"
#include "services/functions/season/season_change.h"

namespace Viza::Functions {
namespace {

constexpr int kTrophiesKeptInFull = 5'000;  // a player loses half of the trophies above this
constexpr std::string_view kLastResetKey = ".season_reset", kVisitedSeasonsKey = ".left_seasons";

/// Whether the player has never been in this season or a later one. Otherwise they must not lose trophies
/// when they enter it: the system's clock was wrong.
bool IsNewSeason(const FunctionCall& call, int season) {
  const auto visitedSeasons = call.account.Read<std::vector<int>>(kVisitedSeasonsKey);
  return season > call.account.Read<PlayerData_Season>(PlayerDataKey::season).Number &&
         !std::ranges::count(visitedSeasons, season);
}

void RecordVisitedSeason(FunctionCall& call) {
  const int last = call.account.Read<PlayerData_Season>(PlayerDataKey::season).Number;
  auto visitedSeasons = call.account.Read<std::vector<int>>(kVisitedSeasonsKey);
  if (!std::ranges::count(visitedSeasons, last)) visitedSeasons.push_back(last);
  call.account.Write(kVisitedSeasonsKey, visitedSeasons);
}

/// Sends by mail the unclaimed rewards of the trophy road that the player loses when their trophies fall to
/// `trophiesLeft`.
void MailLostTrophyRewards(FunctionCall& call, const PlayerData_Player& player,
                           const ClaimedSteps& claimedSteps, int trophiesLeft) {
  std::vector<MailReward> unclaimedRewards;
  for (const GarageTrophyReward& step : TitleData::instance().garage().trophyRewards) {
    const bool isLost = step.trophy > trophiesLeft && step.trophy <= player.max_battle_trophy;
    if (isLost && !claimedSteps.Contains(step.id)) unclaimedRewards.push_back(GetStepReward(step));
  }
  const int season = call.account.Read<PlayerData_Season>(PlayerDataKey::season).Number;
  SendRewards(call, MailName::seasonTrack, unclaimedRewards,
              {std::to_string(GetSeasonDisplayNumber(season))});
}

/// Takes half of the trophies above `kTrophiesKeptInFull` from a player who enters a new season. The player
/// can then earn the trophy road's rewards above the new count again.
PlayerSeasonResetData ReduceTrophiesForNewSeason(FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  auto earned = call.account.Read<PlayerData_Earned>(PlayerDataKey::earned);
  const bool isNew = IsNewSeason(call, TitleData::instance().season().number);
  RecordVisitedSeason(call);
  const int excess = isNew ? std::max(player.battle_trophy - kTrophiesKeptInFull, 0) : 0;
  PlayerSeasonResetData reset{.PreTrophy = player.battle_trophy,
                              .ResetTrophy = player.battle_trophy - excess / 2,
                              .BestTrophy = std::max(player.best_trophy, player.battle_trophy)};
  if (!reset.HasLostTrophies()) return reset;
  auto claimedSteps = call.account.Read<ClaimedSteps>(kClaimedStepsKey);
  MailLostTrophyRewards(call, player, claimedSteps, reset.ResetTrophy);
  std::ranges::copy_if(earned.trophyReward, std::back_inserter(reset.RemovedEarned),
                       [&](int trophy) { return trophy > reset.ResetTrophy; });
  earned.ResetTrophies(reset.RemovedEarned);
  for (const auto& [id, trophy] : ClaimedSteps(claimedSteps))
    if (trophy > reset.ResetTrophy) claimedSteps.Erase(id);
  player.battle_trophy = player.max_battle_trophy = reset.ResetTrophy;
  player.best_trophy = reset.BestTrophy;
  call.account.Write(PlayerDataKey::player, player);
  call.account.Write(PlayerDataKey::earned, earned);
  call.account.Write(kClaimedStepsKey, claimedSteps);
  return reset;
}

/// Moves the player to the current season. A repeated call doesn't reduce the trophies again, but returns the
/// saved result of the reset.
ResetSeasonReply Handle(FunctionCall& call, const ResetUserSeason&) {
  const Season& season = TitleData::instance().season();
  if (!IsRunning(season)) throw Refused("no season is running");
  if (call.account.Read<PlayerData_Season>(PlayerDataKey::season).Number != season.number) {
    MailSeasonRewards(call);
    call.account.Write(kLastResetKey, ReduceTrophiesForNewSeason(call));
    call.account.Write(PlayerDataKey::season, MakeSeasonRecord());
  }
  return {call.account.Read<PlayerSeasonResetData>(kLastResetKey),
          call.account.Read<PlayerData_Season>(PlayerDataKey::season)};
}
REGISTER_SERVER_FUNCTION(ResetUserSeason)

}  // namespace
}  // namespace Viza::Functions
