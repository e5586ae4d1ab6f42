#pragma once
#include <functional>

#include "engine/routine.h"
#include "player/backend/callbacks.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

struct AddedResult;
struct PlayerSeasonResetData;
struct PlayerSeasonResult;

/// The season's rewards, and the change from one season to the next.
namespace SeasonComponent {

/// Receives a claimed reward. `isQuori` is true if it is from the track of the season pass. The RewardType is
/// the `rewardType` that the caller passed.
using OnEarn = std::function<void(bool isQuori, RewardType, const AddedResult&)>;

/// Claim the reward of a tier on the free track, or on the track of the season pass.
void EarnSeasonFree(int tierIndex, RewardType rewardType, OnEarn onEarn = {}, ErrorAction onError = {});
void EarnSeasonQuori(int tierIndex, RewardType rewardType, OnEarn onEarn = {}, ErrorAction onError = {});
/// Buys as many crowns as one tier requires.
void PassSeasonTier(int diamonds, std::function<void()> onSuccess, ErrorAction onError = {});

/// After a season has ended, closes it for the player and passes their result to `showResult`. Doesn't call
/// `showResult` if they have no result or no points.
Routine EndOfSeason(std::function<void(const PlayerSeasonResult&)> showResult, ErrorAction onError);
/// Enters the current season. If the player loses trophies by this, calls `showReset` before PlayerData has
/// the lower trophy count. After the player has seen the loss, call PlayerDataManager::RefreshLobby.
Routine ResetUserSeason(std::function<void(const PlayerSeasonResetData&)> showReset, ErrorAction onError);

}  // namespace SeasonComponent
}  // namespace Viza
