#include <algorithm>
#include <cmath>
#include <map>

#include "bots/simulation/duels.h"
#include "engine/format.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// One line of the table.
struct Record {
  int played = 0, won = 0;
  double damageShare = 0;  // of its side's damage, summed up

  void Add(bool hasWon, double share = 0) {
    ++played;
    won += hasWon;
    damageShare += share;
  }
  double WinRate() const { return 100.0 * won / played; }
};

std::string Padded(std::string text, std::size_t width) {
  text.resize(std::max(text.size() + 1, width), ' ');
  return text;
}
std::string Right(const std::string& text, std::size_t width) {
  return std::string(width > text.size() ? width - text.size() : 0, ' ') + text;
}

/// The best first; equal ones by name.
std::string Lines(const std::string& title, const std::map<std::string, Record>& records, int leastPlayed,
                  std::size_t most, bool withDamage) {
  std::vector<std::pair<std::string, Record>> sorted;
  for (const auto& [name, record] : records)
    if (record.played >= leastPlayed) sorted.emplace_back(name, record);
  std::ranges::stable_sort(sorted, std::greater<>(), [](const auto& line) { return line.second.WinRate(); });
  if (sorted.size() > most)  // the best and the worst tell most
    sorted.erase(sorted.begin() + static_cast<std::ptrdiff_t>(most / 2),
                 sorted.end() - static_cast<std::ptrdiff_t>(most - most / 2));
  if (sorted.empty()) return {};
  const std::size_t width = most > 100 ? 14 : 60;
  std::string text =
      "\n" + Padded(title, width) + " played   won %     ±" + (withDamage ? "  damage %" : "") + "\n";
  for (const auto& [name, record] : sorted) {
    text += Padded(name, width) + Right(ToText(record.played), 7) +
            Right(ToText(record.WinRate(), "0.0"), 8) +
            Right(ToText(std::min(50.0, 150 / std::sqrt(record.played)), "0.0"), 6);
    if (withDamage) text += Right(ToText(100 * record.damageShare / record.played, "0.0"), 10);
    text += "\n";
  }
  return text;
}

std::string Length(const std::vector<DuelReport>& duels) {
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
  const auto fair = std::ranges::count_if(seconds, [](int length) { return length >= 120 && length <= 300; });
  return Format(
      "{0} duels. Seconds: {1} · {2} · {3} · {4} · {5}, waves: {6} · {7} · {8} (shortest tenth, "
      "quarter, half, three quarters, nine tenths; waves: tenth, half, nine tenths)\n"
      "{9} % last from 2 to 5 minutes\n",
      duels.size(), at(seconds, 10), at(seconds, 25), at(seconds, 50), at(seconds, 75), at(seconds, 90),
      at(waves, 10), at(waves, 50), at(waves, 90),
      ToText(100.0 * static_cast<double>(fair) / static_cast<double>(duels.size()), "0.0"));
}

/// An opponent who stands still though he could play on looks frozen.
std::string LongRests(const std::vector<DuelReport>& duels) {
  constexpr int kLong = 10;
  const auto restOf = [](const DuelReport& duel) { return duel.longestRest; };
  const auto rested = std::ranges::count_if(
      duels, [](int seconds) { return seconds > kLong; }, restOf);
  return Format("In {0} % a bot did nothing for over {1} s, with points to spend; the longest time: {2} s\n",
                ToText(100.0 * static_cast<double>(rested) / static_cast<double>(duels.size()), "0.0"), kLong,
                restOf(*std::ranges::max_element(duels, {}, restOf)));
}

std::string DeckName(const DuelReport::Side& side) {
  std::vector<std::string_view> names;
  for (const VizaType type : side.towers) names.push_back(NameOf(type));
  std::ranges::sort(names);
  std::string text(NameOf(side.king));
  for (const std::string_view name : names) text += " " + std::string(name);
  return text;
}

}  // namespace

std::string TableOf(const std::vector<DuelReport>& duels) {
  if (duels.empty()) return "No duels\n";
  std::map<std::string, Record> towers, kings, decks, seats;
  int draws = 0, unfinished = 0;
  for (const DuelReport& duel : duels) {
    if (!duel.winner) {
      ++(duel.isDraw ? draws : unfinished);
      continue;
    }
    for (std::size_t i = 0; i < duel.sides.size(); ++i) {
      const DuelReport::Side& side = duel.sides[i];
      const bool hasWon = duel.winner == i;
      std::int64_t all = 1;
      for (const std::int64_t damage : side.damage) all += damage;
      for (std::size_t slot = 0; slot < side.towers.size(); ++slot)
        towers[std::string(NameOf(side.towers[slot]))].Add(
            hasWon, static_cast<double>(side.damage[slot]) / static_cast<double>(all));
      kings[std::string(NameOf(side.king))].Add(hasWon);
      decks[DeckName(side)].Add(hasWon);
      seats[(i == 0 ? "first" : "second") + (side.version.empty() ? "" : ", " + side.version)].Add(hasWon);
    }
  }
  std::string text = Length(duels) + LongRests(duels);
  if (draws > 0)
    text += Format("Draws, where both kings fell at once: {0}. The rest leaves them out\n", draws);
  text +=
      "Who is as good as the others wins 50 %, by chance alone up to as much more or less as stands under "
      "±\n";
  if (unfinished > 0) text += Format("{0} did not end\n", unfinished);
  return text + Lines("Side", seats, 1, 1000, false) + Lines("King", kings, 1, 1000, false) +
         Lines("Tower", towers, 1, 1000, true) + Lines("Deck", decks, 20, 20, false);
}

}  // namespace Viza
