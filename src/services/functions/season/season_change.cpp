#include "services/functions/season/season_change.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"
#include "services/functions/mail/mails.h"
#include "services/leaderboards/season_board.h"
#include "services/season_standings.h"
#include "services/service_tables.h"

namespace Viza {

bool IsRunning(const Season& season) {
  return TimeHelper::OngoingUtcNow(season.StartDate(), season.EndDate());
}

PlayerData_Season EnterSeason() {
  return {.Number = TitleData::instance().season().number,
          .PassQuori = ServiceTables::Instance().isSeasonPassFree};
}

void EnterStanding(const FunctionCall& call) {
  const Season& season = TitleData::instance().season();
  const auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (!IsRunning(season) || player.Number != season.number) return;
  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  SeasonStandings(call.account.Storage()).Enter(season.number, call.account.Player(), trophies);
}

static int DisplayNumber(int season) {
  const Season& running = TitleData::instance().season();
  return running.displayNumber - (running.number - season);
}

static std::optional<PlayerSeasonResult> ResultOf(const FunctionCall& call, int number) {
  constexpr int kAll = std::numeric_limits<int>::max();
  const auto placeAmong = [&](int below) {
    return SeasonBoard(call.account.Storage(), number, below).Find(call.account.Player());
  };
  const auto amongBeginners = placeAmong(Constants::MAX_BEGINNER_BATTLE_TROPHY);
  const auto standing = amongBeginners ? amongBeginners : placeAmong(kAll);
  if (!standing) return std::nullopt;
  const TitleData& titleData = TitleData::instance();
  const int rank = standing->position + 1;
  return PlayerSeasonResult{
      .Number = number,
      .DisplayNumber = DisplayNumber(number),
      .Point = standing->trophies,
      .Position = rank,
      .Prize = titleData.leaderboard().GetSeasonReward(rank, amongBeginners.has_value()),
      .BestSeasonTrophy = call.account.Read<PlayerData_Player>(PlayerDataKey::player).best_season_trophy};
}

/// What a player had reached on the season's track and not taken comes by letter, each kind at once. Only
/// what no letter can hold he gets without a word.
static void SendLeftRewards(FunctionCall& call, const PlayerData_Season& player) {
  const Season& season = TitleData::instance().season();  // its successor has the same tiers
  std::vector<MailReward> rewards;
  const auto add = [&](int rewardId) {
    const auto reward = ForLetter(rewardId);
    if (!reward) return void(GrantShopReward(call, rewardId));
    const auto same = std::ranges::find_if(rewards, [&](const MailReward& other) {
      return std::tie(other.type, other.chestId, other.towerType, other.emoticonType) ==
             std::tie(reward->type, reward->chestId, reward->towerType, reward->emoticonType);
    });
    if (same == rewards.end()) {
      rewards.push_back(*reward);
    } else {
      same->amount += reward->amount;
    }
  };
  for (const SeasonTier& tier : season.tiers) {
    if (tier.index > season.GetEarnableIndex(player.Crowns)) break;
    if (!std::ranges::count(player.EarnedFreeRewards, tier.index)) add(tier.freeReward);
    if (player.PassQuori && !std::ranges::count(player.EarnedQuoriRewards, tier.index)) add(tier.quoriReward);
  }
  if (!rewards.empty())
    SendMail(call, MailName::seasonTrack, std::move(rewards), {std::to_string(DisplayNumber(player.Number))});
}

std::optional<PlayerSeasonResult> CloseSeason(FunctionCall& call) {
  auto player = call.account.Read<PlayerData_Season>(PlayerDataKey::season);
  if (player.CheckedResult) return std::nullopt;
  player.CheckedResult = true;
  call.account.Write(PlayerDataKey::season, player);
  SendLeftRewards(call, player);
  const auto result = ResultOf(call, player.Number);
  if (result && !result->Prize.empty())
    SendMail(call, MailName::season, result->Prize,
             {std::to_string(result->DisplayNumber), std::to_string(result->Position)});
  return result;
}

}  // namespace Viza
