#pragma once
#include <cstdint>

#include "records/functions/server_function.h"
#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon_types.h"
#include "rules/player_types.h"
#include "rules/quests/quest_types.h"

// Functions for the rewards of battles, trophies and dungeons, and for the player's progress.

namespace Viza::Functions {

/// Claims a reward of the trophy road.
struct EarnTrophyReward {
  static constexpr CallLogTexts kLog{"earn trophyReward", "earn failed(2): "};
  int trophy = 0;
  SERVER_CALL(EarnTrophyReward, GrantedReward, trophy)
};

// ---- Additional coins after a won duel

struct WinnerBoostReply {
  int coin = 0;  // the additional coins
  float boostFactor = 0;
  std::vector<float> winnerBoostSlots;  // the possible values of boostFactor
};
BOOST_DESCRIBE_STRUCT(WinnerBoostReply, (), (coin, boostFactor, winnerBoostSlots))

struct WinnerBoost {
  static constexpr int kOfferLifetimeSeconds = 15 * 60;  // seconds after the duel
  std::string version;                                   // the game's version
  SERVER_CALL(WinnerBoost, WinnerBoostReply, version)
};

// ---- Dungeons

struct DungeonRewardReply {
  std::vector<AddedResult> addedResults;
  std::vector<AdditionalTowerInfo> towerInfos;
  std::optional<PlayerData_Dungeon> userDungeon;
};
BOOST_DESCRIBE_STRUCT(DungeonRewardReply, (), (addedResults, towerInfos, userDungeon))

struct EarnDungeonReward {
  static constexpr CallLogTexts kLog{"earnDungeonReward", "earn failed(2): "};
  EarnDungeonRewardType rewardType{};
  std::string id;
  int level = 0;  // the dungeon's level, from 0; only used if `rewardType` is Dungeon
  SERVER_CALL(EarnDungeonReward, DungeonRewardReply, rewardType, id, level)
};

// ---- Counters, guides, offers and opened features

struct AddGameProgress {
  static constexpr CallLogTexts kLog{"addGameProgress", "added failed(2): "};
  ProgressType reqProgressType{};
  std::int64_t reqCount = 0;
  SERVER_CALL(AddGameProgress, EmptyReply, reqProgressType, reqCount)
};
struct DoneGuidance {
  static constexpr CallLogTexts kLog{"doneGuidance", ""};
  GuidanceTrigger done{};
  SERVER_CALL(DoneGuidance, EmptyReply, done)
};
struct DoneOffer {
  static constexpr CallLogTexts kLog{"doneOffer", ""};
  OfferedPackage offer{};
  SERVER_CALL(DoneOffer, EmptyReply, offer)
};
/// Records that the player was shown the opening of these features.
struct UpdateUnsealed {
  static constexpr CallLogTexts kLog{"updateUnsealed", ""};
  std::vector<SealedContentsTypes> unsealed;
  SERVER_CALL(UpdateUnsealed, EmptyReply, unsealed)
};

}  // namespace Viza::Functions
