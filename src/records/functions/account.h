#pragma once
#include "engine/ordered_map.h"
#include "records/functions/server_function.h"
#include "records/player_profile.h"

// Functions for the player's account: login, deletion, name and settings. Some others are at the end.

namespace Viza::Functions {

// ---- Login

struct TitleDataReply {
  int hashCode = 0;
  /// The title data as JSON, by key. Absent if the client's copy is up to date.
  std::optional<OrderedMap<std::string, std::string>> data;
};
BOOST_DESCRIBE_STRUCT(TitleDataReply, (), (hashCode, data))

struct GetTitleData {
  int hashCode = -1;  // hash code of the client's copy
  SERVER_CALL(GetTitleData, TitleDataReply, hashCode)
};

/// Creates the records of a new account.
struct Register {
  std::string Language;  // the client's language, as the number of a VimoLanguage
  SERVER_CALL(Register, EmptyReply, Language)
};

struct ValidateReply {
  bool mustReload = false;  // whether records may have been added
};
BOOST_DESCRIBE_STRUCT(ValidateReply, (), (mustReload))

/// Adds the records that an account of an older version lacks.
struct Validate {
  std::string Language;  // the client's language, as in Register
  SERVER_CALL(Validate, ValidateReply, Language)
};

/// Applies what has changed while the player was away, such as refilled tickets and expired mail.
PLAIN_CALL(UpdateAfterLogin, EmptyReply)

struct VersionCheckReply {
  bool needUpdate = false;  // true only once for each change
};
BOOST_DESCRIBE_STRUCT(VersionCheckReply, (), (needUpdate))

/// Returns whether the client must read its records again, for example because mail has expired.
PLAIN_CALL(Check, VersionCheckReply)

// ---- Deletion

PLAIN_CALL(Delete, EmptyReply)
/// Resets the account to its initial state, for developers.
PLAIN_CALL(Reset, EmptyReply)

// ---- Name and settings

struct ChangeNicknameReply {
  std::string nickname;
  bool isFree = false;
};
BOOST_DESCRIBE_STRUCT(ChangeNicknameReply, (), (nickname, isFree))

/// Sets the player's name. The first name and its first change are free.
struct BuyChangeNickname {
  static constexpr CallLogTexts kLog{"change nickname"};
  std::string nickname;
  PriceAmount price;
  SERVER_CALL(BuyChangeNickname, ChangeNicknameReply, nickname, price)
};

struct UpdateSettings {
  static constexpr CallLogTexts kLog{"updateSettings", "added failed(2): "};
  std::string push_notification;  // "True" or "False"
  std::string language;           // the number of a VimoLanguage
  std::string flag_code;
  SERVER_CALL(UpdateSettings, EmptyReply, push_notification, language, flag_code)
};
struct UpdatePushToken {
  static constexpr CallLogTexts kLog{"update push token", "update failed(2): "};
  std::string PushToken;
  int Language = 0;
  SERVER_CALL(UpdatePushToken, EmptyReply, PushToken, Language)
};

// ---- Other functions

struct ProfileReply {
  std::optional<PlayerProfileData> data;
};
BOOST_DESCRIBE_STRUCT(ProfileReply, (), (data))

struct GetProfile {
  std::string targetUserId;
  SERVER_CALL(GetProfile, ProfileReply, targetUserId)
};

/// Writes the state of a co-op battle to the server's log, to investigate complaints.
struct CoopModeIntermission {
  std::string snapshot;
  SERVER_CALL(CoopModeIntermission, EmptyReply, snapshot)
};

}  // namespace Viza::Functions
