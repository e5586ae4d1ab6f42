#include "fixtures/two_clients.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class TwoViews : public TwoClients {
 protected:
  /// Describes how a side's dice look, one per line, to compare the views of two clients.
  static std::string Shown(Viza::Player& side) {
    std::ostringstream text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) {
      if (!slot.viza) continue;
      const VizaLook look = slot.viza->Look();
      text << NameOf(slot.viza->vizaType) << slot.viza->dotCount << " face " << look.face << " number "
           << look.number << (look.strong ? " strong" : "") << (look.skillActive ? " skilled" : "")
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
    In(a, [&] { place(*first); });
    In(b, [&] { place(*second); });
  }
};

TEST_F(TwoViews, ShowTheSameOfEachKind) {
  std::vector<VizaType> kinds;
  for (const auto& type : kValues<VizaType>)
    if (TowerFactory::Contains(type.value)) kinds.push_back(type.value);
  for (std::size_t from = 0; from < kinds.size(); from += 15) {
    PlaceAll(std::span(kinds).subspan(from, std::min<std::size_t>(15, kinds.size() - from)));
    int late = 0;  // how often the clients differed, because changes were still on their way
    for (int look = 0; look < 60; ++look) {
      if (look % 5 == 0)
        In(a, [&] {
          for (Viza::Player* side : first->sides)
            side->MonsterManager.Spawn(MonsterType::Normal, side->owner, 1'000'000, 1);
        });
      Turns(10);
      if (Shown(first->Player) == Shown(second->Opponent) && Shown(first->Opponent) == Shown(second->Player))
        continue;
      EXPECT_LT(++late, 4) << "A's field, seen by A:\n"
                           << Shown(first->Player) << "A's field, seen by B:\n"
                           << Shown(second->Opponent) << "B's field, seen by A:\n"
                           << Shown(first->Opponent) << "B's field, seen by B:\n"
                           << Shown(second->Player);
    }
  }
}

TEST_F(TwoViews, KeepAnArchitectReadyWhenTheMasterRejoins) {
  const FieldPosition at{0, 0};
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower(at, VizaType::Architect, 1, VizaCreationType::Default);
  });
  Turns(50 * 13);
  const NormalTowerBase& own = *second->Player.VizaField.GetNormalTowerFromSlot(at);
  ASSERT_EQ(own.phase, 1);
  const Battle* again = ComeBack(a);
  Turns(10);
  EXPECT_EQ(own.phase, 1);
  EXPECT_EQ(again->sides[1]->VizaField.VizaSlots()[0].viza->phase, 1);
}

TEST_F(TwoViews, RepairAMovedArchitectWhenTheMasterRejoins) {
  const FieldPosition at{0, 0}, beside{0, 1};
  VizaField& board = second->Player.VizaField;
  In(b, [&] { board.PlaceNormalTower(at, VizaType::Architect, 1, VizaCreationType::Default); });
  Turns(50 * 13);
  In(b, [&] {
    board.PlaceNormalTower(beside, VizaType::Switch, 1, VizaCreationType::Default);
    EXPECT_TRUE(board.GetNormalTowerFromSlot(beside)->MergeTo(*board.GetNormalTowerFromSlot(at)));
    EXPECT_TRUE(board.GetNormalTowerFromSlot(at)->MergeTo(*board.GetNormalTowerFromSlot(beside)));
  });
  Turns(10);
  ASSERT_EQ(board.GetNormalTowerFromSlot(at)->phase, 0);
  ComeBack(a);
  Turns(50 * 13);
  EXPECT_EQ(board.GetNormalTowerFromSlot(at)->phase, 1)
      << "the Architect should be ready after its repair time";
  ComeBack(a);
  Turns(10);
  EXPECT_EQ(board.GetNormalTowerFromSlot(at)->phase, 1)
      << "the Architect should still be ready after its master has come back";
}

/// The master controls the timing of a Reactor and a Laser. The other client must show the same timing,
/// because it would continue with it as the next master.
class TwoClocks : public TwoClients {
 protected:
  TwoClocks()
      : TwoClients({VizaType::Reactor, VizaType::Laser, VizaType::Fire, VizaType::Wind, VizaType::Std1}) {}
  static NormalTowerBase& At(Viza::Player& side, int column) {
    return *side.VizaField.GetNormalTowerFromSlot({0, column});
  }
};

TEST_F(TwoClocks, KeepSatellitesAndLasersInSync) {
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Reactor, 1, VizaCreationType::Default);
    second->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  In(a, [&] { first->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000, 1); });
  Turns(100);
  In(b, [&] { second->Player.HandPowerUp[0] += 2; });  // the satellites turn faster
  for (int look = 0; look < 10; ++look) {
    Turns(37);
    const NormalTowerBase &own = At(second->Player, 0), &seen = At(first->Opponent, 0);
    const Vec2 arm = own.Look().satellites[0] - own.place, turned = seen.place - seen.Look().satellites[0];
    EXPECT_LT((arm - turned).Length(), 0.1f);
    EXPECT_NEAR(At(second->Player, 1).State(), At(first->Opponent, 1).State(), 0.2);
  }
}

TEST_F(TwoClocks, KeepSatellitesInSyncAfterAMasterChange) {
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Reactor, 1, VizaCreationType::Default);
  });
  Turns(100);
  In(b, [&] { second->Player.HandPowerUp[0] += 2; });
  Turns(37);
  Battle& again = *ComeBack(a);
  Turns(10);
  In(a, [&] { ClientOf(a).CurrentRoom()->SetMaster(*ClientOf(a).CurrentRoom()->LocalMember()->Next()); });
  Turns(10);
  const NormalTowerBase &own = At(second->Player, 0), &seen = At(again.Opponent, 0);
  const Vec2 arm = own.Look().satellites[0] - own.place, turned = seen.place - seen.Look().satellites[0];
  EXPECT_LT((arm - turned).Length(), 0.1f);
  const int told = own.phaseUpdateServerTimestamp;
  Turns(10);
  EXPECT_EQ(own.phaseUpdateServerTimestamp, told) << "the satellites must not be synchronised again";
}

TEST_F(TwoClocks, KeepLasersInSyncWithoutMonsters) {
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  Turns(100);
  for (int look = 0; look < 10; ++look) {
    Turns(37);
    EXPECT_NEAR(At(second->Player, 1).State(), At(first->Opponent, 1).State(), 0.2);
  }
}

TEST_F(TwoClocks, BothSeeABeamThatKillsAtOnce) {
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  Turns(100);
  int seen = 0, shone = 0;
  for (int turn = 0; turn < 600; ++turn) {
    Turns(1);
    if (first->Opponent.MonsterManager.Monsters().empty())
      In(a, [&] { first->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 1, 1); });
    shone += At(first->Opponent, 1).Look().beam != nullptr;
    seen += At(second->Player, 1).Look().beam != nullptr;
  }
  EXPECT_GT(shone, 100);
  EXPECT_NEAR(seen, shone, 20);
}

TEST_F(TwoClocks, ShowNoBeamAfterTheLastMonsterIsGone) {
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Laser, 5, VizaCreationType::Default);
  });
  Turns(10);
  const NormalTowerBase &own = At(second->Player, 1), &leaders = At(first->Opponent, 1);
  const auto turnsToNextBeam = [&] {
    int turns = 0;
    for (const int phase = leaders.phase; leaders.phase == phase; ++turns) Turns(1);
    return turns;
  };
  turnsToNextBeam();
  const int cycle = turnsToNextBeam();
  MonsterManager& road = first->Opponent.MonsterManager;
  In(a, [&] { road.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000, 1); });
  Turns(cycle - 4);
  In(a, [&] { road.Monsters().front()->Remove(); });
  Turns(10);
  EXPECT_EQ(leaders.Look().beam, nullptr);
  EXPECT_EQ(own.Look().beam, nullptr);
}

}  // namespace
}  // namespace Viza
