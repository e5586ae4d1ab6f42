#include "battle/core/gimmicks/gimmick_base.h"
#include "fixtures/two_clients.h"
#include "rules/towers/viza_type.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {
namespace {

class TwoBoards : public TwoClients {
 protected:
  RoomMember& MemberOf(TwoWorlds::Player& player) {
    return In(player, []() -> RoomMember& { return *RoomClient::Instance().CurrentRoom()->LocalMember(); });
  }
  static std::string Gimmicks(const Viza::Player& side) {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      text += slot.gimmick ? std::string(NameOf(slot.gimmick->Type)) + std::to_string(slot.gimmick->HP) + " "
                           : "- ";
    return text;
  }
};

TEST_F(TwoBoards, ObstaclesAreTheSameOnBothClients) {
  DungeonWaveInfo info;
  info.gimmickDrawing = {{1, 0, Gimmick::Types::Rock, ItemTypes::Soul1, 2},
                         {0, 2, Gimmick::Types::SteelBlock, ItemTypes::Soul3, 1}};
  In(a, [&] {  // the master places the obstacles on both boards
    for (Viza::Player* side : first->sides) side->VizaField.InstallGimmickForDungeon(info);
  });
  Turns(10);
  EXPECT_EQ(Gimmicks(second->Player), Gimmicks(first->Player));
  EXPECT_EQ(Gimmicks(second->Opponent), Gimmicks(first->Player));
  In(b, [&] {
    VizaField& field = second->Player.VizaField;
    field.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
    field.PlaceNormalTower({0, 1}, VizaType::Fire, 1, VizaCreationType::Default);
    ASSERT_TRUE(field.GetNormalTowerFromSlot({0, 0})->MergeTo(*field.GetNormalTowerFromSlot({0, 1})));
    EXPECT_EQ(Gimmicks(second->Player), "- - - - - Rock2 - - - - - - - - - ");
    field.PlaceNormalTower({0, 1}, VizaType::Fire, 1, VizaCreationType::Default);
    field.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
    ASSERT_TRUE(field.GetNormalTowerFromSlot({0, 1})->MergeTo(*field.GetNormalTowerFromSlot({0, 0})));
  });
  Turns(10);
  EXPECT_EQ(Gimmicks(first->Opponent), "- - - - - Rock1 - - - - - - - - - ");
  EXPECT_EQ(Gimmicks(first->Opponent), Gimmicks(second->Player));
  EXPECT_EQ(second->Player.SPMine, 100 + 450);
  EXPECT_EQ(first->Opponent.SPMine, 100 + 450);
}

TEST_F(TwoBoards, DicePlacedTogetherHaveUniqueTimestamps) {
  In(b, [&] {
    VizaField& field = second->Player.VizaField;
    const auto place = [&] {
      field.PlaceNormalTower({2, 3}, VizaType::Fire, 1, VizaCreationType::Default);
      return field.GetNormalTowerFromSlot({2, 3})->creationServerTimestamp;
    };
    const int first = place();
    EXPECT_NE(place(), first);
  });
}

TEST_F(TwoBoards, BuffsAndPhasesForAnEarlierDieAreIgnored) {
  const auto place = [&] {
    In(b, [&] {
      second->Player.VizaField.PlaceNormalTower({2, 3}, VizaType::Fire, 1, VizaCreationType::Default);
    });
  };
  const auto die = [](Viza::Player& side) { return side.VizaField.GetNormalTowerFromSlot({2, 3}); };
  place();
  Turns(10);
  In(a, [&] {
    first->Opponent.VizaField.SetVizaPhase(*die(first->Opponent), 3);
    first->Opponent.VizaField.AddVizaBuff(*die(first->Opponent), VizaBuffType::Silenced,
                                          first->GSM->GameTimestamp());
  });
  Turns(10);
  EXPECT_EQ(die(second->Player)->phase, 3);
  EXPECT_TRUE(die(second->Player)->IsSilenced());

  In(a, [&] {
    first->Opponent.VizaField.SetVizaPhase(*die(first->Opponent), 5);
    first->Opponent.VizaField.AddVizaBuff(*die(first->Opponent), VizaBuffType::Fired,
                                          first->GSM->GameTimestamp());
  });
  place();  // while those changes are on their way
  Turns(10);
  for (Viza::Player* side : {&second->Player, &first->Opponent}) {
    EXPECT_EQ(die(*side)->phase, 0);
    EXPECT_EQ(die(*side)->vizaBuff.GetAllBuffs(), VizaBuff().GetAllBuffs());
  }

  const int created = die(second->Player)->creationServerTimestamp;
  In(b, [&] { MemberOf(b).SetProperties({{"phase23", RoomValues{7, created, created}}}); });
  Turns(10);
  EXPECT_EQ(die(first->Opponent)->phase, 0) << "only the master may change the phase";
}

TEST_F(TwoBoards, EchoesOfOwnChangesAreIgnored) {
  const NormalTowerBase* first_die = nullptr;
  In(a, [&] {
    first->Player.Summon();
    for (const VizaField::Slot& slot : first->Player.VizaField.VizaSlots())
      if (slot.viza) first_die = slot.viza;
  });
  Turns(1);
  In(a, [&] { first->Player.SPMine = 7; });
  Turns(1);
  int news = 0;
  second->Opponent.PlayerPropertiesUpdated.Add(second, [&](const RoomTable& changes) {
    if (changes.Find("spMine")) news = second->Opponent.SPMine;
  });
  In(a, [&] { first->Player.SPMine = 5; });
  for (int i = 0; i < 10; ++i) {
    Turns();
    EXPECT_EQ(first->Player.SPMine, 5);
  }
  EXPECT_EQ(news, 5) << "listeners should find the new value";
  EXPECT_EQ(first->Player.VizaField.GetNormalTowerFromSlot(first_die->fieldPosition), first_die)
      << "the tower must not be removed and created again";
}

TEST_F(TwoBoards, AbsentPartnersDiceAreCovered) {
  const NormalTowerBase* viza = In(a, [&] {
    Battle& coop =
        Start(Prepare(a, std::make_unique<FixedPhaseStateMachine>(GameState::Wave), GameMode::Coop));
    coop.Opponent.VizaField.PlaceNormalTower({0, 0}, VizaType::Fire, 1, VizaCreationType::Default);
    return coop.Opponent.VizaField.GetNormalTowerFromSlot({0, 0});
  });
  EXPECT_FALSE(viza->IsCovered());
  In(b, [&] { ClientOf(b).Disconnect(); });
  Turns(10);
  EXPECT_TRUE(viza->IsCovered());
}

TEST_F(TwoBoards, TheNewMasterGoesOnWithTheSameHitPoints) {
  In(a, [&] {
    first->Opponent.Damage(10);
    first->Opponent.AddSP(30);
  });
  Turns(1);  // those changes are still on their way
  In(a, [&] { ClientOf(a).CurrentRoom()->SetMaster(*ClientOf(a).CurrentRoom()->LocalMember()->Next()); });
  Turns(10);
  In(b, [&] {
    second->Player.Damage(1);
    second->Player.AddSP(5);
  });
  In(a, [&] { first->Opponent.Damage(1); });  // A isn't the master any more
  Turns(10);
  for (const Viza::Player* side : {&first->Opponent, &second->Player}) {
    EXPECT_EQ(side->HP, 999'999'989);
    EXPECT_EQ(side->SPMaster, 35);
  }
}

TEST_F(TwoBoards, TowerSkillEffectAppearsOnTheOwnersBoard) {
  std::vector<Cue> seen;
  second->cueQueue = &seen;
  In(a, [&] { first->Player.PlayTowerSkillFx({1, 3}, NormalTowerSkillType::StunPunch); });
  Turns(10);
  second->cueQueue = nullptr;
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_EQ(seen[0].number, static_cast<int>(NormalTowerSkillType::StunPunch));
  EXPECT_EQ(seen[0].at, second->Opponent.VizaField.FindSlot({1, 3})->place);
}

class TwoBoxers : public TwoClients {
 protected:
  TwoBoxers()
      : TwoClients(
            {VizaType::Fire, VizaType::Electric, VizaType::Frozen, VizaType::Boxer, VizaType::Digital}) {}
  static void Punch(Viza::Player& side) {
    for (int punch = 0; punch < 400; ++punch)
      side.VizaField.GetNormalTowerFromSlot({0, 0})->Attack(*side.MonsterManager.Monsters().front(), 1);
  }
};

TEST_F(TwoBoxers, BothClientsShowOnlyTheMastersStuns) {
  In(b, [&] {
    second->Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Boxer, 1, VizaCreationType::Default);
  });
  In(a, [&] {
    first->Opponent.MonsterManager.Spawn(MonsterType::Normal, Owner::Opponent, 1'000'000'000'000, 1);
  });
  Turns(10);
  std::vector<Cue> masters, owners;
  first->cueQueue = &masters;
  second->cueQueue = &owners;
  const auto shown = [](const std::vector<Cue>& seen) {
    return std::ranges::count(seen, std::string_view("LegendSkillEffect/ActiveEffect"), &Cue::name);
  };
  In(a, [&] { Punch(first->Opponent); });
  const auto stuns = shown(masters);
  In(b, [&] { Punch(second->Player); });
  Turns(10);
  first->cueQueue = second->cueQueue = nullptr;
  EXPECT_GT(stuns, 0);
  EXPECT_EQ(shown(masters), stuns);
  EXPECT_EQ(shown(owners), stuns);
}

// ---- A client that sends invalid properties

/// Creates values of many types for properties that a battle reads. Some have the right type but wrong
/// contents.
class Liar {
 public:
  RoomTable Next() {
    RoomTable table;
    for (int i = 0; i < 3; ++i) table.Set(Key(), Value(2));
    return table;
  }

 private:
  int Draw(int limit) { return static_cast<int>(m_random.Draw() % limit); }
  template <class List>
  const auto& Any(const List& list) {
    return list[static_cast<std::size_t>(Draw(static_cast<int>(std::size(list))))];
  }
  std::string Key() {
    static constexpr std::array kCells{StringCache::Field, StringCache::Phase, StringCache::VizaBuffs,
                                       StringCache::SlotBuffs, StringCache::Gimmicks};
    static constexpr std::array<std::string_view, 7> kNumbers{StringCache::HP,
                                                              StringCache::SPMine,
                                                              StringCache::SCost,
                                                              StringCache::ComboII,
                                                              StringCache::AddCriticalRate,
                                                              StringCache::TowerCooltimeDecreaseRate,
                                                              StringCache::SkillTriggerPropertyKey};
    if (Draw(4) == 0) return std::string(Any(kNumbers));
    if (Draw(8) == 0) return StringCache::handSlotToPowerUpKeyName[static_cast<std::size_t>(Draw(5))];
    return std::string(Any(kCells)) + static_cast<char>('0' + Draw(4)) + static_cast<char>('/' + Draw(8));
  }
  int Number() {
    static constexpr std::array kEdges{0, 1, -1, 7, 8, 62, 63, 200, 1'000'000'000, INT32_MIN, INT32_MAX};
    return Draw(2) ? Any(kEdges) : Draw(20'000);
  }
  RoomValue Value(int depth) {
    switch (Draw(9)) {
      case 0:
        return static_cast<std::uint8_t>(Number());
      case 1:
        return static_cast<float>(Number()) * 1e20f;
      case 2:
        return std::string(Draw(2) ? "somebody" : "");
      case 3:
        return std::monostate();
      case 4:
        return Number();
      case 5:
        return std::int64_t{Number()} << 32;
      case 6:  // a die
        return RoomValues{std::string("liar"), Draw(2'000), static_cast<std::int16_t>(Draw(66)),
                          static_cast<std::uint8_t>(Draw(9)), static_cast<std::uint8_t>(Draw(20))};
      case 7:  // an obstacle, or the phase of a die
        return Draw(2) ? RoomValues{std::string("liar"), Number(), Draw(4), Draw(10), Draw(9)}
                       : RoomValues{Number(), Number(), Number()};
    }
    RoomValues values;
    if (depth > 0)
      for (int i = Draw(7); i > 0; --i) values.push_back(Value(depth - 1));
    return values;
  }
  RandomNumberGen::Generator m_random{1};
};

TEST_F(TwoBoards, InvalidPropertiesDoNotStopTheBattle) {
  RoomMember& liar = MemberOf(b);
  Liar lies;
  const int before = first->GSM->tick;
  for (int turn = 0; turn < 600; ++turn) {
    In(b, [&] {
      for (int i = 0; i < 10; ++i) liar.SetProperties(lies.Next());
    });
    if (turn % 25 == 0)
      In(a, [&] {
        for (Viza::Player* side : first->sides)
          side->MonsterManager.Spawn(MonsterType::Normal, side->owner, 2'500, 1);
      });
    Turns();
  }
  EXPECT_EQ(first->GSM->tick, before + 600);
  In(a, [&] { EXPECT_TRUE(first->Player.Summon()); });
  for (const VizaField::Slot& slot : first->Opponent.VizaField.VizaSlots())
    if (slot.viza) EXPECT_TRUE(slot.viza->dotCount >= 1 && slot.viza->dotCount <= 7);
}

}  // namespace
}  // namespace Viza
