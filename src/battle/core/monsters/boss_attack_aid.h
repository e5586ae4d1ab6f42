#pragma once
#include "battle/core/monsters/aid.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class Boss;
class NormalTowerBase;

/// An attack by a boss on a slot. It can be cancelled when the boss has gone or the phase with bosses ends:
/// see `NeedsBoss`.
class BossAttackAid : public Aid {
 public:
  /// Call this on the master client. Pass `dstVizaType`, the kind of the target die, only for a BossShotAid.
  static void InstantiatePhotonObject(const char* path, Player& target, const Boss& boss,
                                      FieldPosition dstPos, VizaType dstVizaType = VizaType{});
  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void OnFixedStep() override;

 protected:
  virtual bool AimsAtDie() const { return false; }
  /// Called in each step from the moment of the attack on, with the milliseconds since then.
  virtual void Logic(int elapsed) = 0;
  /// Whether the attack is cancelled if the boss has gone or its phase has ended. For some attacks this
  /// changes with time.
  virtual bool NeedsBoss(int /*elapsed*/) const { return true; }
  NormalTowerBase* GetViza() const;
  Player& TargetSide() const override { return *dstPlayer; }

  Player* dstPlayer{};
  Boss* boss{};  // null until it is found, and once it has gone
  VizaType dstVizaType{};
  Vec2 targetCentre;

 private:
  Boss* FindBoss() const;
  void StartBossAttack();
  bool IsBossGoneOrPhaseOver() const;

  std::int64_t monsterId = 0;
  int startServerTimestamp = 0, m_attackDelayMilliseconds = 0;
  bool m_hasStartedBossAttack = false;
};

/// A shot that flies to a die, and changes or removes it.
class BossShotAid : public BossAttackAid {
 public:
  Board Target() const override { return Board::Self; }
  Flight GetFlight() const override;

 protected:
  struct Look {
    const char *projectile{}, *crosshair{};
    float alarmVolume = 1;
    const char *shotEffect{}, *shotSound{};
    const char *hitSound = "BossAttackExplosion", *hitEffect = "Effect/ExpVizaShot";
    Vec2 muzzleOffset{};              // relative to the boss's centre
    float growth = 2, curvature = 0;  // how much the shot grows, and how far it leaves the straight line
  };
  virtual Look GetLook() const = 0;
  virtual float GetTotalTime() const = 0;             // flight time in seconds
  virtual void Hit(const NormalTowerBase& viza) = 0;  // called on the client that controls the board
  bool AimsAtDie() const override { return true; }
  void Logic(int elapsed) override;
  void Arrived() override;

 private:
  void Shoot();
  Vec2 PositionAt(float progress) const;
  Vec2 startPosition;
};

}  // namespace Viza
