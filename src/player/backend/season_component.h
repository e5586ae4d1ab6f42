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

/// Receives the track and the type of the reward as they were passed to the claim, and the reward itself.
using OnEarn = std::function<void(bool isQuori, RewardType, const AddedResult&)>;

/// Claim the reward of a tier on the free track, or on the track of the season pass.
void EarnSeasonFree(int tierIndex, RewardType rewardType, OnEarn onEarn = {}, ErrorAction onError = {});
void EarnSeasonQuori(int tierIndex, RewardType rewardType, OnEarn onEarn = {}, ErrorAction onError = {});
/// Buys the crowns of one tier.
void PassSeasonTier(int diamonds, std::function<void()> onSuccess, ErrorAction onError = {});

/// Closes the last season. Calls `show` if the player scored in it.
Routine EndOfSeason(std::function<void(const PlayerSeasonResult&)> show, ErrorAction onError);
/// Enters the current season. If the player loses trophies, calls `show` before they are deducted. After
/// displaying that, the caller updates the lobby with PlayerDataManager::RefreshLobby.
Routine ResetUserSeason(std::function<void(const PlayerSeasonResetData&)> show, ErrorAction onError);

}  // namespace SeasonComponent
}  // namespace Viza
