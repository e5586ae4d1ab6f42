#pragma once

/// Registers the device's push token with the account service if it has changed since the last registration.
namespace Viza::DeviceTokenRegister {

void RefreshDeviceToken();

}  // namespace Viza::DeviceTokenRegister
