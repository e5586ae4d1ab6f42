#pragma once
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

struct KingTowerProto {
  KingTowerType KingType{};
  int ClassLevel = 0;
};
BOOST_DESCRIBE_STRUCT(KingTowerProto, (), (KingType, ClassLevel))

/// A king tower that the player owns.
struct InventoryKingTower : KingTowerProto {
  int Count = 0;
};
BOOST_DESCRIBE_STRUCT(InventoryKingTower, (KingTowerProto), (Count))

/// The king tower that a player brings into a battle.
struct FieldKingTower : KingTowerProto {};
BOOST_DESCRIBE_STRUCT(FieldKingTower, (KingTowerProto), ())

struct VizaPrototype {
  Viza::VizaType VizaType{};
  int ClassLevel = 0;
  int AcquiredAt = 0;
};
BOOST_DESCRIBE_STRUCT(VizaPrototype, (), (VizaType, ClassLevel, AcquiredAt))

/// A tower that the player owns.
struct InventoryViza : VizaPrototype {
  int Count = 0;
};
BOOST_DESCRIBE_STRUCT(InventoryViza, (VizaPrototype), (Count))

/// One slot of the deck in a battle.
struct HandViza : VizaPrototype {
  int PowerUp = 0;
  int LimitedId = 0;  // id of a limited edition, otherwise 0
};
BOOST_DESCRIBE_STRUCT(HandViza, (VizaPrototype), (PowerUp, LimitedId))

/// A tower in the history of battles.
struct TowerAttr {
  VizaType towerType{};
  int classLevel = 0;
  int powerUp = 0;
};
BOOST_DESCRIBE_STRUCT(TowerAttr, (), (towerType, classLevel, powerUp))

/// The towers that a player takes into battle, in their order.
struct Deck {
  KingTowerType KingTower{};
  std::vector<VizaType> Dices;

  bool operator==(const Deck&) const = default;
};
BOOST_DESCRIBE_STRUCT(Deck, (), (KingTower, Dices))

/// A whole deck with its levels. The room of a mirror game contains one such deck for both players.
struct MirrorModeDeckInfo {
  std::vector<HandViza> handDices;
  FieldKingTower kingTower;
  int criticalDamage = 0;
};
BOOST_DESCRIBE_STRUCT(MirrorModeDeckInfo, (), (handDices, kingTower, criticalDamage))

/// Marks an owned tower as a limited edition when its LimitedId is above 0.
struct AdditionalTowerInfo {
  VizaType TowerType{};
  int LimitedId = 0;
};
BOOST_DESCRIBE_STRUCT(AdditionalTowerInfo, (), (TowerType, LimitedId))

}  // namespace Viza
