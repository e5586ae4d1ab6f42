#include "rules/towers/viza_type.h"
#include "worlds/battle_test.h"

namespace Viza {
namespace {

/// Every kind that a field can hold.
std::vector<VizaType> AllKinds() {
  std::vector<VizaType> kinds;
  for (const auto& [type, name] : kValues<VizaType>)
    if (TowerFactory::Contains(type)) kinds.push_back(type);
  return kinds;
}

class AllKindsTest : public BattleTest {};

TEST_F(AllKindsTest, EachKindHurtsMonstersAloneUnlessItHelpsOtherwise) {
  std::string idle;
  for (const VizaType type : AllKinds()) {
    for (const int pips : {1, 4, 7}) Place({pips / 3, 1 + pips / 3}, type, pips);
    std::vector<Monster*> monsters;
    for (int i = 0; i < 10; ++i) monsters.push_back(&Spawn(1'000'000, 0.25f * static_cast<float>(i)));
    Frames(12 * 50);  // before the foremost gets through
    std::int64_t lost = 0;
    for (Monster* monster : own.MonsterManager.Monsters()) {
      lost += monster->fullHP - monster->HP;
      monster->Remove();
    }
    if (lost == 0) idle += std::string(NameOf(type)) + " ";
    for (const VizaField::Slot& slot : own.VizaField.VizaSlots())
      own.VizaField.RemoveNormalTower(slot.position, VizaCreationType::Default);
    Frames(60);
  }
  EXPECT_EQ(idle, "Factory Flood Lucky Power Speed Virus ") << "hurt nobody";
}

/// All kinds beside each other on both fields, with new ones coming all the time.
std::uint64_t PlayWithAllKinds() {
  World own({.virtualUtc = 1'700'000'000});
  const World::Scope scope(own);
  Battle& battle = *StartTrial(kUsual).battle;
  const std::vector<VizaType> kinds = AllKinds();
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

TEST(AllKindsTogether, PlayTheSameBattleFromTheSameSeed) {
  EXPECT_EQ(PlayWithAllKinds(), PlayWithAllKinds());
}

}  // namespace
}  // namespace Viza
