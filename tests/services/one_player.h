#pragma once
#include <algorithm>

#include "engine/device/encoding.h"
#include "fixtures/content_copy.h"
#include "fixtures/no_errors.h"
#include "fixtures/one_world.h"
#include "online/accounts/account_calls.h"
#include "rules/title_data.h"
#include "services/services.h"

namespace Viza {

/// A signed-in player, and a server with the game's content. Calls server functions without a client, and
/// reads and writes the player's records.
class OnePlayer : public OneWorld {
 protected:
  explicit OnePlayer(ServicesSettings settings = {.content = ContentFolderForTestClock(),
                                                  .seed = 1,
                                                  .logSink = MakeFailOnErrorSink()})
      : services(settings) {
    SignIn("one");
    TitleData::instance().Deserialize(Call("getTitleData").Get<OrderedMap<std::string, std::string>>("data"));
  }

  /// Signs in the player with this name, who then makes all further calls. Creates the account if there is
  /// none.
  LoginResult SignIn(const std::string& name) {
    const auto login = SendRequest(LoginWithCustomID{.CustomId = name, .CreateAccount = true});
    ticket = login.SessionTicket;
    return login;
  }

  /// Calls a server function and returns its reply. If the function refuses because of the price, accepts the
  /// price in the refusal and calls it again.
  JsonObject Call(const std::string& function, const std::string& parameters = "{}") {
    const JsonObject reply = CallWithoutRetry(function, parameters);
    const auto refusal = reply.Get<std::string>("errorDetails");
    if (!refusal.starts_with(kPriceChangedPrefix)) return reply;
    auto request = std::get<JsonObject>(ParseJson(parameters).value);
    request.Add("price", ParseJson(refusal.substr(kPriceChangedPrefix.size())).value);
    return CallWithoutRetry(function, WriteJsonText(request));
  }
  /// Like `Call`, but accepts only the price in the parameters.
  JsonObject CallWithoutRetry(const std::string& function, const std::string& parameters) {
    std::string inner = ToBase64(parameters);
    std::ranges::reverse(inner);
    ExecuteCloudScript call{.FunctionName = function};
    call.FunctionParameter.Add("param", ToBase64(inner));
    const auto result = SendRequest(call);
    if (result.Error) ADD_FAILURE() << function << ": " << result.Error->Error;
    const auto* reply = std::get_if<JsonObject>(&result.FunctionResult);
    return reply ? *reply : JsonObject();
  }
  /// Returns why a function refused; empty if it didn't.
  std::string CallAndGetError(const std::string& function, const std::string& parameters = "{}") {
    const JsonObject reply = Call(function, parameters);
    return reply.Get<bool>("success") ? "" : WriteJsonText(*reply.Find("errorDetails"));
  }

  CombinedInfoPayload GetAccountInfo() {
    return SendRequest(GetPlayerCombinedInfo{{true, true, true, true}}).InfoResultPayload;
  }
  int Balance(const std::string& currency) { return *GetAccountInfo().UserVirtualCurrency->Find(currency); }
  template <class T>
  T Read(const std::string& key) {
    const CombinedInfoPayload info = GetAccountInfo();
    const auto* value = info.UserReadOnlyData->Find(key);
    if (!value) value = info.UserData->Find(key);
    return value ? ReadJson<T>(value->Value).value() : T{};
  }
  /// Changes a record on the server, even one that clients may not write.
  template <class T>
  void Write(std::string_view key, const T& record) {
    JsonObject parameters;
    parameters.Add("key", std::string(key));
    parameters.Add("value", WriteJson(record));
    Call("testWrite", WriteJsonText(parameters));
  }

  template <class Request>
  typename Request::Result SendRequest(const Request& request) {
    const auto reply = services.Handle({.path = "/account/" + std::string(Request::kName),
                                        .ticket = ticket,
                                        .body = WriteJson(request),
                                        .callerNetworkId = address},
                                       now);
    return FromJson<typename Request::Result>(ReadJson<AccountReply>(reply.body)->data)
        .value_or(typename Request::Result{});
  }

  Services services;
  std::string ticket, address;
  std::int64_t now = 1'700'000'000;
};

}  // namespace Viza
