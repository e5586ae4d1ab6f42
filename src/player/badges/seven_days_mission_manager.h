#pragma once

/// Updates the badges of the seven-day missions while the lobby's battle page exists.
namespace Viza::SevenDaysMissionManager {

void OnEnabled();
void OnDisabled();

/// Sets a badge for each mission and reward that can be claimed. Does nothing while the missions are sealed,
/// or after they have ended.
void CheckCompletedSevenDaysMission();

}  // namespace Viza::SevenDaysMissionManager
