#pragma once
#include <span>

#include "battle/core/monsters/aid.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class GimmickBase;
class NormalTowerBase;

/// What merged dice and broken gimmicks send: it flies from a slot to a die and changes it on arrival. One
/// client decides what happens to the die: the one whose field it is, or the other while that player is away.
class FieldAid : public Aid {
 public:
  // ---- Called on the client where the merge happens, or the gimmick breaks. The first two and the last aim
  // ---- at a random die of the other field.
  static void StartToKill(FieldPosition from, Player& player);
  static void StartToCure(FieldPosition from, Player& player);
  /// At random dice of the own field that can still grow; never more than two.
  static void StartToBlender(FieldPosition from, Player& player, int numOfTargets);
  /// At a given die of the other field. After the first hop the next begins where this one ends.
  static void StartToGhost(FieldPosition from, FieldPosition to, VizaType dstTowerType, Player& player,
                           int remainingCount, bool first);
  static void StartChange(FieldPosition from, Gimmick::Types type, ItemTypes item, Player& player);

  bool OnNetworkInstantiate(const RoomObjectInfo& info) override;
  void OnFixedStep() override;
  Flight GetFlight() const override;

 protected:
  struct Look {
    const char* projectile{};
    const char* throwSound = "MagicFromMerge";
    const char* crosshair = "Crosshair/CureCrosshair";
    bool isAlarm = false;  // for whom it threatens
  };
  virtual Look GetLook() const = 0;
  virtual float GetTotalTime() const = 0;  // seconds of flight
  /// The kind's own values; false when they make no sense.
  virtual bool Take(std::span<const int> values);
  virtual bool IsForOwnField() const { return false; }
  virtual bool StartsOnTargetField() const { return false; }

  Player& TargetSide() const override;
  void ShowArrival(const char* sound, const char* effect = nullptr) const;

  Player* srcPlayer{};
  VizaType dstVizaType{};

 private:
  void Begin();

  Vec2 m_from, m_to;
  int startServerTimestamp = 0;
  bool m_hasBegun = false;
};

}  // namespace Viza
