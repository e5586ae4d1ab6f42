#include "online/conversation.h"

namespace Viza {

static constexpr std::uint8_t kMark = 0xFE;  // no message of the rooms begins so, and none of the chat

std::vector<std::uint8_t> NameConversation(std::int32_t number) {
  std::vector<std::uint8_t> message{kMark};
  for (int i = 0; i < 4; ++i) message.push_back(static_cast<std::uint8_t>(number >> 8 * i));
  return message;
}

std::optional<std::int32_t> ReadConversation(std::span<const std::uint8_t> message) {
  if (message.size() != 5 || message.front() != kMark) return std::nullopt;
  std::uint32_t number = 0;
  for (std::size_t i = 0; i < 4; ++i) number |= std::uint32_t{message[1 + i]} << 8 * i;
  return static_cast<std::int32_t>(number);
}

}  // namespace Viza
