#include "fixtures/signed_in_player.h"
#include "player/changes/player_data_manager.h"
#include "records/player_history.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// A deck with two towers that deal damage and one that slows monsters.
class GrowthSuggestionTest : public SignedInPlayer {
 protected:
  GrowthSuggestionTest() {
    TitleData::instance().Deserialize({{"constants", R"({"dps": [
        {"t": "Arrow", "v": 50}, {"t": "Fire", "v": 30}, {"t": "Frozen", "v": 10},
        {"t": "Steel", "v": 30}, {"t": "Wind", "v": 29}, {"t": "Trap", "v": 10}, {"t": "Block", "v": 9},
        {"t": "Laser", "v": 99}]})"}});
    records["decks"] = R"([{"Dices": ["Arrow", "Fire", "Frozen"]}])";
    records["dices"] = R"([
        {"VizaType": "Arrow", "ClassLevel": 1, "Count": 3}, {"VizaType": "Fire", "ClassLevel": 1, "Count": 7},
        {"VizaType": "Frozen", "ClassLevel": 1, "Count": 1}, {"VizaType": "Steel", "ClassLevel": 1},
        {"VizaType": "Wind", "ClassLevel": 1}, {"VizaType": "Trap", "ClassLevel": 1},
        {"VizaType": "Block", "ClassLevel": 1}, {"VizaType": "Laser", "ClassLevel": 2}])";
    currencies["CO"] = 75;
    EXPECT_TRUE(LoadAccount());
  }
  PlayerDataManager& manager = PlayerDataManager::instance();
};

TEST_F(GrowthSuggestionTest, SuggestsANewTowerForTheWeakestOne) {
  const struct {
    VizaType acquired;
    int slot;
    const char* why;
  } cases[] = {
      {VizaType::Steel, 1, "as strong as the weakest dealer"},
      {VizaType::Wind, -1, "weaker than all dealers"},
      {VizaType::Trap, 2, "its role is new to the deck, so it may replace any tower"},
      {VizaType::Block, -1, "weaker than all towers"},
      {VizaType::Arrow, -1, "already in the deck"},
      {VizaType::Laser, -1, "not new, because the player has upgraded it"},
      {VizaType::Soul, -1, "not owned"},
  };
  for (const auto& [acquired, slot, why] : cases) {
    manager.InvokeTowersAcquired({acquired});
    EXPECT_EQ(manager.Suggestion().slot, slot) << why;
    manager.SetOldData();
    manager.Reset();
  }
}

TEST_F(GrowthSuggestionTest, DoesNotSuggestKnownTowers) {
  ASSERT_TRUE(PlayerData::instance().UpdateDeck(1, VizaType::Steel));
  manager.InvokeTowersAcquired({VizaType::Fire});
  EXPECT_EQ(manager.Suggestion().type, GrowthPopupType::None)
      << "the player has removed this tower from the deck";
  manager.Reset();
  manager.InvokeTowersAcquired({VizaType::Fire});
  EXPECT_EQ(manager.Suggestion().type, GrowthPopupType::Replace)
      << "this player hasn't removed the tower from the deck";

  std::vector<InventoryViza> towers = PlayerData::instance().NormalTowers();
  for (InventoryViza& tower : towers) tower.AcquiredAt = 1;
  PlayerData::instance().normalTowers = towers;
  manager.InvokeTowersAcquired({VizaType::Trap});
  EXPECT_EQ(manager.Suggestion().type, GrowthPopupType::None) << "the player already had this tower";
}

TEST_F(GrowthSuggestionTest, ALostBattleSuggestsAnUpgrade) {
  const auto getSuggestionAfter = [this](const PlayerData_History& game) {
    manager.StartGame(game.gameMode);
    manager.EndGame(game);
    manager.PublishGrowthPopupAvailableNoti();
    return manager.Suggestion().type;
  };
  EXPECT_EQ(getSuggestionAfter({.isWin = true}), GrowthPopupType::None);
  EXPECT_EQ(getSuggestionAfter({.outcome = BattleOutcome::Draw}), GrowthPopupType::None);
  EXPECT_EQ(getSuggestionAfter({.outcome = BattleOutcome::Void}), GrowthPopupType::None);
  EXPECT_EQ(getSuggestionAfter({.wasBattleWithFriend = true}), GrowthPopupType::None);
  EXPECT_EQ(getSuggestionAfter({}), GrowthPopupType::Upgrade);
  EXPECT_EQ(manager.Suggestion().towerType, VizaType::Arrow) << "the strongest tower should be suggested";
  EXPECT_EQ(manager.Suggestion().addLevel, 1);
}

}  // namespace Viza
