#pragma once

/// Updates the badges of the seven-day missions. Between OnEnabled and OnDisabled, does so whenever the
/// missions or the player's progress change.
namespace Viza::SevenDaysMissionManager {

void OnEnabled();
void OnDisabled();

/// Updates the badges that mark claimable missions and rewards, unless the missions are sealed, missing or
/// over.
void CheckCompletedSevenDaysMission();

}  // namespace Viza::SevenDaysMissionManager
