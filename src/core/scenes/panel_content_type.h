#pragma once
#include "engine/describe.h"

namespace Viza {

/// Identifies sections of the lobby's pages, so that other code can scroll to them.
DEFINE_ENUM(PanelContentType, ShopCoin, ShopDiamond, ShopChest, ShopSpecial, ShopDaily, EventMirrorMode,
            Leaderboard, ShopLegendDeal)

/// The section's key for ILobbyCommand::FocusPanelItem.
inline std::string GetTypeString(PanelContentType type) {
  return "PanelContentType" + std::string(NameOf(type));
}

}  // namespace Viza
