#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/localized_text.h"
#include "rules/time_helper.h"

namespace Viza {

/// A step of the season's two reward tracks.
struct SeasonTier {
  int order = 0;
  std::string name;
  // Ids of rewards in `Shop`, for the tracks with and without the season pass.
  int quoriReward = 0;
  int freeReward = 0;
  int takeUnlockSeconds = 0;  // seconds after the previous tier was unlocked
  int index = 0;              // index in `Season::tiers`
};
BOOST_DESCRIBE_STRUCT(SeasonTier, (), (order, name, quoriReward, freeReward, takeUnlockSeconds, index))

/// The keys of the season's remote pictures.
struct SeasonBanner {
  std::string lobby;
  std::string popupTitle;
  std::string crownPanelTexture;
  std::string passQuoriShop;
  std::string passQuoriPopupTitle;

  std::array<std::string, 5> ToArray() const {
    return {lobby, popupTitle, crownPanelTexture, passQuoriShop, passQuoriPopupTitle};
  }
};
BOOST_DESCRIBE_STRUCT(SeasonBanner, (),
                      (lobby, popupTitle, crownPanelTexture, passQuoriShop, passQuoriPopupTitle))

/// A season, in which players collect crowns to earn rewards tier by tier. Tiers are also locked until a
/// certain time, except for owners of the season pass.
struct Season {
  int number = 0;
  int displayNumber = 0;
  std::string name = "NoName";
  std::vector<LocalizedText> titles;
  int crownsPerReward = 0;
  int startTimestamp = 0;      // Unix seconds
  int endCooltimeSeconds = 0;  // seconds from the unlocking of the last tier to the season's end
  int priceForUnlock = 0;      // price in diamonds for the crowns of one tier
  std::vector<SeasonTier> tiers;
  SeasonBanner banner;

  DateTime StartDate() const;
  DateTime EndDate() const;
  bool ongoing() const;

  /// Sorts the tiers and sets their indexes.
  void UpdateTierIndexes();

  /// Returns the tiers that unlock at a later time.
  std::vector<const SeasonTier*> GetLockedTiers() const;
  /// Returns the index of the first locked tier, or the number of tiers if none is locked. No tier is locked
  /// for owners of the season pass.
  int GetCooltimingTierIndex(bool passOwned) const;
  int GetEarnableIndex(int crowns) const;
  /// The number of crowns collected toward the next tier.
  int GetRemainsCrowns(int totalCrowns) const;
  /// Returns the seconds from the season's start until the tier is unlocked.
  int GetUnlockSeconds(int tierIndex) const;
};
BOOST_DESCRIBE_STRUCT(Season, (),
                      (number, displayNumber, name, titles, crownsPerReward, startTimestamp,
                       endCooltimeSeconds, priceForUnlock, tiers, banner))

}  // namespace Viza
