#include "popups/modes/flag_selection_popup.h"

#include "core/images/picture_names.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/modes/country_flag.h"
#include "records/player_keys.h"
#include "rules/country_codes.h"

namespace Viza {

REGISTER_COMPONENT(FlagList);
REGISTER_COMPONENT(FlagSelectionPopup);

void FlagList::OnCreated() {
  RecyclingList::OnCreated();
  OnItemsReplaced(static_cast<int>(kCountryCodes.size()));
}

void FlagList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<CountryFlag>().SetItem(std::string(kCountryCodes[static_cast<std::size_t>(holder.itemIndex)]));
}

void FlagSelectionPopup::OnCreated() {
  Popup::OnCreated();
  PlayerData::instance().CountryCodeChanged.Add(this, [this](const std::string&) {
    // Saved at once, because the account may be read again before the popup closes.
    PlayerData::instance().Save(PlayerDataKey::settings);
    ShowFlag();
  });
}

void FlagSelectionPopup::OnEnabled() {
  m_initialCountryCode = PlayerData::instance().CountryCode();
  ShowFlag();
}

void FlagSelectionPopup::ShowFlag() {
  countryFlag->sprite = PictureNames::Flag(PlayerData::instance().CountryCode());
  flags->Refresh();
}

void FlagSelectionPopup::CloseByManager() {
  if (PlayerData::instance().CountryCode() != m_initialCountryCode)
    LobbyComponent::UpdateSetting([] { PlayerDataManager::instance().OnLeaderboardOutdated.Raise(); });
  Popup::CloseByManager();
}

}  // namespace Viza
