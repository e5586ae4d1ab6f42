#pragma once
#include <algorithm>
#include <optional>
#include <string_view>

#include "engine/describe.h"
#include "rules/rewards/gacha.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

// The other headers of this directory define the server functions. Each is a struct of the function's
// parameters, whose Reply is the type of the reply. The client sends it with Call or CallTransaction, and the
// server implements it. As both use the same struct, the compiler finds differences between them:
//
//     struct BuyCoins {
//       int diamonds = 0;  // selects the pack
//       PriceAmount price;
//       SERVER_CALL(BuyCoins, GrantedReward, diamonds, price)
//     };
//     PLAIN_CALL(RenewTickets, RenewTicketsReply)  // has no parameters
//     PAID_CALL(PassSeasonTier, EmptyReply)        // has no parameter but the price
//
// In the JSON of requests and replies, the members have the same names as in the structs. A function's name
// begins with a lower-case letter there.
//
// A member `price` is the price that the player has seen. The server refuses the call if it would charge
// another price.

#define SERVER_CALL(Function, ReplyType, ...)     \
  static constexpr FunctionName kName{#Function}; \
  using Reply = ReplyType;                        \
  BOOST_DESCRIBE_CLASS(Function, (), (__VA_ARGS__), (), ())

// The optional arguments after ReplyType initialise the function's CallLogTexts.
#define PLAIN_CALL(Function, ReplyType, ...)                     \
  struct Function {                                              \
    __VA_OPT__(static constexpr CallLogTexts kLog{__VA_ARGS__};) \
    SERVER_CALL(Function, ReplyType)                             \
  };

#define PAID_CALL(Function, ReplyType, ...)                      \
  struct Function {                                              \
    __VA_OPT__(static constexpr CallLogTexts kLog{__VA_ARGS__};) \
    PriceAmount price;                                           \
    SERVER_CALL(Function, ReplyType, price)                      \
  };

namespace Viza {

/// How the log names a function and reports its failures. For functions without a member `kLog`, the log uses
/// their own name.
struct CallLogTexts {
  std::string_view name;
  /// Begins the log message if the function didn't reply. The default is the name and "failed(2):". With an
  /// empty text, nothing is logged.
  std::optional<std::string_view> noReplyText = {};
};

/// A function's name in requests: "BuyCoins" becomes "buyCoins".
template <std::size_t size>
struct FunctionName {
  char text[size];
  explicit constexpr FunctionName(const char (&type)[size]) {
    std::ranges::copy(type, text);
    text[0] = static_cast<char>(text[0] - 'A' + 'a');
  }
  constexpr operator std::string_view() const { return {text, size - 1}; }
};

/// The beginning of the server's refusal if the price has changed since the player saw it. The current price
/// follows.
inline constexpr std::string_view kPriceChangedPrefix = "the price is another one: ";

/// The server's refusal if a function was sent as a TradeRequest with outdated title data.
inline constexpr std::string_view kContentOutdated = "the content is another one";

/// A function by which the player pays or receives something. `content` is the hash of the title data that
/// the client has loaded.
template <class Function>
struct TradeRequest : Function {
  int content = 0;
  BOOST_DESCRIBE_CLASS(TradeRequest, (Function), (content), (), ())
};

/// A separate namespace, because the client's operations have the same names, such as
/// ShopComponent::BuyCoins.
namespace Functions {

struct EmptyReply {};
BOOST_DESCRIBE_STRUCT(EmptyReply, (), ())

/// A single reward. Some replies derive from it.
using GrantedReward = AddedResult;

/// Several rewards. `towerInfos` lists the limited editions among them.
struct GrantedRewards {
  std::vector<AddedResult> addedResults;
  std::vector<AdditionalTowerInfo> towerInfos;
};
BOOST_DESCRIBE_STRUCT(GrantedRewards, (), (addedResults, towerInfos))

/// For functions whose reply is in a member `result`.
template <class T>
struct InResultMember {
  T result;
  BOOST_DESCRIBE_CLASS(InResultMember, (), (result), (), ())
};

}  // namespace Functions
}  // namespace Viza
