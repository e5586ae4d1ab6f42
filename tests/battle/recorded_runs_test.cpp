#include <cstdlib>
#include <fstream>
#include <set>

#include "battle/ui/field/battle_views.h"
#include "engine/templates.h"
#include "fixtures/no_errors.h"
#include "fixtures/simulated_game.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Records a hash of the battle after each step.
class StepRecorder : public Component {
 public:
  const Battle* battle{};
  std::vector<std::uint64_t> steps;
  void OnFixedStep() override {
    std::uint64_t hash = HashOf(*battle);
    const auto add = [&](auto value) {
      hash = hash * 0x9E3779B97F4A7C15 + static_cast<std::uint64_t>(value);
    };
    add(battle->GSM->tick);
    for (const Player* side : battle->sides) {
      add(int{side->HP});
      add(side->SP());
      add(side->BulletManager.CurrentBulletLogics().size());
      for (const auto& installation : side->InstallationManager.Installations())
        add(std::bit_cast<std::uint32_t>(installation->distance));
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots()) {
        if (!slot.viza) continue;
        add(slot.viza->vizaType);
        add(slot.viza->dotCount);
        add(slot.viza->creationServerTimestamp);
      }
    }
    steps.push_back(hash);
  }
};

/// The same seed, clock and actions result in the same battle, step for step. The first test plays a duel, a
/// co-op battle, a mirror duel and a dungeon, and compares them with the recordings in recorded_runs/. After
/// a change of the rules, check the differences. If they are intended, raise kProtocolVersion, because games
/// with different rules can't play together, and record the runs again:
///
/// RECORD=1 make test ARGS=--gtest_filter='RecordedRuns.*'
class RecordedRuns : public ::testing::Test {
 protected:
  static constexpr int kSeconds = 150, kSecondsBetweenLines = 10;

  /// Describes both sides for readers, and adds a hash of the battle.
  static std::string DescribeBattle(const Battle& battle) {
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
  static std::vector<std::string> RecordDescriptions(const GameSettings& game) {
    World world({.virtualUtc = 1'700'000'000});
    const World::Scope scope(world);
    SetLogSink(MakeFailOnErrorSink());
    const SimulatedGame played(game);
    std::vector<std::string> lines;
    while (!played.IsOver() && std::ssize(lines) < kSeconds / kSecondsBetweenLines) {
      const int tick = played.battle->GSM->tick;
      world.RunFrame(0.02f);
      const int next = (static_cast<int>(lines.size()) + 1) * kSecondsBetweenLines * 50;
      if (tick < next && played.battle->GSM->tick >= next) lines.push_back(DescribeBattle(*played.battle));
    }
    return lines;
  }
  static std::vector<std::uint64_t> RecordStepHashes(float framesASecond, bool hasViews = false) {
    World world({.virtualUtc = 1'700'000'000});
    const World::Scope scope(world);
    SetLogSink(MakeFailOnErrorSink());
    const SimulatedGame played;
    if (hasViews) Instantiate("battle/Field").Get<BattleViews>()->SetBattle(*played.battle);
    auto& recorder = world.GetStage().ActiveScene().AddChild("Recorder").Add<StepRecorder>();
    recorder.battle = played.battle;
    while (std::ssize(recorder.steps) < kSeconds * 50) world.RunFrame(1 / framesASecond);
    recorder.steps.resize(kSeconds * 50);
    return std::move(recorder.steps);
  }
};

TEST_F(RecordedRuns, MatchTheRecordings) {
  using enum VizaType;
  const GameSettings games[] = {{.hand = {Fire, Growth, Combo, Ninja, Boomerang},
                                 .opponentHand = {Reactor, Landmine, Summoner, Virus, Web}},
                                {.mode = GameMode::Coop,
                                 .hand = {Blizzard, Medic, Digital, Railgun, Speed},
                                 .opponentHand = {Inferno, Rebuilder, Trap, Soul, Solo}},
                                {.mode = GameMode::Mirror,
                                 .hand = {SolarWind, Joker, Magnet, Power, Boxer},
                                 .opponentHand = {SolarWind, Joker, Magnet, Power, Boxer}},
                                {.mode = GameMode::Dungeon,
                                 .hand = {Architect, Tesla, Circuit, Blender, Steel},
                                 .opponentHand = {Laser, Switch, Fusion, Factory, Sniper},
                                 .dungeon = "D901"}};  // a dungeon for developers' test battles
  for (const GameSettings& game : games) {
    const std::string file =
        ASSETS_SOURCE "/../tests/battle/recorded_runs/" + std::string(NameOf(game.mode)) + ".txt";
    const std::vector<std::string> lines = RecordDescriptions(game);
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

TEST_F(RecordedRuns, DoNotDependOnFrameRateOrGraphics) {
  const std::vector<std::uint64_t> expected = RecordStepHashes(50);
  EXPECT_GT(std::set(expected.begin(), expected.end()).size(), expected.size() / 2)
      << "most steps should change the battle";
  const auto firstDifference = [&](const std::vector<std::uint64_t>& steps) {
    return std::ranges::mismatch(steps, expected).in1 - steps.begin();
  };
  const std::pair<float, bool> cases[] = {{20, false}, {60, true}, {144, false}};
  for (const auto& [framesASecond, hasViews] : cases)
    EXPECT_EQ(firstDifference(RecordStepHashes(framesASecond, hasViews)), std::ssize(expected))
        << framesASecond;
}

}  // namespace
}  // namespace Viza
