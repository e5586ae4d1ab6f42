#pragma once

/// Registers the device for push messages if it has a new token.
namespace Viza::DeviceTokenRegister {

void RefreshDeviceToken();

}  // namespace Viza::DeviceTokenRegister
