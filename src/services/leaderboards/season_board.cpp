#include "services/leaderboards/season_board.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>
#include <set>
#include <tuple>

#include "rules/bots/is_bot.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "services/random_picks.h"
#include "services/service_tables.h"

namespace Viza {

static constexpr int kPrizeRanks = 100;

static bool IsBeginner(int trophies) { return trophies < Constants::MAX_BEGINNER_BATTLE_TROPHY; }

/// Returns the invented rivals of a season: first the beginners, then the experts. In both groups, low trophy
/// counts are more frequent than high ones.
static std::vector<SeasonBoardRow> MakeRivals(int season) {
  struct Range {
    int least, most, count;
  };
  constexpr int kMinExpertTrophies = Constants::MAX_BEGINNER_BATTLE_TROPHY;
  constexpr Range kBeginners{0, kMinExpertTrophies, kPrizeRanks}, kExperts{kMinExpertTrophies, 12'000, 18};
  constexpr int kStrengthStep = 7;  // has no common factor with either count, so each strength occurs once
  RandomSource random(static_cast<std::uint32_t>(season));
  std::vector<SeasonBoardRow> rivals;
  for (std::string& name :
       PickSeveral(random, ServiceTables::Instance().rivalNames, kBeginners.count + kExperts.count)) {
    const auto& [minTrophies, maxTrophies, count] =
        std::ssize(rivals) < kBeginners.count ? kBeginners : kExperts;
    const int strength = static_cast<int>(rivals.size()) * kStrengthStep % count;
    SeasonBoardRow& rival = rivals.emplace_back();
    rival.trophies = minTrophies + (maxTrophies - minTrophies) * strength / count * strength / count +
                     static_cast<int>(random.Below(20));
    rival.rivalName = std::move(name);
  }
  return rivals;
}

/// Gives some rivals the names of bots that the player has met in this season. Each name goes to a rival with
/// similar trophies. The places don't change, so the prizes don't depend on the bots that a player has met.
static void NameRivalsAfterMetBots(std::vector<SeasonBoardRow>& rivals,
                                   const std::vector<PlayerData_History>& games) {
  std::set<std::string> met;
  // Newest first, because each bot's latest trophies are used
  for (const PlayerData_History& game : games | std::views::reverse) {
    const std::string& name = game.isWin ? game.loserNickName : game.winnerNickName;
    const int trophies = game.isWin ? game.loserTrophy : game.winnerTrophy;
    const bool hasRivalName =
        IsBot(game.opponentId) && std::ranges::count(ServiceTables::Instance().rivalNames, name) > 0;
    if (!hasRivalName || game.endedAt < TitleData::instance().season().startTimestamp || met.contains(name))
      continue;
    auto candidates =
        rivals | std::views::filter([&](const SeasonBoardRow& rival) {
          return IsBeginner(rival.trophies) == IsBeginner(trophies) && !met.contains(rival.rivalName);
        });
    const auto nearest = std::ranges::min_element(
        candidates, {}, [=](const SeasonBoardRow& rival) { return std::abs(rival.trophies - trophies); });
    if (nearest == candidates.end()) continue;
    const auto namesake = std::ranges::find(rivals, name, &SeasonBoardRow::rivalName);
    if (namesake != rivals.end()) namesake->rivalName = nearest->rivalName;
    nearest->rivalName = name;
    met.insert(name);
  }
}

SeasonBoard::SeasonBoard(Database& database, int season, bool isBeginner,
                         const std::vector<PlayerData_History>& games)
    : m_standings(database), m_season(season), m_isForBeginners(isBeginner) {
  const std::vector<SeasonStanding> bestPlayers[] = {m_standings.GetBest(season, false, 0, kPrizeRanks),
                                                     m_standings.GetBest(season, true, 0, kPrizeRanks)};
  const std::vector<SeasonStanding>& bestOfBoard = bestPlayers[isBeginner];
  const bool isCurrentSeason = season == TitleData::instance().season().number;
  const bool hasStarted = isCurrentSeason || !bestPlayers[0].empty() || !bestPlayers[1].empty();
  if (std::ssize(bestOfBoard) >= kPrizeRanks || !hasStarted) return;
  for (const SeasonStanding& standing : bestOfBoard) m_rowsWithRivals.push_back({standing, {}});
  std::ptrdiff_t rivalsToRemove[] = {std::ssize(bestPlayers[0]), std::ssize(bestPlayers[1])};
  std::vector<SeasonBoardRow> rivals = MakeRivals(season);
  std::erase_if(
      rivals, [&](const SeasonBoardRow& rival) { return rivalsToRemove[IsBeginner(rival.trophies)]-- > 0; });
  if (isCurrentSeason) NameRivalsAfterMetBots(rivals, games);
  std::ranges::copy_if(rivals, std::back_inserter(m_rowsWithRivals),
                       [=](const SeasonBoardRow& rival) { return IsBeginner(rival.trophies) == isBeginner; });
  std::ranges::stable_sort(m_rowsWithRivals, [](const SeasonBoardRow& one, const SeasonBoardRow& other) {
    return std::tuple(-one.trophies, !one.rivalName.empty()) <
           std::tuple(-other.trophies, !other.rivalName.empty());
  });
  for (int position = 0; SeasonBoardRow & row : m_rowsWithRivals) row.position = position++;
}

std::vector<SeasonBoardRow> SeasonBoard::GetBest(int firstPosition, int count) const {
  std::vector<SeasonBoardRow> rows;
  if (m_rowsWithRivals.empty()) {
    for (SeasonStanding& standing : m_standings.GetBest(m_season, m_isForBeginners, firstPosition, count))
      rows.push_back({std::move(standing), {}});
    return rows;
  }
  const auto begin = std::min<std::size_t>(static_cast<std::size_t>(firstPosition), m_rowsWithRivals.size());
  const auto end = std::min(begin + static_cast<std::size_t>(count), m_rowsWithRivals.size());
  return {m_rowsWithRivals.begin() + static_cast<std::ptrdiff_t>(begin),
          m_rowsWithRivals.begin() + static_cast<std::ptrdiff_t>(end)};
}

std::optional<SeasonBoardRow> SeasonBoard::Find(std::int64_t player) const {
  if (m_rowsWithRivals.empty()) {
    auto standing = m_standings.Find(m_season, m_isForBeginners, player);
    return standing ? std::optional(SeasonBoardRow{*std::move(standing), {}}) : std::nullopt;
  }
  const auto own = std::ranges::find(m_rowsWithRivals, player, &SeasonBoardRow::playerId);
  return own == m_rowsWithRivals.end() ? std::nullopt : std::optional(*own);
}

}  // namespace Viza
