#include "engine/device/zoned_time.h"
#include "records/player_keys.h"
#include "records/player_season.h"
#include "services/functions/account/login_record.h"
#include "services/functions/clans/clan_calls.h"
#include "services/functions/season/season_change.h"

// Functions that return a clan, and details about its members, applicants and blocked players. The client
// requests the details separately, for a few players at a time.

namespace Viza::Functions {
namespace {

constexpr std::size_t kMaxUsersPerRequest = 10;

GetClan::Reply Handle(FunctionCall& call, const GetClan& request) {
  const Clans clans(call.account.GetDatabase());
  const auto clan = clans.Find(request.groupKey.Id);
  if (!clan) throw ClanRefusal(ClanErrorCode::ArgumentException);
  GetClanResponse response{clan->version, clans.GetMembers(clan->id), clan->info, {}};
  for (const auto& user : clans.GetOutsiders(clan->id, ClanOutsider::Applied, call.now))
    response.Applications.push_back(user.Entity.Id);
  return {std::move(response)};
}
REGISTER_SERVER_FUNCTION(GetClan)

GetClanMembers::Reply Handle(FunctionCall& call, const GetClanMembers& request) {
  if (request.members.size() > kMaxUsersPerRequest) throw ClanRefusal(ClanErrorCode::ArgumentException);
  const Clans clans(call.account.GetDatabase());
  std::vector<ClanMember> members;
  for (const ClanMember& member : request.members) {
    const auto account = call.account.FindAccount(member.MasterId);
    const auto membership = account ? clans.FindMembership(account->PlayerId()) : std::nullopt;
    if (!membership) continue;  // the player isn't in a clan any more
    const std::chrono::seconds seen(account->Read<LoginRecord>(kLoginRecordKey).LastSeen());
    members.push_back({.MasterId = member.MasterId,
                       .Entity = account->Key(),
                       .RoleId = std::string(NameOf(membership->role)),
                       .player = GetPublicRecord(*account),
                       .PassQuori = HasPass(account->Read<PlayerData_Season>(PlayerDataKey::season)),
                       .LastLogin = ToIso8601({decltype(ZonedTime::utc)(seen)})});
  }
  return {{std::move(members)}};
}
REGISTER_SERVER_FUNCTION(GetClanMembers)

/// Returns details about those of the requested players who have applied to the caller's clan or are blocked
/// by it.
GetManageUsers::Reply Handle(FunctionCall& call, const GetManageUsers& request) {
  const Clans clans(call.account.GetDatabase());
  const auto own = clans.FindMembership(call.account.PlayerId());
  if (!own) throw ClanRefusal(ClanErrorCode::NotClanMember);
  if (own->role == ClanRoles::members) throw ClanRefusal(ClanErrorCode::MembersDenied);
  if (request.manageUsers.size() > kMaxUsersPerRequest) throw ClanRefusal(ClanErrorCode::ArgumentException);
  std::vector<ClanManageUser> users;
  for (const ClanManageUser& user : request.manageUsers) {
    const auto account = call.account.FindAccount(user.MasterId);
    const bool isOutsider =
        account && (clans.IsOutsider(own->clan, account->PlayerId(), ClanOutsider::Applied, call.now) ||
                    clans.IsOutsider(own->clan, account->PlayerId(), ClanOutsider::Blocked, call.now));
    if (isOutsider) users.push_back({false, user.MasterId, account->Key(), GetPublicRecord(*account)});
  }
  return {{std::move(users)}};
}
REGISTER_SERVER_FUNCTION(GetManageUsers)

}  // namespace
}  // namespace Viza::Functions
