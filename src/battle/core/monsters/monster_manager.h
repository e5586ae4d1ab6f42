#pragma once
#include <algorithm>
#include <ranges>

#include "battle/core/battle_ground.h"
#include "battle/core/monsters/monster.h"
#include "rules/battles/dps_calculator.h"

namespace Viza {

class MonsterSpawner;

/// One side's path and the monsters on it.
class MonsterManager {
 public:
  explicit MonsterManager(Player& side);
  ~MonsterManager();
  void Init();

  const Path& GetPath() const { return path; }
  float TotalDistance() const { return path.totalDistance; }
  /// Ascending; made anew at the start of each step. Ask each monster whether it still is there.
  const std::vector<Monster*>& OrderedMonstersByDistance() const { return orderedMonstersByDistance; }
  /// The same by hit points, once somebody has asked to keep it so.
  const std::vector<Monster*>& OrderedMonstersByHP() const { return orderedMonstersByHP; }
  void KeepOrderByHP() { m_keepsOrderByHP = true; }  // from the next step on
  const std::vector<Monster*>& Monsters() const { return monsters; }
  /// A monster and all behind it on its road, the nearest first; nobody when it isn't among the ordered ones.
  auto LineFrom(const Monster& first) const {
    const auto found = std::ranges::find(orderedMonstersByDistance, &first);
    const auto end = found == orderedMonstersByDistance.end() ? orderedMonstersByDistance.begin() : found + 1;
    return std::ranges::subrange(orderedMonstersByDistance.begin(), end) | std::views::reverse |
           std::views::filter(
               [&first](const Monster* one) { return one->IsOnRoadOf(first.Gate(), first.distance); });
  }

  /// From there on the roads of two partners are one.
  float SharedFrom() const { return path.totalDistance - path.segments.back().length; }
  /// Where two defend one path, its first stretch is its owner's own: only behind it the partner shoots too.
  float CoopMaxDistanceUntilOwn() const { return path.segments.front().length; }
  int TickInWave() const;

  // ---- What the battle's phases call, on every client. Only the master spawns, clears and knows the end.
  void StartWave(int tick);
  void InWave();      // each step of a wave
  void InWaveCoop();  // the same, with the stronger monsters of late co-op waves
  void StartBoss();
  void InBoss();  // each step of a boss round
  void Clear();
  bool CheckEndBoss() const;
  bool CheckEndCoopWave(bool isBossWave) const;
  bool CheckEndDungeonWave(bool isBossWave) const;

  // ---- On the master
  void Spawn(MonsterType type, Owner initPlayer, std::int64_t hp, int coeffSP);
  void SpawnBoss(BossType type, std::int64_t hp, int coeffSP);
  /// In a duel a kill sends a monster to the other side.
  void RespawnToOther(Owner initPlayer);

  // ---- Its parts of a step
  void MakeOrderedMonsters();
  void OnFixedStep();
  void OnFrame(float frameTime);

  /// Hits that are on their way, for one life of their monster.
  struct LaterHit {
    int tick;
    Monster* monster;
    std::int64_t monsterId, damage;
    bool isCritical;
    VizaType attByNormalTower;
    Player* attByPlayer;
  };
  std::vector<LaterHit> LaterHits;

  void TakeOver();  // this client has become master
  void Add(Monster& monster) { monsters.push_back(&monster); }
  void RemoveMonster(Monster&) { m_someLeft = true; }

  const std::unique_ptr<MonsterSpawner> monsterSpawner;
  Viza::DPSCalculator DPSCalculator;
  int tickStartWave = 0, tickStartBoss = 0;
  std::int64_t waveMonstersHPSum = 0;

 private:
  static constexpr int tickBossInterval = 110;  // between the two that co-op sends of each
  bool IsSpawningHere() const;
  void SpawnDue(bool isCoop);
  void AddPartners(std::vector<Monster*>& list, const std::vector<Monster*>& partners) const;
  void ReserveSpawn(Owner initPlayer, int targetTickInWave);

  Player& player;
  const Path& path;
  std::vector<Monster*> monsters, orderedMonstersByDistance, orderedMonstersByHP;
  bool m_someLeft = false, m_keepsOrderByHP = false;
  struct Reserved {
    int tickInWave;
    Owner initPlayer;
    std::int64_t HP;
    int coeffSP;
  };
  std::vector<Reserved> reservedMonsters;
};

}  // namespace Viza
