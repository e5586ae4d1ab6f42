#pragma once
#include "records/functions/server_function.h"
#include "records/lobby_records.h"
#include "records/player_records.h"
#include "rules/rewards/gacha.h"

// Functions for the permanent offers of the shop, and for the rewards of advertisements.

namespace Viza::Functions {

/// If the player can't afford a price, Pay and PayTicket refuse with kNotEnoughPrefix, followed by the
/// currency's code or kTickets.
inline constexpr std::string_view kNotEnoughPrefix = "not enough ", kTickets = "tickets";

/// The server's refusal if an offer has expired, or has been used or changed since the player saw it.
inline constexpr std::string_view kOfferChanged = "the offer is another one";

struct BuyCoins {
  static constexpr CallLogTexts kLog{"buy coins", "buy coins failed: "};
  int diamonds = 0;  // the price of the pack, which identifies it
  PriceAmount price;
  SERVER_CALL(BuyCoins, GrantedReward, diamonds, price)
};
struct BuyQuoriChest {
  static constexpr CallLogTexts kLog{"buy quoriChest", "bought failed(2): "};
  int quoriChestId = 0;  // index in the result of TrophyRule::GetQuoriChests()
  PriceAmount price;
  SERVER_CALL(BuyQuoriChest, GrantedReward, quoriChestId, price)
};
struct BuyCardChest {
  static constexpr CallLogTexts kLog{"buy cardChest", "bought failed(2): "};
  int count = 0;
  PriceAmount price;
  SERVER_CALL(BuyCardChest, GrantedReward, count, price)
};

// ---- Chests that guarantee towers of certain rarities after a number of pulls

struct GachaReply {
  std::optional<PlayerData_Gacha> gacha;
  std::optional<InventoryTicket> ticket;
};
BOOST_DESCRIBE_STRUCT(GachaReply, (), (gacha, ticket))

PLAIN_CALL(CheckGacha, GachaReply)

struct OpenGachaReply {
  std::optional<PlayerData_Gacha> gacha;
  std::optional<InventoryTicket> ticket;
  AddedResult addedResult;
};
BOOST_DESCRIBE_STRUCT(OpenGachaReply, (), (gacha, ticket, addedResult))

struct OpenGacha {
  GachaChestType gachaChestType{};
  int amount = 0;
  int diamond = 0;  // the price if it is in diamonds, otherwise 0
  bool isAdWatched = false;
  PriceAmount price;
  SERVER_CALL(OpenGacha, OpenGachaReply, gachaChestType, amount, diamond, isAdWatched, price)
};

// ---- Advertisements

struct AdBuffReply {
  AdvertisementBuff buffData;
};
BOOST_DESCRIBE_STRUCT(AdBuffReply, (), (buffData))

struct ActiveAdBuff {
  std::string type;  // name of an AdBuffTypes
  SERVER_CALL(ActiveAdBuff, InResultMember<AdBuffReply>, type)
};

struct AdCoinsReply {
  int coinAdTimestamp = 0;
  int adCoins = 0;
};
BOOST_DESCRIBE_STRUCT(AdCoinsReply, (), (coinAdTimestamp, adCoins))

struct BuyAdCoins {
  int index = -1;  // the pack's index; only the first pack is available
  SERVER_CALL(BuyAdCoins, InResultMember<AdCoinsReply>, index)
};

struct PurchaseAdProduct {
  int id = 0;
  SERVER_CALL(PurchaseAdProduct, InResultMember<EmptyReply>, id)
};

}  // namespace Viza::Functions
