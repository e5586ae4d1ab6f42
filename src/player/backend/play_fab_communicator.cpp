#include "player/backend/play_fab_communicator.h"

#include <algorithm>
#include <array>

#include "core/content/version_checker.h"
#include "engine/device/encoding.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "online/accounts/account_client.h"
#include "player/backend/account_reader.h"
#include "player/backend/cloud_script_error.h"
#include "player/player_data.h"
#include "player/player_data_getter.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"

namespace Viza {

static PerWorld<int> s_overrideRevision;  // the revision of the server functions to call; 0: the live one

/// Encodes parameters in the format that the server functions expect. This isn't encryption.
static std::string Encrypt(std::string_view text) {
  std::string encoded = ToBase64(text);
  std::ranges::reverse(encoded);
  return ToBase64(encoded);
}

static ExecuteCloudScript MakeCloudScriptCall(std::string_view function, JsonObject parameters) {
  parameters.Add("actionId", std::int64_t{TimeHelper::NowTimestamp()});
  ExecuteCloudScript call;
  call.FunctionName = function;
  call.FunctionParameter.Add("param", Encrypt(WriteJsonText(std::move(parameters))));
  call.SpecificRevision = s_overrideRevision;
  if (call.SpecificRevision > 0) call.RevisionSelection = "Specific";
  return call;
}

static bool IsSecret(std::string_view member) {
  return std::ranges::any_of(std::array<std::string_view, 4>{"id", "Id", "ID", "oken"},
                             [=](std::string_view end) { return member.ends_with(end); });
}

/// Removes ids and tokens from a logged reply, because they could give access to an account or a room.
static JsonValue WithoutSecrets(JsonValue value) {
  if (auto* object = std::get_if<JsonObject>(&value)) {
    for (JsonMember& member : object->members) {
      const bool isHidden = IsSecret(member.name) && std::holds_alternative<std::string>(member.value);
      member.value = isHidden ? JsonValue(std::string("...")) : WithoutSecrets(std::move(member.value));
    }
  } else if (auto* list = std::get_if<JsonList>(&value)) {
    for (JsonValue& each : *list) each = WithoutSecrets(std::move(each));
  }
  return value;
}

/// Logs the reply without its secrets. Shortens it, because the title data would fill the log.
static void LogResult(std::string_view name, const JsonObject& reply) {
  constexpr std::size_t kMaxLogLength = 2000;
  Log(std::string(name) + " result: " + WriteJsonText(WithoutSecrets(reply)).substr(0, kMaxLogLength));
}

/// Adds the progress from the reply to PlayerData. Returns a function that raises the events for this
/// progress. Call that function after the reply has been processed, because badges also depend on the
/// received records.
static std::function<void()> ApplyAddedProgress(const JsonObject& reply) {
  const auto added = reply.Get<OrderedMap<std::string, std::int64_t>>("addedProgress");
  std::vector<ProgressType> changedTypes;
  for (const auto& [name, amount] : added) {
    const auto type = ValueOf<ProgressType>(name);
    if (!type) continue;
    PlayerData::instance().gameProgress.AddProgress(*type, amount);
    changedTypes.push_back(*type);
  }
  return [changedTypes] {
    for (const ProgressType type : changedTypes) PlayerData::instance().InvokeGameProgressChanged(type);
    if (!changedTypes.empty()) PlayerData::instance().QuestFactorChanged.Raise(QuestType::All);
  };
}

/// Returns the function's reply, or null if it failed. In that case, sets `reason` for the caller.
static const JsonObject* GetCloudScriptResult(const ExecuteCloudScriptResult& result, std::string_view name,
                                              std::string& reason) {
  const auto fail = [&](std::string_view number, const std::string& why, std::string reasonForCaller) {
    Log(std::string(name) + " failed(" + std::string(number) + "): " + why);
    reason = std::move(reasonForCaller);
    return nullptr;
  };
  if (result.Error) return fail("0", result.Error->Error + " " + result.Error->Message, result.Error->Error);
  const auto* reply = std::get_if<JsonObject>(&result.FunctionResult);
  if (!reply) return fail("3", WriteJsonText(result.FunctionResult), "invalid server response");
  LogResult(name, *reply);
  if (reply->Get<bool>("success")) return reply;
  const JsonValue* details = reply->Find("errorDetails");
  return fail("1", details ? WriteJsonText(*details) : std::string(),
              reply->Get<std::string>("errorDetails"));
}

static void LogCallFailure(const ServerFunctionInfo& function, const AccountError& error) {
  const std::string before = function.noReplyLogText ? std::string(*function.noReplyLogText)
                                                     : std::string(function.logName) + " failed(2): ";
  if (!before.empty()) Log(before + error.GenerateErrorReport());
}

/// Calls a server function. If the session ends before the result arrives, ignores the result and reads the
/// account again. The new session may have read the account before the function changed it.
static void SendWithinSession(std::string_view function, JsonObject parameters,
                              std::function<void(const ExecuteCloudScriptResult&)> onResult,
                              std::function<void(const AccountError&)> onError) {
  const auto withinSession = [isSessionOver =
                                  AccountClient::Instance().MakeSessionEndCheck()](auto callback) {
    return [=](const auto& answer) {
      if (isSessionOver()) return AccountReader::instance()->ReloadWithClanWhenReady();
      callback(answer);
    };
  };
  AccountClient::Instance().Send(MakeCloudScriptCall(function, std::move(parameters)),
                                 withinSession(std::move(onResult)), withinSession(std::move(onError)));
}

void PlayFabCommunicator::ExecuteCloudScript(const ServerFunctionInfo& function, JsonObject parameters,
                                             std::function<void(const JsonObject&)> onReply,
                                             ErrorAction onError, std::function<void()> onFinished) {
  SendWithinSession(
      function.name, std::move(parameters),
      [name = function.logName, onReply = std::move(onReply), onError,
       onFinished](const ExecuteCloudScriptResult& result) {
        std::string reason;
        const JsonObject* reply = GetCloudScriptResult(result, name, reason);
        const std::function<void()> raiseProgressEvents = reply ? ApplyAddedProgress(*reply) : nullptr;
        reply ? Run(onReply, *reply) : onError(reason);
        Run(onFinished);
        Run(raiseProgressEvents);
      },
      [function, onError, onFinished](const AccountError& error) {
        LogCallFailure(function, error);
        onError(std::string(NameOf(error.Error)), RequestResultOf(error.Error));
        Run(onFinished);
      });
}

Routine PlayFabCommunicator::RunCloudScriptAsync(std::string function, JsonObject parameters,
                                                 std::function<void(const JsonObject&)> onSuccess,
                                                 std::function<void(const CloudScriptError&)> onFailed) {
  const Outcome answer;
  SendWithinSession(
      function, std::move(parameters),
      [=, answered = answer.SuccessCallback()](const ExecuteCloudScriptResult& result) {
        const auto* reply = std::get_if<JsonObject>(&result.FunctionResult);
        if (reply && reply->Get<bool>("success")) {
          const auto raiseProgressEvents = ApplyAddedProgress(*reply);
          Run(onSuccess, *reply);
          raiseProgressEvents();
        } else {
          const JsonValue* details = reply ? reply->Find("errorDetails") : nullptr;
          Run(onFailed, details ? CloudScriptError::Parse(*details) : CloudScriptError());
        }
        answered();
      },
      [=, lost = answer.FailureCallback()](const AccountError& error) {
        Run(onFailed, CloudScriptError{.Reason = std::string(NameOf(error.Error))});
        lost();
      });
  co_await answer;
}

void PlayFabCommunicator::SetOverrideRevision(const UserDataMap& userData) {
  if (const int revision = RevisionChecker::targetRevision(); revision > 0) s_overrideRevision = revision;
  bool wasRead = false;
  const auto overrides =
      PlayerDataGetter::GetSafely<PlayerData_Overrides>(userData, PlayerDataKey::overrides, &wasRead);
  if (wasRead) s_overrideRevision = overrides.revision;
  Log("[Revision] CloudScript SpecificRevision:" + std::to_string(s_overrideRevision));
}

void PlayFabCommunicator::SetOverrideRevision(int revision) { s_overrideRevision = revision; }
int PlayFabCommunicator::OverrideRevision() { return s_overrideRevision; }

}  // namespace Viza
