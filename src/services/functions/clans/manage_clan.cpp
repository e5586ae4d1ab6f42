#include <algorithm>
#include <array>

#include "rules/constants/lobby.h"
#include "services/functions/clans/clan_calls.h"

// What leaders and co-leaders do with their members, and with those who want to be some.

namespace Viza {
namespace {

constexpr std::int64_t kForEver = std::int64_t{1} << 36;  // Unix seconds

struct OneUser {
  EntityKey groupKey, targetUser;
};
BOOST_DESCRIBE_STRUCT(OneUser, (), (groupKey, targetUser))

struct SeveralUsers {
  EntityKey groupKey;
  std::vector<EntityKey> titlePlayerAccounts;
};
BOOST_DESCRIBE_STRUCT(SeveralUsers, (), (groupKey, titlePlayerAccounts))

// ---- Applications and blocks

JsonObject GetApplicationList(FunctionCall& call, const ClanParameters& parameters) {
  const ClanPlace own = RequirePlace(call, parameters.groupKey, ClanRoles::co_admins);
  return ClanResult("applicationUsers",
                    Clans(call.account.Storage()).Outsiders(own.clan, ClanOutsider::Applied, call.now));
}
SERVER_FUNCTION(getApplicationList, GetApplicationList)

JsonObject GetBlockList(FunctionCall& call, const ClanParameters& parameters) {
  const ClanPlace own = RequirePlace(call, parameters.groupKey, ClanRoles::co_admins);
  const auto users = Clans(call.account.Storage()).Outsiders(own.clan, ClanOutsider::Blocked, call.now);
  return ClanResult("blockUsers", std::vector<ClanManageUser>(users.begin(), users.end()));
}
SERVER_FUNCTION(getBlockList, GetBlockList)

JsonObject AcceptClan(FunctionCall& call, const OneUser& parameters) {
  const ClanPlace own = RequirePlace(call, parameters.groupKey, ClanRoles::co_admins);
  Database& database = call.account.Storage();
  Clans clans(database);
  const std::int64_t user = PlayerOf(database, parameters.targetUser);
  if (clans.PlaceOf(user)) throw ClanRefusal(ClanErrorCode::JoinedAlready);
  if (!clans.IsOutsider(own.clan, user, ClanOutsider::Applied, call.now))
    throw ClanRefusal(ClanErrorCode::ArgumentException);
  if (clans.CountMembers(own.clan) >= Constants::MaxClanMembers)
    throw ClanRefusal(ClanErrorCode::MembersAreFull);
  clans.Enter(own.clan, user, ClanRoles::members, call.now);
  Account(database, user).StoreProgress(ProgressType::JoinClan, 1);
  return {};
}
SERVER_FUNCTION(acceptClan, AcceptClan)

JsonObject Forget(FunctionCall& call, const SeveralUsers& parameters, ClanOutsider kind) {
  const ClanPlace own = RequirePlace(call, parameters.groupKey, ClanRoles::co_admins);
  Database& database = call.account.Storage();
  for (const EntityKey& account : parameters.titlePlayerAccounts)
    Clans(database).Forget(own.clan, PlayerOf(database, account), kind);
  return {};
}
JsonObject Rejects(FunctionCall& call, const SeveralUsers& parameters) {
  return Forget(call, parameters, ClanOutsider::Applied);
}
SERVER_FUNCTION(rejects, Rejects)
JsonObject Unblocks(FunctionCall& call, const SeveralUsers& parameters) {
  return Forget(call, parameters, ClanOutsider::Blocked);
}
SERVER_FUNCTION(unblocks, Unblocks)

// ---- Members

/// Another member of the caller's clan.
std::int64_t RequireMember(const FunctionCall& call, const ClanPlace& own, const EntityKey& account,
                           ClanRoles& role) {
  Database& database = call.account.Storage();
  const std::int64_t member = PlayerOf(database, account);
  const auto place = Clans(database).PlaceOf(member);
  if (!place || place->clan != own.clan) throw ClanRefusal(ClanErrorCode::NotClanMember);
  role = place->role;
  return member;
}

/// Only members of a lower role can be sent away.
std::int64_t SendAway(FunctionCall& call, const OneUser& parameters) {
  const ClanPlace own = RequirePlace(call, parameters.groupKey, ClanRoles::co_admins);
  ClanRoles role{};
  const std::int64_t member = RequireMember(call, own, parameters.targetUser, role);
  if (role == ClanRoles::admins) throw ClanRefusal(ClanErrorCode::AdminDenied);
  if (role <= own.role) throw ClanRefusal(ClanErrorCode::MembersDenied);
  Clans(call.account.Storage()).Leave(member);
  return member;
}
JsonObject KickoutClan(FunctionCall& call, const OneUser& parameters) {
  SendAway(call, parameters);
  return {};
}
SERVER_FUNCTION(kickoutClan, KickoutClan)
JsonObject BanClan(FunctionCall& call, const OneUser& parameters) {
  const std::int64_t member = SendAway(call, parameters);
  Clans(call.account.Storage()).Add(parameters.groupKey.Id, member, ClanOutsider::Blocked, kForEver);
  return {};
}
SERVER_FUNCTION(banClan, BanClan)

struct RoleParameters {
  EntityKey groupEntity, targetUser;
  std::string originRoleId, destinationRoleId;
};
BOOST_DESCRIBE_STRUCT(RoleParameters, (), (groupEntity, targetUser, originRoleId, destinationRoleId))

/// One step at a time. A leader who names another one steps down.
JsonObject ChangeRole(FunctionCall& call, const RoleParameters& parameters) {
  const ClanPlace own = RequirePlace(call, parameters.groupEntity, ClanRoles::admins);
  const auto wanted = ValueOf<ClanRoles>(parameters.destinationRoleId);
  if (!wanted) throw ClanRefusal(ClanErrorCode::InvalidRoleId);
  ClanRoles role{};
  const std::int64_t member = RequireMember(call, own, parameters.targetUser, role);
  const bool isStep = role != ClanRoles::admins && role != *wanted &&
                      (role == ClanRoles::co_admins || *wanted == ClanRoles::co_admins);
  if (!isStep || parameters.originRoleId != NameOf(role))
    throw ClanRefusal(ClanErrorCode::UnchangeableRoleId);
  Clans clans(call.account.Storage());
  clans.GiveRole(member, *wanted);
  if (*wanted == ClanRoles::admins) clans.GiveRole(call.account.Player(), ClanRoles::co_admins);

  JsonObject result, reply;
  result.Add("targetUser", ToJson(parameters.targetUser));
  result.Add("newRoleId", parameters.destinationRoleId);
  reply.Add("result", std::move(result));
  return reply;
}
SERVER_FUNCTION(changeRole, ChangeRole)

}  // namespace
}  // namespace Viza
