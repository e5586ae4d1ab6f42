#pragma once
#include <optional>
#include <string>
#include <vector>

#include "player/backend/clan_component.h"
#include "records/lobby_records.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// The data that a player sends to the other player before a battle.
struct BattleProfile {
  std::vector<HandViza> handDices;
  std::vector<FieldKingTower> kingTowers;
  std::string nickName;
  int trophy = 0, winCount = 0, loseCount = 0, winStreak = 0, criticalDamage = 0;
  bool battleBoostTriggered = false, passQuorinPurchased = false;
  SharedClan clanData;  // null if the player has no clan
  std::string countryCode;
  bool isSharedGameJoiner = false;
  std::vector<AdvertisementBuff> adBuff;
};

}  // namespace Viza
