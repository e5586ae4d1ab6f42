#pragma once
#include <algorithm>
#include <optional>
#include <string_view>

#include "engine/describe.h"
#include "rules/rewards/gacha.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

// The server functions, by theme. Each is a record of what it asks for, and its Reply tells what comes back.
// The game sends it with Call, or Trade, the services answer it, so both agree by the compiler's word:
//
//     struct BuyCoins {
//       int diamonds = 0;  // selects the pack
//       PriceAmount price;
//       SERVER_CALL(BuyCoins, GrantedReward, diamonds, price)
//     };
//     PLAIN_CALL(RenewTickets, RenewedTickets)  // it asks for nothing
//     PAID_CALL(PassSeasonTier, NoReply)        // for nothing but its price
//
// On the wire they have the same names, a function's in lower case at its beginning.
//
// Whoever pays names the price that he has read, in a member `price`. The services take no other: a function
// without that member can't take anything.

#define SERVER_CALL(Function, ReplyType, ...)     \
  static constexpr FunctionName kName{#Function}; \
  using Reply = ReplyType;                        \
  BOOST_DESCRIBE_CLASS(Function, (), (__VA_ARGS__), (), ())

// The rest is its CallLog, if it has one.
#define PLAIN_CALL(Function, ReplyType, ...)                \
  struct Function {                                         \
    __VA_OPT__(static constexpr CallLog kLog{__VA_ARGS__};) \
    SERVER_CALL(Function, ReplyType)                        \
  };

#define PAID_CALL(Function, ReplyType, ...)                 \
  struct Function {                                         \
    __VA_OPT__(static constexpr CallLog kLog{__VA_ARGS__};) \
    PriceAmount price;                                      \
    SERVER_CALL(Function, ReplyType, price)                 \
  };

namespace Viza {

/// How the log tells of a function's failures; a record has it as kLog where that is not by its name.
struct CallLog {
  std::string_view name;
  /// Stands before the reason when the function was not reached.
  std::optional<std::string_view> lost = {};
};

/// "BuyCoins" is "buyCoins" on the wire.
template <std::size_t size>
struct FunctionName {
  char text[size];
  explicit constexpr FunctionName(const char (&type)[size]) {
    std::ranges::copy(type, text);
    text[0] = static_cast<char>(text[0] - 'A' + 'a');
  }
  constexpr operator std::string_view() const { return {text, size - 1}; }
};

/// So begins the services' refusal when something costs another price than the player has read. That of now
/// follows.
inline constexpr std::string_view kOtherPrice = "the price is another one: ";

/// So the services refuse whoever pays or gets something by a content that they no longer serve.
inline constexpr std::string_view kOtherContent = "the content is another one";

/// A function by which the player pays or gets something, with the fingerprint of the content that he has
/// read.
template <class Function>
struct Trading : Function {
  int content = 0;
  BOOST_DESCRIBE_CLASS(Trading, (Function), (content), (), ())
};

/// They share the names of the operations that send them: Functions::BuyCoins, ShopComponent::BuyCoins.
namespace Functions {

struct NoReply {};
BOOST_DESCRIBE_STRUCT(NoReply, (), ())

/// One reward, its members those of the reply.
using GrantedReward = AddedResult;

/// Several rewards, with the limited editions among them.
struct GrantedRewards {
  std::vector<AddedResult> addedResults;
  std::vector<AdditionalTowerInfo> towerInfos;
};
BOOST_DESCRIBE_STRUCT(GrantedRewards, (), (addedResults, towerInfos))

/// Some functions answer in a member of that name.
template <class T>
struct InResult {
  T result;
  BOOST_DESCRIBE_CLASS(InResult, (), (result), (), ())
};

}  // namespace Functions
}  // namespace Viza
