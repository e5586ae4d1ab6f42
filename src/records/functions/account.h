#pragma once
#include "engine/ordered_map.h"
#include "records/functions/server_function.h"
#include "records/player_profile.h"

// The account itself: how it begins and ends, its name and its settings.

namespace Viza::Functions {

// ---- The way in

struct TitleDataNews {
  int hashCode = 0;
  /// The texts by their keys; nothing for a client that has them.
  std::optional<OrderedMap<std::string, std::string>> data;
};
BOOST_DESCRIBE_STRUCT(TitleDataNews, (), (hashCode, data))

struct GetTitleData {
  int hashCode = -1;  // of the copy that the client has
  SERVER_CALL(GetTitleData, TitleDataNews, hashCode)
};

/// Begins the account.
struct Register {
  std::string Language;  // of the device: a VimoLanguage as decimal digits
  SERVER_CALL(Register, NoReply, Language)
};

struct Validated {
  bool mustReload = false;  // records were added
};
BOOST_DESCRIBE_STRUCT(Validated, (), (mustReload))

/// Raises the records of an older version to what the content asks for.
struct Validate {
  std::string Language;  // as for Register
  SERVER_CALL(Validate, Validated, Language)
};

/// Brings up to date what has changed with time while the player was away.
PLAIN_CALL(UpdateAfterLogin, NoReply)

struct NeededUpdate {
  bool needUpdate = false;  // told once
};
BOOST_DESCRIBE_STRUCT(NeededUpdate, (), (needUpdate))

/// Whether records have changed since the client read them.
PLAIN_CALL(Check, NeededUpdate)

// ---- The way out

PLAIN_CALL(Delete, NoReply)
/// Everything from the beginning, for developers.
PLAIN_CALL(Reset, NoReply)

// ---- Name and settings

struct ChangedNickname {
  std::string nickname;
  bool isFree = false;
};
BOOST_DESCRIBE_STRUCT(ChangedNickname, (), (nickname, isFree))

/// The first name and its first change are free.
struct BuyChangeNickname {
  static constexpr CallLog kLog{"change nickname"};
  std::string nickname;
  PriceAmount price;
  SERVER_CALL(BuyChangeNickname, ChangedNickname, nickname, price)
};

struct UpdateSettings {
  static constexpr CallLog kLog{"updateSettings", "added failed(2): "};
  std::string push_notification;  // "True" or "False"
  std::string language;           // a VimoLanguage as decimal digits
  std::string flag_code;
  SERVER_CALL(UpdateSettings, NoReply, push_notification, language, flag_code)
};
struct UpdatePushToken {
  static constexpr CallLog kLog{"update push token", "update failed(2): "};
  std::string PushToken;
  int Language = 0;
  SERVER_CALL(UpdatePushToken, NoReply, PushToken, Language)
};

// ---- Others

struct FoundProfile {
  std::optional<PlayerProfileData> data;
};
BOOST_DESCRIBE_STRUCT(FoundProfile, (), (data))

struct GetProfile {
  std::string targetUserId;
  SERVER_CALL(GetProfile, FoundProfile, targetUserId)
};

/// Keeps the state of a shared battle between two waves in the log, to look into complaints.
struct CoopModeIntermission {
  std::string snapshot;
  SERVER_CALL(CoopModeIntermission, NoReply, snapshot)
};

}  // namespace Viza::Functions
