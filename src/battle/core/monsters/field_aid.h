#pragma once
#include <span>

#include "battle/core/monsters/aid.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class GimmickBase;
class NormalTowerBase;

/// An aid that merged dice or broken obstacles send. It flies from a slot to a die, which it changes on
/// arrival. Only the client that controls the die's board makes the change.
class FieldAid : public Aid {
 public:
  // These functions create aids on all clients. `from` is a slot of the player's own board.
  /// Removes a pip from a random die of the other side.
  static void StartToKill(FieldPosition from, Player& player);
  /// Adds a pip to a random die of the other side.
  static void StartToCure(FieldPosition from, Player& player);
  /// Adds a pip to random dice of the player's own board, at most two. Skips Blenders and dice that have all
  /// pips.
  static void StartToBlender(FieldPosition from, Player& player, int numOfTargets);
  /// Replaces the given die of the other side, and then further ones. If `first` is false, the ghost starts
  /// from a slot of that side, where its previous flight ended.
  static void StartToGhost(FieldPosition from, FieldPosition to, VizaType dstTowerType, Player& player,
                           int remainingCount, bool first);
  /// Replaces a random die of the other side. With ChangeWithNSEW, also the neighbours of that die.
  static void StartChange(FieldPosition from, Gimmick::Types type, ItemTypes item, Player& player);

  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void OnFixedStep() override;
  Flight GetFlight() const override;

 protected:
  struct Look {
    const char* projectile{};
    const char* throwSound = "MagicFromMerge";
    const char* crosshair = "Crosshair/CureCrosshair";
    bool hasAlarm = false;  // whether the attacked player hears an alarm
  };
  virtual Look GetLook() const = 0;
  virtual float GetTotalTime() const = 0;  // seconds until the aid arrives
  /// Reads the values that depend on the kind of aid. Returns false if they are invalid.
  virtual bool ReadParameters(std::span<const int> values);
  virtual bool AimsAtOwnBoard() const { return false; }
  virtual bool StartsOnTargetBoard() const { return false; }

  Player& TargetSide() const override;
  void ShowArrival(const char* sound, const char* effect = nullptr) const;

  Player* srcPlayer{};
  VizaType dstVizaType{};

 private:
  void ShowStart();

  Vec2 m_startPosition, m_targetPosition;
  int startServerTimestamp = 0;
  bool m_hasShownStart = false;
};

}  // namespace Viza
