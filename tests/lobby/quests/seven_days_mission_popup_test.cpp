#include "lobby/quests/seven_days_mission_popup.h"

#include <algorithm>

#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "player/player_data.h"
#include "rules/time_helper.h"
#include "worlds/one_scene.h"

namespace Viza {
namespace {

using SevenDays = OneScene;

TEST_F(SevenDays, CanHaveMoreMissionsThanFitInTheWindow) {
  PlayerData_SevenDaysMission missions{.totalLimitTimestamp = TimeHelper::NowTimestamp() + 86'400,
                                       .daysTabUnlockIndex = 6};
  for (const std::size_t count : {5, 8}) missions.daysTabList.emplace_back(count);
  PlayerData::instance().sevenDaysMission = missions;
  auto& popup = Scene().OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
  const ScrollView& list = *popup.Object().GetBelow<ScrollView>();
  popup.SelectTab(0);
  Frames(2);
  EXPECT_EQ(list.Limit(), 0);
  popup.SelectTab(1);
  Frames(2);
  EXPECT_GT(list.Limit(), 0);
}

TEST_F(SevenDays, OpenWithTheCurrentProgress) {
  PlayerData_SevenDaysMission missions{.totalLimitTimestamp = TimeHelper::NowTimestamp() + 86'400,
                                       .daysTabList = {{}}};
  missions.mainReward = {.currentStepPoint = 50, .rewardList = {{.missionStepPoint = 100}}};
  PlayerData::instance().sevenDaysMission = missions;
  const auto& popup = Scene().OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
  EXPECT_EQ(popup.Object().GetBelow<Slider>()->Value(), 0.5f);
}

/// The player claims a mission on another device. The open popup must then show the new points.
TEST_F(SevenDays, ShowPointsEarnedOnAnotherDevice) {
  auto& missions = PlayerData::instance().sevenDaysMission;
  missions = {.totalLimitTimestamp = TimeHelper::NowTimestamp() + 86'400, .daysTabList = {{}}};
  auto& popup = Scene().OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
  const auto shows = [&](std::string_view text) {
    std::vector<Label*> labels;
    popup.Object().GetAllBelow(labels);
    return std::ranges::any_of(labels, [=](const Label* label) { return label->text.Shown() == text; });
  };
  missions->mainReward.currentStepPoint = 130;
  ASSERT_FALSE(shows("130"));
  PlayerData::instance().SevenDaysMissionChanged.Raise();
  EXPECT_TRUE(shows("130"));
}

}  // namespace
}  // namespace Viza
