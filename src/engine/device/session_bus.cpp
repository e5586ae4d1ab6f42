#include "engine/device/session_bus.h"

#include <dbus/dbus.h>

namespace Engine {

DBusConnection* SessionBus() {
  DBusConnection* bus = dbus_bus_get(DBUS_BUS_SESSION, nullptr);
  // By default, the library ends the program when the bus closes the connection.
  if (bus) dbus_connection_set_exit_on_disconnect(bus, false);
  return bus;
}

}  // namespace Engine
