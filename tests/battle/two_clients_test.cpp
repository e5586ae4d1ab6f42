#include "fixtures/two_clients.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

TEST_F(TwoClients, BothSeeTheSameBoardsNumbersAndBuffs) {
  In(a, [&] {
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(battleA->Player.Summon());
    EXPECT_FALSE(battleA->Player.Summon()) << "the 100 points are spent";
  });
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({1, 1}, VizaType::Speed, 4, VizaCreationType::Default);
    battleB->Player.VizaField.PlaceNormalTower({1, 2}, VizaType::Fire, 1, VizaCreationType::Default);
  });
  RunFrames(10);
  EXPECT_EQ(DescribeBoard(battleB->Opponent), DescribeBoard(battleA->Player));
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(battleB->Player));
  EXPECT_EQ(battleB->Opponent.SPMine, 0);
  EXPECT_EQ(battleB->Opponent.SCost, 50);
  const SlotBuff& buff = battleB->Player.VizaField.FindSlot({1, 2})->buff;
  EXPECT_FLOAT_EQ(buff.GetBuff(SlotBuffType::SpeedUp), 0.04f)
      << "the master should calculate the buffs of both sides";

  In(a, [&] { battleA->Opponent.Damage(1); });
  In(b, [&] { battleB->Player.Damage(1); });  // no effect, because B isn't the master
  In(b, [&] { battleB->Player.VizaField.RemoveNormalTower({1, 1}, VizaCreationType::Default); });
  RunFrames(10);
  EXPECT_EQ(battleB->Player.HP, 999'999'999);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(battleB->Player));
  EXPECT_EQ(buff.GetBuff(SlotBuffType::SpeedUp), 0);
}

TEST_F(TwoClients, PausePreventsSummonsAndPowerUps) {
  In(a, [&] {
    Viza::Player& side = battleA->Player;
    side.AddSPMine(100);
    EXPECT_TRUE(side.Summon());
    for (const bool isPaused : {true, false}) {
      battleA->GSM->pause = isPaused;
      side.PowerUp(1);
      EXPECT_EQ(side.HandPowerUp.At(1), isPaused ? 1 : 2);
      EXPECT_EQ(side.Summon(), !isPaused);
    }
  });
}

/// The player removes a die, as when merging, while the master replaces it. Both clients must show the same
/// board afterwards.
TEST_F(TwoClients, BothShowTheLastChangeOfASlot) {
  const auto place = [](Battle& battle, Viza::Player& side, VizaType type) {
    for (const FieldPosition at : {FieldPosition{0, 0}, {0, 1}})
      side.VizaField.PlaceNormalTower(at, type, type == VizaType::Fire ? 2 : 1, VizaCreationType::Default);
    battle.OnFixedStep();
  };
  In(b, [&] { place(*battleB, battleB->Player, VizaType::Electric); });
  RunFrames(10);
  In(a, [&] { place(*battleA, battleA->Opponent, VizaType::Fire); });
  In(b, [&] { battleB->Player.VizaField.RemoveNormalTower({0, 0}, VizaCreationType::Merge); });
  RunFrames(10);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(battleB->Player));
}

TEST_F(TwoClients, DieReplacesARockThatAppearsAtTheSameTime) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 4}, VizaType::Fire, 1, VizaCreationType::PlayerSummon);
  });
  In(a, [&] { battleA->Opponent.VizaField.InstallGimmickForCoop(); });
  RunFrames(10);
  for (Viza::Player* side : {&battleA->Opponent, &battleB->Player}) {
    EXPECT_TRUE(side->VizaField.FindSlot({0, 4})->viza);
    EXPECT_FALSE(side->VizaField.FindSlot({0, 4})->gimmick);
    EXPECT_TRUE(side->VizaField.FindSlot({1, 4})->gimmick);
  }
}

TEST_F(TwoClients, FullDiceAreCountedForTheirOwner) {
  In(a, [&] {
    for (Viza::Player* side : battleA->sides)
      side->VizaField.PlaceNormalTower({0, 0}, VizaType::Fire, 7, VizaCreationType::Growth);
  });
  RunFrames(10);
  for (const Viza::Player* side :
       {&battleA->Player, &battleA->Opponent, &battleB->Player, &battleB->Opponent})
    EXPECT_EQ(side->Dot7SummonedCount, 1);
}

TEST_F(TwoClients, RejoiningPlayerSeesTheSameBoards) {
  In(a, [&] { battleA->Player.Summon(); });
  In(b, [&] { battleB->Player.Summon(); });
  RunFrames(10);
  Battle* again = BeginBattle(b);
  EXPECT_EQ(DescribeBoard(again->Player), DescribeBoard(battleB->Player));
  EXPECT_EQ(DescribeBoard(again->Opponent), DescribeBoard(battleB->Opponent));
  EXPECT_EQ(again->Player.SPMine, 90);
}

/// B's connection is lost, but the server only notices this after some seconds. An aid that is flying to B's
/// die must still change it, and only once.
TEST_F(TwoClients, AidsReachAPlayerWithALostConnection) {
  constexpr FieldPosition kFrom{0, 0}, kTo{1, 1};
  const struct {
    const char* what;
    std::function<void()> start;
    std::string then;
  } aids[] = {
      {"the aid of a Ninja", [&] { FieldAid::StartToKill(kFrom, battleA->Player); }, "Wind3"},
      {"the aid of a Medic", [&] { FieldAid::StartToCure(kFrom, battleA->Player); }, "Wind5"},
      {"the aid of a Rebuilder",
       [&] { FieldAid::StartToGhost(kFrom, kTo, VizaType::Wind, battleA->Player, 1, true); }, ""},
      {"the aid of a rock",
       [&] { FieldAid::StartChange(kFrom, Gimmick::Types::Rock, ItemTypes::Change, battleA->Player); }, ""},
      {"the aid of B's own Blender", {}, "Wind5"},
  };
  const auto playWithoutB = [this](int seconds) {
    for (int turn = 0; turn < 50 * seconds; ++turn) {
      now += 20;
      services.Step(now, a.world.GetClock().UnixSeconds());
      a.world.RunFrame(0.02f);
    }
  };
  const auto seen = [&] {
    const NormalTowerBase& viza = *battleA->Opponent.VizaField.GetNormalTowerFromSlot(kTo);
    return std::string(NameOf(viza.vizaType)) + std::to_string(viza.dotCount);
  };
  // Begins the battle, so that B can rejoin.
  for (TwoWorlds::Player* player : {&a, &b}) SetReady(*player);
  for (const auto& [what, start, then] : aids) {
    SCOPED_TRACE(what);
    In(b, [&] {
      battleB->Player.VizaField.PlaceNormalTower(kTo, VizaType::Wind, 4, VizaCreationType::Default);
    });
    RunFrames(5);
    start ? In(a, start) : In(b, [&] { FieldAid::StartToBlender(kFrom, battleB->Player, 1); });
    RunFrames(5);
    playWithoutB(6);
    EXPECT_EQ(seen(), "Wind4");
    In(b, [] { RoomClient::Instance().Disconnect(); });
    RunFrames(10);
    const std::string changed = seen();
    EXPECT_EQ(changed.starts_with("Wind") ? changed : "", then);
    In(b, [] { RoomClient::Instance().Connect(); });
    RunFrames(5);
    In(b, [] { RoomClient::Instance().RejoinRoom("kr-1-GB-7"); });
    RunFrames(5);
    battleB = RejoinBattle(b);
    RunFrames(150);
    EXPECT_EQ(DescribeBoard(battleB->Player), DescribeBoard(battleA->Opponent))
        << "the aid must only act once";
    EXPECT_EQ(seen(), changed);
  }
}

/// The owner moves a die just before it grows. It must still grow on time.
TEST_F(TwoClients, SwitchDoesNotDelayGrowth) {
  for (TwoWorlds::Player* player : {&a, &b}) ClientOf(*player).simulatedLag = {.delayMilliseconds = 40};
  VizaField& field = battleB->Player.VizaField;
  In(b, [&] {
    field.PlaceNormalTower({0, 0}, VizaType::Growth, 2, VizaCreationType::Default);
    field.PlaceNormalTower({0, 1}, VizaType::Switch, 2, VizaCreationType::Default);
  });
  RunFrames(15 * 50 - 2);
  ASSERT_EQ(field.GetNormalTowerFromSlot({0, 0})->vizaType, VizaType::Growth);
  In(b, [&] { field.GetNormalTowerFromSlot({0, 1})->MergeTo(*field.GetNormalTowerFromSlot({0, 0})); });
  RunFrames(20);
  EXPECT_EQ(field.GetNormalTowerFromSlot({0, 1})->dotCount, 3);
}

/// The master's battle restarts while the laser is charging. The laser must not begin to charge from the
/// start again.
TEST_F(TwoClients, LaserKeepsChargingWhileTheMasterIsAway) {
  for (const float before : {10.5f, 19.0f}) {  // the first beam comes after 11 s, the second one after 22 s
    SCOPED_TRACE(before);
    In(a, [&] {
      battleA->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Laser, 1, VizaCreationType::Default);
    });
    RunFrames(static_cast<int>(50 * before));
    battleA = RejoinBattle(a);
    const NormalTowerBase& laser = *battleA->Player.VizaField.GetNormalTowerFromSlot({0, 0});
    const int phase = laser.phase;
    RunFrames(before < 11 ? 35 : 160);
    EXPECT_EQ(laser.phase, phase + 1);
  }
}

TEST_F(TwoClients, KingsSkillStaysActiveAfterRejoining) {
  const auto skill = [&] { return battleB->Player.VizaField.KingTower()->GetFirstActiveSkill(); };
  In(b, [&] {
    RoomMember& own = *RoomClient::Instance().CurrentRoom()->LocalMember();
    own.SetProperties({{"king0_KingType", static_cast<int>(KingTowerType::Iron)},
                       {"activeSkillTrigger", RoomValues{own.UserId(), -60'000}}});
  });
  RunFrames(5);
  battleB = RejoinBattle(b);
  ASSERT_TRUE(skill());
  EXPECT_FALSE(skill()->IsEffecting) << "the skill has loaded, but isn't active";
  In(b, [&] {
    KingTowerBase& king = *battleB->Player.VizaField.KingTower();
    ASSERT_TRUE(king.TryCastFirstSkill(battleB->GSM->GameTimestamp()));
  });
  RunFrames(10);
  battleB = RejoinBattle(b);
  RunFrames(2);
  EXPECT_TRUE(skill()->IsEffecting);
  RunFrames(static_cast<int>(50 * skill()->SkillDuration));
  EXPECT_FALSE(skill()->IsEffecting);
}

/// A client can miss the message that the battle has begun. It must then open the battle when it receives a
/// later state from the master.
TEST_F(TwoClients, BattleOpensAfterAMissedStartMessage) {
  int opened = 0;
  battleB->GSM->Loaded.Add(battleB, [&] { ++opened; });
  In(a, [&] {
    battleA->GSM->gameStateInfo.loaded = true;
    battleA->GSM->StartBoss();  // sends the whole state
  });
  RunFrames(10);
  EXPECT_EQ(opened, 1);
}

TEST_F(TwoClients, NewMasterDoesNotSkipARound) {
  Battle& battle = In(b, [&]() -> Battle& {
    return InitAndStart(CreateBattle(b, GameStateMachine::Create(GameMode::Battle)));
  });
  In(a, [&] {
    battleA->GSM->gameStateInfo.gameState = GameState::SelectingBoss;
    battleA->GSM->gameStateInfo.waveRound = 3;
    battleA->GSM->StartBoss();  // sends the whole state
  });
  RunFrames(10);
  In(b, [&] { battle.GSM->OnRoomPropChanged(ClientOf(b).CurrentRoom()->Properties().ToTable()); });
  RunFrames(10);  // B starts each step from the state that the master has sent
  TakeMasterFrom(a);
  RunFrames(10);
  EXPECT_EQ(battle.GSM->gameStateInfo.waveRound, 4);
  EXPECT_EQ(battle.GSM->gameStateInfo.currentStateProgress, PhaseStep::Announced);
}

TEST_F(TwoClients, MonstersStayInSyncAcrossMasterChanges) {
  for (TwoWorlds::Player* player : {&a, &b})
    ClientOf(*player).simulatedLag = {
        .delayMilliseconds = 150, .jitterMilliseconds = 20, .lossFraction = 0.05f};
  using enum VizaType;
  constexpr std::array kBoard{Fire, Electric, Frozen, Infect, Speed, Digital, Fire, Frozen, Electric, Infect};
  const auto inBothBattles = [&](auto&& act) {
    In(a, [&] { act(*battleA); });
    In(b, [&] { act(*battleB); });
  };
  inBothBattles([&](Battle& battle) {
    for (int slot = 0; slot < std::ssize(kBoard); ++slot)
      battle.Player.VizaField.PlaceNormalTower({slot / 5, slot % 5}, kBoard[static_cast<std::size_t>(slot)],
                                               3, VizaCreationType::Default);
  });
  const auto play = [&](int steps) {
    for (int step = 0; step < steps; ++step) {
      inBothBattles([&](Battle& battle) {
        if (!battle.IsMaster() || step % 5 != 0) return;
        for (Viza::Player* side : battle.sides)
          if (side->MonsterManager.Monsters().size() < 25)
            side->MonsterManager.Spawn(MonsterType::Normal, side->owner, 2'500, 1);
      });
      RunFrames();
    }
  };
  const auto expectSameMonsters = [](Viza::Player& side, Viza::Player& seen) {
    int alone = 0;  // number of monsters that only one client has, because they have just appeared or died
    const auto& twins = seen.MonsterManager.Monsters();
    for (const Monster* monster : side.MonsterManager.Monsters()) {
      const auto twin = std::ranges::find(twins, monster->Id(), &Monster::Id);
      if (twin == twins.end()) {
        ++alone;
      } else {
        EXPECT_NEAR((*twin)->distance, monster->distance, 1)
            << "a monster that has just appeared may be two seconds behind";
      }
    }
    EXPECT_LE(alone, 5);
    EXPECT_GE(twins.size(), 20u);
  };
  for (const int seconds : {10, 10, 1, 10}) {
    play(50 * seconds);
    expectSameMonsters(battleA->Player, battleB->Opponent);
    expectSameMonsters(battleA->Opponent, battleB->Player);
    if (seconds == 10) TakeMasterFrom(a);
  }
  EXPECT_TRUE(ClientOf(b).IsMaster());
}

/// The room must be able to store the mines of both sides. A mine only disappears when a monster or a newer
/// mine comes, so a full room would refuse all new ones until then.
TEST_F(TwoClients, MinesDontPreventNewOnes) {
  for (TwoWorlds::Player* player : {&a, &b}) SetReady(*player);
  for (const auto& [player, battle] : {std::pair{&a, battleA}, {&b, battleB}})
    In(*player, [&] {
      for (int slot = 0; slot < 12; ++slot)
        battle->Player.VizaField.PlaceNormalTower({slot / 5, slot % 5}, VizaType::Landmine, 3,
                                                  VizaCreationType::Default);
    });
  const auto newestMines = [&] {
    std::vector<int> ids;
    for (const Viza::Player* side : battleB->sides) {
      ids.push_back(0);
      for (const auto& mine : side->InstallationManager.Installations())
        ids.back() = std::max(ids.back(), mine->InstallationId);
    }
    return ids;
  };
  RunFrames(50 * 50);
  const std::vector<int> before = newestMines();
  RunFrames(50 * 5);
  for (std::size_t side = 0; side < 2; ++side) {
    EXPECT_EQ(battleB->sides[side]->InstallationManager.Installations().size(),
              InstallationManager::kMaxLandmines);
    EXPECT_GT(newestMines()[side], before[side]);
  }
}

}  // namespace
}  // namespace Viza
