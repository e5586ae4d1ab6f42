#include "popups/clans/edit_clan_popup.h"

#include "popups/clans/clan_request.h"
#include "popups/clans/clan_settings_form.h"

namespace Viza {

REGISTER_COMPONENT(EditClanPopup);

void EditClanPopup::Bind(const ClanData& clan) {
  m_groupKey = clan.Key;
  titleText->text = clan.Name;
  badge->Bind(clan.Info.emblemIndex, clan.Info.emblemColor);
  settingsForm->Show(clan.Info);
}

void EditClanPopup::OnFrame() { editButton->interactable = settingsForm->HasChanges(); }

void EditClanPopup::OnEditButtonClicked() {
  EditClanArgs args;
  settingsForm->WriteTo(args);
  args.groupKey = m_groupKey;
  args.emblemIndex = badge->EmblemIndex();
  args.emblemColor = badge->EmblemColor();
  RunClanRequest([&](auto... callbacks) { return ClanComponent::Edit(args, callbacks...); },
                 [self = Ref<Popup>(this)] { CloseSafely(self.Get()); });
}

void EditClanPopup::Preview() {
  ClanData clan({}, "Night Watch");
  clan.Info = {.notice = "We play every evening.", .emblemIndex = 3, .emblemColor = "FF4D6D"};
  Bind(clan);
}

}  // namespace Viza
