#include "player/session/account_component.h"

#include "core/device/prefs.h"
#include "engine/format.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "player/backend/call_server_function.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "records/functions/account.h"
#include "texts/localization_manager.h"

namespace Viza {

using Action = AccountComponent::Action;

/// Returns the game's current language, as the number of a VimoLanguage. A new account starts with it.
static std::string CurrentLanguageNumber() {
  return std::to_string(static_cast<int>(LocalizationManager::GetInitialLanguage()));
}

/// Calls a server function, and reads the account again if `mustRefresh` is set in the reply. Also reads it
/// again if there was no reply: the function may have changed the account, and a second call wouldn't report
/// that.
template <class Function>
static void CallThenRefreshIfNeeded(const Function& function, bool Function::Reply::* mustRefresh,
                                    const RequestCallback& end) {
  const auto refresh = [end] { AuthManager::instance().RefreshPlayerData(end); };
  Call(
      function, [=](const auto& reply) { reply.*mustRefresh ? refresh() : end(RequestResult::Succeeded); },
      [=](RequestResult result) { result == RequestResult::NoReply ? refresh() : end(result); });
}

void AccountComponent::ValidateAndCheck(const RequestCallback& end) {
  const int version = PlayerData::instance().validation.version;
  const int target = PlayFabCommunicator::validation().targetVersion;
  Log(Format("[validation] player({0}) : title({1})", version, target));
  const auto check = [=] {
    Call(Functions::UpdateAfterLogin(), {});
    CallThenRefreshIfNeeded(Functions::Check(), &Functions::VersionCheckReply::needUpdate, end);
  };
  if (version >= target) return check();
  Log("[validation] version migration");
  CallThenRefreshIfNeeded(
      Functions::Validate{CurrentLanguageNumber()}, &Functions::ValidateReply::mustReload,
      [=](RequestResult result) { result == RequestResult::Succeeded ? check() : end(result); });
}

void AccountComponent::Register(const RequestCallback& end) {
  Call(
      Functions::Register{CurrentLanguageNumber()},
      [end](const auto&) { AuthManager::instance().RefreshPlayerData(end); }, end);
}

/// Resets some of the account's preferences on this device, and then calls `then`.
static void ResetPreferencesThen(std::string_view what, const Action& then) {
  Log(std::string(what) + " successful");
  PrefsHelper::ResetPrefs();
  Run(then);
}

void AccountComponent::ResetAccount(Action onSuccess, Action onError) {
  Call(
      Functions::Reset(), [=](const auto&) { ResetPreferencesThen("reset", onSuccess); }, std::move(onError));
}

/// Also succeeds if the account no longer exists, for example after an earlier call whose reply was lost.
void AccountComponent::DeleteAccount(Action onSuccess, Action onError) {
  const auto succeed = [=] { ResetPreferencesThen("delete", onSuccess); };
  Call(
      Functions::Delete(), [=](const auto&) { succeed(); },
      [=](const std::string& reason) {
        reason == NameOf(AccountErrorCode::AccountNotFound) ? succeed() : Run(onError);
      });
}

}  // namespace Viza
