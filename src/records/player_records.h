#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"
#include "rules/battles/battle_types.h"

// Times in this file are Unix seconds.

namespace Viza {

struct PlayerData_Player {
  std::string nickname;
  int win = 0;
  int lose = 0;
  int win_streak = 0;
  int battle_trophy = 0;
  int max_battle_trophy = 0;
  int best_trophy = 0;
  int best_season_trophy = 0;
  int max_coop_wave = 0;
  std::string push_token;
  std::string mode_records;  // a JSON text within the JSON: a list of ModeRecord

  void Reset() { *this = {}; }
  void UpdateToken(std::string token) { push_token = std::move(token); }
};
BOOST_DESCRIBE_STRUCT(PlayerData_Player, (),
                      (nickname, win, lose, win_streak, battle_trophy, max_battle_trophy, best_trophy,
                       best_season_trophy, max_coop_wave, push_token, mode_records))

struct ModeRecord {
  GameMode gameMode{};
  int win = 0;
  int lose = 0;
  int streak = 0;
};
BOOST_DESCRIBE_STRUCT(ModeRecord, (), (gameMode, win, lose, streak))

struct PlayerData_Settings {
  bool license_accepted = false;
  int ftue_level = 0;
  bool tutorial_done = false;
  int language = 0;  // the number of a VimoLanguage
  bool push_notification = false;
  std::string flag_code;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Settings, (),
                      (license_accepted, ftue_level, tutorial_done, language, push_notification, flag_code))

/// The version of the player's records.
struct PlayerData_Validation {
  int version = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Validation, (), (version))

/// A revision of the server functions that is used for one app version or player.
struct ForcedRevision {
  std::string id;
  int revision = 0;
};
BOOST_DESCRIBE_STRUCT(ForcedRevision, (), (id, revision))

/// The version that all players' records should have, and the revisions for certain app versions and players.
struct Validation {
  int targetVersion = 0;
  std::vector<ForcedRevision> forcedRevisions;
};
BOOST_DESCRIBE_STRUCT(Validation, (), (targetVersion, forcedRevisions))

struct PlayerData_Overrides {
  int revision = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Overrides, (), (revision))

/// Rewards that the player has claimed.
struct PlayerData_Earned {
  std::vector<int> trophyReward;  // the required trophies of the claimed rewards of the trophy road
  std::vector<int> vip;
  std::vector<int> vvip;
  std::vector<int> achievement;

  /// Removes the claims of the trophy road's rewards for these numbers of trophies.
  void ResetTrophies(const std::vector<int>& trophies);
};
BOOST_DESCRIBE_STRUCT(PlayerData_Earned, (), (trophyReward, vip, vvip, achievement))

struct PlayerData_PurchaseLimited {
  std::string shopId;
  int count = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerData_PurchaseLimited, (), (shopId, count))

struct PlayerData_Purchase {
  std::vector<PlayerData_PurchaseLimited> limited;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Purchase, (), (limited))

/// The player's position in the calendar of daily rewards.
struct PlayerAttendance {
  int attendanceId = 0;
  int prevAttendanceId = 0;
  int dayIndex = 0;
  int nextRefreshTimestamp = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerAttendance, (), (attendanceId, prevAttendanceId, dayIndex, nextRefreshTimestamp))

/// The player's tickets and dungeon hearts.
struct InventoryTicket {
  int BattleBuff = 0;
  int CoopAdmission = 0;
  int CoopReward = 0;
  int Platinum = 0;
  int MirrorMode = 0;
  int CoopTicketNextRefreshTimestamp = 0;
  int dh = 0;    // dungeon hearts
  int dhts = 0;  // Unix seconds when the next dungeon heart arrives
  // co-op tickets won on the day of the last refresh; TicketsWonToday() returns today's number
  int RewardAmounts = 0;

  void RenewTickets(const InventoryTicket& other) { *this = other; }
};
BOOST_DESCRIBE_STRUCT(InventoryTicket, (),
                      (BattleBuff, CoopAdmission, CoopReward, Platinum, MirrorMode,
                       CoopTicketNextRefreshTimestamp, dh, dhts, RewardAmounts))

/// Stored with the account, but not used.
struct InventoryPremium {
  int Coop = 0;
  int Vip = 0;
  int Emoticon = 0;
};
BOOST_DESCRIBE_STRUCT(InventoryPremium, (), (Coop, Vip, Emoticon))

}  // namespace Viza
