#pragma once
#include "records/deals.h"
#include "records/functions/server_function.h"

// Functions for offers that change over time.

namespace Viza::Functions {

// ---- The daily deal

struct DailyDealReply {
  std::optional<PlayerData_DailyDeal> dailyDeal;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(DailyDealReply, (), (dailyDeal, refreshed))

PLAIN_CALL(CheckDailyDeal, DailyDealReply, "check dailyDeal", "check failed(2): ")
PAID_CALL(RenewDailyDeal, DailyDealReply, "renew dailyDeal", "check failed(2): ")
PLAIN_CALL(RenewDailyDealByQuest, DailyDealReply, "renewDailyDealByQuest", "check failed(2): ")
struct BuyDailyDeal {
  static constexpr CallLogTexts kLog{"buy dailyDeal", "bought failed(2): "};
  int updatedAt = 0;  // `updatedAt` of the offers that the player sees
  int dailyDealId = -1;
  PriceAmount price;
  SERVER_CALL(BuyDailyDeal, GrantedReward, updatedAt, dailyDealId, price)
};

// ---- Legendary towers

struct LegendDealReply {
  std::optional<PlayerData_LegendDeal> legendDeal;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(LegendDealReply, (), (legendDeal, refreshed))

PLAIN_CALL(CheckLegendDeal, LegendDealReply, "checkLegendDeal", "check failed(2): ")
PAID_CALL(RenewLegendDeal, LegendDealReply, "renew legendDeal", "check failed(2): ")

// ---- Packages, a chest at a reduced price, and a reward after lost duels

struct SpecialDealReply {
  std::optional<PlayerData_SpecialDeal> specialDeal;
  bool updated = false;
};
BOOST_DESCRIBE_STRUCT(SpecialDealReply, (), (specialDeal, updated))

PLAIN_CALL(CheckSpecialDeal, SpecialDealReply, "check specialDeal")
struct BuyExtraDeal {
  static constexpr CallLogTexts kLog{"buySpecialDeal", "buyExtraDeal failed(2): "};
  int id = 0;
  std::string extraId;
  PriceAmount price;
  SERVER_CALL(BuyExtraDeal, GrantedRewards, id, extraId, price)
};

struct SupportDealReply {
  std::optional<PlayerData_SupportDeal> supportDeal;
  bool updated = false;
};
BOOST_DESCRIBE_STRUCT(SupportDealReply, (), (supportDeal, updated))

PLAIN_CALL(CheckSupportDeal, SupportDealReply, "check supportDeal")
struct EarnSupportDeal {
  bool IsAdWatched = false;
  SERVER_CALL(EarnSupportDeal, GrantedRewards, IsAdWatched)
};

// ---- Emoticons

struct EmoticonDealReply {
  PlayerData_EmoticonDeal emoticon_deal;
};
BOOST_DESCRIBE_STRUCT(EmoticonDealReply, (), (emoticon_deal))

PLAIN_CALL(CheckEmoticonDeal, EmoticonDealReply, "checkEmoticonDeal", "check failed(2): ")
/// Replaces the offered emoticons immediately. For developers.
PLAIN_CALL(ForceRefreshEmoticonDeal, EmoticonDealReply, "forceRefreshEmoticonDeal", "check failed(2): ")
struct BuyEmoticon {
  static constexpr CallLogTexts kLog{"buyEmoticon", "bought failed(2): "};
  Emoticon::Types emoticonType{};
  PriceAmount price;
  SERVER_CALL(BuyEmoticon, EmptyReply, emoticonType, price)
};

// ---- Diamonds for watching advertisements

struct FreeDiamondDealReply {
  std::optional<PlayerData_FreeDiamondDeal> freeDiamondDeal;
};
BOOST_DESCRIBE_STRUCT(FreeDiamondDealReply, (), (freeDiamondDeal))

PLAIN_CALL(CheckFreeDiamondDeal, FreeDiamondDealReply, "check freeDiamondDeal")
struct EarnFreeDiamondDeal {
  static constexpr CallLogTexts kLog{"earn freeDiamondDeal"};
  std::string updatedAt;  // `updatedAt` of the deal that the player sees
  SERVER_CALL(EarnFreeDiamondDeal, FreeDiamondDealReply, updatedAt)
};

// ---- Offers for real money

struct HotDealReply {
  std::optional<PlayerData_HotDeal> hotDeal;
};
BOOST_DESCRIBE_STRUCT(HotDealReply, (), (hotDeal))

PLAIN_CALL(UpdateHotDeal, HotDealReply, "check updateHotDeal")

struct BonusPromotionReply {
  std::optional<PlayerData_BonusPromotion> bonusPromotion;
};
BOOST_DESCRIBE_STRUCT(BonusPromotionReply, (), (bonusPromotion))

PLAIN_CALL(CheckBonusPromotion, BonusPromotionReply, "checkBonusPromotion", "check failed(2): ")

/// Checks whether the package `ProductId` can be offered for the tower. `PackageName` is the app's
/// identifier.
struct CheckSupportPackageLegend1 {
  static constexpr CallLogTexts kLog{"checkSupportPackageLegend1", "CheckSupportPackageLegend1 failed(2): "};
  std::string PackageName, ProductId;
  std::string Market;  // name of the app store; "Editor" without one
  VizaType TowerName{};
  SERVER_CALL(CheckSupportPackageLegend1, EmptyReply, PackageName, ProductId, Market, TowerName)
};

}  // namespace Viza::Functions
