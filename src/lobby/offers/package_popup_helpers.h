#pragma once
#include <functional>

#include "records/player_history.h"

// Whether the last game gives a reason for an offer, and how it is made. Most games give none: whoever wins
// is left in peace. An offer that has ended meanwhile isn't shown.

namespace Viza {

/// Whether the game was a lost duel against a stranger.
bool IsLostDuel(const PlayerData_History& game);

/// The package of the player's trophy tier.
namespace TierPackagePopupHelper {

/// At some numbers of lost duels in a row only: -3, -5, -8 …
bool CheckConditionForBattleMode(const PlayerData_History& lastGame);
bool CheckConditionForDungeonMode(const PlayerData_History& lastGame);
void ShowPopup();

}  // namespace TierPackagePopupHelper

/// The package that everybody can have once.
namespace StarterPackPopupHelper {

bool CheckConditionForDungeonMode(const PlayerData_History& lastGame);
void ShowPopup();

}  // namespace StarterPackPopupHelper

/// A legend that has helped to beat the player, and that he hasn't got.
namespace SupportPackageLegend1PopupHelper {

/// The tower, if it may be recommended now; else None. On some days it takes more lost games than on others,
/// and some luck.
VizaType CheckCondition(const PlayerData_History& lastGame);
/// The server has the last word. It answers later, or not at all.
void CheckServer(VizaType towerType, std::function<void()> onAgreed);
/// Afterwards it isn't shown again for some hours.
void ShowPopup(VizaType towerType);

}  // namespace SupportPackageLegend1PopupHelper
}  // namespace Viza
