#pragma once
#include "battle/core/monsters/monster.h"
#include "battle/core/side_layout.h"
#include "battle/core/towers/bullet_manager.h"
#include "battle/core/towers/upgrade_value.h"
#include "battle/core/viza_field.h"

namespace Viza {

class Battle;

/// The base values of a tower, and their changes per class level and power-up.
struct TowerStats {
  float BaseCoolTime = 0, ClassLevelCoolTime = 0, PowerUpCoolTime = 0;  // in seconds
  int BaseDamage = 0, ClassLevelDamage = 0, PowerUpDamage = 0;
};

/// The common part of dice and kings: a tick counter that follows the battle's clock, the choice of a target,
/// shots, and the damage of a hit.
class TowerBase : public Referable, public IBulletOwner {
 public:
  virtual ~TowerBase() = default;

  void Init(Player& side, FieldPosition at, Vec2 slotCentre, int creationTime);
  void OnFixedStep();
  virtual void OnFrame(float /*frameTime*/) {}
  virtual void Remove(VizaCreationType);  // the object remains, because its bullets may still be flying
  /// Whether the tower was removed more than a second ago.
  bool CanBeDeleted() const;
  /// Applies a phase that the master has set. Ignored if it was meant for another tower on the slot.
  void SetPhase(int newPhase, int time, int creationTime);

  // ---- Stats and state. Panels also read the stats of towers whose `player` is null.
  virtual TowerStats Stats() const = 0;
  virtual float GetRealCoolTime(int powerUp) const { return GetCoolTime(powerUp); }
  virtual std::int64_t GetDamage(int powerUp) const;
  virtual int GetTowerPowerUp() const { return 1; }
  virtual float GetBuffedCriticalRate() const { return 0; }
  virtual int GetBuffedAttackRate() const { return 0; }  // in percent
  float GetCoolTime(int powerUp) const;
  /// Returns the damage at the tower's class level, without power-ups and buffs.
  int GetDefaultDamage() const;
  /// Returns the damage per second of a tower with one pip, without critical hits. 0 if the tower has no cool
  /// time.
  virtual std::int64_t GetDPS(int powerUp) const {
    return ToDamagePerSecond(static_cast<double>(GetDamage(powerUp)), powerUp);
  }

  /// Returns a value at this tower's class level and the given power-up.
  template <class T>
  T ValueOf(const UpgradeValue<T>& number, int powerUp) const {
    return GetUpgradeValue(number.base, number.classLevelStep, number.powerUpStep, classLevel, powerUp);
  }
  /// Returns a damage value at this tower's class level and the given power-up, with the attack buff.
  std::int64_t BuffedDamageOf(const UpgradeValue<int>& damage, int powerUp) const {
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
  /// Returns the damage of a hit, and whether it is critical. Uses one random number.
  static Hit CriticalizeDamage(const Player& player, std::int64_t damage, float additionalCriticalRate = 0);
  Hit CriticalizeDamage(std::int64_t damage, float additionalCriticalRate = 0) const {
    return CriticalizeDamage(*player, damage, GetBuffedCriticalRate() + additionalCriticalRate);
  }

  bool IsCreated() const { return ownTick >= waitingCreationTickCount; }
  virtual bool IsCreatedAndReady() const { return IsCreated(); }
  /// A number that snapshots of the battle contain. Its meaning depends on the kind.
  virtual double State() const { return 0; }

  int classLevel = 1;
  int creationServerTimestamp = 0;  // also distinguishes successive towers in the same slot
  int phase = 0, phaseUpdateServerTimestamp = 0;
  int ownTick = 0;
  Player* player{};
  FieldPosition fieldPosition;
  Vec2 centre;  // position of its slot

 protected:
  virtual void OnInit() {}
  virtual void Logic();
  virtual void LogicSelf();
  virtual Monster* SelectMonster();
  /// Fires one shot with the given pip. `monster` is null if there is no target; some kinds don't need one.
  virtual void Fire(int /*pipIndex*/, Monster* /*monster*/, int /*powerUp*/) {}

  /// Returns the last monster in `ascending` that is active, alive and accepted by `isWanted`, or null.
  template <class Predicate>
  static Monster* FindLastAliveIn(const std::vector<Monster*>& ascending, Predicate isWanted) {
    for (std::size_t i = ascending.size(); i-- > 0;)
      if (ascending[i]->IsActive() && ascending[i]->IsAlive() && isWanted(*ascending[i])) return ascending[i];
    return nullptr;
  }
  /// Returns how many shots are due in this tick, with one shot every `interval` ticks. Calculated from the
  /// tower's age, so that rounding errors don't add up.
  int CountShotsInThisTick(float interval) const {
    if (ownTick <= 0) return 0;
    return static_cast<int>(static_cast<float>(ownTick) / interval) -
           static_cast<int>(static_cast<float>(ownTick - 1) / interval);
  }

  std::int64_t ToDamagePerSecond(double damage, int powerUp) const;

  /// For effects that recur every `ticks` ticks. Reduces `ownTick` to the time since the current period
  /// began, so that a client that joins late doesn't repeat an effect.
  void ReduceTickToPeriod(int ticks) { ownTick = ticks > 0 ? std::max(0, ownTick) % ticks : ownTick; }
  float PeriodProgress(int begin, int ticks) const {
    return std::clamp(static_cast<float>(ownTick - begin) / static_cast<float>(ticks), 0.0f, 1.0f);
  }

  /// Returns the angle of a cannon that aims at the target, in degrees; 0 is up.
  float AngleTo(Vec2 target) const;
  static Vec2 DirectionFromAngle(float degrees);

  void PlaySound(const char* name, float volume = 1) const;
  /// Plays `ownSound` if the tower is on the local player's side, otherwise `opponentSound`.
  void PlaySound(const char* ownSound, const char* opponentSound, float volume = 1) const;
  void ShowEffect(const char* pool, Vec2 at, float size = 1) const;
  void PlayAnimation(const char* trigger, int pipIndex = 0) const;
  Battle& GetBattle() const;
  int waitingCreationTickCount = 0;

 private:
  int startEnvTickCount = 0, startOwnTick = 0;
  static constexpr int kNotRemoved = -1;
  int m_removedInTick = kNotRemoved;
};

}  // namespace Viza
