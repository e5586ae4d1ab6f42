#include "services/functions/clans/clan_calls.h"

#include "records/player_keys.h"

namespace Viza {

ClanMembership RequireMembership(const FunctionCall& call, const EntityKey& clan, ClanRoles requiredRole) {
  const auto place = Clans(call.account.GetDatabase()).FindMembership(call.account.PlayerId());
  if (!place || place->clan != clan.Id) throw ClanRefusal(ClanErrorCode::NotClanMember);
  if (place->role > requiredRole) throw ClanRefusal(ClanErrorCode::MembersDenied);
  return *place;
}

PlayerData_Player GetPublicRecord(const Account& account) {
  auto player = account.Read<PlayerData_Player>(PlayerDataKey::player);
  player.push_token.clear();
  player.mode_records.clear();
  return player;
}

}  // namespace Viza
