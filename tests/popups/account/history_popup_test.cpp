/*
 * Checks what the battle log shows for a finished game and how its popup orders the games. The
 * first test fills a single list row with one record after another and compares the texts of its
 * labels, so it needs no popup. The second test opens the real popup and reads the data of its
 * list instead of the labels.
 */
#include "popups/account/history_popup.h"

#include <gmock/gmock.h>

#include "engine/draw/label.h"
#include "fixtures/one_scene.h"
#include "popups/account/history_item.h"
#include "texts/account.h"
#include "texts/battle.h"

namespace Viza {
namespace {

class BattleLog : public OneScene {
 protected:
  /// Returns the texts in the row of this game.
  std::vector<std::string> ListTexts(const PlayerData_History& game) {
    // Earlier rows stay under the canvas, so the labels are collected from the new row and not
    // from the whole scene.
    SceneObject& row = Instantiate("popups/account/HistoryItem", Scene().Object().Find("Canvas"));
    row.Get<HistoryItem>()->SetItem(game);
    std::vector<Label*> labels;
    row.CollectHereAndBelow(labels);
    std::vector<std::string> texts;
    for (const Label* label : labels) texts.emplace_back(label->text.GetDisplayedText());
    return texts;
  }
};

TEST_F(BattleLog, ShowsTheResultAndRewardsOfAGame) {
  using testing::Contains;
  using testing::Not;
  PlayerData_History game{
      .trophyDiff = -8, .winnerNickName = "Otto", .winnerTrophy = 900, .loserNickName = "I"};
  // The row names the opponent: for a loss that is the winner, and for a win below it is the
  // loser.
  EXPECT_THAT(ListTexts(game),
              testing::IsSupersetOf<std::string_view>({Texts::historyPopupLose(), "Otto", "900", "-8"}));
  game.isWin = true;
  game.trophyDiff = 8;
  EXPECT_THAT(ListTexts(game),
              testing::IsSupersetOf<std::string_view>({Texts::historyPopupWin(), "I", "+8"}));
  // No coins have been set so far, so the row must leave that reward out.
  EXPECT_THAT(ListTexts(game), Not(Contains("+0")));

  game.wonCoin = 100;
  EXPECT_THAT(ListTexts(game), Contains("+100"));
  // The boost multiplies the coins before they are shown: 100 * 2.5 = 250.
  game.boostFactor = 2.5f;
  EXPECT_THAT(ListTexts(game), Contains("+250"));

  game.isWin = false;
  game.isDraw = true;
  EXPECT_THAT(ListTexts(game), testing::IsSupersetOf<std::string_view>({Texts::drawText(), "Otto"}));

  for (const GameMode mode : {GameMode::Battle, GameMode::Coop, GameMode::Mirror, GameMode::Dungeon}) {
    // isWin is set as well, so this also checks that a void outcome takes precedence over a win.
    game = {.gameMode = mode, .outcome = BattleOutcome::Void, .isWin = true, .loserTrophy = 900, .wave = 17};
    EXPECT_THAT(ListTexts(game), Contains(Texts::voidText()));
    // Contains compares whole labels, so "900" or "17" would not count as "0".
    EXPECT_THAT(ListTexts(game), Not(Contains("0"))) << "a void game must not show any rewards";
  }

  game = {.gameMode = GameMode::Dungeon, .gameId = "kr-1.0.0-GDD001_1-17", .wave = 17};
  EXPECT_THAT(ListTexts(game), Contains("17<size=80%> WAVE</size>"));
  game.finalWave = 30;
  EXPECT_THAT(ListTexts(game), Contains("17<size=90%>/30</size><size=80%> WAVE</size>"));
}

TEST_F(BattleLog, ShowsTheNewestFirst) {
  auto& popup = Scene().OpenPopup<HistoryPopup>([](HistoryPopup& shown) {
    // Four games go in and three come out, because the one without an end time is dropped. The
    // rest are sorted to 30, 20, 10.
    shown.SetPopup({{.loserNickName = "never ended"}, {.endedAt = 10}, {.endedAt = 30}, {.endedAt = 20}});
  });
  const auto& games = popup.Object().GetHereOrBelow<HistoryList>()->Data.All();
  ASSERT_EQ(games.size(), 3u);
  EXPECT_EQ(games[0].endedAt, 30);
  EXPECT_EQ(games[2].endedAt, 10);
}

}  // namespace
}  // namespace Viza
