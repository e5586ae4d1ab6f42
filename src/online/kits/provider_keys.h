#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

// The player's private keys at the providers that stand in for the real ones. All of them lie in
// "sign-ins.json" of the data folder.

/// It is made at its first use. None when it cannot be kept: tomorrow nothing would open what was linked to
/// it.
std::optional<std::string> PrivateKeyAt(std::string_view provider);
/// None when the player has never been there from this folder.
std::optional<std::string> KnownKeyAt(std::string_view provider);

}  // namespace Viza
