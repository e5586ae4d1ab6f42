#include "records/results/game_result_rewards.h"

#include <gtest/gtest.h>

#include "records/progress.h"
#include "rules/battles/game_result_information.h"
#include "rules/battles/room_name.h"
#include "rules/quests/quest_kinds.h"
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
        << NameOf(mode) << ": the crowns of a dungeon should always be in the history";
  }
}

TEST(GameResultRewards, OnlyDuelsWithStrangersCountAsWinOrLoss) {
  using enum BattleOutcome;
  const struct {
    const char* room;
    int hitPoints;  // of both players; with 0, a dungeon is lost
    BattleOutcome winnerOutcome, loserOutcome;
    bool isCounted;
  } games[] = {{"kr-1-GB-7", 0, Won, Lost, true},        {"kr-1-GM-7", 0, Won, Lost, true},
               {"kr-1-GBWF-7", 0, Won, Lost, false},     {"kr-1-GC-7", 0, Won, Won, false},
               {"kr-1-GCWF-7", 0, Won, Won, false},      {"kr-1-GDD001_2-7", 3, Won, Won, false},
               {"kr-1-GDD001_2-7", 0, Lost, Lost, false}};
  for (const auto& [room, hitPoints, winnerOutcome, loserOutcome, isCounted] : games)
    for (const bool isWin : {true, false}) {
      SCOPED_TRACE(std::string(room) + (isWin ? ", the winner" : ", the loser"));
      GameResultInformation game;
      game.gameMode = RoomName::Parse(room).mode;
      game.gameId = room;
      game.isWin = isWin;
      game.winnerHP = game.loserHP = hitPoints;
      EXPECT_EQ(game.Outcome(), isWin ? winnerOutcome : loserOutcome);
      const GameResultRewards rewards = GetGameResultRewards(game, {}, {});
      PlayerGameProgress progress;
      ApplyGameProgress(progress, game);
      const auto count = [&](ProgressType type) { return progress.GetProgressValue(type); };
      EXPECT_EQ((std::array{rewards.win, rewards.lose}),
                (std::array{int{isCounted && isWin}, int{isCounted && !isWin}}));
      EXPECT_EQ(count(ProgressType::WinCount), rewards.win);
      EXPECT_EQ(count(ProgressType::LoseCount), rewards.lose);
      EXPECT_EQ(count(ProgressType::GamePlayed), 1);
    }
}

}  // namespace Viza
