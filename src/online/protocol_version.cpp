#include "online/protocol_version.h"

#include "engine/read_number.h"

namespace Viza {

// No message of the rooms or the chat begins with this byte.
static constexpr std::uint8_t kVersionMessagePrefix = 0xFE;
static constexpr std::string_view kNonexistentGameVersions = "9999.0.0\n9999.0.0\n";

std::vector<std::uint8_t> WriteVersionMessage(std::int32_t number) {
  std::vector<std::uint8_t> message{kVersionMessagePrefix};
  for (int i = 0; i < 4; ++i) message.push_back(static_cast<std::uint8_t>(number >> 8 * i));
  return message;
}

std::optional<std::int32_t> ReadVersionMessage(std::span<const std::uint8_t> message) {
  if (message.size() != 5 || message.front() != kVersionMessagePrefix) return std::nullopt;
  std::uint32_t number = 0;
  for (std::size_t i = 0; i < 4; ++i) number |= std::uint32_t{message[1 + i]} << 8 * i;
  return static_cast<std::int32_t>(number);
}

std::string MakeVersionConflictReply(std::int32_t number) {
  return std::string(kNonexistentGameVersions) + std::to_string(number);
}

std::optional<std::int32_t> ReadVersionConflictReply(std::string_view versions) {
  if (!versions.starts_with(kNonexistentGameVersions)) return std::nullopt;
  versions.remove_prefix(kNonexistentGameVersions.size());
  return ReadNumber<std::int32_t>(versions.substr(0, versions.find('\n'))).value_or(0);
}

}  // namespace Viza
