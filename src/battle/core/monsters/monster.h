#pragma once
#include "battle/core/battle_ground.h"
#include "battle/core/game_pools.h"
#include "battle/core/monsters/monster_debuff.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Walks along a path, is hurt and slowed, and dies or gets through. The object has many lives; each has an
/// id. Only the master decides about hit points, debuffs and its end.
class Monster : public NetworkObject {
 public:
  explicit Monster(MonsterType type = MonsterType::Normal)
      : monsterType(type),
        m_radius(type == MonsterType::Boss  ? 0.32f
                 : type == MonsterType::Big ? 0.28f
                                            : 0.2f) {}
  static void InstantiatePhotonObject(Player& pathOwner, std::string_view path, std::string initUserId,
                                      std::int64_t hp, int sp);

  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void OnReturnToPool() override;
  void SyncStream(RoomWriter& out) const override;
  void SyncStream(RoomReader& in, std::int32_t sentAt) override;
  /// This client has become master: what the last one said holds, also if it has not been shown yet.
  void TakeOver();

  // ---- Its parts of a step
  virtual void OnFixedStep();
  virtual void OnFrame(float frameTime);  // its place, and the end of the path

  // ---- Hits. The position is where their number rises.
  void Damage(std::int64_t damage, Vec2 position, bool isCritical, VizaType attByNormalTower,
              Player* attByPlayer) {
    Damage(damage, position, isCritical, attByNormalTower, KingTowerType::None, attByPlayer);
  }
  void Damage(std::int64_t damage, Vec2 position, bool isCritical, KingTowerType attByKingTower,
              Player* attByPlayer) {
    Damage(damage, position, isCritical, VizaType{}, attByKingTower, attByPlayer);
  }
  void Damage(std::int64_t damage, Vec2 position, bool isCritical, VizaType, KingTowerType,
              Player* attByPlayer);
  /// Dropped when this life ends before.
  void DamageWithDelay(std::int64_t damage, bool isCritical, float seconds, VizaType attByNormalTower,
                       Player* attByPlayer);
  void Heal(float healRate);  // by a part of its full hit points

  // ---- The end of a life
  virtual void Kill(Player* attByPlayer) { Finish(true, attByPlayer); }
  void Remove() { Finish(false, nullptr); }
  /// With `needAddSP` somebody earns its points: whoever finished it, else the owner of the path.
  void Finish(bool needAddSP, Player* finishedPlayer);

  // ---- Debuffs
  /// True when the monster did not have it yet. Refused beyond `maxStack`.
  bool ApplyDebuff(Player& applier, DebuffTrait trait, DebuffParameters parameters, int maxStack,
                   bool needToAccumulateDotCount = false);
  const Debuff* FindDebuff(DebuffTrait trait) const;
  const MonsterDebuff& Marks() const { return monsterDebuff; }  // those that can be seen

  // ---- Where it is
  /// On whose road it comes: of two partners' monsters every other one takes the partner's.
  Player& Gate() const;
  /// Whether a place on a side's road is on its own way too: where the roads of both have met, all are. Only
  /// then can the two distances be compared.
  bool IsOnRoadOf(const Player& side, float at) const;
  bool IsAlive() const { return alive; }
  std::int64_t Id() const { return id; }
  float Radius() const { return m_radius; }
  /// At the end of the last step, and which way it went there.
  Vec2 Position() const { return Placed().position; }
  Vec2 Direction() const { return Placed().currentDir; }
  /// Where hits are shown.
  Vec2 FxSpawnWorldPosition() const { return Position() + Vec2{0, 0.1f}; }
  bool OverlapPoint(Vec2 point) const { return Overlap(Position(), Radius(), point); }
  static bool Overlap(Vec2 middle, float radius, Vec2 point) {
    const Vec2 way = point - middle;
    return std::abs(way.x) < radius && std::abs(way.y) < radius;
  }
  // For what holds it on its way
  void SetDistance(float to) { distance = latestDistance = to; }
  void SetBlocked(bool value);

  const MonsterType monsterType;
  Player* player{};    // whose path it walks
  Owner initPlayer{};  // on whose side it began
  std::int64_t HP = 0, fullHP = 0;
  float distance = 0, speed = 0;  // along the path; in a second
  int atk = 1, sp = 0;            // hit points that it costs, summon points that it gives
  float bodySize = 1;             // of its picture

  // Of this step, set by debuffs
  float debuffSlowEffect = 0, debuffWeakEffect = 0;
  bool debuffParalysisEffect = false, debuffStunEffect = false;

 protected:
  /// A kind's own start.
  virtual void Init() {}
  /// What a kind's values hold beyond the first `baseCount`; false when they make no sense.
  virtual bool InitPhoton(const RoomValues&, std::size_t /*baseCount*/) { return true; }
  /// What a kind's next master must know beyond the usual state.
  virtual void PutMore(RoomWriter&) const {}
  virtual bool GetMore(RoomReader&) { return true; }
  virtual float GetDefaultSpeed() const;
  virtual const char* GainedSPPool() const { return "Text/GainedSP"; }
  virtual void ShowDeath() const;
  /// Returns what skills have added. The monster keeps the raised value.
  int EarnSP(Player& finishedPlayer);
  void PlayAnimation(const char* trigger) const;

 private:
  void Walk();
  /// Most steps nobody asks where on the screen a monster is.
  const Monster& Placed() const {
    if (!m_isPlaced) Place();
    return *this;
  }
  void Place() const;
  bool IsThrough() const;  // at the end of the path
  void ShowGainedSP(const Player& earner, int earned) const;
  void ShowEndToOthers() const;
  void DoFinishEffect();
  void ShowInstantDeath() const;
  void LeaveVirusCloud(const Debuff& virus);
  Debuff* AddDebuff(DebuffTrait trait);
  void NotifyDebuffUpdated(const Debuff& debuff);

  const float m_radius;
  std::int64_t id = 0, latestHP = 0;
  float latestDistance = 0, m_ownSpeed = 0;
  int latestSentServerTimestamp = 0;  // 0: nothing heard yet
  bool alive = false, blocked = false, beforeStarted = true;
  float m_seenAt = 0;  // its distance at the end of the last step
  mutable bool m_isPlaced = true;
  mutable Vec2 position, currentDir;
  std::vector<Debuff*> debuffs;  // in the order of their first application
  std::array<std::unique_ptr<Debuff>, kValues<DebuffTrait>.size()> m_knownDebuffs;  // kept for the next life
  MonsterDebuff monsterDebuff;
};

}  // namespace Viza
