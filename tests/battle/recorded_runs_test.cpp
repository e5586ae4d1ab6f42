#include <cstdlib>
#include <fstream>

#include "battle/ui/field/battle_views.h"
#include "engine/templates.h"
#include "worlds/no_errors.h"
#include "worlds/whole_game.h"

namespace Viza {
namespace {

/// The same seed, clock and acts give the same battle, step for step. A run of each mode is kept beside this
/// file. After a change of the rules look at what differs, and if it is meant, record the runs anew:
///
///     RECORD=1 make test ARGS=--gtest_filter='RecordedRuns.*'
class RecordedRuns : public ::testing::Test {
 protected:
  static constexpr int kSeconds = 150, kBetween = 10;

  /// How both sides stand, to read, and a number that no other battle has.
  static std::string Line(const Battle& battle) {
    std::ostringstream line;
    line << battle.GSM->tick / 50 << " s, wave " << battle.GSM->gameStateInfo.waveRound;
    for (const Player* side : battle.sides) {
      line << " | hp " << side->HP << " sp " << side->SP() << " monsters "
           << side->MonsterManager.Monsters().size() << ":";
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots())
        if (slot.viza) line << ' ' << NameOf(slot.viza->vizaType) << slot.viza->dotCount;
    }
    line << " | " << HashOf(battle);
    return line.str();
  }
  static std::vector<std::string> Run(const Game& game, float framesASecond, bool hasViews = false) {
    World world({.virtualUtc = 1'700'000'000});
    const World::Scope scope(world);
    SetLogSink(NoErrors());
    const WholeGame played(game);
    if (hasViews) Instantiate("battle/Field").Get<BattleViews>()->Watch(*played.battle);
    std::vector<std::string> lines;
    while (!played.IsOver() && std::ssize(lines) < kSeconds / kBetween) {
      const int tick = played.battle->GSM->tick;
      world.RunFrame(1 / framesASecond);
      const int next = (static_cast<int>(lines.size()) + 1) * kBetween * 50;
      if (tick < next && played.battle->GSM->tick >= next) lines.push_back(Line(*played.battle));
    }
    return lines;
  }
};

TEST_F(RecordedRuns, GoAsTheyWent) {
  using enum VizaType;
  const Game games[] = {{.hand = {Fire, Growth, Combo, Ninja, Boomerang},
                         .opponentHand = {Reactor, Landmine, Summoner, Virus, Web}},
                        {.mode = GameMode::Coop,
                         .hand = {Blizzard, Medic, Digital, Railgun, Speed},
                         .opponentHand = {Inferno, Rebuilder, Trap, Soul, Solo}},
                        {.mode = GameMode::Mirror,
                         .hand = {SolarWind, Joker, Magnet, Power, Boxer},
                         .opponentHand = {SolarWind, Joker, Magnet, Power, Boxer}},
                        {.mode = GameMode::Dungeon,
                         .hand = {Architect, Tesla, Circuit, Blender, Steel},
                         .opponentHand = {Laser, Switch, Fusion, Factory, Sniper}}};
  for (const Game& game : games) {
    const std::string file =
        ASSETS_SOURCE "/../tests/battle/recorded_runs/" + std::string(NameOf(game.mode)) + ".txt";
    const std::vector<std::string> lines = Run(game, 50);
    if (std::getenv("RECORD")) {
      std::ofstream out(file);
      for (const std::string& line : lines) out << line << '\n';
    }
    std::ifstream kept(file);
    for (const std::string& line : lines) {
      std::string before;
      std::getline(kept, before);
      ASSERT_EQ(line, before) << NameOf(game.mode);
    }
    EXPECT_TRUE(kept.peek() == EOF) << NameOf(game.mode) << " ended early";
  }
}

TEST_F(RecordedRuns, AreTheSameAtEachFrameRateAndWithPictures) {
  const Game game;
  const std::vector<std::string> expected = Run(game, 50);
  EXPECT_EQ(Run(game, 20), expected);
  EXPECT_EQ(Run(game, 60, true), expected);
  EXPECT_EQ(Run(game, 144), expected);
}

}  // namespace
}  // namespace Viza
