#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

// The player's private keys at the sign-in providers, which are simulated here. They are stored in
// "sign-ins.json" of the data folder.

/// Returns the player's key, and creates it if there is none. Returns nothing if a new key can't be saved:
/// without the saved key, the player couldn't sign in again.
std::optional<std::string> EnsurePrivateKey(std::string_view provider);
/// Returns the player's key, or nothing if there is none yet.
std::optional<std::string> FindPrivateKey(std::string_view provider);

}  // namespace Viza
