#pragma once
#include <vector>

#include "rules/ranks/season_tier_information.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

struct Season;

/// The player's progress and claimed rewards in the season that they entered last.
struct PlayerData_Season {
  int Number = 0;
  bool PassQuori = false;
  int Crowns = 0;
  std::vector<int> EarnedQuoriRewards;  // claimed tiers on the track of the season pass
  std::vector<int> EarnedFreeRewards;
  bool CheckedResult = false;

  void EarnedReward(int tierIndex, bool isQuori) {
    (isQuori ? EarnedQuoriRewards : EarnedFreeRewards).push_back(tierIndex);
  }
  /// The highest tier whose reward was claimed; -1 if there is none.
  int GetMaxRewardIndex(bool isQuori) const;
  /// Replaces the record with an empty one for the current season of the title data.
  void Reset();

  /// Whether the season pass replaces watching advertisements. No season offers that.
  static bool PassAdvertisement() { return false; }
};
BOOST_DESCRIBE_STRUCT(PlayerData_Season, (),
                      (Number, PassQuori, Crowns, EarnedQuoriRewards, EarnedFreeRewards, CheckedResult))

/// Returns the player's progress in the season's tiers. If `userSeason` is null, no tier is open.
SeasonTierInformation GetTierInformation(const Season& season, int userCrowns,
                                         const PlayerData_Season* userSeason);

/// The player's result in a finished season.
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

/// How the start of a new season has changed the player's trophies and the claimed rewards of the trophy
/// road.
struct PlayerSeasonResetData {
  int PreTrophy = 0;
  int ResetTrophy = 0;
  std::vector<int> RemovedEarned;
  int BestTrophy = 0;

  bool HasLostTrophies() const { return ResetTrophy < PreTrophy; }
};
BOOST_DESCRIBE_STRUCT(PlayerSeasonResetData, (), (PreTrophy, ResetTrophy, RemovedEarned, BestTrophy))

}  // namespace Viza
