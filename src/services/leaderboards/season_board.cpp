#include "services/leaderboards/season_board.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>
#include <set>
#include <tuple>

#include "rules/bots/is_bot.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "services/draws.h"
#include "services/service_tables.h"

namespace Viza {

static constexpr int kPrizePlaces = 100;

static bool IsBeginner(int trophies) { return trophies < Constants::MAX_BEGINNER_BATTLE_TROPHY; }

/// Returns the invented rivals of a season: first the beginners, then the experts. In both groups, low trophy
/// counts are more frequent than high ones.
static std::vector<SeasonPlace> RivalsOf(int season) {
  struct Range {
    int least, most, count;
  };
  constexpr int kBorder = Constants::MAX_BEGINNER_BATTLE_TROPHY;
  constexpr Range kBeginners{0, kBorder, kPrizePlaces}, kVeterans{kBorder, 12'000, 18};
  constexpr int kStep = 7;  // has no common factor with either count, so each strength occurs once
  RandomSource chance(static_cast<std::uint32_t>(season));
  std::vector<SeasonPlace> rivals;
  for (std::string& name :
       DrawSome(chance, ServiceTables::Instance().rivals, kBeginners.count + kVeterans.count)) {
    const auto& [least, most, count] = std::ssize(rivals) < kBeginners.count ? kBeginners : kVeterans;
    const int strength = static_cast<int>(rivals.size()) * kStep % count;
    SeasonPlace& rival = rivals.emplace_back();
    rival.trophies =
        least + (most - least) * strength / count * strength / count + static_cast<int>(chance.Below(20));
    rival.rival = std::move(name);
  }
  return rivals;
}

/// Gives some rivals the names of bots that the player has met in this season. Each name goes to a rival with
/// similar trophies. The places don't change, so the prizes don't depend on the bots that a player has met.
static void NameAfterMet(std::vector<SeasonPlace>& rivals, const std::vector<PlayerData_History>& games) {
  std::set<std::string> met;
  // Newest first, because each bot's latest trophies are used
  for (const PlayerData_History& game : games | std::views::reverse) {
    const std::string& name = game.isWin ? game.loserNickName : game.winnerNickName;
    const int trophies = game.isWin ? game.loserTrophy : game.winnerTrophy;
    const bool isRival =
        IsBot(game.opponentId) && std::ranges::count(ServiceTables::Instance().rivals, name) > 0;
    if (!isRival || game.endedAt < TitleData::instance().season().startTimestamp || met.contains(name))
      continue;
    auto others = rivals | std::views::filter([&](const SeasonPlace& rival) {
                    return IsBeginner(rival.trophies) == IsBeginner(trophies) && !met.contains(rival.rival);
                  });
    const auto nearest = std::ranges::min_element(
        others, {}, [=](const SeasonPlace& rival) { return std::abs(rival.trophies - trophies); });
    if (nearest == others.end()) continue;
    const auto namesake = std::ranges::find(rivals, name, &SeasonPlace::rival);
    if (namesake != rivals.end()) namesake->rival = nearest->rival;
    nearest->rival = name;
    met.insert(name);
  }
}

SeasonBoard::SeasonBoard(Database& database, int season, bool isBeginner,
                         const std::vector<PlayerData_History>& games)
    : m_standings(database), m_season(season), m_isBeginner(isBeginner) {
  const std::vector<SeasonStanding> people[] = {m_standings.Best(season, false, 0, kPrizePlaces),
                                                m_standings.Best(season, true, 0, kPrizePlaces)};
  const std::vector<SeasonStanding>& ofKind = people[isBeginner];
  const bool isCurrent = season == TitleData::instance().season().number;
  const bool hasBeen = isCurrent || !people[0].empty() || !people[1].empty();
  if (std::ssize(ofKind) >= kPrizePlaces || !hasBeen) return;
  for (const SeasonStanding& person : ofKind) m_filledUp.push_back({person, {}});
  std::ptrdiff_t giveWay[] = {std::ssize(people[0]), std::ssize(people[1])};
  std::vector<SeasonPlace> rivals = RivalsOf(season);
  std::erase_if(rivals, [&](const SeasonPlace& rival) { return giveWay[IsBeginner(rival.trophies)]-- > 0; });
  if (isCurrent) NameAfterMet(rivals, games);
  std::ranges::copy_if(rivals, std::back_inserter(m_filledUp),
                       [=](const SeasonPlace& rival) { return IsBeginner(rival.trophies) == isBeginner; });
  std::ranges::stable_sort(m_filledUp, [](const SeasonPlace& one, const SeasonPlace& other) {
    return std::tuple(-one.trophies, !one.rival.empty()) < std::tuple(-other.trophies, !other.rival.empty());
  });
  for (int position = 0; SeasonPlace & place : m_filledUp) place.position = position++;
}

std::vector<SeasonPlace> SeasonBoard::Best(int firstPosition, int count) const {
  std::vector<SeasonPlace> places;
  if (m_filledUp.empty()) {
    for (SeasonStanding& person : m_standings.Best(m_season, m_isBeginner, firstPosition, count))
      places.push_back({std::move(person), {}});
    return places;
  }
  const auto begin = std::min<std::size_t>(static_cast<std::size_t>(firstPosition), m_filledUp.size());
  const auto end = std::min(begin + static_cast<std::size_t>(count), m_filledUp.size());
  return {m_filledUp.begin() + static_cast<std::ptrdiff_t>(begin),
          m_filledUp.begin() + static_cast<std::ptrdiff_t>(end)};
}

std::optional<SeasonPlace> SeasonBoard::Find(std::int64_t player) const {
  if (m_filledUp.empty()) {
    auto person = m_standings.Find(m_season, m_isBeginner, player);
    return person ? std::optional(SeasonPlace{*std::move(person), {}}) : std::nullopt;
  }
  const auto own = std::ranges::find(m_filledUp, player, &SeasonPlace::player);
  return own == m_filledUp.end() ? std::nullopt : std::optional(*own);
}

}  // namespace Viza
