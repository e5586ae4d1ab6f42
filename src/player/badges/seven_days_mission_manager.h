#pragma once

/// Updates the badges of the seven-day missions. Between OnEnabled and OnDisabled, does so whenever the
/// missions or the player's progress change.
namespace Viza::SevenDaysMissionManager {

void OnEnabled();
void OnDisabled();

/// Updates the badges of all missions and rewards, which show whether these can be claimed. Does nothing
/// while the missions are sealed, or after they have ended.
void CheckCompletedSevenDaysMission();

}  // namespace Viza::SevenDaysMissionManager
