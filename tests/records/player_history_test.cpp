/*
 * Checks how the outcome of a battle is derived from a saved JSON record.
 */
#include "records/player_history.h"

#include <gtest/gtest.h>

#include "engine/json.h"

namespace Viza {

/// Records that earlier versions have saved contain no `outcome`, so it is determined from their other
/// members.
TEST(PlayerHistory, DeterminesTheOutcomeOfOldRecords) {
  using enum BattleOutcome;
  // A win without trophies or coins is void, unless it was against a friend or in Mirror mode.
  // Coop counts as won without isWin, and a dungeon goes by isCompleted, ignoring isWin. A stored
  // outcome overrides the rest, even a trophy gain.
  const struct {
    const char* text;
    BattleOutcome outcome;
  } kCases[] = {{R"({"isWin":true,"trophyDiff":30,"wonCoin":100})", Won},
                {R"({"isWin":true})", Void},
                {R"({"isWin":true,"wasBattleWithFriend":true})", Won},
                {R"({"gameMode":"Mirror","isWin":true})", Won},
                {R"({"isDraw":true})", Draw},
                {R"({"trophyDiff":-20})", Lost},
                {R"({"gameMode":"Coop","wave":12})", Won},
                {R"({"gameMode":"Dungeon","isWin":true,"wave":12})", Lost},
                {R"({"gameMode":"Dungeon","isCompleted":true})", Won},
                {R"({"outcome":"Void","isWin":true,"trophyDiff":30})", Void}};
  for (const auto& [text, outcome] : kCases)
    EXPECT_EQ(ReadJson<PlayerData_History>(text)->Outcome(), outcome) << text;
}

}  // namespace Viza
