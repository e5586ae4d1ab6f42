/*
 * Judges whether the last game gives a reason for an offer, using that game's record together with
 * the account, the title data and the device prefs. It opens no popup: ForTierPackage,
 * ForStarterPack and ForSupport answer yes or no, and LegendToRecommend returns a tower or None.
 * The two package checks share the search for a second lost dungeon, while duels are judged by the
 * win streak, which is negative while the player is losing.
 */
#include "lobby/offers/offer_conditions.h"

#include <algorithm>
#include <array>

#include "core/device/prefs.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/random_number_gen.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

static bool IsLostDungeon(const PlayerData_History& game) {
  return game.gameMode == GameMode::Dungeon && !game.isCompleted && !game.isSurrender;
}

/// The last one, which the account may not know yet, and the one before.
static bool HasLostTwoDungeons(const PlayerData_History& lastGame) {
  const auto& games = PlayerData::instance().histories;  // the newest last
  // Skipping the id of `lastGame` gives the same answer whether or not the history holds it yet:
  // with last game 8, both 6, 7 and 6, 7, 8 lead to 7. Duels in between are passed over, so they
  // don't break the pair.
  const auto before = std::ranges::find_if(games.rbegin(), games.rend(), [&](const auto& game) {
    return game.gameMode == GameMode::Dungeon && !game.wasBattleWithFriend && game.gameId != lastGame.gameId;
  });
  // The test against rend() must come before `*before`, because a first dungeon game has no
  // predecessor.
  return IsLostDungeon(lastGame) && before != games.rend() && IsLostDungeon(*before);
}

bool OfferConditions::IsLoseStreakCondition(int winStreak) {
  constexpr std::array kStreaks{-3, -5, -8, -10, -15, -20, -25, -30};
  // Only exact matches count, so -5 passes, but -4, -6 and anything below -30 don't.
  return std::ranges::count(kStreaks, winStreak) > 0;
}

bool OfferConditions::ForTierPackage(const PlayerData_History& lastGame) {
  const PlayerData& player = PlayerData::instance();
  if (!player.IsTierPackageActive() || lastGame.wasBattleWithFriend) return false;
  return lastGame.gameMode == GameMode::Battle ? IsLoseStreakCondition(player.WinStreak())
                                               : HasLostTwoDungeons(lastGame);
}

bool OfferConditions::ForStarterPack(const PlayerData_History& lastGame) {
  return PlayerData::instance().StarterPackageAvailable() && !lastGame.wasBattleWithFriend &&
         HasLostTwoDungeons(lastGame);
}

// ---- A legend

static bool IsLegend(VizaType type) { return RarityRule::GetRarity(type) == Rarity::Legend; }

/// Whoever has most of them needs no help.
static bool LacksLegends() {
  constexpr float kMost = 75;  // percent
  const int owned = PlayerData::instance().GetCountOfRarityTowers(Rarity::Legend);
  const std::size_t all = RarityRule::GetAllRarityCards(Rarity::Legend).size();
  // Without `all > 0` an empty rarity would divide by zero. The limit is inclusive: 15 of 20
  // legends is 75 percent and passes, 16 of 20 is 80 and doesn't.
  return all > 0 && static_cast<float>(owned) / static_cast<float>(all) * 100 <= kMost;
}

static VizaType StrongestUnknownLegend() {
  // The first match wins, so the result is the strongest only as long as the deck is ordered by
  // falling damage.
  for (const auto& [type, damage] : PlayerCache::instance().OpponentPlayerDeckInPreviousBattleStage)
    if (IsLegend(type) && !PlayerData::instance().GetViza(type)) return type;
  return VizaType::None;
}

/// There are four kinds of days.
static bool IsDayPercentCondition(int winStreak) {
  struct Day {
    int streak, percent;
  };
  constexpr std::array<Day, 4> kDays{{{-2, 50}, {-3, 75}, {-4, 80}, {-5, 90}}};
  constexpr int kSecondsOfDay = 86'400;
  // The day number picks the row: timestamp 864,000 is day 10, and 10 % 4 = 2 gives {-4, 80}. A
  // streak of -3 then fails, while -4 or longer passes in 80 percent of the draws.
  const Day day = kDays[static_cast<std::size_t>(TimeHelper::NowTimestamp() / kSecondsOfDay) % kDays.size()];
  return winStreak <= day.streak && RandomNumberGen::IsPercentage(day.percent);
}

VizaType OfferConditions::LegendToRecommend(const PlayerData_History& lastGame) {
  constexpr int kTooFew = 1'500, kTooMany = 5'000;  // trophies
  const PlayerData& player = PlayerData::instance();
  // Both trophy limits are exclusive, so exactly 1,500 or 5,000 gets None.
  if (TitleData::instance().garage().supportPackages.empty() || lastGame.wasBattleWithFriend ||
      lastGame.gameMode != GameMode::Battle || player.BattleTrophy() <= kTooFew ||
      player.BattleTrophy() >= kTooMany || !LacksLegends())
    return VizaType::None;
  const VizaType legend = StrongestUnknownLegend();
  const bool isTime = TimeHelper::LeftTicks(Prefs::SupportPackageLegend1::NextTimestamp) < Ticks{1};
  // The random draw comes last, so no number is drawn while the waiting time still runs.
  return isTime && IsDayPercentCondition(player.WinStreak()) ? legend : VizaType::None;
}

// ---- Consolation

bool OfferConditions::ForSupport(const PlayerData_History& lastGame) {
  return lastGame.gameMode == GameMode::Battle && !lastGame.wasBattleWithFriend && !lastGame.isWin;
}

}  // namespace Viza
