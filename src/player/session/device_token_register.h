#pragma once

/// Tells the account service where push messages for this device go to: once for each new address.
namespace Viza::DeviceTokenRegister {

void RefreshDeviceToken();

}  // namespace Viza::DeviceTokenRegister
