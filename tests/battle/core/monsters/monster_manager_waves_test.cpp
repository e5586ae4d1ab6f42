#include "battle/core/coop_state_machine.h"
#include "fixtures/battle_test.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {
namespace {

/// A battle whose phases don't run. Instead, the tests call the functions of MonsterManager that the phases
/// would call.
class WavesTest : public BattleTest {
 protected:
  explicit WavesTest(GameMode mode = GameMode::Battle) : BattleTest(mode, GameState::Wave) {
    GSM.gameStateInfo.waveRound = 1;
  }
  std::string DescribeBosses(const Player& side) const {
    std::string names;
    for (const Monster* monster : side.MonsterManager.Monsters())
      if (monster->IsActive() && monster->monsterType == MonsterType::Boss)
        names += std::string(monster->PoolPath()) + " ";
    return names;
  }
  GameStateMachine& GSM = *battle->GSM;
  Player &own = battle->Player, &other = battle->Opponent;
};

TEST_F(WavesTest, AKillSendsAMonsterToTheOtherSideHalfASecondLater) {
  own.MonsterManager.StartWave(GSM.tick);
  other.MonsterManager.StartWave(GSM.tick);
  GSM.tick += 1'000;
  const std::int64_t hp = other.MonsterManager.monsterSpawner->GetCurrentHP(1, 1'000);
  Monster& sent = SpawnMonster(10, 1);
  sent.Kill(&own);
  const auto countActiveMonsters = [](const Player& side) {
    return std::ranges::count_if(side.MonsterManager.Monsters(), &Monster::IsActive);
  };
  for (int tick = 1'001; tick <= 1'025; ++tick) {
    EXPECT_EQ(countActiveMonsters(other), 0) << tick;
    ++GSM.tick;
    other.MonsterManager.InWave();
    // Removes the wave's own monsters, so that only the sent one is counted
    for (Monster* monster : other.MonsterManager.Monsters())
      if (monster->IsActive() && monster->initPlayer == Owner::Opponent) monster->Remove();
  }
  ASSERT_EQ(countActiveMonsters(other), 1);
  EXPECT_EQ(other.MonsterManager.Monsters().back()->HP, hp);
  EXPECT_EQ(other.MonsterManager.Monsters().back()->initPlayer, Owner::Player);

  SpawnMonster(10, 1).Kill(&own);
  other.MonsterManager.Clear();
  GSM.tick += 25;
  other.MonsterManager.InWave();
  EXPECT_TRUE(std::ranges::none_of(other.MonsterManager.Monsters(), [](const Monster* monster) {
    return monster->IsActive() && monster->initPlayer == Owner::Player;
  })) << "no monster should be sent after the end of the round";
}

TEST_F(WavesTest, RemainingMonstersStrengthenTheBoss) {
  SpawnMonster(900, 1);
  own.MonsterManager.Clear();
  own.MonsterManager.StartWave(GSM.tick);  // the 900 hit points of the previous wave must not count any more
  SpawnMonster(600, 1);
  SpawnMonster(400, 2);
  own.MonsterManager.Clear();
  other.MonsterManager.Clear();
  GSM.gameStateInfo.currentBoss = {BossType::Hunter};
  for (Player* side : battle->sides) side->MonsterManager.StartBoss();
  EXPECT_FALSE(own.MonsterManager.CheckEndBoss()) << "the boss phase has only just begun";
  for (int step = 0; step < 3; ++step)
    for (Player* side : battle->sides) side->MonsterManager.InBoss();
  EXPECT_EQ(DescribeBosses(own), "Boss/Hunter ");
  EXPECT_EQ(DescribeBosses(other), "Boss/Hunter ");
  const std::int64_t table = own.MonsterManager.monsterSpawner->GetBoss(1, 0)->HP;
  EXPECT_EQ(own.MonsterManager.Monsters().back()->HP, table + 500);
  EXPECT_EQ(other.MonsterManager.Monsters().back()->HP, table);
  RunFrames();
  EXPECT_FALSE(own.MonsterManager.CheckEndBoss());
  own.MonsterManager.Clear();
  RunFrames();
  EXPECT_TRUE(own.MonsterManager.CheckEndBoss());
}

class BossRoundTest : public OneWorld {};

TEST_F(BossRoundTest, DuelsExcludeDungeonBosses) {
  struct Duel : GameStateMachine {
    using GameStateMachine::GetRandomBoss;
  } duel;
  std::map<BossType, int> drawn;
  for (int round = 0; round < 600; ++round) ++drawn[duel.GetRandomBoss()];
  using enum BossType;
  std::vector<BossType> kinds;
  for (const auto& [boss, times] : drawn) {
    kinds.push_back(boss);
    EXPECT_NEAR(times, 100, 40) << NameOf(boss);
  }
  EXPECT_EQ(kinds, (std::vector{Snake, Matrix, Hunter, GrimReaper, Beholder, Silencer}));
}

TEST_F(BossRoundTest, RoundEndsAfterFiveMinutes) {
  Battle& battle = *StartBattle(GameStateMachine::Create(GameMode::Battle)).battle;
  GameStateInfo& now = battle.GSM->gameStateInfo;
  now = {.gameState = GameState::Boss, .currentStateProgress = PhaseStep::Fighting, .waveRound = 1};
  now.startServerTimestamp = battle.GSM->GameTimestamp() - 299'000;
  battle.Player.MonsterManager.Spawn(MonsterType::Normal, Owner::Player, 1'000'000, 1);
  RunFrames(40);
  EXPECT_EQ(now.currentStateProgress, PhaseStep::Fighting);
  RunFrames(20);
  EXPECT_EQ(now.currentStateProgress, PhaseStep::Pausing);
  EXPECT_TRUE(battle.Player.MonsterManager.OrderedMonstersByDistance().empty());
}

TEST_F(BossRoundTest, LaterCoopRoundsHaveMoreBosses) {
  using enum BossType;
  struct Case {
    int round;
    BossType first;
    std::size_t count;
  };
  CoopStateMachine machine;
  for (const Case& one : std::initializer_list<Case>{{1, None, 1},
                                                     {3, Snake, 1},
                                                     {4, None, 1},
                                                     {18, Matrix, 1},
                                                     {20, None, 1},
                                                     {22, Silencer, 2},
                                                     {23, None, 1},
                                                     {30, GrimReaper, 2},
                                                     {36, Beholder, 3},
                                                     {50, GrimReaper, 4},
                                                     {58, Hunter, 5}}) {
    machine.gameStateInfo.waveRound = one.round;
    const std::vector<BossType> bosses = machine.SelectBoss();
    EXPECT_EQ(bosses.front(), one.first) << one.round;
    EXPECT_EQ(bosses.size(), one.count) << one.round;
  }
}

class CoopWavesTest : public WavesTest {
 protected:
  CoopWavesTest() : WavesTest(GameMode::Coop) {}
};

TEST_F(CoopWavesTest, AllMonstersWalkOnTheMastersPath) {
  for (Player* side : battle->sides) {
    side->MonsterManager.StartWave(GSM.tick);
    side->MonsterManager.InWaveCoop();
  }
  EXPECT_EQ(own.MonsterManager.Monsters().size(), 1u);
  EXPECT_EQ(other.MonsterManager.Monsters().size(), 0u);
  own.MonsterManager.Monsters().front()->Kill(&own);
  EXPECT_EQ(own.SPMaster, other.SPMaster) << "both partners should get the points";
  GSM.tick += 25;
  other.MonsterManager.InWaveCoop();
  EXPECT_EQ(other.MonsterManager.Monsters().size(), 0u) << "partners must not send each other monsters";
}

TEST_F(CoopWavesTest, PartnerCannotReachTheFirstPartOfThePath) {
  const float stretch = own.MonsterManager.CoopMaxDistanceUntilOwn();
  Monster &behind = SpawnMonster(10, stretch * 1.5f), &before = SpawnMonster(10, stretch * 0.5f);
  const auto order = [&] {
    for (Player* side : battle->sides) side->MonsterManager.MakeOrderedMonsters();
  };
  order();
  EXPECT_EQ(other.MonsterManager.OrderedMonstersByDistance(), std::vector{&behind});
  EXPECT_EQ(other.MonsterManager.OrderedMonstersByHP(), std::vector{&behind});
  EXPECT_EQ(own.MonsterManager.OrderedMonstersByDistance(), (std::vector{&before, &behind}));
  behind.SetDistance(stretch * 0.7f);  // pushed back onto the first part of the path
  order();
  EXPECT_TRUE(other.MonsterManager.OrderedMonstersByDistance().empty());
}

TEST_F(CoopWavesTest, PartnersTrapsHurtMonstersToo) {
  const int now = GSM.GameTimestamp();
  other.InstallationManager.RequestSetupInstallation(
      1, 0.5f,
      {static_cast<int>(InstallationType::Trap), 1, other.UserId(), now, 0.5f, std::uint8_t{0},
       std::uint8_t{2}, 0.0f, 0.1f, 0.0f, std::int64_t{70}, now + 60'000});
  RunFrames(60);
  ASSERT_EQ(other.InstallationManager.Installations().size(), 1u);
  Monster& monster = SpawnMonster(1'000, other.InstallationManager.Installations()[0]->distance);
  RunFrames(5);
  EXPECT_LT(monster.HP, 1'000);
}

TEST_F(CoopWavesTest, EachBossAppearsTwice) {
  GSM.gameStateInfo.currentBoss = {BossType::Silencer, BossType::Matrix};
  for (Player* side : battle->sides) side->MonsterManager.StartBoss();
  std::vector<int> came;
  for (int tick = 0; tick < 500; ++tick, ++GSM.tick) {
    const int before = GSM.GetSpawnedBossCount();
    for (Player* side : battle->sides) side->MonsterManager.InBoss();
    if (GSM.GetSpawnedBossCount() > before) came.push_back(tick);
    if (tick == 300)
      EXPECT_FALSE(own.MonsterManager.CheckEndCoopWave(true)) << "another boss is still to come";
  }
  EXPECT_EQ(came, (std::vector{0, 110, 220, 330}));
  EXPECT_EQ(DescribeBosses(own), "Boss/Silencer Boss/Silencer Boss/Matrix Boss/Matrix ");
}

class DungeonWavesTest : public WavesTest {
 protected:
  DungeonWavesTest() : WavesTest(GameMode::Dungeon) {}
};

TEST_F(DungeonWavesTest, OverdueBossesStillAppear) {
  MonsterSpawner& spawner = *own.MonsterManager.monsterSpawner;
  while (spawner.GetWaveInfo(GSM.gameStateInfo.waveRound).bossScenarios.size() < 2)
    ASSERT_LT(++GSM.gameStateInfo.waveRound, 100);
  const std::vector<int> due = spawner.GetWaveInfo(GSM.gameStateInfo.waveRound).bossScenarios;
  GSM.gameStateInfo.currentBoss.assign(due.size(), BossType::Hunter);
  own.MonsterManager.StartWave(GSM.tick);
  GSM.tick += due[1] - 10;  // skips the tick of the first boss, as if there was no master then
  std::vector<int> came;
  for (; std::ssize(came) < 2 && own.MonsterManager.TickInWave() < 1'000; ++GSM.tick) {
    const int before = GSM.GetSpawnedBossCount();
    own.MonsterManager.InBoss();
    if (GSM.GetSpawnedBossCount() > before) came.push_back(own.MonsterManager.TickInWave());
  }
  EXPECT_EQ(came, (std::vector{due[1] - 10, due[1]}));
}

TEST_F(CoopWavesTest, EscapedSoulerDisappearsWithoutDamage) {
  const int hp = own.HP;
  own.MonsterManager.SpawnBoss(BossType::Souler, 1'000, 1);
  Monster& souler = *own.MonsterManager.Monsters().back();
  souler.SetDistance(100);
  RunFrames();
  EXPECT_FALSE(souler.IsActive());
  EXPECT_EQ(own.HP, hp);
}

}  // namespace
}  // namespace Viza
