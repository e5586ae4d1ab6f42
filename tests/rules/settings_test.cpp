#include <gtest/gtest.h>

#include "fixtures/one_world.h"
#include "rules/constants/battle.h"
#include "rules/constants/in_app_ad.h"
#include "rules/for_debug.h"
#include "rules/global_common.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using SettingsTest = OneWorld;

TEST_F(SettingsTest, BuffedValuesAreRoundedReversibly) {
  EXPECT_EQ(Constants::InAppAd::GetBuffedValue(0, 5), 7);
  EXPECT_EQ(Constants::InAppAd::GetOriginalValue(0, 7), 5);
  EXPECT_EQ(Constants::InAppAd::GetOriginalValue(0, 150), 100);
  EXPECT_EQ(Constants::InAppAd::BuffedInitialPlayerSP, 150);
}

TEST_F(SettingsTest, MonsterSpeedStaysWithinItsBounds) {
  Constants::AddDevMonsterSpeed(40);
  EXPECT_EQ(Constants::DevMonsterSpeed(), 3.0f);
  Constants::AddDevMonsterSpeed(-100);
  EXPECT_EQ(Constants::DevMonsterSpeed(), -0.5f);
}

TEST_F(SettingsTest, SimulationAffectsOnlyOneWorld) {
  GlobalCommon::SetSimulation();
  EXPECT_TRUE(GlobalCommon::simulation);
  World other;
  const World::Scope scope(other);
  EXPECT_FALSE(GlobalCommon::simulation);
  EXPECT_TRUE(GlobalCommon::production);
}

TEST_F(SettingsTest, TestBattlesHaveADefaultDeck) {
  auto deck = ForDebug::GetOfflineDeckProperties();
  EXPECT_EQ(deck.Size(), 22u);
  EXPECT_EQ(deck["hand2_ClassLevel"], 10);
  EXPECT_EQ(deck["king0_KingType"], 1);

  ForDebug::towerTest = true;
  ForDebug::SetTestInfo(KingTowerType::Soul, {{VizaType::Web, 3, 9}, {}, {}});
  deck = ForDebug::GetOfflineDeckProperties();
  EXPECT_EQ(deck.Size(), 14u);
  EXPECT_EQ(deck["hand0_VizaType"], 47);
  EXPECT_EQ(deck["hand0_LimitedId"], 9);
  EXPECT_EQ(deck["king0_KingType"], 3);
}

}  // namespace Viza
