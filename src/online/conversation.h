#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace Viza {

/// Which conversation a game and its services speak. Both name it whenever they meet, and a game that speaks
/// another one than its services tells the player that an update is due.
///
/// A test notices when something that they say to each other has changed, and what is to stand here then.
inline constexpr std::int32_t kConversation = 7;
inline constexpr std::int32_t kConversationFingerprint = 248'183'617;

/// The number as both say it first in the rooms. This message never changes, whatever becomes of the others;
/// games and services from before there were numbers drop it.
std::vector<std::uint8_t> NameConversation(std::int32_t number = kConversation);
/// Nothing for any other message.
std::optional<std::int32_t> ReadConversation(std::span<const std::uint8_t> message);

}  // namespace Viza
