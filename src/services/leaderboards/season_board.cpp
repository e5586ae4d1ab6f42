#include "services/leaderboards/season_board.h"

#include <algorithm>

#include "rules/country_codes.h"
#include "rules/title_data.h"
#include "services/chance.h"
#include "services/service_tables.h"

namespace Viza {

static constexpr int kPlaces = 100;  // that prizes are made for

SeasonBoard::SeasonBoard(Database& database, int season, int below)
    : m_standings(database), m_season(season), m_below(below) {
  const std::vector<SeasonStanding> people = m_standings.Best(season, below, 0, kPlaces);
  const bool hasBeen = !people.empty() || season == TitleData::instance().season().number;
  if (std::ssize(people) >= kPlaces || !hasBeen) return;
  for (const SeasonStanding& person : people) m_filledUp.push_back({person, {}, {}});
  AddRivals();
  std::ranges::stable_sort(m_filledUp, std::greater<>(), &SeasonPlace::trophies);
  for (int position = 0; SeasonPlace & place : m_filledUp) place.position = position++;
}

/// Some are far ahead and most are near the start, like people. Their draws are the season's.
void SeasonBoard::AddRivals() {
  const std::vector<std::string>& names = ServiceTables::Instance().rivals;
  if (names.empty()) return;
  constexpr int kHighest = 12'000, kStep = 37;  // with that step each of the hundred strengths comes once
  const int highest = std::min(m_below, kHighest);
  Chance chance(static_cast<std::uint32_t>(m_season));
  const auto any = [&chance](std::size_t count) { return chance.Below(static_cast<std::uint32_t>(count)); };
  const std::size_t firstName = any(names.size());
  for (int i = 0; std::ssize(m_filledUp) < kPlaces; ++i) {
    const int strength = i * kStep % kPlaces;
    SeasonPlace& rival = m_filledUp.emplace_back();
    rival.trophies = highest * strength / kPlaces * strength / kPlaces + static_cast<int>(any(20));
    rival.rival = names[(firstName + static_cast<std::size_t>(i)) % names.size()];
    rival.country = kCountryCodes[any(kCountryCodes.size())];
  }
}

std::vector<SeasonPlace> SeasonBoard::Best(int firstPosition, int count) const {
  std::vector<SeasonPlace> places;
  if (m_filledUp.empty()) {
    for (SeasonStanding& person : m_standings.Best(m_season, m_below, firstPosition, count))
      places.push_back({std::move(person), {}, {}});
    return places;
  }
  const auto begin = std::min<std::size_t>(static_cast<std::size_t>(firstPosition), m_filledUp.size());
  const auto end = std::min(begin + static_cast<std::size_t>(count), m_filledUp.size());
  return {m_filledUp.begin() + static_cast<std::ptrdiff_t>(begin),
          m_filledUp.begin() + static_cast<std::ptrdiff_t>(end)};
}

std::optional<SeasonPlace> SeasonBoard::Find(std::int64_t player) const {
  if (m_filledUp.empty()) {
    auto person = m_standings.Find(m_season, m_below, player);
    return person ? std::optional(SeasonPlace{*std::move(person), {}, {}}) : std::nullopt;
  }
  const auto own = std::ranges::find(m_filledUp, player, &SeasonPlace::player);
  return own == m_filledUp.end() ? std::nullopt : std::optional(*own);
}

}  // namespace Viza
