#pragma once
#include <string_view>

#include "engine/draw/sprite.h"
#include "rules/battles/battle_types.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

/// The pictures of the user interface. Anything without its own picture gets a default one. Keys may come
/// from other players, so they only select known pictures and can't name a file.
namespace Viza::UIPools {

// Towers and kings. Kinds without their own picture look like an unknown tower or king.
Sprite GetVizaInventorySprite(VizaType type);  // large
Sprite GetVizaCardSprite(VizaType type);       // small
Sprite GetTowerFrameSprite(Rarity rarity);     // the background of a card; Rarity::None gets the common one
Sprite GetKingSprite(KingTowerType type);
Sprite GetKingCardSprite(KingTowerType type);  // with a frame
Sprite GetKingHeroSprite(KingTowerType type);  // the largest picture

/// A chest, or a part of it: "_main", "_lid", "_lid_left" …
Sprite GetImageSprite(ChestBoxType boxType, std::string_view part = {});
/// The chest for a rank in a leaderboard; empty if the rank is negative.
Sprite GetRankChestSprite(int rank);
Sprite GetDungeonRankChestSprite(int index);

Sprite GetEmoticonSprite(Emoticon::Types type);
Sprite GetEmoticonSprite(std::string_view key);
Sprite GetBossSprite(BossType type);

/// Returns the picture with this key, such as "shop_coin_1". If there is none, returns `fallback`, or the
/// picture of a gift if `fallback` is empty.
Sprite GetImageSprite(std::string_view key, Sprite fallback = {});

}  // namespace Viza::UIPools
