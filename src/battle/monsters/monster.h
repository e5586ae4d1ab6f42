#pragma once
#include "battle/core/battle_ground.h"
#include "battle/core/game_pools.h"
#include "battle/monsters/debuff.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Walks along a path, is hurt and slowed, and dies or gets through. The object has many lives; each has an
/// id. Only the master, which owns it, decides about hit points, debuffs and its end.
class Monster : public NetworkObject {
 public:
  explicit Monster(MonsterType type = MonsterType::Normal) : monsterType(type) {}
  static void InstantiatePhotonObject(Player& pathOwner, std::string_view path, std::string initUserId,
                                      std::int64_t hp, int sp);

  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void SyncStream(RoomWriter& out) const override;
  void SyncStream(RoomReader& in, std::int32_t sentAt) override;
  /// This client has become master: what the last one said holds, also if it has not been shown yet.
  void TakeOver();
  void OnReturnToPool() override;
  virtual void OnFixedStep();
  virtual void OnFrame(float frameTime);  // its place, and the end of the path

  void Damage(std::int64_t damage, Vec2 position, bool isCritical, VizaType attByNormalTower,
              Player* attByPlayer) {
    Damage(damage, position, isCritical, attByNormalTower, KingTowerType::None, attByPlayer);
  }
  void Damage(std::int64_t damage, Vec2 position, bool isCritical, KingTowerType attByKingTower,
              Player* attByPlayer) {
    Damage(damage, position, isCritical, VizaType::None, attByKingTower, attByPlayer);
  }
  void Damage(std::int64_t damage, Vec2 position, bool isCritical, VizaType, KingTowerType,
              Player* attByPlayer);
  /// Dropped when this life ends before.
  void DamageWithDelay(std::int64_t damage, bool isCritical, float seconds, VizaType attByNormalTower,
                       Player* attByPlayer);
  void Heal(float healRate);
  virtual void Kill(Player* attByPlayer) { Finish(true, attByPlayer); }
  void Remove() { Finish(false, nullptr); }
  void Finish(bool needAddSP, Player* finishedPlayer);

  /// True when the monster did not have it yet. Refused beyond `maxStack`.
  bool ApplyDebuff(Player& applier, DebuffTrait trait, DebuffParameters parameters, int maxStack,
                   bool needToAccumulateDotCount = false);
  const Debuff* FindDebuff(DebuffTrait trait) const;

  bool IsAlive() const { return alive; }
  std::int64_t Id() const { return id; }
  float Radius() const { return radius; }
  Vec2 Position() const { return position; }
  /// Where shots hit it.
  Vec2 FxSpawnWorldPosition() const { return position + Vec2{0, 0.1f}; }
  void SetDistance(float to) { distance = latestDistance = to; }
  void SetBlocked(bool value) { blocked = value; }

  const MonsterType monsterType;
  Player* player{};    // whose path it walks
  Owner initPlayer{};  // on whose side it began
  std::int64_t HP = 0, fullHP = 0;
  float distance = 0, speed = 0;
  int atk = 1, sp = 0;
  Vec2 currentDir;
  float bodySize = 1;  // of its picture

  // Of this step, set by debuffs
  float debuffSlowEffect = 0, debuffWeakEffect = 0;
  bool debuffParalysisEffect = false, debuffStunEffect = false;

 protected:
  virtual void Init();
  virtual void InitPhoton(const RoomValues&, std::size_t /*baseCount*/) {}
  virtual float GetDefaultSpeed() const;
  int EarnSP(Player& finishedPlayer);

 private:
  Debuff* AddDebuff(DebuffTrait trait);

  std::int64_t id = 0, latestHP = 0;
  float latestDistance = 0, radius = 0.2f;
  int latestSentServerTimestamp = 0;  // 0: nothing heard yet
  bool alive = false, blocked = false, beforeStarted = true;
  Vec2 position;
  std::vector<Debuff*> debuffs;  // active ones, in the order of their first application
  std::array<std::unique_ptr<Debuff>, 10> m_knownDebuffs;  // kept for the next life
};

}  // namespace Viza
