#include "lobby/battle/advertisement_buff_lobby.h"

#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "rules/time_helper.h"
#include "widgets/goods/advertisement_buff_icon.h"

namespace Viza {

REGISTER_COMPONENT(AdvertisementBuffLobby);

static std::vector<bool> GetBuffAvailability() {
  std::vector<bool> availability;
  for (const auto& [type, name] : kValues<AdBuffTypes>)
    availability.push_back(
        PlayerData::instance().inAppAd.GetBuff(type).Available(PlayerData_Season::PassAdvertisement()));
  return availability;
}

void AdvertisementBuffLobby::Bind() {
  for (std::size_t i = 0; i < buffIcons.size(); ++i) buffIcons[i]->Bind(kValues<AdBuffTypes>[i].value);
  m_availables = GetBuffAvailability();
}

void AdvertisementBuffLobby::OnFrame() {
  if (m_availables.empty()) return;
  for (const auto& icon : buffIcons) icon->Object().SetActive(icon->Ongoing());
  if (std::exchange(m_availables, GetBuffAvailability()) != m_availables)
    PlayerDataManager::instance().PublishAdBuffAvailableNoti();
}

void AdvertisementBuffLobby::Preview() {
  const int now = TimeHelper::NowTimestamp();
  PlayerData::instance().inAppAd.adBuff = {{AdBuffTypes::BattleTrophyBonus, now - 60, 1},
                                           {AdBuffTypes::BattleCoinBonus, now - 600, 1}};
  Bind();
}

}  // namespace Viza
