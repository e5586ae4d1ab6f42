#pragma once
#include "battle/core/battle_ground.h"
#include "battle/core/monsters/monster.h"
#include "battle/core/towers/bullet_manager.h"
#include "battle/core/towers/upgrade_value.h"
#include "battle/core/viza_field.h"

namespace Viza {

class Battle;

/// The six numbers of a kind, in the order in which tables list them. A kind that never shoots has none.
struct TowerStats {
  float BaseCoolTime = 0, ClassLevelCoolTime = 0, PowerUpCoolTime = 0;  // seconds
  int BaseDamage = 0, ClassLevelDamage = 0, PowerUpDamage = 0;
};

/// What dice and kings share: a tick of their own that keeps up with the battle's clock, a target, a shot,
/// and the damage of a hit. It shows nothing itself.
class TowerBase : public Referable, public IBulletOwner {
 public:
  virtual ~TowerBase() = default;

  void Init(Player& side, FieldPosition at, Vec2 slotPlace, int theCreationTime);
  void OnFixedStep();
  virtual void OnFrame(float /*frameTime*/) {}
  virtual void Remove(VizaCreationType);  // shots that still fly come back to it
  /// Long gone from the field: nothing that is shown, flies or runs can mean it any more.
  bool CanBeForgotten() const;
  /// From the master; meant for an earlier tower on the slot, it is ignored.
  void SetPhase(int newPhase, int time, int creationTime);

  // ---- Stats. Panels ask them too, of towers without a player.
  virtual TowerStats Stats() const = 0;
  virtual float GetRealCoolTime(int powerUp) const { return GetCoolTime(powerUp); }
  virtual std::int64_t GetDamage(int powerUp) const;
  virtual int GetTowerPowerUp() const { return 1; }
  virtual float GetBuffedCriticalRate() const { return 0; }
  virtual int GetBuffedAttackRate() const { return 0; }  // percent
  float GetCoolTime(int powerUp) const;
  /// Without power-ups and buffs.
  int GetDefaultDamage() const;
  /// Per second, with what it strikes beside its target. 0 for who never shoots.
  virtual std::int64_t GetDPS(int powerUp) const {
    return PerSecond(static_cast<double>(GetDamage(powerUp)), powerUp);
  }

  /// A number of the kind at this tower's class level.
  template <class T>
  T ValueOf(const Growing<T>& number, int powerUp) const {
    return GetUpgradeValue(number.base, number.classLevelStep, number.powerUpStep, classLevel, powerUp);
  }
  /// With the attack buff.
  std::int64_t DamageOf(const Growing<int>& damage, int powerUp) const {
    return GetAttackBuffedDamage(
        GetUpgradeValueLong(damage.base, damage.classLevelStep, damage.powerUpStep, classLevel, powerUp));
  }
  std::int64_t GetAttackBuffedDamage(std::int64_t damage) const {
    return CalculateAttackBuffedDamage(damage, GetBuffedAttackRate());
  }
  static std::int64_t CalculateAttackBuffedDamage(std::int64_t damage, int rate) {
    return damage + damage * rate / 100;
  }

  struct Hit {
    std::int64_t damage;
    bool isCritical;
  };
  /// One draw for each call.
  static Hit CriticalizeDamage(const Player& player, std::int64_t damage, float additionalCriticalRate = 0);
  Hit CriticalizeDamage(std::int64_t damage, float additionalCriticalRate = 0) const {
    return CriticalizeDamage(*player, damage, GetBuffedCriticalRate() + additionalCriticalRate);
  }

  bool IsCreated() const { return ownTick >= waitingCreationTickCount; }
  virtual bool IsCreatedAndReady() const { return IsCreated(); }
  /// The running state that wave reports tell.
  virtual double State() const { return 0; }

  int classLevel = 1;
  int creationServerTimestamp = 0;  // also tells one tower on a slot from the next
  int phase = 0, phaseUpdateServerTimestamp = 0;
  int ownTick = 0;
  Player* player{};
  FieldPosition fieldPosition;
  Vec2 place;  // of its slot

 protected:
  virtual void OnInit() {}  // a kind's own start
  virtual void Logic();
  virtual void LogicSelf();
  virtual Monster* SelectMonster();
  /// A shot from one of the tower's points. Some kinds need no monster.
  virtual void Fire(int /*point*/, Monster* /*monster*/, int /*powerUp*/) {}

  /// The last of an ascending list that is still there, alive, and suits.
  template <class Suits>
  static Monster* LastOf(const std::vector<Monster*>& ascending, Suits suits) {
    for (std::size_t i = ascending.size(); i-- > 0;)
      if (ascending[i]->IsActive() && ascending[i]->IsAlive() && suits(*ascending[i])) return ascending[i];
    return nullptr;
  }
  /// So many shots fall on this tick when one is due each `interval` ticks. It is counted from the tower's
  /// creation, so that no error adds up and a late device fires the same.
  int ShotsInThisTick(float interval) const {
    if (ownTick <= 0) return 0;
    return static_cast<int>(static_cast<float>(ownTick) / interval) -
           static_cast<int>(static_cast<float>(ownTick - 1) / interval);
  }

  std::int64_t PerSecond(double damage, int powerUp) const;

  /// For what comes round in periods: a tower that was made long ago begins within the current one, and none
  /// that have passed are caught up with.
  void StartWithinPeriod(int ticks) { ownTick = ticks > 0 ? std::max(0, ownTick) % ticks : ownTick; }
  float ShareOfPeriod(int begin, int ticks) const {
    return std::clamp(static_cast<float>(ownTick - begin) / static_cast<float>(ticks), 0.0f, 1.0f);
  }

  /// How far a cannon turns to aim there, in degrees; 0 is up.
  float AngleTo(Vec2 target) const;
  static Vec2 Towards(float degrees);

  void PlaySound(const char* name, float volume = 1) const;
  /// One sound for the own side, another for the other's.
  void PlaySound(const char* own, const char* opponents, float volume = 1) const;
  void ShowEffect(const char* pool, Vec2 at, float size = 1) const;
  void PlayAnimation(const char* trigger, int point = 0) const;
  Battle& GetBattle() const;
  int waitingCreationTickCount = 0;

 private:
  int startEnvTickCount = 0, startOwnTick = 0;
  static constexpr int kNot = -1;
  int m_removedInTick = kNot;
};

}  // namespace Viza
