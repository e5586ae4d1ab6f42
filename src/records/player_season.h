#pragma once
#include <vector>

#include "rules/ranks/season_tier_information.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

struct Season;

/// What the player has reached and taken in the running season.
struct PlayerData_Season {
  int Number = 0;
  bool PassQuori = false;
  int Crowns = 0;
  std::vector<int> EarnedQuoriRewards;  // tiers taken on the pass track
  std::vector<int> EarnedFreeRewards;
  bool CheckedResult = false;

  void EarnedReward(int tierIndex, bool isQuori) {
    (isQuori ? EarnedQuoriRewards : EarnedFreeRewards).push_back(tierIndex);
  }
  /// -1 when none is taken.
  int GetMaxRewardIndex(bool isQuori) const;
  /// The season of the title data begins.
  void Reset();

  /// Whether the pass lets its owner skip advertisements: no season offers that.
  static bool PassAdvertisement() { return false; }
};
BOOST_DESCRIBE_STRUCT(PlayerData_Season, (),
                      (Number, PassQuori, Crowns, EarnedQuoriRewards, EarnedFreeRewards, CheckedResult))

/// Where a player with these crowns stands in a season; without a record (null) nothing is open.
SeasonTierInformation GetTierInformation(const Season& season, int userCrowns,
                                         const PlayerData_Season* userSeason);

/// How the player came out of a finished season.
struct PlayerSeasonResult {
  int Number = 0;
  int DisplayNumber = 0;
  int Point = 0;
  int Position = 0;
  std::vector<MailReward> Prize;
  int BestSeasonTrophy = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerSeasonResult, (),
                      (Number, DisplayNumber, Point, Position, Prize, BestSeasonTrophy))

/// What the change of season did to the player's trophies.
struct PlayerSeasonResetData {
  int PreTrophy = 0;
  int ResetTrophy = 0;
  std::vector<int> RemovedEarned;
  int BestTrophy = 0;

  bool Reset() const { return ResetTrophy < PreTrophy; }
};
BOOST_DESCRIBE_STRUCT(PlayerSeasonResetData, (), (PreTrophy, ResetTrophy, RemovedEarned, BestTrophy))

}  // namespace Viza
