#pragma once
#include <string>
#include <vector>

#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct AddedTower {
  VizaType towerType{};
  int amount = 0;
  int limitedId = 0;  // above 0 for a limited edition
  bool operator==(const AddedTower&) const = default;
};
BOOST_DESCRIBE_STRUCT(AddedTower, (), (towerType, amount, limitedId))

struct AddedKingTower {
  KingTowerType kingTowerType{};
  int amount = 0;
  bool operator==(const AddedKingTower&) const = default;
};
BOOST_DESCRIBE_STRUCT(AddedKingTower, (), (kingTowerType, amount))

/// The items that the server has granted for a reward or a purchase.
struct AddedResult {
  RewardType type{};
  int coin = 0;
  int diamond = 0;
  std::string chestId;
  std::vector<AddedTower> towers;
  std::vector<AddedKingTower> kingTowers;
  int mirrorTicket = 0;
  int coopTicket = 0;
  int platinumTicket = 0;
  int ruby = 0;
  std::vector<Emoticon::Types> emoticons;
  int coopAdmission = 0;
  int dh = 0;  // dungeon hearts
  bool guaranteed = false;
  bool chanceUp = false;
  bool operator==(const AddedResult&) const = default;

  /// Returns the number of tower cards of a rarity.
  int GetRarityTowerCount(Rarity rarity) const;
  std::string ToDebugString() const;
};
BOOST_DESCRIBE_STRUCT(AddedResult, (),
                      (type, coin, diamond, chestId, towers, kingTowers, mirrorTicket, coopTicket,
                       platinumTicket, ruby, emoticons, coopAdmission, dh, guaranteed, chanceUp))

/// A reward as it is defined for mails, dungeons and leaderboards.
struct MailReward {
  RewardType type{};
  int amount = 0;
  std::string chestId;
  VizaType towerType{};
  int limitedId = 0;  // id of the tower's limited edition; 0 for none
  Emoticon::Types emoticonType{};
  KingTowerType kingTowerType{};
};
BOOST_DESCRIBE_STRUCT(MailReward, (),
                      (type, amount, chestId, towerType, limitedId, emoticonType, kingTowerType))

}  // namespace Viza
