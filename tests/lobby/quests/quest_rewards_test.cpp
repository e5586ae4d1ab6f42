/*
 * Claims one finished quest of each of four kinds through its own item or button, and checks which
 * popup is in front 20 seconds later. The progress is raised and the daily quests and missions are
 * requested before the first claim, since the claims need both. A separate test checks how a large
 * goal is written in a mission's title.
 */
#include "fixtures/in_the_lobby.h"
#include "lobby/quests/main_quest_button.h"
#include "lobby/quests/seven_days_mission_item.h"
#include "lobby/quests/seven_days_mission_popup.h"
#include "player/backend/quest_component.h"
#include "popups/quests/achievement_list_item.h"
#include "popups/quests/achievement_popup.h"
#include "popups/quests/quest_basic_item.h"
#include "popups/quests/quest_main_popup.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {
namespace {

using QuestRewards = InTheLobby;

/// Waits for 20 seconds after each claim. If the game were still waiting for a reply, a popup about the
/// connection would be open by then.
TEST_F(QuestRewards, ShowNoConnectionErrorAfterAClaim) {
  PlayerGameProgress progress = player.gameProgress;
  for (const auto& [type, name] : kValues<ProgressType>) progress.Set(type, 1'000);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  // This popup has to go first. Otherwise it would still be in front after the first claim, where
  // the test expects no popup at all.
  Spotlight::sceneCommand()->CloseCurrentPopup();  // the popup about a new level
  QuestComponent::CheckQuestDaily();
  QuestComponent::CheckSevenDaysMission();
  Wait(0.5f);

  BaseScene& scene = *Spotlight::sceneCommand();
  // Each pair starts with the popup expected in front after the claim, which is the one that the
  // claim was made in. The main quest is claimed in the lobby itself, so its name is empty.
  const std::pair<std::string_view, std::function<void()>> claims[] = {
      {"", [&] { AllActiveIn<MainQuestButton>(world.GetStage().ActiveScene()).front()->OnClickComplete(); }},
      {"QuestMainPopup",
       [&] {
         auto& popup = scene.OpenPopup<QuestMainPopup>([](auto& shown) { shown.OpenWithSetup(0); });
         AllActiveIn<QuestBasicItem>(popup.Object()).front()->OnClickComplete();
       }},
      {"SevenDaysMissionPopup",
       [&] {
         auto& popup = scene.OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
         AllActiveIn<SevenDaysMissionItem>(popup.Object()).front()->OnClickComplete();
       }},
      {"AchievementPopup", [&] {
         auto& popup = scene.OpenPopup<AchievementPopup>([](auto& shown) { shown.Setup(); });
         AllActiveIn<AchievementListItem>(popup.Object()).front()->OnClickReward();
       }}};
  for (const auto& [front, claim] : claims) {
    claim();
    Wait(20);
    EXPECT_EQ(FrontPopupName(), front);
    while (!FrontPopupName().empty()) scene.CloseCurrentPopup();
    Wait(0.5f);
  }
}

TEST_F(QuestRewards, WriteLargeGoalsLikeTheirProgress) {
  // The goal of 6'000 must get a separator for thousands.
  EXPECT_EQ(SevenDaysMissionItem::GetMissionTitleText({.type = "KillMonsters", .missionCondition1 = 6'000}),
            "Kill 6,000 or more monsters");
}

}  // namespace
}  // namespace Viza
