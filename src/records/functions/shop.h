#pragma once
#include "records/functions/server_function.h"
#include "records/lobby_records.h"
#include "records/player_records.h"
#include "rules/rewards/gacha.h"

// What is always for sale, and what the player gets for watching an advertisement.

namespace Viza::Functions {

/// So begins the services' refusal of who can't pay a price. The currency's code follows, or this word.
inline constexpr std::string_view kNotEnough = "not enough ", kTickets = "tickets";

/// So they refuse an offer that was taken or has changed since the player read it, perhaps on another machine.
inline constexpr std::string_view kOtherOffer = "the offer is another one";

struct BuyCoins {
  static constexpr CallLog kLog{"buy coins", "buy coins failed: "};
  int diamonds = 0;  // selects the pack
  PriceAmount price;
  SERVER_CALL(BuyCoins, GrantedReward, diamonds, price)
};
struct BuyQuoriChest {
  static constexpr CallLog kLog{"buy quoriChest", "bought failed(2): "};
  int quoriChestId = 0;  // its place among the offers
  PriceAmount price;
  SERVER_CALL(BuyQuoriChest, GrantedReward, quoriChestId, price)
};
struct BuyCardChest {
  static constexpr CallLog kLog{"buy cardChest", "bought failed(2): "};
  int count = 0;
  PriceAmount price;
  SERVER_CALL(BuyCardChest, GrantedReward, count, price)
};

// ---- Chests that keep their promises

struct GachaState {
  std::optional<PlayerData_Gacha> gacha;
  std::optional<InventoryTicket> ticket;
};
BOOST_DESCRIBE_STRUCT(GachaState, (), (gacha, ticket))

PLAIN_CALL(CheckGacha, GachaState)

struct OpenedGacha {
  std::optional<PlayerData_Gacha> gacha;
  std::optional<InventoryTicket> ticket;
  AddedResult addedResult;
};
BOOST_DESCRIBE_STRUCT(OpenedGacha, (), (gacha, ticket, addedResult))

struct OpenGacha {
  GachaChestType gachaChestType{};
  int amount = 0;
  int diamond = 0;  // of the price
  bool isAdWatched = false;
  PriceAmount price;
  SERVER_CALL(OpenGacha, OpenedGacha, gachaChestType, amount, diamond, isAdWatched, price)
};

// ---- Advertisements

struct StartedBuff {
  AdvertisementBuff buffData;
};
BOOST_DESCRIBE_STRUCT(StartedBuff, (), (buffData))

struct ActiveAdBuff {
  std::string type;  // of AdBuffTypes
  SERVER_CALL(ActiveAdBuff, InResult<StartedBuff>, type)
};

struct CoinsForWatching {
  int coinAdTimestamp = 0;
  int adCoins = 0;
};
BOOST_DESCRIBE_STRUCT(CoinsForWatching, (), (coinAdTimestamp, adCoins))

struct BuyAdCoins {
  int index = -1;  // of the pack; only the first is given
  SERVER_CALL(BuyAdCoins, InResult<CoinsForWatching>, index)
};

struct PurchaseAdProduct {
  int id = 0;
  SERVER_CALL(PurchaseAdProduct, InResult<NoReply>, id)
};

}  // namespace Viza::Functions
