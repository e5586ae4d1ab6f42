#pragma once

/// Updates the badges of the seven-day missions. Between OnEnabled and OnDisabled, does so whenever the
/// missions or the player's progress change.
namespace Viza::SevenDaysMissionManager {

void OnEnabled();
void OnDisabled();

/// Updates the badges that mark claimable missions and rewards. Does nothing while the missions are sealed,
/// or after they have ended.
void CheckCompletedSevenDaysMission();

}  // namespace Viza::SevenDaysMissionManager
