#pragma once
#include <optional>
#include <string>

#include "engine/describe.h"
#include "engine/json_value.h"
#include "online/accounts/account_error.h"

namespace Viza {

enum class ClanErrorCode {
  Unknown = 0,
  NeedClanName = 1,
  FailedSetInfoObject = 2,
  FailedCreateDynamoDB = 3,
  JoinedAlready = 100,
  NotClanMember = 101,
  Banned = 102,
  ApplicationIsNeeded = 103,
  ApplicationNotAllowed = 104,
  AlreadyApplied = 105,
  InviteIsNeeded = 106,
  FailedCreateRole = 200,
  InvalidRoleId = 201,
  UnchangeableRoleId = 202,
  MembersAreFull = 500,
  NotEnoughTrophies = 501,
  AdminDenied = 1000,
  MembersDenied = 1001,
  ArgumentException = 1101,
};
DESCRIBE_ENUM(ClanErrorCode, Unknown, NeedClanName, FailedSetInfoObject, FailedCreateDynamoDB, JoinedAlready,
              NotClanMember, Banned, ApplicationIsNeeded, ApplicationNotAllowed, AlreadyApplied,
              InviteIsNeeded, FailedCreateRole, InvalidRoleId, UnchangeableRoleId, MembersAreFull,
              NotEnoughTrophies, AdminDenied, MembersDenied, ArgumentException)

/// Why a server function refused, for callers who tell the cases apart. Empty when it was not reached.
struct CloudScriptError {
  std::string Message;                   // all that came, as JSON
  std::optional<AccountError> APIError;  // of the account service, which the function had asked
  std::optional<ClanErrorCode> ClanError;
  int ErrorCode = 0;  // the function's own

  static CloudScriptError Parse(const JsonObject& errorDetails);
};

}  // namespace Viza
