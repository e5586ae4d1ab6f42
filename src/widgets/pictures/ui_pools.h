#pragma once
#include <string_view>

#include "engine/draw/sprite.h"
#include "rules/battles/battle_types.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

/// Where the interface gets its pictures. Nothing fails: what has no picture shows its family's default.
/// Texts may come from other players; they choose among the known pictures and never name a file.
namespace Viza::UIPools {

// Towers; kinds without pictures of their own look unknown
Sprite GetVizaInventorySprite(VizaType type);  // large, as on cards
Sprite GetVizaCardSprite(VizaType type);       // small
Sprite GetTowerFrameSprite(Rarity rarity);     // what a card lies on; grey for None
Sprite GetKingSprite(KingTowerType type);
Sprite GetKingCardSprite(KingTowerType type);  // in a frame
Sprite GetKingHeroSprite(KingTowerType type);  // the largest

/// A chest, or with "_main", "_lid", "_lid_left" … a part of it.
Sprite GetImageSprite(ChestBoxType boxType, std::string_view part = {});
/// What a rank brings: the first four have chests of their own. Empty below 0.
Sprite GetRankChestSprite(int rank);
Sprite GetDungeonRankChestSprite(int index);

Sprite GetEmoticonSprite(Emoticon::Types type);
Sprite GetEmoticonSprite(std::string_view key);
Sprite GetBossSprite(BossType type);

/// A picture of the pool that the rules' own keys name, such as "shop_coin_1" or "questtype_wincount".
Sprite GetImageSprite(std::string_view key, Sprite fallback = {});

}  // namespace Viza::UIPools
