#pragma once
#include <string>

#include "engine/using_engine.h"

/// Shows notifications on the player's desktop, through its D-Bus service.
namespace Engine::Notifications {

/// Returns the notification's ID, or an empty string after an error.
std::string Show(const std::string& title, const std::string& text);
void Withdraw(const std::string& id);

}  // namespace Engine::Notifications
