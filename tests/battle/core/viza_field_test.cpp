#include "battle/core/gimmicks/gimmick_base.h"
#include "fixtures/two_clients.h"
#include "rules/towers/viza_type.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {
namespace {

class VizaFieldSyncTest : public TwoClients {
 protected:
  RoomMember& MemberOf(TwoWorlds::Player& player) {
    return In(player, []() -> RoomMember& { return *RoomClient::Instance().CurrentRoom()->LocalMember(); });
  }
  static std::string DescribeObstacles(const Viza::Player& side) {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      text += slot.gimmick ? std::string(NameOf(slot.gimmick->Type)) + std::to_string(slot.gimmick->HP) + " "
                           : "- ";
    return text;
  }
};

TEST_F(VizaFieldSyncTest, ObstaclesAreTheSameOnBothClients) {
  DungeonWaveInfo info;
  info.gimmickDrawing = {{1, 0, Gimmick::Types::Rock, ItemTypes::Soul1, 2},
                         {0, 2, Gimmick::Types::SteelBlock, ItemTypes::Soul3, 1}};
  In(a, [&] {  // the master places the obstacles on both boards
    for (Viza::Player* side : battleA->sides) side->VizaField.InstallGimmickForDungeon(info);
  });
  RunFrames(10);
  EXPECT_EQ(DescribeObstacles(battleB->Player), DescribeObstacles(battleA->Player));
  EXPECT_EQ(DescribeObstacles(battleB->Opponent), DescribeObstacles(battleA->Player));
  In(b, [&] {
    VizaField& field = battleB->Player.VizaField;
    field.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
    field.PlaceNormalTower({0, 1}, VizaType::Fire, 1, VizaCreationType::Default);
    ASSERT_TRUE(field.GetNormalTowerFromSlot({0, 0})->MergeTo(*field.GetNormalTowerFromSlot({0, 1})));
    EXPECT_EQ(DescribeObstacles(battleB->Player), "- - - - - Rock2 - - - - - - - - - ");
    field.PlaceNormalTower({0, 1}, VizaType::Fire, 1, VizaCreationType::Default);
    field.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
    ASSERT_TRUE(field.GetNormalTowerFromSlot({0, 1})->MergeTo(*field.GetNormalTowerFromSlot({0, 0})));
  });
  RunFrames(10);
  EXPECT_EQ(DescribeObstacles(battleA->Opponent), "- - - - - Rock1 - - - - - - - - - ");
  EXPECT_EQ(DescribeObstacles(battleA->Opponent), DescribeObstacles(battleB->Player));
  EXPECT_EQ(battleB->Player.SPMine, 100 + 450);
  EXPECT_EQ(battleA->Opponent.SPMine, 100 + 450);
}

TEST_F(VizaFieldSyncTest, DicePlacedTogetherHaveUniqueTimestamps) {
  In(b, [&] {
    VizaField& field = battleB->Player.VizaField;
    const auto place = [&] {
      field.PlaceNormalTower({2, 3}, VizaType::Fire, 1, VizaCreationType::Default);
      return field.GetNormalTowerFromSlot({2, 3})->creationServerTimestamp;
    };
    const int first = place();
    EXPECT_NE(place(), first);
  });
}

TEST_F(VizaFieldSyncTest, BuffsAndPhasesForAnEarlierDieAreIgnored) {
  const auto place = [&] {
    In(b, [&] {
      battleB->Player.VizaField.PlaceNormalTower({2, 3}, VizaType::Fire, 1, VizaCreationType::Default);
    });
  };
  const auto die = [](Viza::Player& side) { return side.VizaField.GetNormalTowerFromSlot({2, 3}); };
  place();
  RunFrames(10);
  In(a, [&] {
    battleA->Opponent.VizaField.SetVizaPhase(*die(battleA->Opponent), 3);
    battleA->Opponent.VizaField.AddVizaBuff(*die(battleA->Opponent), VizaBuffType::Silenced,
                                            battleA->GSM->GameTimestamp());
  });
  RunFrames(10);
  EXPECT_EQ(die(battleB->Player)->phase, 3);
  EXPECT_TRUE(die(battleB->Player)->IsSilenced());

  In(a, [&] {
    battleA->Opponent.VizaField.SetVizaPhase(*die(battleA->Opponent), 5);
    battleA->Opponent.VizaField.AddVizaBuff(*die(battleA->Opponent), VizaBuffType::Fired,
                                            battleA->GSM->GameTimestamp());
  });
  place();  // while those changes are on their way
  RunFrames(10);
  for (Viza::Player* side : {&battleB->Player, &battleA->Opponent}) {
    EXPECT_EQ(die(*side)->phase, 0);
    EXPECT_EQ(die(*side)->vizaBuff.GetAllBuffs(), VizaBuff().GetAllBuffs());
  }

  const int created = die(battleB->Player)->creationServerTimestamp;
  In(b, [&] { MemberOf(b).SetProperties({{"phase23", RoomValues{7, created, created}}}); });
  RunFrames(10);
  EXPECT_EQ(die(battleA->Opponent)->phase, 0) << "only the master may change the phase";
}

TEST_F(VizaFieldSyncTest, EchoesOfOwnChangesAreIgnored) {
  const NormalTowerBase* summonedDie = nullptr;
  In(a, [&] {
    battleA->Player.Summon();
    for (const VizaField::Slot& slot : battleA->Player.VizaField.VizaSlots())
      if (slot.viza) summonedDie = slot.viza;
  });
  RunFrames(1);
  In(a, [&] { battleA->Player.SPMine = 7; });
  RunFrames(1);
  int reportedSPMine = 0;
  battleB->Opponent.PlayerPropertiesUpdated.Add(battleB, [&](const RoomTable& changes) {
    if (changes.Find("spMine")) reportedSPMine = battleB->Opponent.SPMine;
  });
  In(a, [&] { battleA->Player.SPMine = 5; });
  for (int i = 0; i < 10; ++i) {
    RunFrames();
    EXPECT_EQ(battleA->Player.SPMine, 5);
  }
  EXPECT_EQ(reportedSPMine, 5) << "listeners should find the new value";
  EXPECT_EQ(battleA->Player.VizaField.GetNormalTowerFromSlot(summonedDie->fieldPosition), summonedDie)
      << "the tower must not be removed and created again";
}

TEST_F(VizaFieldSyncTest, AbsentPartnersDiceAreCovered) {
  const NormalTowerBase* viza = In(a, [&] {
    Battle& coop = InitAndStart(
        CreateBattle(a, std::make_unique<FixedPhaseStateMachine>(GameState::Wave), GameMode::Coop));
    coop.Opponent.VizaField.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
    return coop.Opponent.VizaField.GetNormalTowerFromSlot({0, 0});
  });
  EXPECT_FALSE(viza->IsDarkened());
  In(b, [&] { ClientOf(b).Disconnect(); });
  RunFrames(10);
  EXPECT_TRUE(viza->IsDarkened());
}

TEST_F(VizaFieldSyncTest, TheNewMasterContinuesWithTheSameHitPoints) {
  In(a, [&] {
    battleA->Opponent.Damage(10);
    battleA->Opponent.AddSP(30);
  });
  RunFrames(1);  // those changes are still on their way
  TakeMasterFrom(a);
  RunFrames(10);
  In(b, [&] {
    battleB->Player.Damage(1);
    battleB->Player.AddSP(5);
  });
  In(a, [&] { battleA->Opponent.Damage(1); });  // A isn't the master any more
  RunFrames(10);
  for (const Viza::Player* side : {&battleA->Opponent, &battleB->Player}) {
    EXPECT_EQ(side->HP, 999'999'989);
    EXPECT_EQ(side->SPMaster, 35);
  }
}

TEST_F(VizaFieldSyncTest, TowerSkillEffectAppearsOnTheOwnersBoard) {
  std::vector<Cue> seen;
  battleB->cueQueue = &seen;
  In(a, [&] { battleA->Player.PlayTowerSkillFx({1, 3}, NormalTowerSkillType::StunPunch); });
  RunFrames(10);
  battleB->cueQueue = nullptr;
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_EQ(seen[0].number, static_cast<int>(NormalTowerSkillType::StunPunch));
  EXPECT_EQ(seen[0].at, battleB->Opponent.VizaField.FindSlot({1, 3})->centre);
}

class BoxerStunSyncTest : public TwoClients {
 protected:
  BoxerStunSyncTest()
      : TwoClients(
            {VizaType::Fire, VizaType::Electric, VizaType::Frozen, VizaType::Boxer, VizaType::Digital}) {}
  static void Punch(Viza::Player& side) {
    for (int punch = 0; punch < 400; ++punch)
      side.VizaField.GetNormalTowerFromSlot({0, 0})->Attack(*side.MonsterManager.Monsters().front(), 1);
  }
};

TEST_F(BoxerStunSyncTest, BothClientsShowOnlyTheMastersStuns) {
  In(b, [&] {
    battleB->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Boxer, 1, VizaCreationType::Default);
  });
  In(a, [&] {
    battleA->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000'000'000, 1);
  });
  RunFrames(10);
  std::vector<Cue> masters, owners;
  battleA->cueQueue = &masters;
  battleB->cueQueue = &owners;
  const auto shown = [](const std::vector<Cue>& seen) {
    return std::ranges::count(seen, std::string_view("LegendSkillEffect/ActiveEffect"), &Cue::name);
  };
  In(a, [&] { Punch(battleA->Opponent); });
  const auto stuns = shown(masters);
  In(b, [&] { Punch(battleB->Player); });
  RunFrames(10);
  battleA->cueQueue = battleB->cueQueue = nullptr;
  EXPECT_GT(stuns, 0);
  EXPECT_EQ(shown(masters), stuns);
  EXPECT_EQ(shown(owners), stuns);
}

// ---- A client that sends invalid properties

/// Creates values of many types for properties that a battle reads. Some have the right type but wrong
/// contents.
class InvalidPropertyGenerator {
 public:
  RoomTable NextProperties() {
    RoomTable table;
    for (int i = 0; i < 3; ++i) table.Set(RandomKey(), RandomValue(2));
    return table;
  }

 private:
  int NextInt(int limit) { return static_cast<int>(m_random.NextInt() % limit); }
  template <class List>
  const auto& PickAny(const List& list) {
    return list[static_cast<std::size_t>(NextInt(static_cast<int>(std::size(list))))];
  }
  std::string RandomKey() {
    static constexpr std::array<std::string_view, 7> kNumberKeys{StringCache::HP,
                                                                 StringCache::SPMine,
                                                                 StringCache::SCost,
                                                                 StringCache::ComboII,
                                                                 StringCache::AddCriticalRate,
                                                                 StringCache::TowerCooltimeDecreaseRate,
                                                                 StringCache::SkillTriggerPropertyKey};
    if (NextInt(4) == 0) return std::string(PickAny(kNumberKeys));
    if (NextInt(8) == 0) return StringCache::handSlotToPowerUpKeyName[static_cast<std::size_t>(NextInt(5))];
    return std::string(PickAny(StringCache::kCellKeys)) + static_cast<char>('0' + NextInt(4)) +
           static_cast<char>('/' + NextInt(8));
  }
  int RandomNumber() {
    static constexpr std::array kBoundaryValues{0,         1,        -1, 7, 8, 62, 63, 200, 1'000'000'000,
                                                INT32_MIN, INT32_MAX};
    return NextInt(2) ? PickAny(kBoundaryValues) : NextInt(20'000);
  }
  RoomValue RandomValue(int depth) {
    switch (NextInt(9)) {
      case 0:
        return static_cast<std::uint8_t>(RandomNumber());
      case 1:
        return static_cast<float>(RandomNumber()) * 1e20f;
      case 2:
        return std::string(NextInt(2) ? "somebody" : "");
      case 3:
        return std::monostate();
      case 4:
        return RandomNumber();
      case 5:
        return std::int64_t{RandomNumber()} << 32;
      case 6:  // a die
        return RoomValues{std::string("liar"), NextInt(2'000), static_cast<std::int16_t>(NextInt(66)),
                          static_cast<std::uint8_t>(NextInt(9)), static_cast<std::uint8_t>(NextInt(20))};
      case 7:  // an obstacle, or the phase of a die
        return NextInt(2)
                   ? RoomValues{std::string("liar"), RandomNumber(), NextInt(4), NextInt(10), NextInt(9)}
                   : RoomValues{RandomNumber(), RandomNumber(), RandomNumber()};
    }
    RoomValues values;
    if (depth > 0)
      for (int i = NextInt(7); i > 0; --i) values.push_back(RandomValue(depth - 1));
    return values;
  }
  RandomNumberGen::Generator m_random{1};
};

TEST_F(VizaFieldSyncTest, InvalidPropertiesDoNotStopTheBattle) {
  RoomMember& hostileMember = MemberOf(b);
  InvalidPropertyGenerator generator;
  const int before = battleA->GSM->tick;
  for (int turn = 0; turn < 600; ++turn) {
    In(b, [&] {
      for (int i = 0; i < 10; ++i) hostileMember.SetProperties(generator.NextProperties());
    });
    if (turn % 25 == 0)
      In(a, [&] {
        for (Viza::Player* side : battleA->sides)
          side->MonsterManager.Spawn(MonsterType::Normal, side->owner, 2'500, 1);
      });
    RunFrames();
  }
  EXPECT_EQ(battleA->GSM->tick, before + 600);
  In(a, [&] { EXPECT_TRUE(battleA->Player.Summon()); });
  for (const VizaField::Slot& slot : battleA->Opponent.VizaField.VizaSlots())
    if (slot.viza) EXPECT_TRUE(slot.viza->dotCount >= 1 && slot.viza->dotCount <= 7);
}

}  // namespace
}  // namespace Viza
