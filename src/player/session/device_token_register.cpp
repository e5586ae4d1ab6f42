/*
 * Hands the push token to customer support, and registers it with the account service if it
 * differs from the one in the preferences. The saved copy is written only after the service has
 * confirmed, so a failed registration is tried again at the next refresh.
 */
#include "player/session/device_token_register.h"

#include "core/app_service.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/push_messaging_manager.h"
#include "engine/device/preferences.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"

namespace Viza {

static constexpr std::string_view PrefsKey = "SavedDeviceToken";

static void RegisterPush(const std::string& deviceToken) {
  Log("[deviceToken] request registration");
  AccountClient::Instance().Send(
      AndroidDevicePushNotificationRegistration{deviceToken},
      [deviceToken](const EmptyResult&) {
        Log("[deviceToken] registered");
        Preferences::SetText(PrefsKey, deviceToken);
        Preferences::Save();
      },
      [](const AccountError& error) { Log("[deviceToken] failed: " + error.ErrorMessage); });
}

void DeviceTokenRegister::RefreshDeviceToken() {
  const std::string& deviceToken = PushMessagingManager::instance().initializeToken();
  AppService::CustomerSupport().RegisterPushToken(deviceToken);
  // Forgetting the saved token makes the same token count as new if it returns later.
  if (deviceToken.empty()) return Preferences::Delete(PrefsKey);
  if (deviceToken != Preferences::GetText(PrefsKey)) RegisterPush(deviceToken);
}

}  // namespace Viza
