#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Tokens and passwords. Never log anything from here.

namespace Viza {

/// Returns a token that proves until `end` that a player may use an application. Tokens aren't stored: their
/// signature shows that they are genuine.
std::string MakeToken(std::string_view key, std::string_view player, std::string_view application,
                      std::int64_t end);
/// Returns the player if the token is genuine, is for this application and hasn't expired.
std::optional<std::string> CheckToken(std::string_view key, std::string_view token,
                                      std::string_view application, std::int64_t now);

/// Returns the text to store instead of the password: cost, salt and hash.
std::string HashPassword(std::string_view password);
bool CheckPassword(std::string_view password, std::string_view stored);

}  // namespace Viza
