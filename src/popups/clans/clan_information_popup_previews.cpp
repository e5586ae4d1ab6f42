// Fills ClanInformationPopup with example data for previews.
#include <algorithm>

#include "popups/clans/clan_information_popup.h"

namespace Viza {

void ClanInformationPopup::Preview() {
  const auto clan = std::make_shared<ClanData>(EntityKey{"night", "group"}, "Night Watch");
  clan->Info = {
      .notice = "We play every evening. New players are welcome: ask, and we'll show you the towers.",
      .emblemIndex = 3,
      .emblemColor = "FF4D6D",
      .requiredTrophies = 1'000,
      .activePoints = 12'850};
  for (const char* name : {"Mira", "Jun", "Αλέξης", "Würfelkönigin", "Олег", "Noé"}) {
    const int index = static_cast<int>(clan->Members.Size());
    clan->Members[name] = {.Entity = {name, ""},
                           .RoleId = std::string(NameOf(static_cast<ClanRoles>(std::min(index, 2)))),
                           .player = {{.nickname = name, .battle_trophy = 2'400 - 310 * index}},
                           .PassQuori = index == 1};
  }
  Bind(clan);
  for (Button* shown : {leaveButton.Get(), editMenuButton.Get()}) shown->Object().SetActive(true);
}
void ClanInformationPopup::PreviewJoinable() {
  Preview();
  for (Button* hidden : {leaveButton.Get(), editMenuButton.Get()}) hidden->Object().SetActive(false);
  joinButton->Object().SetActive(true);
}
void ClanInformationPopup::PreviewMenu() {
  Preview();
  leadersMenu->interactable = true;
  leadersMenu->alpha = 1;
  editPanel->SetActive(true);
}

}  // namespace Viza
