#pragma once
#include "battle/core/monsters/aid.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class Boss;
class NormalTowerBase;

/// What bosses send against a slot of the field. It ends with the boss, or with the phase in which bosses
/// fight.
class BossAttackAid : public Aid {
 public:
  /// On the master. `dstVizaType`: the die that it is meant for; None when it is meant for the slot.
  static void InstantiatePhotonObject(const char* path, Player& target, const Boss& boss,
                                      FieldPosition dstPos, VizaType dstVizaType = VizaType{});
  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void OnFixedStep() override;

 protected:
  virtual bool IsForViza() const { return false; }
  /// Each step once the boss has struck, with the milliseconds since.
  virtual void Logic(int elapsed) = 0;
  /// Whether it still ends with the boss; from some on, only at first.
  virtual bool BossStateOnly(int /*elapsed*/) const { return true; }
  NormalTowerBase* GetViza() const;
  Player& TargetSide() const override { return *dstPlayer; }

  Player* dstPlayer{};
  Boss* boss{};  // none once it has gone
  VizaType dstVizaType{};
  Vec2 dstPlace;

 private:
  void FindBoss();
  bool HasBossGone() const;

  std::int64_t monsterId = 0;
  int startServerTimestamp = 0, m_windUp = 0;
  bool m_hasLookedForBoss = false;
};

/// A shot that flies to a die and changes it.
class BossShotAid : public BossAttackAid {
 public:
  const char* Target() const override { return "Self"; }
  Flight GetFlight() const override;

 protected:
  struct Look {
    const char *projectile{}, *crosshair{};
    float alarmVolume = 1;
    const char *shotEffect{}, *shotSound{};
    const char *hitSound = "BossAttackExplosion", *hitEffect = "Effect/ExpVizaShot";
    Vec2 muzzle{};               // from the boss's middle
    float swell = 2, bulge = 0;  // how much it grows on the way, and leaves the straight line
  };
  virtual Look GetLook() const = 0;
  virtual float GetTotalTime() const = 0;             // seconds
  virtual void Hit(const NormalTowerBase& viza) = 0;  // on one client
  bool IsForViza() const override { return true; }
  void Logic(int elapsed) override;
  void Arrived() override;

 private:
  void Shoot();
  Vec2 PositionAt(float progress) const;
  Vec2 startPosition;
};

}  // namespace Viza
