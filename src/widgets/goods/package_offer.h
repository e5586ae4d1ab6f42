#pragma once
#include <string>
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Viza {

struct ExtraDeal;
struct GarageSeasonPackage;
struct OncePackageDeal;
struct TierPackageDeal;

enum class ShopSpecialItemType { PassQuori, TierPackage, ExtraDeal, OncePackage, SeasonPackage };

/// A package as displayed to the player, regardless of the type of deal. It costs real money, coins or
/// diamonds.
struct PackageOffer {
  ShopSpecialItemType type{};
  std::string shopId;  // the offer's id; empty for the pass
  // the package's id in the store; empty if it costs one of the game's own currencies
  std::string productId;
  std::string title;            // empty for the pass, which has a ribbon instead
  std::string background;       // the name of a picture
  std::string banner;           // the key of a remote picture that covers the background; may be empty
  int valuable = 0;             // how many times its price the package is worth; 0: not displayed
  bool isOneTimeOffer = false;  // whether the package is displayed with the note "One-time offer"
  PriceType priceType{};
  int priceAmount = 0;
  int expiredAt = 0;                // end of the offer, in Unix seconds
  std::vector<MailReward> rewards;  // in the order in which they are displayed

  bool IsForRealMoney() const { return !productId.empty(); }
  bool HasExpired() const;
  std::string Price() const;
};

PackageOffer OfferOf(const TierPackageDeal& deal);
PackageOffer OfferOf(const OncePackageDeal& deal);
PackageOffer OfferOf(const ExtraDeal& deal);
/// The next two functions return offers that end with the season.
PackageOffer OfferOf(const GarageSeasonPackage& package);
PackageOffer OfferOfPass();

}  // namespace Viza
