/*
 * Chooses the names and descriptions of shop items, packages and advertisement rewards. Each
 * function maps an amount, id or enum value to a text getter and calls it, and some insert a
 * number into the text. Unknown input never fails: depending on the function, it gives a general
 * name, an empty result or the text of the enum value.
 */
#include "texts/shop.h"

#include "engine/format.h"
#include "rules/player_types.h"
#include "rules/rewards/advertisement_types.h"
#include "texts/text_formats.h"

namespace Viza {

std::span<const Texts::TextGetter, 3> Texts::DailyShopSaying() {
  static constexpr TextGetter kSayings[] = {dailyShopSaying1, dailyShopSaying2, dailyShopSaying3};
  return kSayings;
}

std::string_view Texts::GetDiamondItemName(std::int32_t amount) {
  // Only these exact amounts have a name of their own: 1200 is a bucket, but 1000 or 1201 gets the
  // general word for diamonds. A pack with a new amount needs its own case.
  switch (amount) {
    case 200:
      return diaHandful();
    case 500:
      return diaPouch();
    case 1200:
      return diaBucket();
    case 2500:
      return diaCart();
    case 6500:
      return diaChest();
    case 14000:
      return diaMountain();
    default:
      return diamondText();
  }
}

std::string_view Texts::GetCoinItemName(std::int32_t amount) {
  // Matches exact amounts too, so 5000 coins get the general word.
  switch (amount) {
    case 1000:
      return coinPouch();
    case 10000:
      return coinBucket();
    case 100000:
      return coinChest();
    default:
      return coinText();
  }
}

std::string Texts::GetTierPackageName(std::int32_t tier) { return Format(tierPackage(), tier); }
std::string Texts::GetSpecialPackageName(std::int32_t level) {
  // The level appears as a Roman numeral, so 4 becomes "IV", while GetTierPackageName inserts the
  // plain number.
  return Format(specialPackage(), ToRoman(level));
}

std::string_view Texts::GetOncePackageName(std::string_view packageId) {
  // Any id except "starter", including an empty one, gives the text for an invalid package.
  return packageId == "starter" ? starterPackage() : invalidPackage();
}

std::string_view Texts::GetSeasonPackageName(std::int32_t id) {
  // The numbers in the texts are one higher than the ids: 1 gives seasonPackage2 and 2 gives
  // seasonPackage3. Every other id, not just 0, gives seasonPackage1.
  return id == 1 ? seasonPackage2() : id == 2 ? seasonPackage3() : seasonPackage1();
}

std::string_view Texts::GetAdBuffTitle(AdBuffTypes buff) {
  switch (buff) {
    case AdBuffTypes::BattleTrophyBonus:
      return adBuff_title_BattleTrophyBonus();
    case AdBuffTypes::BattleCoinBonus:
      return adBuff_title_BattleCoinBonus();
    case AdBuffTypes::DungeonQuorinTicketBonus:
      return adBuff_title_DungeonQuorinTicketBonus();
    case AdBuffTypes::DungeonStartSoulBonus:
      return adBuff_title_DungeonStartSoulBonus();
    default:
      return {};
  }
}

std::string Texts::GetAdBuffDesc(AdBuffTypes buff, float factor) {
  // The texts take a percentage, so a factor of 0.5 is inserted as 50.
  const float percent = factor * 100;
  switch (buff) {
    case AdBuffTypes::BattleTrophyBonus:
      return Format(adBuff_desc_BattleTrophyBonus(), percent);
    case AdBuffTypes::BattleCoinBonus:
      return Format(adBuff_desc_BattleCoinBonus(), percent);
    case AdBuffTypes::DungeonQuorinTicketBonus:
      return Format(adBuff_desc_DungeonQuorinTicketBonus(), percent);
    case AdBuffTypes::DungeonStartSoulBonus:
      return Format(adBuff_desc_DungeonStartSoulBonus(), percent);
    default:
      return {};
  }
}

std::string Texts::GetAdProductTitle(AdProductTypes product) {
  switch (product) {
    case AdProductTypes::Coin:
      return std::string(coinText());
    case AdProductTypes::Diamond:
      return std::string(diamondText());
    case AdProductTypes::Ruby:
      return std::string(ruby());
    case AdProductTypes::DungeonHeart:
      return std::string(dungeonHeart());
    case AdProductTypes::CoopAdmission:
      return std::string(coopAdmissionTicket());
    case AdProductTypes::MirrorTicket:
      return std::string(mirrorAdmissionTicket());
    case AdProductTypes::QuorinTicket:
      return std::string(quorinTicket());
    default:
      // Products without a name here show the result of ToText, which is why this function returns
      // a string and not a view.
      return ToText(product);
  }
}

}  // namespace Viza
