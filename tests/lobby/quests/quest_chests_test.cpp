/*
 * Makes one chest the reward of the main quests, the achievements, a daily quest and a mission,
 * then claims one reward of each kind. The progress counters are raised first, so that the claims
 * are for finished goals. After 20 seconds the chest popup must still be in front, because a
 * player may look at it for longer than a reply may take.
 */
#include "lobby/quests/main_quest_button.h"
#include "lobby/quests/seven_days_mission_item.h"
#include "lobby/quests/seven_days_mission_popup.h"
#include "player/backend/quest_component.h"
#include "popups/quests/achievement_list_item.h"
#include "popups/quests/achievement_popup.h"
#include "popups/quests/quest_basic_item.h"
#include "popups/quests/quest_main_popup.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

using QuestChests = InTheLobby;

/// Nothing waits behind them: whoever waits for long is asked about his connection.
TEST_F(QuestChests, AreLookedAtForAsLongAsThePlayerLikes) {
  constexpr int kChest = 4001;
  // These are copies. The shared title data changes when both edited copies are written as JSON
  // and read back by Deserialize below.
  QuestBundle quests = TitleData::instance().questBundle();
  for (MainQuest& quest : quests.mainQuests) quest.rewardId = kChest;
  Achievement achievements = TitleData::instance().achievement();
  for (AchievementItem& each : achievements.achievements) each.rewardIds = {kChest};
  OrderedMap<std::string, std::string> texts;
  texts[std::string(TitleDataKey::QuestBundle)] = WriteJson(quests);
  texts[std::string(TitleDataKey::Achievement)] = WriteJson(achievements);
  TitleData::instance().Deserialize(texts);
  PlayerGameProgress progress = player.gameProgress;
  for (const auto& [type, name] : kValues<ProgressType>) progress.Set(type, 1'000);
  Change(PlayerDataKey::gameProgress, progress);
  Spotlight::sceneCommand()->CloseCurrentPopup();  // a new level
  QuestComponent::CheckQuestDaily();
  QuestComponent::CheckSevenDaysMission();
  Wait(0.5f);
  // The checks above fill these records, so the wait has to come before they are dereferenced. The
  // assignment puts the chest into the first daily quest and the first mission of the first day.
  player.quest_daily->quests[0].rewardId = player.sevenDaysMission->daysTabList[0][0].rewardId = kChest;

  BaseScene& scene = *Spotlight::sceneCommand();
  // The lambdas delay each claim until its turn in the loop. The main quest's button is part of
  // the lobby, so its claim opens no popup first.
  const std::pair<std::string_view, std::function<void()>> claims[] = {
      {"main quest",
       [&] { AllIn<MainQuestButton>(world.GetStage().ActiveScene()).front()->OnClickComplete(); }},
      {"daily quest",
       [&] {
         auto& popup = scene.OpenPopup<QuestMainPopup>([](auto& shown) { shown.OpenWithSetup(0); });
         AllIn<QuestBasicItem>(popup.Object()).front()->OnClickComplete();
       }},
      {"mission",
       [&] {
         auto& popup = scene.OpenPopup<SevenDaysMissionPopup>([](auto& shown) { shown.OpenWithSetup(); });
         AllIn<SevenDaysMissionItem>(popup.Object()).front()->OnClickComplete();
       }},
      {"achievement", [&] {
         auto& popup = scene.OpenPopup<AchievementPopup>([](auto& shown) { shown.Setup(); });
         AllIn<AchievementListItem>(popup.Object()).front()->OnClickReward();
       }}};
  for (const auto& [name, claim] : claims) {
    claim();
    Wait(20);
    EXPECT_EQ(Front(), "ChestUnboxingPopup") << name;
    while (!Front().empty()) scene.CloseCurrentPopup();
    // With all popups closed, the next claim starts from the bare lobby.
    Wait(0.5f);
  }
}

}  // namespace
}  // namespace Viza
