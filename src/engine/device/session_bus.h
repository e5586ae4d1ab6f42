#pragma once

struct DBusConnection;

namespace Engine {

/// The shared connection to the D-Bus session bus. Null if there is none.
DBusConnection* SessionBus();

}  // namespace Engine
