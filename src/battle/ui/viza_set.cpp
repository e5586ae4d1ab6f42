#include "battle/ui/viza_set.h"

#include "core/images/picture_names.h"
#include "online/rooms/room.h"
#include "rules/battles/string_cache.h"

namespace Viza {

REGISTER_COMPONENT(VizaSet);

void VizaSet::Setup(const RoomMember& member) { Setup(member.Properties().ToTable()); }

void VizaSet::Setup(const RoomTable& properties) {
  for (std::size_t slot = 0; slot < std::min(towers.size(), StringCache::kHand); ++slot) {
    const auto type =
        static_cast<VizaType>(properties.Get<int>(StringCache::handSlotToVizaTypeKeyName[slot]));
    towers[slot]->sprite = type == VizaType::None ? Sprite() : Sprite(PictureNames::TowerCard(type));
    towers[slot]->Object().SetActive(type != VizaType::None);
    if (slot < limitedTags.size())
      limitedTags[slot]->SetActive(properties.Get<int>(StringCache::handSlotToLimitedKeyName[slot]) != 0);
  }
  const auto kingType =
      static_cast<KingTowerType>(properties.Get<int>(StringCache::KingTowerTypePropertyKey));
  king->Object().SetActive(kingType != KingTowerType::None);
  if (kingType != KingTowerType::None) king->sprite = PictureNames::King(kingType);
}

}  // namespace Viza
