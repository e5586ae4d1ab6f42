#pragma once
#include "engine/describe.h"

namespace Viza {

/// A section of a lobby page that others can lead the player to.
DEFINE_ENUM(PanelContentType, ShopCoin, ShopDiamond, ShopChest, ShopSpecial, ShopDaily, EventMirrorMode,
            Leaderboard, ShopLegendDeal)

/// The key under which the page keeps the section.
inline std::string GetTypeString(PanelContentType type) {
  return "PanelContentType" + std::string(NameOf(type));
}

}  // namespace Viza
