#pragma once
#include <exception>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/json.h"
#include "records/functions/server_function.h"
#include "services/accounts/account.h"
#include "services/call_types.h"
#include "services/random_source.h"

// The server functions are described in records/functions/. Each is implemented by a small function in this
// folder:
//
//     BuyThings::Reply Handle(FunctionCall& call, const BuyThings& request) {
//       if (request.amount < 1) throw Refused("no such amount");
//       … change call.account …
//       return {};
//     }
//     REGISTER_SERVER_FUNCTION(BuyThings)

namespace Viza {

class ServedTitleData;

inline constexpr int kSecondsPerDay = 86'400;

/// The context of a server function. If the function refuses, all its changes are rolled back.
struct FunctionCall {
  Account& account;
  const ServedTitleData& titleData;
  RandomSource& random;
  std::int32_t now;  // Unix seconds
  // Writes a line from the client to the log, or drops it if there are too many.
  std::function<void(const std::string&)> log = {};
  PriceAmount shownPrice = {};  // the price that the player was shown; checked by `Pay`
  std::string address = {};     // the client's network address; empty if it runs in this process
};

/// Thrown to end a server function without any effect. The client recognises some refusals by their text.
struct Refused : std::exception {
  explicit Refused(std::string text) : details(std::move(text)) {}
  /// For functions whose callers expect an error code, such as {"errorCode": 2}.
  explicit Refused(JsonObject codes) : details(std::move(codes)) {}
  JsonValue details;
  const char* what() const noexcept override { return "refused"; }
};

class ServerFunctions {
 public:
  using Function = std::function<JsonObject(FunctionCall&, const JsonValue& parameters)>;

  static const Function* Find(std::string_view name);
  /// The types of each function's request and reply, by its name.
  static const std::map<std::string_view, CallTypes>& GetCallTypes();

  template <class Request>
  static bool Register(typename Request::Reply (*handle)(FunctionCall&, const Request&)) {
    return Add(Request::kName, CallTypesOf<Request, typename Request::Reply>(),
               [handle](FunctionCall& call, const JsonValue& json) {
                 const Request request = Read<Request>(json);
                 if constexpr (requires { request.price; }) call.shownPrice = request.price;
                 return std::get<JsonObject>(ToJson(handle(call, request)));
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
  static bool Add(std::string_view name, const CallTypes& callTypes, Function function);
};

/// Registers the `Handle` function for this request. Write it once, after that function.
#define REGISTER_SERVER_FUNCTION(Name) \
  [[maybe_unused]] static const bool s_is##Name##Registered = ServerFunctions::Register<Name>(Handle);

/// Decodes the parameters of a call; empty if they are invalid.
std::optional<JsonValue> DecodeParameters(const JsonObject& functionParameter);

}  // namespace Viza
