#pragma once

namespace Viza::DeviceTokenRegister {

/// Registers the device's push token with the account service if it has changed since the last registration.
/// Doesn't request a new token from the push service.
void RefreshDeviceToken();

}  // namespace Viza::DeviceTokenRegister
