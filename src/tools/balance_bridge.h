#pragma once
#include <string_view>

#include "core/scenes/bridge.h"

namespace Viza {

/// The developer's choices for a test battle, under the names below.
inline const PerWorld<Bridge> testBattleBridge;
inline constexpr std::string_view BRIDGE_READY_DECKS = "ReadyDecks",
                                  BRIDGE_READY_KINGTOWER = "ReadyKingTowers", BRIDGE_READY_L10N = "ReadyL10N",
                                  BRIDGE_READY_GAME_MODE = "ReadyGameMode",
                                  BRIDGE_READY_DUNGEON_ID = "ReadyDungeonID";

}  // namespace Viza
