/*
 * Tests waiting times, counts and the cached player in the preferences, with a clock that the
 * tests can move. `ClearAndReset` starts a wait, which `SecondsLeft` and `IsEnable` then compare
 * with the current time. A reset removes the data of the account but keeps what belongs to the
 * device.
 */
#include "core/device/prefs.h"

#include "core/device/signed_in_player.h"
#include "fixtures/one_world.h"
#include "rules/time_helper.h"

namespace Viza {
namespace {

class PrefsTest : public OneWorld {
 protected:
  // A single long frame moves the clock by the whole time.
  void Wait(int seconds) { world.RunFrame(static_cast<float>(seconds)); }
};

TEST_F(PrefsTest, DungeonBubbleReturnsAfter15Minutes) {
  EXPECT_TRUE(Prefs::DungeonBubble::IsEnable());
  Prefs::DungeonBubble::ClearAndReset();
  Wait(15 * 60 - 1);
  EXPECT_FALSE(Prefs::DungeonBubble::IsEnable());
  Wait(1);
  EXPECT_TRUE(Prefs::DungeonBubble::IsEnable());
}

TEST_F(PrefsTest, WaitsEndWhenTheClockIsSetBack) {
  const std::int32_t now = TimeHelper::NowTimestamp();
  // The waits start 400 days ahead, so their ends lie far in the future once the clock is set
  // back. They must count as over, or the player would wait for more than a year.
  world.GetClock().SetUnixSeconds(now + 400 * 86'400);
  Prefs::WinnerBoost::ClearAndReset();
  Prefs::SupportPackageLegend1::ClearAndReset();
  Prefs::DungeonBubble::ClearAndReset();
  EXPECT_EQ(Prefs::WinnerBoost::SecondsLeft(), 900);
  world.GetClock().SetUnixSeconds(now);
  EXPECT_EQ(Prefs::WinnerBoost::SecondsLeft(), 0);
  EXPECT_EQ(Prefs::SupportPackageLegend1::SecondsLeft(), 0);
  EXPECT_TRUE(Prefs::DungeonBubble::IsEnable());
}

TEST_F(PrefsTest, AccountResetsKeepDeviceData) {
  Prefs::WinnerBoost::ClearAndReset();
  EXPECT_EQ(Prefs::WinnerBoost::NextTimestamp, TimeHelper::NowTimestamp() + 900);
  Prefs::DungeonBubble::ClearAndReset();
  Prefs::SupportPackageLegend1::ClearAndReset();
  Prefs::TryBattleBoost = 1;
  Prefs::EquipNormalTower = 1;
  Prefs::CachedPlayer::Cache("id", "Google\nme", "Ann", 7, 1234, 5, 6);

  PrefsHelper::ResetPrefs();
  EXPECT_EQ(Prefs::WinnerBoost::NextTimestamp, 0);
  EXPECT_TRUE(Prefs::DungeonBubble::IsEnable());
  EXPECT_EQ(Prefs::TryBattleBoost, 0);
  EXPECT_EQ(Prefs::EquipNormalTower, 0);
  EXPECT_EQ(Prefs::SupportPackageLegend1::NextTimestamp, TimeHelper::NowTimestamp() + 18 * 3600);
  EXPECT_EQ(std::string(Prefs::CachedPlayer::Tier), "7");
  EXPECT_EQ(std::string(Prefs::CachedPlayer::Trophy), "1234");
}

TEST_F(PrefsTest, CountsBelongToOneAccount) {
  // Counts are stored under the id of the signed-in player, so changing the id switches to another
  // set of counts.
  signedInPlayFabId = std::string("Ann");
  Prefs::EquipNormalTower = 3;
  signedInPlayFabId = std::string("Bob");
  EXPECT_EQ(Prefs::EquipNormalTower, 0);
  Prefs::EquipNormalTower = 1;
  signedInPlayFabId = std::string("Ann");
  EXPECT_EQ(Prefs::EquipNormalTower, 3);
}

}  // namespace
}  // namespace Viza
