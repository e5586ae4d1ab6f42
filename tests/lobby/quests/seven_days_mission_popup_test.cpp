#include "lobby/quests/seven_days_mission_popup.h"

#include "engine/ui/scroll_view.h"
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

}  // namespace
}  // namespace Viza
