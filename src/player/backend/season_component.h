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

/// Gets the reward's kind back from the claim: the lobby shows the reward, the caller what was taken.
using OnEarn = std::function<void(bool isQuori, RewardType, const AddedResult&)>;

/// Take a tier's reward on the free track, or on that of the pass.
void EarnSeasonFree(int tierIndex, RewardType rewardType, OnEarn onEarn = {}, ErrorAction onError = {});
void EarnSeasonQuori(int tierIndex, RewardType rewardType, OnEarn onEarn = {}, ErrorAction onError = {});
/// Buys the crowns of one tier.
void PassSeasonTier(int diamonds, std::function<void()> onSuccess, ErrorAction onError = {});

/// Closes the last season. `show` comes when the player has a place in it.
Routine EndOfSeason(std::function<void(const PlayerSeasonResult&)> show, ErrorAction onError);
/// Enters the season that runs. `show` comes when that has taken trophies, before they go: whoever shows it
/// lets the lobby catch up afterwards (PlayerDataManager::RefreshLobby).
Routine ResetUserSeason(std::function<void(const PlayerSeasonResetData&)> show, ErrorAction onError);

}  // namespace SeasonComponent
}  // namespace Viza
