#include "popups/clans/clan_member_scroll_list.h"

#include <algorithm>

#include "player/player_data.h"
#include "popups/clans/clan_member_view.h"

namespace Viza {

REGISTER_COMPONENT(ClanMemberScrollList);

static int TrophiesOf(const ClanMember& member) { return member.player ? member.player->battle_trophy : 0; }

/// The player's own record. The clan's copy may be older than their last game, name change or season.
static PlayerData_Player OwnRecord() {
  const PlayerData& data = PlayerData::instance();
  PlayerData_Player player = data.player;
  player.battle_trophy = data.BattleTrophy();
  return player;
}

void ClanMemberScrollList::Bind(const ClanData& clan) {
  m_clanId = clan.Key.Id;
  std::vector<ClanMember> members;
  for (const auto& [id, member] : clan.Members) {
    members.push_back(member);
    if (CheckItsMe(member)) members.back().player = OwnRecord();
  }
  std::ranges::stable_sort(members, std::ranges::greater(), TrophiesOf);
  Data.ResetItems(std::move(members));
}

void ClanMemberScrollList::RemoveMember(const std::string& memberId) {
  const auto& members = Data.All();
  const auto removedMember =
      std::ranges::find(members, memberId, [](const ClanMember& m) { return m.Entity.Id; });
  if (removedMember != members.end()) Data.RemoveItems(static_cast<int>(removedMember - members.begin()));
}

void ClanMemberScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<ClanMemberView>().Bind(holder.itemIndex, m_clanId, Data[holder.itemIndex]);
}

}  // namespace Viza
