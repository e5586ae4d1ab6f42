#include "lobby/clan/clan_view.h"

#include "engine/format.h"
#include "popups/clans/clan_information_popup.h"
#include "rules/constants/lobby.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(ClanView);

void ClanView::Bind(const ClanLeafletInfo& info, const Ref<IJoinClanHandlers>& handlers) {
  m_info = info;
  m_joinClanHandlers = handlers;
  clanBadge->Bind(info.EmblemIndex, info.EmblemColor);
  nameLabel->text = info.Name;
  memberCountLabel->text = Format("{0:N0}/{1:N0}", info.MemberCount, Constants::MaxClanMembers);
  trophyLabel->text = Texts::GetCommonInt(info.RequiredTrophies);
  publicApply->SetActive(info.Type == NameOf(ClanTypes::PublicApply));
}

void ClanView::OnViewClicked() { OpenClan(m_info.GetKey(), m_info.Name, m_joinClanHandlers); }

void ClanView::Preview() {
  Bind({.Name = "Night Watch",
        .Type = "PublicApply",
        .EmblemIndex = 3,
        .EmblemColor = "FF4D6D",
        .MemberCount = 12,
        .RequiredTrophies = 1'200},
       {});
}

}  // namespace Viza
