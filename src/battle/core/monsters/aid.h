#pragma once
#include "battle/core/game_pools.h"
#include "engine/geometry.h"
#include "rules/battles/field_position.h"

namespace Viza {

class NormalTowerBase;
class Player;

/// An effect that a die, an obstacle or a boss sends to a slot. `Player::Support` of the sender's side
/// contains it. An aid of a boss is in `Support` of the attacked side instead.
class Aid : public NetworkObject {
 public:
  virtual void OnFixedStep() = 0;
  void OnReturnToPool() override;

  // ---- Reported to bots
  bool Active() const { return active; }
  float RemainedSec() const { return remainedSec; }  // seconds until the aid finishes; 0 before it starts
  FieldPosition TargetPos() const { return dstPos; }
  /// The aid's name in the snapshots for bots, or null.
  virtual const char* AidName() const { return nullptr; }
  /// The affected board, as seen by the side whose `Support` contains the aid. Bots receive no aids with
  /// `Board::Player`.
  enum class Board { Self, Other, Player };
  virtual Board Target() const { return Board::Other; }  // for aids with an `AidName`

  // ---- For the view
  struct Flight {
    const char* projectile = nullptr;  // names its image; null while nothing is flying
    Vec2 position;
    float scale = 1, rotationDegrees = 0;
    const char* crosshair = nullptr;  // names the mark at the target
    Vec2 target;
  };
  virtual Flight GetFlight() const { return {}; }

 protected:
  void Activate(Player& side);
  virtual Player& TargetSide() const = 0;
  /// Called when the aid has arrived at its target. Changes the die there only if this client controls the
  /// target's board.
  virtual void Arrived() {}
  /// Returns the die on the target slot, or null if there is none or another client controls the board.
  NormalTowerBase* FindLocalTarget() const;
  /// Call this when the aid arrives. Remembers the die on the target slot if another client controls the
  /// board and has to change the die. If that client's player turns out to be away and the die hasn't
  /// changed, `Arrived` is called again.
  void UpdateRemoteTarget();
  bool HasRemoteTarget() const { return m_remoteTarget != nullptr; }
  /// Whether the other client has already applied an aid that arrived this long ago, because this client was
  /// away.
  bool HasTakenEffectWhileAway(int millisecondsSinceArrival) const;
  /// Deactivates the aid. UpdateAfterFinish removes the object later, after its last effects.
  void Finish();
  /// Call this in each step after Finish. The master removes the object when its time is over.
  void UpdateAfterFinish();
  void PlaySound(const char* name, float volume = 1) const;
  void ShowEffect(const char* pool, Vec2 at) const;

  FieldPosition dstPos;
  bool active = false;
  float remainedSec = 0;

 private:
  Player* m_supportSide = nullptr;
  int m_removalTick = 0;
  Ref<const NormalTowerBase> m_remoteTarget;  // the die that the other client still has to change
};

}  // namespace Viza
