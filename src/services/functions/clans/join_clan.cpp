#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "services/clans/clan_departures.h"
#include "services/functions/clans/clan_calls.h"

// The functions with which a player joins and leaves a clan.

namespace Viza::Functions {
namespace {

/// Returns the clan. Refuses if the player can't become a member.
Clan RequireJoinableClan(const FunctionCall& call, const EntityKey& key) {
  const Clans clans(call.account.GetDatabase());
  const std::int64_t player = call.account.PlayerId();
  if (clans.FindMembership(player)) throw ClanRefusal(ClanErrorCode::JoinedAlready);
  const auto clan = clans.Find(key.Id);
  if (!clan) throw ClanRefusal(ClanErrorCode::ApplicationNotAllowed);
  if (clans.IsOutsider(clan->id, player, ClanOutsider::Blocked, call.now))
    throw ClanRefusal(ClanErrorCode::Banned);
  if (call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy < clan->info.requiredTrophies)
    throw ClanRefusal(ClanErrorCode::NotEnoughTrophies);
  if (clans.CountMembers(clan->id) >= Constants::MaxClanMembers)
    throw ClanRefusal(ClanErrorCode::MembersAreFull);
  return *clan;
}

EmptyReply Handle(FunctionCall& call, const JoinClan& request) {
  const Clan clan = RequireJoinableClan(call, request.groupKey);
  if (clan.info.GetClanType() != ClanTypes::Public) throw ClanRefusal(ClanErrorCode::ApplicationIsNeeded);
  Clans(call.account.GetDatabase()).AddMember(clan.id, call.account.PlayerId(), ClanRoles::members, call.now);
  call.account.AddProgress(ProgressType::JoinClan, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(JoinClan)

EmptyReply Handle(FunctionCall& call, const ApplyClan& request) {
  const Clan clan = RequireJoinableClan(call, request.groupKey);
  Clans clans(call.account.GetDatabase());
  const std::int64_t player = call.account.PlayerId();
  if (clans.IsOutsider(clan.id, player, ClanOutsider::Applied, call.now))
    throw ClanRefusal(ClanErrorCode::AlreadyApplied);
  if (clan.info.GetClanType() != ClanTypes::PublicApply ||
      clans.IsOutsider(clan.id, player, ClanOutsider::Rejected, call.now) ||
      !clans.TryApply(clan.id, player, call.now, call.address))
    throw ClanRefusal(ClanErrorCode::ApplicationNotAllowed);
  return {};
}
REGISTER_SERVER_FUNCTION(ApplyClan)

EmptyReply Handle(FunctionCall& call, const LeaveClan& request) {
  const ClanMembership own = RequireMembership(call, request.groupKey, ClanRoles::members);
  // A leader has to hand over or delete the clan first.
  if (own.role == ClanRoles::admins) throw ClanRefusal(ClanErrorCode::AdminDenied);
  Clans(call.account.GetDatabase()).Leave(own.clan, call.account.PlayerId(), call.now);
  clanDepartures->push_back({call.now,
                             own.clan,
                             call.account.PlayFabId(),
                             CommandMessageTypes::MemberLeft,
                             {call.account.Key().Id},
                             {call.account.Read<PlayerData_Player>(PlayerDataKey::player).nickname}});
  call.account.AddProgress(ProgressType::LeaveClan, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(LeaveClan)

}  // namespace
}  // namespace Viza::Functions
