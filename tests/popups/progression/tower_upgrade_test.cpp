/*
 * Checks when an upgrade is sent to the server and when it takes effect in the game. The fixture
 * writes an account, loads it and then records the functions that are called; `count` notes how
 * often an upgrade reports its success.
 */
#include "popups/progression/tower_upgrade.h"

#include <gtest/gtest.h>

#include "core/popups/toast_message.h"
#include "fixtures/signed_in_player.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class TowerUpgrades : public SignedInPlayer {
 protected:
  TowerUpgrades() {
    Instantiate("loader");
    records["dices"] = R"([{"VizaType": "Fire", "ClassLevel": 1, "Count": 7}])";
    records["kingTowers"] = R"([{"KingType": "Iron", "ClassLevel": 1, "Count": 1}])";
    currencies["CO"] = 25;
    LoadAccount();
    // Loading the account may call functions as well. They are dropped here, so that a test sees
    // only the calls of its own upgrades.
    calledFunctions.clear();
  }
  int upgraded = 0;
  std::function<void()> count = [this] { ++upgraded; };
};

TEST_F(TowerUpgrades, ArePaidAfterTheServerConfirms) {
  functionReplies["upgradeQuick"].Add("success", true);
  TowerUpgrade::Upgrade(VizaType::Fire, 2, 25, {}, count);
  // No frame has run since the request, so nothing may have changed yet. After the reply, two
  // levels lead from 1 to 3 and the price of 25 leaves 0 coins.
  EXPECT_EQ(player.GetTower(VizaType::Fire).ClassLevel, 1);
  RunFrames(3);
  EXPECT_EQ(calledFunctions, std::vector<std::string>{"upgradeQuick"});
  EXPECT_EQ(player.GetTower(VizaType::Fire).ClassLevel, 3);
  EXPECT_EQ(player.Coins(), 0);
  EXPECT_EQ(upgraded, 1);
}

TEST_F(TowerUpgrades, SendNoRequestWithoutEnoughCoinsOrCards) {
  TowerUpgrade::Upgrade(VizaType::Fire, 3, 75, {}, count);     // costs 75 coins, but the player has 25
  // Its price of 5 is covered by the 25 coins, as is the king's below, so only the missing cards
  // can stop these two.
  TowerUpgrade::Upgrade(VizaType::Electric, 1, 5, {}, count);  // the player doesn't own this tower
  TowerUpgrade::Upgrade(KingTowerType::Iron, 5, {}, count);    // the player has only one card
  RunFrames(3);
  EXPECT_TRUE(calledFunctions.empty());
  EXPECT_EQ(upgraded, 0);
  EXPECT_EQ(player.Coins(), 25);
}

}  // namespace
}  // namespace Viza
