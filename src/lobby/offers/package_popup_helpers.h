#pragma once
#include <functional>

#include "records/player_history.h"

// These functions check whether the last game is a reason for an offer, and show the offer.

namespace Viza {

/// Whether the game was a lost duel against a stranger. Mirror duels don't count.
bool IsLostDuel(const PlayerData_History& game);

/// The package for players who have reached a trophy tier.
namespace TierPackagePopupHelper {

/// Whether a package is available and the player has just lost their 3rd, 5th, 8th … duel in a row.
bool CheckConditionForBattleMode(const PlayerData_History& lastGame);
bool CheckConditionForDungeonMode(const PlayerData_History& lastGame);
void ShowPopup();

}  // namespace TierPackagePopupHelper

namespace StarterPackPopupHelper {

bool CheckConditionForDungeonMode(const PlayerData_History& lastGame);
void ShowPopup();

}  // namespace StarterPackPopupHelper

/// Offers a legendary tower that the last opponent had and the player doesn't have.
namespace SupportPackageLegend1PopupHelper {

/// Returns the tower to offer now, or None. The result also depends on the day, the losing streak and chance.
VizaType CheckCondition(const PlayerData_History& lastGame);
/// Asks the server whether the offer is allowed. Calls `onAgreed` if it is.
void CheckServer(VizaType towerType, std::function<void()> onAgreed);
/// Shows the offer, unless the tower isn't legendary. CheckCondition then returns None for some time.
void ShowPopup(VizaType towerType);

}  // namespace SupportPackageLegend1PopupHelper
}  // namespace Viza
