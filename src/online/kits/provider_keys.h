#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Viza {

/// The player's private key at a provider that stands in for the real one; it is made at its first use.
///
/// All of them lie in "sign-ins.json" of the data folder. Whoever carries that file to another machine signs
/// in there as the same person. None when it cannot be kept: tomorrow nothing would open what was linked to
/// it.
std::optional<std::string> PrivateKeyAt(std::string_view provider);

}  // namespace Viza
