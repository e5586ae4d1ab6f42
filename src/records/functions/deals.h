#pragma once
#include "records/deals.h"
#include "records/functions/server_function.h"

// Functions for offers that change over time.

namespace Viza::Functions {

// ---- The daily deal

struct DailyDealNews {
  std::optional<PlayerData_DailyDeal> dailyDeal;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(DailyDealNews, (), (dailyDeal, refreshed))

PLAIN_CALL(CheckDailyDeal, DailyDealNews, "check dailyDeal", "check failed(2): ")
PAID_CALL(RenewDailyDeal, DailyDealNews, "renew dailyDeal", "check failed(2): ")
PLAIN_CALL(RenewDailyDealByQuest, DailyDealNews, "renewDailyDealByQuest", "check failed(2): ")
struct BuyDailyDeal {
  static constexpr CallLog kLog{"buy dailyDeal", "bought failed(2): "};
  int updatedAt = 0;  // `updatedAt` of the offers that the player sees
  int dailyDealId = -1;
  PriceAmount price;
  SERVER_CALL(BuyDailyDeal, GrantedReward, updatedAt, dailyDealId, price)
};

// ---- Legendary towers

struct LegendDealNews {
  std::optional<PlayerData_LegendDeal> legendDeal;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(LegendDealNews, (), (legendDeal, refreshed))

PLAIN_CALL(CheckLegendDeal, LegendDealNews, "checkLegendDeal", "check failed(2): ")
PAID_CALL(RenewLegendDeal, LegendDealNews, "renew legendDeal", "check failed(2): ")

// ---- Packages, a chest at a reduced price, and a reward after lost duels

struct SpecialDealNews {
  std::optional<PlayerData_SpecialDeal> specialDeal;
  bool updated = false;
};
BOOST_DESCRIBE_STRUCT(SpecialDealNews, (), (specialDeal, updated))

PLAIN_CALL(CheckSpecialDeal, SpecialDealNews, "check specialDeal")
struct BuyExtraDeal {
  static constexpr CallLog kLog{"buySpecialDeal", "buyExtraDeal failed(2): "};
  int id = 0;
  std::string extraId;
  PriceAmount price;
  SERVER_CALL(BuyExtraDeal, GrantedRewards, id, extraId, price)
};

struct SupportDealNews {
  std::optional<PlayerData_SupportDeal> supportDeal;
  bool updated = false;
};
BOOST_DESCRIBE_STRUCT(SupportDealNews, (), (supportDeal, updated))

PLAIN_CALL(CheckSupportDeal, SupportDealNews, "check supportDeal")
struct EarnSupportDeal {
  bool IsAdWatched = false;
  SERVER_CALL(EarnSupportDeal, GrantedRewards, IsAdWatched)
};

// ---- Emoticons

struct EmoticonDealNews {
  PlayerData_EmoticonDeal emoticon_deal;
};
BOOST_DESCRIBE_STRUCT(EmoticonDealNews, (), (emoticon_deal))

PLAIN_CALL(CheckEmoticonDeal, EmoticonDealNews, "checkEmoticonDeal", "check failed(2): ")
/// Replaces the offered emoticons immediately. For developers.
PLAIN_CALL(ForceRefreshEmoticonDeal, EmoticonDealNews, "forceRefreshEmoticonDeal", "check failed(2): ")
struct BuyEmoticon {
  static constexpr CallLog kLog{"buyEmoticon", "bought failed(2): "};
  Emoticon::Types emoticonType{};
  PriceAmount price;
  SERVER_CALL(BuyEmoticon, NoReply, emoticonType, price)
};

// ---- Diamonds for watching advertisements

struct FreeDiamondDealNews {
  std::optional<PlayerData_FreeDiamondDeal> freeDiamondDeal;
};
BOOST_DESCRIBE_STRUCT(FreeDiamondDealNews, (), (freeDiamondDeal))

PLAIN_CALL(CheckFreeDiamondDeal, FreeDiamondDealNews, "check freeDiamondDeal")
struct EarnFreeDiamondDeal {
  static constexpr CallLog kLog{"earn freeDiamondDeal"};
  std::string updatedAt;  // `updatedAt` of the deal that the player sees
  SERVER_CALL(EarnFreeDiamondDeal, FreeDiamondDealNews, updatedAt)
};

// ---- Offers for real money

struct HotDealNews {
  std::optional<PlayerData_HotDeal> hotDeal;
};
BOOST_DESCRIBE_STRUCT(HotDealNews, (), (hotDeal))

PLAIN_CALL(UpdateHotDeal, HotDealNews, "check updateHotDeal")

struct BonusPromotionNews {
  std::optional<PlayerData_BonusPromotion> bonusPromotion;
};
BOOST_DESCRIBE_STRUCT(BonusPromotionNews, (), (bonusPromotion))

PLAIN_CALL(CheckBonusPromotion, BonusPromotionNews, "checkBonusPromotion", "check failed(2): ")

/// Checks whether the package `ProductId` can be offered for the tower. `PackageName` is the app's
/// identifier.
struct CheckSupportPackageLegend1 {
  static constexpr CallLog kLog{"checkSupportPackageLegend1", "CheckSupportPackageLegend1 failed(2): "};
  std::string PackageName, ProductId;
  std::string Market;  // name of the app store; "Editor" without one
  VizaType TowerName{};
  SERVER_CALL(CheckSupportPackageLegend1, NoReply, PackageName, ProductId, Market, TowerName)
};

}  // namespace Viza::Functions
