#pragma once
#include <algorithm>
#include <ranges>

#include "battle/core/monsters/monster.h"
#include "battle/core/side_layout.h"
#include "rules/battles/dps_calculator.h"

namespace Viza {

class MonsterSpawner;

/// One side's path, and the monsters that attack this side.
class MonsterManager {
 public:
  explicit MonsterManager(Player& side);
  ~MonsterManager();
  void Init();

  const Path& GetPath() const { return path; }
  float TotalDistance() const { return path.totalDistance; }
  /// The monsters that the side can shoot at. Sorted at the start of each step: the monster furthest along
  /// the path is last. Check whether a monster is still active before using it.
  const std::vector<Monster*>& OrderedMonstersByDistance() const { return orderedMonstersByDistance; }
  /// The same monsters, sorted by hit points if EnableSortByHP has been called.
  const std::vector<Monster*>& OrderedMonstersByHP() const { return orderedMonstersByHP; }
  void EnableSortByHP() { m_sortsByHP = true; }  // takes effect in the next step
  const std::vector<Monster*>& Monsters() const { return monsters; }
  /// Returns the given monster and those behind it, nearest first. Empty if it isn't in the sorted list.
  auto MonsterAndFollowers(const Monster& first) const {
    const auto found = std::ranges::find(orderedMonstersByDistance, &first);
    const auto end = found == orderedMonstersByDistance.end() ? orderedMonstersByDistance.begin() : found + 1;
    return std::ranges::subrange(orderedMonstersByDistance.begin(), end) | std::views::reverse;
  }

  /// A side can also shoot at its partner's monsters once they have moved this far.
  float CoopMaxDistanceUntilOwn() const { return path.segments.front().length; }
  int TickInWave() const;

  // ---- Called by the battle's phases on all clients. Only the master spawns and removes monsters, and
  // detects the end of a wave or boss round.
  void StartWave(int tick);
  void InWave();      // called in each step of a wave
  void InWaveCoop();  // called instead of InWave in co-op and dungeons
  void StartBoss();
  void InBoss();  // called in each step of a boss round, and of a dungeon wave with a boss
  void Clear();
  bool CheckEndBoss() const;
  bool CheckEndCoopWave(bool isBossWave) const;
  bool CheckEndDungeonWave(bool isBossWave) const;

  // ---- On the master
  void Spawn(MonsterType type, Owner initPlayer, std::int64_t hp, int coeffSP);
  void SpawnBoss(BossType type, std::int64_t hp, int coeffSP);
  /// In a wave of a duel, schedules a new monster on the other side. Called when a monster is killed or gets
  /// through.
  void RespawnToOther(Owner initPlayer);

  // ---- Parts of a step
  void MakeOrderedMonsters();
  void OnFixedStep();
  void OnFrame(float frameTime);

  /// A delayed hit. `monsterId` shows whether the object has been reused for another monster.
  struct DelayedHit {
    int tick;
    Monster* monster;
    std::int64_t monsterId, damage;
    bool isCritical;
    VizaType attByNormalTower;
    Player* attByPlayer;
  };
  std::vector<DelayedHit> DelayedHits;

  // Prepares the monsters for this client's role as master. Applies the last received hit points.
  void OnBecameMaster();
  void Add(Monster& monster) { monsters.push_back(&monster); }
  /// Called when a monster has become inactive. MakeOrderedMonsters then removes it from the lists.
  void RemoveMonster(Monster&) { m_hasRemovedMonsters = true; }

  const std::unique_ptr<MonsterSpawner> monsterSpawner;
  Viza::DPSCalculator DPSCalculator;
  int tickStartWave = 0, tickStartBoss = 0;
  std::int64_t waveMonstersHPSum = 0;

 private:
  static constexpr int tickBossInterval = 110;  // ticks from one boss to the next in co-op
  bool HasSpawnAuthority() const;
  void SpawnScheduledMonsters(bool isCoop);
  void AddPartnerMonsters(std::vector<Monster*>& list, const std::vector<Monster*>& partners) const;
  void ReserveSpawn(Owner initPlayer, int targetTickInWave);

  Player& player;
  const Path& path;
  std::vector<Monster*> monsters, orderedMonstersByDistance, orderedMonstersByHP;
  bool m_hasRemovedMonsters = false, m_sortsByHP = false;
  struct ReservedMonster {
    int tickInWave;
    Owner initPlayer;
    std::int64_t HP;
    int coeffSP;
  };
  std::vector<ReservedMonster> reservedMonsters;
};

}  // namespace Viza
