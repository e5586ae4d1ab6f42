#pragma once

/// Keeps the badges of the seven-day missions up to date, while the battle page is there.
namespace Viza::SevenDaysMissionManager {

void OnEnabled();
void OnDisabled();

/// Counts what can be claimed in the days that are open, once the missions are open to the player.
void CheckCompletedSevenDaysMission();

}  // namespace Viza::SevenDaysMissionManager
