#pragma once

namespace Viza {

struct PlayerData_Season;
struct SeasonTierInformation;

/// The state of a season's reward. Rewards are claimed in the order of their tiers, so only those of one tier
/// are Earnable.
enum class SeasonRewardState { Locked, Unlocked, Earnable, Earned };

SeasonRewardState StateOf(int tierIndex, bool isQuori, const SeasonTierInformation& information,
                          const PlayerData_Season& season);
/// Whether the tier has the next reward to claim.
bool IsNextToEarn(int tierIndex, const SeasonTierInformation& information, const PlayerData_Season& season);

}  // namespace Viza
