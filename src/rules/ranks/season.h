#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/localized_text.h"
#include "rules/time_helper.h"

namespace Viza {

/// A step of the season's two tracks of rewards.
struct SeasonTier {
  int order = 0;
  std::string name;
  int quoriReward = 0;  // ids of rewards in the shop: of the pass track, of the free track
  int freeReward = 0;
  int takeUnlockSeconds = 0;  // after the tier before it
  int index = 0;              // its place in the season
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

/// A season: players collect crowns, which open its tiers of rewards one by one while time unlocks them.
struct Season {
  int number = 0;
  int displayNumber = 0;
  std::string name = "NoName";
  std::vector<LocalizedText> titles;
  int crownsPerReward = 0;
  int startTimestamp = 0;      // Unix seconds
  int endCooltimeSeconds = 0;  // how long it lasts when the last tier is open
  int priceForUnlock = 0;      // diamonds that open the next tier at once
  std::vector<SeasonTier> tiers;
  SeasonBanner banner;

  DateTime StartDate() const;
  DateTime EndDate() const;
  /// Whether it runs now.
  bool ongoing() const;

  /// Brings the tiers into their order and numbers them.
  void UpdateTierIndexes();

  /// The tiers that time has not opened yet.
  std::vector<const SeasonTier*> GetLockedTiers() const;
  /// The first locked tier; for an owner of the pass, as when none is locked, the number of tiers.
  int GetCooltimingTierIndex(bool passOwned) const;
  int GetEarnableIndex(int crowns) const;
  /// Crowns collected toward the next tier.
  int GetRemainsCrowns(int totalCrowns) const;
  /// Seconds from the season's start until a tier opens.
  int GetUnlockSeconds(int tierIndex) const;
};
BOOST_DESCRIBE_STRUCT(Season, (),
                      (number, displayNumber, name, titles, crownsPerReward, startTimestamp,
                       endCooltimeSeconds, priceForUnlock, tiers, banner))

}  // namespace Viza
