#pragma once
#include "battle/core/game_pools.h"
#include "engine/geometry.h"
#include "rules/battles/field_position.h"

namespace Viza {

class NormalTowerBase;
class Player;

/// Flies to a die or a slot and acts there once: sent by dice, by gimmicks or by bosses. It stands in the
/// `Support` of the side from which dice send it, or which a boss attacks.
class Aid : public NetworkObject {
 public:
  virtual void OnFixedStep() = 0;
  void OnReturnToPool() override;

  // ---- What the players' brains are told
  bool Active() const { return active; }
  float RemainedSec() const { return remainedSec; }  // until it acts; 0 before its start
  FieldPosition TargetPos() const { return dstPos; }
  /// Null for those that they are not told of.
  virtual const char* AidName() const { return nullptr; }
  virtual const char* Target() const { return "Other"; }  // whose field, seen from its Support

  // ---- What is seen of it
  struct Flight {
    const char* projectile = nullptr;  // its pool; none: nothing flies now
    Vec2 position;
    float scale = 1, turn = 0;        // degrees
    const char* crosshair = nullptr;  // the pool of the mark at the target
    Vec2 target;
  };
  virtual Flight GetFlight() const { return {}; }

 protected:
  void StandIn(Player& side);
  virtual Player& TargetSide() const = 0;
  /// It acts at its target, where that is decided here, and shows it.
  virtual void Arrived() {}
  /// The die on the target slot, if this client may change it. Else its owner does. When he turns out to have
  /// been away by then, and has never done it, `Arrived` is called again.
  NormalTowerBase* TargetToChange();
  bool IsLeftToOther() const { return m_leftToOther != nullptr; }
  /// What has arrived by this client's first step did so while it was away, and somebody else has acted.
  bool HasActedBefore() const;
  /// Its work is done; it goes when its last effects have played out.
  void Finish();
  /// To be called each step after the end: the master takes it away in time.
  void WaitForEnd();
  void PlaySound(const char* name, float volume = 1) const;
  void ShowEffect(const char* pool, Vec2 at) const;

  FieldPosition dstPos;
  bool active = false;
  float remainedSec = 0;

 private:
  Player* m_side = nullptr;
  int m_endTick = 0;
  Ref<const NormalTowerBase> m_leftToOther;  // the die, as long as he has not changed it
};

}  // namespace Viza
