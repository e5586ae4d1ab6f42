#include "services/functions/clans/clan_calls.h"

#include "records/player_keys.h"

namespace Viza {

ClanPlace RequirePlace(const FunctionCall& call, const EntityKey& clan, ClanRoles least) {
  const auto place = Clans(call.account.Storage()).PlaceOf(call.account.Player());
  if (!place || place->clan != clan.Id) throw ClanRefusal(ClanErrorCode::NotClanMember);
  if (place->role > least) throw ClanRefusal(ClanErrorCode::MembersDenied);
  return *place;
}

PlayerData_Player ShownRecord(const Account& account) {
  auto player = account.Read<PlayerData_Player>(PlayerDataKey::player);
  player.push_token.clear();
  player.mode_records.clear();
  return player;
}

}  // namespace Viza
