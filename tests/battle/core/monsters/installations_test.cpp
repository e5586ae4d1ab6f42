#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class InstallationsTest : public BattleTest {
 protected:
  InstallationsTest() { side.CriticalDamage = 100; }  // critical hits do no extra damage
  /// Places an installation on the path, and waits until it has landed. `rate` is its position as a fraction
  /// of the path's length.
  const MonoInstallation& Install(InstallationType type, const RoomValues& ownValues, float rate = 0.5f) {
    RequestInstallation(type, ownValues, rate);
    RunFrames(50);
    EXPECT_EQ(side.InstallationManager.Installations().size(), 1u);
    return *side.InstallationManager.Installations().front();
  }
  void RequestInstallation(InstallationType type, const RoomValues& ownValues, float rate = 0.5f) {
    RoomValues data{static_cast<int>(type), ++m_id, side.UserId(), battle->GSM->GameTimestamp(), rate};
    data.insert(data.end(), ownValues.begin(), ownValues.end());
    side.InstallationManager.RequestSetupInstallation(m_id, rate, data);
  }
  int TimestampAfter(float seconds) const {
    return battle->GSM->GameTimestamp() + static_cast<int>(seconds * 1000);
  }
  static constexpr std::uint8_t kRow = 0, kColumn = 2;
  Player& side = battle->Player;

 private:
  int m_id = 0;
};

TEST_F(InstallationsTest, BlockHoldsMonstersUntilItExpires) {
  const float at = Install(InstallationType::Block, {kRow, kColumn, TimestampAfter(4)}).distance;
  Monster &held = SpawnMonster(1'000, at - 0.25f), &past = SpawnMonster(1'000, at + 0.001f);
  RunFrames(100);
  EXPECT_FLOAT_EQ(held.distance, at - held.Radius());
  EXPECT_GT(past.distance, at + 0.9f);
  RunFrames(100);
  EXPECT_GT(held.distance, at) << "the monster should walk on when the block has expired";
  EXPECT_TRUE(side.InstallationManager.Installations().empty());
}

/// A blocked monster must not get a distance below 0, because other clients reject such a value.
TEST_F(InstallationsTest, BlockAtTheStartStopsMonstersAtDistanceZero) {
  Install(InstallationType::Block, {kRow, kColumn, TimestampAfter(4)}, 0.01f);
  const Monster& held = SpawnMonster(1'000, 0);
  RunFrames(50);
  EXPECT_EQ(held.distance, 0);
}

TEST_F(InstallationsTest, ATrapHurtsEachMonsterOnce) {
  const float at =
      Install(InstallationType::Trap, {kRow, kColumn, 0.0f, 0.1f, 0.0f, std::int64_t{70}, TimestampAfter(5)})
          .distance;
  Monster &slow = SpawnMonster(1'000, at), &later = SpawnMonster(1'000, at - 0.7f),
          &far = SpawnMonster(1'000, at + 0.5f);
  RunFrames(5);
  EXPECT_EQ(slow.HP, 930);
  EXPECT_EQ(later.HP, 1'000);
  RunFrames(45);
  EXPECT_EQ(slow.HP, 930);
  EXPECT_EQ(later.HP, 930);
  EXPECT_EQ(far.HP, 1'000);
}

TEST_F(InstallationsTest, ASpecialMineHurtsBossesMore) {
  side.MonsterManager.SpawnBoss(BossType::Snake, 10'000, 1);
  Monster& boss = *side.MonsterManager.Monsters().back();
  const float at =
      Install(InstallationType::SpecialLandmine, {kRow, kColumn, 0.0f, 0.1f, 0.0f, std::int64_t{300}, 2.5f})
          .distance;
  Monster& beside = SpawnMonster(10'000, at - 0.5f);
  boss.SetDistance(at);
  RunFrames(2);
  EXPECT_EQ(boss.HP, 10'000 - 750);
  EXPECT_EQ(beside.HP, 10'000 - 300);
}

TEST_F(InstallationsTest, ANewMineReplacesTheOldestOfTooMany) {
  const InstallationManager& manager = side.InstallationManager;
  const int most = InstallationManager::kMaxLandmines;
  for (int i = 0; i < most + 5; ++i)
    RequestInstallation(InstallationType::Landmine, {kRow, kColumn, 0.0f, 0.1f, 0.0f, std::int64_t{300}});
  RequestInstallation(InstallationType::Block, {kRow, kColumn, TimestampAfter(60)});
  RunFrames(2);
  EXPECT_EQ(std::ssize(manager.Installations()), most + 1);
  const auto idOf = [](const auto& one) { return one->InstallationId; };
  EXPECT_EQ(idOf(*std::ranges::min_element(manager.Installations(), {}, idOf)), 6);
}

/// A manipulated master could otherwise slow down the opponent's game, or the server's bots.
TEST_F(InstallationsTest, AreLimitedOnEachSide) {
  for (int i = 0; i < 2'000; ++i)
    RequestInstallation(InstallationType::Block, {kRow, kColumn, TimestampAfter(60)});
  RunFrames(2);
  EXPECT_EQ(side.InstallationManager.Installations().size(), InstallationManager::kMaxInstallations);
}

TEST_F(InstallationsTest, NewTrapsAndMinesHurtTheSameMonsterAgain) {
  const RoomValues mine{kRow, kColumn, 0.0f, 0.1f, 0.0f, std::int64_t{100}};
  Monster& monster = SpawnMonster(1'000, 0);
  int hurt = 0;
  for (int time = 1; time <= 2; ++time) {
    RoomValues trap = mine;
    trap.emplace_back(TimestampAfter(2));
    for (const auto& [type, own] :
         {std::pair{InstallationType::Trap, trap}, {InstallationType::Landmine, mine}}) {
      monster.SetDistance(0);
      const float at = Install(type, own).distance;
      monster.SetDistance(at);
      RunFrames(100);
      EXPECT_EQ(monster.HP, 1'000 - 100 * ++hurt) << NameOf(type) << ", time " << time;
      EXPECT_TRUE(side.InstallationManager.Installations().empty());
    }
  }
}

TEST_F(InstallationsTest, FrostWaveMovesBackwardsAndSlowsMonstersOnce) {
  Monster &front = SpawnMonster(1'000, 8), &back = SpawnMonster(1'000, 2);
  battle->Instantiate("Installation/Freeze",
                      {side.UserId(), battle->GSM->GameTimestamp(), 0.0f, std::uint8_t{3}});
  const auto frostStackOf = [](const Monster& monster) {
    const Debuff* frost = monster.FindDebuff(DebuffTrait::FrostNova);
    return frost ? frost->stack : 0;
  };
  const float secondsToFront = (side.MonsterManager.TotalDistance() - 8) / 6;
  RunFrames(static_cast<int>(secondsToFront * 50) + 5);
  EXPECT_EQ(frostStackOf(front), 1);
  EXPECT_EQ(frostStackOf(back), 0);
  RunFrames(100);
  EXPECT_EQ(frostStackOf(front), 1);
  EXPECT_EQ(frostStackOf(back), 1);
  EXPECT_TRUE(side.InstallationManager.movingInstallations.empty());
}

TEST_F(InstallationsTest, DicePlaceBlocksAndTrapsRegularly) {
  PlaceTower({0, 0}, VizaType::Block);
  PlaceTower({0, 1}, VizaType::Trap, 2);
  std::map<InstallationType, int> laid;
  int last = 0;
  for (int step = 0; step < 50 * 20 + 5; ++step) {
    RunFrames();
    for (const auto& one : side.InstallationManager.Installations())
      if (one->InstallationId > last) ++laid[one->type], last = one->InstallationId;
  }
  EXPECT_EQ(laid[InstallationType::Block], 2) << "one every ten seconds";
  EXPECT_EQ(laid[InstallationType::Trap], 10) << "one per pip every four seconds";
}

}  // namespace
}  // namespace Viza
