#include "records/results/game_result_rewards.h"

#include <gtest/gtest.h>

#include "rules/battles/game_result_information.h"
#include "rules/title_data_constants.h"

namespace Viza {

TEST(GameResultRewards, CrownsCountOnlyWhileASeasonRuns) {
  for (const GameMode mode : {GameMode::Battle, GameMode::Mirror, GameMode::Coop, GameMode::Dungeon}) {
    GameResultInformation game;
    game.gameMode = mode;
    game.isWin = true;
    game.wave = 30;
    game.winnerHP = 3;
    const auto rewards = [&](bool isSeasonOngoing) {
      return GetGameResultRewards(game, {.isSeasonOngoing = isSeasonOngoing}, {});
    };
    EXPECT_EQ(rewards(true).seasonCrowns, 3) << NameOf(mode);
    EXPECT_EQ(rewards(false).seasonCrowns, 0) << NameOf(mode);
    EXPECT_EQ(rewards(false).history.earnedCrown, mode == GameMode::Dungeon ? 3 : 0)
        << NameOf(mode) << ": what a dungeon was worth is shown all the same";
  }
}

}  // namespace Viza
