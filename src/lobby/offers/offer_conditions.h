#pragma once
#include "records/player_history.h"

namespace Viza {

/// Whether the last game gives a reason for an offer. Most games give none: whoever wins is left in peace.
namespace OfferConditions {

/// Losing a duel helps to sell at these numbers of lost games in a row only: -3, -5, -8 …
bool IsLoseStreakCondition(int winStreak);

/// A package of the player's trophy tier, after a duel or a dungeon.
bool ForTierPackage(const PlayerData_History& lastGame);
/// After a dungeon, when the player has just lost two of them.
bool ForStarterPack(const PlayerData_History& lastGame);

/// The legend of the last opponent that the player hasn't got, if it may be recommended now; else None. On
/// some days it takes more lost games than on others, and some luck.
VizaType LegendToRecommend(const PlayerData_History& lastGame);

/// Worth asking the server, which consoles players who lose most of their duels.
bool ForSupport(const PlayerData_History& lastGame);

}  // namespace OfferConditions
}  // namespace Viza
