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

/// A package as the player sees it, whatever deal it was made of. It costs money in the store, or coins or
/// diamonds.
struct PackageOffer {
  ShopSpecialItemType type{};
  std::string shopId;      // what the purchase is called
  std::string productId;   // in the store; empty: it costs the game's own currencies
  std::string title;       // the pass has none: its ribbon tells it
  std::string background;  // a picture
  std::string banner;      // the key of a remote picture to cover that with; may be empty
  int valuable = 0;        // how many times its price it is worth; 0: nothing is said
  bool isOnce = false;     // offered once in a lifetime
  PriceType priceType{};
  int priceAmount = 0;
  int expiredAt = 0;                // Unix seconds
  std::vector<MailReward> rewards;  // amounts first, the best last

  bool IsForMoney() const { return !productId.empty(); }
  bool HasExpired() const;
  std::string Price() const;
};

PackageOffer OfferOf(const TierPackageDeal& deal);
PackageOffer OfferOf(const OncePackageDeal& deal);
PackageOffer OfferOf(const ExtraDeal& deal);
/// Until the season ends, as the next.
PackageOffer OfferOf(const GarageSeasonPackage& package);
PackageOffer OfferOfPass();

}  // namespace Viza
