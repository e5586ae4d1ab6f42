#include "battle/ui/viza_set.h"

#include "core/images/picture_names.h"
#include "online/rooms/room.h"

namespace Viza {

REGISTER_COMPONENT(VizaSet);

void VizaSet::Setup(const RoomMember& member) { Setup(member.Properties().ToTable()); }

void VizaSet::Setup(const RoomTable& properties) {
  for (std::size_t slot = 0; slot < towers.size(); ++slot) {
    const std::string hand = "hand" + std::to_string(slot);
    const auto type = static_cast<VizaType>(properties.Get<std::int32_t>(hand + "_VizaType"));
    towers[slot]->sprite = type == VizaType::None ? Sprite() : Sprite(PictureNames::TowerCard(type));
    towers[slot]->Object().SetActive(type != VizaType::None);
    if (slot < limitedTags.size())
      limitedTags[slot]->SetActive(properties.Get<std::int32_t>(hand + "_LimitedId") != 0);
  }
  const auto kingType = static_cast<KingTowerType>(properties.Get<std::int32_t>("king0_KingType"));
  king->Object().SetActive(kingType != KingTowerType::None);
  if (kingType != KingTowerType::None) king->sprite = PictureNames::King(kingType);
}

}  // namespace Viza
