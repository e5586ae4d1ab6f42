#pragma once
#include <cstdint>
#include <string>

#include "engine/using_engine.h"

/// Shows notifications on the player's desktop, through its D-Bus service.
namespace Engine::Notifications {

/// Returns the notification's ID, or 0 after an error.
std::uint32_t Show(const std::string& title, const std::string& text);
void Withdraw(std::uint32_t number);

}  // namespace Engine::Notifications
