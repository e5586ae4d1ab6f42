#include "popups/modes/country_flag.h"

#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "engine/string_utils.h"
#include "player/player_data.h"

namespace Viza {

REGISTER_COMPONENT(CountryFlag);

void CountryFlag::SetItem(const std::string& countryCode) {
  m_countryCode = countryCode;
  image->sprite = PictureNames::Flag(countryCode);
  label->text = ToUpper(countryCode);
  selected->SetActive(PlayerData::instance().CountryCode() == countryCode);
}

void CountryFlag::OnTapped() {
  PlaySound("DeckTabButton");
  PlayerData::instance().SetCountryCode(m_countryCode);
}

}  // namespace Viza
