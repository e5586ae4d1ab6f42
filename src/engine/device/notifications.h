#pragma once
#include <cstdint>
#include <string>

#include "engine/in_game.h"

/// The notifications of the player's desktop, by the service that every desktop has on its message bus.
namespace Engine::Notifications {

/// Its number; 0 when there is no such service, or it refuses.
std::uint32_t Show(const std::string& title, const std::string& text);
void Withdraw(std::uint32_t number);

}  // namespace Engine::Notifications
