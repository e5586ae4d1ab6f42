#pragma once
#include "engine/ordered_map.h"
#include "records/functions/server_function.h"
#include "records/player_profile.h"

// Functions for the player's account: login, deletion, name and settings. Some others are at the end.

namespace Viza::Functions {

// ---- Login

struct TitleDataNews {
  int hashCode = 0;
  /// The title data as JSON, by key. Absent if the client's copy is up to date.
  std::optional<OrderedMap<std::string, std::string>> data;
};
BOOST_DESCRIBE_STRUCT(TitleDataNews, (), (hashCode, data))

struct GetTitleData {
  int hashCode = -1;  // hash code of the client's copy
  SERVER_CALL(GetTitleData, TitleDataNews, hashCode)
};

/// Creates the records of a new account.
struct Register {
  std::string Language;  // the client's language, as the number of a VimoLanguage
  SERVER_CALL(Register, NoReply, Language)
};

struct Validated {
  bool mustReload = false;  // whether records may have been added
};
BOOST_DESCRIBE_STRUCT(Validated, (), (mustReload))

/// Adds the records that an account of an older version lacks.
struct Validate {
  std::string Language;  // the client's language, as in Register
  SERVER_CALL(Validate, Validated, Language)
};

/// Applies what has changed while the player was away, such as refilled tickets and expired mail.
PLAIN_CALL(UpdateAfterLogin, NoReply)

struct NeededUpdate {
  bool needUpdate = false;  // true only once for each change
};
BOOST_DESCRIBE_STRUCT(NeededUpdate, (), (needUpdate))

/// Returns whether the client must read its records again, for example because mail has expired.
PLAIN_CALL(Check, NeededUpdate)

// ---- Deletion

PLAIN_CALL(Delete, NoReply)
/// Resets the account to its initial state, for developers.
PLAIN_CALL(Reset, NoReply)

// ---- Name and settings

struct ChangedNickname {
  std::string nickname;
  bool isFree = false;
};
BOOST_DESCRIBE_STRUCT(ChangedNickname, (), (nickname, isFree))

/// Sets the player's name. The first name and its first change are free.
struct BuyChangeNickname {
  static constexpr CallLog kLog{"change nickname"};
  std::string nickname;
  PriceAmount price;
  SERVER_CALL(BuyChangeNickname, ChangedNickname, nickname, price)
};

struct UpdateSettings {
  static constexpr CallLog kLog{"updateSettings", "added failed(2): "};
  std::string push_notification;  // "True" or "False"
  std::string language;           // the number of a VimoLanguage
  std::string flag_code;
  SERVER_CALL(UpdateSettings, NoReply, push_notification, language, flag_code)
};
struct UpdatePushToken {
  static constexpr CallLog kLog{"update push token", "update failed(2): "};
  std::string PushToken;
  int Language = 0;
  SERVER_CALL(UpdatePushToken, NoReply, PushToken, Language)
};

// ---- Other functions

struct FoundProfile {
  std::optional<PlayerProfileData> data;
};
BOOST_DESCRIBE_STRUCT(FoundProfile, (), (data))

struct GetProfile {
  std::string targetUserId;
  SERVER_CALL(GetProfile, FoundProfile, targetUserId)
};

/// Writes the state of a co-op battle to the server's log, to investigate complaints.
struct CoopModeIntermission {
  std::string snapshot;
  SERVER_CALL(CoopModeIntermission, NoReply, snapshot)
};

}  // namespace Viza::Functions
