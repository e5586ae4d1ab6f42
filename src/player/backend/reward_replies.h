#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Viza {

// The road of a reward: a call of this folder brings it, and its towers and emoticons are the player's at
// once. Whoever claimed it knows from where it flies: popups/rewards/ opens what is to be revealed and adds
// amounts to the PlayerCache, which tells the counters of the lobby.

/// Towers and emoticons. The clan hears of a new legendary tower.
void TakeReward(const AddedResult& added);
/// The same, without a word to the clan.
void TakeRewards(const std::vector<AddedResult>& added);

/// Tells the lobby of the towers in a reward, and every screen that the player's data have changed.
void AnnounceReward(const std::vector<AddedResult>& added);

/// The lobby looks for other offers after a legendary tower, when it is on the screen.
void TellLobby(const AddedResult& added);
void TellLobby(const std::vector<AddedResult>& added);

}  // namespace Viza
