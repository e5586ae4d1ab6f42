#include "battle/ui/ui_player_info.h"

#include "engine/format.h"
#include "online/rooms/room.h"

namespace Viza {

REGISTER_COMPONENT(UIPlayerInfo);

void UIPlayerInfo::Bind(const RoomMember& member, bool asOpponent) {
  const RoomProperties& properties = member.Properties();
  const auto text = [&](const char* key) { return properties.Get<std::string>(key); };
  nameText->text = text("nickName");
  clanText->text = text("clanName");
  trophyText->text = ToText(properties.Get<std::int32_t>("trophy"), "N0");
  const std::string country = text("countryCode");
  flag->Object().SetActive(!country.empty());
  if (!country.empty()) flag->sprite = "flag/" + country;
  if (disconnectedMark) disconnectedMark->SetActive(false);
  const Alignment side{asOpponent ? 1.0f : 0.0f, 0.5f};
  nameText->alignment = clanText->alignment = side;
}

}  // namespace Viza
