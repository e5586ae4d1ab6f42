/*
 * Looks up the buff in the player data on each call instead of storing its state, so the light
 * effect follows changes without another Bind.
 */
#include "widgets/goods/advertisement_buff_icon.h"

#include "core/images/picture_names.h"
#include "player/player_data.h"

namespace Viza {

REGISTER_COMPONENT(AdvertisementBuffIcon);

void AdvertisementBuffIcon::Bind(AdBuffTypes type) {
  m_type = type;
  iconImage->sprite = PictureNames::InFolder("bonus", type);
}

bool AdvertisementBuffIcon::Ongoing() const {
  return PlayerData::instance().inAppAd.GetBuff(m_type).Ongoing(PlayerData_Season::PassAdvertisement());
}

}  // namespace Viza
