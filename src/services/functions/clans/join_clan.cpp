#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "services/clans/clan_departures.h"
#include "services/functions/clans/clan_calls.h"

// The functions with which a player joins and leaves a clan.

namespace Viza::Functions {
namespace {

constexpr int kApplicationLasts = 7 * 86'400;
constexpr std::size_t kMostApplications = 100;  // waiting at one clan at the same time

/// Returns the clan. Refuses if the player can't become a member.
Clan RequireWelcome(const FunctionCall& call, const EntityKey& key) {
  const Clans clans(call.account.Storage());
  const std::int64_t player = call.account.Player();
  if (clans.PlaceOf(player)) throw ClanRefusal(ClanErrorCode::JoinedAlready);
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

EmptyReply Handle(FunctionCall& call, const JoinClan& asked) {
  const Clan clan = RequireWelcome(call, asked.groupKey);
  if (clan.info.GetClanType() != ClanTypes::Public) throw ClanRefusal(ClanErrorCode::ApplicationIsNeeded);
  Clans(call.account.Storage()).Enter(clan.id, call.account.Player(), ClanRoles::members, call.now);
  call.account.CountProgress(ProgressType::JoinClan, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(JoinClan)

EmptyReply Handle(FunctionCall& call, const ApplyClan& asked) {
  const Clan clan = RequireWelcome(call, asked.groupKey);
  Clans clans(call.account.Storage());
  if (clans.IsOutsider(clan.id, call.account.Player(), ClanOutsider::Applied, call.now))
    throw ClanRefusal(ClanErrorCode::AlreadyApplied);
  if (clan.info.GetClanType() != ClanTypes::PublicApply ||
      clans.Outsiders(clan.id, ClanOutsider::Applied, call.now).size() >= kMostApplications)
    throw ClanRefusal(ClanErrorCode::ApplicationNotAllowed);
  clans.Add(clan.id, call.account.Player(), ClanOutsider::Applied, call.now + kApplicationLasts);
  return {};
}
REGISTER_SERVER_FUNCTION(ApplyClan)

EmptyReply Handle(FunctionCall& call, const LeaveClan& asked) {
  const ClanPlace own = RequirePlace(call, asked.groupKey, ClanRoles::members);
  // A leader has to hand over or delete the clan first.
  if (own.role == ClanRoles::admins) throw ClanRefusal(ClanErrorCode::AdminDenied);
  Clans(call.account.Storage()).Leave(call.account.Player());
  clanDepartures->push_back({call.now,
                             own.clan,
                             call.account.PlayFabId(),
                             CommandMessageTypes::MemberLeft,
                             {call.account.Key().Id},
                             {call.account.Read<PlayerData_Player>(PlayerDataKey::player).nickname}});
  call.account.CountProgress(ProgressType::LeaveClan, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(LeaveClan)

}  // namespace
}  // namespace Viza::Functions
