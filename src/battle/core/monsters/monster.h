#pragma once
#include "battle/core/game_pools.h"
#include "battle/core/monsters/monster_debuff.h"
#include "battle/core/side_layout.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// A monster on a path. The pool reuses the object, so each monster has its own id. The master sends the
/// monster's distance, hit points and debuffs to the other client.
class Monster : public NetworkObject {
 public:
  explicit Monster(MonsterType type = MonsterType::Normal)
      : monsterType(type),
        m_radius(type == MonsterType::Boss  ? 0.32f
                 : type == MonsterType::Big ? 0.28f
                                            : 0.2f) {}
  static void InstantiatePhotonObject(Player& attackedSide, std::string_view path, std::string initUserId,
                                      std::int64_t hp, int sp);

  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void OnReturnToPool() override;
  void SyncStream(RoomWriter& out) const override;
  void SyncStream(RoomReader& in, std::int32_t sentAt) override;
  /// Call this when this client starts the battle as master, or becomes master later. Adjusts the state
  /// received from the former master.
  void OnBecameMaster();

  // ---- Parts of a step
  virtual void OnFixedStep();
  virtual void OnFrame(float frameTime);  // updates the position and checks for the end of the path

  // ---- Hits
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
  /// Has no effect if the monster dies during the delay.
  void DamageWithDelay(std::int64_t damage, bool isCritical, float seconds, VizaType attByNormalTower,
                       Player* attByPlayer);
  void Heal(float healRate);  // `healRate` is a fraction of its full hit points

  // ---- The monster's end
  virtual void Kill(Player* attByPlayer) { Finish(true, attByPlayer); }
  void Remove() { Finish(false, nullptr); }
  /// Marks the monster as dead; the master also removes it. If `needAddSP` is true, `finishedPlayer` gets the
  /// summon points. If `finishedPlayer` is null, the attacked side gets them.
  void Finish(bool needAddSP, Player* finishedPlayer);

  // ---- Debuffs
  /// Applies the debuff if this client is the master. Adds no stack if the monster already has `maxStack`,
  /// and no stun too soon after the last one. Returns true if the monster is alive and didn't have the debuff
  /// yet.
  bool ApplyDebuff(Player& applier, DebuffTrait trait, DebuffParameters parameters, int maxStack,
                   bool needToAccumulateDotCount = false);
  const Debuff* FindDebuff(DebuffTrait trait) const;
  const MonsterDebuff& VisibleDebuffs() const { return monsterDebuff; }  // the visible debuffs

  // ---- Position
  bool IsAlive() const { return alive; }
  std::int64_t Id() const { return id; }
  float Radius() const { return m_radius; }
  /// The position at the end of the last step, and the path's direction there.
  Vec2 Position() const { return WithCurrentPosition().position; }
  Vec2 Direction() const { return WithCurrentPosition().currentDir; }
  /// Where hits are shown.
  Vec2 FxSpawnWorldPosition() const { return Position() + Vec2{0, 0.1f}; }
  bool OverlapPoint(Vec2 point) const { return SquareContains(Position(), Radius(), point); }
  static bool SquareContains(Vec2 middle, float radius, Vec2 point) {
    const Vec2 offset = point - middle;
    return std::abs(offset.x) < radius && std::abs(offset.y) < radius;
  }
  void SetDistance(float to) { distance = latestDistance = to; }
  void SetBlocked(bool value);

  const MonsterType monsterType;
  Player* player{};  // the side that it attacks
  // the side where it first appeared, before any respawn on the other side; always Opponent for a boss
  Owner initPlayer{};
  std::int64_t HP = 0, fullHP = 0;
  float distance = 0, speed = 0;  // distance along the path, and distance per second
  int atk = 1, sp = 0;            // hit points that it costs the player, summon points that it gives
  float imageScale = 1;

  // Effects of this step, set by debuffs
  float debuffSlowEffect = 0, debuffWeakEffect = 0;
  bool debuffParalysisEffect = false, debuffStunEffect = false;

 protected:
  virtual void Init() {}
  /// Reads the values that only this kind has, after the first `baseCount`. Returns false if they are
  /// invalid.
  virtual bool InitPhoton(const RoomValues&, std::size_t /*baseCount*/) { return true; }
  /// Write and read the values that only this kind sends to the other client.
  virtual void WriteExtraState(RoomWriter&) const {}
  virtual bool ReadExtraState(RoomReader&) { return true; }
  virtual float GetDefaultSpeed() const;
  virtual const char* GainedSPTextName() const { return "Text/GainedSP"; }
  virtual void ShowDeath() const;
  /// Gives the monster's summon points to a player, in co-op and dungeons to both players. Returns the part
  /// added by the king's skills. `sp` keeps the increased value.
  int EarnSP(Player& finishedPlayer);
  void PlayAnimation(const char* trigger) const;

 private:
  void Walk();
  /// Returns this monster, after calculating `position` and `currentDir` if they are out of date.
  const Monster& WithCurrentPosition() const {
    if (!m_isPositionCurrent) UpdatePosition();
    return *this;
  }
  void UpdatePosition() const;
  bool HasReachedEnd() const;  // whether it has reached the end of the path
  void ShowGainedSP(const Player& earner, int earned) const;
  void ShowGainedSPUnlessMaster() const;
  void DoFinishEffect();
  void ShowInstantDeathIfSniped() const;
  void CreateVirusCloud(const Debuff& virus);
  Debuff* AddDebuff(DebuffTrait trait);
  void NotifyDebuffUpdated(const Debuff& debuff);

  const float m_radius;
  std::int64_t id = 0, latestHP = 0;
  float latestDistance = 0, m_defaultSpeed = 0;
  int latestSentServerTimestamp = 0;  // 0 before the first update from the master
  bool alive = false, blocked = false;
  bool beforeStarted = true;    // until its first OnFrame
  float m_stepEndDistance = 0;  // its distance at the end of the last step
  mutable bool m_isPositionCurrent = true;
  mutable Vec2 position, currentDir;
  std::vector<Debuff*> debuffs;  // in the order of their first application
  std::array<std::unique_ptr<Debuff>, kValues<DebuffTrait>.size()> m_createdDebuffs;  // kept for reuse
  MonsterDebuff monsterDebuff;
};

}  // namespace Viza
