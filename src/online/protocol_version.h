#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Viza {

/// The version of the protocol between the game and its server. Both send it when they connect; if the
/// numbers differ, the game tells the player which side has to be updated. A test fails when the protocol or
/// the balance changes, and prints the values to set here.
inline constexpr std::int32_t kProtocolVersion = 10;
inline constexpr std::int32_t kProtocolFingerprint = 1'871'407'616;

/// Returns the message with the protocol version, which both sides send first in a connection to the rooms.
/// Its format must never change. Servers from before this message existed ignore it.
std::vector<std::uint8_t> WriteVersionMessage(std::int32_t number = kProtocolVersion);
/// Returns the protocol version from a message of WriteVersionMessage, and nothing for any other message.
std::optional<std::int32_t> ReadVersionMessage(std::span<const std::uint8_t> message);

/// Returns the version file that a server sends to games with another protocol version. It requires a version
/// of the game that doesn't exist, so that old games ask for an update. Its last line is the server's
/// protocol version.
std::string MakeVersionConflictReply(std::int32_t number = kProtocolVersion);
/// Reads the server's protocol version from a version file that MakeVersionConflictReply wrote. Returns 0 if
/// the file doesn't contain it, because the server is too old. Returns nothing for other version files.
std::optional<std::int32_t> ReadVersionConflictReply(std::string_view versions);

}  // namespace Viza
