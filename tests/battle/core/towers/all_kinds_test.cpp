#include "fixtures/battle_test.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Returns every kind of die that can be placed on a board.
std::vector<VizaType> GetPlaceableKinds() {
  std::vector<VizaType> kinds;
  for (const auto& [type, name] : kValues<VizaType>)
    if (TowerFactory::Contains(type)) kinds.push_back(type);
  return kinds;
}

class AllKindsTest : public BattleTest {};

TEST_F(AllKindsTest, AllKindsExceptHelpersDoDamageAlone) {
  std::string idle;
  for (const VizaType type : GetPlaceableKinds()) {
    for (const int pips : {1, 4, 7}) PlaceTower({pips / 3, 1 + pips / 3}, type, pips);
    std::vector<Monster*> monsters;
    for (int i = 0; i < 10; ++i) monsters.push_back(&SpawnMonster(1'000'000, 0.25f * static_cast<float>(i)));
    RunFrames(12 * 50);  // too short for a monster to get through
    std::int64_t lost = 0;
    for (Monster* monster : own.MonsterManager.Monsters()) {
      lost += monster->fullHP - monster->HP;
      monster->Remove();
    }
    if (lost == 0) idle += std::string(NameOf(type)) + " ";
    for (const VizaField::Slot& slot : own.VizaField.VizaSlots())
      own.VizaField.RemoveNormalTower(slot.position, VizaCreationType::Default);
    RunFrames(60);
  }
  EXPECT_EQ(idle, "Factory Flood Lucky Power Speed Virus ")
      << "only these kinds should do no damage of their own";
}

/// A duel with only one kind of die, at this class level and power-up. Critical hits do no extra damage.
struct SingleKindDuel {
  SingleKindDuel(VizaType type, int classLevel, int powerUp)
      : battle(*StartBattle(std::make_unique<FixedPhaseStateMachine>(GameState::Boss), 0, GameMode::Battle,
                            {type, type, type, type, type})
                    .battle),
        kind(type) {
    side.CriticalDamage = 100;
    side.AddCriticalRate = -1;
    side.HandClassLevel[side.GetHandSlot(type)] = classLevel;
    side.HandPowerUp[side.GetHandSlot(type)] = powerUp;
  }
  NormalTowerBase& Place(int pips, FieldPosition at = {1, 2}) {
    side.VizaField.PlaceNormalTower(at, kind, pips, VizaCreationType::Default);
    return *side.VizaField.GetNormalTowerFromSlot(at);
  }
  Monster& Spawn(float distance) {
    side.MonsterManager.Spawn(MonsterType::Normal, Owner::Player, 1'000'000, 1);
    Monster& monster = *side.MonsterManager.Monsters().back();
    monster.SetDistance(distance);
    return monster;
  }
  void RunFrames(int count) {
    for (int i = 0; i < count; ++i) world.RunFrame(0.02f);
  }
  /// Runs until the condition holds, but at most a minute. Returns the seconds that this took.
  template <class Holds>
  double WaitUntil(const Holds& holds) {
    int frames = 0;
    for (; frames < 3'000 && !holds(); ++frames) RunFrames(1);
    return frames * 0.02;
  }

  World world{{.virtualUtc = 1'700'000'000}};
  const World::Scope scope{world};
  Battle& battle;
  Player& side = battle.Player;
  const VizaType kind;
};

/// Returns the damage that one die with seven pips does within ten seconds to a boss that only walks.
std::int64_t MeasureDamageInTenSeconds(VizaType type) {
  SingleKindDuel duel(type, 11, 5);
  duel.side.Combo = 10;
  duel.side.ComboII = 10;
  duel.side.MonsterManager.SpawnBoss(BossType::Souler, 1'000'000'000, 1);
  const Monster& boss = *duel.side.MonsterManager.Monsters().back();
  NormalTowerBase& viza = duel.Place(7);
  duel.RunFrames(500);
  duel.side.VizaField.AddVizaBuff(viza, VizaBuffType::Silenced, duel.battle.GSM->GameTimestamp());
  duel.RunFrames(45);  // waits until all shots have arrived
  return boss.fullHP - boss.HP;
}

TEST(EachKindTest, DamageInTenSecondsIsAsExpected) {
  using enum VizaType;
  constexpr struct {
    VizaType type;
    std::int64_t lost;  // number of hits, times the damage of each
  } kCases[] = {
      {Architect, 46 * 1'700},
      {Arrow, 14 * 3'200},
      {Blender, 70 * 570},
      {Blizzard, 70 * 130},
      {Block, 70 * 130},
      {Boomerang, 25 * 4'500},
      // The first 21 hits do more damage each time; fractions are cut off.
      {Boxer, (21 * 22 / 2 + 79 * 21) * 505 - 20},
      {Capital, 70 * (150 + 10)},  // the player has 100 summon points
      {Circuit, 70 * 672},
      {Combo, 70 * (170 + 45 * 29)},
      {ComboII, 70 * (170 + 39 * 24)},
      {Cross, 70 * 240},
      {Digital, 175 * (170 + 170)},
      {Disorder, 233 * 240},
      {Electric, 33 * (300 + 420)},
      {Fire, 72 * (180 + 110)},
      {Frozen, 63 * 200},
      {Fusion, 46 * 220},
      {Increment, 46 * 150},
      {Infect, 87 * (60 + 625)},  // each hit restarts the poison, which does damage at once
      {Joker, 46 * 150},
      {Magnet, 70 * 260 * 7},
      {Medic, 46 * 330},
      {Ninja, 87 * 150},
      {Railgun, 25 * 3'500 / 2},  // a Railgun does less damage to slow monsters, such as this boss
      {Reactor, 70 * 260},
      {Rebuilder, 92 * 341},
      {RedCross, 70 * 240},
      {Sniper, 77 * 235},
      {Solo, 128 * 1'700},
      {Soul, 70 * 168},
      {Std1, 70 * 750},
      {Steel, 70 * (550 + 170)},
      {Summoner, 46 * 150},
      {Switch, 70 * 330},
      {Tesla, 23 * (693 + 900)},
      {Typhoon, (70 + 279) * 195},  // shoots slowly for six seconds, then fast
      {UnknownRare, 70 * 240},
      {Weakener, 330 + 62 * 488},  // the first hit weakens the boss
      {Web, 70 * 350},
      {Wind, 137 * 280},
  };
  for (const auto& [type, lost] : kCases) EXPECT_EQ(MeasureDamageInTenSeconds(type), lost) << NameOf(type);
}

/// Returns the seconds until the die has placed something on the path.
double MeasureSecondsUntilInstallation(SingleKindDuel& duel) {
  duel.Place(1);
  return duel.WaitUntil([&] { return !duel.side.InstallationManager.Installations().empty(); });
}
double MeasureInstallationLifetime(SingleKindDuel& duel) {
  MeasureSecondsUntilInstallation(duel);
  duel.side.VizaField.RemoveNormalTower({1, 2}, VizaCreationType::Default);
  constexpr double kVanishSeconds = 0.1;
  return duel.WaitUntil([&] { return duel.side.InstallationManager.Installations().empty(); }) -
         kVanishSeconds;
}
double MeasureInstallationDamage(SingleKindDuel& duel) {
  MeasureSecondsUntilInstallation(duel);
  duel.RunFrames(50);  // waits until the object has landed on the path
  Monster& monster = duel.Spawn(duel.side.InstallationManager.Installations().front()->distance);
  duel.RunFrames(5);
  return static_cast<double>(monster.fullHP - monster.HP);
}
double MeasureSlowAfter35Seconds(SingleKindDuel& duel) {
  Monster& monster = duel.Spawn(3);
  duel.Place(1);
  for (int second = 0; second < 35; ++second) {
    duel.RunFrames(50);
    monster.SetDistance(3);
  }
  return monster.debuffSlowEffect;
}
double MeasureNeighbourBuff(SingleKindDuel& duel, SlotBuffType type) {
  duel.Place(4);
  duel.RunFrames(2);
  return duel.side.VizaField.FindSlot({1, 3})->buff.GetBuff(type);
}
double MeasureFirstDamageAbove(SingleKindDuel& duel, std::int64_t more) {
  const Monster& monster = duel.Spawn(1);
  duel.Place(5, {0, 0});
  duel.WaitUntil([&] { return monster.fullHP - monster.HP > more; });
  return static_cast<double>(monster.fullHP - monster.HP);
}

TEST(EachKindTest, SpecialEffectsAreAsExpected) {
  using enum VizaType;
  const struct {
    VizaType type;
    const char* what;
    double (*measure)(SingleKindDuel&);
    double expected;  // at class level 2 and power-up 2
  } kCases[] = {
      {Architect, "seconds until it is repaired",
       [](SingleKindDuel& duel) {
         const NormalTowerBase& viza = duel.Place(1);
         return duel.WaitUntil([&] { return viza.phase == 1; });
       },
       9.9},
      {Architect, "points for rebuilding a tower",
       [](SingleKindDuel& duel) {
         NormalTowerBase& viza = duel.Place(1);
         duel.side.VizaField.SetVizaPhase(viza, 1);
         const int before = duel.side.SP();
         viza.MergeTo(duel.Place(1, {0, 0}));
         return static_cast<double>(duel.side.SP() - before);
       },
       45},
      {Blizzard, "highest slowdown of a monster", MeasureSlowAfter35Seconds, 3 * 0.065},
      {Frozen, "highest slowdown of a monster", MeasureSlowAfter35Seconds, 3 * 0.075},
      {Block, "seconds until it lays a block", MeasureSecondsUntilInstallation, 9.8},
      {Block, "seconds for which a block lies", MeasureInstallationLifetime, 4.8},
      {Trap, "seconds until it lays a trap", MeasureSecondsUntilInstallation, 3.98},
      {Trap, "seconds for which a trap lies", MeasureInstallationLifetime, 2.65},
      {Trap, "damage of a trap", MeasureInstallationDamage, 210},
      {Landmine, "damage of a mine", MeasureInstallationDamage, 2'500},
      {Factory, "seconds until it pays",
       [](SingleKindDuel& duel) {
         duel.Place(1);
         return duel.WaitUntil([&, before = duel.side.SP()] { return duel.side.SP() > before; });
       },
       7},
      {Lucky, "seconds until it changes its number of pips",
       [](SingleKindDuel& duel) {
         const int born = duel.Place(1).creationServerTimestamp;
         const auto& field = duel.side.VizaField;
         return duel.WaitUntil([&] { return field.VizaSlots()[7].viza->creationServerTimestamp != born; });
       },
       46},
      {Power, "critical rate that four pips add to the next tower",
       [](SingleKindDuel& duel) { return MeasureNeighbourBuff(duel, SlotBuffType::CriticalRateUp); }, 0.056},
      {Speed, "speed that four pips add to the next tower",
       [](SingleKindDuel& duel) { return MeasureNeighbourBuff(duel, SlotBuffType::SpeedUp); }, 0.064},
      {Inferno, "damage after half of its time to grow",
       [](SingleKindDuel& duel) {
         const NormalTowerBase& viza = duel.Place(1);
         duel.RunFrames(2'925);
         return static_cast<double>(viza.GetDamage(2));
       },
       47 + 101},
      {Thermo, "damage after 50 seconds",
       [](SingleKindDuel& duel) {
         const NormalTowerBase& viza = duel.Place(1);
         duel.RunFrames(2'500);
         return static_cast<double>(viza.GetDamage(2));
       },
       325},
      {Typhoon, "seconds of strong wind",
       [](SingleKindDuel& duel) {
         const NormalTowerBase& viza = duel.Place(1);
         duel.WaitUntil([&] { return viza.phase == 1; });
         return duel.WaitUntil([&] { return viza.phase == 0; });
       },
       3.6},
      {Flood, "speed that two pips add to the opponent's monsters",
       [](SingleKindDuel& duel) {
         TitleData::instance().Deserialize({{"constants", R"({"general": {"mmsir": 0.25}})"}});
         duel.Place(2);
         duel.RunFrames(2);
         return double{duel.battle.Opponent.StaticDebuffSpeedUp};
       },
       0.11},
      {Laser, "seconds of a beam",
       [](SingleKindDuel& duel) {
         duel.Spawn(1);
         const NormalTowerBase& viza = duel.Place(5, {0, 0});
         duel.WaitUntil([&] { return viza.Look().beam != nullptr; });
         return duel.WaitUntil([&] { return viza.Look().beam == nullptr; });
       },
       1.26},
      {Laser, "damage of a beam", [](SingleKindDuel& duel) { return MeasureFirstDamageAbove(duel, 0); }, 700},
      {Reactor, "damage of a satellite to a monster with a million hit points",
       [](SingleKindDuel& duel) { return MeasureFirstDamageAbove(duel, 10'000); }, 47'000},
  };
  for (const auto& [type, what, measure, expected] : kCases) {
    SingleKindDuel duel(type, 2, 2);
    EXPECT_NEAR(measure(duel), expected, 0.006 * expected) << NameOf(type) << ": " << what;
  }
}

/// Plays a battle with all kinds on both boards, replacing dice all the time. Returns its hash.
std::uint64_t PlayWithAllKinds() {
  World own({.virtualUtc = 1'700'000'000});
  const World::Scope scope(own);
  Battle& battle = *StartLoadTestBattle(kUsualLoad).battle;
  const std::vector<VizaType> kinds = GetPlaceableKinds();
  for (std::size_t round = 0; round < 4 * kinds.size(); ++round) {
    const auto place = static_cast<int>(round % 15);
    const int pips = 1 + static_cast<int>(round % 7);
    for (Player* side : battle.sides)
      side->VizaField.PlaceNormalTower({place / 5, place % 5}, kinds[round % kinds.size()], pips,
                                       VizaCreationType::Default);
    for (int frame = 0; frame < 20; ++frame) own.RunFrame(0.02f);
  }
  return HashOf(battle);
}

TEST(AllKindsBattleTest, SameSeedGivesTheSameBattle) { EXPECT_EQ(PlayWithAllKinds(), PlayWithAllKinds()); }

}  // namespace
}  // namespace Viza
