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

constexpr std::int64_t kForEver = std::int64_t{1} << 36;  // Unix seconds

// ---- Applications and blocks

GetApplicationList::Reply Handle(FunctionCall& call, const GetApplicationList& asked) {
  const ClanPlace own = RequirePlace(call, asked.groupKey, ClanRoles::co_admins);
  return {{Clans(call.account.Storage()).Outsiders(own.clan, ClanOutsider::Applied, call.now)}};
}
REGISTER_SERVER_FUNCTION(GetApplicationList)

GetBlockList::Reply Handle(FunctionCall& call, const GetBlockList& asked) {
  const ClanPlace own = RequirePlace(call, asked.groupKey, ClanRoles::co_admins);
  GetBlockList::Reply reply;
  for (const auto& user : Clans(call.account.Storage()).Outsiders(own.clan, ClanOutsider::Blocked, call.now))
    reply.result.blockUsers.push_back({user});
  return reply;
}
REGISTER_SERVER_FUNCTION(GetBlockList)

EmptyReply Handle(FunctionCall& call, const AcceptClan& asked) {
  const ClanPlace own = RequirePlace(call, asked.groupKey, ClanRoles::co_admins);
  Database& database = call.account.Storage();
  Clans clans(database);
  const std::int64_t user = PlayerOf(database, asked.targetUser);
  if (clans.PlaceOf(user)) throw ClanRefusal(ClanErrorCode::JoinedAlready);
  if (!clans.IsOutsider(own.clan, user, ClanOutsider::Applied, call.now))
    throw ClanRefusal(ClanErrorCode::ArgumentException);
  if (clans.CountMembers(own.clan) >= Constants::MaxClanMembers)
    throw ClanRefusal(ClanErrorCode::MembersAreFull);
  clans.Enter(own.clan, user, ClanRoles::members, call.now);
  Account(database, user).StoreProgress(ProgressType::JoinClan, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(AcceptClan)

template <class Asked>
EmptyReply Forget(FunctionCall& call, const Asked& asked, ClanOutsider kind) {
  const ClanPlace own = RequirePlace(call, asked.groupKey, ClanRoles::co_admins);
  Database& database = call.account.Storage();
  for (const EntityKey& account : asked.titlePlayerAccounts)
    Clans(database).Forget(own.clan, PlayerOf(database, account), kind);
  return {};
}
EmptyReply Handle(FunctionCall& call, const Rejects& asked) {
  return Forget(call, asked, ClanOutsider::Applied);
}
REGISTER_SERVER_FUNCTION(Rejects)
EmptyReply Handle(FunctionCall& call, const Unblocks& asked) {
  return Forget(call, asked, ClanOutsider::Blocked);
}
REGISTER_SERVER_FUNCTION(Unblocks)

// ---- Members

/// Returns the player with this account, and sets `role` to their role in the caller's clan. Refuses if they
/// aren't a member of it.
std::int64_t RequireMember(const FunctionCall& call, const ClanPlace& own, const EntityKey& account,
                           ClanRoles& role) {
  Database& database = call.account.Storage();
  const std::int64_t member = PlayerOf(database, account);
  const auto place = Clans(database).PlaceOf(member);
  if (!place || place->clan != own.clan) throw ClanRefusal(ClanErrorCode::NotClanMember);
  role = place->role;
  return member;
}

/// Removes a member from the clan. Refuses unless the member has a lower role than the caller.
std::int64_t SendAway(FunctionCall& call, const EntityKey& clan, const EntityKey& user) {
  const ClanPlace own = RequirePlace(call, clan, ClanRoles::co_admins);
  ClanRoles role{};
  const std::int64_t member = RequireMember(call, own, user, role);
  if (role == ClanRoles::admins) throw ClanRefusal(ClanErrorCode::AdminDenied);
  if (role <= own.role) throw ClanRefusal(ClanErrorCode::MembersDenied);
  Clans(call.account.Storage()).Leave(member);
  const auto record = Account(call.account.Storage(), member).Read<PlayerData_Player>(PlayerDataKey::player);
  clanDepartures->push_back({call.now,
                             own.clan,
                             call.account.PlayFabId(),
                             CommandMessageTypes::Kickedout,
                             {user.Id, own.clan},
                             {record.nickname}});
  return member;
}
EmptyReply Handle(FunctionCall& call, const KickoutClan& asked) {
  SendAway(call, asked.groupKey, asked.targetUser);
  return {};
}
REGISTER_SERVER_FUNCTION(KickoutClan)
EmptyReply Handle(FunctionCall& call, const BanClan& asked) {
  const std::int64_t member = SendAway(call, asked.groupKey, asked.targetUser);
  Clans(call.account.Storage()).Add(asked.groupKey.Id, member, ClanOutsider::Blocked, kForEver);
  return {};
}
REGISTER_SERVER_FUNCTION(BanClan)

/// Changes a member's role by one step. If the member becomes the leader, the caller becomes a co-leader.
ChangeRole::Reply Handle(FunctionCall& call, const ChangeRole& asked) {
  const ClanPlace own = RequirePlace(call, asked.groupEntity, ClanRoles::admins);
  const auto wanted = ValueOf<ClanRoles>(asked.destinationRoleId);
  if (!wanted) throw ClanRefusal(ClanErrorCode::InvalidRoleId);
  ClanRoles role{};
  const std::int64_t member = RequireMember(call, own, asked.targetUser, role);
  const bool isStep = role != ClanRoles::admins && role != *wanted &&
                      (role == ClanRoles::co_admins || *wanted == ClanRoles::co_admins);
  if (!isStep || asked.originRoleId != NameOf(role)) throw ClanRefusal(ClanErrorCode::UnchangeableRoleId);
  Clans clans(call.account.Storage());
  clans.GiveRole(member, *wanted);
  if (*wanted == ClanRoles::admins) clans.GiveRole(call.account.Player(), ClanRoles::co_admins);
  return {{asked.targetUser, asked.destinationRoleId}};
}
REGISTER_SERVER_FUNCTION(ChangeRole)

}  // namespace
}  // namespace Viza::Functions
