#include "fixtures/two_clients.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class DiceSyncTest : public TwoClients {
 protected:
  /// Describes how a side's dice look, one per line, to compare the views of two clients.
  static std::string DescribeDice(Viza::Player& side) {
    std::ostringstream text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) {
      if (!slot.viza) continue;
      const VizaLook look = slot.viza->Look();
      text << NameOf(slot.viza->vizaType) << slot.viza->dotCount << " face " << look.imageIndex << " number "
           << look.shownNumber << (look.strong ? " strong" : "") << (look.skillActive ? " skilled" : "")
           << (look.beam ? " shines" : "") << " satellites " << look.satellites.size() << '\n';
    }
    return text.str();
  }
  /// Places dice of these kinds on both boards, with different pips.
  void PlaceAll(std::span<const VizaType> kinds) {
    const auto place = [&](Battle& battle) {
      for (int slot = 0; slot < std::ssize(kinds); ++slot)
        battle.Player.VizaField.PlaceNormalTower({slot / 5, slot % 5}, kinds[static_cast<std::size_t>(slot)],
                                                 1 + slot % 7, VizaCreationType::Default);
    };
    In(a, [&] { place(*battleA); });
    In(b, [&] { place(*battleB); });
  }
};

TEST_F(DiceSyncTest, EachKindLooksTheSameOnBothClients) {
  std::vector<VizaType> kinds;
  for (const auto& type : kValues<VizaType>)
    if (TowerFactory::Contains(type.value)) kinds.push_back(type.value);
  for (std::size_t from = 0; from < kinds.size(); from += 15) {
    PlaceAll(std::span(kinds).subspan(from, std::min<std::size_t>(15, kinds.size() - from)));
    int late = 0;  // how often the clients differed, because changes were still on their way
    for (int look = 0; look < 60; ++look) {
      if (look % 5 == 0)
        In(a, [&] {
          for (Viza::Player* side : battleA->sides)
            side->MonsterManager.Spawn(MonsterType::Normal, side->owner, 1'000'000, 1);
        });
      RunFrames(10);
      if (DescribeDice(battleA->Player) == DescribeDice(battleB->Opponent) &&
          DescribeDice(battleA->Opponent) == DescribeDice(battleB->Player))
        continue;
      EXPECT_LT(++late, 4) << "A's field, seen by A:\n"
                           << DescribeDice(battleA->Player) << "A's field, seen by B:\n"
                           << DescribeDice(battleB->Opponent) << "B's field, seen by A:\n"
                           << DescribeDice(battleA->Opponent) << "B's field, seen by B:\n"
                           << DescribeDice(battleB->Player);
    }
  }
}

TEST_F(DiceSyncTest, ArchitectStaysReadyWhenTheMasterRejoins) {
  const FieldPosition at{0, 0};
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower(at, VizaType::Architect, 1, VizaCreationType::Default);
  });
  RunFrames(50 * 13);
  const NormalTowerBase& own = *battleB->Player.VizaField.GetNormalTowerFromSlot(at);
  ASSERT_EQ(own.phase, 1);
  const Battle* again = RejoinBattle(a);
  RunFrames(10);
  EXPECT_EQ(own.phase, 1);
  EXPECT_EQ(again->sides[1]->VizaField.VizaSlots()[0].viza->phase, 1);
}

TEST_F(DiceSyncTest, MovedArchitectIsRepairedWhenTheMasterRejoins) {
  const FieldPosition at{0, 0}, beside{0, 1};
  VizaField& board = battleB->Player.VizaField;
  In(b, [&] { board.PlaceNormalTower(at, VizaType::Architect, 1, VizaCreationType::Default); });
  RunFrames(50 * 13);
  In(b, [&] {
    board.PlaceNormalTower(beside, VizaType::Switch, 1, VizaCreationType::Default);
    EXPECT_TRUE(board.GetNormalTowerFromSlot(beside)->MergeTo(*board.GetNormalTowerFromSlot(at)));
    EXPECT_TRUE(board.GetNormalTowerFromSlot(at)->MergeTo(*board.GetNormalTowerFromSlot(beside)));
  });
  RunFrames(10);
  ASSERT_EQ(board.GetNormalTowerFromSlot(at)->phase, 0);
  RejoinBattle(a);
  RunFrames(50 * 13);
  EXPECT_EQ(board.GetNormalTowerFromSlot(at)->phase, 1)
      << "the Architect should be ready after its repair time";
  RejoinBattle(a);
  RunFrames(10);
  EXPECT_EQ(board.GetNormalTowerFromSlot(at)->phase, 1)
      << "the Architect should still be ready after its master has come back";
}

/// The master controls the timing of a Reactor and a Laser. The other client must show the same timing,
/// because it would continue with it as the next master.
class DiceTimingSyncTest : public TwoClients {
 protected:
  DiceTimingSyncTest()
      : TwoClients({VizaType::Reactor, VizaType::Laser, VizaType::Fire, VizaType::Wind, VizaType::Std1}) {}
  static NormalTowerBase& DieAt(Viza::Player& side, int column) {
    return *side.VizaField.GetNormalTowerFromSlot({0, column});
  }
};

TEST_F(DiceTimingSyncTest, SatellitesAndLasersStayInSync) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Reactor, 1, VizaCreationType::Default);
    battleB->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  In(a, [&] { battleA->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000, 1); });
  RunFrames(100);
  In(b, [&] { battleB->Player.HandPowerUp[0] += 2; });  // the satellites turn faster
  for (int look = 0; look < 10; ++look) {
    RunFrames(37);
    const NormalTowerBase &own = DieAt(battleB->Player, 0), &seen = DieAt(battleA->Opponent, 0);
    const Vec2 arm = own.Look().satellites[0] - own.centre, turned = seen.centre - seen.Look().satellites[0];
    EXPECT_LT((arm - turned).Length(), 0.1f);
    EXPECT_NEAR(DieAt(battleB->Player, 1).State(), DieAt(battleA->Opponent, 1).State(), 0.2);
  }
}

TEST_F(DiceTimingSyncTest, SatellitesStayInSyncAfterAMasterChange) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Reactor, 1, VizaCreationType::Default);
  });
  RunFrames(100);
  In(b, [&] { battleB->Player.HandPowerUp[0] += 2; });
  RunFrames(37);
  Battle& again = *RejoinBattle(a);
  RunFrames(10);
  TakeMasterFrom(a);
  RunFrames(10);
  const NormalTowerBase &own = DieAt(battleB->Player, 0), &seen = DieAt(again.Opponent, 0);
  const Vec2 arm = own.Look().satellites[0] - own.centre, turned = seen.centre - seen.Look().satellites[0];
  EXPECT_LT((arm - turned).Length(), 0.1f);
  const int updatedAt = own.phaseUpdateServerTimestamp;
  RunFrames(10);
  EXPECT_EQ(own.phaseUpdateServerTimestamp, updatedAt) << "the satellites must not be synchronised again";
}

TEST_F(DiceTimingSyncTest, LasersStayInSyncWithoutMonsters) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  RunFrames(100);
  for (int look = 0; look < 10; ++look) {
    RunFrames(37);
    EXPECT_NEAR(DieAt(battleB->Player, 1).State(), DieAt(battleA->Opponent, 1).State(), 0.2);
  }
}

TEST_F(DiceTimingSyncTest, BothClientsShowABeamThatKillsAtOnce) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  RunFrames(100);
  int seen = 0, masterBeamFrames = 0;
  for (int turn = 0; turn < 600; ++turn) {
    RunFrames(1);
    if (battleA->Opponent.MonsterManager.Monsters().empty())
      In(a, [&] { battleA->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 1, 1); });
    masterBeamFrames += DieAt(battleA->Opponent, 1).Look().beam != nullptr;
    seen += DieAt(battleB->Player, 1).Look().beam != nullptr;
  }
  EXPECT_GT(masterBeamFrames, 100);
  EXPECT_NEAR(seen, masterBeamFrames, 20);
}

TEST_F(DiceTimingSyncTest, NoBeamIsShownAfterTheLastMonsterIsGone) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  RunFrames(10);
  const NormalTowerBase &own = DieAt(battleB->Player, 1), &masters = DieAt(battleA->Opponent, 1);
  const auto runToNextBeam = [&] {
    int turns = 0;
    for (const int phase = masters.phase; masters.phase == phase; ++turns) RunFrames(1);
    return turns;
  };
  runToNextBeam();
  const int cycle = runToNextBeam();
  MonsterManager& manager = battleA->Opponent.MonsterManager;
  In(a, [&] { manager.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000, 1); });
  RunFrames(cycle - 4);
  In(a, [&] { manager.Monsters().front()->Remove(); });
  RunFrames(10);
  EXPECT_EQ(masters.Look().beam, nullptr);
  EXPECT_EQ(own.Look().beam, nullptr);
}

}  // namespace
}  // namespace Viza
