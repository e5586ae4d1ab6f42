/*
 * Checks what the popup of the seven days' missions shows for records that the tests write
 * straight into PlayerData. Each test fills the record before it opens the popup. The last one
 * changes the record while the popup is open, and raises the event that makes the popup read it
 * again.
 */
#include "lobby/quests/seven_days_mission_popup.h"

#include <algorithm>

#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "fixtures/one_scene.h"
#include "player/player_data.h"
#include "rules/time_helper.h"

namespace Viza {
namespace {

class SevenDaysMissions : public OneScene {
 protected:
  static bool ContainsText(const Popup& popup, std::string_view text) {
    // A label counts if its whole text is equal, so "130" would not be found in "1300".
    std::vector<Label*> labels;
    popup.Object().CollectHereAndBelow(labels);
    return std::ranges::any_of(labels,
                               [=](const Label* label) { return label->text.GetDisplayedText() == text; });
  }
};

TEST_F(SevenDaysMissions, CanBeScrolledIfTheyDoNotFit) {
  PlayerData_SevenDaysMission missions{.totalLimitTimestamp = TimeHelper::NowTimestamp() + 86'400,
                                       .daysTabUnlockIndex = 6};
  // Each number becomes a day with that many default missions. The five of tab 0 fit into the
  // list, the eight of tab 1 don't.
  for (const std::size_t count : {5, 8}) missions.daysTabList.emplace_back(count);
  PlayerData::instance().sevenDaysMission = missions;
  auto& popup = Scene().OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
  const ScrollView& list = *popup.Object().GetHereOrBelow<ScrollView>();
  popup.SelectTab(0);
  // The new items need frames to be laid out before the scroll range is read.
  RunFrames(2);
  EXPECT_EQ(list.MaxPosition(), 0);
  popup.SelectTab(1);
  RunFrames(2);
  EXPECT_GT(list.MaxPosition(), 0);
}

TEST_F(SevenDaysMissions, ShowTheirTextsAndTheCurrentProgress) {
  // The floor mission takes its floor from the first condition and its level from the second: 2
  // and 3 give "2nd Floor Level 3". The tower mission takes its grade from the first and the
  // number of towers from the second: 3 and 4 give "4 tower(s) of Rare".
  PlayerData_SevenDaysMission missions{
      .totalLimitTimestamp = TimeHelper::NowTimestamp() + 86'400,
      .daysTabList = {{{.type = "KillBosses", .missionCondition1 = 5},
                       {.type = "ClearDungeonLevelAtFloor", .missionCondition1 = 2, .missionCondition2 = 3},
                       {.type = "AcquireTowersAboveGrade", .missionCondition1 = 3, .missionCondition2 = 4}}}};
  PlayerData::instance().SetLanguage(VimoLanguage::English);
  missions.mainReward = {.currentStepPoint = 50, .rewardList = {{.missionStepPoint = 100}}};
  PlayerData::instance().sevenDaysMission = missions;
  const auto& popup = Scene().OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
  // 50 of the step's 100 points fill half of the bar.
  EXPECT_EQ(popup.Object().GetHereOrBelow<Slider>()->Value(), 0.5f);
  for (const char* mission :
       {"Kill 5 or more bosses", "Clear 2nd Floor Level 3 of dungeon", "Earn 4 tower(s) of Rare or higher"})
    EXPECT_TRUE(ContainsText(popup, mission)) << mission;
}

/// The player claims a mission on another device. The open popup must then show the new points.
TEST_F(SevenDaysMissions, ShowPointsEarnedOnAnotherDevice) {
  auto& missions = PlayerData::instance().sevenDaysMission;
  missions = {.totalLimitTimestamp = TimeHelper::NowTimestamp() + 86'400, .daysTabList = {{}}};
  auto& popup = Scene().OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
  missions->mainReward.currentStepPoint = 130;
  // Changing the field tells nobody. This check makes sure that the later "130" comes from the
  // event.
  ASSERT_FALSE(ContainsText(popup, "130"));
  PlayerData::instance().SevenDaysMissionChanged.Raise();
  EXPECT_TRUE(ContainsText(popup, "130"));
}

}  // namespace
}  // namespace Viza
