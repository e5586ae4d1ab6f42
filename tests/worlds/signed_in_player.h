#pragma once
#include <string>
#include <vector>

#include "engine/json.h"
#include "online/accounts/account_client.h"
#include "online/accounts/numbered_reply.h"
#include "online/conversation.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "worlds/one_world.h"
#include "worlds/take_login.h"

namespace Viza {

/// A signed-in player whose account service is simulated by the test. Server functions return an empty
/// result, unless the test has added another one to `replies`.
class SignedInPlayer : public OneWorld {
 protected:
  SignedInPlayer() {
    AccountClient::Instance().SetTransport([this](const ServiceRequest& request, const auto& answer) {
      const std::string call = request.path.substr(std::string_view("/account/").size());
      const AccountReply reply{.errorCode = static_cast<int>(failure), .data = Answer(call, request.body)};
      answer({200, WriteJson(NumberedReply{reply, kConversation})});
    });
    SignIn("PLAYER");
  }

  void SignIn(const std::string& id) {
    m_signsIn = id;
    AccountClient::Instance().Send(LoginWithCustomID{.CustomId = id}, TakeLogin);
    Frames(2);
  }

  /// Loads the account into `player`, as after a sign-in or a refresh.
  bool Read() {
    PlayerData::SetPlayerCombinedInfo(Payload());
    return player.Refresh();
  }

  PlayerData& player = PlayerData::instance();
  OrderedMap<std::string, std::string> records{{"player", "{}"}};  // by key
  OrderedMap<std::string, int> currencies;
  OrderedMap<std::string, JsonObject> replies;              // results of server functions, by name
  std::vector<std::string> functions;                       // names of the server functions called
  std::vector<OrderedMap<std::string, std::string>> saved;  // each batch written to the account
  AccountErrorCode failure{};                               // returned by every call

 private:
  CombinedInfoPayload Payload() const {
    UserDataMap data;
    for (const auto& [key, text] : records) data[key] = {text};
    return {.AccountInfo = {}, .UserData = {}, .UserReadOnlyData = data, .UserVirtualCurrency = currencies};
  }
  JsonValue Answer(const std::string& call, const std::string& body) {
    if (call == LoginWithCustomID::kName)
      return ToJson(LoginResult{.PlayFabId = m_signsIn, .SessionTicket = "ticket"});
    if (call == GetPlayerCombinedInfo::kName) return ToJson(GetPlayerCombinedInfoResult{Payload()});
    if (call == UpdateUserData::kName) saved.push_back(ReadJson<UpdateUserData>(body)->Data);
    if (call != ExecuteCloudScript::kName) return JsonObject();
    functions.push_back(ReadJson<ExecuteCloudScript>(body)->FunctionName);
    const JsonObject* reply = replies.Find(functions.back());
    return ToJson(ExecuteCloudScriptResult{.FunctionResult = reply ? *reply : JsonObject(), .Error = {}});
  }

  std::string m_signsIn;
};

}  // namespace Viza
