#include "worlds/battle_test.h"

namespace Viza {
namespace {

/// Counts what a die sends, and from where.
class ShotsTest : public BattleTest {
 protected:
  ShotsTest() { battle->audience = &cues; }
  ~ShotsTest() override { battle->audience = nullptr; }

  /// The pips that fired in each of the next steps.
  std::vector<std::vector<std::int64_t>> Shots(int steps) {
    std::vector<std::vector<std::int64_t>> shots;
    for (int i = 0; i < steps; ++i) {
      cues.clear();
      Frames();
      auto& now = shots.emplace_back();
      for (const Cue& cue : cues)
        if (cue.kind == Cue::Trigger && cue.name == std::string_view("dotFire")) now.push_back(cue.number);
    }
    return shots;
  }
  std::vector<Cue> cues;
};

TEST_F(ShotsTest, PipsFireInTurnAtWholeParts) {
  Spawn(1'000'000'000, 1);
  NormalTowerBase& viza = Place({0, 0}, VizaType::Fire, 3);  // each second, so every 16.67 ticks
  std::vector<std::pair<int, std::int64_t>> seen;
  for (const int from = viza.ownTick; const auto& shots : Shots(101)) {
    static int tick;
    tick = seen.empty() && tick > 101 ? from : tick;
    for (const std::int64_t point : shots) seen.emplace_back(tick, point);
    ++tick;
  }
  EXPECT_EQ(seen, (std::vector<std::pair<int, std::int64_t>>{{17, 1}, {34, 2}, {50, 0}, {67, 1}, {84, 2}, {100, 0}}));
}

}  // namespace
}  // namespace Viza
