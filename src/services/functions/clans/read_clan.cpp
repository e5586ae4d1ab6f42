#include "engine/device/zoned_time.h"
#include "records/player_keys.h"
#include "records/player_season.h"
#include "services/functions/account/login_record.h"
#include "services/functions/clans/clan_calls.h"

// Clans as players look at them. The details of people come in a second step, some at a time.

namespace Viza {
namespace {

constexpr std::size_t kMostAtATime = 10;

JsonObject GetClan(FunctionCall& call, const ClanParameters& parameters) {
  const Clans clans(call.account.Storage());
  const auto clan = clans.Find(parameters.groupKey.Id);
  if (!clan) throw ClanRefusal(ClanErrorCode::ArgumentException);
  GetClanResponse response{clan->version, clans.Members(clan->id), clan->info, {}};
  for (const auto& user : clans.Outsiders(clan->id, ClanOutsider::Applied, call.now))
    response.Applications.push_back(user.Entity.Id);
  JsonObject reply;
  reply.Add("result", ToJson(response));
  return reply;
}
SERVER_FUNCTION(getClan, GetClan)

struct MembersParameters {
  std::vector<ClanMember> members;
};
BOOST_DESCRIBE_STRUCT(MembersParameters, (), (members))

JsonObject GetClanMembers(FunctionCall& call, const MembersParameters& parameters) {
  if (parameters.members.size() > kMostAtATime) throw ClanRefusal(ClanErrorCode::ArgumentException);
  const Clans clans(call.account.Storage());
  std::vector<ClanMember> members;
  for (const ClanMember& asked : parameters.members) {
    const auto account = call.account.FindOther(asked.MasterId);
    const auto place = account ? clans.PlaceOf(account->Player()) : std::nullopt;
    if (!place) continue;  // has left meanwhile
    const std::chrono::seconds login(account->Read<LoginRecord>(kLoginRecord).lastLogin);
    members.push_back({.MasterId = asked.MasterId,
                       .Entity = account->Key(),
                       .RoleId = std::string(NameOf(place->role)),
                       .player = ShownRecord(*account),
                       .PassQuori = account->Read<PlayerData_Season>(PlayerDataKey::season).PassQuori,
                       .LastLogin = ToIso8601({decltype(ZonedTime::utc)(login)})});
  }
  return ClanResult("Members", members);
}
SERVER_FUNCTION(getClanMembers, GetClanMembers)

struct ManageParameters {
  std::vector<ClanManageUser> manageUsers;
};
BOOST_DESCRIBE_STRUCT(ManageParameters, (), (manageUsers))

/// Of those whom the caller's clan has to do with.
JsonObject GetManageUsers(FunctionCall& call, const ManageParameters& parameters) {
  const Clans clans(call.account.Storage());
  const auto own = clans.PlaceOf(call.account.Player());
  if (!own) throw ClanRefusal(ClanErrorCode::NotClanMember);
  if (own->role == ClanRoles::members) throw ClanRefusal(ClanErrorCode::MembersDenied);
  if (parameters.manageUsers.size() > kMostAtATime) throw ClanRefusal(ClanErrorCode::ArgumentException);
  std::vector<ClanManageUser> users;
  for (const ClanManageUser& asked : parameters.manageUsers) {
    const auto account = call.account.FindOther(asked.MasterId);
    const bool isKnown =
        account && (clans.IsOutsider(own->clan, account->Player(), ClanOutsider::Applied, call.now) ||
                    clans.IsOutsider(own->clan, account->Player(), ClanOutsider::Blocked, call.now));
    if (isKnown) users.push_back({false, asked.MasterId, account->Key(), ShownRecord(*account)});
  }
  return ClanResult("manageUsers", users);
}
SERVER_FUNCTION(getManageUsers, GetManageUsers)

}  // namespace
}  // namespace Viza
