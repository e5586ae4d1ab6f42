#pragma once
#include "engine/describe.h"

namespace Viza {

/// The sections of the lobby's pages to which other code can scroll.
DEFINE_ENUM(PanelContentType, ShopCoin, ShopDiamond, ShopChest, ShopSpecial, ShopDaily, EventMirrorMode,
            Leaderboard, ShopLegendDeal)

/// The section's key for ILobbyCommand::FocusPanelItem.
inline std::string GetTypeString(PanelContentType type) {
  return "PanelContentType" + std::string(NameOf(type));
}

}  // namespace Viza
