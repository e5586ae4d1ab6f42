#pragma once
#include <exception>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/json.h"
#include "records/functions/server_function.h"
#include "services/accounts/account.h"
#include "services/chance.h"
#include "services/exchange.h"

// The server functions are described in records/functions/. Each is answered by a small function of this
// folder:
//
//     BuyThings::Reply Answer(FunctionCall& call, const BuyThings& asked) {
//       if (asked.amount < 1) throw Refused("no such amount");
//       … change call.account …
//       return {};
//     }
//     ANSWERS(BuyThings)

namespace Viza {

class ServedTitleData;

inline constexpr int kDay = 86'400;  // seconds

/// What a server function works with. All it changes is one step, taken back when it refuses.
struct FunctionCall {
  Account& account;
  const ServedTitleData& titleData;
  Chance& chance;
  std::int32_t now;                                  // Unix seconds
  std::function<void(const std::string&)> log = {};  // takes a line of the caller's, if there is room for it
  PriceAmount seenPrice = {};                        // the only one that the caller pays
};

/// Ends a server function without an effect. The client tests some of these texts.
struct Refused : std::exception {
  explicit Refused(std::string text) : details(std::move(text)) {}
  /// For the calls that read a code: {"errorCode": 2}.
  explicit Refused(JsonObject codes) : details(std::move(codes)) {}
  JsonValue details;
  const char* what() const noexcept override { return "refused"; }
};

/// The table of all server functions.
class ServerFunctions {
 public:
  using Function = std::function<JsonObject(FunctionCall&, const JsonValue& parameters)>;

  static const Function* Find(std::string_view name);
  /// What each asks for and answers, by its name.
  static const std::map<std::string_view, Exchange>& All();

  template <class Asked>
  static bool Register(typename Asked::Reply (*answer)(FunctionCall&, const Asked&)) {
    return Add(Asked::kName, ExchangeOf<Asked, typename Asked::Reply>(),
               [answer](FunctionCall& call, const JsonValue& json) {
                 const Asked asked = Read<Asked>(json);
                 if constexpr (requires { asked.price; }) call.seenPrice = asked.price;
                 return std::get<JsonObject>(ToJson(answer(call, asked)));
               });
  }

 private:
  template <class Parameters>
  static Parameters Read(const JsonValue& json) {
    std::string problem;
    auto parameters = FromJson<Parameters>(json, &problem);
    if (!parameters) throw Refused("invalid parameters: " + problem);
    return std::move(*parameters);
  }
  static bool Add(std::string_view name, const Exchange& exchange, Function function);
};

/// Once, behind the function that answers it.
#define ANSWERS(Asked) \
  [[maybe_unused]] static const bool s_is##Asked##Answered = ServerFunctions::Register<Asked>(Answer);

/// The parameters of a call out of their envelope; nothing when it is broken.
std::optional<JsonValue> OpenEnvelope(const JsonObject& functionParameter);

}  // namespace Viza
