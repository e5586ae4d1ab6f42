/*
 * Resets the activation counts on opening and binds a view to each buff type; from then on the
 * views update themselves.
 */
#include "popups/shop/advertisement_buff_popup.h"

#include "player/player_data.h"
#include "popups/shop/advertisement_buff_list_view.h"
#include "rules/time_helper.h"

namespace Viza {

REGISTER_COMPONENT(AdvertisementBuffPopup);

void AdvertisementBuffPopup::OpenByManager() {
  Popup::OpenByManager();
  PlayerData::instance().inAppAd.ResetBuffActiveCount();
  // Views and enum values are paired by index, so there must not be more views than values.
  for (std::size_t i = 0; i < views.size(); ++i) views[i]->Bind(kValues<AdBuffTypes>[i].value);
}

void AdvertisementBuffPopup::Preview() {
  const int now = TimeHelper::NowTimestamp();
  PlayerData::instance().inAppAd.adBuff = {{AdBuffTypes::BattleCoinBonus, now - 600, 1},
                                           {AdBuffTypes::DungeonQuorinTicketBonus, now - 1'800, 5}};
  OpenByManager();
}

}  // namespace Viza
