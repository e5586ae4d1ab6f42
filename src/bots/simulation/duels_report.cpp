#include <algorithm>
#include <cmath>
#include <map>

#include "bots/simulation/duels.h"
#include "engine/format.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// One line of a table. Its entry is a player, seat, king, tower or deck.
struct EntryStats {
  int sides = 0;              // number of sides with this entry
  int duels = 0, won = 0;     // duels in which only one side had this entry
  double damageShareSum = 0;  // for towers: share of the side's damage (0 to 1), added up over the sides

  double WinPercentage() const { return duels > 0 ? 100.0 * won / duels : -1; }
};
using StatsByEntry = std::map<std::string, EntryStats>;
/// The entries of one side by name. The value of a tower is its share of the side's damage; other entries
/// have 1.
using SideEntries = std::map<std::string, double>;

/// Adds up the results for each entry, without draws and unfinished duels. A duel in which both sides had the
/// entry doesn't count for its win rate.
StatsByEntry AddUpResults(const std::vector<DuelReport>& duels,
                          SideEntries (*entriesOf)(const DuelReport::Side&)) {
  StatsByEntry records;
  for (const DuelReport& duel : duels) {
    if (!duel.winner) continue;
    const std::array entries{entriesOf(duel.sides[0]), entriesOf(duel.sides[1])};
    for (std::size_t side = 0; side < entries.size(); ++side)
      for (const auto& [name, damageShare] : entries[side]) {
        EntryStats& record = records[name];
        ++record.sides;
        record.damageShareSum += damageShare;
        if (entries[1 - side].contains(name)) continue;
        ++record.duels;
        record.won += duel.winner == side;
      }
  }
  return records;
}

SideEntries SeatOf(const DuelReport::Side& side) { return {{side.seat, 1}}; }
SideEntries PlayerOf(const DuelReport::Side& side) { return {{side.playerKey, 1}}; }
SideEntries KingOf(const DuelReport::Side& side) { return {{std::string(NameOf(side.king)), 1}}; }
SideEntries TowersOf(const DuelReport::Side& side) {
  std::int64_t all = 1;
  for (const std::int64_t damage : side.damage) all += damage;
  SideEntries towers;
  for (std::size_t slot = 0; slot < side.towers.size(); ++slot)
    towers[std::string(NameOf(side.towers[slot]))] +=
        static_cast<double>(side.damage[slot]) / static_cast<double>(all);
  return towers;
}
SideEntries DeckOf(const DuelReport::Side& side) {
  std::vector<std::string_view> names;
  for (const VizaType type : side.towers) names.push_back(NameOf(type));
  std::ranges::sort(names);
  std::string text(NameOf(side.king));
  for (const std::string_view name : names) text += " " + std::string(name);
  return {{text, 1}};
}

std::string PadRight(std::string text, std::size_t width) {
  text.resize(width, ' ');
  return text;
}
std::string PadLeft(const std::string& text, std::size_t width) {
  return std::string(width > text.size() ? width - text.size() : 0, ' ') + text;
}

/// Returns a table that is sorted by win rate, then by name.
std::string FormatTable(const std::string& title, const StatsByEntry& records, bool withDamage = false,
                        std::size_t most = 1'000) {
  // Long tables leave out rarer entries, whose results are mostly chance.
  constexpr int kMinSidesInLongTables = 20;
  std::vector<std::pair<std::string, EntryStats>> sorted;
  for (const auto& [name, record] : records)
    if (records.size() <= most || record.sides >= kMinSidesInLongTables) sorted.emplace_back(name, record);
  std::ranges::stable_sort(sorted, std::greater<>(),
                           [](const auto& line) { return line.second.WinPercentage(); });
  if (sorted.size() > most)  // keeps the best and the worst
    sorted.erase(sorted.begin() + static_cast<std::ptrdiff_t>(most / 2),
                 sorted.end() - static_cast<std::ptrdiff_t>(most - most / 2));
  if (sorted.empty()) return {};
  std::size_t width = 16;
  for (const auto& [name, record] : sorted) width = std::max(width, name.size() + 1);
  std::string text =
      "\n" + PadRight(title, width) + "  duels   won %     ±" + (withDamage ? "  damage %" : "") + "\n";
  for (const auto& [name, record] : sorted) {
    text += PadRight(name, width) + PadLeft(ToText(record.duels), 7);
    text += record.duels == 0 ? "   both had it"
                              : PadLeft(ToText(record.WinPercentage(), "0.0"), 8) +
                                    PadLeft(ToText(std::min(50.0, 150 / std::sqrt(record.duels)), "0.0"), 6);
    if (withDamage) text += PadLeft(ToText(100 * record.damageShareSum / record.sides, "0.0"), 10);
    text += "\n";
  }
  return text;
}

std::string SummarizeLengths(const std::vector<DuelReport>& duels) {
  std::vector<int> seconds, waves;
  for (const DuelReport& duel : duels) {
    seconds.push_back(duel.seconds);
    waves.push_back(duel.wave);
  }
  std::ranges::sort(seconds);
  std::ranges::sort(waves);
  const auto at = [](const std::vector<int>& values, std::size_t percent) {
    return values[(values.size() - 1) * percent / 100];
  };
  const auto normalDuelCount =
      std::ranges::count_if(seconds, [](int length) { return length >= 120 && length <= 300; });
  return Format(
      "{0} duels. Seconds: {1} · {2} · {3} · {4} · {5} (percentiles 10, 25, 50, 75 and 90)\n"
      "Waves: {6} · {7} · {8} (percentiles 10, 50 and 90). {9} % of the duels last 2 to 5 minutes\n",
      duels.size(), at(seconds, 10), at(seconds, 25), at(seconds, 50), at(seconds, 75), at(seconds, 90),
      at(waves, 10), at(waves, 50), at(waves, 90),
      ToText(100.0 * static_cast<double>(normalDuelCount) / static_cast<double>(duels.size()), "0.0"));
}

}  // namespace

std::string FormatReport(const std::vector<DuelReport>& duels) {
  if (duels.empty()) return "No duels\n";
  const auto draws = std::ranges::count_if(duels, &DuelReport::isDraw);
  const auto unfinished =
      std::ranges::count_if(duels, [](const DuelReport& duel) { return !duel.winner && !duel.isDraw; });
  std::string text = SummarizeLengths(duels);
  if (draws > 0) text += Format("Draws: {0}. The tables don't include them\n", draws);
  if (unfinished > 0) text += Format("{0} duels did not end\n", unfinished);
  text +=
      "duels: the duels in which only one side had it\n"
      "±: smaller differences from 50 % can be due to chance\n"
      "damage %: average share of its side's damage, also in duels in which both sides had it\n";
  const StatsByEntry players = AddUpResults(duels, PlayerOf);
  if (players.size() > 1) text += FormatTable("Player", players);
  return text + FormatTable("Side", AddUpResults(duels, SeatOf)) +
         FormatTable("King", AddUpResults(duels, KingOf)) +
         FormatTable("Tower", AddUpResults(duels, TowersOf), true) +
         FormatTable("Deck", AddUpResults(duels, DeckOf), false, 20);
}

}  // namespace Viza
