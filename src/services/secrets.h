#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Tokens and passwords. Never log them or the hashes.

namespace Viza {

/// Returns a signed token that contains `player`, `application` and `expiresAt`. The server doesn't need a
/// list of its tokens, because the signature proves that they are genuine.
std::string MakeToken(std::string_view key, std::string_view player, std::string_view application,
                      std::int64_t expiresAt);
/// Returns the player if the token is genuine, is for this application and hasn't expired.
std::optional<std::string> CheckToken(std::string_view key, std::string_view token,
                                      std::string_view application, std::int64_t now);

/// Returns the text to store instead of the password: cost, salt and hash.
std::string HashPassword(std::string_view password);
bool CheckPassword(std::string_view password, std::string_view stored);

}  // namespace Viza
