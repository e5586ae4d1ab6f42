#include "services/functions/season/season_change.h"

#include <algorithm>
#include <utility>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/season_board.h"
#include "services/season_standings.h"
#include "services/served_title_data.h"
#include "services/service_tables.h"

namespace Viza {

bool IsRunning(const Season& season) {
  return TimeHelper::OngoingUtcNow(season.StartDate(), season.EndDate());
}

bool WasSeasonRunningAt(const PlayerData_Season& player, std::int64_t time) {
  const Season& season = TitleData::instance().season();
  const bool hasBegun = time >= season.startTimestamp;
  if (player.Number != season.number) return !hasBegun;  // the player is still in an earlier season
  return hasBegun && time < TimeHelper::ToTimestamp(season.EndDate());
}

PlayerData_Season MakeSeasonRecord() {
  return {.Number = TitleData::instance().season().number,
          .PassQuori = ServiceTables::Instance().isSeasonPassFree};
}

bool TryGrantFreePass(const FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (!ServiceTables::Instance().isSeasonPassFree || player.PassQuori ||
      !WasSeasonRunningAt(player, call.now))
    return false;
  player.PassQuori = true;
  call.account.Write(PlayerDataKey::season, player);
  return true;
}

void SaveSeasonStanding(const FunctionCall& call, std::int64_t battleStartedAt) {
  const auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (!WasSeasonRunningAt(player, battleStartedAt)) return;
  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  SeasonStandings(call.account.GetDatabase()).SetTrophies(player.Number, call.account.PlayerId(), trophies);
}

int GetSeasonDisplayNumber(int season) {
  const Season& running = TitleData::instance().season();
  return running.displayNumber - (running.number - season);
}

static std::optional<PlayerSeasonResult> FindSeasonResult(const FunctionCall& call, int number) {
  const auto findStanding = [&](bool isBeginner) {
    return SeasonBoard(call.account.GetDatabase(), number, isBeginner).Find(call.account.PlayerId());
  };
  const auto beginnerStanding = findStanding(true);
  const auto standing = beginnerStanding ? beginnerStanding : findStanding(false);
  if (!standing) return std::nullopt;
  const TitleData& titleData = TitleData::instance();
  const int rank = standing->position + 1;
  return PlayerSeasonResult{
      .Number = number,
      .DisplayNumber = GetSeasonDisplayNumber(number),
      .Point = standing->trophies,
      .Position = rank,
      .Prize = titleData.leaderboard().GetSeasonReward(rank, beginnerStanding.has_value()),
      .BestSeasonTrophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).best_season_trophy};
}

/// Returns the ids of the season's rewards that the player has reached but not claimed. Marks them as
/// claimed, so that another call doesn't return them again.
static std::vector<int> ClaimRemainingRewards(PlayerData_Season& player, const Season& season) {
  std::vector<int> unclaimedRewardIds;
  for (const SeasonTier& tier : season.tiers) {
    if (tier.index > season.GetEarnableIndex(player.Crowns)) break;
    for (const bool isQuori : {false, true}) {
      const std::vector<int>& claimedTiers = isQuori ? player.EarnedQuoriRewards : player.EarnedFreeRewards;
      if ((isQuori && !player.PassQuori) || std::ranges::count(claimedTiers, tier.index)) continue;
      player.EarnedReward(tier.index, isQuori);
      unclaimedRewardIds.push_back(isQuori ? tier.quoriReward : tier.freeReward);
    }
  }
  return unclaimedRewardIds;
}

std::optional<PlayerSeasonResult> MailSeasonRewards(FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  const std::vector<int> unclaimedRewardIds =
      ClaimRemainingRewards(player, call.titleData.GetSeason(player.Number));
  const bool wasPrizeMailed = std::exchange(player.CheckedResult, true);
  call.account.Write(PlayerDataKey::season, player);
  SendShopRewards(call, MailName::seasonTrack, unclaimedRewardIds,
                  {std::to_string(GetSeasonDisplayNumber(player.Number))});
  const auto result = FindSeasonResult(call, player.Number);
  if (result && !wasPrizeMailed && !result->Prize.empty())
    SendMail(call, MailName::season, result->Prize,
             {std::to_string(result->DisplayNumber), std::to_string(result->Position)});
  return result;
}

}  // namespace Viza
