/*
 * Checks the order of the achievements, the payment of their rewards and the position of their
 * list. The first test writes progress and claimed steps into the player's records before it opens
 * the popup, then claims step by step and compares the diamonds in the game with those on the
 * server.
 */
#include "popups/quests/achievement_popup.h"

#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "fixtures/in_the_lobby.h"
#include "popups/quests/achievement_list_item.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

using Achievements = InTheLobby;

TEST_F(Achievements, GrantEachRewardOnceAndInOrder) {
  const auto& all = TitleData::instance().achievement().achievements;
  const AchievementItem &claimable = all[2], &finished = all[0];
  const std::vector<AchievementStep> goals = claimable.Organized();
  PlayerGameProgress progress;
  // Exactly the second goal is reached, so two rewards can be claimed and the third cannot. The
  // two enums are matched by the names of their values.
  progress.Set(*ValueOf<ProgressType>(NameOf(claimable.type)), goals[1].goal);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  PlayerAchievement record;
  // The record holds the number of claimed steps. Setting it to the number of goals leaves nothing
  // to claim, which moves this achievement from the first place to the last.
  record.playerAchievement[std::string(NameOf(finished.type))] =
      static_cast<int>(finished.Organized().size());
  ChangeRecord(PlayerDataKey::achievement, record);

  const auto order = AchievementPopup::GetAchievementListItems();
  EXPECT_EQ(order.front().type, claimable.type);
  EXPECT_EQ(order[1].type, all[1].type);
  EXPECT_EQ(order.back().type, finished.type);

  auto& popup =
      Spotlight::sceneCommand()->OpenPopup<AchievementPopup>([](AchievementPopup& shown) { shown.Setup(); });
  Wait(0.5f);
  const Slider& lastBar =
      *AllActiveIn<Slider>(AllActiveIn<AchievementListItem>(popup.Object()).back()->Object()).front();
  EXPECT_GT(lastBar.Value(), lastBar.minimum) << "the bar of a finished achievement should be full";
  AchievementListItem& first = *AllActiveIn<AchievementListItem>(popup.Object()).front();
  int diamonds = player.Diamonds();
  for (int step = 1; step <= 3; ++step) {
    const int paid = std::min(step, 2);  // the third goal is not reached
    first.OnClickReward();
    // The second click follows before any time has passed, and must not claim another step or pay
    // twice.
    first.OnClickReward();
    Wait(1.5f);
    EXPECT_EQ(player.achievement.GetStep(claimable.type), paid);
    // True in the first two rounds only. In the third, `paid` stays at 2, so the expected diamonds
    // don't change and `goals` is not read at a third place.
    if (step == paid)
      diamonds +=
          TitleData::instance().shop().Find(goals[static_cast<std::size_t>(step - 1)].rewardId)->amount;
    EXPECT_EQ(player.Diamonds(), diamonds);
    AuthManager::instance().RefreshPlayerData();
    Wait(0.5f);
    EXPECT_EQ(player.Diamonds(), diamonds) << "the server should have the same amount";
  }
}

TEST_F(Achievements, OpenAtTheTopOfTheList) {
  const auto open = [this]() -> ScrollView& {
    auto& popup = Spotlight::sceneCommand()->OpenPopup<AchievementPopup>(
        [](AchievementPopup& shown) { shown.Setup(); });
    Wait(0.5f);
    return *popup.Object().GetHereOrBelow<ScrollView>();
  };
  ScrollView& list = open();
  // Scrolls to the end first, so that a position kept from the closed popup would be noticed.
  list.SetPosition(list.MaxPosition());
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.5f);
  EXPECT_EQ(open().Position(), 0);
}

}  // namespace
}  // namespace Viza
