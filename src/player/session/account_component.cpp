#include "player/backend/account_component.h"

#include "core/device/prefs.h"
#include "engine/format.h"
#include "engine/log.h"
#include "player/backend/call.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "records/functions/account.h"
#include "texts/localization_manager.h"

namespace Viza {

using Action = AccountComponent::Action;

static void Refresh(const Action& onSuccess, const Action& onError) {
  AuthManager::instance().RefreshPlayerData(onSuccess, onError);
}

/// A new account speaks the language that the game speaks already.
static std::string DeviceLanguage() {
  return std::to_string(static_cast<int>(LocalizationManager::StartLanguage()));
}

/// A function that may ask for the records to be read anew. When its answer is lost, they are read as well:
/// it may have done its work.
template <class Function>
static void CallAndRefresh(const Function& function, bool Function::Reply::*flag, const Action& onSuccess,
                           const Action& onError) {
  Call(
      function, [=](const auto& reply) { reply.*flag ? Refresh(onSuccess, onError) : onSuccess(); }, onError,
      {}, [=] { Refresh(onSuccess, onError); });
}

void AccountComponent::ValidateAndCheck(Action onCreate, Action onError) {
  const int version = PlayerData::instance().validation.version;
  const int target = PlayFabCommunicator::validation().targetVersion;
  Log(Format("[validation] player({0}) : title({1})", version, target));
  const auto check = [=] {
    Call(Functions::UpdateAfterLogin(), {});
    CallAndRefresh(Functions::Check(), &Functions::NeededUpdate::needUpdate, onCreate, onError);
  };
  if (version >= target) return check();
  Log("[validation] version migration");
  CallAndRefresh(Functions::Validate{DeviceLanguage()}, &Functions::Validated::mustReload, check, onError);
}

void AccountComponent::Register(Action onSuccess, Action onError) {
  Call(
      Functions::Register{DeviceLanguage()}, [=](const auto&) { Refresh(onSuccess, onError); }, onError, {},
      [=] { Refresh(onSuccess, onError); });
}

/// What this device knows of the player goes with the account's records.
template <class Function>
static void Forget(const Function& function, Action onSuccess, Action onError) {
  Call(
      function,
      [onSuccess = std::move(onSuccess)](const auto&) {
        Log(std::string(std::string_view(Function::kName)) + " successful");
        PrefsHelper::ResetPrefs();
        onSuccess();
      },
      std::move(onError));
}
void AccountComponent::ResetAccount(Action onSuccess, Action onError) {
  Forget(Functions::Reset(), std::move(onSuccess), std::move(onError));
}
void AccountComponent::DeleteAccount(Action onSuccess, Action onError) {
  Forget(Functions::Delete(), std::move(onSuccess), std::move(onError));
}

}  // namespace Viza
