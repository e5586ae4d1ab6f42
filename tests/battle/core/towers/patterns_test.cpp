#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Tests dice whose strength depends on the other dice on the board. Their class level is 1, unless a test
/// changes it.
class PatternTest : public BattleTest {
 protected:
  static constexpr Hand kHand{VizaType::Magnet, VizaType::Solo, VizaType::Circuit, VizaType::Cross,
                              VizaType::RedCross};
  PatternTest() : BattleTest(GameMode::Battle, GameState::Boss, kHand) {
    for (const VizaType type : kHand) SetLevel(type, 1);
  }
  struct Pattern {
    VizaType type;
    std::array<std::string_view, 3> rows;
    FieldPosition at;
    std::int64_t damage;
    float coolTime;
    int number = 0;  // shown on the die
  };
  void ExpectPattern(const Pattern& pattern, int powerUp = 1) {
    PlaceAll(pattern.type, pattern.rows);
    const NormalTowerBase& viza = *battle->Player.VizaField.GetNormalTowerFromSlot(pattern.at);
    const auto what = std::string(NameOf(pattern.type)) + " " + std::string(pattern.rows[0]) + "/" +
                      std::string(pattern.rows[1]) + "/" + std::string(pattern.rows[2]);
    EXPECT_EQ(viza.GetDamage(powerUp), pattern.damage) << what;
    EXPECT_FLOAT_EQ(viza.GetRealCoolTime(powerUp), pattern.coolTime) << what;
    EXPECT_EQ(viza.Look().shownNumber, pattern.number) << what;
  }
  /// Fills the board from three rows, which contain the pips of each die, or '.' for an empty slot.
  void PlaceAll(VizaType type, std::array<std::string_view, 3> rows) {
    for (int row = 0; row < 3; ++row)
      for (int column = 0; column < 5; ++column) {
        const char pips = rows[static_cast<std::size_t>(row)][static_cast<std::size_t>(column)];
        if (pips == '.') {
          battle->Player.VizaField.RemoveNormalTower({row, column}, VizaCreationType::Default);
        } else {
          PlaceTower({row, column}, type, pips - '0');
        }
      }
  }
};

TEST_F(PatternTest, DicePatternsDetermineDamageAndSpeed) {
  using enum VizaType;
  const Pattern patterns[]{
      // Dice connect along rows and columns, not diagonally.
      {Circuit, {"1....", ".....", "....."}, {0, 0}, 256, 1, 0},
      {Circuit, {"11...", "1....", "..1.."}, {0, 1}, 256 + 10, 1 / 1.004f, 3},
      {Circuit, {"1....", ".1...", "..1.."}, {1, 1}, 256, 1, 0},
      // Neighbouring Magnets connect if one has an odd and the other an even number of pips.
      {Magnet, {"24...", ".....", "....."}, {0, 0}, 80 * 2, 1, 0},
      {Magnet, {"34...", ".....", "....."}, {0, 0}, (80 + 160) * 3, 1, 2},
      {Magnet, {".1...", "121..", ".1..."}, {1, 1}, (80 + 4 * 160) * 2 * 3, 1 / 2.4f, 5},
      {Magnet, {"12...", ".1...", "....."}, {0, 0}, 80 + 2 * 160, 1, 3},
      // Only complete diagonals count.
      {Cross, {"...1.", "..1..", ".1..."}, {1, 2}, 60 * 3, 1},
      {Cross, {".1...", "..1..", "...1."}, {0, 1}, 60 * 3, 1},
      {Cross, {".1.1.", "..4..", ".1.1."}, {1, 2}, 60 * 3 * 4 * 5, 1 / 2.2f},
      {Cross, {".1.1.", "..4..", ".1..."}, {0, 1}, 60, 1},
      {Cross, {"11111", "11111", "11111"}, {0, 0}, 60 * 3, 1},
      // Only complete rows and columns count.
      {RedCross, {"11111", ".....", "....."}, {0, 3}, 60, 1 / 2.2f},
      {RedCross, {"1111.", "1....", "1...."}, {0, 0}, 60 * 3, 1},
      {RedCross, {"41111", "1....", "1...."}, {0, 0}, 60 * 3 * 4 * 5, 1 / 2.2f},
      // A Solo is fast if no other Solo is directly above, below or beside it. Up to seven other Solos add to
      // its damage.
      {Solo, {"1....", ".....", "....."}, {0, 0}, 300, 1.2f / 1.8f},
      {Solo, {"11...", ".....", "....."}, {0, 0}, 300 + 450, 1.2f},
      {Solo, {"1.1.1", ".1.1.", "1.1.1"}, {1, 1}, 300 + 7 * 450, 1.2f / 1.8f},
      {Solo, {"11111", "11111", "....."}, {1, 1}, 300 + 7 * 450, 1.2f},
  };
  for (const Pattern& pattern : patterns) ExpectPattern(pattern);
}

TEST_F(PatternTest, UpgradesIncreasePatternBonuses) {
  using enum VizaType;
  for (const VizaType type : kHand) SetLevel(type, 11, 5);
  const Pattern patterns[]{{Circuit, {"11...", ".....", "....."}, {0, 0}, 672 + 53, 1 / 1.102f, 2},
                           {Magnet, {".1...", "121..", ".1..."}, {1, 1}, (260 + 5'928) * 2 * 3, 1 / 5.2f, 5},
                           {Cross, {".1.1.", "..4..", ".1.1."}, {1, 2}, (240 + 1'368) * 4 * 5, 1 / 5.0f},
                           {RedCross, {"41111", "1....", "1...."}, {0, 0}, (240 + 1'368) * 4 * 5, 1 / 5.0f},
                           {Solo, {"1.1..", ".....", "....."}, {0, 0}, 1'700 + 4'590, 1.2f / 2.2f}};
  for (const Pattern& pattern : patterns) ExpectPattern(pattern, 5);
}

TEST_F(PatternTest, ADieConnectsOnceItIsReady) {
  PlaceTower({0, 0}, VizaType::Circuit);
  battle->Player.VizaField.PlaceNormalTower({0, 1}, VizaType::Circuit, 1, VizaCreationType::Summoner);
  const NormalTowerBase& awake = *battle->Player.VizaField.GetNormalTowerFromSlot({0, 0});
  RunFrames(30);
  EXPECT_EQ(awake.Look().shownNumber, 0);
  RunFrames(10);
  EXPECT_EQ(awake.Look().shownNumber, 2);
}

TEST_F(PatternTest, NanoMagnetConnectsToAnyNeighbouringMagnet) {
  SetLevel(VizaType::Magnet, 3);
  PlaceAll(VizaType::Magnet, {"273..", ".....", "....."});
  EXPECT_EQ(battle->Player.VizaField.GetNormalTowerFromSlot({0, 0})->Look().shownNumber, 3);
  PlaceAll(VizaType::Magnet, {"262..", ".....", "....."});
  EXPECT_EQ(battle->Player.VizaField.GetNormalTowerFromSlot({0, 0})->Look().shownNumber, 0);
}

TEST_F(PatternTest, SoloRampagesForThreeSecondsInTen) {
  SetLevel(VizaType::Solo, 3);
  PlaceTower({1, 1}, VizaType::Solo);
  const SlotBuff& diagonal = PlaceTower({0, 0}, VizaType::Solo).slotBuff[0];
  const auto isOn = [&] { return diagonal.GetBuff(SlotBuffType::CriticalRateUp) > 0; };
  RunFrames(2 * 50);
  EXPECT_TRUE(isOn());
  RunFrames(2 * 50);
  EXPECT_FALSE(isOn());
  RunFrames(7 * 50);
  EXPECT_TRUE(isOn());
}

}  // namespace
}  // namespace Viza
