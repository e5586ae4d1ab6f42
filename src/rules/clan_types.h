#pragma once
#include "engine/describe.h"

namespace Viza {

/// The roles of clan members. The server uses these names as role ids.
DEFINE_ENUM(ClanRoles, admins, co_admins, members)

/// Public: players join without an application. PublicApply: players apply and must be accepted.
DEFINE_ENUM(ClanTypes, Public, PublicApply)

/// Why the server rejected a clan request.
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

}  // namespace Viza
