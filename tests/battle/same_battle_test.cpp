#include <cstdlib>

#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/monsters/installation_manager.h"
#include "engine/format.h"
#include "fixtures/two_players.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {
namespace {

/// Acts randomly and never runs out of points, so it merges more often than any person would.
class FastRandomPlayer {
 public:
  explicit FastRandomPlayer(unsigned seed) : m_random(seed) {}
  void Act(Player& side) {
    if (!side.battle.GSM->IsTimeActiveState() || m_random() % 5 != 0) return;
    side.SCost = 10;
    side.SPMine = 1'000;
    if (m_random() % 6 == 0) side.PowerUp(static_cast<int>(m_random() % 5));
    if (m_random() % 3 != 0) side.Summon();
    std::vector<std::pair<NormalTowerBase*, NormalTowerBase*>> merges;
    for (const VizaField::Slot& from : side.VizaField.VizaSlots())
      for (const VizaField::Slot& to : side.VizaField.VizaSlots())
        if (from.viza && to.viza && from.viza->IsMergeableTo(*to.viza))
          merges.emplace_back(from.viza, to.viza);
    if (merges.empty()) return;
    const auto [from, to] = merges[m_random() % merges.size()];
    from->MergeTo(*to);
  }

 private:
  std::minstd_rand m_random;
};

/// Two clients with random hands must see the same battle. Each client's changes reach the other client 40 ms
/// late.
class SameBattle : public TwoPlayers {
 protected:
  /// Always includes Growth and Lucky. The master replaces these dice after some time, perhaps while their
  /// owner is merging them.
  static std::array<VizaType, 5> RandomHand(std::minstd_rand& random) {
    std::vector<VizaType> kinds;
    for (const auto& type : kValues<VizaType>)
      if (!VizaTypeExtensions::InvalidTypes(type.value)) kinds.push_back(type.value);
    std::ranges::shuffle(kinds, random);
    std::erase_if(kinds, [](VizaType type) { return type == VizaType::Growth || type == VizaType::Lucky; });
    return {VizaType::Growth, VizaType::Lucky, kinds[0], kinds[1], kinds[2]};
  }

  /// Describes a side's board, counters and installations, line by line. Both clients must agree on them.
  static std::vector<std::string> Describe(Viza::Player& side) {
    std::vector<std::string> lines;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) {
      std::string& line =
          lines.emplace_back("slot " + std::to_string(slot.position.x) + std::to_string(slot.position.y));
      if (slot.viza)
        line += Format(" {0}{1} created {2} phase {3}", NameOf(slot.viza->vizaType), slot.viza->dotCount,
                       slot.viza->creationServerTimestamp, slot.viza->phase);
      if (slot.gimmick)
        line += Format(" {0} {1} {2}", NameOf(slot.gimmick->Type), NameOf(slot.gimmick->ItemType),
                       slot.gimmick->HP);
      for (const float buff : slot.buff.GetAllBuffs())
        if (buff != 0) line += Format(" buff {0}", buff);
    }
    for (const RoomEntry& entry : GetCounters(side).entries)
      lines.push_back(Format("{0} {1}", entry.key, *entry.value.As<int>()));
    for (const auto& one : side.InstallationManager.Installations())
      lines.push_back(Format("installation {0} at {1}", one->InstallationId, one->DistanceRate));
    return lines;
  }
  static RoomTable GetCounters(const Viza::Player& side) {
    return {{"HP", int{side.HP}},
            {"SPMine", int{side.SPMine}},
            {"SPMaster", int{side.SPMaster}},
            {"SCost", int{side.SCost}},
            {"ComboII", int{side.ComboII}},
            {"merges", int{side.MergeCount}},
            {"full dice", int{side.Dot7SummonedCount}},
            {"summoned", int{side.NormalTowerSummonedCount}},
            {"power-ups", int{side.PowerUpCount}},
            {"kills", side.GetMonsterKillCount()},
            {"bosses", int{side.BossKillCount}}};
  }

  bool HaveSameBoards() {
    return Describe(BattleOf(a).Player) == Describe(BattleOf(b).Opponent) &&
           Describe(BattleOf(a).Opponent) == Describe(BattleOf(b).Player);
  }

  void PlayAndCompare(unsigned seed, int seconds) {
    std::minstd_rand random(seed);
    const char* mode = std::getenv("BATTLE_MODE");
    StartGame({.mode = ValueOf<GameMode>(mode ? mode : "Battle").value(),
               .hand = RandomHand(random),
               .opponentHand = RandomHand(random),
               .classLevel = 7,
               .seed = static_cast<std::int32_t>(seed)});
    // The delay is in milliseconds, and applies to each direction.
    for (TwoWorlds::Player* player : {&a, &b}) ClientOf(*player).simulatedLag = {.delayMilliseconds = 20};
    FastRandomPlayer first(seed), second(seed + 1'000);
    for (int tens = 0; tens < seconds / 10 && !HasFailure(); ++tens) {
      for (int step = 0; step < 500; ++step) {
        for (TwoWorlds::Player* player : {&a, &b}) {
          In(*player, [&] {
            Battle& battle = BattleOf(*player);
            // Prevents the battle from ending early.
            for (Viza::Player* side : battle.sides) side->HP = 1'000'000;
            (player == &a ? first : second).Act(battle.Player);
          });
        }
        RunFrames();
      }
      // Wait up to two seconds for both clients to agree. Neither player acts meanwhile.
      for (int turn = 0; turn < 100 && !HaveSameBoards(); ++turn) RunFrames();
      EXPECT_EQ(Describe(BattleOf(a).Player), Describe(BattleOf(b).Opponent)) << "seed " << seed;
      EXPECT_EQ(Describe(BattleOf(a).Opponent), Describe(BattleOf(b).Player)) << "seed " << seed;
      if (tens == seconds / 20) TakeMasterFrom(a);
    }
  }
};

/// Compares both clients every ten seconds. To play another battle, set the environment variable BATTLE_SEED
/// to a number, or BATTLE_MODE to Coop or Mirror.
TEST_F(SameBattle, IsSeenByBothClients) {
  const char* seed = std::getenv("BATTLE_SEED");
  PlayAndCompare(seed ? static_cast<unsigned>(std::atoi(seed)) : 15, 300);
}

}  // namespace
}  // namespace Viza
