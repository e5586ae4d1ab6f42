#include "popups/modes/quorin_popup.h"

#include "core/popups/toast_message.h"
#include "engine/draw/label.h"
#include "lobby/frame/main_scene.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/modes/dungeon_entries.h"
#include "popups/modes/dungeon_item.h"
#include "records/dungeons/dungeon_access.h"
#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"
#include "texts/texts.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

class OtherModes : public InTheLobby {
 protected:
  static DungeonEntry Floor(const std::string& id) {
    for (const DungeonEntry& entry : ListDungeons(CurrentDungeons(), {.tier = 2, .criticalDamage = 120}))
      if (entry.id == id) return entry;
    return {};
  }
  std::vector<DungeonItem*> Rows() {
    std::vector<DungeonItem*> rows;
    Spotlight::sceneCommand()->GetCurrentPopup()->Object().GetAllBelow(rows);
    return rows;
  }
};

TEST_F(OtherModes, ListFloorsWithTheirNextLevelAndReward) {
  PlayerData_Dungeon& player = PlayerData::instance().dungeon;
  EXPECT_EQ(Floor("D001").locked, "");
  EXPECT_EQ(Floor("D002").locked, Texts::unlockedByPrior());
  player.completedDungeonLevels = {{"D001", 1}};
  player.rewardedDungeonLevels = {{"D001", 0}};
  const DungeonEntry started = Floor("D001");
  EXPECT_EQ(started.level, 2);
  EXPECT_TRUE(started.isClaimable);
  EXPECT_EQ(started.rewardLevel, 1);
  EXPECT_EQ(Floor("D002").locked, "");

  player.completedDungeonLevels = player.rewardedDungeonLevels = {{"D001", 4}};
  const DungeonEntry done = Floor("D001");
  EXPECT_EQ(done.level, 4) << "it can be played again";
  EXPECT_FALSE(done.isClaimable);
  EXPECT_TRUE(done.rewards.empty());
}

TEST_F(OtherModes, OfferTheWeeklyDungeonWhileItRunsOrOwes) {
  PlayerData_Dungeon& player = PlayerData::instance().dungeon;
  const Dungeon_WeeklyDungeon& weekly = DungeonHelper::GetCurrentWeekly(CurrentDungeons());
  const auto rows = [&](int daysFromNow) {
    DungeonFacts facts = CurrentDungeons();
    facts.now += std::chrono::days(daysFromNow);
    const auto entries = ListDungeons(facts, {.tier = 20, .criticalDamage = 999, .hasWeekly = true});
    return std::ranges::count(entries, weekly.id, &DungeonEntry::id);
  };
  EXPECT_EQ(rows(0), 2) << "the clears, and the end of the week";
  EXPECT_EQ(rows(-7), 1) << "only when it begins";
  EXPECT_EQ(rows(7), 0);
  player.completedWeekly = {{weekly.id, 1}};
  EXPECT_EQ(rows(7), 2) << "a reward waits";
}

TEST_F(OtherModes, LeadIntoADungeonForATicket) {
  MainScene::Instance()->OpenQuorinModePopup();
  Wait(0.5f);
  const Vec2 place = Rows()[1]->Object().WorldPosition();
  CallOperation(*Rows()[1], "OnPlayClicked");
  EXPECT_EQ(PlayerDataManager::instance().lastDungeonItem, place) << "its rewards will fly from there";
  Wait(0.5f);
  EXPECT_EQ(Front(), "PreMatchingPopup");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.5f);
  PlayerData::instance().RenewDungeonHeart(0, TimeHelper::NowTimestamp() + 3600);
  CallOperation(*Rows()[1], "OnPlayClicked");
  Wait(0.5f);
  EXPECT_EQ(Front(), "UseDiaPopup");
}

}  // namespace
}  // namespace Viza
