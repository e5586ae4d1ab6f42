#pragma once

namespace Viza {

struct PlayerData_Season;
struct SeasonTierInformation;

/// Whether a season's reward can be taken. Rewards are taken in their order.
enum class SeasonRewardState { Locked, Unlocked, Earnable, Earned };

SeasonRewardState StateOf(int tierIndex, bool isQuori, const SeasonTierInformation& information,
                          const PlayerData_Season& season);
/// Whether it is this tier's turn.
bool IsNextToEarn(int tierIndex, const SeasonTierInformation& information, const PlayerData_Season& season);

}  // namespace Viza
