/*
 * Finds pictures by building a name from a game type. For towers, kings, emoticons, bosses and
 * chest boxes, a missing picture is replaced by a placeholder, so a new type can be displayed
 * before it has a picture. The rank chests instead limit a number to a fixed range of pictures and
 * return an empty sprite if it is negative.
 */
#include "widgets/pictures/ui_pools.h"

#include <algorithm>

#include "core/images/picture_names.h"
#include "engine/string_utils.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"

namespace Viza::UIPools {

// The fallback's existence isn't checked, so it must name a picture that is present.
static Sprite GetSpriteOrFallback(const std::string& name, std::string_view fallback) {
  return Sprite::Exists(name) ? Sprite(name) : Sprite(fallback);
}

// The suffix is added to the fallback too, so a new suffix also needs a placeholder, such as
// "tower/unknown_common_card" for "_card".
static Sprite TowerPicture(VizaType type, std::string_view suffix) {
  return GetSpriteOrFallback(PictureNames::InFolder("tower", type) + std::string(suffix),
                             "tower/unknown_common" + std::string(suffix));
}

Sprite GetVizaInventorySprite(VizaType type) { return TowerPicture(type, "_full_card"); }
Sprite GetVizaCardSprite(VizaType type) { return TowerPicture(type, "_card"); }

Sprite GetTowerFrameSprite(Rarity rarity) {
  return PictureNames::InFolder("card", rarity == Rarity::None ? Rarity::Common : rarity);
}

Sprite GetKingSprite(KingTowerType type) {
  return GetSpriteOrFallback(PictureNames::King(type), "king/unknown");
}
Sprite GetKingCardSprite(KingTowerType type) {
  // Unlike for towers, the placeholder is used without the suffix.
  return GetSpriteOrFallback(PictureNames::King(type) + "_card", "king/unknown");
}

Sprite GetKingHeroSprite(KingTowerType type) {
  return GetSpriteOrFallback(PictureNames::King(type) + "_hero", "king/unknown");
}

Sprite GetImageSprite(ChestBoxType boxType, std::string_view part) {
  std::string box = ToLower(NameOf(boxType));
  // Unknown boxes look like chest 3, and Card borrows the gold box: its "_lid" part is
  // "pool/shop_chest_gold_lid".
  if (boxType == ChestBoxType::Unknown || box.empty()) box = "3";
  if (boxType == ChestBoxType::Card) box = "gold";
  // The called overload adds "pool/" to the key but not to the fallback, which is why only the
  // latter contains it here.
  return GetImageSprite("shop_chest_" + box + std::string(part), "pool/shop_chest_3");
}

Sprite GetRankChestSprite(int rank) {
  if (rank < 0) return {};
  // Ranks 0 to 3 have their own pictures, 4 to 10 share chest 4, 11 to 30 share chest 5, and lower
  // places get chest 6. Rank 11 thus gives "pool/rank_chest_5".
  const int chest = rank <= 3 ? rank : rank <= 10 ? 4 : rank <= 30 ? 5 : 6;
  return "pool/rank_chest_" + std::to_string(chest);
}

Sprite GetDungeonRankChestSprite(int index) {
  if (index < 0) return {};
  // Indices from 4 upwards share the last picture, so 7 gives "pool/dungeon_chest_4".
  return "pool/dungeon_chest_" + std::to_string(std::min(index, 4));
}

Sprite GetEmoticonSprite(Emoticon::Types type) {
  return GetSpriteOrFallback(PictureNames::Emoticon(type), "emoticon/emo_1");
}
Sprite GetEmoticonSprite(std::string_view key) {
  // A key that matches no emoticon is treated as emo_1.
  return GetEmoticonSprite(ValueOf<Emoticon::Types>(key).value_or(Emoticon::Types::emo_1));
}

Sprite GetBossSprite(BossType type) {
  return GetSpriteOrFallback(PictureNames::InFolder("boss", type), "boss/none");
}

Sprite GetImageSprite(std::string_view key, Sprite fallback) {
  const std::string name = "pool/" + std::string(key);
  if (Sprite::Exists(name)) return name;
  // An empty fallback is replaced by the gift icon.
  return fallback ? fallback : Sprite("icon/gift");
}

}  // namespace Viza::UIPools
