#include "player/backend/play_fab_communicator.h"

#include <algorithm>

#include "core/content/version_checker.h"
#include "engine/device/encoding.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "player/player_data.h"
#include "player/player_data_getter.h"
#include "records/player_keys.h"
#include "rules/time_helper.h"

namespace Viza {

static PerWorld<int> s_overrideRevision;  // 0: the live one

/// The form in which the server functions expect their parameters. It hides nothing.
static std::string Encrypt(std::string_view text) {
  std::string scrambled = ToBase64(text);
  std::ranges::reverse(scrambled);
  return ToBase64(scrambled);
}

static ExecuteCloudScript MakeRequest(std::string_view function, JsonObject parameters) {
  parameters.Add("actionId", std::int64_t{TimeHelper::NowTimestamp()});
  ExecuteCloudScript call;
  call.FunctionName = function;
  call.FunctionParameter.Add("param", Encrypt(WriteJsonText(std::move(parameters))));
  call.SpecificRevision = s_overrideRevision;
  if (call.SpecificRevision > 0) call.RevisionSelection = "Specific";
  return call;
}

static void OnAddedProgress(const JsonObject& reply) {
  const auto added = reply.Get<OrderedMap<std::string, std::int64_t>>("addedProgress");
  if (added.IsEmpty()) return;
  for (const auto& [name, amount] : added)
    if (const auto type = ValueOf<ProgressType>(name)) PlayerData::instance().AddProgress(*type, amount);
  PlayerData::instance().QuestFactorChanged.Raise(QuestType::All);
}

/// The reply of a function that did its work, else null.
static const JsonObject* GetCloudScriptResult(const ExecuteCloudScriptResult& result, std::string_view name) {
  const auto log = [name](std::string_view what) { Log(std::string(name) + std::string(what)); };
  if (result.Error) {
    log(" failed(0): " + result.Error->Error + " " + result.Error->Message);
    return nullptr;
  }
  const auto* reply = std::get_if<JsonObject>(&result.FunctionResult);
  if (!reply) {
    log(" failed(3): " + WriteJsonText(result.FunctionResult));
    return nullptr;
  }
  if (reply->Get<bool>("success")) return reply;
  const JsonValue* details = reply->Find("errorDetails");
  log(" failed(1): " + (details ? WriteJsonText(*details) : std::string()));
  return nullptr;
}

void PlayFabCommunicator::ExecuteCloudScript(const ServerFunctionName& function, JsonObject parameters,
                                             std::function<void(const JsonObject&)> onReply,
                                             std::function<void()> onError, std::function<void()> onLost) {
  if (!onLost) onLost = onError;
  AccountClient::Instance().Send(
      MakeRequest(function.name, std::move(parameters)),
      [name = function.logName, onReply = std::move(onReply),
       onError](const ExecuteCloudScriptResult& result) {
        const JsonObject* reply = GetCloudScriptResult(result, name);
        if (reply) OnAddedProgress(*reply);
        if (reply && onReply) onReply(*reply);
        if (!reply && onError) onError();
      },
      [name = function.transportLogName, onLost](const AccountError& error) {
        Log(std::string(name) + " failed(2): " + error.GenerateErrorReport());
        if (onLost) onLost();
      });
}

void PlayFabCommunicator::SetOverrideRevision(const UserDataMap& userData) {
  if (const int revision = RevisionChecker::targetRevision(); revision > 0) s_overrideRevision = revision;
  bool wasRead = false;
  const auto overrides =
      PlayerDataGetter::GetSafely<PlayerData_Overrides>(userData, PlayerDataKey::overrides, &wasRead);
  if (wasRead) s_overrideRevision = overrides.revision;
  Log("[Revision] CloudScript SpecificRevision:" + std::to_string(s_overrideRevision));
}

void PlayFabCommunicator::ForceRevision(int revision) { s_overrideRevision = revision; }

}  // namespace Viza
