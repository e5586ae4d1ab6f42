/*
 * Builds the card rows of a chest for display: first its towers, then its kings, both in the
 * chest's own order. CardRowsOf leaves out entries that can't be obtained and has MakeChestContent
 * compare the others by rarity with a second chest. In certain chests, a legend row without towers
 * of its own is filled with the player's unlocked legends.
 */
#include "popups/progression/chest_contents.h"

#include <algorithm>
#include <array>

#include "player/player_data.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

/// Whether the legends that the player has unlocked are listed as possible contents of this chest.
static bool ListsUnlockedLegends(std::string_view chestId) {
  constexpr std::array<std::string_view, 6> kLegendChestIds{"kingsLegacy", "queensLegacy", "card",
                                                            "diamond",     "support",      "legend"};
  return std::ranges::count(kLegendChestIds, chestId) > 0;
}

static std::vector<VizaType> UnlockedLegends() {
  const auto& unlocks = TitleData::instance().constants().general.ctus;
  // Without unlock data no legend is listed, so the row stays without an info button.
  if (unlocks.empty()) return {};
  const int tier = TrophyRule::GetTier(PlayerData::instance().MaxBattleTrophy());
  std::vector<VizaType> legends = RarityRule::GetAllRarityCards(Rarity::Legend);
  std::erase_if(legends, [&](VizaType type) { return !RarityRule::IsCardUnlocked(unlocks, type, tier); });
  return legends;
}

template <class Cards>
static bool IsObtainable(const Cards& cards) {
  return cards.amount >= 1 && cards.chance > 0;
}

template <class Cards>
static ChestContent MakeChestContent(const Cards& cards, const std::vector<Cards>* before) {
  ChestContent row{.rarity = cards.rarity, .amount = cards.amount, .chance = cards.chance};
  if (!before) return row;
  const auto same = std::ranges::find(*before, cards.rarity, &Cards::rarity);
  // An entry with amount 0 or chance 0 had no row before, so going from 0 to 3 cards counts as
  // added, not as a changed amount. The test of `isAdded` also keeps the next two lines from
  // reading past the end of `before`.
  row.isAdded = same == before->end() || !IsObtainable(*same);
  row.isAmountChanged = !row.isAdded && same->amount != cards.amount;
  row.isChanceChanged = !row.isAdded && same->chance != cards.chance;
  return row;
}

std::vector<ChestContentRow> CardRowsOf(const Chest& chest, const Chest* comparedWith) {
  std::vector<ChestContentRow> rows;
  for (const ChestViza& cards : chest.towers) {
    if (!IsObtainable(cards)) continue;
    ChestContentRow& row = rows.emplace_back();
    row.content = MakeChestContent(cards, comparedWith ? &comparedWith->towers : nullptr);
    row.towers = cards.vizaTypes;
    if (row.towers.empty() && cards.rarity == Rarity::Legend && ListsUnlockedLegends(chest.id))
      row.towers = UnlockedLegends();
  }
  for (const ChestKingTower& cards : chest.kingTowers) {
    if (!IsObtainable(cards)) continue;
    ChestContentRow& row = rows.emplace_back();
    row.content = MakeChestContent(cards, comparedWith ? &comparedWith->kingTowers : nullptr);
    row.content.isKing = true;
    row.kings = cards.kingTowerTypes;
  }
  return rows;
}

}  // namespace Viza
