#include "battle/core/towers/king_tower_base.h"
#include "engine/json.h"
#include "fixtures/two_clients.h"
#include "rules/towers/king_skills.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Tests that both clients see the same monsters, aids and installations, and which client applies their
/// effects.
class SharedObjectsTest : public TwoClients {
 protected:
  void SetUp() override {
    TwoClients::SetUp();
    // From now on the room keeps the places of players who disconnect.
    for (TwoWorlds::Player* player : {&a, &b}) SetReady(*player);
  }
  /// Returns the id of the user whose client has written a cell of the board.
  static std::string CellWriterOf(const Viza::Player& side, const char* cell) {
    const auto values = side.photonPlayer->Properties().ToTable().Get<RoomValues>(cell);
    return values.empty() ? "" : *values.front().As<std::string>();
  }
  static std::unique_ptr<GameStateMachine> CreateWaveStateMachine() {
    return std::make_unique<FixedPhaseStateMachine>(GameState::Wave);
  }
  /// Disconnects B, which rejoins the battle after this number of turns.
  Battle& DisconnectBForFrames(int turns,
                               std::unique_ptr<GameStateMachine> (*machine)() = CreateWaveStateMachine) {
    const std::string room = ClientOf(b).CurrentRoom()->Name();
    In(b, [] {
      RoomClient::Instance().Disconnect();
      RoomClient::Instance().Objects().SetPool(nullptr);  // the destructor of Battle also does this
      World::Current().GetStage().ActiveScene().GetHereOrBelow<BattleRunner>()->SetEnabled(false);
    });
    RunFrames(turns);
    In(b, [] { RoomClient::Instance().Connect(); });
    RunFrames(3);
    Battle& again = In(b, [&]() -> Battle& { return CreateBattle(b, machine()); });
    ClientOf(b).simulatedLag = {.jitterMilliseconds = jitterMilliseconds};
    In(b, [&] { RoomClient::Instance().RejoinRoom(room); });
    for (int turn = 0; turn < 100 && !ClientOf(b).IsInRoom(); ++turn) RunFrames();
    RunFrames(loadingTurns);
    In(b, [&] { InitAndStart(again); });
    return again;
  }
  int loadingTurns = 3, jitterMilliseconds = 0;  // while B rejoins the battle
};

TEST_F(SharedObjectsTest, MasterAppliesAidsIfTheBoardsOwnerIsAway) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({1, 1}, VizaType::Fire, 3, VizaCreationType::Default);
  });
  RunFrames(5);
  In(a, [&] { FieldAid::StartToKill({0, 0}, battleA->Player); });
  RunFrames(90);
  EXPECT_EQ(battleB->Player.VizaField.GetNormalTowerFromSlot({1, 1})->dotCount, 2);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(battleB->Player));
  EXPECT_EQ(CellWriterOf(battleB->Player, "field11"), b.userId);

  In(b, [&] { ClientOf(b).Disconnect(); });
  RunFrames(10);
  ASSERT_TRUE(battleA->Opponent.photonPlayer->IsInactive());
  In(a, [&] { FieldAid::StartToKill({0, 0}, battleA->Player); });
  RunFrames(90);
  EXPECT_EQ(battleA->Opponent.VizaField.GetNormalTowerFromSlot({1, 1})->dotCount, 1);
  EXPECT_EQ(CellWriterOf(battleA->Opponent, "field11"), a.userId)
      << "the master should change the field while its owner is away";
}

/// For how many turns B is away, and then loads the battle. The aid arrives 75 turns after its start.
struct Absence {
  int awayTurns, loadingTurns, jitterMilliseconds;
};
struct RejoiningTest : SharedObjectsTest, testing::WithParamInterface<Absence> {};

TEST_P(RejoiningTest, AidActsOnceWhenTheBoardsOwnerRejoins) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({1, 1}, VizaType::Fire, 5, VizaCreationType::Default);
  });
  RunFrames(5);
  In(a, [&] { FieldAid::StartToKill({0, 0}, battleA->Player); });
  RunFrames(5);
  loadingTurns = GetParam().loadingTurns;
  jitterMilliseconds = GetParam().jitterMilliseconds;
  Battle& again = DisconnectBForFrames(GetParam().awayTurns);
  RunFrames(20);
  EXPECT_EQ(again.Opponent.Support.size(), 1u) << "the last effects of the aid should still play";
  EXPECT_EQ(again.Player.VizaField.GetNormalTowerFromSlot({1, 1})->dotCount, 4);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(again.Player));
}
// In the last case, B only receives the aid after its battle has started.
INSTANTIATE_TEST_SUITE_P(Absences, RejoiningTest,
                         testing::Values(Absence{90, 3, 0}, Absence{30, 60, 0}, Absence{90, 0, 200}));

TEST_F(SharedObjectsTest, ADieRemovedWhileItsOwnerWasAwayStaysRemoved) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({1, 1}, VizaType::Fire, 1, VizaCreationType::Default);
  });
  RunFrames(5);
  In(a, [&] { FieldAid::StartToKill({0, 0}, battleA->Player); });
  RunFrames(5);
  Battle& again = DisconnectBForFrames(90);
  RunFrames(20);
  EXPECT_EQ(again.Opponent.Support.size(), 1u) << "the last effects of the aid should still play";
  EXPECT_EQ(again.Player.VizaField.GetNormalTowerFromSlot({1, 1}), nullptr);
}

TEST_F(SharedObjectsTest, EachBossShotHitsOnce) {
  for (Battle* battle : {battleA, battleB}) battle->GSM->gameStateInfo.gameState = GameState::Boss;
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({1, 1}, VizaType::Soul, 3, VizaCreationType::Default);
  });
  RunFrames(5);
  In(a, [&] {
    battleA->Opponent.MonsterManager.SpawnBoss(BossType::Hunter, 1'000'000, 1);
    battleA->Opponent.MonsterManager.MakeOrderedMonsters();
  });
  RunFrames(50 * 4);  // two seconds until the boss shoots, and one and a half until the shot arrives
  EXPECT_EQ(battleB->Player.VizaField.VizaCount(VizaType::Soul), 2);
  EXPECT_EQ(battleB->Player.SPMine, 100 + 3 * 100) << "a Soul should pay for each hit";
}

TEST_F(SharedObjectsTest, ClientThatIsNotMasterShowsItsKillReward) {
  std::vector<Cue> seen;
  battleB->cueQueue = &seen;
  In(a, [&] { battleA->Opponent.MonsterManager.Spawn(MonsterType::Big, Owner::Opponent, 100, 1); });
  RunFrames(5);
  In(a, [&] { battleA->Opponent.MonsterManager.Monsters()[0]->Kill(&battleA->Opponent); });
  RunFrames(5);
  battleB->cueQueue = nullptr;
  const auto gain = std::ranges::find(seen, std::string_view("Text/GainedSP"), &Cue::name);
  ASSERT_NE(gain, seen.end());
  EXPECT_EQ(gain->number, 50);
}

/// The parameter is the phase that ends: a wave, or the fight against its boss.
struct EndOfRoundTest : SharedObjectsTest, testing::WithParamInterface<GameState> {};

TEST_P(EndOfRoundTest, RemovedMonstersPayNoReward) {
  for (TwoWorlds::Player* player : {&a, &b})
    In(*player, [&] {
      Battle& battle = InitAndStart(CreateBattle(*player, GameStateMachine::Create(GameMode::Battle)));
      battle.GSM->gameStateInfo = {
          .gameState = GetParam(), .currentStateProgress = PhaseStep::Fighting, .waveRound = 1};
      battle.GSM->gameStateInfo.startServerTimestamp = battle.GSM->GameTimestamp();
      (player == &a ? battleA : battleB) = &battle;
    });
  In(a, [&] { battleA->Opponent.MonsterManager.Spawn(MonsterType::Big, Owner::Opponent, 100, 1); });
  RunFrames(5);
  const std::ptrdiff_t count = std::ssize(battleB->Player.MonsterManager.Monsters()) +
                               std::ssize(battleB->Opponent.MonsterManager.Monsters());
  ASSERT_GT(count, 0);
  std::vector<Cue> seen;
  battleB->cueQueue = &seen;
  // Advances the battle's clock by 1,000 seconds, which ends the phase.
  for (const Battle* battle : {battleA, battleB}) battle->GSM->pausedTimestamp -= 1'000'000;
  RunFrames(5);
  battleB->cueQueue = nullptr;
  EXPECT_EQ(std::ranges::count(seen, std::string_view("Effect/DeadMonsterNormal"), &Cue::name), count);
  EXPECT_EQ(std::ranges::count(seen, std::string_view("Text/GainedSP"), &Cue::name), 0);
}
INSTANTIATE_TEST_SUITE_P(Rounds, EndOfRoundTest, testing::Values(GameState::Wave, GameState::Boss));

TEST_F(SharedObjectsTest, BothClientsShowASnipersInstantKill) {
  In(a, [&] { battleA->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 700, 1); });
  RunFrames(5);
  std::array<std::vector<Cue>, 2> seen;
  battleA->cueQueue = &seen[0], battleB->cueQueue = &seen[1];
  In(a, [&] {
    battleA->Opponent.MonsterManager.Monsters()[0]->ApplyDebuff(battleA->Opponent, DebuffTrait::Sniper, {},
                                                                1);
  });
  RunFrames(5);
  battleA->cueQueue = battleB->cueQueue = nullptr;
  for (Viza::Player* side : {&battleA->Opponent, &battleB->Player})
    EXPECT_GT(side->MonsterManager.DPSCalculator.GetDPS(side->battle.GSM->GameTimestamp() + 1'000), 0);
  for (const std::vector<Cue>& cues : seen) {
    EXPECT_EQ(std::ranges::count(cues, std::string_view("Effect/InstantDeath"), &Cue::name), 1);
    EXPECT_EQ(std::ranges::count(cues, 700, &Cue::number), 1)
        << "the number shown should be the hit points that the monster had left";
  }
}

TEST_F(SharedObjectsTest, OnlyOneClientContinuesAGhost) {
  for (int column = 0; column < 4; ++column)
    In(b, [&] {
      battleB->Player.VizaField.PlaceNormalTower({0, column}, VizaType::Wind, 1, VizaCreationType::Default);
    });
  RunFrames(5);
  In(a, [&] { FieldAid::StartToGhost({0, 0}, {0, 0}, VizaType::Wind, battleA->Player, 3, true); });
  RunFrames(40 + 20 + 10);
  for (const Viza::Player* sender : {&battleA->Player, &battleB->Opponent})
    EXPECT_EQ(std::ranges::count_if(sender->Support, &Aid::Active), 1);
  RunFrames(100);
  EXPECT_EQ(battleB->Player.VizaField.VizaCount(VizaType::Wind), 1);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(battleB->Player));
}

TEST_F(SharedObjectsTest, NewMasterContinuesWithTheSameMonsters) {
  for (TwoWorlds::Player* player : {&a, &b}) ClientOf(*player).simulatedLag = {.delayMilliseconds = 100};
  In(a, [&] {
    battleA->Player.MonsterManager.SpawnBoss(BossType::Snake, 900, 1);
    battleA->Player.MonsterManager.SpawnBoss(BossType::Souler, 1'000, 8);
    Monster& souler = *battleA->Player.MonsterManager.Monsters()[1];
    souler.Kill(&battleA->Player);  // the Souler comes back stronger
    souler.Damage(1'200, {}, false, VizaType::Fire, nullptr);
  });
  RunFrames(50 * 4);  // time for the snake to grow its tail
  const auto& monsters = battleB->Opponent.MonsterManager.Monsters();
  ASSERT_EQ(monsters.size(), 3u);
  In(a,
     [&] { battleA->Player.MonsterManager.Monsters()[0]->Damage(500, {}, false, VizaType::Fire, nullptr); });
  TakeMasterFrom(a);
  for (int turn = 0; turn < 50 * 5; ++turn) {
    RunFrames();
    if (ClientOf(b).IsMaster()) ASSERT_EQ(monsters[0]->HP, 400) << turn;
  }
  EXPECT_TRUE(ClientOf(b).IsMaster());
  EXPECT_EQ(monsters.size(), 3u) << "a part of the snake must not grow twice";
  EXPECT_EQ(monsters[1]->sp, 1'600) << "the new master should know the reward for the Souler";
  EXPECT_EQ(monsters[1]->fullHP, 2'000)
      << "the new master should know the Souler's full hit points, although it has only seen it damaged";
  EXPECT_EQ(battleA->Player.MonsterManager.Monsters().size(), 3u);
}

/// The master applies the skills of the kings. A new master must apply a skill that the old one has missed.
/// It must not repeat a skill that was already applied.
TEST_F(SharedObjectsTest, NewMasterAppliesASkillOnlyIfItWasMissed) {
  for (const bool isHeard : {true, false}) {
    SCOPED_TRACE(isHeard);
    KingTowerBase& king = *battleB->Player.VizaField.KingTower();
    king.OwnSkills.clear();
    king.AppliedSkill.clear();
    In(b, [&] {
      king.OwnSkills.push_back(SkillImpl::CreateSkill(KingSkills::All().at(VimoSkill::FrostNova), 1));
    });
    king.InitSkillTimeStamp(battleB->GSM->GameTimestamp() - 60'000);
    if (!isHeard)  // stops A's battle, so that A misses the skill
      In(a,
         [] { World::Current().GetStage().ActiveScene().GetHereOrBelow<BattleRunner>()->SetEnabled(false); });
    RunFrames(50);
    In(b, [&] { ASSERT_TRUE(king.TryCastFirstSkill(battleB->GSM->GameTimestamp())); });
    RunFrames(isHeard ? 50 : 50 * 6);
    TakeMasterFrom(a);
    RunFrames(5);
    EXPECT_EQ(battleB->Player.InstallationManager.movingInstallations.size(), isHeard ? 0u : 1u);
    if (isHeard) TakeMasterFrom(b);
    RunFrames(5);
  }
}

/// B applies a skill as the master. Then A, whose battle has stopped, is master for a moment. When B is
/// master again, it must not repeat the skill.
TEST_F(SharedObjectsTest, ReturningMasterDoesNotRepeatASkill) {
  TakeMasterFrom(a);
  In(a, [] { World::Current().GetStage().ActiveScene().GetHereOrBelow<BattleRunner>()->SetEnabled(false); });
  RunFrames(50 * 6);
  KingTowerBase& king = *battleB->Player.VizaField.KingTower();
  king.OwnSkills.clear();
  In(b, [&] {
    king.OwnSkills.push_back(SkillImpl::CreateSkill(KingSkills::All().at(VimoSkill::FrostNova), 1));
  });
  king.InitSkillTimeStamp(battleB->GSM->GameTimestamp() - 60'000);
  In(b, [&] { ASSERT_TRUE(king.TryCastFirstSkill(battleB->GSM->GameTimestamp())); });
  RunFrames(2);
  TakeMasterFrom(b);
  RunFrames(2);
  TakeMasterFrom(a);
  RunFrames(2);
  EXPECT_EQ(battleB->Player.InstallationManager.movingInstallations.size(), 1u);
}

TEST_F(SharedObjectsTest, NewMasterUsesUnusedInstallationKeys) {
  int last = 0;
  for (int i = 0; i < 5; ++i) last = In(a, [&] { return battleA->GetUniqueInstallationKey(); });
  TakeMasterFrom(a);
  RunFrames(5);
  EXPECT_GT(In(b, [&] { return battleB->GetUniqueInstallationKey(); }), last);
}

TEST_F(SharedObjectsTest, WebExpiresOnTimeWithALateNewMaster) {
  battleA->GSM->tick += 50 * 240;  // as if B had rejoined four minutes after the start
  In(a, [&] {
    battleA->Player.MonsterManager.Spawn(MonsterType::Normal, Owner::Player, 1'000, 1);
    Monster& monster = *battleA->Player.MonsterManager.Monsters()[0];
    monster.ApplyDebuff(battleA->Player, DebuffTrait::Web, {.powerUp = 1}, 1);
    monster.ApplyDebuff(battleA->Player, DebuffTrait::BoxerStun, {.powerUp = 1}, 1);
  });
  RunFrames(20);
  const Monster& monster = *battleB->Opponent.MonsterManager.Monsters()[0];
  const float held = monster.distance;
  TakeMasterFrom(a);
  RunFrames(50 * 2);
  EXPECT_NEAR(monster.distance, held, 0.1f);
  RunFrames(50 * 3);
  EXPECT_GT(monster.distance, held + 0.5f);
}

TEST_F(SharedObjectsTest, WebExpiresAfterBothPlayersWereAway) {
  battleA->GSM->tick += 50 * 240;
  In(a, [&] {
    battleA->Player.MonsterManager.Spawn(MonsterType::Normal, Owner::Player, 1'000, 1);
    battleA->Player.MonsterManager.Monsters()[0]->ApplyDebuff(battleA->Player, DebuffTrait::Web,
                                                              {.powerUp = 1}, 1);
  });
  RunFrames(20);
  In(a, [] { RoomClient::Instance().Disconnect(); });
  Battle& again = DisconnectBForFrames(5);
  ASSERT_TRUE(again.IsMaster());
  const Monster& monster = *again.Opponent.MonsterManager.Monsters().at(0);
  const float held = monster.distance;
  RunFrames(50 * 5);
  EXPECT_GT(monster.distance, held + 0.5f);
}

TEST_F(SharedObjectsTest, PlayerLeavesAnEndedBattleWithoutResult) {
  In(a, [] {
    const GameStateInfo end{.gameState = GameState::Ending};
    RoomClient::Instance().CurrentRoom()->SetProperties({{"gsi", WriteJson(end, JsonEnumFormat::Numbers)}});
  });
  RunFrames(2);
  In(a, [] { RoomClient::Instance().Disconnect(); });
  Battle& again = DisconnectBForFrames(5, [] { return GameStateMachine::Create(GameMode::Battle); });
  bool isAborted = false;
  again.Aborted.Add(&again, [&] { isAborted = true; });
  In(b, [&] { again.GSM->Init(); });
  EXPECT_TRUE(isAborted);
}

TEST_F(SharedObjectsTest, RejoiningPlayerSeesInstallations) {
  const auto lay = [&](int id, int seconds) {
    const int now = battleA->GSM->GameTimestamp();
    battleA->Opponent.InstallationManager.RequestSetupInstallation(
        id, 0.5f,
        {static_cast<int>(InstallationType::Block), id, b.userId, now, 0.5f, std::uint8_t{0}, std::uint8_t{1},
         now + seconds * 1'000});
  };
  In(a, [&] {
    lay(1, 60);
    lay(2, 2);
  });
  RunFrames(20);
  EXPECT_EQ(battleB->Player.InstallationManager.Installations().size(), 2u);
  RunFrames(150);
  EXPECT_EQ(battleB->Player.InstallationManager.Installations().size(), 1u);
  EXPECT_EQ(battleA->Opponent.InstallationManager.Installations().size(), 1u);

  Battle& again = DisconnectBForFrames(3);
  ASSERT_EQ(again.Player.InstallationManager.Installations().size(), 1u);
  RunFrames();
  const MonoInstallation& block = *again.Player.InstallationManager.Installations().front();
  EXPECT_EQ(block.InstallationId, 1);
  EXPECT_EQ(block.scale, 1) << "the block landed long ago, so it should have its full size";
}

TEST_F(SharedObjectsTest, OnlyTheMasterCreatesObjectsOnThePaths) {
  In(b, [&] {
    battleB->Player.InstallationManager.RequestSetupInstallation(
        7, 0.5f,
        {static_cast<int>(InstallationType::Block), 7, a.userId, 1'000, 0.5f, std::uint8_t{0},
         std::uint8_t{1}, 100'000});
    battleB->Instantiate("Enemy/Normal", {b.userId, b.userId, std::int64_t{5}, std::int64_t{1}, 9'999});
  });
  RunFrames(5);
  for (const Battle* battle : {battleA, battleB})
    for (const Viza::Player* side : battle->sides) {
      EXPECT_TRUE(side->InstallationManager.Installations().empty());
      EXPECT_EQ(std::ranges::count_if(side->MonsterManager.Monsters(), &Monster::IsActive), 0);
    }
}

}  // namespace
}  // namespace Viza
