#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Tokens and passwords. Nothing here may reach a log.

namespace Viza {

/// Proves until `end` that a player may use an application. Nothing is stored: the seal tells.
std::string MakeToken(std::string_view key, std::string_view player, std::string_view application,
                      std::int64_t end);
/// The player, if the token is ours, for this application, and not yet over.
std::optional<std::string> CheckToken(std::string_view key, std::string_view token,
                                      std::string_view application, std::int64_t now);

/// A text to store in place of a password: cost, salt and hash.
std::string HashPassword(std::string_view password);
bool CheckPassword(std::string_view password, std::string_view stored);

}  // namespace Viza
