#include "player/backend/account_component.h"

#include "core/device/prefs.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "records/player_records.h"
#include "texts/localization_manager.h"

namespace Viza {

using Action = AccountComponent::Action;

static void Refresh(const Action& onSuccess, const Action& onError) {
  AuthManager::instance().RefreshPlayerData(onSuccess, onError);
}

static JsonObject DeviceLanguage() {
  JsonObject language;
  language.Add("Language", std::to_string(static_cast<int>(LocalizationManager::CurrentSystemLanguage())));
  return language;
}

/// A function that may ask for the records to be read anew. When its answer is lost, they are read as well:
/// it may have done its work.
static void CallAndRefresh(std::string_view function, std::string_view flag, JsonObject parameters,
                           const Action& onSuccess, const Action& onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {function}, std::move(parameters),
      [=](const JsonObject& reply) { reply.Get<bool>(flag) ? Refresh(onSuccess, onError) : onSuccess(); },
      onError, {}, [=] { Refresh(onSuccess, onError); });
}

static void UpdateAfterLogin() { PlayFabCommunicator::ExecuteCloudScript({"updateAfterLogin"}, {}, {}, {}); }

void AccountComponent::ValidateAndCheck(Action onCreate, Action onError) {
  const int version = PlayerData::instance().validation.version;
  const int target = PlayFabCommunicator::validation().targetVersion;
  Log(Format("[validation] player({0}) : title({1})", version, target));
  const auto check = [=] {
    UpdateAfterLogin();
    CallAndRefresh("check", "needUpdate", {}, onCreate, onError);
  };
  if (version >= target) return check();
  Log("[validation] version migration");
  CallAndRefresh("validate", "mustReload", DeviceLanguage(), check, onError);
}

void AccountComponent::Register(Action onSuccess, Action onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"register"}, DeviceLanguage(), [=](const JsonObject&) { Refresh(onSuccess, onError); }, onError);
}

void AccountComponent::DeleteAccount(Action onSuccess, Action onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"delete"}, {},
      [onSuccess = std::move(onSuccess)](const JsonObject&) {
        PrefsHelper::ResetPrefs();
        onSuccess();
      },
      std::move(onError));
}

}  // namespace Viza
