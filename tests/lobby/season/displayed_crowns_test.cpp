/*
 * Checks the number of crowns on the season button against the player's record, which changes
 * first. The fixture unlocks the season, loads the lobby and closes its popups. The tests then
 * write crowns into the record and read the labels of the button, both while the crowns are on
 * their way and across the change of season.
 */
#include "engine/draw/label.h"
#include "engine/format.h"
#include "fixtures/games_needed_to_unlock.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/season/lobby_season_button.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

class DisplayedCrowns : public InTheLobby {
 protected:
  DisplayedCrowns() {
    PlayerGameProgress progress = player.gameProgress;
    // Has to be in the record before the lobby is loaded, so that the season is already unlocked
    // there.
    progress.Set(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::Season));
    ChangeRecord(PlayerDataKey::gameProgress, progress);
    world.GetStage().LoadScene("MainScene");
    for (int i = 0; i < 10; ++i) {  // closes the popups about new features
      Wait(1);
      if (!FrontPopupName().empty()) Spotlight::sceneCommand()->CloseCurrentPopup();
    }
  }
  void SetCrowns(int crowns) {
    PlayerData_Season season = player.season;
    season.Crowns = crowns;
    ChangeRecord(PlayerDataKey::season, season);
    // A failure here leaves just this helper, and the calling test goes on.
    ASSERT_EQ(player.SeasonCrowns(), crowns);
  }
  static int CrownsPerReward() { return TitleData::instance().season().crownsPerReward; }
  /// Whether the button shows this number of crowns toward the next reward.
  bool Shows(int crowns) {
    const std::string text = Format("{0}/{1}", crowns, CrownsPerReward());
    // Looks the button up anew on each call. There must be an active one, as front() has no
    // meaning for an empty list.
    const LobbySeasonButton& button = *AllActiveIn<LobbySeasonButton>(world.GetStage().Root()).front();
    return std::ranges::any_of(AllActiveIn<Label>(button.Object()),
                               [&](const Label* label) { return label->text.GetDisplayedText() == text; });
  }
};

TEST_F(DisplayedCrowns, AreCountedWhenTheyHaveArrived) {
  ASSERT_TRUE(Shows(0));
  SetCrowns(4);
  EXPECT_TRUE(Shows(0)) << "the crowns are still flying to the button";
  Wait(6);
  EXPECT_TRUE(Shows(4));
}

/// When the next season begins, the button must no longer show the old crowns, even if the player's record is
/// renewed later.
TEST_F(DisplayedCrowns, AreResetWithTheSeason) {
  // Five full rewards and 7 crowns toward the next: with 10 crowns per reward, 57 are shown as
  // 7/10.
  SetCrowns(5 * CrownsPerReward() + 7);
  Wait(6);
  ASSERT_TRUE(Shows(7));
  const int before = player.season.Number;
  const Ticks left = TimeHelper::LeftTicks(TitleData::instance().season().EndDate());
  // A single frame that lasts for the rest of the season and 2 seconds more.
  world.RunFrame(std::chrono::duration<float>(left).count() + 2);
  auto& button = *AllActiveIn<LobbySeasonButton>(world.GetStage().Root()).front();
  int nextSeasonFrames = 0, tapCount = 0;
  for (int i = 0; i < 500; ++i) {
    Wait(0.02f);
    if (TitleData::instance().season().number == before) continue;
    ++nextSeasonFrames;
    // The title data is already in the new season but the record is not. Tapping in each such
    // frame tries to open the popup at the worst moment.
    if (player.season.Number == before) {
      button.OnClicked();
      ++tapCount;
      ASSERT_NE(FrontPopupName(), "SeasonPopup")
          << "the popup would offer the new rewards for the old crowns";
    }
    ASSERT_FALSE(Shows(7)) << "after " << i << " frames, in season " << player.season.Number;
  }
  // Without these two checks, the test could pass although the loop had skipped the frames that
  // matter.
  EXPECT_GT(nextSeasonFrames, 100);
  EXPECT_GT(tapCount, 0);
  EXPECT_EQ(player.season.Number, before + 1);
  EXPECT_TRUE(Shows(0));
}

}  // namespace
}  // namespace Viza
