#pragma once
#include <vector>

#include "engine/json_value.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

// What a reply brought is the player's from now on; amounts are for whoever shows them.
/// Towers only. The clan hears of a new legendary one.
void TakeReward(const AddedResult& added);
/// Towers and emoticons.
void TakeRewards(const std::vector<AddedResult>& added);
/// The same for a reply's "addedResults".
std::vector<AddedResult> TakeAddedResults(const JsonObject& reply);

/// Tells the lobby of the towers in a reward, and every screen that the player's data have changed.
void AnnounceReward(const std::vector<AddedResult>& added);

/// Lets the lobby show a reward, when it is on the screen.
void ShowInLobby(const AddedResult& added);
void ShowInLobby(const std::vector<AddedResult>& added);

}  // namespace Viza
