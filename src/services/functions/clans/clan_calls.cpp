#include "services/functions/clans/clan_calls.h"

#include "records/player_keys.h"

namespace Viza {

ClanMembership RequireMembership(const FunctionCall& call, const EntityKey& clan, ClanRoles requiredRole) {
  const auto membership = Clans(call.account.GetDatabase()).FindMembership(call.account.PlayerId());
  if (!membership || membership->clan != clan.Id) throw ClanRefusal(ClanErrorCode::NotClanMember);
  if (membership->role > requiredRole) throw ClanRefusal(ClanErrorCode::MembersDenied);
  return *membership;
}

PlayerData_Player GetPublicRecord(const Account& account) {
  auto player = account.Read<PlayerData_Player>(PlayerDataKey::player);
  player.push_token.clear();
  player.mode_records.clear();
  return player;
}

}  // namespace Viza
