#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/json.h"
#include "services/accounts/account.h"
#include "services/chance.h"

// Each server function is one small file in this folder:
//
//     struct Parameters { int amount = 0; };
//     BOOST_DESCRIBE_STRUCT(Parameters, (), (amount))
//
//     static JsonObject BuyThings(FunctionCall& call, const Parameters& parameters) {
//       if (parameters.amount < 1) throw Refused("no such amount");
//       … change call.account …
//       return {};  // the members of the reply, beside "success"
//     }
//     SERVER_FUNCTION(buyThings, BuyThings)

namespace Viza {

class ServedTitleData;

/// What a server function works with. All it changes is one step, taken back when it refuses.
struct FunctionCall {
  Account& account;
  const ServedTitleData& titleData;
  Chance& chance;
  std::int32_t now;  // Unix seconds
};

/// Ends a server function without an effect. The client tests some of these texts.
struct Refused : std::exception {
  explicit Refused(std::string text) : details(std::move(text)) {}
  /// For the calls that read a code: {"errorCode": 2}.
  explicit Refused(JsonObject codes) : details(std::move(codes)) {}
  JsonValue details;
  const char* what() const noexcept override { return "refused"; }
};

struct NoParameters {};
BOOST_DESCRIBE_STRUCT(NoParameters, (), ())

/// The table of all server functions.
class ServerFunctions {
 public:
  using Function = std::function<JsonObject(FunctionCall&, const JsonValue& parameters)>;

  static const Function* Find(std::string_view name);

  template <class Parameters>
  static bool Register(std::string_view name, JsonObject (*function)(FunctionCall&, const Parameters&)) {
    return Add(name, [function](FunctionCall& call, const JsonValue& json) {
      std::string problem;
      const auto parameters = FromJson<Parameters>(json, &problem);
      if (!parameters) throw Refused("invalid parameters: " + problem);
      return function(call, *parameters);
    });
  }

 private:
  static bool Add(std::string_view name, Function function);
};

/// Once, in the function's file: clients call it by this name.
#define SERVER_FUNCTION(name, function) \
  [[maybe_unused]] static const bool s_is_##name##_known = ServerFunctions::Register(#name, function);

/// The parameters of a call out of their envelope; nothing when it is broken.
std::optional<JsonValue> OpenEnvelope(const JsonObject& functionParameter);

}  // namespace Viza
