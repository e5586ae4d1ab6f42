#include <algorithm>
#include <array>

#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "services/clans/clan_departures.h"
#include "services/functions/clans/clan_calls.h"

// The functions with which leaders and co-leaders manage members, applicants and blocked players.

namespace Viza::Functions {
namespace {

// ---- Applications and blocks

GetApplicationList::Reply Handle(FunctionCall& call, const GetApplicationList& request) {
  const ClanMembership own = RequireMembership(call, request.groupKey, ClanRoles::co_admins);
  return {{Clans(call.account.GetDatabase()).GetOutsiders(own.clan, ClanOutsider::Applied, call.now)}};
}
REGISTER_SERVER_FUNCTION(GetApplicationList)

GetBlockList::Reply Handle(FunctionCall& call, const GetBlockList& request) {
  const ClanMembership own = RequireMembership(call, request.groupKey, ClanRoles::co_admins);
  GetBlockList::Reply reply;
  for (const auto& user :
       Clans(call.account.GetDatabase()).GetOutsiders(own.clan, ClanOutsider::Blocked, call.now))
    reply.result.blockUsers.push_back({user});
  return reply;
}
REGISTER_SERVER_FUNCTION(GetBlockList)

EmptyReply Handle(FunctionCall& call, const AcceptClan& request) {
  const ClanMembership own = RequireMembership(call, request.groupKey, ClanRoles::co_admins);
  Database& database = call.account.GetDatabase();
  Clans clans(database);
  const std::int64_t user = FindPlayerId(database, request.targetUser);
  if (clans.FindMembership(user)) throw ClanRefusal(ClanErrorCode::JoinedAlready);
  if (!clans.IsOutsider(own.clan, user, ClanOutsider::Applied, call.now))
    throw ClanRefusal(ClanErrorCode::ArgumentException);
  if (clans.CountMembers(own.clan) >= Constants::MaxClanMembers)
    throw ClanRefusal(ClanErrorCode::MembersAreFull);
  clans.AddMember(own.clan, user, ClanRoles::members, call.now);
  Account(database, user).AddUnreportedProgress(ProgressType::JoinClan, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(AcceptClan)

EmptyReply Handle(FunctionCall& call, const Rejects& request) {
  const ClanMembership own = RequireMembership(call, request.groupKey, ClanRoles::co_admins);
  Database& database = call.account.GetDatabase();
  for (const EntityKey& account : request.titlePlayerAccounts)
    Clans(database).Reject(own.clan, FindPlayerId(database, account), call.now);
  return {};
}
REGISTER_SERVER_FUNCTION(Rejects)

EmptyReply Handle(FunctionCall& call, const Unblocks& request) {
  const ClanMembership own = RequireMembership(call, request.groupKey, ClanRoles::co_admins);
  Database& database = call.account.GetDatabase();
  for (const EntityKey& account : request.titlePlayerAccounts)
    Clans(database).Unblock(own.clan, FindPlayerId(database, account));
  return {};
}
REGISTER_SERVER_FUNCTION(Unblocks)

// ---- Members

/// Returns the player with this account, and sets `role` to their role in the caller's clan. Refuses if they
/// aren't a member of it.
std::int64_t RequireMember(const FunctionCall& call, const ClanMembership& own, const EntityKey& account,
                           ClanRoles& role) {
  Database& database = call.account.GetDatabase();
  const std::int64_t member = FindPlayerId(database, account);
  const auto membership = Clans(database).FindMembership(member);
  if (!membership || membership->clan != own.clan) throw ClanRefusal(ClanErrorCode::NotClanMember);
  role = membership->role;
  return member;
}

/// Removes a member from the clan. Refuses unless the member has a lower role than the caller.
std::int64_t RemoveClanMember(FunctionCall& call, const EntityKey& clan, const EntityKey& user) {
  const ClanMembership own = RequireMembership(call, clan, ClanRoles::co_admins);
  ClanRoles role{};
  const std::int64_t member = RequireMember(call, own, user, role);
  if (role == ClanRoles::admins) throw ClanRefusal(ClanErrorCode::AdminDenied);
  if (role <= own.role) throw ClanRefusal(ClanErrorCode::MembersDenied);
  Clans(call.account.GetDatabase()).RemoveMember(member);
  const auto record =
      Account(call.account.GetDatabase(), member).Read<PlayerData_Player>(PlayerDataKey::player);
  clanDepartures->push_back({call.now,
                             own.clan,
                             call.account.PlayFabId(),
                             CommandMessageTypes::Kickedout,
                             {user.Id, own.clan},
                             {record.nickname}});
  return member;
}
EmptyReply Handle(FunctionCall& call, const KickoutClan& request) {
  RemoveClanMember(call, request.groupKey, request.targetUser);
  return {};
}
REGISTER_SERVER_FUNCTION(KickoutClan)
EmptyReply Handle(FunctionCall& call, const BanClan& request) {
  const std::int64_t member = RemoveClanMember(call, request.groupKey, request.targetUser);
  Clans(call.account.GetDatabase()).Block(request.groupKey.Id, member);
  return {};
}
REGISTER_SERVER_FUNCTION(BanClan)

/// Changes a member's role by one step. If the member becomes the leader, the caller becomes a co-leader.
ChangeRole::Reply Handle(FunctionCall& call, const ChangeRole& request) {
  const ClanMembership own = RequireMembership(call, request.groupEntity, ClanRoles::admins);
  const auto newRole = ValueOf<ClanRoles>(request.destinationRoleId);
  if (!newRole) throw ClanRefusal(ClanErrorCode::InvalidRoleId);
  ClanRoles role{};
  const std::int64_t member = RequireMember(call, own, request.targetUser, role);
  const bool isAllowedChange = role != ClanRoles::admins && role != *newRole &&
                               (role == ClanRoles::co_admins || *newRole == ClanRoles::co_admins);
  if (!isAllowedChange || request.originRoleId != NameOf(role))
    throw ClanRefusal(ClanErrorCode::UnchangeableRoleId);
  Clans clans(call.account.GetDatabase());
  clans.SetRole(member, *newRole);
  if (*newRole == ClanRoles::admins) clans.SetRole(call.account.PlayerId(), ClanRoles::co_admins);
  return {{request.targetUser, request.destinationRoleId}};
}
REGISTER_SERVER_FUNCTION(ChangeRole)

}  // namespace
}  // namespace Viza::Functions
