#include "lobby/clan/clan_view.h"

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "popups/clans/clan_information_popup.h"
#include "popups/clans/clan_request.h"
#include "rules/constants.h"
#include "texts/texts.h"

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

/// Members and notice come with a second question, whose answer holds for some minutes.
void ClanView::OnViewClicked() {
  BaseScene* scene = Spotlight::sceneCommand();
  const auto open = [scene, handlers = m_joinClanHandlers](const SharedClan& clan) {
    scene->OpenPopup<ClanInformationPopup>([&](ClanInformationPopup& popup) { popup.Bind(clan, handlers); });
  };
  SharedClan known;
  if (scene->Cache().TryGet(m_info.Id, known)) return open(known);
  const auto ask = [this](auto... ends) {
    return ClanComponent::GetClanAsync(m_info.GetKey(), m_info.Name, ends...);
  };
  RunClanRequest(ask, [scene, open](const SharedClan& clan) {
    scene->Cache().Set(clan->Key.Id, clan);
    open(clan);
  });
}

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
