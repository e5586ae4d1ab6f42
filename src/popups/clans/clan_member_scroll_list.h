#pragma once
#include "engine/ui/recycling_list.h"
#include "player/clans/clan_data.h"

namespace Viza {

/// The members of a clan, sorted by trophies.
class ClanMemberScrollList : public RecyclingList {
 public:
  ListItems<ClanMember> Data{*this};

  void Bind(const ClanData& clan);
  void RemoveMember(const std::string& memberId);
  void UpdateViewsHolder(ViewsHolder& holder) override;

 private:
  std::string m_clanId;
  COMPONENT(ClanMemberScrollList, RecyclingList)
};

}  // namespace Viza
