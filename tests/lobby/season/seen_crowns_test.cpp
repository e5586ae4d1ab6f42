/*
 * Checks that the season button keeps showing the old number of crowns until the new ones have
 * arrived. The test unlocks the season, opens the lobby, clears its windows and then changes the
 * record.
 */
#include "engine/draw/label.h"
#include "lobby/season/lobby_season_button.h"
#include "rules/quests/quest_kinds.h"
#include "worlds/games_to_open.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

TEST_F(InTheLobby, TheSeasonCountsCrownsWhenTheyHaveArrived) {
  PlayerGameProgress progress = player.gameProgress;
  progress.Set(ProgressType::GamePlayed, GamesToOpen(SealedContentsTypes::Season));
  Change(PlayerDataKey::gameProgress, progress);
  world.GetStage().LoadScene("MainScene");
  for (int i = 0; i < 10; ++i) {  // what is new comes with a window
    Wait(1);
    if (!Front().empty()) Spotlight::sceneCommand()->CloseCurrentPopup();
  }
  // The button is looked up once, so it must outlive the test's remaining frames.
  const LobbySeasonButton& button = *AllIn<LobbySeasonButton>(world.GetStage().Root()).front();
  const auto shows = [&](std::string_view crowns) {
    return std::ranges::any_of(AllIn<Label>(button.Object()),
                               [=](const Label* label) { return label->text.Shown() == crowns; });
  };
  ASSERT_TRUE(shows("0/10"));
  PlayerData_Season season = player.season;
  season.Crowns = 4;
  Change(PlayerDataKey::season, season);
  // The record has the 4 crowns at once, so the label alone is late.
  ASSERT_EQ(player.SeasonCrowns(), 4);
  EXPECT_TRUE(shows("0/10")) << "they are on their way";
  Wait(6);
  EXPECT_TRUE(shows("4/10"));
}

}  // namespace
}  // namespace Viza
