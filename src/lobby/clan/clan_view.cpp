#include "lobby/clan/clan_view.h"

#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "rules/constants.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(ClanView);

void ClanView::Bind(const ClanLeafletInfo& info) {
  clanBadge->Bind(info.EmblemIndex, info.EmblemColor);
  nameLabel->text = info.Name;
  memberCountLabel->text = Format("{0:N0}/{1:N0}", info.MemberCount, Constants::MaxClanMembers);
  trophyLabel->text = Texts::GetCommonInt(info.RequiredTrophies);
  publicApply->SetActive(info.Type == NameOf(ClanTypes::PublicApply));
}

/// Clans can't be joined yet.
void ClanView::OnViewClicked() { ToastMessage::instance()->ShowMessageWithSound(Texts::naviBar_commingSoon()); }

void ClanView::Preview() {
  Bind({.Name = "Night Watch",
        .Type = "PublicApply",
        .EmblemIndex = 3,
        .EmblemColor = "FF4D6D",
        .MemberCount = 12,
        .RequiredTrophies = 1'200});
}

}  // namespace Viza
